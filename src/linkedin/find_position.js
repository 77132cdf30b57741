// The number of the one position with this title at this company, on the member's page of all positions; else empty.
(/** @type {string} */ company, /** @type {string} */ title) => {
  /** @type {Set<string>} */
  const found = new Set();
  for (const link of deepAll(liMain(), 'a[href*="/details/experience/edit/forms/"]')) {
    const number = /\/edit\/forms\/(\d+)/.exec(/** @type {any} */ (link).pathname)?.[1];
    const entry = nearest(link, 'li, [role=listitem]');
    if (!number || !entry) continue;
    // Several positions at one company stand in a list below its name.
    const outer = nearest(up(entry), 'li, [role=listitem]');
    const of = (/** @type {string} */ line) => line.split(' · ')[0];
    const lines = liFull(entry);
    const places = [...lines, ...(outer ? liFull(outer).slice(0, 3) : [])];
    if ((!title || lines.some(line => liSame(of(line), title))) && places.some(line => liSame(of(line), company)))
      found.add(number);
  }
  return found.size === 1 ? [...found][0] : '';
};
