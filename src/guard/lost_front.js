/**
 * Whether the user was looking at this page until a pop-up of another tab covered it. Waits a moment, because that may
 * just be happening.
 * @returns {Promise<boolean>}
 */
(async () => {
  const hidden = () => {
    const last = performance.getEntriesByType('visibility-state').at(-1);
    return document.visibilityState === 'hidden' && !!last && last.startTime > 0 && performance.now() - last.startTime < 1000;
  };
  if (document.visibilityState === 'visible')
    await new Promise(done => {
      document.addEventListener('visibilitychange', done, {once: true});
      setTimeout(done, 500);
    });
  return hidden();
})()
