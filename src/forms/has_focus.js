// Whether typed text would go to this element or to a part of it.
(
  /** @this {HTMLElement} */
  function () {
    const active = /** @type {any} */ (this.getRootNode()).activeElement;
    return active !== null && this.contains(active);
  }
)
