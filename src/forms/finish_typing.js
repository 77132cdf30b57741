// Sends the events that a field gets when somebody has typed into it, and goes on to the next one if `leave` is set.
// Returns the field's text then.
(
  /**
   * @this {HTMLElement}
   * @param {string} id
   * @param {string} kind
   * @param {boolean} leave
   */
  function (id, kind, leave) {
    // Older pages only react to keys. Without them, their calendars would empty the field again.
    if (leave) this.dispatchEvent(new KeyboardEvent('keyup', {bubbles: true, composed: true, key: 'End', code: 'End', keyCode: 35}));
    this.dispatchEvent(new Event('change', {bubbles: true}));
    if (leave) this.blur();
    return shownIn(byId(id), kind);
  }
)
