/**
 * Whether a page is still being read, or has timers or transitions that end within so many milliseconds. Asked once it has
 * done what it had before it: pages also hand work to themselves. After a click or a key the browser keeps idle work
 * waiting for a while, so what comes after the next frame and all other work is as good.
 * @param {number} within
 * @param {boolean} drawn whether it was drawn since it has changed: then no frame is waited for that it doesn't wait for itself
 * @returns {Promise<boolean>}
 */
(within, drawn) => {
  /** @param {any} page */
  const has = page => {
    if (page.document.readyState === 'loading' || page.__qlDue?.(within)) return true;
    for (const animation of page.document.getAnimations()) {
      if (animation.playState !== 'running') continue;
      if (Number(animation.effect?.getComputedTiming().endTime) - Number(animation.currentTime) <= within) return true;
    }
    for (let i = 0; i < page.length; ++i)
      try {
        if (has(page[i])) return true;
      } catch {}  // another site's
    return false;
  };
  return new Promise(done => {
    const answer = () => done(!(/** @type {any} */ (window).__qlDue) || has(window));
    requestIdleCallback(answer, {timeout: 200});
    const scheduler = /** @type {any} */ (window).scheduler;
    const last = () => scheduler?.postTask(answer, {priority: 'background'});
    if (drawn && !(/** @type {any} */ (window).__qlMoves?.())) last();
    else requestAnimationFrame(last);
  });
}
