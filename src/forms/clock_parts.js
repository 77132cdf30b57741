// The parts of a time that are fields of their own: the element id, its kind, what it is told for this time, and whether it shows
// that.
(
  /** @this {HTMLElement} @param {number} time in minutes after midnight */
  function (time) {
    const clock = clockIn(this);
    return clock ? clockPartsIn(clock, time).map(({field, ...part}) => ({id: idOf(field), ...part})) : [];
  }
)
