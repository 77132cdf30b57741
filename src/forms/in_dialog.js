// Whether the form stands in a dialog, so that the key that closes a list could close the form too.
(
  /** @this {HTMLElement} */
  function () {
    for (let at = /** @type {HTMLElement | null} */ (this); at; at = up(at))
      if (at.matches(DIALOG) || styleOf(at).position === 'fixed')
        return true;
    return false;
  }
)
