/**
 * Gives the guard in the page one value, which it hands on to its frames of the same site. Nothing of the page's own is
 * called: it would see the value.
 * @param {string} name
 * @param {string} value
 * @returns {boolean} whether the page may send now
 */
(name, value) => {
  'use strict';
  /** @type {any} */ (window)[name] = value;
  return /** @type {any} */ (window).__qlAllowSubmit === true;
}
