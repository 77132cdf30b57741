// Chooses a country in front of a phone field. Returns whether the list contains it.
(
  /**
   * @this {HTMLElement}
   * @param {string} country
   */
  function (country) {
    const picker = this.closest('.iti');
    if (!picker) return false;
    const button = /** @type {HTMLElement | null} */ (picker.querySelector('.iti__selected-country, .iti__selected-flag'));
    button?.click();
    for (const place of [picker, ...document.querySelectorAll('.iti--container')])
      for (const entry of place.querySelectorAll('.iti__country')) {
        const offers = entry.getAttribute('data-iso2') || entry.getAttribute('data-country-code') || '';
        if (offers.toLowerCase() !== country) continue;
        /** @type {HTMLElement} */ (entry).click();
        return true;
      }
    button?.click();
    return false;
  }
)
