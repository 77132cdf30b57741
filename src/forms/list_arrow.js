// The arrow that opens a list whose field can't be clicked: the last small sign behind the text.
(
  /** @this {HTMLElement} */
  function () {
    const field = this.getBoundingClientRect();
    const isSign = (/** @type {Element} */ part) => {
      const {left, top, bottom, width, height} = part.getBoundingClientRect();
      const small = Math.min(width, height) >= 8 && Math.max(width, height) <= 60;
      return small && left >= field.left + field.width / 2 && top < field.bottom && bottom > field.top && !/[\p{L}\p{N}]/u.test(textOf(part)) && seen(part);
    };
    for (let box = up(this), level = 0; box && level < 4 && deepAll(box, FIELDS).filter(seen).length < 2; box = up(box), ++level) {
      const sign = deepAll(box, '*').filter(part => part !== this && isSign(part)).at(-1);
      if (sign) return sign;
    }
    return null;
  }
)
