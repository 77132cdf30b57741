/**
 * Scrolls a list on from this option. Lists that draw only the visible part then show their next options.
 * @param {string} id
 * @param {boolean} top back to its beginning instead of on
 * @param {boolean} asks only whether it would move
 * @returns {Promise<boolean>} whether it moved
 */
async (id, top, asks) => {
  for (let at = byId(id); at; at = up(at)) {
    if (at.scrollHeight <= at.clientHeight + 4 || !/auto|scroll|hidden/.test(styleOf(at).overflowY)) continue;
    if (asks) return true;
    const before = at.scrollTop;
    // If all options are drawn, only the end of the list can bring more.
    const last = /** @type {HTMLElement} */ (byId(id)).getBoundingClientRect();
    const whole = last.bottom - at.getBoundingClientRect().top + before > at.scrollHeight - 2 * last.height;
    at.scrollTop = top ? 0 : whole ? at.scrollHeight : before + Math.max(at.clientHeight - 40, 40);
    const moves = at.scrollTop !== before;
    if (moves) await nextFrame(window);
    return moves;
  }
  return false;
};
