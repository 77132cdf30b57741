// The text that a person reads on a page.

/** White space as a person reads it. @param {unknown} text */
function clean(text) {
  return String(text ?? '')
    .replace(/\s+/g, ' ')
    .trim();
}

/** Whether a text is only the sign that a page draws into a box which is ticked or not. @param {string} text */
function isMark(text) {
  return /^\s*[\u2610-\u2612\u2713-\u2717\u25a0\u25a1\u25cb\u25cf\u25c9\u25ef]\s*$/.test(text);
}

/** Whether an element holds but the name of a picture that a font of its own draws in its place: "event", "arrow_forward". @param {Element} element @param {CSSStyleDeclaration} style */
const drawsPicture = (element, style) => {
  const outer = element.childElementCount === 0 && /^\s*[a-z]\w*\s*$/.test(element.textContent || '') && up(element);
  const drawn = outer && (/^[^,]*(icon|icomoon|symbol|glyph)/i.test(style.fontFamily) || /"liga"/.test(style.fontFeatureSettings));
  return drawn && styleOf(outer).fontFamily !== style.fontFamily;
};

/** Whether two pieces of text belong together without a gap: "l'" and the link behind it, or that and a full stop. @param {string} before @param {string} after */
const joins = (before, after) => /(\p{L}['’]|[([])$/u.test(before.slice(-3)) || /^[.,;:!?)\]](?![\p{L}\d])/u.test(after);

/**
 * All text in it that shows, not yet clean. What stands in fields is no text.
 * @param {Node} node
 * @param {string | ((element: Element) => boolean)} [without] elements to leave out, by a selector or a test
 * @param {boolean} [read] only what a person can read, without what is there for screen readers
 * @returns {string}
 */
function rawText(node, without, read) {
  if (node.nodeType === 3) return isMark(node.nodeValue || '') ? '' : node.nodeValue || '';
  if (node.nodeType !== 1 && node.nodeType !== 11) return '';
  const element = /** @type {Element} */ (node);
  if (node.nodeType === 1) {
    if (/^(select|textarea|input|option|script|style|template|noscript)$/i.test(element.localName)) return '';
    if (typeof without === 'string' ? without && element.matches(without) : without?.(element)) return '';
    const style = styleOf(element);
    if (style.display === 'none' || style.visibility === 'hidden' || (read && isUnread(element, style)) || drawsPicture(element, style)) return '';
  }
  let text = '';
  const add = (/** @type {Node} */ child) => {
    const more = rawText(child, without, read);
    if (more) text += text && !joins(text, more) ? ' ' + more : more;
  };
  const given =
    element.localName === 'slot' ? /** @type {HTMLSlotElement} */ (element).assignedNodes({flatten: true}) : [];
  if (given.length) {
    given.forEach(add);
    return text;
  }
  const inside = element.shadowRoot || /** @type {any} */ (element).__qlInside;
  for (let child = (inside || element).firstChild; child; child = child.nextSibling) add(child);
  return text;
}

/** The same, clean. What pictures are called stands for text where there is no other. @param {Node | null | undefined} node */
function textOf(node) {
  return node ? once('text', node, () => clean(rawText(node, 'title')) || clean(rawText(node))) : '';
}

/** What a person reads in it, or all of its text where that is none. @param {Node} node */
function wordsIn(node) {
  return clean(rawText(node, '', true)) || textOf(node);
}

/** All text in it, as long as a person can read any of it. @param {Node | null} node */
function readIn(node) {
  return node ? once('read', node, () => clean(rawText(node, '', true)) && textOf(node)) : '';
}

/**
 * All that a page shows, line by line; what stands in shadow roots comes last. It is remembered, because many a notice
 * goes by itself.
 * @param {Document} page
 */
function linesOn(page) {
  if (!page.body) return '';
  // Some elements have no box of their own (display: contents), and only show their children.
  /** @param {Element | null} part @returns {boolean} */
  const shows = part => part !== null && (rendered(part) || (styleOf(part).display === 'contents' && shows(up(part))));
  const inside = deepAll(page.body, '*')
    .flatMap(element => [...(element.shadowRoot || /** @type {any} */ (element).__qlInside || {children: []}).children])
    .filter(shows);
  const text = [page.body, ...inside].map(part => /** @type {HTMLElement} */ (part).innerText || '').join('\n');
  const seen = /** @type {Set<string>} */ ((/** @type {any} */ (page).__qlSeen ||= new Set()));
  for (const line of text.split('\n').map(clean).filter(Boolean)) seen.add(line);
  return text;
}

/** What a page that marks no heading writes larger than anything else. */
function largestWords() {
  const sizeOf = (/** @type {Element} */ part) => parseFloat(styleOf(part).fontSize);
  const large = deepAll(document.body, 'div, span, p, b, strong, td').filter(
    part => part.childElementCount < 2 && clean(part.textContent) !== '' && sizeOf(part) >= 20 && shown(part),
  );
  return textOf(large.sort((a, b) => sizeOf(b) - sizeOf(a))[0]);
}

/** What a button or a link says, in words or by its picture. One in two languages says it in the first. @param {Element} control */
function wordsOn(control) {
  /** @param {Element} element */
  const attributes = element =>
    clean(element.getAttribute('aria-label') || element.getAttribute('alt') || element.getAttribute('title'));
  const text =
    textOf(control) ||
    (control.localName === 'input' && clean(/** @type {HTMLInputElement} */ (control).value)) ||
    attributes(control) ||
    deepAll(control, '[alt], [aria-label], [title]').map(attributes).find(Boolean) ||
    '';
  const [own = '', other, ...more] = text.split(' / ');
  return other && !more.length ? own : text;
}

/** What the style sheet writes into an element where a person sees it. @param {Element} element */
const styledTexts = element =>
  [element, ...deepAll(element, '*')].filter(rendered).flatMap(part =>
    ['::before', '::after']
      .map(where => (part.ownerDocument.defaultView || window).getComputedStyle(part, where))
      .filter(style => style.display !== 'none' && style.visibility !== 'hidden')
      .map(style => style.content),
  );
