/** Waits until a person sees this page. It runs in a world of its own, where the page can't pretend it. */
(async () => {
  while (document.visibilityState !== 'visible')
    await new Promise(done => document.addEventListener('visibilitychange', done, {once: true}));
  return true;
})()
