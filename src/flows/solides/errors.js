/** What the curriculum says against its answers. It names no field: the message stands beside it. */
() => {
  /** @param {Element} alert */
  const fieldOf = alert => {
    for (let at = up(alert), climbed = 0; at && climbed < 6; at = up(at), ++climbed) {
      const field = deepAll(at, 'input:not([type=hidden]), select, textarea')[0];
      if (field) return /** @type {HTMLInputElement} */ (field);
    }
    return null;
  };
  /** @param {HTMLInputElement} field */
  const labelOf = field =>
    nearest(field, '[role=radiogroup]')?.getAttribute('aria-label') ||
    field.getAttribute('aria-label') ||
    textOf(field.labels?.[0]) ||
    field.name;

  /** @type {{id: string, label: string, message: string}[]} */
  const fields = [];
  /** @type {string[]} */
  const general = [];
  for (const alert of deepAll(document, '[role=alert]').filter(shown)) {
    const message = textOf(alert);
    if (!message || message.length > 200) continue;
    const overall = /ainda possui campos obrigat/i.test(message);
    if (!overall && !/obrigat|inv[aá]lid|m[aá]ximo|formato|apenas|digite/i.test(message)) continue;
    const field = overall ? null : fieldOf(alert);
    if (field) fields.push({id: idOf(field), label: clean(labelOf(field)).slice(0, 160), message});
    else general.push(message);
  }
  return {fields, general: general.slice(0, 5)};
};
