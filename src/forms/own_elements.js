/**
 * Custom elements without a field that scripts can see: their contents are closed, or the element itself is the field.
 * @param {string} rootSelector
 */
rootSelector => {
  const root = formBox(rootSelector);
  const fields = `${FIELDS}, [role]`;
  const isField = (/** @type {Element} */ element) => /** @type {any} */ (customElements.get(element.localName)).formAssociated === true;
  return deepAll(root, '*')
    .filter(
      element =>
        element.localName.includes('-') &&
        customElements.get(element.localName) !== undefined &&
        (element.hasAttribute('data-ql-spoken') ||
          ((!insideOf(element) || isField(element)) && !element.hasAttribute('role') && !deepAll(element, fields).length && seen(element))),
    )
    .slice(0, 60)
    .map(idOf);
}
