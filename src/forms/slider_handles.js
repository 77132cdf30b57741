// The handles of a slider, what takes their keys, where each stands and what that place is called, and by how much a pixel moves it, 0 where nothing tells; and whether it
// counts in thousands.
(
  /** @this {HTMLElement} */
  function () {
    const bar = barOf(this)?.getBoundingClientRect().width || 0;
    return handlesBeside(this).map(handle => {
      const [least = 0, most = 0] = ['min', 'max'].map(end => parseFloat(handle.getAttribute(`aria-value${end}`) || '') || 0);
      return {id: idOf(handle), keys: idOf(takesKeys(handle)), word: placeWord(handle), stands: standsAt(handle), thousands: countsThousands(handle), pixel: most > least && bar > 0 ? (most - least) / bar : 0};
    });
  }
)
