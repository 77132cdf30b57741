// Times that have one field for hours and one for minutes, mostly with arrows.

/** The names of the parts in the languages of most forms. @type {[string, RegExp][]} */
const CLOCK_WORDS = [
  ['h', /^\W*(hh?|hours?|hrs?|stunden?|std\.?|heures?|horas?|or[ae]|uur|uren|godzin[ay]|timm?(e|ar|er)?)\W*$/i],
  ['m', /^\W*(mm?|min(ute|uto|uut)?[ns]?|minuti|minut[aey]r?|minutter)\W*$/i],
  ['p', /^\W*(am ?\/ ?pm|[ap]\.?m\.?|meridi[ae]n|meridiem|day ?period)\W*$/i],
];

/** Which part of a time a field takes: "h", "m", or "p" for the half of the day; empty for any other. @param {any} field */
function clockPartOf(field) {
  if (field.localName === 'select') {
    const textsIn = (/** @type {any} */ list) => [...(list?.options || [])].map(option => clean(option.textContent)).filter(text => /^\d{1,2}$|^[ap]\.?m\.?$/i.test(text));
    const texts = textsIn(field);
    if (texts.length === 2 && texts.every(text => /m/i.test(text))) return 'p';
    const isMinutes = (/** @type {string[]} */ all) => Number(all[0]) === 0 && Number(all.at(-1)) >= 30 && Number(all.at(-1)) < 60;
    if (isMinutes(texts)) return 'm';
    const numbers = texts.map(Number);
    if (((numbers[0] === 0 && numbers.at(-1) === 23) || (texts.length === 12 && numbers.includes(12))) && isMinutes(textsIn(field.nextElementSibling))) return 'h';
  }
  const told = (field.getAttribute('aria-label') || '').split(',')[0]; // "hour, Best time to call"
  const names = [told, field.placeholder, field.title, ...[...(field.labels || [])].map(textOf)];
  names.push(...[field.name, field.id].map(name => (name || '').split(/[^a-zA-Z]+|(?=[A-Z][a-z])/).filter(Boolean).pop()));
  return CLOCK_WORDS.find(([, words]) => names.some(name => name && words.test(name)))?.[0] || '';
}

/** @typedef {{hour: HTMLElement, minute: HTMLElement, half?: HTMLElement}} Clock half: a field for it, or the button that shows it */

/** The parts of a time in a box that asks nothing else. @param {Element} box */
const clockIn = box => clockOf(deepAll(box, `${FIELDS}, [role=spinbutton]:not(input)`).filter(seen), box);

/** The hour and minute fields among these, if they make up one time. @param {HTMLElement[]} fields @param {Element} box @returns {Clock | null} */
function clockOf(fields, box) {
  if (fields.length < 2 || fields.length > 3) return null;
  const [hour, minute, half] = fields;
  if (!hour || !minute || clockPartOf(hour) !== 'h' || clockPartOf(minute) !== 'm' || (half && clockPartOf(half) !== 'p')) return null;
  const button = deepAll(box, 'button, [role=button], span').find(one => seen(one) && /^[ap]\.?m\.?$/i.test(textOf(one)) && (one.localName !== 'span' || styleOf(one).cursor === 'pointer'));
  return {hour, minute, half: half || button};
}

/** The smallest boxes in which a time is asked for. @param {Element} root */
function clocksBelow(root) {
  /** @type {Set<HTMLElement>} */
  const found = new Set();
  for (const field of deepAll(root, `${FIELDS}, [role=spinbutton]:not(input)`)) {
    if (clockPartOf(field) !== 'h') continue;
    let box = up(field);
    while (box && box !== root && !clockIn(box) && deepAll(box, FIELDS).filter(seen).length < 3) box = up(box);
    if (box && box !== root && clockIn(box)) found.add(box);
  }
  return found;
}

/** The text that a part shows now. @param {any} part */
const shownInClock = part =>
  part.localName === 'select' ? clean(part.selectedOptions[0]?.textContent) : part.localName === 'input' ? part.value : part.getAttribute('aria-valuetext') || textOf(part);

/** The whole time, as a record has it: "07:15"; empty while a part is missing. @param {Clock} clock */
function timeIn({hour, minute, half}) {
  const [hours, minutes] = [hour, minute].map(part => parseInt(shownInClock(part), 10));
  if (hours === undefined || minutes === undefined || Number.isNaN(hours + minutes)) return '';
  const late = half && /p/i.test(shownInClock(half));
  return [half ? (hours % 12) + (late ? 12 : 0) : hours, minutes].map(part => String(part).padStart(2, '0')).join(':');
}

/** The text that each part needs for a time (in minutes after midnight), and whether it already shows that. @param {Clock} clock @param {number} time */
function clockPartsIn({hour, minute, half}, time) {
  const hours = Math.floor(time / 60);
  const part = (/** @type {any} */ field, /** @type {string} */ text) => {
    const shows = shownInClock(field), digits = /\d/.test(text);
    const options = field.localName === 'select' ? [...field.options].map(option => clean(option.textContent)) : [];
    const same = (/** @type {string} */ other) => (digits ? parseInt(other, 10) === Number(text) : other.replace(/\W/g, '').toLowerCase() === text.toLowerCase());
    const kind = {select: 'select', input: 'text', button: 'button'}[/** @type {string} */ (field.localName)] || 'drawn';
    return {field, kind, text: options.length ? options.find(same) || '' : text, right: same(shows)};
  };
  const shown_ = half ? ((hours + 11) % 12) + 1 : hours;
  return [part(hour, String(shown_).padStart(2, '0')), part(minute, String(time % 60).padStart(2, '0')), ...(half ? [part(half, hours < 12 ? 'AM' : 'PM')] : [])];
}
