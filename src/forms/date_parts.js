// The parts of a date that are fields of their own, in the page's order, and of its time: the element id, which part it is ("t" for
// any of the time), its kind, what it is told for this date, and whether it shows that.
(
  /**
   * @this {HTMLElement}
   * @param {number} year
   * @param {number} month
   * @param {number} day
   * @param {number} time in minutes after midnight
   */
  function (year, month, day, time) {
    const {clock} = dateAndClockIn(this);
    const parts = datePartsIn(this).map(part => {
      const number = part.kind === 'y' ? year : part.kind === 'm' ? month : day;
      return {
        id: idOf(part.field),
        of: part.kind,
        kind: isListField(part.field) || part.field.matches(DRAWN_LIST) ? 'list' : {select: 'select', input: 'text'}[part.field.localName] || 'drawn',
        text: writtenInPart(part, number),
        right: shownInPart(part) === number,
      };
    });
    return [...parts, ...(clock ? clockPartsIn(clock, time) : []).map(({field, ...part}) => ({id: idOf(field), of: 't', ...part}))];
  }
)
