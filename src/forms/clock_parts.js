// The fields that make up a time. For each it gives the element id, its kind, the text for this time, and whether it
// already shows that.
(
  /** @this {HTMLElement} @param {number} time in minutes after midnight */
  function (time) {
    const clock = clockIn(this);
    return clock ? clockPartsIn(clock, time).map(({field, ...part}) => ({id: idOf(field), ...part})) : [];
  }
)
