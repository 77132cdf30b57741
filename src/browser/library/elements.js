// Ids for a page's elements, and functions to go from one element to another. Shadow roots and frames of the same site
// are treated as a part of the page. Elements of a frame have their own classes, so `instanceof` can't be used.

/** The press that is on its way (aim.js): whether it met its element, null until it has come. */
const press = {met: /** @type {boolean | null} */ (true), end: () => {}};

/** What was found out during the present look, by question and element; null between looks. */
const look = {told: /** @type {Map<string, Map<Node, any>> | null} */ (null)};

/**
 * Runs a function that only reads the page. As the page doesn't change meanwhile, each question about an element is
 * answered only once.
 * @template T
 * @param {() => T} see
 * @returns {T}
 */
function inOneLook(see) {
  if (look.told) return see();
  look.told = new Map();
  try {
    return see();
  } finally {
    look.told = null;
  }
}

/**
 * @template {Node} N
 * @template T
 * @param {string} question
 * @param {N} node
 * @param {(node: N) => T} ask
 * @returns {T}
 */
function once(question, node, ask) {
  if (!look.told) return ask(node);
  let answers = look.told.get(question);
  if (!answers) look.told.set(question, (answers = new Map()));
  if (!answers.has(node)) answers.set(node, ask(node));
  return answers.get(node);
}

/** When so much time has passed; the page's own timers tell nothing of it. @param {any} view @param {number} delay */
function after(view, delay) {
  return new Promise(done => (view.scheduler ? view.scheduler.postTask(done, {delay}) : view.setTimeout(done, delay)));
}

/** With the next frame: what listens to scrolling hears of it then. @param {any} view */
function nextFrame(view) {
  return Promise.race([new Promise(view.requestAnimationFrame.bind(view)), after(view, 20)]);
}

/** The next element id. No document gives out those of the one before. @returns {string} */
function nextId() {
  const page = /** @type {any} */ (window);
  page.__qlStart = page.__qlStart || Math.floor(performance.timeOrigin + Math.random() * 1e9).toString(36);
  return `${page.__qlStart}-${(page.__qlSeq = (Number(page.__qlSeq) || 0) + 1)}`;
}

/** The name by which scripts speak of an element; it stays for as long as the element does. @param {Element} element */
function idOf(element) {
  const known = element.getAttribute('data-ql-id');
  if (known) return known;
  const id = nextId();
  element.setAttribute('data-ql-id', id);
  return id;
}

/** What style sheets call an element. @param {Element} element */
const classOf = element => element.getAttribute('class') || '';

/** What stands inside an element beside its children: a shadow root or the document of a frame. @param {Node} node */
function insideOf(node) {
  const element = /** @type {any} */ (node);
  // Closed shadow roots are made available by forms/spoken.cpp.
  if (element.shadowRoot || element.__qlInside) return /** @type {ShadowRoot} */ (element.shadowRoot || element.__qlInside);
  if (element.localName !== 'iframe') return null;
  try {
    return /** @type {Document | null} */ (element.contentDocument);
  } catch {
    return null;
  }
}

/** All elements of the page with something inside them beside their children. @returns {Element[]} */
function hosts() {
  /** @type {Element[]} */
  const found = [];
  /** @param {Document | ShadowRoot} root */
  const search = root => {
    for (const element of root.querySelectorAll('*')) {
      const inside = insideOf(element);
      if (!inside) continue;
      found.push(element);
      search(inside);
    }
  };
  search(document);
  return found;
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
    // Not `children`: in a form, a field with that name would hide the property.
    for (let child = node.firstElementChild; child; child = child.nextElementSibling) {
      if (child.matches(selector)) found.push(/** @type {HTMLElement} */ (child));
      walk(child);
    }
  };
  try {
    // The browser's own search is quicker, but doesn't look into shadow roots and frames. So it is used where there are
    // none.
    if (look.told && !once('hosts', document, hosts).some(host => Node.prototype.contains.call(root, host)))
      return /** @type {HTMLElement[]} */ ([...root.querySelectorAll(selector)]);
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
    return (
      /** @type {HTMLElement | null} */ (document.querySelector(selector)) || deepAll(document, selector)[0] || null
    );
  } catch {
    return null;
  }
}

/** The element with this id of ours. @param {string} id */
function byId(id) {
  return id ? first(`[data-ql-id="${CSS.escape(id)}"]`) : null;
}

