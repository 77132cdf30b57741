/**
 * Marks an entry of a picker's two lists that is to be moved: answers what is to be clicked for it, or null where nothing is.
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
