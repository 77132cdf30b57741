// Reads calendars and the names of months.

const plainWords = (/** @type {string} */ text) => text.toLowerCase().normalize('NFD').replace(/[^\p{L}\p{N}]+/gu, ' ').trim();

/** The number of the month that words name, in the page's language or another one of most forms; 0 for none. @param {string} words */
function monthIn(words) {
  const names = once('months', document, () =>
    [...new Set([document.documentElement.lang || 'en', 'en', 'pt', 'es', 'de', 'fr', 'it', 'nl', 'pl', 'sv', 'da', 'nb'])].flatMap(language => {
      try {
        return ['long', 'short'].map(style => {
          const months = new Intl.DateTimeFormat(language, {month: /** @type {any} */ (style)}); // costs much more than a name
          return Array.from({length: 12}, (_, at) => plainWords(months.format(new Date(2024, at, 15))));
        });
      } catch {
        return []; // an unknown language
      }
    }),
  );
  return names.map(list => list.findIndex(name => ` ${plainWords(words)} `.includes(` ${name} `)) + 1).find(Boolean) || 0;
}

/** Whether a text is a day, in whatever writing, and nothing else. @param {string} text */
const isDay = text =>
  /^\W*\d{1,4}([./-])\d{1,2}\1\d{2,4}\W*$/.test(text) ||
  (/^\W*((\p{L}{2,}\.?,? )?\d{1,2}\W{1,3}(de )?\p{L}{3,}\.?,?\W(de )?\d{4}|(\p{L}{2,}\.?, )?\p{L}{3,}\.? \d{1,2}, \d{4})\W*$/u.test(text) && monthIn(text) > 0);

/** Whether a person sees a part of a calendar: what is read aloud may stand beside it. @param {Element} cell */
const seenDay = cell => seen(cell.getAttribute('aria-hidden') === 'true' ? up(cell) : cell);

/**
 * Whether parts are the days or months of a calendar: they stand side by side in its rows. A list has them one below the other.
 * @param {Element[]} parts
 */
function areCalendar(parts) {
  const days = parts.filter(part => /^\d{1,2}$/.test(textOf(part))),
    months = parts.filter(part => textOf(part).length < 12 && monthIn(textOf(part)) > 0);
  const cells = new Set(days.map(textOf)).size >= 28 ? days : new Set(months.map(part => monthIn(textOf(part)))).size === 12 ? months : [];
  const top = (/** @type {Element | undefined} */ cell) => Math.round(cell?.getBoundingClientRect().top || 0);
  return cells.filter((cell, i) => i > 0 && top(cell) === top(cells[i - 1])).length > cells.length / 2;
}

/**
 * The smallest box around a part that fits; none where that would be the whole form.
 * @param {Element} part
 * @param {(box: Element) => boolean} fits
 */
function smallestAround(part, fits) {
  let box = up(part);
  for (let level = 0; box && level < 8 && !fits(box); ++level) box = up(box);
  return box && fits(box) && !/^(body|html|form)$/.test(box.localName) ? box : null;
}

/** What can be a day, a month or a year of a calendar: few words, and nothing in it but the wave that many draw where one pressed. @param {Document | Element} root */
const calendarCells = root =>
  deepAll(root, 'td, a, button, span, div, li, p, abbr, [role=gridcell]').filter(
    part => !part.firstElementChild || ((part.textContent || '').length < 40 && childrenOf(part).every(inner => textOf(inner) === '')),
  );

/** What stands for a day in calendars. @param {Element[]} cells */
const daysAmong = cells => cells.filter(cell => /^\d{1,2}$/.test(textOf(cell)) && seenDay(cell));

/** The boxes that hold the days of a month each. They stand in rows, unlike the minutes of an hour. @param {Element[]} cells */
function monthsOf(cells) {
  const holdsMonth = (/** @type {Element} */ box) => {
    const within = cells.filter(cell => around(box, cell)), line = within.find(cell => Number(textOf(cell)) === 15)?.getBoundingClientRect();
    return new Set(within.map(textOf).map(Number)).size >= 28 && within.filter(cell => line && isInLine(cell, line)).length > 4;
  };
  const boxes = cells.filter(cell => Number(textOf(cell)) === 15).flatMap(cell => smallestAround(cell, holdsMonth) || []);
  return boxes.filter(box => !boxes.some(other => other !== box && around(box, other)));
}

/** The month and year that words name; 0 for what they don't. @param {string} words */
const monthAndYear = words => ({
  month: monthIn(words) || Number(/\b(\d{1,2}) ?[/.-] ?(?:19|20)\d\d\b/.exec(words)?.[1]) || 0,
  year: Number(/\b(?:19|20)\d\d\b/.exec(words)?.[0]) || 0,
});

/** Whether a calendar or a list marks a part as chosen. @param {Element} part */
const isPicked = part =>
  [part, up(part)].some(
    one => one?.matches('[aria-selected=true], [aria-checked=true], [aria-pressed=true]') || /(?<![a-z])(selected|active|chosen|picked)(?![a-z])|(Selected|Active)(?![a-z])/.test(one ? classOf(one) : ''),
  );

/** What a box shows, also in its own lists and fields. @param {Element} box */
const wordsOfCalendar = box =>
  clean([readIn(box), ...deepAll(box, 'select, input').map((/** @type {any} */ field) => field.selectedOptions?.[0]?.textContent || field.value || '')].join(' '));

/** The day that is chosen in a calendar, or the first and the last one: "2027-05-10". @param {Element} calendar */
function daysChosenIn(calendar) {
  const cells = daysAmong(calendarCells(calendar));
  const chosen = monthsOf(cells).flatMap(days => {
    const own = cells.filter(cell => around(days, cell)), numbers = own.map(cell => Number(textOf(cell)));
    const head = smallestAround(days, box => monthAndYear(wordsOfCalendar(box)).year > 0);
    const {month, year} = monthAndYear(head ? wordsOfCalendar(head) : '');
    // The first row may begin with days of the month before, and the last one may end with days of the next month.
    const next = numbers.lastIndexOf(1), ofMonth = own.slice(numbers.indexOf(1), next > 20 ? next : undefined);
    return ofMonth.filter(isPicked).map(cell => [year, month, Number(textOf(cell))].map(part => String(part).padStart(2, '0')).join('-'));
  });
  return [...new Set([chosen[0], chosen.at(-1)])].filter(Boolean).join(' – ');
}