/** For each selector, where its element was, so that it can be found again after the page was redrawn. */
const places = new Map(/** @type {[string, {kind: string, nth: number, inside: Node | null}[]][]} */ ([]));

/**
 * The element of a form. If the page has drawn it again, this is the new one in the same place. The whole page if there
 * is none.
 * @param {string} selector
 * @returns {HTMLElement}
 */
function formBox(selector) {
  const kindOf = (/** @type {Element} */ element) => `${element.localName} ${classOf(element)}`;
  const alike = (/** @type {any} */ parent, /** @type {string} */ kind) => childrenOf(parent).filter(child => kindOf(child) === kind);
  const found = first(selector);
  if (found) {
    const place = [];
    for (let at = /** @type {Element | null} */ (found); at; at = at.parentElement)
      place.push({kind: kindOf(at), nth: alike(at.parentNode, kindOf(at)).indexOf(at), inside: at.parentNode});
    places.set(selector, place);
    return found;
  }
  const place = places.get(selector) || [];
  // After a frame has loaded another page, elements of the old one still count as connected, though nobody sees them.
  const kept = place.findIndex(({inside}) => inside?.isConnected && (inside.ownerDocument || /** @type {Document} */ (inside)).defaultView);
  const again = place.slice(0, kept + 1).reduceRight((box, {kind, nth}) => alike(box, kind)[nth], /** @type {any} */ (place[kept]?.inside));
  return again || document.body;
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

/** The elements right below one, also in a form with a field that is named "children". @param {ParentNode | null | undefined} parent */
function childrenOf(parent) {
  const all = [];
  for (let child = parent?.firstElementChild; child; child = child.nextElementSibling) all.push(child);
  return all;
}

/** The element around this one, out of shadow roots and frames too. @param {Element} element */
function up(element) {
  if (element.parentElement) return element.parentElement;
  const root = /** @type {any} */ (element.getRootNode());
  return /** @type {HTMLElement | null} */ (root.host || (root.defaultView && root.defaultView.frameElement) || null);
}

/**
 * The element in which this one is drawn: the slot of a custom element, or else its parent.
 * @param {Element} element
 */
function drawnIn(element) {
  return /** @type {HTMLElement | null} */ (element.assignedSlot || up(element));
}

/** An element and all that it is drawn in. @param {Element} element */
function drawnAround(element) {
  return once('drawn around', element, () => {
    /** @type {Set<Element>} */
    const boxes = new Set();
    for (let at = /** @type {Element | null} */ (element); at; at = drawnIn(at)) boxes.add(at);
    return boxes;
  });
}

/** Whether `outer` is the element or stands anywhere around it. @param {Element} outer @param {Element | null} element */
function around(outer, element) {
  for (let at = element; at; at = up(at)) if (at === outer) return true;
  return false;
}

/** Whether one element stands before another on the page, each in whatever shadow root or frame. @param {Element} one @param {Element} other */
function precedes(one, other) {
  /** @param {Element} element @returns {[Node, Element][]} what it stands in, root by root */
  const places = element => {
    const root = /** @type {any} */ (element.getRootNode()),
      holder = root.host || root.defaultView?.frameElement;
    return [[root, element], ...(holder ? places(holder) : [])];
  };
  const others = new Map(places(other));
  const [root, at] = places(one).find(([place]) => others.has(place)) || [];
  const beside = root && others.get(root);
  return Boolean(at && beside && at.compareDocumentPosition(beside) & Node.DOCUMENT_POSITION_FOLLOWING);
}

/** The element itself or the nearest one around it that fits. @param {Element | null} element @param {string} selector */
function nearest(element, selector) {
  for (let at = element; at; at = up(at)) if (at.matches(selector)) return /** @type {HTMLElement} */ (at);
  return null;
}

/**
 * The element that an id attribute names, as seen from `element`: in its own shadow root, or in one further out. Of several
 * with this id the nearest is meant.
 * @param {Element} element
 * @param {string} id
 */
function named(element, id) {
  const close = (/** @type {HTMLElement[]} */ all) => {
    for (let at = up(element); at && all.length > 1; at = up(at)) {
      const inside = all.find(one => at?.contains(one));
      if (inside) return inside;
    }
    return all[0];
  };
  for (let root = /** @type {any} */ (element.getRootNode()); id && root; root = root.host?.getRootNode()) {
    const found = close([...root.querySelectorAll(`#${CSS.escape(id)}`)]); // some libraries block getElementById here
    if (found) return found;
  }
  return document.getElementById(id);
}
