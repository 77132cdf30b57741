/**
 * Where a page asks what kind of paper it gets: says it. In a dialog, which comes once one was chosen, it answers the button
 * that takes it so; null while there is none.
 * @param {boolean} resume else it is the letter
 * @param {string} place the field for a file whose list stands before it, and is blank as yet; empty for a dialog
 */
(resume, place) => {
  const kinds = [RESUME, /cover|letter|carta|anschreiben|motivation/i];
  const fits = /** @type {RegExp} */ (kinds[resume ? 0 : 1]);
  const optionOf = (/** @type {HTMLSelectElement} */ list, /** @type {RegExp} */ kind) =>
    [...list.options].find(one => !one.disabled && kind.test(one.textContent || ''));
  const file = place ? byId(place) : null;
  const before = (/** @type {Element} */ list) =>
    file !== null && precedes(list, file);
  const asks = (/** @type {any} */ list) => before(list) && usable(list) && !list.value && kinds.every(kind => optionOf(list, kind));
  const open = file ? up(file) : deepAll(document, 'dialog[open], [role=dialog], [aria-modal=true]').filter(seen).at(-1);
  const fields = file ? deepAll(document, 'select').filter(asks).slice(-1) : open ? deepAll(open, FIELDS).filter(usable) : [];
  const list = /** @type {HTMLSelectElement | undefined} */ (fields[0]);
  if (!open || !list || fields.length > 1 || list.localName !== 'select') return null;
  const option = optionOf(list, fits);
  if (!option) return null;
  if (!option.selected) {
    list.selectedIndex = option.index;
    for (const name of ['input', 'change']) list.dispatchEvent(new Event(name, {bubbles: true}));
  }
  list.setAttribute('data-ql-kind', '');
  if (file) return null;
  const leaves =
    /^\W*(cancel|close|back|cancelar|fechar|voltar|cerrar|volver|abbrechen|schlie(ß|ss)en|zur[üu]ck|annuler|fermer|retour)|^\W*$/i;
  const ways = deepAll(open, 'button, input[type=submit], input[type=button]').filter(one => {
    const {disabled, value} = /** @type {HTMLButtonElement} */ (one);
    return seen(one) && !disabled && !leaves.test(textOf(one) || value);
  });
  return (ways.length === 1 && ways[0]) || null;
}
