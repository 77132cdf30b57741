/**
 * Unfolds the next part of the form that is folded and asks something. Each is unfolded once: some pages show one at a time.
 * @param {string} rootSelector
 * @returns {boolean} whether there was one
 */
rootSelector => {
  const root = first(rootSelector) || document.body;
  const fields = 'input:not([type=hidden], [type=submit], [type=button], [type=file]), select, textarea, [role=combobox]';
  const adds = new RegExp(`^\\W*(${ADDS})\\b`, 'i');
  /** What it holds: fields, or a place for a file or for entries, where nothing else can open by that. @param {Element} folded @param {boolean} told */
  const asks = (folded, told) =>
    deepAll(folded, fields).length ||
    (told && (deepAll(folded, 'input[type=file]').length || deepAll(folded, 'button, a').some(button => adds.test(textOf(button)))));
  for (const head of deepAll(root, 'summary, [aria-expanded=false], div, h2, h3, h4, button, a[href="#"]')) {
    if (head.hasAttribute('data-ql-unfolded') || head.matches('[aria-haspopup], [role=combobox], input, select') || !rendered(head)) continue;
    const id = head.getAttribute('aria-controls');
    const folded = (id && named(head, id)) || (head.localName === 'summary' ? up(head) : head.nextElementSibling);
    const shut = head.localName === 'summary' ? folded && !folded.hasAttribute('open') : folded && !rendered(folded);
    const told = head.matches('summary, [aria-expanded=false]');
    const opens = told || styleOf(head).cursor === 'pointer';
    if (!folded || !shut || !opens || !textOf(head) || deepAll(head, fields).length || !asks(folded, told)) continue;
    head.setAttribute('data-ql-unfolded', '');
    head.click();
    return true;
  }
  return false;
}
