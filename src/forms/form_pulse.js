/**
 * A short text that changes whenever the form does: its elements, texts, visible fields and answers. Much faster than
 * reading its questions.
 * @param {string} rootSelector
 * @param {boolean} beside whether what a person can fill in outside of the form counts as well
 */
(rootSelector, beside) => {
  const root = first(rootSelector) || document.documentElement;
  let parts = 0,
    hash = 0;
  const add = (/** @type {string} */ text) => {
    for (let i = 0; i < text.length; ++i) hash = (hash * 31 + text.charCodeAt(i)) | 0;
  };
  for (const element of deepAll(root, '*')) {
    ++parts;
    if (!element.matches(FIELDS)) continue;
    const field = /** @type {HTMLInputElement} */ (element);
    add(`${parts} ${field.value} ${field.checked} ${field.disabled} ${field.getClientRects().length};`);
  }
  const others = beside ? deepAll(document, FIELDS).filter(field => !around(root, field) && usable(field)) : [];
  add(others.map(idOf).join(' '));
  return `${parts} ${(root.textContent || '').length} ${hash}`;
}
