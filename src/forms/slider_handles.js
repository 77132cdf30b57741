// The handles of a slider. For each it gives the element that takes its keys, its position with the name of that, and
// by how much a pixel moves it (0 if unknown); and whether it counts in thousands.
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
