// Types into the box of an edit form, after looking once more whether it is that box; null when it isn't.
(/** @type {any} */ form, /** @type {string} */ id, /** @type {string} */ text) => {
  const box = liBox(form);
  if (!box || idOf(box) !== id) return null;
  return liType(box, text);
};
