/**
 * Workday draws its lists, searches and dates itself. Answers the controls found that are none or have a place of their
 * own, the widgets as controls, what stands over each lone box, and the order of all that stays.
 * @param {string} rootSelector
 * @param {string[]} found ids of controls and of their choices
 * @param {string} repeated a pattern for the names of what stands in a repeated part of the form
 * @param {string} unchosen a pattern for what a list says when nothing is chosen
 * @param {string} resume a pattern for the heading over the résumé
 */
(rootSelector, found, repeated, unchosen, resume) => {
  const root = formBox(rootSelector);
  const isRepeated = new RegExp(repeated, 'i'), isEmpty = new RegExp(unchosen, 'i');
  const inner = `${wd('multiselectInputContainer', 'responsiveMonikerPrompt', 'beecatcher')}, [data-automation-id^="dateSection"]`;
  const inPart = (/** @type {Element | null} */ element) => {
    for (let at = element; at && at !== document.body; at = up(at))
      if (wdNames(at).some(name => isRepeated.test(name))) return true;
    return false;
  };

  const resumeBox = wdResumeBox(resume);
  const isBox = (/** @type {Element} */ element) => element.matches('input[type=checkbox]');
  /** @param {Element} element the boxes of one question, whatever they are called */
  const boxesWith = element => {
    const field = nearest(element, '[data-automation-id^="formField-"]');
    return field ? deepAll(field, 'input[type=checkbox]').filter(usable) : [];
  };
  const drop = found.filter(id => {
    const element = byId(id);
    if (!element || nearest(element, inner) !== null || inPart(element)) return true;
    if (resumeBox && around(resumeBox, element)) return true;
    if (isBox(element)) return boxesWith(element).length > 1;
    // Beside the button of a list lies a field with its choice.
    return element.matches('input') && deepAll(wdField(element), 'button[aria-haspopup="listbox"]').length > 0;
  });

  /** @type {object[]} */
  const add = [];
  const widget = (
    /** @type {string} */ type,
    /** @type {HTMLElement} */ element,
    /** @type {any} */ control,
    /** @type {HTMLElement} */ field,
    /** @type {string} */ value,
    more = {},
  ) => {
    const labels = [...(control.labels || []), ...deepAll(field, 'label, legend')];
    const label = wdLabel(labels.find(textOf));
    const named_ = (control.getAttribute('aria-labelledby') || '').split(/\s+/).map((/** @type {string} */ id) => id && named(control, id));
    add.push({
      id: idOf(element),
      kind: type === 'wd-date' ? 'text' : 'combobox',
      type,
      label: label.text || clean(named_.map(textOf).join(' ')) || clean(control.getAttribute('aria-label')),
      name:
        field.getAttribute('data-fkit-id') ||
        element.getAttribute('id') ||
        (field.getAttribute('data-automation-id') || '').replace(/^formField-/, ''),
      required: label.required || control.getAttribute('aria-required') === 'true',
      value,
      ...more,
    });
  };

  for (const button of deepAll(root, 'button[aria-haspopup="listbox"]')) {
    if (!shown(button) || button.matches(':disabled') || inPart(button) || nearest(button, inner)) continue;
    const text = textOf(button);
    widget('wd-select', button, button, wdField(button), isEmpty.test(text) ? '' : text);
  }
  for (const box of deepAll(root, wd('multiselectInputContainer'))) {
    const input = wdFirst(box, 'input');
    if (!input || inPart(box)) continue;
    const field = wdField(box);
    widget('wd-prompt', input, input, field, wdPicks(field).join(', '));
  }
  const dates = new Set();
  for (const part of deepAll(root, '[data-automation-id^="dateSection"]')) {
    const field = wdField(part);
    if (!/^dateSection(Month|Day|Year)/.test(part.getAttribute('data-automation-id') || '')) continue;
    if (dates.has(field) || !shown(part) || inPart(field)) continue;
    dates.add(field);
    const inputs = /** @type {HTMLInputElement[]} */ (deepAll(field, 'input'));
    const value = inputs.map(input => input.value).filter(Boolean).join('/');
    widget('wd-date', field, inputs[0] || part, field, value);
  }

  const asked = new Set();
  for (const box of deepAll(root, 'input[type=checkbox]')) {
    const boxes = /** @type {HTMLInputElement[]} */ (boxesWith(box));
    const field = wdField(box);
    if (boxes.length < 2 || asked.has(field) || inPart(box)) continue;
    asked.add(field);
    const options = boxes.map(each => {
      const label = textOf(each.labels?.[0]);
      return {id: idOf(each), click: idOf(each), label, value: label, checked: each.checked};
    });
    const value = options.filter(option => option.checked).map(option => option.label).join(', ');
    const legend = deepAll(field, 'legend')[0] || field;
    widget('checkbox', field, legend, field, value, {kind: 'checkbox', multiple: true, options});
  }

  /** What is written between a box and the field before it: "I Agree" is said to all of that. @param {HTMLElement} box */
  const saidOver = box => {
    const said = [];
    for (let at = /** @type {Element | null} */ (wdField(box)); at && at !== root; at = up(at))
      for (let before = at.previousElementSibling; before; before = before.previousElementSibling) {
        if (asksAnything(before) || deepAll(before, 'button').length) return said;
        if (shown(before)) said.unshift(textOf(before));
      }
    return said;
  };
  const lone = deepAll(root, 'input[type=checkbox]').filter(box => found.includes(idOf(box)) && boxesWith(box).length < 2);
  const over = lone.map(box => ({id: idOf(box), help: saidOver(box).join(' ').slice(0, 8000)}));

  const order = deepAll(document, '[data-ql-id]').map(element => element.getAttribute('data-ql-id') || '');
  return {drop, add, over, order};
}
