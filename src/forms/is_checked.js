/**
 * Whether a box is ticked, or a button pressed.
 * @param {string} id
 */
id => {
  const element = /** @type {any} */ (byId(id));
  if (!element) return false;
  if (/^(radio|checkbox)$/.test(element.type)) return element.checked === true;
  return (
    element.getAttribute('aria-pressed') === 'true' ||
    element.getAttribute('aria-checked') === 'true' ||
    /(^|[\s_-])(active|selected|checked)/i.test(element.getAttribute('class') || '')
  );
};
