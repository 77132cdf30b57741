// For a switch with a word on each side ("No o Yes"): the side with this word. Some switches only take the first click
// there.
(
  /** @this {HTMLElement} @param {boolean} yes */
  function (yes) {
    const box = nearest(this, 'label') || standIn(this) || this;
    const words = deepAll(box, '*').filter(part => !part.firstElementChild && textOf(part) !== '' && seen(part));
    const saysNo = (/** @type {string} */ text) => /^(n\p{L}*|off|aus|uit|des\p{L}+|in\p{L}+)$/iu.test(text);
    const sides = [...new Set(words.map(textOf))]; // the handle may contain one of the words, too
    return sides.length === 2 && sides.filter(saysNo).length === 1 ? words.find(part => saysNo(textOf(part)) !== yes) : null;
  }
)
