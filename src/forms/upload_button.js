// For a visible file field: the button beside it that uploads the file. Null if the file is sent with the form.
(
  /** @this {HTMLInputElement} */
  function () {
    if (!seen(this)) return null; // a hidden file field is opened by a button, which uploads nothing
    const opens = /\b(browse|choose|select|escolher|selecionar|examinar|seleccionar|durchsuchen|ausw[äa]hlen|parcourir)\b/i;
    const isOther = (/** @type {Element} */ field) =>
      field !== this && !field.matches('[type=submit], [type=button], [type=image]') && usable(field) && !field.matches('[data-ql-kind]');
    for (let box = up(this), level = 0; box && level < 5; box = up(box), ++level) {
      if (deepAll(box, FIELDS).some(isOther)) return null;
      const button = deepAll(box, 'button, input[type=submit], input[type=button], [role=button]').find(one => {
        const words = textOf(one) || /** @type {HTMLInputElement} */ (one).value || '';
        return seen(one) && words.length < 30 && UPLOADS.test(words) && !opens.test(words);
      });
      if (button) return button;
    }
    return null;
  }
)
