// What every script in a foreign page starts with: names for its elements, and the page as a person sees it. Shadow roots
// and frames of the page's own site count as part of it, so nothing here asks `instanceof`.

/** The next element id of this page. @returns {string} */
function nextId() {
  const page = /** @type {any} */ (window);
  return String((page.__qlSeq = (Number(page.__qlSeq) || 0) + 1));
}

/** The name by which scripts speak of an element; it stays for as long as the element does. @param {Element} element */
function idOf(element) {
  const known = element.getAttribute('data-ql-id');
  if (known) return known;
  const id = nextId();
  element.setAttribute('data-ql-id', id);
  return id;
}

/** What stands inside an element beside its children: a shadow root or the document of a frame. @param {Node} node */
function insideOf(node) {
  const element = /** @type {any} */ (node);
  if (element.shadowRoot) return /** @type {ShadowRoot} */ (element.shadowRoot);
  if (element.localName !== 'iframe') return null;
  try {
    return /** @type {Document | null} */ (element.contentDocument);
  } catch {
    return null;
  }
}

/**
 * All elements below a node that fit the selector, in the page's order. None when the selector isn't one.
 * @param {Element | Document | ShadowRoot} root
 * @param {string} selector
 */
function deepAll(root, selector) {
  /** @type {HTMLElement[]} */
  const found = [];
  /** @param {Element | Document | ShadowRoot} node */
  const walk = node => {
    const inside = insideOf(node);
    if (inside) walk(inside);
    // Not `children`: a form's field of that name would hide them.
    for (let child = node.firstElementChild; child; child = child.nextElementSibling) {
      if (child.matches(selector)) found.push(/** @type {HTMLElement} */ (child));
      walk(child);
    }
  };
  try {
    document.createDocumentFragment().querySelector(selector);
  } catch {
    return found;
  }
  walk(root);
  return found;
}

/** The first element of the page for a selector; none for an empty one. @param {string} selector */
function first(selector) {
  if (!selector) return null;
  try {
    return /** @type {HTMLElement | null} */ (document.querySelector(selector)) || deepAll(document, selector)[0] || null;
  } catch {
    return null;
  }
}

/** The element with this id of ours. @param {string} id */
function byId(id) {
  return id ? first(`[data-ql-id="${CSS.escape(id)}"]`) : null;
}

/** A page that copies a row of its form copies our ids too: the copies get numbers of their own. */
function separateCopies() {
  const seen = new Set();
  for (const element of deepAll(document, '[data-ql-id]')) {
    const id = element.getAttribute('data-ql-id');
    if (seen.has(id)) element.setAttribute('data-ql-id', nextId());
    seen.add(element.getAttribute('data-ql-id'));
  }
}

/** The element around this one, out of shadow roots and frames too. @param {Element} element */
function up(element) {
  if (element.parentElement) return element.parentElement;
  const root = /** @type {any} */ (element.getRootNode());
  return /** @type {HTMLElement | null} */ (root.host || (root.defaultView && root.defaultView.frameElement) || null);
}

/** Whether `outer` is the element or stands anywhere around it. @param {Element} outer @param {Element | null} element */
function around(outer, element) {
  for (let at = element; at; at = up(at)) if (at === outer) return true;
  return false;
}

/** The element itself or the nearest one around it that fits. @param {Element | null} element @param {string} selector */
function nearest(element, selector) {
  for (let at = element; at; at = up(at)) if (at.matches(selector)) return /** @type {HTMLElement} */ (at);
  return null;
}

/** The element that an id attribute names, as seen from `element`. @param {Element} element @param {string} id */
function named(element, id) {
  const root = /** @type {any} */ (element.getRootNode());
  return /** @type {HTMLElement | null} */ ((root.getElementById && root.getElementById(id)) || document.getElementById(id));
}

/** The style of an element, also in a frame. @param {Element} element */
function styleOf(element) {
  return (element.ownerDocument.defaultView || window).getComputedStyle(element);
}

/** Whether a person can see it. @param {Element | null | undefined} element */
function shown(element) {
  if (!element || element.nodeType !== 1) return false;
  for (let at = /** @type {Element | null} */ (element); at; at = up(at))
    if (at.getAttribute('aria-hidden') === 'true') return false;
  const style = styleOf(element);
  return style.display !== 'none' && style.visibility !== 'hidden' && element.getClientRects().length > 0;
}

/** White space as a person reads it. @param {unknown} text */
function clean(text) {
  return String(text ?? '').replace(/\s+/g, ' ').trim();
}

/**
 * All text in it that shows, not yet clean. What stands in fields is no text.
 * @param {Node} node
 * @param {string} [without] a selector of elements to leave out
 * @returns {string}
 */
function rawText(node, without) {
  if (node.nodeType === 3) return node.nodeValue || '';
  if (node.nodeType !== 1 && node.nodeType !== 11) return '';
  const element = /** @type {Element} */ (node);
  if (node.nodeType === 1) {
    if (/^(select|textarea|input|option|script|style|template|noscript)$/i.test(element.localName)) return '';
    if (without && element.matches(without)) return '';
    const style = styleOf(element);
    if (style.display === 'none' || style.visibility === 'hidden') return '';
  }
  let text = '';
  const given = element.localName === 'slot' ? /** @type {HTMLSlotElement} */ (element).assignedNodes({flatten: true}) : [];
  if (given.length) {
    for (const child of given) text += ' ' + rawText(child, without);
    return text;
  }
  for (let child = (element.shadowRoot || element).firstChild; child; child = child.nextSibling)
    text += ' ' + rawText(child, without);
  return text;
}

/** The same, clean. @param {Node | null | undefined} node */
function textOf(node) {
  return node ? clean(rawText(node)) : '';
}

/**
 * What a control of this kind (answers::Control::Kind) shows now. The field of a drawn list often holds only the words
 * searched for: the choice stands around it.
 * @param {Element | null} control
 * @param {string} kind
 * @returns {string}
 */
function shownIn(control, kind) {
  const element = /** @type {any} */ (control);
  if (!element) return '';
  if (kind === 'file') return element.files?.[0]?.name || '';
  if (kind === 'text' || kind === 'textarea') return element.value || '';
  if (kind === 'select')
    return [...element.selectedOptions]
      .filter(option => option.value)
      .map(option => clean(option.textContent))
      .join(', ');
  if (kind !== 'combobox') return '';
  let text = '';
  for (let level = 0, at = up(element); level < 4 && at && !text; ++level, at = up(at))
    text = clean(rawText(at, '[role=listbox]')); // what could be chosen is no choice yet
  return clean(`${element.value || ''} ${text}`);
}
