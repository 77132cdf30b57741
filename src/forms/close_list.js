// Leaves an open list as a person does who clicks beside it, within the form: a click anywhere else could close the dialog
// that the form stands in.
(
  /** @this {HTMLElement} */
  function () {
    const active = /** @type {HTMLElement | null} */ (this.ownerDocument.activeElement);
    active?.blur();
    const beside = nearest(this, 'form, [role=form], [role=dialog], dialog, main') || this.ownerDocument.body;
    for (const type of ['pointerdown', 'mousedown', 'pointerup', 'mouseup'])
      beside.dispatchEvent(new MouseEvent(type, {bubbles: true, composed: true}));
    // Some only hear of the whole click. On a dialog itself it would be one beside its form.
    if (!beside.matches('[role=dialog], dialog')) beside.dispatchEvent(new MouseEvent('click', {bubbles: true, composed: true}));
  }
)
