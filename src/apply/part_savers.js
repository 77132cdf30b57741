/**
 * The buttons with which a page saves its parts one by one, while the button that sends everything is disabled.
 * @param {string} final
 */
final => {
  const sends = /** @type {HTMLButtonElement | null} */ (byId(final));
  if (!sends || !(sends.disabled || sends.getAttribute('aria-disabled') === 'true')) return [];
  const saves =
    /^\W*(save|keep|speichern|salvar|guardar|enregistrer)( (this |the |and close |a |la |esta )?(section|part|page|answers|details|changes|se[cç][aã]o|secci[oó]n|parte|respostas|respuestas))?\W*$|^\W*(abschnitt|teil|angaben) speichern\W*$/i;
  return deepAll(document, 'form')
    .filter(form => !around(form, sends) && asksAnything(form))
    .flatMap(form => deepAll(form, 'button, input[type=submit], [role=button]').filter(button => shown(button) && saves.test(wordsOn(button))).slice(-1))
    .map(idOf);
};
