/**
 * The first button that shows and whose text fits the pattern, letter case included.
 * @param {string} pattern
 */
pattern => {
  const fits = new RegExp(pattern);
  return (
    deepAll(document, 'button, input[type=submit], [role=button]').find(
      button => shown(button) && fits.test(button.innerText || /** @type {HTMLInputElement} */ (button).value || ''),
    ) || null
  );
}
