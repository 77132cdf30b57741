// Questions that a slider answers.

/** The field before a bar in which nobody writes: it shows the number, and its label asks for it. @param {Element} bar */
function fieldThatShows(bar) {
  const box = bar.previousElementSibling ? bar : up(bar);
  const before = box?.previousElementSibling, fields = before ? [before, ...deepAll(before, 'input')].filter(part => part.matches('input') && seen(part)) : [];
  return fields.length === 1 && /** @type {any} */ (fields[0]).readOnly ? fields[0] : undefined;
}

/** Whether one can write the number into a field beside a bar, which then moves with it. @param {Element} bar */
function isWrittenBeside(bar) {
  for (let box = up(bar), level = 0; box && level < 2; box = up(box), ++level) {
    const fields = deepAll(box, FIELDS).filter(field => seen(field) && !field.matches('[type=range]'));
    if (fields.length) return fields.length === 1 && fields.every(field => field.matches('[type=number], [role=spinbutton]') && !(/** @type {any} */ (field).readOnly));
  }
  return false;
}

/**
 * @param {Element} root
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {(element: Element) => boolean} foreign whether an element is no part of the form, or read in another way
 * @param {(at: Element, control: object, members?: Element[]) => void} add
 */
function addSliders(root, {fieldLabel, context}, foreign, add) {
  const taken = new Set();
  for (const slider of deepAll(root, '[role=slider], [style]').filter(isHandle)) {
    if (taken.has(slider) || deepAll(slider, '[type=range]').length || !seen(slider) || foreign(slider)) continue;
    const handles = handlesBeside(slider);
    handles.forEach(handle => taken.add(handle));
    const bar = barOf(slider) || slider, shows = fieldThatShows(bar);
    if (isWrittenBeside(bar)) continue;
    // What only screen readers are told may be what it is: "Expected salary slider handle", "Slider between 10 and 40".
    const own = fieldLabel(slider), read = handles.length > 1 || !own.text || own.from[0] === slider || !slider.matches('[role=slider]') ? context(bar) : none;
    const label = shows ? fieldLabel(shows) : read.text ? read : own;
    add(slider, {
      id: idOf(slider),
      kind: 'text',
      type: 'slider',
      label: label.text.replace(/([\s,:–-]+(slider|handle|thumb|knob))+$/i, ''),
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
