// The address of the edit form of one position, on the member's page of all positions: of the one with this number, or with
// this title at this company. Empty when none or several fit.
(/** @type {string} */ id, /** @type {string} */ company, /** @type {string} */ title) => {
  /** @type {Map<string, string>} */
  const found = new Map();
  for (const link of deepAll(liMain(), 'a[href*="/edit/forms/"]')) {
    const path = String(/** @type {any} */ (link).pathname);
    const number = /\/(?:details\/experience\/edit\/forms|edit\/forms\/position)\/(\d+)/.exec(path)?.[1];
    const entry = nearest(link, 'li, [role=listitem]');
    if (!number || !entry) continue;
    if (id) {
      if (number === id) found.set(number, path);
      continue;
    }
    // Several positions at one company stand in a list below its name.
    const outer = nearest(up(entry), 'li, [role=listitem]');
    const of = (/** @type {string} */ line) => line.split(' · ')[0];
    const lines = liFull(entry);
    const places = [...lines, ...(outer ? liFull(outer).slice(0, 3) : [])];
    if ((!title || lines.some(line => liSame(of(line), title))) && places.some(line => liSame(of(line), company)))
      found.set(number, path);
  }
  return found.size === 1 ? [...found.values()][0] : '';
};
