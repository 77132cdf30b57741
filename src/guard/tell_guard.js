/**
 * Passes a value to the guard's script in the page, which also gives it to frames of the same site. It calls none of
 * the page's functions, because these would see the value.
 * @param {string} name
 * @param {string} value
 * @returns {boolean} whether the page may send now
 */
(name, value) => {
  'use strict';
  /** @type {any} */ (window)[name] = value;
  return /** @type {any} */ (window).__qlAllowSubmit === true;
}
