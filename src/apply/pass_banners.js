/**
 * Lets clicks through to what lies under a notice about cookies while a form is being filled in. The notice stays, and so
 * does the user's choice.
 * @param {string} form
 * @param {boolean} pass
 */
(form, pass) => {
  const page = /** @type {any} */ (window);
  const others = document.adoptedStyleSheets.filter(sheet => sheet !== page.__qlBanners);
  const root = pass ? first(form) : null;
  if (root) {
    for (const notice of cookieNotices()) {
      let at = /** @type {HTMLElement} */ (notice); // rules don't reach into shadow roots
      for (let host = /** @type {any} */ (at.getRootNode()).host; host; host = host.getRootNode().host) at = host;
      if (!around(at, root)) at.setAttribute('data-ql-notice', '');
    }
    page.__qlBanners = new CSSStyleSheet();
    page.__qlBanners.replaceSync('[data-ql-notice], [data-ql-notice] * {pointer-events: none !important}');
    others.push(page.__qlBanners);
  }
  document.adoptedStyleSheets = others;
}
