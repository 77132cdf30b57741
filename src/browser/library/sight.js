// Tells which parts of a page a person can see.

/** What a page itself calls a dialog. One that is called nothing dialogAround knows by its place. */
const DIALOG = 'dialog, [role=dialog], [role=alertdialog], [aria-modal=true]';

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
    if (lists.some(list => list.getClientRects().length && (list.closest(DIALOG) || element).contains(element))) return true;
  }
  return false;
}

/** Whether a page draws it, also when it keeps it from screen readers. @param {Element} element */
function rendered(element) {
  return once('rendered', element, () => {
    const style = styleOf(element);
    return style.visibility !== 'hidden' && element.checkVisibility() && element.getClientRects().length > 0;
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

/** Whether something stands in the same line as what has these edges. @param {Element} part @param {DOMRect} line */
function isInLine(part, line) {
  const {top, bottom} = part.getBoundingClientRect();
  return top < line.bottom && bottom > line.top;
}

/** Whether an element stands left or right of the window, as the steps do that a page slides past. @param {Element} element */
function liesAside(element) {
  const {left, right, width} = element.getBoundingClientRect();
  return width > 0 && (right <= 0 || left >= (element.ownerDocument.defaultView || window).innerWidth) && !inReach(element);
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
  let loose = ''; // "absolute" or "fixed": such an element isn't cut off by boxes that don't position it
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
    const holder = up(at)?.getBoundingClientRect(); // the frame's own place in the window counts too
    if (holder) [across, down, loose] = [[holder.left, holder.right], [holder.top, holder.bottom], ''];
  }
  return true;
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
  // The old property `clip` measures from the top left corner, and "auto" means the box's own edge.
  if (old)
    return right !== 'auto' && bottom !== 'auto' && (across(right) - across(left) < 4 || down(bottom) - down(top) < 4);
  return box.width - across(left) - across(right) < 4 || box.height - down(top) - down(bottom) < 4;
}

/** What takes the mouse where an element stands. @param {Element} element @returns {HTMLElement} */
function underMouse(element) {
  const outer = styleOf(element).pointerEvents === 'none' ? up(element) : null;
  return outer ? underMouse(outer) : /** @type {HTMLElement} */ (element);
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
 * The dialog in which an element stands, whatever its page calls it: it lies over all the rest, or over what does. Nobody presses
 * what lies behind.
 * @param {Element} element
 */
function dialogAround(element) {
  const fills = (/** @type {Element} */ part) => {
    const {width, height} = part.getBoundingClientRect();
    return styleOf(part).position === 'fixed' && width >= innerWidth * 0.9 && height >= innerHeight * 0.9;
  };
  const isCurtain = (/** @type {Element} */ part) => textOf(part) === '' && fills(part) && seen(part);
  for (let at = /** @type {Element | null} */ (element); at; at = up(at)) {
    if (at.matches('dialog[open], [aria-modal=true]') || fills(at)) return /** @type {HTMLElement} */ (at);
    if (styleOf(at).position === 'fixed' && deepAll(document, 'div').some(isCurtain)) return /** @type {HTMLElement} */ (at);
  }
  return null;
}
