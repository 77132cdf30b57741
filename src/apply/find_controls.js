/**
 * Finds the buttons of a step: the one that leads on, and the one that sends the form.
 * @param {string} rootSelector
 * @param {string[]} nextSelectors
 * @param {string} nextText
 * @param {string} reviewText
 * @param {string[]} submitSelectors
 * @param {string} submitText
 * @param {string} guestText how one goes on without an account
 */
(rootSelector, nextSelectors, nextText, reviewText, submitSelectors, submitText, guestText) => {
  if (submitText) submitText += `|${SENDS_IT.source}`; // including those that name the receiver
  const BUTTONS = 'button, input[type=submit], input[type=button], input[type=image]';
  // Some pages draw their form again and again, so it is looked up each time.
  const largest = () =>
    deepAll(document, 'form')
      .map(form => ({form, size: deepAll(form, FIELDS).filter(usable).length}))
      .reduce((/** @type {any} */ most, one) => (one.size > (most?.size || 2) ? one : most), null)?.form || null;
  const root = /** @type {HTMLElement | null} */ (first(rootSelector) || (rootSelector && largest()) || null);
  const inSight = (/** @type {HTMLElement} */ button) => shown(button) && !liesAside(button);
  /** @param {string[]} selectors */
  const bySelector = selectors => {
    for (const selector of selectors) {
      const found = deepAll(document, selector).find(shown);
      if (found) return found;
    }
    return null;
  };
  /** Whether a button belongs to another form, such as a newsletter or a search. @param {HTMLElement} button */
  const isElsewhere = button => {
    const form = nearest(button, 'form, [role=form]');
    return form !== null && !(root && (around(form, root) || around(root, form))) && asksAnything(form);
  };
  /** "Apply" beside a field for a voucher or a colleague's code only sends that code. @param {HTMLElement} button */
  const takesCode = button => {
    for (let box = up(button), level = 0; box && level < 3; box = up(box), ++level) {
      const fields = deepAll(box, `${FIELDS}, [role=combobox], [aria-haspopup=listbox]`).filter(usable);
      if (fields.length > 1 || box === root) return false;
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
  /** Whether a button sends a line of a chat in which nobody can write at the moment. @param {HTMLElement} button */
  const isIdle = button => {
    let box = up(button);
    while (box && !deepAll(box, FIELDS).some(shown)) box = up(box);
    const beside = box && box !== root ? deepAll(box, FIELDS).filter(shown) : [];
    return beside.length === 1 && beside[0]?.matches(':disabled') === true;
  };
  /**
   * How much a button does beyond what the pattern says: "Apply without saving" does less than "Apply", and that less
   * than "Apply and save". Infinite if its text doesn't fit at all.
   * @param {RegExp} fits
   * @param {string} text
   */
  const extras = (fits, text) => {
    if (fits.test(text)) return 1;
    const [, way = '', less = ''] = BESIDE.exec(text) || [];
    const [, first = '', end = ''] = /^(.+)\s*(?:&|\+|,|\b(?:and|e|y|und|et|en|i|och|og)\b)\s*(.+)$/i.exec(text) || [];
    if (fits.test(end) && !LEADS_TO.test(first) && !ENTERS_ACCOUNT.test(first)) return 2;
    if (!way || !fits.test(way)) return Infinity;
    return less ? 0 : 2;
  };
  const asked = deepAll(root || document, '[data-ql-of]').find(shown); // neither a search nor a password for later
  /**
   * Whether a button is the name of a step in a list. It leads to the present step or back.
   * @param {HTMLElement} button
   */
  const namesStep = button => {
    const list = nearest(button, 'nav, [role=navigation], [role=tablist], [role=tabpanel], ol, ul');
    if (!list || list.matches('[role=tabpanel]')) return false;
    // The button of a step may stand below the step's heading.
    const beside = (/** @type {Element} */ box) => deepAll(box, `${BUTTONS}, a, [role=button], [role=tab]`).filter(shown).length;
    let row = up(button) || list;
    while (row !== list && beside(row) < 2) row = up(row) || list;
    if (beside(row) < 3) return false;
    return asked ? !around(list, asked) && (button.compareDocumentPosition(asked) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0 : !list.matches('ul');
  };
  /** @param {string} pattern @param {Element | Document} scope @param {boolean} last */
  const byText = (pattern, scope, last = false) => {
    if (!pattern) return null;
    const fits = new RegExp(pattern, 'i');
    const buttons = `${BUTTONS}, [role=button], a[role=button], a[href^="#"], a[href^="javascript:"], a:not([href])`;
    // Some pages make buttons of any element.
    for (const kind of [
      () => deepAll(scope, buttons),
      () => deepAll(scope, '[onclick], [class*="btn" i], [class*="button" i]'),
      () => drawnButtons(scope, fits),
      () => (scope === root ? deepAll(scope, 'a[href]') : []),
    ]) {
      const found = kind().filter(
        button => inSight(button) && extras(fits, wordsOn(button)) < 3 && !isElsewhere(button) && !isIdle(button) && !takesCode(button) && !namesStep(button),
      );
      const least = Math.min(...found.map(button => extras(fits, wordsOn(button))));
      const best = found.filter(button => extras(fits, wordsOn(button)) === least);
      if (best.length) return mainOf(best) || best.at(last ? -1 : 0) || null;
    }
    return null;
  };

  // "Create a password to follow your application": such an offer is left out.
  const offersAccount = !asked && deepAll(root || document, 'input[type=password]').some(shown);
  const leaving = () => {
    const ways = [SKIPS, DECLINES, new RegExp(guestText, 'i')];
    const declines = (/** @type {string} */ words) => words.length < 60 && ways.some(way => way.test(words));
    return deepAll(document, `${BUTTONS}, [role=button], a`).find(button => declines(wordsOn(button)) && shown(button) && !nearest(button, AROUND));
  };

  /** The tab of the form's next part, if each part has a tab of its own. */
  const nextTab = () => {
    const parts = deepAll(document, '[role=tab], a[href^="#"]').flatMap(tab => {
      const id = tab.getAttribute('aria-controls') || (tab.getAttribute('href') || '').slice(1);
      const part = id ? named(tab, id) : null;
      return part && shown(tab) && !ENTERS_ACCOUNT.test(wordsOn(tab)) ? [{tab, part, form: nearest(part, 'form')}] : [];
    });
    const now = parts.find(({part}) => asked && around(part, asked));
    // otherwise the page lets one choose between several ways
    if (!now || !now.form || byText(submitText, now.part)) return null;
    const next = parts.find(({part, form}) => form === now.form && precedes(now.part, part) && !rendered(part) && deepAll(part, FIELDS).length > 0);
    return next ? next.tab : null;
  };

  const submitInside = root && byText(submitText, root, true);
  const reach = (root && dialogAround(root)) || document;
  const submit = bySelector(submitSelectors) || submitInside || byText(submitText, reach, true);
  // Outside of a form that can be sent, "Next" turns the pages of something else, such as pictures or other jobs.
  /** @param {string} pattern */
  const anywhere = pattern => (root && byText(pattern, root)) || (submitInside ? null : byText(pattern, reach));
  // An ordinary button sends its form too. But if the page still asks something, its script may lead on instead.
  const isSubmit = (/** @type {any} */ button) =>
    nearest(button, 'form') !== null && (button.matches('[type=submit]') || (button.type === 'submit' && root !== null && !asksAnything(root)));
  /** The only button that leads anywhere, whatever its text is. Used if no other button leads on or sends. */
  const only = () => {
    if (!nextText || nextSelectors.length || submitSelectors.length) return null;
    const notOn =
      /\b(back|previous|anterior|cancel|exit|quit|add|remove|delete|clear|reset|close|later|draft|print|(sign|log) ?in|voltar|cancelar|sair|entrar|adicionar|remover|limpar|fechar|rascunho|volver|atr[áa]s|salir|a[ñn]adir|agregar|quitar|eliminar|borrar|cerrar|borrador|zur[üu]ck|abbrechen|retour|pr[ée]c[ée]dent|vorherige\w*)\b/i;
    const buttons = deepAll(root || document, `${BUTTONS}, [role=button]`).filter(
      button =>
        inSight(button) &&
        pointsTo(button) !== 'back' &&
        !notOn.test(`${wordsOn(button)} ${button.getAttribute('aria-label') || ''}`) && // "×" removes a file
        !CHANGES.test(wordsOn(button)) &&
        !disagrees(wordsOn(button)) &&
        !(offersAccount && ENTERS_ACCOUNT.test(wordsOn(button))) &&
        !UPLOADS.test(wordsOn(button)) &&
        !takesCode(button) &&
        // a page without questions, where one can only agree or go on
        (root !== null || ((agrees(wordsOn(button)) || IS_DONE.test(wordsOn(button))) && !cookieNotice(button))),
    );
    // The button that ends a form stands behind its questions. A button between the questions belongs to one of them.
    const last = root && deepAll(root, FIELDS).filter(field => !field.matches('[type=submit], [type=button], [type=image]') && usable(field)).at(-1);
    const ends = buttons.filter(button => !last || !precedes(button, last));
    const behind = ends.length ? ends : buttons,
      answers = behind.filter(button => !SKIPS.test(wordsOn(button)));
    const left = answers.length ? answers : behind,
      sending = left.filter(isSubmit);
    if (left.length === 1) return left[0];
    // Beside "OK", arrows turn the pages of something else.
    const saysYes = left.filter(button => IS_DONE.test(wordsOn(button)));
    const arrows = left.filter(button => pointsTo(button) === 'on');
    const [found] = [takesFile ? sending : [], saysYes, arrows].find(some => some.length === 1) || [];
    if (found || left.length !== 2 || left.some(button => /\p{L}/u.test(wordsOn(button)))) return found || mainOf(left);
    // Of two signs side by side, the right one leads on.
    const [one, other] = left, line = other?.getBoundingClientRect();
    return mainOf(left) || (one && line && isInLine(one, line) && one.getBoundingClientRect().right <= line.left ? other : null) || null;
  };
  const takesFile = root !== null && deepAll(root, 'input[type=file]').length > 0;
  /** "Proceed to Certify & Submit" only leads on, whatever the next step is. */
  const leading = () =>
    deepAll(root || document, `${BUTTONS}, [role=button]${asked ? '' : ', a[href]'}`).find(
      button => inSight(button) && (!button.matches('a:not([role=button])') || looksPressed(button)) && LEADS_TO.test(wordsOn(button)) && !ENTERS_ACCOUNT.test(wordsOn(button)) && !isElsewhere(button),
    );
  const direct = bySelector(nextSelectors) || (offersAccount ? leaving() : null) || (asked ? null : openPart()) || anywhere(nextText) || (nextText && (leading() || nextTab())) || null;
  const review = direct || submitInside ? null : anywhere(reviewText);
  /** "Apply without signing in", beside ways to sign in. */
  const asGuest = () =>
    deepAll(root || document, `${BUTTONS}, [role=button]`).find(
      button => shown(button) && wordsOn(button).length < 60 && new RegExp(guestText, 'i').test(wordsOn(button)) && !UPLOADS.test(wordsOn(button)) && !isElsewhere(button),
    );
  const last = direct || review || submit ? null : (!takesFile && asGuest()) || only();
  // "Confirm" may only show the answers once more, with another button that sends them.
  const confirms = last !== null && /^\W*(confirm|check)( (the |your )?(entry|entries|details|contents?|input|answers|information))?\W*$/i.test(wordsOn(last));
  // An application has a file or some text of the candidate. So a form that has asked for neither goes on, and so does
  // one whose button doesn't send it.
  const isEnd = takesFile && last && isSubmit(last) && !confirms;
  const next = direct || review || (isEnd ? null : last);
  const sends = submit || (isEnd ? last : null);
  const skip = deepAll(root || document, `${BUTTONS}, [role=button]`).find(button => inSight(button) && SKIPS.test(wordsOn(button)) && !isElsewhere(button));
  return {
    next: next ? idOf(next) : '',
    kind: review || (next && confirms) ? 'review' : next ? 'next' : '',
    nextText: next ? wordsOn(next).slice(0, 80) : '',
    submit: sends ? idOf(sends) : '',
    submitText: sends ? wordsOn(sends).slice(0, 80) : '',
    skip: skip ? idOf(skip) : '',
  };
};
