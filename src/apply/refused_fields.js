// The fields for which the browser itself would stop this button from sending its form: a click would do nothing then.
(
  /** @this {HTMLButtonElement} */
  function () {
    const form = this.form;
    const checks = form !== null && this.type === 'submit' && !this.formNoValidate && !form.noValidate;
    const fields = checks ? /** @type {HTMLInputElement[]} */ ([...form.elements]) : [];
    return fields
      .filter(field => field.willValidate && !field.validity.valid) // also one that nobody sees
      .map(field => {
        const label = textOf(field.labels && field.labels[0]) || field.name || textOf(up(field)).slice(0, 100);
        return {id: answeredBy(field), label, message: field.validationMessage};
      });
  }
)
