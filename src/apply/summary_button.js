/**
 * The one button by which a page that only shows once more what was answered sends it. Null on any other page.
 * @param {string} sendText
 */
sendText => {
  const sends = new RegExp(sendText, 'i');
  const otherJobs = /^\W*(apply( now)?|candidatar(-se)?|aplicar|postular(me)?)\W*$/i;
  if (document.readyState === 'loading' || asksAnything(document.body)) return null;
  const buttons = deepAll(document, 'button, input[type=submit], input[type=button], [role=button]').filter(shown);
  const found = buttons.filter(
    button =>
      sends.test(wordsOn(button)) &&
      !otherJobs.test(wordsOn(button)) &&
      !nearest(button, 'header, nav, footer') &&
      !cookieNotice(button),
  );
  const [send] = found;
  if (!send || found.length > 1) return null;
  // "Change my answers" is said by whoever presses it, and not by the page.
  const isButtons = (/** @type {string} */ line) =>
    clean(buttons.reduce((left, button) => left.replace(wordsOn(button), ''), clean(line))) === '';
  const lines = linesOn(document).slice(0, 20000).split('\n');
  return {id: idOf(send), text: lines.filter(line => !isButtons(line)).join('\n')};
}
