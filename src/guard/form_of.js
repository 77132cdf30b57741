// The form to which a control belongs, with an element id.
(
  /** @this {HTMLElement} */
  function () {
    const form = /** @type {any} */ (this).form || nearest(this, 'form');
    if (form) idOf(form);
    return form;
  }
)
