// The question behind a button whose words agree to something, in the form of answers::Control: the words, and the text
// that stands with the button in a box without other questions. Null for all other buttons.
(
  /** @this {HTMLElement} @param {{charges: string, pays: string, binds: string, agrees: string}} said patterns */
  function (said) {
    const words = wordsOn(this);
    // "Aceptar" is also the Spanish "OK". If the page says nothing of a consent, the button only confirms the answers.
    const onlyConfirms = () => {
      const consent = new RegExp(
        `${said.charges}|${said.pays}|${said.binds}|${said.agrees}|condiciones|privacidad|protecci[oó]n|tratamiento|pol[ií]tica|legal|declar|certific`,
        'i',
      );
      const text = () => rawText(document.body, 'button, [role=button], [type=submit], nav, footer');
      return /^\W*aceptar\W*$/i.test(words) && deepAll(document, '[data-ql-of]').some(shown) && !consent.test(text());
    };
    if (!agrees(words) || onlyConfirms()) return null;
    const text = (/** @type {Element} */ part) => clean(rawText(part, `button, [role=button], ${AROUND}`));
    let box = plainBox(this);
    // the form may contain nothing but buttons
    for (let outer = up(box); outer && !text(box); outer = up(box)) box = outer;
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
