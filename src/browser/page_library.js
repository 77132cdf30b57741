// What every script in a foreign page can use: names for its elements, and the page as a person sees it. Shadow roots
// and frames of the page's own site count as part of it, so nothing here asks `instanceof`.

/** The press that is on its way (aim.js): its end tells whether it met something else. */
const press = {end: () => false};

/** What the page has told during this look, by question and element; nothing between looks. */
const look = {told: /** @type {Map<string, Map<Node, any>> | null} */ (null)};

/**
 * Runs what only looks: the page stays as it is meanwhile, so each element is asked each thing once.
 * @template T
 * @param {() => T} see
 * @returns {T}
 */
function inOneLook(see) {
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

/** What stands inside an element beside its children: a shadow root or the document of a frame. @param {Node} node */
function insideOf(node) {
  const element = /** @type {any} */ (node);
  // What the page keeps closed the browser may have handed out (forms/spoken.cpp).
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
    // Not `children`: a form's field of that name would hide them.
    for (let child = node.firstElementChild; child; child = child.nextElementSibling) {
      if (child.matches(selector)) found.push(/** @type {HTMLElement} */ (child));
      walk(child);
    }
  };
  try {
    // Looks search often. The browser itself is quicker, and sees no further than the children.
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

/**
 * What an element is drawn in: a part of the page's own element that it was handed to, or else what stands around it.
 * @param {Element} element
 */
function drawnIn(element) {
  return /** @type {HTMLElement | null} */ (element.assignedSlot || up(element));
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
  for (let root = /** @type {any} */ (element.getRootNode()); root; root = root.host?.getRootNode()) {
    const found = root.getElementById?.(id) && close([...root.querySelectorAll(`#${CSS.escape(id)}`)]);
    if (found) return found;
  }
  return document.getElementById(id);
}

/** The style of an element, also in a frame. @param {Element} element */
function styleOf(element) {
  return (element.ownerDocument.defaultView || window).getComputedStyle(element);
}

/**
 * Whether an element is hidden from screen readers for as long as the list of another field is open. People see it all the
 * time, unlike what lies behind a dialog.
 * @param {Element} element
 */
function isBehindList(element) {
  if (!element.firstElementChild) return false;
  const open = '[role=combobox][aria-expanded=true], [aria-haspopup=listbox][aria-expanded=true], [role=listbox]';
  for (let beside = element.parentElement?.firstElementChild; beside; beside = beside.nextElementSibling) {
    if (beside === element || beside.getAttribute('aria-hidden') === 'true') continue;
    const lists = beside.matches(open) ? [beside] : [...beside.querySelectorAll(open)];
    const dialogs = '[role=dialog], [aria-modal=true], dialog';
    if (lists.some(list => list.getClientRects().length && (list.closest(dialogs) || element).contains(element))) return true;
  }
  return false;
}

/** Whether a page draws it, also when it keeps it from screen readers. @param {Element} element */
function rendered(element) {
  return once('rendered', element, () => {
    const style = styleOf(element);
    return style.display !== 'none' && style.visibility !== 'hidden' && element.getClientRects().length > 0;
  });
}

/** Whether a person can see it. @param {Element | null | undefined} element */
function shown(element) {
  if (!element || element.nodeType !== 1) return false;
  return once('shown', element, () => {
    for (let at = /** @type {Element | null} */ (element); at; at = up(at))
      if (at.getAttribute('aria-hidden') === 'true' && !isBehindList(at)) return false;
    return rendered(element);
  });
}

/**
 * Whether a person can come to see the element itself: big enough, not transparent, not cut off, not off the page. What
 * lies further down a list that can be scrolled is seen where the list stands.
 * @param {Element | null | undefined} element
 */
function seen(element) {
  return shown(element) && once('in reach', /** @type {Element} */ (element), inReach);
}

/** What an element does to all that is drawn in it. @param {Element} element */
function frameOf(element) {
  const style = styleOf(element),
    box = element.getBoundingClientRect();
  return {
    box,
    opacity: Number(style.opacity) * Number(/opacity\(([\d.]+)\)/.exec(style.filter)?.[1] ?? 1),
    hides: isCutAway(style, box),
    position: style.position,
    transforms: style.transform !== 'none',
    overflowX: style.overflowX,
    overflowY: style.overflowY,
    outer: drawnIn(element),
  };
}

/** The same of an element that is drawn, by its place and looks alone. @param {Element} element */
function inReach(element) {
  /** @typedef {[number, number]} Span from and to */
  const cut = (/** @type {Span} */ [from, to], /** @type {Span} */ [start, end], /** @type {string} */ overflow) =>
    /** @type {Span} */ (
      overflow === 'visible'
        ? [from, to]
        : /auto|scroll/.test(overflow)
          ? [start, end]
          : [Math.max(from, start), Math.min(to, end)]
    );
  const {box} = once('frame', element, frameOf);
  let across = /** @type {Span} */ ([box.left, box.right]),
    down = /** @type {Span} */ ([box.top, box.bottom]);
  let opacity = 1;
  let loose = ''; // "absolute" or "fixed": what doesn't place it doesn't cut it off either
  for (let at = /** @type {Element | null} */ (element), frame; at; at = frame.outer) {
    frame = once('frame', at, frameOf);
    opacity *= frame.opacity;
    if (opacity < 0.1 || frame.hides) return false;
    const places = frame.transforms || (loose === 'absolute' && frame.position !== 'static');
    if (at === element || !loose || places) {
      loose = /absolute|fixed/.test(frame.position) ? frame.position : '';
      if (at !== element && !/^(html|body)$/.test(at.localName)) {
        across = cut(across, [frame.box.left, frame.box.right], frame.overflowX);
        down = cut(down, [frame.box.top, frame.box.bottom], frame.overflowY);
      }
    }
    if (across[1] - across[0] < 4 || down[1] - down[0] < 4) return false;
    if (at.localName !== 'html') continue;
    const page = at.ownerDocument.defaultView || window,
      fixed = loose === 'fixed';
    const x = fixed ? 0 : page.scrollX,
      y = fixed ? 0 : page.scrollY;
    if (across[1] + x <= 0 || down[1] + y <= 0) return false;
    if (across[0] + x >= page.innerWidth * (fixed ? 1 : 3) || (fixed && down[0] >= page.innerHeight)) return false;
    const holder = up(at)?.getBoundingClientRect(); // seen where its frame stands
    if (holder) [across, down, loose] = [[holder.left, holder.right], [holder.top, holder.bottom], ''];
  }
  return true;
}

const ANSWERS_COOKIES =
  /accept|agree|allow|reject|decline|refuse|got it|^\W*ok\W*$|aceit|concord|permit|recus|rejeit|acept|rechaz|zustimm|akzept|ablehn/i;

const COOKIES = /\b(cookies?|(?<!applica\w+ )track(ing|ers)|rastreamento|rastread?ores|rastreo|traceurs)\b/i;

/** The outermost box that says no more than this one: it may bring the colour and the edge. @param {HTMLElement} box */
function wholeOf(box) {
  const text = textOf(box);
  for (let at = up(box); at && !/^(html|body|main|form)$/.test(at.localName) && textOf(at) === text; at = up(at)) box = at;
  return box;
}

/**
 * The notice about cookies that an element stands in: it speaks of them, has buttons to answer it, and asks nothing about a
 * person. What it is called says nothing.
 * @param {Element} element
 */
function cookieNotice(element) {
  const asks = 'textarea, select, input:not([type=checkbox], [type=radio], [type=hidden], [type=button], [type=submit])';
  for (let at = /** @type {HTMLElement | null} */ (element); at && !/^(html|body|main|form)$/.test(at.localName); at = up(at)) {
    const text = textOf(at);
    if (text.length > 5000 || deepAll(at, asks).length) return null;
    if (COOKIES.test(text) && deepAll(at, 'button, [role=button], a').some(one => ANSWERS_COOKIES.test(textOf(one))))
      return wholeOf(at);
  }
  return null;
}

/** The notices about cookies that show, and what the page has laid over itself for them. */
function cookieNotices() {
  /** @type {Set<HTMLElement>} */
  const found = new Set();
  for (const button of deepAll(document, 'button, [role=button], a')) {
    const text = textOf(button);
    const notice = text.length < 60 && ANSWERS_COOKIES.test(text) && shown(button) ? cookieNotice(button) : null;
    if (notice) found.add(nearest(notice, 'dialog, [role=dialog]') || notice);
  }
  const covers = (/** @type {HTMLElement} */ part) =>
    styleOf(part).position === 'fixed' && textOf(part) === '' && part.getBoundingClientRect().height >= innerHeight - 4;
  return found.size ? [...found, ...deepAll(document, 'div').filter(covers)] : [];
}

/** Whether a style's clipping leaves nothing of a box. @param {CSSStyleDeclaration} style @param {DOMRect} box */
function isCutAway(style, box) {
  const old = style.clipPath === 'none';
  if (old && (style.clip === 'auto' || !/absolute|fixed/.test(style.position))) return false;
  const sides = /^(?:rect|inset)\(([^)]*)\)/.exec(old ? style.clip : style.clipPath)?.[1];
  if (sides === undefined) return /^(circle|ellipse)\(0(px|%)?[ )]/.test(style.clipPath);
  const [top = '0', right = top, bottom = top, left = right] = (sides.split('round')[0] || '').trim().split(/[\s,]+/);
  const down = (/** @type {string} */ text) => (parseFloat(text) || 0) * (text.endsWith('%') ? box.height / 100 : 1);
  const across = (/** @type {string} */ text) => (parseFloat(text) || 0) * (text.endsWith('%') ? box.width / 100 : 1);
  // The old property names edges as seen from the corner, and "auto" is the box's own.
  if (old)
    return right !== 'auto' && bottom !== 'auto' && (across(right) - across(left) < 4 || down(bottom) - down(top) < 4);
  return box.width - across(left) - across(right) < 4 || box.height - down(top) - down(bottom) < 4;
}

const FIELDS = 'input:not([type=hidden]), select, textarea';

/** Whether anything in it can be filled in. @param {Element} element */
function asksAnything(element) {
  return deepAll(element, FIELDS).some(field => !field.matches('[type=submit], [type=button], [type=image], [type=reset]') && usable(field));
}

/** What can be filled in where a link leads that stays on its page. @param {Element} link */
function fieldBehind(link) {
  const [, id = ''] = /^#(.+)$/.exec(link.getAttribute('href') || '') || [];
  const found = id ? named(link, id) : null;
  return found && (found.matches(FIELDS) || asksAnything(found)) ? found : null;
}

/** The largest box around a button, up to its form, in which nothing can be filled in. @param {HTMLElement} button */
function plainBox(button) {
  let box = button;
  for (let outer = up(box); outer && outer.localName !== 'body' && !asksAnything(outer); outer = up(box)) {
    box = outer;
    if (box.matches('form, main, dialog, [role=dialog]')) break;
  }
  return box;
}

/** What buttons say by which one agrees to something. */
const AGREES =
  /\b(accept|agree|consent|acknowledge|certify|authori[sz]e|aceit[oa]r?|concord[oa]r?|autorizo|acept[oa]r?|de acuerdo|akzeptiere[n]?|zustimmen|stimme .*\bzu|einverstanden|accepte[rz]?)\b/i;

/** What buttons say that change or take away something. */
const CHANGES =
  /^\W*(remove|delete|edit|change|remover|excluir|apagar|editar|alterar|eliminar|quitar|borrar|modificar|entfernen|l[öo]schen|bearbeiten|[äa]ndern|supprimer|modifier)(?![\p{L}])/iu;

/** What buttons say that add something: a part of a pattern. */
const ADDS = 'add|adicionar|incluir|a[ñn]adir|agregar|hinzuf[üu]gen|ajouter';

/** What buttons say that take one back from a question. */
const GOES_BACK =
  /^\W*(cancel|go back|back|no|not yet|keep editing|cancelar|voltar|n[aã]o|volver|nein|abbrechen|zur[üu]ck|non|annuler|retour)\W*$/i;

/** What a résumé is called, in the languages of most forms. */
const RESUME = /r[ée]sum[ée]|\bcv\b|curr[ií]c|hoja de vida|lebenslauf/i;

/** What upload boxes say of themselves, in the languages of most forms. */
const UPLOADS =
  /\b(attach|upload|browse|dropbox|google drive|onedrive|choose (a )?file|select (a )?file|drop|drag|anexar?|anexe|enviar arquivo|escolher|selecionar|carregar|solte|arraste|adjuntar|adjunt[ae]|subir|suba|cargar|examinar|arrastr[ae]|suelt[ae]|joindre|t[ée]l[ée]verser|importer|parcourir|d[ée]posez|glissez|hochladen|durchsuchen|ausw[äa]hlen|ablegen)\b/i;

/**
 * Whether anything is drawn in an element besides this field. Screen readers have the field, and may not be told of that.
 * @param {Element} element
 * @param {Element} field
 */
function draws(element, field) {
  return [element, ...deepAll(element, '*')].some(part => {
    if (around(field, part) || !(part === element ? seen(part) : rendered(part) && inReach(part))) return false;
    if (part !== element && /^(svg|img|i|button)$/.test(part.localName)) return true;
    const style = styleOf(part);
    return (
      [...part.childNodes].some(node => node.nodeType === 3 && clean(node.nodeValue) !== '') ||
      (parseFloat(style.borderTopWidth) > 0 && style.borderTopStyle !== 'none') ||
      style.backgroundImage !== 'none' ||
      ['::before', '::after'].some(
        part_ =>
          !/^(none|normal)$/.test(part.ownerDocument.defaultView?.getComputedStyle(part, part_).content || 'none'),
      )
    );
  });
}

/**
 * Whether a field belongs to a list that the page draws: it says so, has its choices beside it, or is too narrow to write in.
 * @param {Element} field
 */
function isListField(field) {
  const beside = [...(field.matches('input') ? up(field)?.children || [] : [])];
  const searches = field.matches('input[placeholder]:not([type=search])') && /^\W*(search|buscar|pesquisar|suchen?|rechercher)\W*$/i.test(field.getAttribute('placeholder') || '');
  if (searches) field.setAttribute('data-ql-list', ''); // many say so only while they are blank
  return (
    (beside.some(part => part.matches('[role=listbox]') && shown(part)) && beside.filter(part => part.matches(FIELDS)).length === 1) ||
    field.matches('[role=combobox], [aria-haspopup=listbox], input[data-ql-list]') ||
    (field.matches('input[aria-autocomplete]') && rendered(field) && field.getBoundingClientRect().width < 20)
  );
}

/** Whether a text field only shows the name of a file: nobody can write in it, or the field for the file lies over it. @param {HTMLInputElement} field */
function showsFile(field) {
  if (field.readOnly || field.type !== 'text') return field.readOnly;
  const {left, top, width, height} = field.getBoundingClientRect();
  const isOver = (/** @type {Element} */ file) => {
    const box = file.getBoundingClientRect();
    return rendered(file) && box.left <= left + width / 2 && box.right >= left + width / 2 && box.top <= top + height / 2 && box.bottom >= top + height / 2;
  };
  for (let box = up(field), level = 0; box && level < 6; box = up(box), ++level) {
    const files = deepAll(box, '[type=file]');
    if (files.length) return files.some(isOver);
  }
  return false;
}

/** Whether whoever clicks a box meets this field, which lies over most of it. @param {Element} field @param {Element} box */
function covers(field, box) {
  const [over, under] = [field, box].map(part => part.getBoundingClientRect());
  return over !== undefined && under !== undefined && over.width * over.height * 2 > under.width * under.height;
}

/**
 * What a person uses in place of a field that doesn't show itself: its label, or what the page has drawn for it. A text
 * field has nothing of the kind.
 * @param {Element} field
 * @returns {HTMLElement | null}
 */
function standIn(field) {
  const type = field.localName === 'input' ? /** @type {HTMLInputElement} */ (field).type : field.localName;
  const choice = type === 'radio' || type === 'checkbox',
    file = type === 'file';
  const list = type === 'select' || isListField(field);
  if (!choice && !file && !list) return null;
  if (list && type !== 'select' && !shown(field)) return null; // the search of a list that isn't open
  const widget = /select|chosen|choices|combo|dropdown|picker|ts-wrapper/i;
  /** @param {Element | null} part */
  const isList = part =>
    part !== null &&
    part !== field &&
    seen(part) &&
    (widget.test(part.getAttribute('class') || '') ||
      part.matches('[role=combobox], [aria-haspopup]') ||
      part.querySelector('[role=combobox], [aria-haspopup]') !== null);
  // A box around the select alone holds all that is drawn for it.
  const own = list ? up(field) : null;
  if (own && isList(own) && deepAll(own, 'select, [role=combobox]').length === 1) return own;
  if (list)
    for (const beside of [field.nextElementSibling, field.previousElementSibling])
      if (isList(beside)) return /** @type {HTMLElement} */ (beside);
  const labels = /** @type {HTMLElement[]} */ ([...(/** @type {any} */ (field).labels || [])]);
  const label = labels.find(one => seen(one) && draws(one, field));
  const drawnList = list && type !== 'select'; // its label opens nothing
  if (label && !drawnList) return label;
  if (file)
    for (const beside of [field.nextElementSibling, field.previousElementSibling])
      if (beside && seen(beside) && !deepAll(beside, FIELDS).length && deepAll(beside, 'button, [role=button]').length === 1)
        return /** @type {HTMLElement} */ (beside);
  // An element of the page's own may have a form of its own within it.
  const ends = (/** @type {Element} */ box) => /^(form|main|body)$/.test(box.localName) && !(/** @type {any} */ (box.getRootNode()).host);
  for (let box = up(field), level = 0; box && level < 4 && !ends(box); box = up(box), ++level) {
    if (list && isList(box)) return box;
    const shows = (/** @type {any} */ other) => file && showsFile(other);
    if (deepAll(box, FIELDS).some(other => other !== field && !shows(other))) break;
    if (!seen(box)) continue;
    if (
      !file
        ? draws(box, field)
        : UPLOADS.test(textOf(box).slice(0, 400)) || deepAll(box, 'button, [role=button]').length > 0 || (covers(field, box) && draws(box, field))
    )
      return box;
  }
  return (drawnList && label) || null;
}

/**
 * Whether a person sees the words of a text field in the place where one writes, and the field once he is in it.
 * @param {Element} field
 */
function liesUnderWords(field) {
  if (!field.matches('input, textarea') || !shown(field) || inReach(field)) return false;
  const plain = (/** @type {string} */ text) => text.replace(/\s*[*✱]$/, '');
  const words = plain(clean([...(/** @type {any} */ (field).labels || [])].map(textOf)[0] || field.getAttribute('aria-label')));
  const place = field.getBoundingClientRect();
  const isOver = (/** @type {Element} */ part) => {
    const {left, top, height} = part.getBoundingClientRect();
    return left >= place.left - 4 && left < place.right && top + height / 2 > place.top && top + height / 2 < place.bottom;
  };
  if (!words) return false;
  for (let box = up(field), level = 0; box && level < 5 && deepAll(box, FIELDS).length < 2; box = up(box), ++level)
    if (deepAll(box, '*').some(part => plain(clean(part.textContent)) === words && rendered(part) && inReach(part) && isOver(part))) return true;
  return false;
}

/** Whether a person can fill it in. @param {Element} field */
function usable(field) {
  return seen(field) || once('stand-in', field, standIn) !== null || once('under-words', field, liesUnderWords);
}

/** Whether a box is ticked, or a button pressed. @param {Element} element */
function isOn(element) {
  const native = /^(radio|checkbox)$/.test(/** @type {any} */ (element).type);
  // Drawn boxes may keep one of the browser's for its focus alone, and never tell it anything.
  const drawn = native && !seen(element) ? nearest(element, '[aria-checked]') : null;
  return native && !drawn ? /** @type {any} */ (element).checked === true : isMarked(drawn || element);
}

/**
 * Whether one of several choices that the page draws itself is on: it says so, or has a class that the others don't have.
 * @param {Element} option
 */
function isMarked(option) {
  // Elements of the page's own may only say it to scripts.
  const own_ = option.localName.includes('-') ? option : /** @type {any} */ (option.getRootNode()).host;
  const state = ['checked', 'selected'].map(name => own_?.[name]).find(value => typeof value === 'boolean');
  if (state !== undefined) return state;
  if (['aria-checked', 'aria-pressed', 'aria-selected', 'data-ql-checked'].some(name => option.getAttribute(name) === 'true')) return true;
  // What is clicked may lie around the one that says it.
  const says = '[aria-checked], [aria-pressed], [aria-selected]';
  const inside = option.matches(says) ? [] : [...option.querySelectorAll(says)];
  if (inside[0] && inside.length === 1) return isMarked(inside[0]);
  const words = /(^|[\s_-])(active|activ[oea]|selected|checked|chosen|pressed|ticked|on(?![\w]))/i;
  // The tick may stand in a box of its own.
  const parts = option.matches(says) ? [option] : [option, ...option.querySelectorAll('*')];
  if (parts.some(part => words.test(part.getAttribute('class') || ''))) return true;
  if (option.matches('[role=checkbox][aria-checked], [role=switch][aria-checked]')) return false; // its neighbours are other questions
  const beside = [...(up(option)?.children || [])].filter(
    other =>
      other !== option &&
      other.localName === option.localName &&
      (textOf(other) === '') === (textOf(option) === '') &&
      (!other.classList.length ||
        !option.classList.length ||
        [...other.classList].some(name => option.classList.contains(name)) ||
        other.localName === 'button'),
  );
  const own = (/** @type {Element} */ element, /** @type {Element[]} */ rest) =>
    [...element.classList].some(name => rest.every(other => !other.classList.contains(name)));
  return (
    beside.length > 0 &&
    own(option, beside) &&
    !beside.some(other => own(other, [option, ...beside.filter(one => one !== other)]))
  );
}

/** Whether a text field belongs to a calendar. @param {Element} field */
function isCalendar(field) {
  const words =
    /(^|[\s_-])((has)?date-?(picker|input|field)?|calend[aá]r\w*|flatpickr\S*|pikaday|\w*-picker(-input)?)([\s_-]|$)/i;
  const others = /color|time-?picker|file|emoji/i;
  const hint = field.getAttribute('placeholder') || '';
  if (
    /\b(dd|mm|jj|tt|aaaa|yyyy)\b|^\W*(select|pick|choose) (a )?date|(selecion|escolh|seleccion|elij)\w* (a |la |uma )?(data|fecha)/i.test(
      hint,
    ) ||
    '_flatpickr' in field
  )
    return true;
  for (let at = /** @type {Element | null} */ (field), level = 0; at && level < 3; at = up(at), ++level) {
    const names = at.getAttribute('class') || '';
    if (words.test(names) && !others.test(names)) return true;
  }
  return false;
}

/** Whether words ask for a choice instead of being one. @param {string} text */
function isPromptText(text) {
  return /^\W*((please )?(select|choose|pick)|selecion[ea]r?|seleccion[ea]r?|escolh[ae]r?|elij[ae]|elige|elegir|(veuillez )?(s[ée]lectionne[rz]?|choisi(r|ssez))|bitte|(aus)?w[äa]hlen|scegli|seleziona|kies|wybierz)(?! not\b)(?![\p{L}\p{N}])/iu.test(
    text,
  );
}

/** Whether an option of a select does. @param {HTMLOptionElement} option */
function isPrompt(option) {
  const text = clean(option.textContent);
  return !option.value || /^[^\p{L}\p{N}]*$/u.test(text) || isPromptText(text);
}

/** White space as a person reads it. @param {unknown} text */
function clean(text) {
  return String(text ?? '')
    .replace(/\s+/g, ' ')
    .trim();
}

/**
 * Whether an element is there for screen readers alone: too small to be read, cut away or off the page.
 * @param {Element} element
 * @param {CSSStyleDeclaration} style
 */
function isUnread(element, style) {
  if (style.opacity === '0' || element.localName === 'title') return true;
  const placed = /absolute|fixed/.test(style.position);
  if (!placed && style.overflowX === 'visible' && style.clipPath === 'none') return false;
  const box = element.getBoundingClientRect();
  return (
    isCutAway(style, box) ||
    (style.overflowX !== 'visible' && (box.width < 4 || box.height < 4)) ||
    (placed && box.right + (element.ownerDocument.defaultView || window).scrollX <= 0)
  );
}

/**
 * The question that an element belongs to, by its id; empty when there is none, or several. Many a drawn field keeps its value
 * in one that nobody sees.
 * @param {Element} element
 */
function questionOf(element) {
  for (let at = /** @type {Element | null} */ (element); at && !at.matches('form, main, body'); at = up(at)) {
    const parts = [at, ...deepAll(at, '[data-ql-of]')].map(part => part.getAttribute('data-ql-of')).filter(Boolean);
    if (parts.length) return parts.every(part => part === parts[0]) ? String(parts[0]) : '';
  }
  return '';
}

/** The id of the question that a field belongs to, or its own: a date may have three. @param {Element} field */
function answeredBy(field) {
  return nearest(field, '[data-ql-of]')?.getAttribute('data-ql-of') || (!seen(field) && questionOf(field)) || idOf(field);
}

/** Whether a text is only the sign that a page draws into a box which is ticked or not. @param {string} text */
function isMark(text) {
  return /^\s*[\u2610-\u2612\u2713-\u2717\u25a0\u25a1\u25cb\u25cf\u25c9\u25ef]\s*$/.test(text);
}

/**
 * All text in it that shows, not yet clean. What stands in fields is no text.
 * @param {Node} node
 * @param {string} [without] a selector of elements to leave out
 * @param {boolean} [read] only what a person can read, without what is there for screen readers
 * @returns {string}
 */
function rawText(node, without, read) {
  if (node.nodeType === 3) return isMark(node.nodeValue || '') ? '' : node.nodeValue || '';
  if (node.nodeType !== 1 && node.nodeType !== 11) return '';
  const element = /** @type {Element} */ (node);
  if (node.nodeType === 1) {
    if (/^(select|textarea|input|option|script|style|template|noscript)$/i.test(element.localName)) return '';
    if (without && element.matches(without)) return '';
    const style = styleOf(element);
    if (style.display === 'none' || style.visibility === 'hidden' || (read && isUnread(element, style))) return '';
  }
  let text = '';
  const given =
    element.localName === 'slot' ? /** @type {HTMLSlotElement} */ (element).assignedNodes({flatten: true}) : [];
  if (given.length) {
    for (const child of given) text += ' ' + rawText(child, without, read);
    return text;
  }
  const inside = element.shadowRoot || /** @type {any} */ (element).__qlInside;
  for (let child = (inside || element).firstChild; child; child = child.nextSibling) text += ' ' + rawText(child, without, read);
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

/** All that a page shows, line by line; what stands in shadow roots comes last. @param {Document} page */
function linesOn(page) {
  if (!page.body) return '';
  // Some elements are no boxes themselves, and only show what stands in them.
  /** @param {Element | null} part @returns {boolean} */
  const shows = part => part !== null && (rendered(part) || (styleOf(part).display === 'contents' && shows(up(part))));
  const inside = deepAll(page.body, '*')
    .flatMap(element => [...(element.shadowRoot || /** @type {any} */ (element).__qlInside || {children: []}).children])
    .filter(shows);
  return [page.body, ...inside].map(part => /** @type {HTMLElement} */ (part).innerText || '').join('\n');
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

/**
 * Where a form is a list of parts with the state of each beside it ("Not yet started"), what leads to the first one that isn't
 * complete; null when all are, and on any other page.
 */
function openPart() {
  const open =
    /^\W*(not (yet )?(started|completed?)|(to|still to) (do|complete)|incomplete|started|in progress|n[ãa]o (iniciad|preenchid|conclu[íi]d)[ao]|pendente|em (andamento|aberto)|incomplet[ao]|sin (empezar|iniciar|completar)|pendiente|por (hacer|completar)|en (curso|progreso)|offen|(noch )?nicht (begonnen|ausgef[üu]llt)|unvollst[äa]ndig|in bearbeitung|[àa] (faire|compl[ée]ter)|non commenc[ée]e?|en cours)\W*$/i;
  const complete =
    /^\W*(completed?|done|conclu[ií]d[ao]|preenchid[ao]|complet(ad)?[ao]|list[ao]|erledigt|vollst[äa]ndig|abgeschlossen|termin[ée]e?|compl[eè]te?)\W*$/i;
  const parts = deepAll(document, 'li, tr, [role=row], [role=listitem], dl > div').flatMap(row => {
    const [way, other] = deepAll(row, 'a[href], button, [role=button], [role=link]').filter(shown);
    if (!way || other || CHANGES.test(wordsOn(way))) return [];
    const said = [clean(textOf(row).replace(wordsOn(way), ' ')), ...deepAll(row, '*').filter(one => !around(one, way)).map(textOf)];
    const isOpen = said.some(text => open.test(text));
    return isOpen || said.some(text => complete.test(text)) ? [{way, isOpen}] : [];
  });
  return parts.length > 1 ? parts.find(part => part.isOpen)?.way || null : null;
}

/** All text in it, as long as a person can read any of it. @param {Node | null} node */
function readIn(node) {
  return node ? clean(rawText(node, '', true)) && textOf(node) : '';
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

/**
 * What fields show as chosen where each piece has the role of a choice. Unlike what this field's open list leaves to choose,
 * it stands with another field, or before the place where one writes.
 * @param {Element} field of a list
 */
function chosenPieces(field) {
  const outer = drawnAround(field);
  const place = field.getBoundingClientRect();
  const isPiece = (/** @type {Element} */ option) => {
    const boxes = [...drawnAround(option)];
    const inner = boxes.slice(0, boxes.findIndex(box => outer.has(box)));
    if (boxes[inner.length] === field || !inner.length) return !inner.length;
    const hangs = (/** @type {Element} */ box) => /absolute|fixed/.test(styleOf(box).position);
    const other = inner.findIndex(asksAnything);
    if (other >= 0) return !inner.slice(other).some(hangs); // an open list may have a search of its own
    const {right, bottom} = option.getBoundingClientRect();
    return !inner.some(hangs) && (right <= place.left + 2 || bottom <= place.top + 2);
  };
  return deepAll(document, '[role=option]').filter(option => shown(option) && isPiece(option));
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
  if (element.localName === 'button' && kind === 'text') return textOf(element);
  if (kind === 'text' || kind === 'textarea') return element.value ?? (element.isContentEditable ? element.innerText : '');
  if (kind === 'select')
    return [...element.selectedOptions]
      .filter(option => !isPrompt(option))
      .map(option => clean(option.textContent))
      .join(', ');
  if (kind !== 'combobox') return '';
  const pieces = chosenPieces(element);
  let text = '';
  for (let level = 0, at = up(element); level < 4 && at && !text; ++level, at = up(at)) {
    const box = at;
    // What could be chosen is no choice yet.
    text = clean([rawText(box, '[role=listbox]', true), ...pieces.filter(piece => around(box, piece)).map(textOf)].join(' '));
  }
  return clean(`${element.value || ''} ${text}`);
}
