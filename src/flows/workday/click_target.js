// What takes the click for a button: Workday lays an element over those of its account forms.
(
  /** @this {HTMLElement} */
  function () {
    for (let around = up(this), level = 0; around && level < 3; around = up(around), ++level) {
      const over = wdFirst(around, wd('click_filter'));
      if (over) return over;
    }
    return this;
  }
)
