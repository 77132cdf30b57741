/**
 * Lets clicks go through a cookie notice while a form is being filled in. The notice stays, and the user decides about
 * it. Only a notice that blocks the whole form is answered, with a refusal.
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
    // A notice that covers the whole page or keeps the focus prevents any filling in.
    const keeps = notices.some(part => part.matches(':modal, [aria-modal=true]') || textOf(part) === '');
    if (keeps || nearest(root, '[inert]'))
      notices.flatMap(notice => deepAll(notice, 'button, [role=button], a')).find(button => [REFUSES, NEEDED_ONLY].some(refuses => refuses.test(textOf(button))))?.click();
    for (const notice of notices) {
      let at = /** @type {HTMLElement} */ (notice); // the page's style rules don't apply inside shadow roots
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
