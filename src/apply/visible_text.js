/**
 * Whether an element that fits the selector shows, with text of its own unless `any` is set.
 * @param {string} selector
 * @param {boolean} any
 */
(selector, any) => deepAll(document, selector).some(element => shown(element) && (any || textOf(element) !== ''))
