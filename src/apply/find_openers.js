/**
 * The buttons and links that offer to apply for the posting that the page shows, the likeliest first: buttons before links,
 * the page's content before what stands around it. In a list of postings each one's belongs to that posting.
 * @param {string} applyText
 * @param {string} avoidText
 */
(applyText, avoidText) => {
  const applies = new RegExp(applyText, 'i'),
    avoids = new RegExp(avoidText, 'i');
  const elsewhere =
    /\b(similar|related|other|more|recommended|latest|recent)\b.*\b(jobs?|roles?|positions?|openings?|opportunit|vacanc)|you (may|might)( also)? (like|be interested)|jobs? (for you|near you|like this)|(outras?|mais|novas) (vagas|oportunidades)|(vagas|oportunidades) (semelhantes|similares|relacionadas|recomendadas)|(otras|m[áa]s) (ofertas|vacantes|empleos)|(ofertas|vacantes|empleos) (similares|relacionad)|([äa]hnliche|weitere|andere) (stellen|jobs)|(autres|offres) (offres|similaires)/i;
  /** @param {Element} element */
  const wordsOf = element =>
    textOf(element) ||
    clean(/** @type {HTMLButtonElement} */ (element).value) ||
    clean(element.getAttribute('aria-label'));
  /** @param {Element} element */
  const hrefOf = element => (element.localName === 'a' ? /** @type {HTMLAnchorElement} */ (element).href : '');
  const offers = deepAll(document, 'a, button, [role=button], input[type=button], input[type=submit]').filter(
    element =>
      shown(element) &&
      !(/** @type {HTMLButtonElement} */ (element).disabled) &&
      applies.test(wordsOf(element)) &&
      !avoids.test(wordsOf(element)) &&
      !avoids.test(element.getAttribute('href') || ''),
  );
  const headings = deepAll(document, 'h1, h2, h3, h4, h5, h6, [role=heading]').filter(shown);

  /** The headings that an element stands under, the last of each section around it. @param {Element} element */
  const over = element => {
    const last = new Map();
    for (const heading of headings)
      if (
        heading.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING &&
        around(up(heading) || document.body, element)
      )
        last.set(up(heading), textOf(heading));
    return [...last.values()];
  };
  /** The entry of a list in which several postings each have their own button. @param {Element} element */
  const entryOf = element => {
    for (let at = /** @type {Element | null} */ (element); at && at !== document.body; at = up(at)) {
      const parent = up(at),
        kind = `${at.localName} ${at.classList[0] || ''}`;
      const alike = [...(parent?.children || [])].filter(
        other =>
          other !== at &&
          `${other.localName} ${other.classList[0] || ''}` === kind &&
          offers.some(offer => around(other, offer) && hrefOf(offer) !== hrefOf(element)),
      );
      if (!alike.length || textOf(at) === wordsOf(element)) continue;
      const names = deepAll(at, 'h1, h2, h3, h4, h5, h6, [role=heading], a, b, strong').filter(
        part => !offers.includes(part),
      );
      return {title: names.map(textOf).find(Boolean) || '', text: textOf(at).slice(0, 400)};
    }
    return {title: '', text: ''};
  };

  return offers
    .map(element => {
      const link = element.localName === 'a';
      const rank = (link ? 1 : 0) + (nearest(element, 'main, article, [role=main]') ? 0 : 2);
      return {element, rank, link};
    })
    .filter(({element}) => !over(element).some(text => elsewhere.test(text)))
    .sort((a, b) => a.rank - b.rank)
    .slice(0, 20)
    .map(({element}) => ({
      id: idOf(element),
      text: wordsOf(element).slice(0, 80),
      href: hrefOf(element),
      entry: entryOf(element),
    }));
};
