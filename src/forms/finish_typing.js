// What a field hears when somebody has typed into it, and then goes on to the next. Answers what it shows then.
(
  /**
   * @this {HTMLElement}
   * @param {string} id
   * @param {string} kind
   * @param {boolean} leave
   */
  function (id, kind, leave) {
    this.dispatchEvent(new KeyboardEvent('keyup', {bubbles: true})); // many a calendar hears nothing else
    this.dispatchEvent(new Event('change', {bubbles: true}));
    if (leave) this.blur();
    return shownIn(byId(id), kind);
  }
)
