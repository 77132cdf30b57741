/**
 * The button by which an open list takes what was chosen in it: it stands in the same box over the page as this choice, and not
 * beside the list's own field. Null for lists that take it at once.
 * @param {string} id
 * @param {string} control
 */
(id, control) => {
  const field = byId(control);
  for (let box = byId(id); box && !(field && around(box, field)); box = up(box)) {
    if (!/absolute|fixed/.test(styleOf(box).position) && !box.matches(DIALOG)) continue;
    const button = deepAll(box, 'button, [role=button]').find(one => TAKES_CHOSEN.test(wordsOn(one)) && shown(one));
    if (button || box.matches(DIALOG)) return button || null;
  }
  return null;
}
