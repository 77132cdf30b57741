// The member's numbers that this page shows. Each stands beside its word, in one element or in two.
() => {
  /** @type {Record<string, number>} */
  const found = {};
  for (const name of ['profileViews', 'searchAppearances', 'postImpressions', 'connections', 'followers']) {
    const words = liWords[name];
    for (const element of deepAll(liMain(), '*')) {
      if (
        element.childElementCount > 6 ||
        nearest(element, 'article, [role=article]') ||
        !liHolds(element.textContent, words)
      )
        continue;
      const pieces = liFull(element).flatMap(line => /^([\d.,\s]*\d)\s+(.+)$/.exec(line)?.slice(1) || [line]);
      const at = pieces.findIndex(piece => liIs(piece, words));
      const value =
        at < 0 || pieces.length > 4
          ? null
          : (liNumber(pieces[at - 1] || '') ?? (at === 0 ? liNumber(pieces[1] || '') : null));
      if (value !== null && !(name in found)) found[name] = value;
    }
  }
  return found;
};
