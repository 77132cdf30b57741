// The page's error message for a field; empty if there is none.
(
  /** @this {HTMLInputElement} */
  function () {
    // Old pages write it in red beside the field and mark nothing.
    const isRed = (/** @type {Element} */ part) => {
      const [red = 0, green = 0, blue = 0] = (styleOf(part).color.match(/\d+/g) || []).map(Number);
      return red > 140 && red > 1.8 * green && red > 1.8 * blue;
    };
    const writtenBeside = () => {
      for (let box = up(this), level = 0; box && level < 3 && deepAll(box, FIELDS).filter(usable).length < 2; box = up(box), ++level) {
        const said = deepAll(box, 'span, div, p, small, font, em, strong, li').find(
          part => [...part.children].every(sign => textOf(sign) === '') && /\p{L}{3}/u.test(textOf(part)) && shown(part) && isRed(part),
        );
        if (said) return textOf(said).slice(0, 200);
      }
      return '';
    };
    if (this.getAttribute('aria-invalid') !== 'true') return writtenBeside();
    const names = `${this.getAttribute('aria-errormessage') || ''} ${this.getAttribute('aria-describedby') || ''}`;
    const said = names.split(/\s+/).map(name => (name ? named(this, name) : null));
    return clean(said.filter(shown).map(textOf).join(' ')).slice(0, 200) || this.validationMessage || '…';
  }
)
