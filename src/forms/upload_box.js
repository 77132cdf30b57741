// The box in which a file field shows the attached file. It contains no other file field.
(
  /** @this {HTMLElement} */
  function () {
    /** @type {HTMLElement} */
    let box = this;
    for (let level = 0; level < 4; ++level) {
      const outer = up(box);
      if (!outer || (level > 0 && deepAll(outer, 'input[type=file]').length > 1)) break;
      box = outer;
      if (box.matches('[role=group], fieldset, form')) break;
    }
    return box;
  }
)
