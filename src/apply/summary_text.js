/**
 * What a page says that only shows once more what was answered, or a dialog over it. Empty for any other.
 * @param {string} dialog its id, or empty
 */
dialog => {
  const box = byId(dialog);
  if (document.readyState === 'loading' || asksAnything(box || document.body)) return '';
  const buttons = deepAll(document, 'button, input[type=submit], input[type=button], [role=button]').filter(shown);
  // "Change my answers" is said by whoever presses it, and not by the page.
  const isButtons = (/** @type {string} */ line) =>
    clean(buttons.reduce((left, button) => left.replace(wordsOn(button), ''), clean(line))) === '';
  const lines = (box ? box.innerText : linesOn(document)).slice(0, 20000).split('\n');
  return lines.filter(line => !isButtons(line)).join('\n');
}
