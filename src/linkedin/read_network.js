// The people in the lists of a network page, by their names in addresses. Scrolls on, so that the next look finds more.
() => {
  const slugs = [...new Set(liEntries('/in/').map(({slug}) => slug))];
  const end = liMain();
  end.scrollIntoView({block: 'end', behavior: 'instant'});
  window.scrollTo(0, document.documentElement.scrollHeight);
  return slugs;
};
