// The question that a button asks by which one agrees or pays, as answers::Control reads it: its words, and all that stands
// with it in the box that asks nothing else; or the small print beside any other button that binds him to more than the handling of his
// data: "By clicking Submit I agree to pay a fee". Null for all others.
(
  /** @this {HTMLElement} @param {{charges: string, pays: string, binds: string, agrees: string}} said patterns */
  function (said) {
    const words = wordsOn(this);
    const costs = new RegExp(`${said.charges}|${said.pays}`, 'i');
    // "Aceptar" is the Spanish "OK", too: under questions of a page that speaks of no consent it only ends the answer.
    const onlyConfirms = () => {
      const consent = new RegExp(
        `${said.charges}|${said.pays}|${said.binds}|${said.agrees}|condiciones|privacidad|protecci[oó]n|tratamiento|pol[ií]tica|legal|declar|certific`,
        'i',
      );
      const text = () => rawText(document.body, 'button, [role=button], [type=submit], nav, footer');
      return /^\W*aceptar\W*$/i.test(words) && deepAll(document, '[data-ql-of]').some(shown) && !consent.test(text());
    };
    if (onlyConfirms() || (!agrees(words) && !costs.test(words))) {
      const clicking =
        /\b((by|when) (click|press|submitt|send|apply|continu|proceed)ing|(ao|al) (clicar|enviar|candidatar|pulsar|hacer clic|postular|continuar|prosseguir|inscribir|inscrever)|(mit|durch) (dem |der |das )?(klick|absenden|abschicken)|en (cliquant|envoyant|postulant))/i;
      const binding = new RegExp(`${said.charges}|${said.pays}|${said.binds}`, 'i');
      const asks = 'input, select, textarea, button, [role=button]';
      const parts = deepAll(nearest(this, 'form') || up(up(this) || this) || this, 'p, small, span, div, li, label').filter(
        part => shown(part) && !deepAll(part, asks).length && textOf(part).length < 8000 && clicking.test(textOf(part)),
      );
      // It begins where it says so: what stands over that may be a review of all his answers.
      const isLine = (/** @type {Element} */ part) => !styleOf(part).display.startsWith('inline');
      const print = parts
        .filter(part => !parts.some(inner => inner !== part && around(part, inner) && isLine(inner)))
        .map(part => {
          const whole = textOf(parts.find(outer => around(outer, part)) || part);
          return whole.slice(Math.max(0, whole.indexOf(textOf(part))));
        })
        .find(text => binding.test(text));
      if (!print) return null;
      const option = {id: idOf(this), click: idOf(this), label: print, value: print, checked: false};
      return {id: idOf(this), kind: 'checkbox', type: 'checkbox', label: print, help: '', required: true, options: [option]};
    }
    const text = (/** @type {Element} */ part) => clean(rawText(part, `button, [role=button], ${AROUND}`));
    let box = plainBox(this);
    for (let outer = up(box); outer && !text(box); outer = up(box)) box = outer; // its form may hold nothing but buttons
    const heading = deepAll(box, 'h1, h2, h3, h4, legend, [role=heading]').filter(shown).map(textOf).find(Boolean);
    return {
      id: idOf(this),
      kind: 'checkbox',
      type: 'checkbox',
      label: heading || clean(box.getAttribute('aria-label')) || words,
      help: text(box).slice(0, 8000),
      required: true,
      options: [{id: idOf(this), click: idOf(this), label: words, value: words, checked: false}],
    };
  }
)
