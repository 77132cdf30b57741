// Finds the point at which to click an element. Its middle is best; where something else lies there, other points are
// tried, and then the element is scrolled to the middle of the window, away from bars at the edges. Links inside a
// label are avoided, because they would take the click. Timers that are due run first (watch_timers.js knows the later
// ones).
//
// The page may still move between this and the click, when late content arrives above the element or a menu opens under
// the mouse. If the mouse button then meets another element, that one isn't told about it.
(
  /**
   * @this {any}
   * @param {number} tries how often it was asked already
   * @param {boolean} presses whether a press follows: `press` tells of it then
   */
  async function (tries, presses) {
    const page = this.ownerDocument,
      view = page.defaultView,
      framed = view !== view.top;
    if (!this.getClientRects().length) return {drawn: false};
    const place = () => {
      const box = this.getBoundingClientRect();
      return `${box.left} ${box.top}`;
    };
    const moves = (/** @type {Animation} */ animation) => {
      const effect = /** @type {KeyframeEffect | null} */ (animation.effect);
      return (
        animation.playState === 'running' &&
        (Number.isFinite(effect?.getComputedTiming().endTime) || effect?.target?.contains(this))
      );
    };
    /** Whether it stays where it is once the page has done what is due. */
    const rests = async () => {
      const before = place();
      if (!view.__qlMoves || !view.scheduler) return false;
      const idle = new Promise(done => view.scheduler.postTask(() => done(true), {priority: 'background'}));
      const done = await Promise.race([idle, after(view, 20).then(() => false)]);
      return done && !view.__qlMoves() && place() === before && !page.getAnimations().some(moves);
    };

    const before = place();
    this.scrollIntoViewIfNeeded();
    if (place() !== before) await nextFrame(view);
    let calm = await rests();
    if (!calm) {
      const now = place();
      await after(view, 20);
      calm = place() === now;
    }

    const hitAt = (/** @type {Document} */ within, /** @type {number} */ x, /** @type {number} */ y) => {
      let hit = within.elementFromPoint(x, y);
      while (hit && hit.shadowRoot) {
        const inner = hit.shadowRoot.elementFromPoint(x, y);
        if (!inner || inner === hit) break;
        hit = inner;
      }
      return hit;
    };
    /** Whether nothing of the pages around its frame lies there. Those of another site aren't asked. */
    const isOpen = (/** @type {number} */ x, /** @type {number} */ y) => {
      for (let frame = view.frameElement; frame; frame = frame.ownerDocument.defaultView.frameElement) {
        const box = frame.getBoundingClientRect();
        x += box.left + frame.clientLeft;
        y += box.top + frame.clientTop;
        if (hitAt(frame.ownerDocument, x, y) !== frame) return false;
      }
      return true;
    };
    const reached = (/** @type {number} */ x, /** @type {number} */ y) => {
      const hit = hitAt(page, x, y);
      let taken = false;
      for (let node = /** @type {any} */ (hit); node; node = node.assignedSlot || node.parentNode || node.host) {
        if (node === this) return !taken || this.localName !== 'label';
        if (node.localName === 'label' && node.control === this) return !taken;
        if (node !== this.control && node.matches?.('a[href], button, input, select, textarea')) taken = true;
      }
      return false;
    };
    const watch = () => {
      press.end();
      const until = view.performance.now() + 12000; // nobody waits for the click any longer than that
      const kinds = ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click'];
      const isOwn = (/** @type {any} */ node) => node === this || (node.localName === 'label' && node.control === this);
      let missed = false,
        pressedAt = '';
      /** Leaving a field may take its complaint away: a button that moves up by it is let go beside, and hears of no click. */
      const slipped = () => this.matches('button:not([aria-expanded], [aria-haspopup]), input[type=submit]') && this.isConnected && place() !== pressedAt;
      const look = (/** @type {Event} */ event) => {
        const begins = event.type === 'pointerdown';
        if (view.performance.now() > until || (begins && press.met !== null)) return press.end();
        if (begins) missed = !event.composedPath().some(isOwn);
        if (begins) pressedAt = place();
        if (begins && !missed) press.met = true;
        if (event.type === 'pointerup' && !missed && !event.composedPath().some(isOwn)) missed = slipped();
        if (!missed) return;
        if (event.type === 'pointerup') press.met = false;
        event.preventDefault();
        event.stopImmediatePropagation();
      };
      kinds.forEach(kind => view.addEventListener(kind, look, true));
      press.met = null;
      press.end = () => kinds.forEach(kind => view.removeEventListener(kind, look, true));
    };
    const boxes = [...this.getClientRects()].filter(box => box.width > 0 && box.height > 0);
    for (const part of [0.5, 0.1, 0.9, 0.3, 0.7])
      for (const box of boxes) {
        const x = box.left + box.width * part,
          y = box.top + box.height / 2;
        if (!reached(x, y) || !isOpen(x, y)) continue;
        if (calm && presses) watch();
        return {x, y, free: true, framed, drawn: true, calm};
      }
    if (tries > 2) await after(view, 50); // now it can only change by the page's own scripts
    this.scrollIntoView({block: ['center', 'start', 'end'][tries % 3], inline: 'center', behavior: 'instant'});
    return {free: false, drawn: true};
  }
)
