// Puts the focus into a field. Answers what it shows, or null when it takes no focus.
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
