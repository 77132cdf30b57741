// Calendars that are always visible in the form: the day on which one clicks is the answer.

/** The whole calendar around the days of a month, with its heading and arrows. @param {HTMLElement} days */
function calendarAround(days) {
  const isHeaded = (/** @type {Element} */ box) => {
    const {month, year} = monthAndYear(wordsOfCalendar(box));
    return month > 0 && year > 0 && deepAll(box, FIELDS).every(field => !usable(field) || datePartOf(field) !== '');
  };
  let box = isHeaded(days) ? days : smallestAround(days, isHeaded);
  const isOther = (/** @type {HTMLElement} */ part) => {
    if (box && around(box, part)) return false;
    const own = clean([...part.childNodes].map(node => (node.nodeType === 3 ? node.nodeValue : '')).join(' '));
    const isMonth = own.length < 20 && monthIn(own) > 0; // the next month beside it
    return (part.matches(FIELDS) && usable(part)) || (/\p{L}/u.test(own) && !isMonth && !nearest(part, 'button, a, [role=button]') && seen(part));
  };
  for (let outer = box && up(box); outer && !/^(body|html|form)$/.test(outer.localName) && !deepAll(outer, '*').some(isOther); outer = up(outer)) box = outer;
  return box;
}

/** The calendars that a form shows now. @param {Element} root */
function calendarsBelow(root) {
  const presses = (/** @type {Element} */ cell) => [cell, up(cell)].some(part => part?.matches('button, a, [role=button], [role=gridcell], [tabindex]') || (part && styleOf(part).cursor === 'pointer'));
  const cells = daysAmong(calendarCells(root));
  const months = monthsOf(cells).filter(days => cells.filter(cell => around(days, cell) && presses(cell)).length > 4);
  return [...new Set(months.flatMap(days => calendarAround(days) || []))];
}

/**
 * Adds a question for each calendar that is always visible.
 * @param {HTMLElement[]} calendars
 * @param {Element} root
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {(at: Element, control: object, members?: Element[]) => void} add
 */
function addCalendars(calendars, root, {context, groupLabel, isRequired}, add) {
  const opens = (/** @type {Element} */ calendar) => {
    for (let at = /** @type {Element | null} */ (calendar); at && at !== root; at = up(at)) if (/absolute|fixed/.test(styleOf(at).position) || at.matches(DIALOG)) return true;
    return false;
  };
  for (const calendar of calendars.filter(one => !opens(one))) {
    const own = groupLabel(calendar),
      label = own.text ? own : context(calendar);
    // If there is a date field between this text and the calendar, the text belongs to both.
    const [words] = label.from,
      field = deepAll(root, FIELDS).filter(one => usable(one) && !around(calendar, one) && precedes(one, calendar)).at(-1);
    if (field && words && precedes(words, field) && (/** @type {any} */ (field).readOnly || isCalendar(field))) {
      field.setAttribute('data-ql-days', '');
      continue;
    }
    if (!label.text) continue;
    calendar.setAttribute('data-ql-asks-day', '');
    const value = daysChosenIn(calendar);
    add(calendar, {
      id: idOf(calendar),
      kind: 'text',
      type: 'calendar',
      label: label.text,
      name: calendar.getAttribute('name') || calendar.id,
      placeholder: '',
      autocomplete: '',
      required: value !== '' || isRequired([calendar], label), // a calendar that shows a day sends it, too
      maxLength: 0,
      multiple: false,
      value,
      options: [],
    });
  }
}
