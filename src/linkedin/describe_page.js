// How the page is built: counts of its elements, and nothing of what they say.
() => {
  /** @type {Record<string, Record<string, number>>} */
  const {Roles, Tags, Found} = {Roles: {}, Tags: {}, Found: {}};
  const count = (/** @type {Record<string, number>} */ into, /** @type {string} */ name) =>
    (into[name] = (into[name] || 0) + 1);
  for (const element of deepAll(document, '*')) {
    // Elements that a page names itself could hold a text.
    if (/^[a-z][a-z0-9]{0,11}$/.test(element.localName)) count(Tags, element.localName);
    const role = element.getAttribute('role') || '';
    if (/^[a-z]{1,20}$/.test(role)) count(Roles, role);
    if (element.matches(liHeading) || element.matches(liPressable) || !element.childElementCount)
      for (const [name, words] of Object.entries(liWords)) if (liIs(element.textContent, words)) count(Found, name);
  }
  for (const place of ['/in/', '/company/', '/jobs/view/'])
    Found[`links to ${place}`] = deepAll(document, `a[href*="${place}"]`).length;
  return {Roles, Tags, Found};
};
