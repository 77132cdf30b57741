/**
 * A repeated part of the form: what adds an item, and the panels of those that are there. Null when the step has none.
 * @param {string} origin a pattern for the beginning of its items' names
 * @param {string} heading
 */
(origin, heading) => {
  const isItem = new RegExp(`^(${origin})-(\\d+)(--|$)`, 'i'), isHeading = new RegExp(heading, 'i');
  const numberOf = (/** @type {Element} */ element) =>
    wdNames(element).map(name => isItem.exec(name)).find(Boolean)?.[2];
  const boxes = '[role=group], section, fieldset';
  const headingOf = (/** @type {Element} */ box) =>
    textOf(named(box, box.getAttribute('aria-labelledby') || '') || deepAll(box, 'h2, h3, h4, h5, legend')[0]);
  /** @type {HTMLElement | null} */
  let box = deepAll(document, boxes).find(each => isHeading.test(headingOf(each))) || null;

  /** @type {Map<string, string>} */
  const items = new Map();
  for (const element of deepAll(document, '[data-fkit-id], [id]')) {
    const number = numberOf(element);
    if (!number || items.has(number)) continue;
    let outermost = element;
    for (let at = up(element); at; at = up(at)) if (numberOf(at)) outermost = at;
    const name = (wdNames(outermost).find(each => isItem.test(each)) || '').replace(/-.*/, '');
    const panel = nearest(outermost, `[data-automation-id^="${name}"]`) || nearest(outermost, '[role=group]') || outermost;
    items.set(number, idOf(panel));
    box = box || nearest(up(panel), boxes);
  }
  if (!box) return null;
  const add = deepAll(box, wd('add-button')).filter(shown).pop();
  if (!add && !items.size) return null; // single fields may have such a heading too
  return {add: add ? idOf(add) : '', items: [...items.values()]};
}
