// The parts of a date that are fields of their own, in the page's order: "y", "m" or "d", the element id, and what it shows.
(
  /** @this {HTMLElement} */
  function () {
    return deepAll(this, '[role=spinbutton][contenteditable=true]').map(part => {
      const most = Number(part.getAttribute('aria-valuemax'));
      return {kind: most === 12 ? 'm' : most > 0 && most <= 31 ? 'd' : 'y', id: idOf(part), shown: textOf(part)};
    });
  }
)
