/**
 * The button by which an open list takes what was chosen in it: it stands in the same box over the page as this choice, and not
 * beside the list's own field. Null for lists that take it at once.
 * @param {string} id
 * @param {string} control
 */
(id, control) => {
  const confirms =
    /^\W*(ok|okay|done|apply|confirm|select|choose|save|use|set|aplicar|aceptar|listo|hecho|seleccionar|guardar|pronto|concluir|conclu[íi]do|confirmar|selecionar|salvar|fertig|[üu]bernehmen|ausw[äa]hlen|best[äa]tigen|speichern|valider|confirmer|terminer|choisir)( (selection|selected|filters?|\(?\d+\)?|sele[cç][ãa]o|selecci[óo]n|auswahl))?\W*$/i;
  const field = byId(control);
  for (let box = byId(id); box && !(field && around(box, field)); box = up(box)) {
    if (!/absolute|fixed/.test(styleOf(box).position) && !box.matches('[role=dialog], [role=alertdialog], dialog')) continue;
    const button = deepAll(box, 'button, [role=button]').find(one => confirms.test(wordsOn(one)) && shown(one));
    if (button || box.matches('[role=dialog], [role=alertdialog], dialog')) return button || null;
  }
  return null;
}
