// What a field hears when somebody has typed into it, and then goes on to the next. Answers what it shows then.
(
  /**
   * @this {HTMLElement}
   * @param {string} id
   * @param {string} kind
   * @param {boolean} leave
   */
  function (id, kind, leave) {
    // Older pages listen to nothing but the keys: their calendars would empty the field again.
    if (leave) this.dispatchEvent(new KeyboardEvent('keyup', {bubbles: true, composed: true, key: 'End', code: 'End', keyCode: 35}));
    this.dispatchEvent(new Event('change', {bubbles: true}));
    if (leave) this.blur();
    return shownIn(byId(id), kind);
  }
)
