/**
 * The text behind the links of a consent, on pages of this site or in a dialog, because he agrees to that too. Only the
 * address of long texts is returned.
 * @param {string} id of the control
 * @param {boolean} opens whether a click on it only shows the terms
 */
async (id, opens) => {
  const control = /** @type {HTMLElement | null} */ (byId(id));
  if (control && opens) {
    control.click();
    for (let looks = 0; looks < 20 && !openTerms(); ++looks) await new Promise(done => setTimeout(done, 100));
    const box = /** @type {any} */ (openTerms()?.box);
    if (!box) return '';
    const text = clean(rawText(box, 'button, [role=button]'));
    const leaves = deepAll(box, 'button, [role=button], a').filter(seen).find(way => CLOSES.test(wordsOn(way)) || GIVES_UP.test(wordsOn(way)));
    if (leaves) leaves.click();
    else if (box.close) box.close();
    else document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', {key: 'Escape', bubbles: true}));
    return text;
  }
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
