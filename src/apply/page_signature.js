/** What tells one step of a form from another. */
() => {
  const headings = deepAll(document, 'h1, h2, h3, legend, [role=heading]').filter(shown).slice(0, 4).map(textOf);
  const fields = deepAll(document, 'input:not([type=hidden]), select, textarea')
    .filter(field => shown(field) || shown(up(field)))
    .map(field => field.getAttribute('name') || field.id || field.getAttribute('type') || field.localName);
  return [location.href, headings.join('/'), fields.join(',')].join('|');
}
