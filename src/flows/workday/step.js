/**
 * The step that shows, and the controls that lead on and back, by element id.
 * @param {string} steps selectors, like the next two
 * @param {string} next
 * @param {string} errors
 * @param {string} nextText a pattern for the text of what leads on, where no selector finds it
 * @param {string} accountForm
 */
(steps, next, errors, nextText, accountForm) => {
  const step = wdStep(steps);
  // Two labels, one with its number and one with its name. The step itself may have no heading, or many.
  const active = wdFirst(document, wd('progressBarActiveStep'));
  const named_ = active && (deepAll(active, 'label').pop() || active);
  const fits = nextText ? new RegExp(nextText, 'i') : null;
  const on =
    wdFirst(document, next) ||
    (fits && deepAll(document, 'button, [role=button]').find(button => shown(button) && fits.test(textOf(button))));
  const back = wdFirst(document, wd('pageFooterBackButton'));
  return {
    id: step?.getAttribute('data-automation-id') || '',
    mark: step ? `[data-ql-id="${CSS.escape(idOf(step))}"]` : '',
    loaded: String(performance.timeOrigin),
    title: textOf(named_) || (step ? textOf(wdFirst(step, 'h2, h3')) : ''),
    next: on ? idOf(on) : '',
    nextText: textOf(on),
    back: back ? idOf(back) : '',
    errors: wdErrors(errors),
    signIn: !step && wdFirst(document, accountForm) !== null,
    asks: step !== null && deepAll(step, 'input, textarea, button').some(shown),
    loading: wdFirst(document, wd('applyFlowLoadingPage')) !== null,
    instead: step ? '' : deepAll(document, 'input, textarea, button').map(idOf).join(' '),
  };
}
