// Puts the focus into a field. Returns the field's text, or null if it takes no focus.
(
  /**
   * @this {HTMLElement}
   * @param {string} id of the control that the field belongs to
   * @param {string} kind
   */
  function (id, kind) {
    this.scrollIntoView({block: 'nearest', inline: 'nearest', behavior: 'instant'});
    this.focus({preventScroll: true});
    const focused = /** @type {any} */ (this.getRootNode()).activeElement === this;
    return focused ? shownIn(byId(id), kind) : null;
  }
)
