(
  /** @this {HTMLElement} */
  function () {
    return /** @type {any} */ (this.getRootNode()).activeElement === this;
  }
)
