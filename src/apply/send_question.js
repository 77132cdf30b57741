/**
 * Finds a question such as "Send it now?" that has appeared after the click on the final button. It has nothing to fill
 * in and a button that says yes. It also has one that leads back, unless it can only mean the sending. Called before
 * the click, it remembers what was there already.
 * @param {boolean} before
 * @param {boolean} sent whether something has left the page since: a site that has the application may ask for more
 */
(before, sent) => {
  const buttons = deepAll(document, 'button, [role=button], input[type=submit], input[type=button], a').filter(shown);
  const page = /** @type {any} */ (window);
  if (before) {
    for (const button of buttons) button.setAttribute('data-ql-stood', '');
    page.__qlStood = buttons.map(wordsOn);
    return null;
  }
  const yes =
    /^\W*(yes|ok|okay|confirm|submit|send|continue|proceed|sim|confirm[ao]r?|enviar|continuar|prosseguir|s[íi]|aceptar|ja|best[äa]tigen|(ab)?senden|fortfahren|oui|confirmer|envoyer|valider)(?![\p{L}])/iu;
  const surely = /^\W*(yes|sim|s[íi]|ja|oui)(?![\p{L}])/iu;
  const speaksOfIt = new RegExp(`\\b(submit|send|enviar|solicitud|(ab)?senden|envoyer)\\b|${APPLYING}`, 'i');
  const another = /\b(discard|leave|lose|delete|withdraw|descartar|sair|perder|excluir|desistir|salir|eliminar|verwerfen|verlassen|l[öo]schen|quitter|supprimer)\b/i;
  const again = /\b(again|another|new|novamente|de novo|outr[ao]|otr[ao]|nuev[ao]|nov[ao]|de nuevo|erneut|noch ?mals?|weitere|encore|autre|nouvelle)\b/i;
  const fresh = buttons.filter(button => !button.hasAttribute('data-ql-stood'));
  const said = (/** @type {Element} */ box) => clean(rawText(box, 'button, [role=button], a'));
  const boxWhere = (/** @type {Element} */ button, /** @type {(box: Element) => boolean} */ fits) => {
    let box = up(button);
    while (box && !(fits(box) && said(box))) box = up(box);
    return box;
  };
  // A dialog may ask above all his answers whether they are right. Then the button that doesn't lead back says yes,
  // whatever its words are.
  const asksWhether = /[^.!?]*(?<!\p{L})(right|correct|accurate|korrekt|richtig|stimmen|corret[ao]s|correct[ao]s|exacte?s|juist|klopp(en|t)|corrett[ie]|poprawne|prawid[łl]owe|riktiga?|rigtige?)(?!\p{L})[^.!?]*\?/iu;
  const back = fresh.filter(button => GOES_BACK.test(wordsOn(button)));
  // "Send my application without Spotlight" refuses everything else that the dialog offers.
  const plain = fresh.find(button => {
    const [, way = '', less] = BESIDE.exec(wordsOn(button)) || [];
    return less && yes.test(way) && speaksOfIt.test(way) && nearest(button, 'dialog, [role=dialog], [role=alertdialog], [aria-modal=true]');
  });
  if (plain && !sent) return {id: idOf(plain), text: wordsOn(plain), dialog: idOf(/** @type {Element} */ (nearest(plain, 'dialog, [role=dialog], [role=alertdialog], [aria-modal=true]'))), shows: false};
  for (const button of fresh) {
    if (back.includes(button)) continue;
    const words = wordsOn(button);
    const choice = back.length ? boxWhere(button, box => back.some(other => around(box, other))) : null;
    const whether = choice && !asksAnything(choice) && fresh.filter(one => around(choice, one)).length === 2 ? asksWhether.exec(said(choice)) : null;
    const dialog = nearest(button, 'dialog, [role=dialog], [role=alertdialog], [aria-modal=true]'), inside = dialog ? idOf(dialog) : '';
    if (whether) return {id: idOf(button), text: clean(whether[0]), dialog: inside, shows: true};
    // outside of a dialog, such a button may send something else
    const sendsIt = dialog !== null && SENDS_IT.test(words);
    if (!yes.test(words) && !sendsIt) continue;
    const box = choice || dialog || boxWhere(button, () => true);
    const text = box ? said(box) : '';
    // A dialog may show all his answers once more.
    if (!box || !text || (text.length >= 1000 && !dialog) || asksAnything(box) || !speaksOfIt.test(`${text} ${words}`) || (another.test(text) && !sendsIt)) continue;
    // If the page has only drawn its form again, the button had the same words before.
    const isNew = dialog || !(page.__qlStood || []).includes(words);
    const asks = text.includes('?'),
      sends = (speaksOfIt.test(words) || (surely.test(words) && asks)) && !again.test(words);
    if (sent ? asks && sends : choice || (isNew && sends)) return {id: idOf(button), text, dialog: inside, shows: dialog !== null};
  }
  return null;
}
