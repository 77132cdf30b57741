// The box in which a file input says what was attached.
(
  /** @this {HTMLElement} */
  function () {
    /** @type {HTMLElement} */
    let box = this;
    for (let level = 0; level < 4 && box.parentElement; ++level) {
      box = box.parentElement;
      if (box.matches('[role=group], fieldset, form')) break;
    }
    return box;
  }
)
