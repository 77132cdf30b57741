/**
 * Marks the open pop-up of a list, so that it isn't read as a question of the form while it stays open.
 * @param {string} id of the field
 * @param {string} choice one of the list's
 */
(id, choice) => {
  const field = byId(id);
  let box = byId(choice);
  while (box && field && !around(box, field) && !/absolute|fixed/.test(styleOf(box).position)) box = drawnIn(box);
  const writing = 'input:not([type=radio], [type=checkbox]), select, textarea';
  if (box && field && !around(box, field) && deepAll(box, writing).filter(seen).length < 2) box.setAttribute('data-ql-skip', '');
};
