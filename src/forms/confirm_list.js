/**
 * The button by which an open list takes what was chosen in it: it stands in the same box over the page as this choice.
 * Null for lists that take it at once.
 * @param {string} id
 */
id => {
  const confirms =
    /^\W*(ok|okay|done|apply|confirm|select|choose|save|use|set|aplicar|aceptar|listo|hecho|seleccionar|guardar|pronto|concluir|conclu[íi]do|confirmar|selecionar|salvar|fertig|[üu]bernehmen|ausw[äa]hlen|best[äa]tigen|speichern|valider|confirmer|terminer|choisir)( (selection|selected|filters?|\(?\d+\)?|sele[cç][ãa]o|selecci[óo]n|auswahl))?\W*$/i;
  for (let box = byId(id); box; box = up(box)) {
    if (!/absolute|fixed/.test(styleOf(box).position) && !box.matches('[role=dialog], [role=alertdialog], dialog')) continue;
    const button = deepAll(box, 'button, [role=button]').find(one => confirms.test(wordsOn(one)) && shown(one));
    if (button || box.matches('[role=dialog], [role=alertdialog], dialog')) return button || null;
  }
  return null;
}
