/**
 * The button that confirms the choice in an open list. It is in the list's pop-up, and not beside the list's field.
 * Null for lists that need no confirmation.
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
