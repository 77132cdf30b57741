// Picks the option with these words, or the one that stands for no choice.
(
  /**
   * @this {HTMLSelectElement}
   * @param {string} label
   */
  function (label) {
    const index = [...this.options].findIndex(option => (label ? clean(option.textContent) === label : option.value === ''));
    if (index < 0) return false;
    this.selectedIndex = index;
    this.dispatchEvent(new Event('input', {bubbles: true}));
    this.dispatchEvent(new Event('change', {bubbles: true}));
    return true;
  }
)
