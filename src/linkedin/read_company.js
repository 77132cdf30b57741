// The company of this page: its name, and its number as far as the page tells it without doubt.
(/** @type {string} */ slug) => {
  /** @type {Set<string>} */
  const numbers = new Set();
  // The link to its own employees; other companies' numbers stand elsewhere on the page too.
  for (const link of deepAll(liMain(), 'a[href*="currentCompany="]')) {
    const all = (new URL(/** @type {any} */ (link).href).searchParams.get('currentCompany') || '').match(/\d+/g) || [];
    if (all.length === 1) numbers.add(all[0]);
  }
  if (!numbers.size)
    for (const text of liData()) {
      if (!text.includes('fsd_company:')) continue;
      try {
        liObjects(JSON.parse(text), each => {
          const number = /fsd_company:(\d+)/.exec(each.entityUrn)?.[1];
          if (number && each.universalName === slug) numbers.add(number);
        });
      } catch {
        // not all of it is data
      }
    }
  const name = textOf(deepAll(liMain(), 'h1')[0] || deepAll(liMain(), liHeading)[0]);
  return {
    ID: numbers.size === 1 ? [...numbers][0] : '',
    Name: liBorneOut(name, slug, liMain()) ? name : '',
  };
};
