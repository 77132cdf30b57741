/**
 * Where a dialog asks what kind of paper was chosen: says it, and answers the button that takes it so. Null while there is none.
 * @param {boolean} resume else it is the letter
 */
resume => {
  const open = deepAll(document, 'dialog[open], [role=dialog], [aria-modal=true]').filter(seen).at(-1);
  const fields = open ? deepAll(open, FIELDS).filter(usable) : [];
  const list = /** @type {HTMLSelectElement | undefined} */ (fields[0]);
  if (!open || !list || fields.length > 1 || list.localName !== 'select') return null;
  const fits = resume ? /r[ée]sum[ée]|\bcv\b|curr[ií]c|lebenslauf/i : /cover|letter|carta|anschreiben|motivation/i;
  const option = [...list.options].find(one => !one.disabled && fits.test(one.textContent || ''));
  if (!option) return null;
  if (!option.selected) {
    list.selectedIndex = option.index;
    for (const name of ['input', 'change']) list.dispatchEvent(new Event(name, {bubbles: true}));
  }
  const leaves =
    /^\W*(cancel|close|back|cancelar|fechar|voltar|cerrar|volver|abbrechen|schlie(ß|ss)en|zur[üu]ck|annuler|fermer|retour)|^\W*$/i;
  const ways = deepAll(open, 'button, input[type=submit], input[type=button]').filter(one => {
    const {disabled, value} = /** @type {HTMLButtonElement} */ (one);
    return seen(one) && !disabled && !leaves.test(textOf(one) || value);
  });
  return (ways.length === 1 && ways[0]) || null;
}
