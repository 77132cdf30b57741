/**
 * The button that deletes a part of the form, by element id; empty when there is none.
 * @param {string} id
 * @param {string} words
 */
(id, words) => {
  const part = byId(id);
  const button = part && wdDelete(part, words);
  return button ? idOf(button) : '';
}
