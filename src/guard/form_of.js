// The form that this control belongs to, with an element id.
(
  /** @this {HTMLElement} */
  function () {
    const form = /** @type {any} */ (this).form || nearest(this, 'form');
    if (form) idOf(form);
    return form;
  }
)
