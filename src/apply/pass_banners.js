/**
 * Lets clicks through to what lies under a notice about cookies while a form is being filled in. The notice stays, and so
 * does the user's choice. Only one that keeps everybody from the form is answered, with its refusal.
 * @param {string} form
 * @param {boolean} pass
 */
(form, pass) => {
  const page = /** @type {any} */ (window);
  /** What a notice is drawn in may have rules of its own. @param {(sheets: CSSStyleSheet[]) => CSSStyleSheet[]} change */
  const dress = change => {
    for (const place of [document, ...deepAll(document, '[data-ql-notice]').map(part => part.shadowRoot)])
      if (place) place.adoptedStyleSheets = change([...place.adoptedStyleSheets]);
  };
  dress(sheets => sheets.filter(sheet => sheet !== page.__qlBanners));
  const root = pass ? first(form) : null;
  if (root) {
    const notices = cookieNotices();
    // What lies over all of the page, or keeps the focus, lets nobody fill in anything.
    const keeps = notices.some(part => part.matches(':modal, [aria-modal=true]') || textOf(part) === '');
    if (keeps || nearest(root, '[inert]'))
      notices.flatMap(notice => deepAll(notice, 'button, [role=button], a')).find(button => [REFUSES, NEEDED_ONLY].some(refuses => refuses.test(textOf(button))))?.click();
    for (const notice of notices) {
      let at = /** @type {HTMLElement} */ (notice); // rules don't reach into shadow roots
      for (let host = /** @type {any} */ (at.getRootNode()).host; host; host = host.getRootNode().host) at = host;
      if (around(at, root)) continue;
      for (const part of [at, ...deepAll(at, '*')]) if (part === at || part.shadowRoot) part.setAttribute('data-ql-notice', '');
    }
    page.__qlBanners = new CSSStyleSheet();
    page.__qlBanners.replaceSync(
      ':is([data-ql-notice], [data-ql-notice] *), :host([data-ql-notice]) * {pointer-events: none !important}',
    );
    dress(sheets => [...sheets, page.__qlBanners]);
  }
}
