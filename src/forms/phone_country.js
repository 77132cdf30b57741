// The country that the list in front of a phone field shows, and the dialling codes that it contains.
(
  /** @this {HTMLElement} */
  function () {
    const picker = this.closest('.iti');
    /** @type {Record<string, string>} */
    const dial = {};
    if (!picker) return {picker: false, selected: '', dial};
    const flag = picker.querySelector('.iti__selected-country .iti__flag, .iti__selected-flag .iti__flag');
    const selected = /(?:^|\s)iti__([a-z]{2})(?:\s|$)/.exec(flag?.getAttribute('class') || '')?.[1] || '';
    const list = picker.querySelector('.iti__country-list') || document.querySelector('.iti--container .iti__country-list');
    for (const entry of list ? list.querySelectorAll('.iti__country') : []) {
      const country = (entry.getAttribute('data-iso2') || entry.getAttribute('data-country-code') || '').toLowerCase();
      const shows = entry.querySelector('.iti__dial-code')?.textContent || entry.getAttribute('data-dial-code') || '';
      const code = shows.replace(/\D/g, '');
      if (country && code && !(country in dial)) dial[country] = code;
    }
    return {picker: true, selected, dial};
  }
)
