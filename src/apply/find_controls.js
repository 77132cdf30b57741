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
    textOf(element) ||
    clean(/** @type {HTMLInputElement} */ (element).value) ||
    clean(element.getAttribute('aria-label'));
  /** @param {string[]} selectors */
  const bySelector = selectors => {
    for (const selector of selectors) {
      const found = deepAll(document, selector).find(shown);
      if (found) return found;
    }
    return null;
  };
  /** A form of its own, which isn't ours: a newsletter, a search. @param {HTMLElement} button */
  const isElsewhere = button => {
    const form = nearest(button, 'form, [role=form]');
    return form !== null && !(root && (around(form, root) || around(root, form))) && deepAll(form, FIELDS).some(usable);
  };
  /** "Apply" beside a voucher or a colleague's code sends nothing but that. @param {HTMLElement} button */
  const takesCode = button => {
    for (let box = up(button), level = 0; box && level < 3; box = up(box), ++level) {
      const fields = deepAll(box, FIELDS).filter(usable);
      if (fields.length > 1) return false;
      const names = ['name', 'id', 'placeholder', 'aria-label']
        .map(name => fields[0]?.getAttribute(name) || '')
        .join(' ');
      if (fields[0])
        return /\b(code|coupon|voucher|promo|discount|referral|c[oó]digo|cupom|cup[oó]n|gutschein|indica)/i.test(
          `${names} ${textOf(box)}`,
        );
    }
    return false;
  };
  /** @param {string} pattern @param {Element | Document} scope @param {boolean} last */
  const byText = (pattern, scope, last = false) => {
    if (!pattern) return null;
    const fits = new RegExp(pattern, 'i');
    const buttons =
      'button, input[type=submit], input[type=button], [role=button], a[role=button], a[href="#"], a:not([href])';
    // Some pages draw their buttons from anything.
    for (const kinds of [buttons, '[onclick], [class*="btn" i], [class*="button" i]']) {
      const found = deepAll(scope, kinds).filter(
        button => shown(button) && fits.test(words(button)) && !isElsewhere(button) && !takesCode(button),
      );
      if (found.length) return found.at(last ? -1 : 0) || null;
    }
    return null;
  };

  const submitInside = root && byText(submitText, root, true);
  const submit = bySelector(submitSelectors) || submitInside || byText(submitText, document, true);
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
};
