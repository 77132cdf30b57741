/**
 * The one button by which a page that only shows once more what was answered sends it. Null on any other page.
 * @param {string} sendText
 */
sendText => {
  const sends = new RegExp(sendText, 'i');
  const otherJobs = /^\W*(apply( now)?|candidatar(-se)?|aplicar|postular(me)?)\W*$/i;
  if (document.readyState === 'loading' || asksAnything(document.body)) return null;
  const found = deepAll(document, 'button, input[type=submit], input[type=button], [role=button]').filter(
    button =>
      shown(button) &&
      sends.test(wordsOn(button)) &&
      !otherJobs.test(wordsOn(button)) &&
      !nearest(button, 'header, nav, footer') &&
      !cookieNotice(button),
  );
  return found.length === 1 && found[0] ? {id: idOf(found[0]), text: document.body.innerText.slice(0, 20000)} : null;
}
