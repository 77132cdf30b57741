// The person whom a posting names as its hiring team.
() => {
  const title = deepAll(liMain(), liHeading).find(each => liIs(textOf(each), liWords.hiringTeam));
  let box = title ? up(title) : null;
  const people = () => (box ? deepAll(box, 'a[href*="/in/"]').filter(link => liSlug(link, '/in/') && liPerson(link)) : []);
  while (box && box !== liMain() && !people().length) box = up(box);
  const link = people()[0];
  if (!box || box === liMain() || !link) return {Name: '', Headline: '', ProfileURL: ''};
  const name = liPerson(link);
  return {Name: name, Headline: liRest(liSeen(box), name)[0] || '', ProfileURL: liAddress(liSlug(link, '/in/'))};
};
