/**
 * Whether the page is still loading, or has timers or transitions that end within this time. It answers after the page
 * has finished its present work, because that may start more. After a click or a key the browser delays idle work, so
 * the next frame has to be waited for as well.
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
      } catch {} // a frame of another site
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
