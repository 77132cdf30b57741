// The box of an edit form, or the form itself when it has none to fill; empty while it isn't there.
(/** @type {any} */ form) => {
  const box = form.Labels.length ? liBox(form) : liForm(form);
  return box ? idOf(box) : '';
};
