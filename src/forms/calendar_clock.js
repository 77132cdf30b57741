// Sets the time in a calendar that asks for one too: from a list of times, in fields, in columns of numbers, or with
// arrows.

/** @typedef {{part: HTMLElement, choose?: string, took?: string}} Turn what is clicked next, or the list or field that is told something; what was clicked by then */

/** The minutes after midnight that a text names; -1 for none. @param {string} text */
function minutesIn(text) {
  const [, hour = '', minute = '', half = ''] = /^(\d{1,2})[:.h](\d\d)(?: ?([ap])\.? ?m\.?)?$/i.exec(text) || [];
  return hour ? (half ? (Number(hour) % 12) + (/p/i.test(half) ? 12 : 0) : Number(hour)) * 60 + Number(minute) : -1;
}

/** The columns in which a calendar shows hours, minutes, and AM or PM, as lists of what can be clicked. @param {HTMLElement[]} cells */
function columnsOf(cells) {
  /** @type {Map<Element, HTMLElement[]>} */
  const columns = new Map();
  for (const cell of cells) {
    const holds = (/** @type {Element} */ box) => cells.filter(other => around(box, other)).length > 1;
    let box = up(cell);
    for (let level = 0; box && level < 3 && !holds(box); ++level) box = up(box);
    if (box && holds(box)) columns.set(box, [...(columns.get(box) || []), cell]);
  }
  return [...columns.values()];
}

/**
 * The next click that sets the time in a calendar. None when the time is set, or the calendar shows no time.
 * @param {HTMLElement} calendar
 * @param {Element[]} days boxes that only tell the day
 * @param {number} time in minutes after midnight
 * @returns {{asks: boolean, turn: Turn | null, shown: string}}
 */
function clockInCalendar(calendar, days, time) {
  const hours = Math.floor(time / 60), minutes = time % 60;
  const cells = deepAll(calendar, '*').filter(part => !part.firstElementChild && !days.some(box => around(box, part)) && !/^(option|select)$/.test(part.localName) && shown(part));
  /** Clicks a cell only once, because the page may not show that it was chosen. @param {HTMLElement} cell */
  const take = (cell, of = '') => {
    const took = (calendar.getAttribute('data-ql-clock') || '').split(' '), own = `${of}${textOf(cell).replace(' ', '')}`;
    if (isPicked(cell) || took.includes(own)) return null;
    return {part: cell, took: [...took, own].join(' ')};
  };
  const set = (/** @type {Turn | null | undefined} */ turn, shown_ = '') => ({asks: true, turn: turn || null, shown: `${shown_} ${calendar.getAttribute('data-ql-clock') || ''} ${!turn}`});

  const times = cells.filter(cell => minutesIn(textOf(cell)) >= 0);
  const same = times.find(cell => minutesIn(textOf(cell)) === time);
  if (times.length > 3) return set(same && take(same));

  for (const box of [...clocksBelow(calendar), ...(clockIn(calendar) ? [calendar] : [])]) {
    const clock = clockIn(box);
    if (!clock) continue;
    const wrong = clockPartsIn(clock, time).find(part => !part.right);
    return set(wrong && {part: wrong.field, choose: wrong.text}, timeIn(clock));
  }

  const halves = cells.filter(cell => /^[ap]\.?m\.?$/i.test(textOf(cell)));
  const half = halves.find(cell => /^p/i.test(textOf(cell)) === hours > 11);
  const hour = halves.length ? ((hours + 11) % 12) + 1 : hours;
  const numbers = cells.filter(cell => /^\d{1,2}$/.test(textOf(cell)));
  const is = (/** @type {number} */ wanted) => (/** @type {Element} */ cell) => Number(textOf(cell)) === wanted;
  const [first, second] = columnsOf(numbers).filter(column => column.length > 3);
  if (first && second) {
    const parts = [first.find(is(hour)), second.find(is(minutes)), halves.length > 1 ? half : undefined];
    for (const [i, part] of parts.entries()) {
      const turn = part && take(part, `${i}:`);
      if (turn) return set(turn);
    }
    return set(null);
  }

  // A number with an arrow above and another one below it.
  const arrows = (/** @type {Element} */ cell) => {
    for (let box = up(cell), level = 0; box && level < 3; box = up(box), ++level) {
      const place = cell.getBoundingClientRect();
      const beside = deepAll(box, 'button, [role=button], a, [data-action]').filter(part => !around(part, cell) && seen(part) && !/\d/.test(textOf(part)));
      const near = beside.filter(part => { const own = part.getBoundingClientRect(); return own.left < place.right && own.right > place.left; });
      const more = near.find(part => part.getBoundingClientRect().bottom <= place.top + 2), less = near.find(part => part.getBoundingClientRect().top >= place.bottom - 2);
      if (more && less) return {more, less};
    }
    return null;
  };
  const turned = numbers.filter(seen).flatMap(cell => { const both = arrows(cell); return both ? [{cell, ...both}] : []; });
  if (turned.length !== 2) return {asks: false, turn: null, shown: ''};
  const shown_ = turned.map(({cell}) => textOf(cell)).join(':');
  for (const [i, wanted] of [hour, minutes].entries()) {
    const one = turned[i], now = Number(textOf(one?.cell || null));
    if (one && now !== wanted) return set({part: now < wanted ? one.more : one.less}, shown_);
  }
  const other = halves.length === 1 && !half ? halves[0] : undefined;
  return set(other && {part: other}, `${shown_} ${textOf(halves[0] || null)}`);
}
