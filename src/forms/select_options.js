// Selects exactly these options of a select, as a person would, who then leaves the field. Answers whether they exist.
(
  /**
   * @this {HTMLSelectElement}
   * @param {string[]} labels
   */
  function (labels) {
    const options = [...this.options];
    const wanted = labels.map(label => options.find(option => labelOf(option) === label));
    if (wanted.some(option => !option)) return false;
    const page = /** @type {any} */ (this.ownerDocument.defaultView);
    // Some lists that a page draws in its place tell it nothing of an option that was chosen without them.
    const box = page?.jQuery?.(up(this));
    if (wanted[0] && !this.multiple && box?.data('module-dropdown')) box.dropdown('set selected', wanted[0].value);
    this.focus();
    // By the option, not by its value: two countries can have the same dial code.
    if (this.multiple) for (const option of options) option.selected = wanted.includes(option);
    else this.selectedIndex = wanted[0]?.index ?? options.findIndex(isPrompt);
    this.dispatchEvent(new Event('input', {bubbles: true}));
    this.dispatchEvent(new Event('change', {bubbles: true}));
    // Others listen to nothing else.
    const drawn = page?.jQuery?.(this);
    try {
      drawn?.trigger('chosen:updated');
      const values = wanted.map(option => option?.value || '');
      /** @type {any} */ (this).tomselect?.setValue?.(values); // what follows from the choice hangs on its own event
      if (this.multiple) /** @type {any} */ (this).slim?.setSelected?.(values);
      for (const [widget, refresh] of [
        ['selectpicker', 'refresh'],
        ['niceSelect', 'update'],
        ['selectric', 'refresh'],
        ['multiselect', 'refresh'],
      ])
        if (drawn?.[widget || ''] && drawn.data(widget)) drawn[widget || ''](refresh);
    } catch {}
    this.blur();
    return true;
  }
)
