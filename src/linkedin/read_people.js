// The people that a search found. Strangers without a name and an address aren't among them.
() => {
  const entries = liEntries('/in/');
  const people = entries.map(({entry, link, slug}) => {
    const Name = liPerson(link);
    const lines = liSeen(entry);
    const at = lines.findIndex(line => line.startsWith(Name));
    const rest = liRest(lines, Name);
    const common = rest.find(line => liHolds(line, liPhrases.mutual));
    const others = rest.slice(2).filter(line => line !== common);
    return {
      Name,
      ProfileURL: liAddress(slug),
      Headline: rest[0] || '',
      Location: rest[1] || '',
      Degree: liDegree(lines.slice(0, at + 3).join('\n')),
      Mutual: common || '',
      Snippet: others.join(' · '),
    };
  });
  return {
    People: people.filter(person => person.Name),
    Links: deepAll(liMain(), 'a[href*="/in/"]').length,
    Results: entries.length,
    Limited: liFull(liMain()).some(line => liHolds(line, liPhrases.searchLimit)),
  };
};
