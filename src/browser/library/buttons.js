// Finds buttons by their looks, also those that are no button elements, and tells which one the page wants to be
// clicked.

/** Whether a button is filled with a colour of its own, as the main one is. @param {Element} button */
function isFilled(button) {
  const coloured = (/** @type {Element} */ part) => {
    const style = styleOf(part);
    const [red = 0, green = 0, blue = 0, shown = 1] = (style.backgroundColor.match(/[\d.]+/g) || []).map(Number);
    const most = Math.max(red, green, blue), least = Math.min(red, green, blue);
    return (shown > 0.5 && (most - least > 70 || most < 90)) || /gradient/.test(style.backgroundImage);
  };
  const inner = button.childElementCount === 1 ? [...button.children] : [];
  return [button, ...inner].some(coloured);
}

/** Whether a link looks like a button: it has a colour or a frame of its own. @param {Element} link */
function looksPressed(link) {
  const {borderTopStyle, borderLeftStyle, paddingLeft} = styleOf(link);
  const isFramed = borderTopStyle !== 'none' && borderLeftStyle !== 'none' && parseFloat(paddingLeft) > 3;
  return link.matches('[class*="btn" i], [class*="button" i]') || isFilled(link) || isFramed;
}

/** Of several buttons the one that stands out by its colour; null where none does, or more. @param {HTMLElement[]} buttons */
function mainOf(buttons) {
  const filled = buttons.filter(isFilled);
  return (filled.length === 1 && filled[0]) || null;
}

/**
 * Whether an element has a button that removes or changes it. Then it was added already, and isn't an option.
 * @param {Element} part
 */
const takesBack = part => deepAll(part, 'a, button, [role=button]').some(button => CHANGES.test(wordsOn(button)) || CLOSES.test(wordsOn(button)));

/**
 * Elements with these words that look like buttons, though they are boxes, texts or pictures.
 * @param {Element | Document} scope
 * @param {RegExp} says
 */
function drawnButtons(scope, says) {
  const real = `a[href], button, ${FIELDS}, summary, label, [role=button], [role=link], [role=option], [role=tab]`;
  const found = deepAll(scope, 'div, span, p, b, strong, em, td, li, a:not([href]), img, svg').filter(
    part =>
      part.childElementCount < 3 &&
      part.getElementsByTagName('*').length < 8 &&
      wordsOn(part).length < 50 &&
      says.test(wordsOn(part)) &&
      (styleOf(part).cursor === 'pointer' || (isFilled(part) && !talkAround(part))) &&
      shown(part) &&
      !nearest(part, real) &&
      !deepAll(part, real).length,
  );
  return found.filter(part => !found.some(inner => inner !== part && around(part, inner)));
}
