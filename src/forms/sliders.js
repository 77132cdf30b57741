// Questions that are answered with a slider.

/** The read-only field before a slider that shows its number. Its label is the question. @param {Element} bar */
function fieldThatShows(bar) {
  const box = bar.previousElementSibling ? bar : up(bar);
  const before = box?.previousElementSibling, fields = before ? [before, ...deepAll(before, 'input')].filter(part => part.matches('input') && seen(part)) : [];
  return fields.length === 1 && /** @type {any} */ (fields[0]).readOnly ? fields[0] : undefined;
}

/** Whether the slider's number can be typed into a field beside it. @param {Element} bar */
function isWrittenBeside(bar) {
  for (let box = up(bar), level = 0; box && level < 2; box = up(box), ++level) {
    const fields = deepAll(box, FIELDS).filter(field => seen(field) && !field.matches('[type=range]'));
    if (fields.length) return fields.length === 1 && fields.every(field => field.matches('[type=number], [role=spinbutton]') && !(/** @type {any} */ (field).readOnly));
  }
  return false;
}

/** Whether a text only tells a slider's position: "CA$50,000 to CA$130,000", "0 of 12 hours", but not "2. Expected pay". @param {string} text */
const tellsPlace = text => /^(?!\d+[.)]\s*\p{L})\P{L}*(\p{L}{1,3}\P{L}{0,2})?\d(\P{L}*\p{L}+(?!\p{L})){0,4}\P{L}*$/u.test(text) && !text.includes('?');

/** The numbers at which the handles of a slider stand. @param {any} slider */
const placesOf = slider => (slider.matches('[type=range]') ? [Number(slider.value)] : handlesBeside(slider).flatMap(standsAt));

/**
 * The question without the slider's present number: "Expected pay: 60,000 CAD".
 * @param {string} text
 * @param {number[]} stands
 */
function withoutPlace(text, stands) {
  const isHere = (/** @type {number} */ number) => stands.some(now => [now, 1000 * now, now / 1000].includes(number)); // "60k"
  const isPlace = (/** @type {string} */ words) => tellsPlace(words) && numbersIn(words.replace(/\/[\s\d.,'’]+$/, '')).every(isHere);
  const breaks = [...text.matchAll(/(?<=\?)|\s*(?:[:=|–—]|\((?=[^()]*\)$)|\s-\s|\s(?=(?:\p{Lu}{1,3} ?)?\p{Sc}))/gu)];
  const end = breaks.find(({index, 0: sign}) => index > 0 && isPlace(text.slice(index + sign.length)));
  return end ? text.slice(0, end.index) : text;
}

/**
 * The question of a slider: its own label or the text before it. Its name for screen readers may only describe it:
 * "Slider between 10 and 40".
 * @param {Element} scale
 * @param {Element} bar
 * @param {ReturnType<typeof questionsBelow>} questions
 * @returns {Words}
 */
function askedByScale(scale, bar, {fieldLabel, above}) {
  const own = fieldLabel(scale);
  if (own.text && !own.loose && own.from[0] !== scale && !isDrawnHandle(/** @type {HTMLElement} */ (scale))) return own;
  const read = above(bar, false, part => tellsPlace(textOf(part)));
  return read.text ? {...read, loose: true} : own;
}

/**
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {Element[]} sliders
 * @param {(element: Element) => boolean} foreign whether an element is no part of the form, or read in another way
 * @param {(at: Element, control: object, members?: Element[]) => void} add
 */
function addSliders(questions, sliders, foreign, add) {
  const taken = new Set();
  for (const slider of sliders) {
    if (taken.has(slider) || deepAll(slider, '[type=range]:not([readonly])').length || !seesHandle(slider) || foreign(slider)) continue;
    const handles = handlesBeside(slider);
    handles.forEach(handle => taken.add(handle));
    const bar = barOf(slider) || slider, shows = fieldThatShows(bar);
    if (isWrittenBeside(bar)) continue;
    // Each end of a range may have a name of its own.
    const [own = none, other = own] = handles.map(handle => askedByScale(handle, bar, questions));
    const read = own.text === other.text ? none : questions.above(bar, false, part => tellsPlace(textOf(part)));
    const label = shows ? questions.fieldLabel(shows) : read.text ? read : own;
    add(slider, {
      id: idOf(slider),
      kind: 'text',
      type: handles.length > 1 ? 'span' : 'slider',
      label: withoutPlace(label.text.replace(/([\s,:–-]+(slider|handle|thumb|knob))+$/i, ''), placesOf(slider)),
      name: '',
      placeholder: '',
      autocomplete: '',
      required: true,
      maxLength: 0,
      multiple: false,
      value: shownIn(slider, 'text'),
      options: [],
    }, handles);
  }
}
