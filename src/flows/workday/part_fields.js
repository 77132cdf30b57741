/**
 * Fields of an item, by what they are for; null in place of those that it doesn't show.
 * @param {string} panelId
 * @param {string[]} metas
 * @param {string} unchosen a pattern for what a list says when nothing is chosen
 */
(panelId, metas, unchosen) => {
  const panel = byId(panelId);
  if (!panel) return [];
  return metas.map(meta => {
    const fits = (/** @type {string} */ attribute, /** @type {string} */ selector = '') =>
      deepAll(panel, `${selector}[${attribute}$="--${CSS.escape(meta)}"]`)[0];
    let field = fits('data-fkit-id') || deepAll(panel, wd(`formField-${meta}`))[0];
    const control = field ? null : ['input', 'textarea', 'button'].map(tag => fits('id', tag)).find(Boolean);
    if (control) field = wdField(control);
    if (!field || !(shown(field) || shown(control))) return null;

    const label = wdLabel(deepAll(field, 'label, legend')[0]);
    const at = (/** @type {string} */ selector) => deepAll(field, selector)[0];
    /** @type {[string, HTMLElement | null | undefined][]} */
    const kinds = [
      ['date', at('[data-automation-id^="dateSection"]') && field],
      ['prompt', at(`${wd('multiselectInputContainer')} input`)],
      ['select', at('button[aria-haspopup="listbox"]')],
      ['checkbox', at('input[type=checkbox]')],
      ['textarea', at('textarea')],
      ['text', control || at('input')],
    ];
    const [kind, found] = kinds.find(([, element]) => element) || [];
    if (!kind || !found) return null;
    const element = /** @type {HTMLInputElement} */ (found);
    const value = () => {
      if (kind === 'date') return deepAll(field, 'input').map(input => /** @type {any} */ (input).value).filter(Boolean).join('/');
      if (kind === 'prompt') return wdPicks(field).join(', ');
      if (kind === 'select') return new RegExp(unchosen, 'i').test(textOf(element)) ? '' : textOf(element);
      return kind === 'checkbox' ? '' : element.value.trim();
    };
    return {
      id: idOf(element),
      kind,
      label: label.text.replace(/[*✱]/g, '').trim(),
      required: label.required,
      maxLength: element.maxLength > 0 ? element.maxLength : 0,
      value: value(),
    };
  });
}
