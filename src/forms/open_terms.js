/** The terms that have opened over the page, and the button that accepts them. Null while nothing of the kind is open. */
function openTerms() {
  const boxOf = (/** @type {Element} */ part) => {
    for (let at = /** @type {Element | null} */ (part); at; at = up(at))
      if (styleOf(at).position === 'fixed' || at.matches(DIALOG)) return at;
    return null;
  };
  const accepting = deepAll(document, 'button, input[type=button], [role=button], a[href="#"]').flatMap(button => {
    const words = textOf(button) || clean(/** @type {HTMLInputElement} */ (button).value);
    const box = agrees(words) && seen(button) && !cookieNotice(button) ? boxOf(button) : null;
    return box ? {button: /** @type {HTMLButtonElement} */ (button), box} : [];
  });
  return accepting.length === 1 ? accepting[0] || null : null;
}
