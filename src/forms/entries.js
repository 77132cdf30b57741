/**
 * Entries of work or education that count only once they are saved: the button that saves the one being written, or else one
 * that begins an entry where the form wants at least one and has none. Each is told once.
 * @param {string} rootSelector
 */
rootSelector => {
  const root = first(rootSelector) || document.body;
  const saves =
    /^\W*(save|add|done|ok|update|salvar|guardar|adicionar|incluir|confirmar|speichern|hinzuf[üu]gen|[üu]bernehmen|enregistrer)( (this|the|entry|job|experience|education|position|school|and close))*\W*$/i;
  const cancels = /^\W*(cancel|discard|cancelar|descartar|abbrechen|annuler)\W*$/i;
  const adds = /\b(add|adicionar|incluir|a[ñn]adir|agregar|hinzuf[üu]gen|ajouter)\b/i;
  const kinds =
    /\b(work|employ\w*|jobs?|experience|positions?|education|schools?|degrees?|experi[eê]ncias?|empregos?|forma[cç][aãoõ]\w*|experiencias?|estudios|ausbildung|beruf\w*|formations?)\b/i;
  const wants = /[*✱]|\b(at least one|required|pelo menos um|obrigat[óo]ri|al menos un|obligatori|mindestens ein|au moins un)/i;
  const headings = 'h1, h2, h3, h4, h5, h6, legend, [role=heading]';
  const buttons = deepAll(root, 'button, input[type=button], [role=button], a[href="#"], a:not([href])').filter(
    button => shown(button) && !button.hasAttribute('data-ql-entry'),
  );
  /** The nearest box around a button that fits; none when that is the whole form. @param {HTMLElement} button @param {(box: Element) => boolean} fits */
  const boxOf = (button, fits) => {
    let box = up(button);
    while (box && box !== root && !fits(box)) box = up(box);
    return box === root || box?.matches('form, main, body') ? null : box;
  };
  const asksOutside = (/** @type {Element} */ box) => deepAll(root, FIELDS).some(field => !around(box, field) && usable(field));

  const saving = buttons.find(button => {
    const box = saves.test(wordsOn(button)) ? boxOf(button, asksAnything) : null;
    return box && buttons.some(other => around(box, other) && cancels.test(wordsOn(other))) && asksOutside(box);
  });
  const adding = buttons.find(button => {
    if (!adds.test(wordsOn(button)) || !kinds.test(wordsOn(button))) return false;
    const box = boxOf(button, one => deepAll(one, headings).some(shown));
    return box && wants.test(textOf(box)) && !asksAnything(box) && buttons.every(other => other === button || !around(box, other));
  });
  const next = saving || adding;
  if (next) next.setAttribute('data-ql-entry', '');
  return next ? idOf(next) : '';
}
