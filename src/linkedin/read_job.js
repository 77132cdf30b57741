// The posting of this number, as far as the page shows it. Without a title where the page doesn't bear one out.
(/** @type {string} */ number) => {
  const main = liMain();
  const about = deepAll(main, liHeading).find(title => liIs(textOf(title), liWords.aboutJob));
  const posting = {Title: '', Company: '', Location: '', Description: '', ApplyURL: '', EasyApply: false};
  if (!about) return posting;
  let section = up(about);
  while (section && liFull(section).length < 2 && section !== main) section = up(section);
  const text = section ? liLines(section) : [];
  posting.Description = text
    .slice(text.findIndex(line => liIs(line, liWords.aboutJob)) + 1)
    .join('\n')
    .trim();

  // Its head begins with the company; a list of other postings may stand beside it.
  const own = (/** @type {HTMLElement} */ element) => precedes(element, about) && !liJobCard(element);
  const label = (/** @type {Element | undefined} */ element) => clean(element?.getAttribute('aria-label'));
  const box = deepAll(main, '[aria-label]').find(each => liBegins(label(each), liPhrases.company) && own(each));
  const link = deepAll(box || main, 'a[href*="/company/"]').find(each => textOf(each) && own(each));
  // "Backend Engineer | Acme | LinkedIn"
  const told = document.title.replace(/^\(\d+\+?\) /, '').split(' | ').slice(0, -1);
  const page = location.pathname.startsWith('/jobs/view/') && told.length > 1 ? told.slice(0, -1).join(' | ') : '';
  const employer = page ? told[told.length - 1] || '' : '';
  posting.Company = textOf(link) || label(box).replace(/^[^,]*, /, '').replace(/\.$/, '') || employer;
  const company = box || link || deepAll(main, 'div, span, p').find(each => liIs(textOf(each), [employer]) && own(each));
  let head = company || null;
  while (head && head !== main && !liFull(head).some(line => line.includes(' · '))) head = up(head);
  if (!company || !head) return posting;

  const lines = liFull(head);
  const end = lines.findIndex(line => liIs(line, liWords.aboutJob));
  if (end >= 0) lines.length = end;
  const at = lines.findIndex(line => liIs(line.split(' · ')[0], [posting.Company]));
  const headings = [...deepAll(main, 'h1'), ...deepAll(main, 'a').filter(each => liPosting(each) === number)];
  const titles = headings.filter(own).map(textOf).filter(Boolean);
  const beside = [lines[at - 1] || '', lines[at + 1] || ''];
  if (page) {
    // The page's own title tells both.
    const same = liHolds(employer, [posting.Company]) || liHolds(posting.Company, [employer]);
    if (same && [...titles, ...lines].some(line => liIs(line, [page]))) posting.Title = page;
  } else {
    posting.Title = titles.find(title => liIs(title, beside)) || (box && beside[1]) || '';
  }
  if (!posting.Title) return posting;
  // "Acme · Lisbon, Portugal · 2 days ago · 45 applicants"
  const facts = lines.slice(Math.max(at, 0)).filter(line => !liIs(line, [posting.Title, posting.Company]));
  const place = facts.find(line => line.includes(' · ')) || facts[0] || '';
  posting.Location = place.split(' · ').filter(part => part !== posting.Company)[0] || '';

  const address = (/** @type {any} */ control) => (control.href ? new URL(control.href, location.href) : null);
  const flow = (/** @type {HTMLElement} */ control) => /^\/jobs\/view\/(\d+)\/apply/.exec(address(control)?.pathname || '')?.[1];
  const easy = (/** @type {HTMLElement} */ control) => flow(control) === number || liPresses(control, liWords.easyApply);
  const apply = deepAll(main, liPressable).find(
    control =>
      own(control) &&
      precedes(company, control) &&
      liDrawn(control) &&
      (flow(control) || number) === number &&
      (easy(control) || liPresses(control, liWords.apply)),
  );
  posting.EasyApply = !!apply && easy(apply);
  if (posting.EasyApply) return posting;
  const leads = apply && address(apply);
  // through a page of LinkedIn's that leads on
  if (leads) posting.ApplyURL = leads.hostname.endsWith('linkedin.com') ? leads.searchParams.get('url') || '' : leads.href;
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
