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
  const holdsAll = (/** @type {Element} */ box) => added.every(field => around(box, field));
  // A button among the fields belongs to one of them, such as that of a calendar or a search.
  const ends = (/** @type {Element} */ box) => deepAll(box, buttons).some(button => shown(button) && !added.some(field => precedes(button, field)));
  const dialog = added[0] ? nearest(added[0], DIALOG) : null;
  let box = dialog && holdsAll(dialog) ? dialog : added[0] ? up(added[0]) : null;
  while (box && box !== dialog && !(holdsAll(box) && ends(box))) box = up(box);
  const isApart = box && !(root && around(box, root)) && !box.matches('body, main');
  return {fields: beside.map(idOf), root: box && isApart ? `[data-ql-id="${idOf(box)}"]` : ''};
};
