/**
 * "Send it now?": a question that a click on the final button has brought up, with a way to say yes and one to go back, and
 * nothing to fill in. Who calls it before the click lets it know what stood there already.
 * @param {boolean} before
 */
before => {
  const buttons = deepAll(document, 'button, [role=button], input[type=submit], input[type=button], a').filter(shown);
  if (before) {
    for (const button of buttons) button.setAttribute('data-ql-stood', '');
    return null;
  }
  const yes =
    /^\W*(yes|ok|okay|confirm|submit|send|continue|proceed|sim|confirm[ao]r?|enviar|continuar|prosseguir|s[íi]|aceptar|ja|best[äa]tigen|(ab)?senden|fortfahren|oui|confirmer|envoyer|valider)(?![\p{L}])/iu;
  const speaksOfIt =
    /\b(submit|send|apply|application|enviar|candidatura|inscri[cç]|postulaci|solicitud|(ab)?senden|bewerbung|envoyer|candidature)/i;
  const another = /\b(discard|leave|lose|delete|withdraw|descartar|sair|perder|excluir|desistir|salir|eliminar|verwerfen|verlassen|l[öo]schen|quitter|supprimer)\b/i;
  const fresh = buttons.filter(button => !button.hasAttribute('data-ql-stood'));
  for (const button of fresh) {
    if (!yes.test(wordsOn(button)) || GOES_BACK.test(wordsOn(button))) continue;
    const back = (/** @type {Element} */ box) => fresh.some(other => other !== button && around(box, other) && GOES_BACK.test(wordsOn(other)));
    const said = (/** @type {Element} */ box) => clean(rawText(box, 'button, [role=button], a'));
    let box = up(button);
    while (box && !(back(box) && said(box))) box = up(box);
    const text = box ? said(box) : '';
    if (box && text.length < 1000 && !asksAnything(box) && speaksOfIt.test(`${text} ${wordsOn(button)}`) && !another.test(text))
      return {id: idOf(button), text};
  }
  return null;
}
