/**
 * The page as it answers a click on "submit".
 * @param {string[]} success
 * @param {string} root
 * @param {string} errors
 */
(success, root, errors) => {
  /** @param {string} selector */
  const textAt = selector =>
    (selector && deepAll(document, selector).filter(shown).map(textOf).find(Boolean)) || '';
  // A form in a frame of the same site is answered there.
  const frames = deepAll(document, 'iframe').filter(shown).map(insideOf).filter(Boolean);
  const pages = [document, .../** @type {Document[]} */ (frames)];
  const body = pages.map(page => (page.body ? page.body.innerText : '')).join('\n');

  const asksForCode =
    /\b(security|verification|confirmation|one[- ]time)\s+code\b|c[oó]digo de (seguran[cç]a|verifica[cç][aã]o|confirma[cç][aã]o)|enter the code|digite o c[oó]digo|introduce el c[oó]digo/i;
  const takesCode = () =>
    deepAll(document, 'input').some(
      input =>
        !/^(hidden|checkbox|radio|file|submit|button)$/i.test(input.getAttribute('type') || '') &&
        shown(input) &&
        /code|otp|security|verif|one-?time|c[oó]digo/i.test(
          ['id', 'name', 'autocomplete', 'aria-label', 'placeholder'].map(name => input.getAttribute(name) || '').join(' '),
        ),
    );
  return {
    url: location.href,
    ready: pages.some(page => page.readyState === 'loading') ? 'loading' : document.readyState,
    title: document.title,
    body,
    heading: textAt('h1, h2'),
    success: success.map(textAt),
    root: root !== '' && deepAll(document, root).some(shown),
    errors: textAt(errors),
    code: asksForCode.test(body) && takesCode(),
  };
}
