/**
 * Which of these fields can be filled in where they stand: nothing covers them, and one can scroll to them.
 * @param {string[]} ids
 */
ids => {
  const scrolled = [document.scrollingElement, ...deepAll(document, '*')]
    .filter(element => element && (element.scrollTop || element.scrollLeft))
    .map(element => /** @type {[Element, number, number]} */ ([element, element?.scrollLeft, element?.scrollTop]));
  const touchable = new CSSStyleSheet(); // a layer may let clicks through
  touchable.replaceSync(':is(#q#q#q, *) {pointer-events: auto !important; scroll-behavior: auto !important}');
  const sheets = [...document.adoptedStyleSheets]; // a copy, because the page's own list changes

  const notices = cookieNotices(); // these are left to the user, and don't hide the form permanently
  /** Whether an element belongs to a bar that stays visible while the page is scrolled. @param {Element} element */
  const isBar = element => {
    for (let at = /** @type {Element | null} */ (element); at; at = drawnIn(at))
      if (/fixed|sticky/.test(styleOf(at).position)) return at.getBoundingClientRect().height < innerHeight / 2;
    return false;
  };
  /** @param {Element} element */
  const hides = element => {
    const style = styleOf(element);
    let opacity = 1; // a dialog that is closed may still be there, invisible
    for (let at = /** @type {Element | null} */ (element); at; at = drawnIn(at)) opacity *= Number(styleOf(at).opacity);
    if (opacity < 0.5) return false;
    if (/^(img|video|canvas|iframe|object|embed)$/.test(element.localName) || style.backgroundImage !== 'none') return true;
    const [, , , alpha = '1'] = /** @type {string[]} */ (style.backgroundColor.match(/[\d.]+/g) || ['0', '0', '0', '0']);
    return Number(alpha) > 0.5;
  };
  /** Whether an element is the field's own label, which many pages draw inside of the blank field. @param {any} field @param {Element} element */
  const isItsLabel = (field, element) => textOf(element) !== '' && [...(field.labels || [])].some(label => around(label, element));
  /** @param {Element} field @param {number} x @param {number} y */
  const showsAt = (field, x, y) => {
    for (const element of /** @type {Document} */ (field.getRootNode()).elementsFromPoint(x, y)) {
      if (around(field, element)) return true;
      if (hides(element) && !isItsLabel(field, element) && !isBar(element) && !notices.some(notice => around(notice, element))) return false;
    }
    return false;
  };
  /** @param {Element} field */
  const shows = field => {
    const page = field.ownerDocument.scrollingElement,
      left = page?.scrollLeft || 0;
    field.scrollIntoView({block: 'center', inline: 'nearest'});
    if (page && Math.abs(page.scrollLeft - left) > page.clientWidth / 2) return false;
    const box = field.getBoundingClientRect();
    return [0.15, 0.5, 0.85].some(part => showsAt(field, box.left + box.width * part, box.top + box.height / 2));
  };
  try {
    document.adoptedStyleSheets = [...sheets, touchable];
    return ids.filter(id => {
      const field = byId(id);
      return !field || !seen(field) || shows(field); // a hidden field has a visible element in its place
    });
  } finally {
    document.adoptedStyleSheets = sheets;
    for (const element of [document.scrollingElement, ...deepAll(document, '*')])
      if (element && (element.scrollTop || element.scrollLeft)) element.scrollTo({left: 0, top: 0, behavior: 'instant'});
    for (const [element, left, top] of scrolled) element.scrollTo({left, top, behavior: 'instant'});
  }
}
