// The companies that a search found.
() =>
  liEntries('/company/')
    .map(({entry, link, slug}) => {
      const Name = liFull(link)[0] || '';
      const rest = liFull(entry).filter(line => line !== Name);
      return {Name, Slug: slug, Detail: rest[0] || ''};
    })
    .filter(company => company.Name);
