// What the scripts for Workday's pages share. Its elements have names of Workday's own, and its fields others, such as
// "workExperience-1--jobTitle": a repeated part of the form, its number, and what the field is for.

/** A selector for what Workday calls so. @param {string[]} names */
function wd(...names) {
  return names.map(name => `[data-automation-id="${name}"]`).join(', ');
}

/** The names of a field or of a part of the form. @param {Element} element */
function wdNames(element) {
  return ['data-fkit-id', 'id'].map(name => element.getAttribute(name) || '').filter(Boolean);
}

/** The box around one field. @param {Element} element */
function wdField(element) {
  return (
    nearest(element, '[data-automation-id^="formField-"]') ||
    nearest(element, 'fieldset') ||
    up(element) ||
    /** @type {HTMLElement} */ (element)
  );
}

/** The step that shows. The frame around steps and account is called like one. @param {string} steps */
function wdStep(steps) {
  const around_ = wd('applyFlowPage', 'applyFlowLoadingPage');
  return deepAll(document, steps).find(element => shown(element) && !element.matches(around_)) || null;
}

/** The box for the résumé; others for files stand beside it. @param {string} words a pattern for its heading */
function wdResumeBox(words) {
  const about = new RegExp(words, 'i');
  const boxes = deepAll(document, '[role=group]').filter(group => deepAll(group, 'input[type=file]').length > 0);
  const own = boxes.filter(group => about.test(textOf(deepAll(group, 'h2, h3, h4, legend')[0])));
  const known = deepAll(document, wd('resumeUpload', 'attachments-FileUpload'))[0];
  return own.find(box => !own.some(other => other !== box && around(box, other))) || known || null;
}

/** The first element that shows. @param {Element | Document | ShadowRoot} root @param {string} selector */
function wdFirst(root, selector) {
  return deepAll(root, selector).find(shown) || null;
}

/** What the page says went wrong, each thing once. That something did is a heading, and said only when nothing else is. @param {string} selector */
function wdErrors(selector) {
  const all = deepAll(document, selector).filter(element => shown(element) && textOf(element) !== '');
  const inner = all.filter(element => !all.some(other => other !== element && around(element, other)));
  const details = inner.filter(element => !element.matches(wd('errorHeading')));
  return [...new Set((details.length ? details : inner).map(textOf))].join('; ').slice(0, 400);
}

/** What was picked in a field with a search. @param {Element} field */
function wdPicks(field) {
  return deepAll(field, wd('selectedItem')).filter(shown).map(pick => clean(rawText(pick, 'button'))).filter(Boolean);
}

/** What is written over a field, and whether it must be answered. @param {Element | null | undefined} label */
function wdLabel(label) {
  const text = textOf(label);
  const marked = label ? deepAll(label, 'abbr[title*="required" i], [class*="required" i]').length > 0 : false;
  return {text, required: marked || /[*✱]/.test(text)};
}

/** What deletes a part of the form; not what takes a pick out of a field in it. @param {Element} part @param {string} words */
function wdDelete(part, words) {
  const deletes = new RegExp(words, 'i');
  return deepAll(part, 'button, [role=button]').find(
    button =>
      shown(button) &&
      !nearest(button, wd('responsiveMonikerPrompt', 'selectedItemList')) &&
      (button.matches(wd('delete-file')) || deletes.test(`${textOf(button)} ${button.getAttribute('aria-label') || ''}`)),
  );
}
