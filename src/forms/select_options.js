// Selects exactly these options of a select, and then leaves the field as a person would. Returns whether they exist.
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
    // Some libraries that draw a list in place of the select don't notice an option that was chosen without them.
    const box = page?.jQuery?.(up(this));
    if (wanted[0] && !this.multiple && box?.data('module-dropdown')) box.dropdown('set selected', wanted[0].value);
    this.focus();
    // By the option and not by its value, because two countries can have the same code.
    if (this.multiple) for (const option of options) option.selected = wanted.includes(option);
    else this.selectedIndex = wanted[0]?.index ?? options.findIndex(isPrompt);
    this.dispatchEvent(new Event('input', {bubbles: true}));
    this.dispatchEvent(new Event('change', {bubbles: true}));
    // Other libraries only react to their own events.
    const drawn = page?.jQuery?.(this);
    try {
      drawn?.trigger('chosen:updated');
      const values = wanted.map(option => option?.value || '');
      /** @type {any} */ (this).tomselect?.setValue?.(values); // the page reacts to the library's own event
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
