// The postings in the list of a job search, and how many entries of the list LinkedIn hasn't filled yet.
() => {
  /** @type {Map<string, any>} */
  const cards = new Map();
  const lists = new Set();
  const entries = 'li, [role=listitem], [role=button]';
  for (const named of deepAll(liMain(), 'a[href*="/jobs/view/"], a[href*="currentJobId="], [role=button]')) {
    const number = liPosting(named);
    const entry = number ? liJobCard(named) : null;
    if (!entry || cards.has(number)) continue;
    const all = liFull(entry);
    // "Dismiss Backend Engineer job" tells which of the lines is the title.
    const dismiss = deepAll(entry, 'button, [role=button]')
      .map(button => button.getAttribute('aria-label'))
      .find(label => liBegins(label, liPhrases.dismiss));
    const first = named === entry ? all[0] : liFull(named)[0] || named.getAttribute('aria-label');
    const title = all.find(line => liHolds(dismiss, [line])) || (dismiss ? '' : first) || '';
    const lines = all.slice(all.indexOf(title) + 1).filter(line => line !== title && !line.startsWith(`${title} `));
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
    for (const entry of list.children) if (entry.matches(entries) && !clean(entry.textContent)) ++empty;
  // Before the first one is filled, only the entries' numbers tell that the list is one of postings.
  if (!lists.size) empty = deepAll(liMain(), entries).filter(entry => liPosting(entry) && !clean(entry.textContent)).length;
  return {Cards: [...cards.values()], NotLoaded: empty};
};
