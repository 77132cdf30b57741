// What the page says against the answer in a field; empty when it has nothing against it.
(
  /** @this {HTMLInputElement} */
  function () {
    if (this.getAttribute('aria-invalid') !== 'true') return '';
    const names = `${this.getAttribute('aria-errormessage') || ''} ${this.getAttribute('aria-describedby') || ''}`;
    const said = names.split(/\s+/).map(name => (name ? named(this, name) : null));
    return clean(said.filter(shown).map(textOf).join(' ')).slice(0, 200) || this.validationMessage || '…';
  }
)
