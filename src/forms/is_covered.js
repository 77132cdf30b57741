// Whether something covers an element. An open list takes all clicks, even if it has no options.
(
  /** @this {HTMLElement} */
  function () {
    const {left, top, width, height} = (standIn(this) || this).getBoundingClientRect();
    const hit = this.ownerDocument.elementFromPoint(left + width / 2, top + height / 2);
    return hit !== null && !around(hit, this) && !around(this, hit);
  }
)
