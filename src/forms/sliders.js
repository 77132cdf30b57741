// Questions that a slider answers.

/** The field before a bar in which nobody writes: it shows the number, and its label asks for it. @param {Element} bar */
function fieldThatShows(bar) {
  const box = bar.previousElementSibling ? bar : up(bar);
  const before = box?.previousElementSibling, fields = before ? [before, ...deepAll(before, 'input')].filter(part => part.matches('input') && seen(part)) : [];
  return fields.length === 1 && /** @type {any} */ (fields[0]).readOnly ? fields[0] : undefined;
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
    // For screen readers some add what it is: "Expected salary slider handle".
    const own = fieldLabel(slider), bar = barOf(slider) || slider, shows = fieldThatShows(bar);
    const label = shows ? fieldLabel(shows) : handles.length > 1 || !own.text ? context(bar) : own;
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
