// The question that a button asks by which one agrees, as answers::Control reads it: its words, and all that stands with it in
// the box that asks nothing else. Null for any other button.
(
  /** @this {HTMLElement} */
  function () {
    const words = wordsOn(this);
    if (!AGREES.test(words)) return null;
    const box = plainBox(this);
    const heading = deepAll(box, 'h1, h2, h3, h4, legend, [role=heading]').filter(shown).map(textOf).find(Boolean);
    return {
      id: idOf(this),
      kind: 'checkbox',
      type: 'checkbox',
      label: heading || clean(box.getAttribute('aria-label')) || words,
      help: clean(rawText(box, 'button, [role=button]')).slice(0, 8000),
      required: true,
      options: [{id: idOf(this), click: idOf(this), label: words, value: words, checked: false}],
    };
  }
)
