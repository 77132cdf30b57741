/**
 * The choices that show for a drawn list now: those that the selector finds, or else those of the list that the control
 * names, or else all that show.
 * @param {string} id
 * @param {string} selector
 */
(id, selector) => {
  const control = byId(id);
  const list = control && (control.getAttribute('aria-controls') || control.getAttribute('aria-owns'));
  const root = (!selector && control && list && named(control, list)) || document;
  return deepAll(root, selector || '[role=option]')
    .filter(shown)
    .map(option => ({id: idOf(option), click: idOf(option), label: textOf(option), value: '', checked: false}))
    .filter(option => option.label);
};
