// Finds sliders that the page draws itself: handles on a bar, moved with the mouse or the arrow keys.

/** Where a page puts a part of a bar by a style of its own, or by a number for one. @param {Element} part */
const isPlaced = part => {
  const {style} = /** @type {HTMLElement} */ (part), {width, left, right, insetInlineStart, transform} = style;
  return !width && ([left, right, insetInlineStart, transform].some(Boolean) || [...style].some(name => name.startsWith('--')));
};

/** The box that a person sees of a part: a style may draw it around an element that takes no room itself. @param {Element} part */
function drawnBox(part) {
  const own = part.getBoundingClientRect();
  if (own.width || own.height || !isPlaced(part)) return own;
  // "auto" when nothing is drawn
  const {width, height} = getComputedStyle(part, '::before'), wide = parseFloat(width) || 0;
  return new DOMRect(own.x - wide / 2, own.y, wide, parseFloat(height) || 0);
}

/** Whether a person sees a handle. @param {Element} handle */
const seesHandle = handle => seen(handle) || (drawnBox(handle).width > 4 && shown(handle) && seen(up(handle)));

/**
 * The bar along which a handle moves: the nearest box around it that is much wider, and flat. What says that it is a slider
 * may be the whole bar.
 * @param {Element} handle
 */
function barOf(handle) {
  const own = drawnBox(handle);
  if (own.width > 60 && own.width > 2 * own.height && !isPlaced(handle) && styleOf(handle).position !== 'absolute') return handle;
  const least = Math.max(3 * own.width, 60);
  for (let box = up(handle), level = 0; box && level < 4; box = up(box), ++level) {
    const {width, height} = box.getBoundingClientRect();
    if (width >= least) return height < 100 && !box.matches('form, fieldset, label') ? box : null;
  }
  return null;
}

/** Whether a box says anything but numbers, with what they count: "CA$20,000", "40 hours". @param {Element} box */
const hasWords = box => /\p{L}{2}/u.test(textOf(box).replace(/(\p{L}{1,3}\P{L}?)?\d[\d.,\s]*\P{L}{0,2}\p{L}*/gu, ' '));

/** The flat boxes around a part of a bar, which hold nothing but the bar. @param {Element} part */
function flatAround(part) {
  const boxes = [];
  for (let box = up(part); box && boxes.length < 4 && box.getBoundingClientRect().height < 100 && !hasWords(box); box = up(box)) boxes.push(box);
  return boxes;
}

/**
 * Whether a small empty element without a role is such a handle: it has a place of its own on a flat bar without text,
 * and can be dragged.
 * @param {HTMLElement} part
 */
function isDrawnHandle(part) {
  const {width, height, left} = drawnBox(part), bar = up(part);
  if (!bar || width < 6 || width > 40 || height < 6 || height > 50 || !isPlaced(part) || !/absolute|relative/.test(styleOf(part).position)) return false;
  const {width: long, height: high} = bar.getBoundingClientRect();
  if (long <= 80 || high >= 80 || hasWords(bar) || deepAll(bar, `${FIELDS}, button, a`).some(other => other !== part && seen(other))) return false;
  // More than two such elements are the marks of a scale, and not the ends of a range.
  const isLike = (/** @type {Element} */ other) => other.localName === part.localName && Math.abs(drawnBox(other).height - height) < 2 && isPlaced(other);
  if (childrenOf(bar).filter(isLike).length > 2) return false;
  // The number that moves along with a handle stands above it.
  const isUnder = (/** @type {Element} */ other) => {
    const box = drawnBox(other);
    return other !== part && textOf(other) === '' && isPlaced(other) && box.width > 5 && Math.abs(box.left + box.width / 2 - left - width / 2) < 4;
  };
  if (textOf(part) !== '' && deepAll(up(bar) || bar, '[style]').some(isUnder)) return false;
  const boxes = flatAround(part), said = '[role=slider], [type=range]:not([readonly])';
  // then that element is the slider
  if (boxes.some(box => box.matches(said) || deepAll(box, said).length)) return false;
  // A button is only a handle if there is a line behind it.
  const isLine = (/** @type {Element} */ other) => other.getBoundingClientRect().width > 0.8 * long && other.getBoundingClientRect().height < 20;
  if (part.matches('button, a')) return !/[^\d\s.,%]/.test(textOf(part)) && childrenOf(bar).some(isLine);
  return /grab|pointer|move|resize/.test(styleOf(part).cursor) || [part, ...boxes.slice(0, 3), ...deepAll(bar, '*')].some(one => one.getAttribute('tabindex') === '0');
}

