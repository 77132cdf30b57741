/**
 * Entries of work or education that a page keeps one by one: the one being written, with the button that saves it and the one
 * that gives it up; the saved ones that can be looked at again; and the buttons that begin another.
 * @param {string} rootSelector
 */
rootSelector => {
  const root = first(rootSelector) || document.body;
  const what = 'this|the|new|entry|item|job|position|role|experience|employment|employer|work|history|education|school|degree|qualification|and close|changes';
  const saves = new RegExp(
    `^\\W*(save|add|done|ok|update|salvar|guardar|adicionar|incluir|confirmar|speichern|hinzuf[üu]gen|[üu]bernehmen|enregistrer)( (${what}))*\\W*$`,
    'i',
  );
  const cancels = /^\W*(cancel|discard|cancelar|descartar|abbrechen|verwerfen|annuler)\b/i;
  const adds = /(^|\W)(add|adicionar|incluir|a[ñn]adir|agregar|hinzuf[üu]gen|ajouter)\b|^\W*\+/i;
  const edits = /^\W*(edit|editar|bearbeiten|modifier)\b/i;
  const any =
    /(^|[^\p{L}])(add|adicionar|incluir|a[ñn]adir|agregar|hinzuf[üu]gen|ajouter|another|other|one|more|new|entry|item|outr[oa]|mais|nov[oa]|otr[oa]|m[áa]s|nuev[oa]|weitere[nrs]?|eintrag|autre)(?![\p{L}])/giu;
  const wants = /[*✱]|\b(at least one|required|must add|pelo menos um|obrigat[óo]ri|al menos un|obligatori|mindestens ein|au moins un)/i;
  const kinds = /\b(job|position|role|experience|employ|work|education|school|degree|qualification)/i;
  const headings = 'h1, h2, h3, h4, h5, h6, legend, [role=heading]';
  const buttons = deepAll(
    root,
    'button, input[type=button], input[type=submit], [role=button], a[href="#"], a[href^="javascript:"], a:not([href])',
  ).filter(shown);
  /** The nearest box around a button that fits; none when that is the whole form. @param {HTMLElement} button @param {(box: Element) => boolean} fits */
  const boxOf = (button, fits) => {
    let box = up(button);
    while (box && box !== root && !fits(box)) box = up(box);
    return !box || box === root || box.matches('form, main, body') ? null : box;
  };
  // Some answers put others away: "I work here now" the end.
  const fieldsIn = (/** @type {Element} */ box) => deepAll(box, '[data-ql-id]').filter(rendered).map(idOf);
  /** All that a person reads there, in fields too. @param {Element} box */
  const told = box => `${textOf(box)} ${deepAll(box, 'input, textarea').map(field => /** @type {HTMLInputElement} */ (field).value).join(' ')}`;
  const over = (/** @type {Element} */ element) =>
    deepAll(root, headings)
      .filter(heading => shown(heading) && (heading.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0)
      .map(textOf)
      .at(-1) || '';

  for (const button of buttons) {
    const box = saves.test(wordsOn(button)) ? boxOf(button, asksAnything) : null;
    const cancel = box && buttons.find(other => around(box, other) && cancels.test(wordsOn(other)));
    const elsewhere = () =>
      kinds.test(wordsOn(button)) ||
      deepAll(root, FIELDS).some(field => !around(/** @type {Element} */ (box), field) && usable(field));
    if (!box || !cancel || !elsewhere()) continue;
    return {save: idOf(button), cancel: idOf(cancel), fields: fieldsIn(box), saved: [], more: []};
  }

  const more = [],
    saved = [];
  for (const button of buttons) {
    const own = [wordsOn(button), clean(button.getAttribute('aria-label'))].filter(text => adds.test(text));
    if (!own.length) continue;
    const section = boxOf(button, box => deepAll(box, headings).some(shown));
    const kind = own.map(text => clean(text.replace(any, ' ').replace(/[^\p{L}\s]/gu, ' '))).find(Boolean) || over(button);
    const text = told(section || root);
    const asked = section ? textOf(section).slice(0, 400) : '';
    more.push({id: idOf(button), kind, text, wanted: wants.test(asked)});
    for (const edit of section ? buttons : []) {
      const label = clean(edit.getAttribute('aria-label') || edit.title);
      if (!around(/** @type {Element} */ (section), edit) || !(edits.test(wordsOn(edit)) || edits.test(label))) continue;
      let entry = /** @type {Element} */ (edit);
      const alone = (/** @type {Element} */ box) =>
        !around(box, button) && buttons.every(other => other === edit || !around(box, other) || !edits.test(`${wordsOn(other)}`));
      for (let box = up(edit); box && box !== section && alone(box); box = up(box)) entry = box;
      saved.push({id: idOf(edit), kind, text: textOf(entry), wanted: false});
    }
  }
  return {save: '', cancel: '', fields: [], saved, more};
}
