/**
 * By what a form is known that a button or an answer may have the page draw or load anew: its name or its place there, what the
 * button says, and what the form asks. Afterwards whether it came anew, and then it is marked as it was: it has the button
 * again, or any of its questions. A page that asks for an entry alone has neither.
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
    if (mark && !first(rootSelector)) document.body.setAttribute(mark, value); // an answer has brought the page anew before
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
