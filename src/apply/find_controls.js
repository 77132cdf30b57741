/**
 * What leads on from a step of a form, and what sends it.
 * @param {string} rootSelector
 * @param {string[]} nextSelectors
 * @param {string} nextText
 * @param {string} reviewText
 * @param {string[]} submitSelectors
 * @param {string} submitText
 */
(rootSelector, nextSelectors, nextText, reviewText, submitSelectors, submitText) => {
  const root = first(rootSelector);
  /** @param {HTMLElement} element */
  const words = element =>
    textOf(element) || clean(/** @type {HTMLInputElement} */ (element).value) || clean(element.getAttribute('aria-label'));
  /** @param {string[]} selectors */
  const bySelector = selectors => {
    for (const selector of selectors) {
      const found = deepAll(document, selector).find(shown);
      if (found) return found;
    }
    return null;
  };
  /** @param {string} pattern @param {Element | Document} scope */
  const byText = (pattern, scope) => {
    if (!pattern) return null;
    const fits = new RegExp(pattern, 'i');
    const buttons =
      'button, input[type=submit], input[type=button], [role=button], a[role=button], a[href="#"], a:not([href])';
    return deepAll(scope, buttons).find(button => shown(button) && fits.test(words(button))) || null;
  };

  const submitInside = root && byText(submitText, root);
  const submit = bySelector(submitSelectors) || submitInside || byText(submitText, document);
  // "Next" outside a form that can be sent turns the pages of something else: pictures, other jobs.
  /** @param {string} pattern */
  const anywhere = pattern => (root && byText(pattern, root)) || (submitInside ? null : byText(pattern, document));
  const direct = bySelector(nextSelectors) || anywhere(nextText);
  const next = direct || anywhere(reviewText);
  return {
    next: next ? idOf(next) : '',
    kind: direct ? 'next' : next ? 'review' : '',
    nextText: next ? words(next).slice(0, 80) : '',
    submit: submit ? idOf(submit) : '',
  };
}
