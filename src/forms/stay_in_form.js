/**
 * Puts the focus into a plain text field of the form, unless it is in the form already. Nothing opens by that.
 * @param {string} rootSelector
 */
rootSelector => {
  const root = formBox(rootSelector);
  const active = document.activeElement;
  if (active && active !== document.body && around(root, active)) return;
  deepAll(root, 'input, textarea')
    .find(
      field =>
        /^(text|email|tel|url|textarea)$/.test(/** @type {HTMLInputElement} */ (field).type) &&
        !field.matches('[role=combobox], [aria-haspopup], [readonly], :disabled') &&
        seen(field) &&
        !isCalendar(field),
    )
    ?.focus({preventScroll: true});
}
