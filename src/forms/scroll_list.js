/**
 * Scrolls the list that holds this option: lists that draw only what is in view show their next options then.
 * @param {string} id
 * @param {boolean} top back to its beginning instead of on
 * @returns {boolean} whether it moved
 */
(id, top) => {
  for (let at = byId(id); at; at = up(at)) {
    if (at.scrollHeight <= at.clientHeight + 4 || !/auto|scroll|hidden/.test(styleOf(at).overflowY)) continue;
    const before = at.scrollTop;
    at.scrollTop = top ? 0 : before + Math.max(at.clientHeight - 40, 40);
    return at.scrollTop !== before;
  }
  return false;
};
