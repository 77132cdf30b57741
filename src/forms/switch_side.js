// Of a switch with a word on each side, as in "No o Yes", the one that says this. Some only take the click there, until they have
// been set for the first time.
(
  /** @this {HTMLElement} @param {boolean} yes */
  function (yes) {
    const box = nearest(this, 'label') || standIn(this) || this;
    const words = deepAll(box, '*').filter(part => !part.firstElementChild && textOf(part) !== '' && seen(part));
    const saysNo = (/** @type {string} */ text) => /^(n\p{L}*|off|aus|uit|des\p{L}+|in\p{L}+)$/iu.test(text);
    const sides = [...new Set(words.map(textOf))]; // the handle may show one of them, too
    return sides.length === 2 && sides.filter(saysNo).length === 1 ? words.find(part => saysNo(textOf(part)) !== yes) : null;
  }
)
