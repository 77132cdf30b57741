/**
 * Answers the page's question what kind of document it gets. In a dialog, which opens after a file was chosen, it
 * returns the button that confirms the answer; null while there is none.
 * @param {boolean} resume else it is the letter
 * @param {string} place the field for a file whose list stands beside it; empty for a dialog
 */
(resume, place) => {
  const fits = resume ? RESUME : LETTER;
  const others = new RegExp(`${LETTER.source}|certific|[sś]wiadec|zeugnis|diplom|transcript|referen|portf|photo|foto|other|outr[oa]|otr[oa]|sonstig|ande[rt]|anne[nt]|autre|altr[oi]|inn[ey]`, 'i');
  const optionOf = (/** @type {HTMLSelectElement} */ list, /** @type {RegExp} */ kind) =>
    [...list.options].find(one => !one.disabled && kind.test(one.textContent || ''));
  const file = place ? byId(place) : null;
  const files = deepAll(document, 'input[type=file]').filter(usable);
  /** Whether a list belongs to another file. @param {HTMLSelectElement} list */
  const isOthers = list => {
    let box = up(list);
    while (box && !files.some(one => around(/** @type {Element} */ (box), one))) box = up(box);
    return file !== null && box !== null && !around(box, file);
  };
  /** Whether a list asks what kind of document this file is. @param {HTMLSelectElement} list */
  const asks = list =>
    file !== null && usable(list) && !isOthers(list) && [RESUME, others].every(kind => optionOf(list, kind)) &&
    files.every(other => other === file || precedes(other, list) === precedes(other, file));
  const open = file ? up(file) : deepAll(document, DIALOG).filter(seen).at(-1);
  /** The list that is closest to the file. @param {Element} field @returns {HTMLSelectElement | undefined} */
  const listBeside = field => {
    for (let box = up(field); box; box = up(box)) {
      const lists = /** @type {HTMLSelectElement[]} */ (deepAll(box, 'select')).filter(asks);
      if (lists.length) return lists.filter(list => precedes(list, field)).at(-1) || lists[0];
    }
  };
  const fields = file ? [listBeside(file)] : open ? deepAll(open, FIELDS).filter(usable) : [];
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
