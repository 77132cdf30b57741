/**
 * The button that ends the application or leads on from the step, by its words. A question that lies over the page comes
 * before what is behind it; a notice about cookies is none.
 * @param {string} finalText
 * @param {string} advanceText
 * @param {string[]} finalSelectors
 * @param {string[]} advanceSelectors
 */
(finalText, advanceText, finalSelectors, advanceSelectors) => {
  const dialog = deepAll(document, '[role=dialog]')
    .filter(box => shown(box) && !nearest(box, '[id*=cookie i], [class*=cookie i], [id*=onetrust i], [aria-label*=cookie i]'))
    .pop();
  const buttons = dialog
    ? deepAll(dialog, 'button, [role=button]').filter(shown)
    : deepAll(document, 'button, [role=button], input[type=submit]').filter(
        button => shown(button) && !button.matches(':disabled') && button.getAttribute('aria-disabled') !== 'true',
      );
  /** @param {string} text @param {string[]} selectors */
  const find = (text, selectors) => {
    if (!text) return null;
    const fits = new RegExp(text, 'i');
    const named = buttons.filter(button => fits.test(textOf(button) || clean(/** @type {HTMLInputElement} */ (button).value)));
    const chosen = selectors.flatMap(selector => deepAll(document, selector));
    return named.find(button => chosen.some(place => around(place, button))) ?? named[0] ?? null;
  };
  const last = find(finalText, finalSelectors);
  const button = last ?? find(advanceText, advanceSelectors);
  return {id: button ? idOf(button) : '', final: last !== null, inDialog: dialog !== undefined};
};
