/**
 * The text of a page or dialog that only shows the answers once more; empty for any other page.
 * @param {string} dialog its id, or empty
 */
dialog => {
  const box = byId(dialog);
  if (document.readyState === 'loading' || asksAnything(box || document.body)) return '';
  const buttons = deepAll(document, 'button, input[type=submit], input[type=button], [role=button]').filter(shown);
  // A button such as "Change my answers" isn't a part of the page's text.
  const isButtons = (/** @type {string} */ line) =>
    clean(buttons.reduce((left, button) => left.replace(wordsOn(button), ''), clean(line))) === '';
  const lines = (box ? box.innerText : linesOn(document)).slice(0, 20000).split('\n');
  return lines.filter(line => !isButtons(line)).join('\n');
}
