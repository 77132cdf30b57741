/**
 * The addresses of the documents in which the form's fields stand, or what it asks without any. One without an address
 * of its own has that of the page around it.
 * @param {string} rootSelector
 */
rootSelector => {
  const root = formBox(rootSelector);
  const fields = deepAll(root, FIELDS).filter(field => /** @type {HTMLInputElement} */ (field).type !== 'hidden');
  return [
    ...new Set(
      (fields.length || !root ? fields : [root]).map(field => {
        let page = /** @type {Document | undefined} */ (field.ownerDocument);
        while (page && !/^https?:/.test(page.location?.href || '')) page = page.defaultView?.frameElement?.ownerDocument;
        return page?.location?.href || location.href;
      }),
    ),
  ];
};
