/** Runs before a page's own scripts, and remembers its timers and what waits for the next frame. */
() => {
  const page = /** @type {any} */ (window);
  if (page.__qlDue) return;
  const call = Reflect.apply, now = performance.now.bind(performance);
  const usual = 3; // a timer that has run so often either changes nothing any more, or never stops
  /** @type {Map<number, {wait: number, time: number}>} */
  const due = new Map();
  for (const name of ['setTimeout', 'setInterval']) {
    const own = page[name];
    page[name] = {
      /** @param {any} run @param {any} delay @param {any[]} given */
      [name](run, delay, ...given) {
        if (typeof run !== 'function') return call(own, page, [run, delay, ...given]);
        const wait = Math.max(0, Number(delay) || 0);
        let times = 0;
        const id = call(own, page, [
          /** @this {any} @param {any[]} given */
          function (...given) {
            if (name === 'setInterval' && due.has(id) && ++times < usual) due.set(id, {wait, time: now() + wait});
            else due.delete(id);
            return call(run, this, given);
          },
          delay,
          ...given,
        ]);
        due.set(id, {wait, time: now() + wait});
        return id;
      },
    }[name];
  }
  for (const name of ['clearTimeout', 'clearInterval']) {
    const own = page[name];
    page[name] = {
      /** @param {any} id */
      [name](id) {
        due.delete(Number(id));
        call(own, page, [id]);
      },
    }[name];
  }
  /** @type {Set<number>} */
  const frames = new Set();
  const ownRequest = page.requestAnimationFrame, ownCancel = page.cancelAnimationFrame;
  Object.assign(page, {
    /** @param {any} run */
    requestAnimationFrame(run) {
      if (typeof run !== 'function') return call(ownRequest, page, [run]);
      const id = call(ownRequest, page, [
        /** @param {number} time */
        time => {
          frames.delete(id);
          call(run, undefined, [time]);
        },
      ]);
      frames.add(id);
      return id;
    },
    /** @param {any} id */
    cancelAnimationFrame(id) {
      frames.delete(Number(id));
      call(ownCancel, page, [id]);
    },
  });
  const isDue = (/** @type {number} */ within, most = Infinity) =>
    [...due.values()].some(({wait, time}) => wait <= most && time <= now() + within);
  // Timers set for several seconds don't belong to the page's work: they close a notice or ask for news. They only
  // count for callers that would wait that long.
  Object.defineProperty(page, '__qlDue', {value: (/** @type {number} */ within) => isDue(within, Math.max(3000, within))});
  Object.defineProperty(page, '__qlMoves', {value: () => frames.size > 0 || isDue(20)});
}
