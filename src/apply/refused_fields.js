// The fields because of which the browser itself wouldn't send the form when this button is clicked.
(
  /** @this {HTMLButtonElement} */
  function () {
    const form = this.form;
    const checks = form !== null && this.type === 'submit' && !this.formNoValidate && !form.noValidate;
    const fields = checks ? /** @type {HTMLInputElement[]} */ ([...form.elements]) : [];
    return fields
      .filter(field => field.willValidate && !field.validity.valid) // including invisible ones
      .map(field => {
        const label = textOf(field.labels && field.labels[0]) || field.name || textOf(up(field)).slice(0, 100);
        return {id: answeredBy(field), label, message: field.validationMessage};
      });
  }
)
