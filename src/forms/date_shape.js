// How a day is written in a country, or where the page's language is spoken: "DD-MM-YYYY", or "MM-YYYY" for a month.
// Empty when neither tells it. English alone doesn't, because many pages only pretend to be English, and half of its
// speakers write the month first.
(
  /** @this {HTMLElement} @param {string} country @param {boolean} month */
  function (country, month) {
    const page = this.ownerDocument.documentElement.lang;
    const place = country ? `und-${country}` : /^(en(-us)?)?$/i.test(page) ? '' : page;
    /** @type {Record<string, string>} */
    const names = {day: 'DD', month: 'MM', year: 'YYYY'};
    try {
      const {language, region} = new Intl.Locale(place).maximize();
      const parts = new Intl.DateTimeFormat(`${language}-${region}-u-ca-gregory-nu-latn`, {
        day: month ? undefined : '2-digit',
        month: '2-digit',
        year: 'numeric',
      }).formatToParts();
      const sign = parts.map(part => part.type === 'literal' && part.value.match(/[/.-]/)?.[0]).find(Boolean) || '/';
      return parts.map(part => names[part.type]).filter(Boolean).join(sign);
    } catch {
      return ''; // an unknown place
    }
  }
)
