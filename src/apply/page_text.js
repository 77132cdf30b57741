/**
 * What a person reads on the page, from its beginning.
 * @param {number} most
 */
most => (document.body ? document.body.innerText.slice(0, most) : '')
