// The parts of a date that are fields of their own, in the page's order: the element id, its kind, what it is told for
// this date, and whether it shows that.
(
  /**
   * @this {HTMLElement}
   * @param {number} year
   * @param {number} month
   * @param {number} day
   */
  function (year, month, day) {
    return datePartsIn(this).map(part => {
      const number = part.kind === 'y' ? year : part.kind === 'm' ? month : day;
      return {
        id: idOf(part.field),
        kind: isListField(part.field) || part.field.matches(DRAWN_LIST) ? 'list' : {select: 'select', input: 'text'}[part.field.localName] || 'drawn',
        text: writtenInPart(part, number),
        right: shownInPart(part) === number,
      };
    });
  }
)
