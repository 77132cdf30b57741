// Whether something lies over an element: an open list keeps all clicks to itself, also one that has nothing to offer.
(
  /** @this {HTMLElement} */
  function () {
    const {left, top, width, height} = (standIn(this) || this).getBoundingClientRect();
    const hit = this.ownerDocument.elementFromPoint(left + width / 2, top + height / 2);
    return hit !== null && !around(hit, this) && !around(this, hit);
  }
)
