/**
 * Lets clicks through to what lies under a notice about cookies while a form is being filled in. The notice stays, and so
 * does the user's choice. Only one that keeps everybody from the form is answered, with its refusal.
 * @param {string} form
 * @param {boolean} pass
 */
(form, pass) => {
  const page = /** @type {any} */ (window);
  const others = document.adoptedStyleSheets.filter(sheet => sheet !== page.__qlBanners);
  const root = pass ? first(form) : null;
  if (root) {
    const refuses =
      /\b(without accepting|reject|refuse|decline|deny|(only|just) (necessary|essential|required)|(necessary|essential|required)( cookies)? only|sem aceitar|recusar|rejeitar|s[óo] (os )?necess[áa]rios|apenas (os )?necess[áa]rios|sin aceptar|rechazar|solo (las )?necesarias|ablehnen|nur (notwendige|erforderliche|essenzielle)|sans accepter|refuser|weigeren|alleen noodzakelijke)/i;
    const notices = cookieNotices();
    if (nearest(root, '[inert]'))
      notices.flatMap(notice => deepAll(notice, 'button, [role=button], a')).find(button => refuses.test(textOf(button)))?.click();
    for (const notice of notices) {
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
