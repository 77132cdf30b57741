// The fields for which the browser itself would stop this button from sending its form: a click would do nothing then.
(
  /** @this {HTMLButtonElement} */
  function () {
    const form = this.form;
    const checks = form !== null && this.type === 'submit' && !this.formNoValidate && !form.noValidate;
    const fields = checks ? /** @type {HTMLInputElement[]} */ ([...form.elements]) : [];
    /**
     * Lists drawn by the page keep a nameless field that nobody sees beside the one that people use: what it lacks is
     * that one's answer.
     * @param {HTMLInputElement} field
     */
    const answered = field => {
      if (shown(field) || field.name || field.id || (field.labels && field.labels.length)) return field;
      for (let at = up(field); at && at !== form; at = up(at)) {
        const seen = deepAll(at, 'input, select, textarea, [role=combobox]').find(other => other !== field && shown(other));
        if (seen) return /** @type {HTMLInputElement} */ (seen);
      }
      return field;
    };
    return fields
      .filter(field => field.willValidate && !field.validity.valid) // also one that nobody sees
      .map(field => {
        const own = answered(field);
        const label = textOf(own.labels && own.labels[0]) || own.name || textOf(up(own)).slice(0, 100);
        return {id: idOf(own), label, message: field.validationMessage};
      });
  }
)
