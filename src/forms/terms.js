/**
 * What the pages of this site say that a consent links to: he agrees to that, too. Long ones are told by their address.
 * @param {string} id of the control
 */
async id => {
  const control = byId(id);
  let box = control;
  for (let outer = control && up(control); outer && deepAll(outer, FIELDS).filter(usable).length < 2; outer = up(outer)) {
    box = outer;
    if (outer.matches('label, form, main, body')) break;
  }
  const links = box ? deepAll(box, 'a[href]') : [];
  const texts = [];
  for (const link of links.slice(0, 3)) {
    const {href, origin, pathname} = /** @type {HTMLAnchorElement} */ (link);
    if (origin !== location.origin || pathname === location.pathname || !shown(link)) continue;
    try {
      const answer = await fetch(href, {signal: AbortSignal.timeout(4000)});
      if (!answer.ok || !/html|plain/.test(answer.headers.get('content-type') || '')) throw new Error(href);
      const page = new DOMParser().parseFromString(await answer.text(), 'text/html');
      for (const part of page.querySelectorAll('nav, header, footer')) part.remove();
      const text = clean(rawText(page.body));
      texts.push(text.length < 5000 ? text : href);
    } catch {
      texts.push(href);
    }
  }
  return texts.join(' ');
}
