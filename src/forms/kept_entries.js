/**
 * The whole text of the form, and the text of each entry in it that can be changed or deleted.
 * @param {string} rootSelector
 */
rootSelector => {
  const root = formBox(rootSelector);
  const wordsOf = (/** @type {Element} */ button) => wordsOn(/** @type {HTMLElement} */ (button)) || clean(button.getAttribute('aria-label') || button.getAttribute('title'));
  const buttons = deepAll(boxAround(root), 'a, button, [role=button], input[type=button], input[type=submit]').filter(
    button => CHANGES.test(wordsOf(button)) && shown(button),
  );
  const entries = buttons.map(button => {
    const isIts = (/** @type {Element} */ box) =>
      !box.matches('table, tbody, ul, ol, form, main, body') &&
      !asksAnything(box) &&
      buttons.every(other => other === button || !around(box, other) || wordsOf(other) !== wordsOf(button));
    let entry = /** @type {Element} */ (button);
    for (let box = up(button); box && isIts(box); box = up(box)) entry = box;
    return textOf(entry);
  });
  return {all: textOf(root), entries};
};
