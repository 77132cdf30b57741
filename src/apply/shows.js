/**
 * Whether an element that fits the selector shows, with text of its own where that is asked for.
 * @param {string} selector
 * @param {boolean} text
 */
(selector, text) => deepAll(document, selector).some(element => shown(element) && (!text || textOf(element) !== ''))
