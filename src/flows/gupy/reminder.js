/**
 * What puts off the question whether the contact data are still right.
 * @param {string} reminderText its title
 */
reminderText => {
  const asks = new RegExp(reminderText, 'i');
  const later =
    /^(remind me later|lembrar mais tarde|lembre-me mais tarde|me lembre mais tarde|recordarme m[aá]s tarde|recordar m[aá]s tarde)$/i;
  const dialog = deepAll(document, '[role=dialog], dialog, .MuiDialog-paper').find(
    box => shown(box) && deepAll(box, 'h1, h2, h3, [role=heading]').some(heading => asks.test(textOf(heading))),
  );
  if (!dialog) return null;
  return (
    deepAll(dialog, 'button, a, [role=button]').find(
      button =>
        shown(button) &&
        !button.matches(':disabled') &&
        button.getAttribute('aria-disabled') !== 'true' &&
        later.test(textOf(button)),
    ) ?? null
  );
};
