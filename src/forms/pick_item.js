/**
 * Selects an entry that is to be moved from one of a picker's two lists to the other. Returns what must be clicked for
 * that, or null.
 * @param {string} id
 * @param {string} label
 * @param {boolean} wanted
 */
(id, label, wanted) => {
  const whole = byId(id), picker = whole && pickerIn(whole);
  const list = picker && (wanted ? picker.from : picker.to);
  const item = list && movable(list).find(one => entryText(one) === label);
  if (!item) return null;
  if (list.localName !== 'select') return deepAll(item, '[type=checkbox]').find(seen) || item;
  for (const option of /** @type {HTMLSelectElement} */ (list).options) option.selected = option === item;
  list.dispatchEvent(new Event('input', {bubbles: true}));
  list.dispatchEvent(new Event('change', {bubbles: true}));
  return null;
}
