// Sets a field's value where typing failed, past whatever watches the element's own property.
(
  /**
   * @this {HTMLInputElement | HTMLTextAreaElement}
   * @param {string} value
   */
  function (value) {
    const kind = this.localName === 'textarea' ? HTMLTextAreaElement : HTMLInputElement;
    Object.getOwnPropertyDescriptor(kind.prototype, 'value')?.set?.call(this, value);
    this.dispatchEvent(new Event('input', {bubbles: true}));
    this.dispatchEvent(new Event('change', {bubbles: true}));
  }
)
