// The posting of this number, as far as the page shows it.
(/** @type {string} */ number) => {
  const about = deepAll(liMain(), liHeading).find(title => liIs(textOf(title), liWords.aboutJob));
  const posting = {Title: '', Company: '', Location: '', Description: '', ApplyURL: '', EasyApply: false};
  if (!about) return posting;
  let section = up(about);
  while (section && liFull(section).length < 2 && section !== liMain()) section = up(section);
  const lines = section ? liLines(section) : [];
  posting.Description = lines
    .slice(lines.findIndex(line => liIs(line, liWords.aboutJob)) + 1)
    .join('\n')
    .trim();

  // Its head stands around the title; a list of other postings may stand beside it.
  const own = (/** @type {HTMLElement} */ title) =>
    !nearest(title, 'li, [role=listitem]') && title.compareDocumentPosition(about) & 4;
  const links = deepAll(liMain(), `a[href*="/jobs/view/${number}"]`).filter(own);
  const titles = deepAll(liMain(), 'h1').concat(links, deepAll(liMain(), liHeading)).filter(own);
  let head = titles.find(title => textOf(title)) || null;
  posting.Title = textOf(head);
  const company = () => (head ? deepAll(head, 'a[href*="/company/"]').find(link => textOf(link)) : null);
  while (head && head !== liMain() && !company()) head = up(head);
  posting.Company = textOf(company());
  if (!head) return posting;
  // "Acme · Lisbon, Portugal · 2 days ago · 45 applicants"
  const facts = liFull(head).filter(line => line !== posting.Title && line !== posting.Company);
  const place = facts.find(line => line.includes(' · ')) || facts[0] || '';
  posting.Location = place.split(' · ').filter(part => part !== posting.Company)[0] || '';

  const buttons = deepAll(head, liPressable).filter(liDrawn);
  posting.EasyApply = buttons.some(button => liPresses(button, liWords.easyApply));
  if (posting.EasyApply) return posting;
  const apply = /** @type {any} */ (buttons.find(button => liPresses(button, liWords.apply)));
  if (apply?.href) {
    // through a page of LinkedIn's that leads on
    const address = new URL(apply.href);
    posting.ApplyURL = address.hostname.endsWith('linkedin.com') ? address.searchParams.get('url') || '' : address.href;
  }
  if (!posting.ApplyURL)
    for (const text of liData()) {
      if (!text.includes('companyApplyUrl')) continue;
      try {
        liObjects(JSON.parse(text), each => {
          if (!new RegExp(`:${number}\\b`).test(each.entityUrn || each.dashEntityUrn || '')) return;
          liObjects(each, inner => (posting.ApplyURL ||= String(inner.companyApplyUrl || '')));
        });
      } catch {
        // not all of it is data
      }
    }
  return posting;
};
