// The fields that make up a date and its time, in the order of the page. For each it gives the element id, the part
// ("t" for the time), its kind, the text for this date, and whether it already shows that.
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
