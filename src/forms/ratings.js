/**
 * Adds ratings: rows of equal signs, mostly stars. The options are their numbers.
 * @param {Element} root
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {(element: Element) => boolean} foreign whether an element is no part of the form, or read in another way
 * @param {(at: Element, control: object, members?: Element[]) => void} add
 * @returns {Element[]} what can be pressed there
 */
function addRatings(root, {context, ownLabel, says, isRequired, isTool}, foreign, add) {
  /** The picture that a stylesheet draws on an element, or the letter from a font of signs. @param {Element} part */
  const paintedOn = part => {
    const {backgroundImage, maskImage} = styleOf(part), {content} = getComputedStyle(part, '::before');
    return [/^".+"$/.test(content) ? content : '', backgroundImage, maskImage].filter(one => one !== 'none').join('');
  };
  /** The look of a sign, which is the same whether it is chosen or not. @param {Element} part */
  const signOf = part => {
    const drawn = deepAll(part, 'path, use, img')[0];
    const picture = drawn ? ['d', 'href', 'src'].map(name => drawn.getAttribute(name)).find(Boolean) : part.querySelector('i, svg') ? 'drawn' : paintedOn(part);
    const words = textOf(part);
    return picture || (words && !/[\p{L}\p{N}]/u.test(words)) ? `${part.localName} ${words} ${picture}` : '';
  };
  /** Whether elements of equal size stand in one line. @param {Element[]} parts */
  const inLine = parts => {
    const boxes = parts.map(part => part.getBoundingClientRect()), start = boxes[0];
    return start !== undefined && boxes.every(({top, width, height}) =>
      Math.abs(top - start.top) < 5 && Math.abs(width - start.width) < 12 && Math.abs(height - start.height) < 5 && width > 8 && width < 80 && height > 8 && height < 80);
  };
  const presses = (/** @type {Element} */ part) =>
    [part, ...deepAll(part, '*')].some(inner => inner.matches('[role=radio], [tabindex]') || styleOf(inner).cursor === 'pointer');
  return deepAll(root, 'div, span, ul, ol, p, [role=radiogroup]').flatMap(row => {
    const known = row.hasAttribute('data-ql-rating');
    const stars = /** @type {HTMLElement[]} */ ([...row.children]).filter(rendered);
    if (stars.length < 3 || stars.length > 10 || foreign(row) || isTool(row) || !seen(row)) return [];
    if (!known) {
      const signs = stars.map(signOf);
      // the page has already given some stars
      const turns = signs.filter((sign, i) => i > 0 && sign !== signs[i - 1]).length;
      if (signs.includes('') || turns > 1 || !inLine(stars) || !stars.every(presses)) return [];
      if (deepAll(row, `${FIELDS}, a, [draggable=true]`).length || nearest(row, '[role=slider], [role=toolbar], nav, header, footer, button')) return [];
    }
    const own = ownLabel(row),
      label = says(own.text) ? own : context(row);
    if (!label.text) return [];
    row.setAttribute('data-ql-rating', row.getAttribute('data-ql-rating') || looksOf(/** @type {HTMLElement} */ (stars.at(-1))));
    add(row, {
      id: idOf(row),
      kind: 'buttons',
      type: 'rating',
      label: label.text,
      name: row.id,
      placeholder: '',
      autocomplete: '',
      required: isRequired([row, ...stars], label),
      maxLength: 0,
      multiple: false,
      options: stars.map((star, i) => drawnChoice(star, String(i + 1), deepAll(star, '[role=radio]')[0] || star)),
    }, stars);
    return stars;
  });
}
