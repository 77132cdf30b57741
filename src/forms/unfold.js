/**
 * Opens the next folded part of the form with questions. That includes the fields of an address that is searched for by
 * its postal code, and agreements that are only possible at the end of a text. Each part is opened once, because some
 * pages show only one at a time.
 * @param {string} rootSelector
 * @param {string[]} answered ids of the questions that were come to
 * @returns {boolean} whether there was one
 */
(rootSelector, answered) => {
  const root = formBox(rootSelector);
  const fields = 'input:not([type=hidden], [type=submit], [type=button], [type=file]), select, textarea, [role=combobox]';
  const adds = new RegExp(`^\\W*(${ADDS})(?!\\p{L})`, 'iu');
  /** Whether a folded part contains questions: new fields, or a place for a file or for entries. @param {Element} folded @param {boolean} told */
  const asks = (folded, told) =>
    deepAll(folded, fields).some(field => !answered.includes(field.getAttribute('data-ql-of') || '')) ||
    (told && (deepAll(folded, 'input[type=file]').length || deepAll(folded, 'button, a, [role=button]').some(button => adds.test(textOf(button)) || UPLOADS.test(textOf(button)))));
  for (const head of deepAll(root, HEADS)) {
    const folded = head.hasAttribute('data-ql-unfolded') ? null : foldedBy(head);
    if (!folded || !asks(folded, saysItOpens(head))) continue;
    head.setAttribute('data-ql-unfolded', '');
    head.click();
    return true;
  }
  // Some tick boxes are disabled until one has scrolled through the text before them.
  const off = deepAll(root, 'input[type=checkbox]:disabled');
  for (const text of off.length ? deepAll(root, 'div, section, article, textarea[readonly]') : []) {
    const isLong = text.scrollHeight > text.clientHeight + 4 && /auto|scroll/.test(styleOf(text).overflowY);
    if (!isLong || text.hasAttribute('data-ql-unfolded') || !rendered(text) || asksAnything(text) || !off.some(box => precedes(text, box))) continue;
    text.setAttribute('data-ql-unfolded', '');
    text.scrollTop = text.scrollHeight;
    return true;
  }
  const byHand =
    /(^|[^\p{L}])(manually|by hand|manualmente|a mano|[àa] m[ãa]o|manuell|von hand|manuellement|(can.?t|cannot) find|not (listed|found)|n[ãa]o encontr\p{L}+|no encuentr\p{L}+)(?!\p{L})/iu;
  const address = /address|post ?code|zip|endere[çc]o|\bcep\b|direcci[óo]n|domicilio|c[óo]digo postal|adresse|anschrift/i;
  const street = /street|address.{0,6}1\b|logradouro|\brua\b|\bcalle\b|stra(ss|ß)e|\brue\b/i;
  const asksStreet = deepAll(root, fields).some(field => usable(field) && street.test(`${field.id} ${field.getAttribute('name')} ${textOf(/** @type {any} */ (field).labels?.[0])}`));
  for (const link of asksStreet ? [] : deepAll(root, 'a, button, [role=button]')) {
    const stays = link.matches('a') ? /^(#|javascript:|$)/.test(link.getAttribute('href') || '') : !link.matches('[type=submit]');
    if (!stays || link.hasAttribute('data-ql-unfolded') || !rendered(link) || !byHand.test(textOf(link))) continue;
    let box = up(link);
    while (box && box !== root && !deepAll(box, fields).some(usable)) box = up(box);
    if (!address.test(textOf(link)) && !(box && box !== root && address.test(textOf(box)))) continue;
    link.setAttribute('data-ql-unfolded', '');
    link.click();
    return true;
  }
  return false;
}
