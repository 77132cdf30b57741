/** What a page says that only shows once more what was answered. Empty for any other. */
() => {
  if (document.readyState === 'loading' || asksAnything(document.body)) return '';
  const buttons = deepAll(document, 'button, input[type=submit], input[type=button], [role=button]').filter(shown);
  // "Change my answers" is said by whoever presses it, and not by the page.
  const isButtons = (/** @type {string} */ line) =>
    clean(buttons.reduce((left, button) => left.replace(wordsOn(button), ''), clean(line))) === '';
  const lines = linesOn(document).slice(0, 20000).split('\n');
  return lines.filter(line => !isButtons(line)).join('\n');
}
