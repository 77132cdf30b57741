/**
 * The fields that a person can fill in outside of a form, and the box around those that weren't there before: many pages ask
 * for an entry in a dialog that stands elsewhere.
 * @param {string} rootSelector
 * @param {string[] | null} known the fields that were there
 */
(rootSelector, known) => {
  const root = first(rootSelector);
  const beside = deepAll(document, FIELDS).filter(field => !(root && around(root, field)) && usable(field));
  const added = known ? beside.filter(field => !known.includes(idOf(field))) : [];
  const buttons = 'button, [role=button], input[type=button], input[type=submit]';
  let box = added[0] ? up(added[0]) : null;
  while (box && !(added.every(field => around(/** @type {Element} */ (box), field)) && deepAll(box, buttons).some(shown))) box = up(box);
  const isApart = box && !(root && around(box, root)) && !box.matches('body, main');
  return {fields: beside.map(idOf), root: box && isApart ? `[data-ql-id="${idOf(box)}"]` : ''};
};
