// For phone fields whose country is searched for in a list: chooses the number's country and returns what is left to
// type. The list needs 300 ms to follow the search.
(
  /**
   * @this {HTMLElement}
   * @param {string} value
   * @param {string} home the candidate's country
   */
  async function (value, home) {
    const wait = (/** @type {number} */ time) => new Promise(done => setTimeout(done, time));
    const not = {handled: false, value: ''};
    const list = this.closest('.PhoneInput')?.querySelector('[data-component-name="Dropdown"]');
    if (!list) return not;
    let number = value.trim().replace(/^00/, '+');
    // Brazilian profiles often hold the whole number without its plus.
    if (home === 'br' && /^55\d{10,11}$/.test(number.replace(/\D/g, ''))) number = '+' + number.replace(/\D/g, '');
    const international = number.startsWith('+'), digits = number.replace(/\D/g, '');
    if (!international && home !== 'br') return not;
    const trigger = /** @type {HTMLElement | null} */ (list.querySelector('[role="combobox"], .react-dropdown-select'));
    if (!trigger) return not;
    trigger.click();
    await wait(120);
    const box = /** @type {HTMLInputElement | null} */ (
      document.querySelector('[data-component-name="DropdownOptionsSearch"] input')
    );
    const close = () => {
      trigger.click();
      return not;
    };
    if (!box) return close();

    const offers = async (/** @type {string} */ words) => {
      Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(box, words);
      box.dispatchEvent(new Event('input', {bubbles: true}));
      await wait(400);
      return [...document.querySelectorAll('[data-component-name="DropdownOption"][data-option-value]')].map(option => ({
        option: /** @type {HTMLElement} */ (option),
        country: (option.getAttribute('data-option-value') || '').toLowerCase(),
        dial: /\+([\d\s()-]+)\)?\s*$/.exec(option.getAttribute('aria-label') || option.textContent || '')?.[1]?.replace(/\D/g, '') || '',
      }));
    };
    const fitting = [];
    for (const words of international ? [1, 2, 3].map(length => '+' + digits.slice(0, length)) : ['+55'])
      for (const offer of await offers(words))
        if (offer.dial && (international ? digits.startsWith(offer.dial) : offer.country === 'br')) fitting.push(offer);
    fitting.sort(
      (a, b) =>
        b.dial.length - a.dial.length ||
        Number(b.country === home) - Number(a.country === home) ||
        a.country.localeCompare(b.country)
    );
    const best = fitting[0];
    if (!best) return close();
    const found = (await offers('+' + best.dial)).find(offer => offer.country === best.country);
    if (!found) return close();
    // The option of the country that is chosen already is disabled.
    const chosen = found.option.matches(':disabled,[disabled],[aria-disabled="true"]');
    (chosen ? trigger : found.option).click();
    await wait(120);
    return {handled: true, value: international ? digits.slice(best.dial.length) : digits};
  }
)
