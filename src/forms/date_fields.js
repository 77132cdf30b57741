// Dates that have one field for each part: lists, small text fields, or drawn ones. Fields for a time may follow.

/** The names of the parts in the languages of most forms. @type {[string, RegExp][]} */
const DATE_WORDS = [
  ['d', /^\W*(dd?|tt|jj|gg|day|dia|d[ií]a|tag|jour|giorno|dag|dzie[ńn])\W*$/i],
  ['m', /^\W*(mm?|month|m[eê]s|monat|mois|mese|maand|m[åa]n[ae]d|miesi[ąa]c)\W*$/i],
  ['y', /^\W*(yyyy|aaaa|jjjj|åååå|rrrr|year|ano|a[ñn]o|jahr|ann[ée]e|anno|jaar|rok|år)\W*$/i],
];

/** The options of a list. @param {HTMLSelectElement} list */
const choicesOf = list =>
  [...list.options].filter(option => !isPrompt(option) && !DATE_WORDS.some(([, words]) => words.test(clean(option.textContent))));

/** The numbers of the months in a list. Some lists leave out months that are past. Empty if it is no list of months. @param {string[]} texts */
function monthsIn(texts) {
  const counts = texts.every((text, i) => Number(text) === i + 1);
  if (texts.length === 12 && (counts || texts.every(text => !/^\d/.test(text) || /\p{L}/u.test(text)))) return texts.map((_, i) => i + 1);
  const months = texts.map(text => (/^\p{L}+\.?$/u.test(text) ? monthIn(text) : 0));
  return texts.length > 0 && months.every((month, i) => month > (months[i - 1] || 0)) ? months : [];
}

const DRAWN_LIST = '[role=combobox]:not(input), button[aria-haspopup=listbox]';
const DRAWN_PART = '[role=spinbutton][contenteditable=true]';

/** Which part of a date a field takes: "d", "m" or "y"; empty for any other field. @param {any} field @returns {string} */
function datePartOf(field) {
  // its text may be its answer by now
  if (field.hasAttribute('data-ql-part')) return field.getAttribute('data-ql-part');
  if (field.getAttribute('role') === 'spinbutton' && field.localName !== 'input') {
    const most = Number(field.getAttribute('aria-valuemax'));
    return most === 12 ? 'm' : most > 0 && most <= 31 ? 'd' : 'y';
  }
  if (field.localName === 'select') {
    const texts = choicesOf(field).map(option => clean(option.textContent));
    const counts = texts.every((text, i) => Number(text) === i + 1);
    if (texts.length >= 28 && texts.length <= 31 && counts) return 'd';
    if (monthsIn(texts).length) return 'm';
    return texts.length > 1 && texts.every(text => /^(19|20)\d\d$/.test(text)) ? 'y' : '';
  }
  const drawn = field.matches(DRAWN_LIST);
  if (!drawn && !/^(text|tel|number)$/.test(field.type)) return '';
  const names = [field.placeholder, field.getAttribute('aria-label'), ...[...(field.labels || [])].map(textOf)];
  names.push(...[field.name, field.id, field.autocomplete].map(name => (name || '').split(/[^a-z]+|(?=[A-Z][a-z])/).pop()));
  if (drawn) names.push(textOf(field));
  const own = DATE_WORDS.find(([, words]) => names.some(name => name && words.test(name)));
  if (drawn && own) field.setAttribute('data-ql-part', own[0]);
  // four characters behind a list of months are the year: "[06] / [2019]"
  const last = field.maxLength === 4 && field.previousElementSibling;
  return own ? own[0] : last && last.localName === 'select' && datePartOf(last) === 'm' ? 'y' : '';
}

/** The fields that could be parts of a date. Leaves out the search fields of lists, and tick boxes such as "I still work here". @param {Element} box */
const dateFieldsIn = box =>
  /** @type {HTMLInputElement[]} */ (deepAll(box, `${FIELDS}, ${DRAWN_LIST}`)).filter(
    field => field.localName === 'select' || (field.type !== 'checkbox' && usable(field)),
  );

/**
 * The parts of a date that has no box of its own: fields side by side without text between them, as in "Graduated
 * [2017] / [5]".
 * @param {Element} start
 */
