/**
 * What of the account's forms shows, and what the page says about it.
 * @param {string} steps
 * @param {string} errors
 */
(steps, errors) => {
  /** @param {string} selector */
  const shows = selector => wdFirst(document, selector) !== null;
  const create = shows(wd('verifyPassword'));
  const notices = deepAll(document, wd('alertMessage', 'alertHeading'));
  const error = wdErrors(errors);
  return {
    step: wdStep(steps) !== null,
    emailChooser: shows(wd('SignInWithEmailButton')),
    create,
    signIn: !create && shows(wd('password')),
    notice: clean([...notices.filter(shown).map(textOf), error].join(' ')),
    error,
  };
}
