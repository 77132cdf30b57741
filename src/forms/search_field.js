/**
 * The field in which one searches an open list: the list's own, or the one that the page put into its pop-up, which some
 * leave to be clicked. Null when the focus is anywhere else, where typing would fill in another question.
 * @param {string} id
 */
id => {
  const control = byId(id);
  /** @type {any} */
  let active = document.activeElement;
  for (let inside; active && (inside = insideOf(active)) && inside.activeElement;) active = inside.activeElement;
  const hangs = (/** @type {Element} */ field) => {
    let popup = up(field);
    while (popup && !/absolute|fixed/.test(styleOf(popup).position)) popup = up(popup);
    const [over, under] = [popup, control].map(part => part?.getBoundingClientRect());
    return !!over && !!under && over.top <= under.bottom + 60 && over.bottom >= under.top - 60;
  };
  if (control?.getAttribute('aria-expanded') === 'true' && !around(control, active)) {
    const search = deepAll(document, '[type=search], [role=searchbox]').find(field => seen(field) && !nearest(field, '[data-ql-of]') && hangs(field));
    if (search && search !== active) (active = search).focus();
  }
  const types =
    active &&
    (active.isContentEditable ||
      (/^(input|textarea)$/.test(active.localName) && !/^(checkbox|radio|file|button|submit)$/.test(active.type)));
  if (!types || active.readOnly) return null;
  const searches =
    active.matches('[type=search], [role=searchbox], [role=combobox], [aria-autocomplete]') ||
    /search|filter/i.test(`${active.className} ${active.name}`);
  const ofOther = nearest(active, `[data-ql-of]:not([data-ql-of="${id}"])`) !== null;
  return active === control || (control && around(control, active)) || (searches && !ofOther) ? active : null;
};