function datePartsFrom(start) {
  const parts = [{field: /** @type {HTMLElement} */ (start), kind: datePartOf(start)}];
  for (let next = start.nextSibling; next && parts.length < 3; next = next.nextSibling) {
    const field = /** @type {HTMLElement} */ (next),
      isField = next.nodeType === 1 && field.matches(`${FIELDS}, ${DRAWN_LIST}`);
    const kind = isField && usable(field) ? datePartOf(field) : '';
    if (kind && parts.every(part => part.kind !== kind)) parts.push({field, kind});
    else if (isField || /\p{L}/u.test(textOf(next)) || (next.nodeType === 1 && dateFieldsIn(field).length)) break;
  }
  return parts;
}

/** The possible parts of a date in a box, and the fields for a time behind them. @param {Element} box */
function dateAndClockIn(box) {
  const drawn = deepAll(box, DRAWN_PART),
    own = dateFieldsIn(box);
  if (drawn.length && own.some(field => !drawn.includes(field) && field.getAttribute('aria-hidden') !== 'true')) return {fields: [], clock: null};
  const all = drawn.length ? drawn : own,
    clock = clockOf(all.slice(3), box);
  return {fields: clock ? all.slice(0, 3) : all, clock};
}

/**
 * The parts of the date in a box, or of the one that begins with this field, in the page's order. Some dates have no
 * day. Empty if the box contains anything else, except for a time.
 * @param {Element} box
 */
function datePartsIn(box) {
  const {fields} = dateAndClockIn(box);
  const begins = box.matches(`${FIELDS}, ${DRAWN_LIST}`);
  if (!begins && fields.length !== 2 && fields.length !== 3) return [];
  const parts = begins ? datePartsFrom(box) : fields.map(field => ({field, kind: datePartOf(field)}));
  const kinds = parts.map(part => part.kind).sort().join('');
  return kinds === 'dmy' || kinds === 'my' ? parts : [];
}

/** The number that a part shows; 0 when it shows none. @param {{field: any, kind: string}} part */
function shownInPart({field, kind}) {
  if (field.localName !== 'select') {
    // For drawn fields, the visible text counts: while they are blank, many tell screen readers the day at which their
    // calendar would open.
    const shown = field.value || textOf(field), isBlank = DATE_WORDS.some(([, words]) => words.test(shown)) || /^empty$/i.test(field.getAttribute('aria-valuetext') || '');
    return Number(shown) || (kind === 'm' && monthIn(shown)) || (!isBlank && Number(field.getAttribute('aria-valuenow'))) || 0;
  }
  const chosen = field.selectedOptions[0];
  if (!chosen || isPrompt(chosen)) return 0;
  const choices = choicesOf(field);
  return kind === 'm' ? monthsIn(choices.map(option => clean(option.textContent)))[choices.indexOf(chosen)] || 0 : Number(clean(chosen.textContent));
}

/** The text to enter into a part for this number. In a list it is the option with that meaning. @param {{field: any, kind: string}} part @param {number} number */
function writtenInPart({field, kind}, number) {
  if (field.localName !== 'select') return String(number).padStart(kind === 'y' ? 4 : 2, '0');
  const choices = choicesOf(field);
  const option = kind === 'm' ? choices[monthsIn(choices.map(one => clean(one.textContent))).indexOf(number)] : choices.find(one => Number(clean(one.textContent)) === number);
  return clean(option?.textContent);
}

/** The whole date that a box shows, with its time; empty while a part is missing. @param {Element} box */
function dateIn(box) {
  const {clock} = dateAndClockIn(box), parts = datePartsIn(box);
  const shown = parts.map(shownInPart), time = clock ? timeIn(clock) : '';
  if (!shown.every(Boolean) || (clock && !time)) return '';
  return clean(`${parts.map((part, i) => String(shown[i]).padStart(part.kind === 'y' ? 4 : 2, '0')).join('/')} ${time}`);
}

/** The notation of the date in these fields: "MM/DD/YYYY hh:mm aa". Empty if there is no day. @param {Element} box */
function shapeOfParts(box) {
  const {clock} = dateAndClockIn(box), parts = datePartsIn(box);
  if (parts.length < 3) return '';
  const day = parts.map(({kind}) => ({d: 'DD', m: 'MM'}[kind] || 'YYYY')).join('/');
  return `${day}${clock ? (clock.half ? ' hh:mm aa' : ' HH:mm') : ''}`;
}