/** Whether one moves it along a bar. @param {HTMLElement} part */
const isHandle = part => part.matches('[role=slider]:not(input)') || isDrawnHandle(part);

/** The handles that move along the same bar as this one, from the first to the last. @param {Element} handle */
function handlesBeside(handle) {
  const own = /** @type {HTMLElement} */ (handle);
  const {top} = drawnBox(handle);
  for (let box = barOf(handle), level = 0; box && level < 2 && !deepAll(box, FIELDS).some(seen); box = up(box), ++level) {
    const all = deepAll(box, '*').filter(part => isHandle(part) && seesHandle(part));
    if (all.length > 1) return all.length === 2 && all.every(one => Math.abs(drawnBox(one).top - top) < 10) ? all : [own];
  }
  return [own];
}

/** What takes the keys that move a handle: the handle, the bar around it, or a line on that. @param {Element} handle */
const takesKeys = handle =>
  [handle, ...deepAll(handle, '*'), ...flatAround(handle), ...deepAll(up(handle) || handle, '*')].find(part => part.getAttribute('tabindex') === '0') || handle;

/** The boxes around a handle that show nothing of other questions. @param {Element} handle */
function boxesBeside(handle) {
  const question = handle.getAttribute('data-ql-of');
  const isOwn = (/** @type {Element | null} */ box) =>
    box !== null && !box.matches('form, main, body') && [box, ...deepAll(box, '[data-ql-of]')].every(part => [null, question].includes(part.getAttribute('data-ql-of')));
  let box = handle;
  for (let outer = up(box), level = 0; outer && level < 5 && isOwn(outer); outer = up(box), ++level) box = outer;
  return /** @type {Element[]} */ ([box.previousElementSibling, box, box.nextElementSibling].filter(isOwn));
}

/** The numbers in a text, however they are written. @param {string} text */
const numbersIn = text => (text.match(/\d+(?:[.,\s'’]\d+)*/g) || []).map(number => Number(number.replace(/[.,\s'’](?=\d{3}(\D|$))/g, '').replace(',', '.')));

/** All numbers that the page shows around a handle: each mark of a bar is one of its own. @param {Element} handle */
function numbersBeside(handle) {
  const own = (/** @type {any} */ part) => (part.localName === 'input' ? part.value : [...part.childNodes].map(node => (node.nodeType === 3 ? node.nodeValue : '')).join(''));
  // While it is moved, some pages show its number in a box at the end of the page.
  const isNumber = (/** @type {Element} */ part) => /^\D{0,4}\d[\d.,\s]*\D{0,6}$/.test(textOf(part)) && !around(part, handle) && shown(part);
  const texts = [...boxesBeside(handle), ...childrenOf(document.body).filter(isNumber)].flatMap(box => [box, ...deepAll(box, '*')].map(own));
  return texts.flatMap(numbersIn);
}

/**
 * The numbers that may be the handle's position: the one that it declares, or else all those around it, of which one
 * changes with it.
 * @param {Element} handle
 */
function standsAt(handle) {
  const says = [handle, ...deepAll(handle, '[aria-valuenow]')].find(part => part.hasAttribute('aria-valuenow'));
  const now = parseFloat(says?.getAttribute('aria-valuenow') || '');
  return Number.isNaN(now) ? numbersBeside(handle) : [now];
}

/** What the place is called where a handle stands, on a scale of words: "often". @param {Element} handle */
function placeWord(handle) {
  const said = clean(handle.getAttribute('aria-valuetext'));
  return /\d/.test(said) || !/\p{L}/u.test(said) ? '' : said;
}

/** Whether a slider counts in thousands: it says 70 where the page shows 70,000 or 70k. @param {Element} handle */
function countsThousands(handle) {
  const [now = 0, other] = standsAt(handle), shown_ = [handle.getAttribute('aria-valuetext') || '', ...boxesBeside(handle).map(textOf)].join(' | ');
  return other === undefined && now > 0 && new RegExp(`(?<![\\d.,])${now}( ?[.,'’]? ?000(?!\\d)| ?k(?!\\p{L}))`, 'iu').test(shown_);
}
