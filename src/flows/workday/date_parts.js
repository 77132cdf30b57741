/**
 * The inputs of a date, in the page's order, with what they show.
 * @param {string} id of the field around them
 */
id => {
  const field = byId(id);
  return (field ? deepAll(field, 'input[data-automation-id^="dateSection"]') : [])
    .filter(input => shown(input) || shown(up(input)))
    .map(input => ({
      id: idOf(input),
      part: /^dateSection(Month|Day|Year)/.exec(input.getAttribute('data-automation-id') || '')?.[1] || '',
      value: /** @type {HTMLInputElement} */ (input).value || input.getAttribute('aria-valuenow') || '',
    }));
}
