/**
 * Whether a box is ticked, or a button pressed.
 * @param {string} id
 */
id => {
  const element = /** @type {any} */ (byId(id));
  if (!element) return false;
  if (/^(radio|checkbox)$/.test(element.type)) return element.checked === true;
  return isMarked(element);
};
