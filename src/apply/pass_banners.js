/**
 * Lets clicks through to what lies under a cookie banner while a form is being filled in. The banner stays, and so does
 * the user's choice.
 * @param {string} form
 * @param {boolean} pass
 */
(form, pass) => {
  const page = /** @type {any} */ (window);
  const others = document.adoptedStyleSheets.filter(sheet => sheet !== page.__qlBanners);
  const root = pass ? first(form) : null;
  if (root) {
    root.setAttribute('data-ql-form', '');
    const banner =
      ':is([id*=cookie i], [class*=cookie i], [id*=onetrust i]):not(html, body, [data-ql-form] *, :has([data-ql-form]))';
    page.__qlBanners = new CSSStyleSheet();
    page.__qlBanners.replaceSync(`${banner}, ${banner} * {pointer-events: none !important}`);
    others.push(page.__qlBanners);
  }
  document.adoptedStyleSheets = others;
}
