// Wheels side by side, one for each part of a date, that are turned with a finger. The number in the middle counts.

/** @typedef {{kind: string, box: Element, items: {part: HTMLElement, number: number}[]}} Wheel */

/** Which part of a date a wheel with these texts is for. @param {string[]} words @returns {string} "d", "m", "y", or nothing */
function wheelKind(words) {
  const numbers = words.map(text => Number(/^\d+/.exec(text)?.[0]));
  const only = (/** @type {(text: string, i: number) => boolean} */ fits) => words.length > 0 && words.every(fits);
  if (only(text => /^(19|20)\d\d\P{L}*\p{L}?$/u.test(text))) return 'y';
  if (only((text, i) => text.length < 12 && (monthIn(text) > 0 || (Number(numbers[i]) > 0 && Number(numbers[i]) < 13)))) return 'm';
  return words.length > 27 && only((_, i) => Number(numbers[i]) > 0 && Number(numbers[i]) < 32) ? 'd' : '';
}

/**
 * The wheels that are open for a date field. Empty if the page shows none.
 * @param {Element | null} field
 * @returns {Wheel[]}
 */
function dateWheels(field) {
  const holdsDays = (/** @type {Element} */ list) => list.childElementCount > 27 && list.childElementCount < 34 && wheelKind([...list.children].map(textOf).filter(Boolean)) === 'd';
  const days = deepAll(document, 'ul, ol, div, [role=listbox]').find(list => holdsDays(list) && !(field && around(list, field)) && rendered(list));
  for (let row = days && up(days), level = 0; row && level < 5 && !(field && around(row, field)); row = up(row), ++level) {
    const wheels = [...row.children].map(box => {
      const parts = deepAll(box, '*').filter(part => !part.firstElementChild && textOf(part) !== '');
      const kind = wheelKind(parts.map(textOf));
      return {kind, box, items: parts.map(part => ({part, number: (kind === 'm' && monthIn(textOf(part))) || parseInt(textOf(part), 10)}))};
    });
    const found = wheels.filter(wheel => wheel.kind !== '');
    if (found.map(wheel => wheel.kind).sort().join('') === 'dmy' && found.every(({items}) => items.every(({part}) => !part.closest('select')))) return found;
  }
  return [];
}

/**
 * The next step that turns the wheels towards a day, like the steps of lead_calendar.js. None if there are no wheels.
 * @param {Element | null} field
 * @param {number} year
 * @param {number} month
 * @param {number} day
 */
function turnWheels(field, year, month, day) {
  const wheels = dateWheels(field);
  if (!wheels.length) return null;
  const middle = (/** @type {Element} */ part) => { const {top, bottom} = part.getBoundingClientRect(); return (top + bottom) / 2; };
  /** The item that a wheel shows now: the one in its middle. @param {Wheel} wheel */
  const shownOn = ({box, items}) => items.reduce((best, item) => (Math.abs(middle(item.part) - middle(box)) < Math.abs(middle(best.part) - middle(box)) ? item : best));
  const state = wheels.map(wheel => shownOn(wheel).number).join(' ');
  const go = (/** @type {HTMLElement} */ part, last = false) => ({id: idOf(part), choose: '', last, more: false, month: false, state: `wheels ${state}`});
  const wanted = /** @type {Record<string, number>} */ ({y: year, m: month, d: day});
  // The day comes last, because the number of days depends on the month.
  for (const wheel of ['y', 'm', 'd'].flatMap(kind => wheels.filter(one => one.kind === kind))) {
    const {box, items} = wheel, now = shownOn(wheel), goal = items.find(item => item.number === wanted[wheel.kind]);
    if (now === goal) continue;
    if (!goal) return go(now.part); // the wheel can't be turned any further
    const {top, bottom} = box.getBoundingClientRect(), from = items.indexOf(now), to = items.indexOf(goal);
    const way = to > from ? items.slice(from + 1, to + 1) : items.slice(to, from).reverse();
    const seen_ = way.filter(({part}) => middle(part) > top && middle(part) < bottom);
    return go((seen_.at(-1) || goal).part);
  }
  let around_ = up(wheels[0]?.box || null);
  for (let level = 0; around_ && level < 5 && !(field && around(around_, field)); around_ = up(around_), ++level) {
    const takes = deepAll(around_, 'button, a, [role=button]').find(part => seen(part) && TAKES_CHOSEN.test(wordsOn(part)));
    if (takes) return go(takes, true);
  }
  return null;
}
