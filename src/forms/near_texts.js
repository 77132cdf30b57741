/**
 * For each field the text that stands just before it, its labels aside.
 * @param {string[]} ids
 */
ids =>
  ids.map(id => {
    const field = /** @type {any} */ (byId(id));
    const labels = field?.labels ? [...field.labels] : [];
    let at = /** @type {Element | null} */ (field);
    for (let level = 0; level < 4 && at; ++level, at = up(at))
      for (let before = at.previousElementSibling; before; before = before.previousElementSibling) {
        if (before.localName === 'label' || labels.includes(before)) continue;
        const text = textOf(before);
        if (text) return text.slice(-160);
      }
    return '';
  });
