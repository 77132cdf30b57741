/**
 * The buttons and links that a person can click, those inside the form first.
 * @param {string} rootSelector
 * @param {number} most
 */
(rootSelector, most) => {
  const root = first(rootSelector);
  const kinds = 'button, input[type=submit], input[type=button], [role=button], a[href]';
  const found = new Set([...(root ? root.querySelectorAll(kinds) : []), ...document.querySelectorAll(kinds)]);
  const controls = [];
  for (const each of found) {
    const element = /** @type {any} */ (each);
    if (controls.length === most) break;
    // A button that opens a list of options is a field, and its text is the answer.
    if (!shown(element) || element.matches('[aria-haspopup=listbox],[role=combobox]')) continue;
    const text =
      textOf(element) || clean(element.value) || clean(element.getAttribute('aria-label')) || clean(element.getAttribute('title'));
    if (!text) continue;
    const away = 'header, nav, footer, [role=navigation], [role=banner], [role=contentinfo]';
    if (element.localName === 'a' && (text.length > 40 || element.closest(away))) continue;
    const box = element.getBoundingClientRect();
    controls.push({
      id: idOf(element),
      text: text.slice(0, 80),
      tag: element.localName,
      role: element.getAttribute('role') || '',
      type: element.getAttribute('type') || '',
      x: Math.round(box.left + window.scrollX),
      y: Math.round(box.top + window.scrollY),
      w: Math.round(box.width),
      h: Math.round(box.height),
      inForm: root !== null && root.contains(element),
      disabled: element.matches(':disabled') || element.getAttribute('aria-disabled') === 'true',
    });
  }
  return controls;
};
