/**
 * The buttons and links that offer to apply, the likeliest first: buttons before links, the page's content before what
 * stands around it.
 * @param {string} applyText
 * @param {string} avoidText
 */
(applyText, avoidText) => {
  const applies = new RegExp(applyText, 'i'), avoids = new RegExp(avoidText, 'i');
  return deepAll(document, 'a, button, [role=button], input[type=button], input[type=submit]')
    .filter(element => shown(element) && !(/** @type {HTMLButtonElement} */ (element).disabled))
    .map(element => {
      const text = textOf(element) || clean(/** @type {HTMLButtonElement} */ (element).value) || clean(element.getAttribute('aria-label'));
      const link = element.localName === 'a';
      const rank = (link ? 1 : 0) + (nearest(element, 'main, article, [role=main]') ? 0 : 2);
      return {element, text, link, rank};
    })
    .filter(({element, text}) => applies.test(text) && !avoids.test(text) && !avoids.test(element.getAttribute('href') || ''))
    .sort((a, b) => a.rank - b.rank)
    .slice(0, 5)
    .map(({element, text, link}) => ({
      id: idOf(element),
      text: text.slice(0, 80),
      href: link ? /** @type {HTMLAnchorElement} */ (element).href : '',
    }));
}
