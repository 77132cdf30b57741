/** A text that differs between the steps of a form: the address, the headings and the questions. */
() => {
  const headings = deepAll(document, 'h1, h2, h3, legend, [role=heading]').filter(part => shown(part) && !liesAside(part)).slice(0, 4).map(textOf);
  // Many pages give their fields new ids whenever they draw them, so the text counts. Error messages are left out, so
  // that a step that comes back with them is still the same.
  const said = (/** @type {Element | null | undefined} */ part) => (part ? clean(rawText(part, complains)).slice(0, 60) : '');
  const fields = deepAll(document, 'input:not([type=hidden]), select, textarea, [role=radio], [role=checkbox], [role=switch]')
    .filter(field => (shown(field) || shown(up(field))) && !liesAside(field))
    .map((field, _, {length}) => {
      // in a chat, the field stays the same for all questions
      const talk = length < 4 ? saidBefore(field).map(textOf).join(' ') : '';
      if (talk) return talk;
      const {labels} = /** @type {HTMLInputElement} */ (field);
      const name = said(labels && labels[0]) || field.getAttribute('name');
      if (name) return name;
      let near = up(field);
      for (let level = 0; near && !said(near) && level < 3; ++level) near = up(near);
      return said(near) || field.id || field.getAttribute('type') || field.localName;
    });
  return [location.href, headings.join('/') || largestWords(), fields.join(',')].join('|');
}
