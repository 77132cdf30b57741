// Whether a key that closes a list could also close the form, because that stands in a dialog.
(
  /** @this {HTMLElement} */
  function () {
    for (let at = /** @type {HTMLElement | null} */ (this); at; at = up(at))
      if (at.matches(DIALOG) || styleOf(at).position === 'fixed')
        return true;
    return false;
  }
)
