// The sections of the member's own profile, without what isn't about him. Those that have a page of their own are named.
() => {
  const main = liMain();
  for (const button of deepAll(main, 'button, [role=button]'))
    // long texts are cut until somebody asks for them
    if (/^…?\s*(see more|more|ver mais|mais)$/i.test(clean(button.textContent)) && /^…/.test(clean(button.textContent)))
      button.click();
  const sections = [];
  const titles = deepAll(main, 'h1, h2');
  for (const title of titles) {
    let box = title;
    // As far up as no other section begins.
    for (
      let at = up(box);
      at && at !== main && titles.filter(each => around(/** @type {Element} */ (at), each)).length === 1;
      at = up(at)
    )
      box = at;
    const heading = liFull(title)[0] || '';
    const kind =
      ['experience', 'education', 'skills', 'languages', 'projects', 'strangers'].find(each =>
        liIs(heading, liWords[each]),
      ) || (liHolds(heading, liPhrases.strangers) ? 'strangers' : '');
    const text = liLines(box)
      .filter(line => !liBegins(line, liPhrases.showAll))
      .join('\n')
      .replace(/\n{3,}/g, '\n\n')
      .trim();
    if (kind !== 'strangers' && text) sections.push({Kind: kind, Text: text});
  }
  return sections;
};
