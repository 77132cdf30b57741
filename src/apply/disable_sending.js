/**
 * Disables everything that could send, and says why.
 * @param {string[]} selectors
 * @param {string} pattern
 * @param {string} tip
 */
(selectors, pattern, tip) => {
  const sends = new RegExp(pattern, 'i');
  const controls = new Set(
    [...selectors, 'button[type=submit]', 'input[type=submit]', 'form button:not([type])'].flatMap(selector =>
      deepAll(document, selector).flatMap(control => [control, ...deepAll(control, 'button')]),
    ),
  );
  for (const button of deepAll(document, 'button, [role=button]'))
    if (sends.test(button.textContent || '') || sends.test(textOf(button))) controls.add(button);
  for (const button of drawnButtons(document, sends)) {
    controls.add(button);
    button.style.pointerEvents = 'none';
  }
  for (const control of controls) {
    /** @type {HTMLButtonElement} */ (control).disabled = true;
    control.setAttribute('aria-disabled', 'true');
    control.title = tip;
    control.style.cursor = 'not-allowed';
    control.style.opacity = '0.5';
  }
  return controls.size;
}
