/**
 * Where the page is, and which of the selectors find anything in it.
 * @param {string[]} selectors
 */
selectors => ({
  path: location.pathname,
  present: Object.fromEntries(selectors.map(selector => [selector, document.querySelector(selector) !== null])),
})
