(
  /**
   * A control's words, or null if it is, holds or stands in one that sends the application.
   * @this {HTMLElement}
   * @param {string[]} finalSelectors
   */
  function (finalSelectors) {
    const text = (this.innerText || this.textContent || /** @type {HTMLInputElement} */ (this).value || '').trim();
    const final = finalSelectors.some(selector =>
      deepAll(document, selector).some(control => around(control, this) || around(this, control)),
    );
    return final ? null : text;
  }
)
