/**
 * The next step in the calendar that is open for a field, on the way to a day: the element to click, or a list and the
 * option to choose in it. `state` changes when the calendar has reacted. Nothing if no calendar is visible. Without a
 * year, the calendar itself.
 * @param {string} id
 * @param {number} year
 * @param {number} month
 * @param {number} day
 * @param {number} time in minutes after midnight; -1 for none
 */
(id, year, month, day, time) => {
  const field = byId(id);
  const turned = turnWheels(field, year, month, day);
  if (turned) return turned;

  // A calendar that is itself the question isn't used for another field.
  const asks = field?.matches('[data-ql-asks-day]');
  const isOwn = (/** @type {Element} */ box) => (asks ? field !== null && around(field, box) : !around(box, field) && !nearest(box, '[data-ql-asks-day]'));
  const cells = calendarCells(document),
    numbered = daysAmong(cells),
    grids = monthsOf(numbered).filter(isOwn),
    days = grids[0];

  // A calendar for months never shows days.
  const isMonth = (/** @type {Element} */ cell) => monthIn(textOf(cell)) > 0 && textOf(cell).length < 12 && seen(cell);
  const holdsYear = (/** @type {Element} */ around_) => new Set(cells.filter(cell => around(around_, cell) && isMonth(cell)).map(cell => monthIn(textOf(cell)))).size === 12;
  const known = deepAll(document, '[data-ql-calendar]').find(box => seen(box) && isOwn(box));
  const ofMonths = days || known ? null : cells.filter(isMonth).map(cell => smallestAround(cell, holdsYear)).find(box => box && isOwn(box));

  // The whole calendar: the largest box around its days that contains nothing else. It stays the same while the
  // calendar shows months or years.
  let box = asks ? field : days || known || ofMonths;
  if (!box) return null;
  if (days || ofMonths) {
    for (let outer = up(box); !asks && outer && seen(outer) && !around(outer, field) && !/^(body|html|form)$/.test(outer.localName); outer = up(box)) box = outer;
    box.setAttribute('data-ql-calendar', days ? 'days' : 'months');
  }
  const calendar = box;
  // If several months are shown, the first one is used, with the heading above it.
  const several = days && numbered.some(cell => Number(textOf(cell)) === 15 && around(calendar, cell) && !around(days, cell));
  const isOver = (/** @type {Element} */ part) => {
    const [own, first_] = [part, /** @type {Element} */ (days)].map(one => one.getBoundingClientRect());
    return own !== undefined && first_ !== undefined && own.left < first_.right && own.right > first_.left && own.right < first_.right + first_.width / 2;
  };
  const whole = deepAll(calendar, '*').filter(part => !days || !around(days, part));
  const inside = several ? whole.filter(isOver) : whole;
  const written = inside.flatMap(part => [...part.childNodes]).map(node => (node.nodeType === 3 && node.parentElement && seenDay(node.parentElement) ? node.nodeValue : ''));
  // month and year may be chosen in lists
  const heads = inside.map(part => (part.matches('input') && seen(part) ? /** @type {any} */ (part).value : ''));
  const words = clean([...written, ...heads].join(' '));
  // these may be hidden behind their text
  const lists = inside.filter(part => /^(select|input)$/.test(part.localName) && rendered(part));
  const listOf = (/** @type {string} */ kind) => lists.map(part => ({field: part, kind})).find(part => datePartOf(part.field) === kind);
  const years = listOf('y'),
    months = listOf('m');
  const shownYear = years ? shownInPart(years) : monthAndYear(words).year;
  const shownMonth = months ? shownInPart(months) : monthAndYear(words).month;

  // If a click on the heading has changed nothing, the heading doesn't lead anywhere.
  const state = [days !== undefined, shownYear, shownMonth, words.length, calendar.hasAttribute('data-ql-zoomed')].join(' ');
  const clickable = (/** @type {Element} */ part) => part.matches('a, button, [role=button]') || styleOf(part).cursor === 'pointer';
  const off = (/** @type {Element} */ part) => part.matches(':disabled, [aria-disabled=true], [class*="disabled" i]');
  const head = inside.find(
    part => clickable(part) && !part.firstElementChild && /(19|20)\d\d/.test(textOf(part)) && !/^(option|select)$/.test(part.localName),
  );
  /**
   * The arrow that leads to another month or, with `far`, to another year. It is recognised by its sign or name, or
   * else by its place beside the heading.
   * @param {boolean} back
   * @param {boolean} far
   */
  const arrow = (back, far) => {
    const told = (/** @type {Element} */ part) =>
      ['aria-label', 'title', 'class', 'data-direction'].map(name => part.getAttribute(name) || '').join(' ');
    const signs = whole.filter(
      part => clickable(part) && !off(part) && seen(part) && !part.matches('select, option, input') && !/\d/.test(textOf(part)) && textOf(part).length < 20,
    );
    // some arrows are named after the month to which they lead
    const beyond = ((shownMonth + (back ? 10 : 0)) % 12) + 1;
    const leadsTo = (/** @type {HTMLElement} */ part) => monthIn(part.title || part.getAttribute('aria-label') || '');
    const named_ = signs.filter(part =>
      leadsTo(part) === beyond ||
      (back
        ? /^(‹|<|«|<<|←|◀|❮)$/.test(textOf(part)) || /prev|last (month|year)|anterior|zur[üu]ck|vorig|pr[ée]c[ée]dent|(^|[^a-z])back/i.test(told(part) + textOf(part))
        : /^(›|>|»|>>|→|▶|❯)$/.test(textOf(part)) || /next|pr[óo]xim|seguinte|siguiente|n[äa]chst|weiter|suivant/i.test(told(part) + textOf(part))),
    );
    const middle = head?.getBoundingClientRect();
    const beside = signs.filter(part => {
      const place = part.getBoundingClientRect();
      const row = middle && textOf(part) === '' && place.top < middle.bottom && place.bottom > middle.top;
      return row && (back ? place.right <= middle.left + 2 : place.left >= middle.right - 2);
    });
    const found = named_.length ? named_ : beside;
    const outer = found.filter(part => !found.some(other => other !== part && around(other, part)));
    const isFar = (/** @type {Element} */ part) =>
      /^(«|<<|»|>>)$/.test(textOf(part)) || /year|\bano\b|a[ñn]o\b|jahr|ann[ée]e|super/i.test(told(part));
    const years_ = outer.filter(isFar),
      months_ = outer.filter(part => !isFar(part));
    if (years_.length && months_.length) return (far ? years_ : months_)[0];
    return far ? undefined : outer[0]; // if there is only one arrow, it goes by months
  };
  const clock = time < 0 ? null : clockInCalendar(/** @type {HTMLElement} */ (calendar), grids, time);
  /** @param {Element | undefined} part @param {{choose?: string, last?: boolean, more?: boolean, month?: boolean}} [how] */
  const go = (part, how = {}) =>
    part ? {id: idOf(part), choose: '', last: false, more: false, month: false, ...how, state: `${state} ${clock?.shown || ''}`} : null;
  const set = (/** @type {Turn} */ {part, choose = '', took}) => {
    if (took) calendar.setAttribute('data-ql-clock', took); // the calendar may not show the chosen time
    return go(part, {choose});
  };
  const confirms = deepAll(calendar, 'button, a, [role=button]').find(part => seen(part) && TAKES_CHOSEN.test(textOf(part)));

  if (!year) return go(calendar);
  const apart = year * 12 + month - (shownYear * 12 + shownMonth);
  if (days) {
    if (years && shownYear !== year) {
      // A list of years may only contain those around the present one.
      const {options} = /** @type {any} */ (years.field);
      const offered = options ? choicesOf(/** @type {any} */ (years.field)).map(option => Number(clean(option.textContent))) : [year];
      const near = Math.min(...offered.map(one => Math.abs(one - year)));
      return go(years.field, {choose: String(offered.find(one => Math.abs(one - year) === near) || year)});
    }
    if (months && shownMonth !== month) return go(months.field, {choose: writtenInPart(months, month)});
    if (apart) {
      const zooms = Math.abs(apart) > 3 && head && !calendar.hasAttribute('data-ql-zoomed') ? head : undefined;
      const step = (Math.abs(apart) > 11 && arrow(apart < 0, true)) || zooms || arrow(apart < 0, false);
      if (step === zooms) calendar.setAttribute('data-ql-zoomed', '');
      return go(step || undefined);
    }
    // Some calendars close when the day is chosen, and keep the time that they show then. So the time comes first.
    if (clock?.turn) return set(clock.turn);
    // The first row may contain days of the month before, and the last one days of the next month.
    const same = numbered.filter(cell => around(days, cell) && Number(textOf(cell)) === day);
    const cell = day < 15 ? same[0] : same[same.length - 1];
    const picked = [year, month, day].join('-');
    const isTaken = cell && (calendar.getAttribute('data-ql-picked') === picked || isPicked(cell));
    const opensClock = (/** @type {Element} */ part) => clickable(part) && seen(part) && /time|clock|uhr|zeit|hora|heure/i.test(`${part.getAttribute('aria-label') || part.getAttribute('title') || ''} ${textOf(part)}`);
    const toClock = isTaken && clock && !clock.asks && !calendar.hasAttribute('data-ql-timed') ? whole.find(opensClock) : undefined;
    if (toClock) {
      calendar.setAttribute('data-ql-timed', '');
      return go(toClock);
    }
    if (confirms && isTaken) {
      for (const mark of ['picked', 'clock', 'timed']) calendar.removeAttribute(`data-ql-${mark}`);
      return go(confirms, {last: true});
    }
    calendar.setAttribute('data-ql-picked', picked);
    return go(cell, {last: true, more: confirms !== undefined});
  }
  if (clock?.asks) return clock.turn ? set(clock.turn) : go(confirms, {last: true});
  const yearCells = cells.filter(cell => around(calendar, cell) && /^(19|20)\d\d$/.test(textOf(cell)) && seen(cell));
  if (yearCells.length > 5) {
    const found = yearCells.find(cell => Number(textOf(cell)) === year);
    return go(found || arrow(year < Number(textOf(/** @type {Element} */ (yearCells[0]))), false));
  }
  const monthCells = cells.filter(cell => around(calendar, cell) && isMonth(cell));
  if (monthCells.length < 12) return null;
  const ends = calendar.getAttribute('data-ql-calendar') === 'months';
  if (!shownYear || shownYear === year) return go(monthCells[month - 1], {last: ends, month: ends});
  return go(head || arrow(shownYear > year, false));
}
