/**
 * Finds questions that a form asks in its own way: stars to click, words to put in order, a place on a map. They are
 * recognised by a mark or a label that belongs to no field, with something beside it that can be clicked or dragged. It
 * also finds required questions that were left out for any other reason.
 * @param {string} rootSelector
 * @param {string[]} known ids of the controls that were found
 * @param {string[]} recorded ids of those that have a record
 * @param {string[]} his his employers, schools and files: a question is answered where one of them stands below it
 */
(rootSelector, known, recorded, his) => {
  const root = formBox(rootSelector);
  if (!root) return [];
  const {isStarred, context, fieldLabel} = questionsBelow(root);
  const fields = known.map(byId).filter(field => field !== null);
  const holdsKnown = (/** @type {Element} */ box) => fields.some(field => around(box, field) || around(field, box));

  const isForKnown = (/** @type {any} */ words) => Boolean(words.control) && holdsKnown(words.control);

  const moved = (/** @type {Element} */ part) =>
    part.getAttribute('draggable') === 'true' || /^(grab|move|row-resize|ns-resize)$/.test(styleOf(part).cursor);
  const starred = (/** @type {Element} */ words) => /[*✱]\s*$/.test(textOf(words)) || isStarred(words);
  const asks = (/** @type {Element} */ words) =>
    words.matches('label, legend') ||
    // the star may be in an element of its own
    (starred(words) && ![...words.children].some(part => /\p{L}/u.test(textOf(part)) && starred(part))) ||
    childrenOf(words.nextElementSibling).filter(moved).length > 1;
  const questions = deepAll(root, 'label, legend, p, div, span, h2, h3, h4, h5, h6, dt, th, td').filter(words => {
    const text = textOf(words);
    return text.length > 2 && text.length < 200 && asks(words) && seen(words) && !nearest(words, '[data-ql-skip]') && !holdsKnown(words) && !isForKnown(words);
  });

  const held = (/** @type {HTMLElement} */ part) =>
    !nearest(part, 'a, button[type=submit], summary, label') &&
    !part.matches(':disabled, [aria-disabled=true]') &&
    (moved(part) ||
      part.matches('canvas, [role=radio], [role=slider], [role=textbox], [role=spinbutton]') ||
      styleOf(part).cursor === 'pointer') &&
    seen(part);

  const own = recorded.map(byId).filter(field => field !== null);
  const labelOfField = (/** @type {HTMLInputElement} */ field) => (field.type === 'radio' ? context(field) : fieldLabel(field));
  /** Whether a question is visible, even if its real field isn't. @param {HTMLInputElement} field */
  const isAsked = field => seen(field) || labelOfField(field).from.some(seen);
  const groups = new Set();
  const blank = /** @type {HTMLInputElement[]} */ (deepAll(root, 'input:not([type=file]), select, textarea'))
    .filter(field => field.willValidate && field.validity.valueMissing && field.tabIndex >= 0 && isAsked(field))
    .filter(field => !own.some(one => around(one, field) || around(field, one)))
    // "Similar jobs by e-mail" belongs to another form
    .filter(({form}) => !form || !own.length || own.some(one => around(form, one)))
    .filter(field => field.type !== 'radio' || (!groups.has(field.name) && groups.add(field.name)))
    .map(field => ({
      id: idOf(field),
      kind: 'text',
      label: labelOfField(field).text || field.name,
      required: true,
      value: '',
    }));

  const drawn = questions.flatMap(words => {
    let row = /** @type {HTMLElement} */ (words);
    for (let box = up(row); box && box !== root && !holdsKnown(box); box = up(box)) {
      if (questions.some(other => other !== words && !around(words, other) && !around(other, words) && around(box, other)))
        break;
      row = box;
    }
    // A list may be disabled until another question is answered.
    const waits = starred(words) && deepAll(row, 'select:disabled').some(list => shownIn(list, 'select') === '');
    const parts = deepAll(row, '*').filter(part => !around(words, part) && held(part));
    if ((!parts.length && !waits) || his.some(name => textOf(row).includes(name))) return [];
    // A ranking that nobody changes is sent as it is.
    const order = parts.filter(moved).filter(part => !parts.some(outer => outer !== part && moved(outer) && around(outer, part)));
    return {
      id: idOf(words),
      kind: waits ? 'select' : 'text',
      label: textOf(words),
      required: starred(words),
      value: order.length > 1 ? order.map(part => textOf(part).replace(/^[^\p{L}\p{N}]+/u, '')).join(', ') : '',
    };
  });
  return [...blank, ...drawn];
};
