// Calendars, and the names of months.

const plainWords = (/** @type {string} */ text) => text.toLowerCase().normalize('NFD').replace(/[^\p{L}\p{N}]+/gu, ' ').trim();

/** The number of the month that words name, in the page's language or another one of most forms; 0 for none. @param {string} words */
function monthIn(words) {
  const names = once('months', document, () =>
    [...new Set([document.documentElement.lang || 'en', 'en', 'pt', 'es', 'de', 'fr', 'it', 'nl', 'pl', 'sv', 'da', 'nb'])].flatMap(language => {
      try {
        return ['long', 'short'].map(style =>
          Array.from({length: 12}, (_, at) => plainWords(new Date(2024, at, 15).toLocaleDateString(language, {month: /** @type {any} */ (style)}))),
        );
      } catch {
        return []; // a language that nobody knows
      }
    }),
  );
  return names.map(list => list.findIndex(name => ` ${plainWords(words)} `.includes(` ${name} `)) + 1).find(Boolean) || 0;
}

/** Whether a text is a day, in whatever writing, and nothing else. @param {string} text */
const isDay = text =>
  /^\W*\d{1,4}([./-])\d{1,2}\1\d{2,4}\W*$/.test(text) ||
  (/^\W*((\p{L}{2,}\.?,? )?\d{1,2}\W{1,3}(de )?\p{L}{3,}\.?,?\W(de )?\d{4}|(\p{L}{2,}\.?, )?\p{L}{3,}\.? \d{1,2}, \d{4})\W*$/u.test(text) && monthIn(text) > 0);

/** Whether a person sees a day of a calendar: what is read aloud may stand beside its number. @param {Element} cell */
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
