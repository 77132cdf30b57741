/**
 * Elements of the page's own that scripts can't look into, and that hold no field which they could see.
 * @param {string} rootSelector
 */
rootSelector => {
  const root = formBox(rootSelector);
  const fields = `${FIELDS}, [role]`;
  return deepAll(root, '*')
    .filter(
      element =>
        element.localName.includes('-') &&
        customElements.get(element.localName) !== undefined &&
        (element.hasAttribute('data-ql-spoken') ||
          (!insideOf(element) && !element.hasAttribute('role') && !deepAll(element, fields).length && seen(element))),
    )
    .slice(0, 60)
    .map(idOf);
}
