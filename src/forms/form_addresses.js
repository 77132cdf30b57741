/**
 * The addresses of the documents that contain the form's fields and questions. A frame without an address has that of
 * its page.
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
