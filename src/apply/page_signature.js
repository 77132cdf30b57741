/** What tells one step of a form from another: where it stands, its headings, and what it asks. */
() => {
  const headings = deepAll(document, 'h1, h2, h3, legend, [role=heading]').filter(shown).slice(0, 4).map(textOf);
  // Many pages give their fields new ids whenever they are drawn: a step that comes back with complaints is the same one.
  const fields = deepAll(document, 'input:not([type=hidden]), select, textarea')
    .filter(field => shown(field) || shown(up(field)))
    .map(field => {
      const {labels} = /** @type {HTMLInputElement} */ (field);
      const label = labels && labels[0] ? clean(rawText(labels[0], '[role=alert], [class*="error" i], [class*="invalid" i]')) : '';
      return label.slice(0, 60) || field.getAttribute('name') || field.id || field.getAttribute('type') || field.localName;
    });
  return [location.href, headings.join('/'), fields.join(',')].join('|');
}
