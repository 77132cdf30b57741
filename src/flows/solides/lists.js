/** Whether every list of choices that shows has its choices. */
() =>
  /** @type {HTMLSelectElement[]} */ (deepAll(document, 'select[name]'))
    .filter(list => shown(list) && !list.disabled)
    .every(list => list.options.length > 1);
