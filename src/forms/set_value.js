// Sets a field's value when typing has failed. It uses the browser's own setter, because libraries may have replaced
// the element's.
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
