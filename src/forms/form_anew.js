/**
 * The signs by which a form is recognised after a button or an answer has reloaded or redrawn it: its name or place,
 * the text of the button, and the questions. Called afterwards, it tells whether the form is back, and marks it as
 * before: it must have the button or any of its questions. A page that only asks for an entry needs neither.
 * @param {string} rootSelector
 * @param {string} button its id
 * @param {{form: string, button: string, asked: string[]} | null} before
 */
(rootSelector, button, before) => {
  /** @param {Element | null} part @returns {string} */
  const placeOf = part => {
    if (!part || part === document.body) return part ? 'body' : '';
    const name = ['id', 'name', 'action']
      .filter(name => part.getAttribute(name))
      .map(name => `${part.localName}[${name}="${CSS.escape(String(part.getAttribute(name)))}"]`)
      .find(name => deepAll(document, name).length === 1);
    const alike = childrenOf(part.parentElement).filter(other => other.localName === part.localName);
    const outer = name ? '' : placeOf(part.parentElement);
    return name || (outer && `${outer} > ${part.localName}:nth-of-type(${alike.indexOf(part) + 1})`);
  };
  const questions = (/** @type {Element | null} */ form) =>
    (form ? deepAll(form, FIELDS) : [])
      .filter(usable)
      .map((/** @type {any} */ field) => field.name || textOf(field.labels?.[0]) || clean(field.getAttribute('aria-label') || field.placeholder))
      .filter(Boolean);
  const [, mark = '', value = ''] = /^\[([\w-]+)="(.*)"\]$/.exec(rootSelector) || [];
  if (!before) {
    // an earlier answer has already reloaded the page
    if (mark && !first(rootSelector)) document.body.setAttribute(mark, value);
    const root = first(rootSelector),
      pressed = byId(button);
    return {form: placeOf(root), button: pressed ? wordsOn(pressed) : '', asked: questions(root), again: false};
  }
  const form = mark && !first(rootSelector) ? first(before.form) : null;
  const again =
    form !== null &&
    ((before.button !== '' && deepAll(form, 'button, [role=button], a, input').some(other => wordsOn(other) === before.button)) ||
      questions(form).some(question => before.asked.includes(question)));
  if (again) form.setAttribute(mark, value);
  return {...before, again};
}
