/**
 * Gives the guard in the page, and in its frames of the same site, one value. Nothing of the page's own is called: it
 * would see the value.
 * @param {string} name
 * @param {string} value
 * @returns {boolean} whether the page may send now
 */
(name, value) => {
  'use strict';
  /** @param {any} page */
  const tell = page => {
    page[name] = value;
    for (let i = 0; page[i]; ++i)
      try {
        tell(page[i]);
      } catch {}  // another site's
  };
  tell(window);
  return /** @type {any} */ (window).__qlAllowSubmit === true;
}
