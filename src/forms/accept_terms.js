/**
 * The button that accepts the terms which have opened over the page. The terms are scrolled to their end first, because
 * many such buttons only work then.
 */
() => {
  const terms = openTerms();
  if (!terms) return null;
  for (const part of deepAll(terms.box, '*'))
    if (part.scrollHeight > part.clientHeight + 4 && /auto|scroll/.test(styleOf(part).overflowY)) part.scrollTop = part.scrollHeight;
  return terms.button.disabled ? null : terms.button;
}
