/**
 * The search field of an open list: its own one, or one in its pop-up. Null if the focus is anywhere else, because
 * typing would fill in another question there.
 * @param {string} id
 */
id => {
  /** @type {any} */
  let active = document.activeElement;
  for (let inside; active && (inside = insideOf(active)) && inside.activeElement;) active = inside.activeElement;
  const types =
    active &&
    (active.isContentEditable ||
      (/^(input|textarea)$/.test(active.localName) && !/^(checkbox|radio|file|button|submit)$/.test(active.type)));
  if (!types || active.readOnly) return null;
  const control = byId(id);
  const searches =
    active.matches('[type=search], [role=searchbox], [role=combobox], [aria-autocomplete]') ||
    /search|filter/i.test(`${active.className} ${active.name}`);
  // If a box contains a list and only one field, that searches the list, whatever it is called.
  let box = up(active);
  while (box && !deepAll(box, '[role=listbox]').length && deepAll(box, FIELDS).length === 1) box = up(box);
  const overList = box !== null && deepAll(box, '[role=listbox]').length === 1 && deepAll(box, FIELDS).length === 1;
  const ofOther = nearest(active, `[data-ql-of]:not([data-ql-of="${id}"])`) !== null;
  return active === control || (control && around(control, active)) || ((searches || overList) && !ofOther) ? active : null;
};
