/**
 * Of the sentences that say that a posting has closed, keeps those that are about this posting. A page may also list
 * others.
 * @param {string[]} sentences
 * @param {string} title of the job
 * @param {boolean} applied whether he has just applied for it: then its entry needs no way to do so, nor does it have to stand there
 */
(sentences, title, applied) => {
  const HEADINGS = 'h1, h2, h3, h4, h5, h6, [role=heading]', LINKS = 'a[href], button, input[type=submit]';
  /** The smallest elements that say it. @param {string} words @param {Element} [box] @returns {Element[]} */
  const saying = (words, box = document.body) => {
    const parts = childrenOf(insideOf(box) || box).filter(part => rendered(part) && textOf(part).toLowerCase().includes(words));
    return parts.length ? parts.flatMap(part => saying(words, part)) : [box];
  };
  const headings = deepAll(document, HEADINGS).filter(shown);
  const levelOf = (/** @type {Element} */ heading) => Number(heading.getAttribute('aria-level') || heading.localName.slice(1)) || 2;
  /** The headings that an element stands under, the nearest first. @param {Element} element */
  const over = element => {
    const all = headings.filter(heading => heading === element || around(heading, element) || precedes(heading, element)).reverse();
    return all.filter((heading, i) => all.slice(0, i).every(lower => levelOf(lower) > levelOf(heading)));
  };
  const leadsOn = (/** @type {(link: Element) => boolean} */ isOurs) =>
    applied || deepAll(document, 'input[type=file]').length > 0 || deepAll(document, LINKS).some(link => shown(link) && isOurs(link));
  /** Whether what is said there belongs to another entry of the list in which this one can be applied for. @param {Element} name @param {Element} said */
  const isOfAnother = (name, said) => {
    let ours = name, theirs = said;
    for (let at = up(name); at && !around(at, said); at = up(at)) ours = at;
    for (let at = up(said); at && !around(at, name); at = up(at)) theirs = at;
    if (around(ours, said) || around(theirs, name)) return false;
    const [own] = over(name), level = own ? levelOf(own) : 0;
    const hasHeading = (/** @type {Element} */ box) => headings.some(heading => levelOf(heading) === level && around(box, heading));
    const isEntry = ours.localName === theirs.localName && ours.matches('li, tr, article, details');
    if (isEntry || (hasHeading(ours) && hasHeading(theirs) && !theirs.matches(HEADINGS))) return leadsOn(link => around(ours, link));
    const above = over(said).filter(heading => heading !== said);
    return !!own && !above.includes(own) && above.some(heading => levelOf(heading) === level) && leadsOn(link => over(link).includes(own));
  };
  const job = clean(title).toLowerCase();
  const names = job && textOf(document.body).toLowerCase().includes(job) ? saying(job).filter(name => !nearest(name, AROUND)) : [];
  /** Whether it stands in one entry of a list, which names something there. @param {Element} said */
  const isInList = said => {
    const entry = nearest(said, 'li, tr, article, details'), list = entry && up(entry);
    const names = entry ? deepAll(entry, `${HEADINGS}, a, b, strong, summary, td`).filter(name => textOf(name) !== '' && !around(name, said)) : [];
    return names.length > 0 && list !== null && childrenOf(list).filter(other => other.localName === entry?.localName).length > 1;
  };
  const exact = names.filter(name => textOf(name).toLowerCase() === job);
  const ours = exact.length ? exact : names;
  return sentences.filter(sentence => {
    const places = saying(clean(sentence).toLowerCase());
    return places.some(said => (ours.length ? !ours.every(name => isOfAnother(name, said)) : !applied || !isInList(said)));
  });
};
