// The postings in the list of a job search, and how many entries of the list LinkedIn hasn't filled yet.
() => {
  /** @type {Map<string, any>} */
  const cards = new Map();
  const numberOf = (/** @type {any} */ link) =>
    /^\/jobs\/view\/(?:[^/]*-)?(\d+)/.exec(link.pathname)?.[1] || new URL(link.href).searchParams.get('currentJobId') || '';
  const lists = new Set();
  for (const link of deepAll(liMain(), 'a[href*="/jobs/view/"], a[href*="currentJobId="]')) {
    const number = numberOf(link);
    let entry = null;
    for (let at = up(link); at && at !== liMain(); at = up(at)) if (at.matches('li, [role=listitem]')) entry = at;
    if (!number || !entry || cards.has(number)) continue;
    const title = liFull(link)[0] || link.getAttribute('aria-label') || '';
    const lines = liFull(entry).filter(line => line !== title && !line.startsWith(`${title} `));
    const place = lines[1] || '';
    const mode =
      ['remote', 'hybrid', 'onsite'].find(each => liHolds(/\(([^()]*)\)\s*$/.exec(place)?.[1] || '', liPhrases[each])) || '';
    const time = deepAll(entry, 'time')[0];
    const day = time?.getAttribute('datetime') || '';
    if (!title || !lines[0]) continue;
    lists.add(entry.parentElement);
    cards.set(number, {
      JobID: number,
      Title: title,
      Company: lines[0],
      Location: mode ? place.replace(/\s*\([^()]*\)\s*$/, '') : place,
      WorkMode: mode,
      EasyApply: lines.some(line => liIs(line, liWords.easyApply)),
      Posted: textOf(time) || lines.slice(2).find(line => /\d/.test(line) && /\b(ago|há)\b/.test(line)) || '',
      PostedAt: /^\d{4}-\d\d-\d\d$/.test(day) ? `${day}T00:00:00Z` : undefined,
    });
  }
  let empty = 0;
  for (const list of lists)
    for (const entry of list.children) if (entry.matches('li, [role=listitem]') && !clean(entry.textContent)) ++empty;
  // Before the first one is filled, only the entries' numbers tell that the list is one of postings.
  if (!lists.size) empty = deepAll(liMain(), '[data-occludable-job-id]').length;
  return {Cards: [...cards.values()], NotLoaded: empty};
};
