/**
 * Where the form of a posting is: here already, or at an address; neither when the page doesn't say, or says that the
 * posting has expired, whatever its data still lead to.
 * @param {string} word the first part of the form's path
 * @param {string[]} hosts of the site
 */
(word, hosts) => {
  const path = `/${word}/`;
  if (location.pathname.includes(path)) return {here: true, url: ''};
  if (deepAll(document, 'button.job-button:disabled').some(shown)) return {here: false, url: ''};
  /** @param {string} selector */
  const links = selector => deepAll(document, selector).map(link => /** @type {HTMLAnchorElement} */ (link).href || '');
  /** @param {string[]} addresses @param {string} part */
  const having = (addresses, part) => addresses.find(address => address.includes(part));

  const fromData = () => {
    const data = /** @type {any} */ (window).ONECLICKDATA;
    if (!data || !data.url || !data.cident || !data.puuid) return '';
    return [data.cident, data.puuid, data.cident].reduce((url, part) => url.replace('%s', () => part), String(data.url));
  };
  const fromPublication = () => {
    if (!first('.js-oneclick')) return '';
    for (const address of links('a[href*="/publication/"]')) {
      const found = /\/company\/([^/?#]+)\/publication\/([0-9a-f-]{36})/i.exec(address);
      if (found) return `${location.origin}${path}company/${found[1]}/publication/${found[2]}?dcr_ci=${found[1]}`;
    }
    return '';
  };
  const fromFrame = () =>
    deepAll(document, 'iframe')
      .map(frame => /** @type {HTMLIFrameElement} */ (frame).src)
      .find(source => hosts.some(host => source.includes(`${host}/`)));

  const url =
    having(links('a.js-oneclick[href]'), path) ||
    fromData() ||
    fromPublication() ||
    fromFrame() ||
    having(links('a[href]'), `${hosts[0]}${path}`) ||
    '';
  return {here: false, url};
};
