// Sliders that the page draws itself: handles that the mouse drags along a bar, and that the arrow keys move.

/** The bar along which a handle moves: the nearest box around it that is much wider, and flat. @param {Element} handle */
function barOf(handle) {
  const least = Math.max(3 * handle.getBoundingClientRect().width, 60);
  for (let box = up(handle), level = 0; box && level < 4; box = up(box), ++level) {
    const {width, height} = box.getBoundingClientRect();
    if (width >= least) return height < 100 && !box.matches('form, fieldset, label') ? box : null;
  }
  return null;
}

/**
 * Whether something small and blank that says nothing of itself is such a handle: it has a place of its own on a flat bar
 * without words, and can be taken hold of.
 * @param {HTMLElement} part
 */
function isDrawnHandle(part) {
  const {width, height} = part.getBoundingClientRect(), bar = up(part);
  if (!bar || width < 6 || width > 40 || height < 6 || height > 50 || !/absolute|relative/.test(styleOf(part).position)) return false;
  const placed = !part.style.width && [part.style.left, part.style.right, part.style.insetInlineStart, part.style.transform].some(Boolean);
  const held = part.getAttribute('tabindex') === '0' || /grab|pointer|move|resize/.test(styleOf(part).cursor) || deepAll(bar, '[tabindex="0"]').some(seen);
  const {width: long, height: high} = bar.getBoundingClientRect();
  return placed && held && long > 80 && high < 60 && !/\p{L}{2}/u.test(textOf(bar)) && !deepAll(bar, `${FIELDS}, button, a`).some(seen);
}

/** Whether one moves it along a bar. @param {HTMLElement} part */
const isHandle = part => part.matches('[role=slider]:not(input)') || isDrawnHandle(part);

/** The handles that move along the same bar as this one, from the first to the last. @param {Element} handle */
function handlesBeside(handle) {
  const own = /** @type {HTMLElement} */ (handle);
  const {top} = handle.getBoundingClientRect();
  for (let box = barOf(handle), level = 0; box && level < 2 && !deepAll(box, FIELDS).some(seen); box = up(box), ++level) {
    const all = deepAll(box, '*').filter(part => isHandle(part) && seen(part));
    if (all.length > 1) return all.length === 2 && all.every(one => Math.abs(one.getBoundingClientRect().top - top) < 10) ? all : [own];
  }
  return [own];
}

/**
 * The numbers that tell where a handle stands: the one that it says, or else all that the page shows around it, of which one
 * follows it.
 * @param {Element} handle
 */
function standsAt(handle) {
  const now = parseFloat(handle.getAttribute('aria-valuenow') || '');
  if (!Number.isNaN(now)) return [now];
  const question = handle.getAttribute('data-ql-of');
  const isOwn = (/** @type {Element | null} */ box) =>
    box !== null && !box.matches('form, main, body') && [box, ...deepAll(box, '[data-ql-of]')].every(part => [null, question].includes(part.getAttribute('data-ql-of')));
  let box = handle;
  for (let outer = up(box), level = 0; outer && level < 5 && isOwn(outer); outer = up(box), ++level) box = outer;
  const near = [box.previousElementSibling, box, box.nextElementSibling].filter(isOwn);
  const words = near.flatMap(part => [textOf(part), ...deepAll(/** @type {Element} */ (part), 'input').map(field => /** @type {any} */ (field).value)]);
  const amount = (/** @type {string} */ text) => Number(text.replace(/[.,\s'’](?=\d{3}(\D|$))/g, '').replace(',', '.'));
  return (words.join(' | ').match(/\d+(?:[.,\s'’]\d+)*/g) || []).map(amount);
}
