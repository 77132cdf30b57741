/**
 * Which of these choices of a drawn list say that they open further ones: by a sign behind their words, or in the page itself.
 * @param {string[]} ids
 */
ids => {
  const pointing = /(^|[\s_-])(chevron|arrow|caret|angle)s?[\w-]*(right|forward|next)\b|\b(right|forward)-(chevron|arrow|caret)\b/i;
  const isSign = (/** @type {Element} */ part) =>
    textOf(part) === '' && pointing.test(`${classOf(part)} ${part.getAttribute('data-icon') || ''} ${part.getAttribute('data-testid') || ''}`);
  const drawn = (/** @type {Element} */ part) => OPENS_MORE.test(clean(getComputedStyle(part, '::after').content.replace(/"/g, '')));
  return ids.filter(id => {
    const option = byId(id);
    const parts = option ? [option, ...deepAll(option, '*')] : [];
    return (
      option !== null &&
      (OPENS_MORE.test(textOf(option)) ||
        parts.some(part => part.matches('[aria-haspopup]:not([aria-haspopup=false]), [aria-expanded]') || isSign(part) || drawn(part)))
    );
  });
};
