/**
 * What a person reads on the page, from its beginning.
 * @param {number} most
 */
most => linesOn(document).slice(0, most)
