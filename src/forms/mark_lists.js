/**
 * Marks lists that a page draws without declaring them: elements that ask for a choice and can be clicked, and buttons
 * that open something and have a question of their own. They stay marked when they show an answer.
 * @param {Element} root
 */
function markLists(root) {
  const leads = 'a[href]:not([href=""], [href^="#"], [href^="javascript:"])';
  const others = `${FIELD}, ${TOGGLES}, label, ${leads}, [type=submit], [role=option], [role=menu], [role=listbox]`;
  // A button for choosing a file may say "Choose a PDF".
  const givesFile = (/** @type {Element} */ part) =>
    !part.matches('[aria-haspopup=listbox], [role=combobox]') &&
    deepAll(root, '[type=file]').some(field => around(once('stand-in', /** @type {HTMLElement} */ (field), standIn) || field, part));
  /**
   * Whether an element is a list that already shows an answer: it has an arrow at its end, and looks like a field below
   * a question.
   * @param {HTMLElement} part
   * @param {string} text
   */
  const showsAnswer = (part, text) => {
    if ([...part.children].some(child => /^[⌄˅▾▿▼⏷]$/u.test(textOf(child)))) return true;
    const isField = text !== '' && part.getBoundingClientRect().width > 100 && hasEdge(part) && isNamed(part) && !ADDS_MORE.test(text) && !nearest(part, AROUND);
    return isField && (arrowIn(part) === 'down' || once('arrow down', part, hasArrowDown)) && !foldedBy(part);
  };
  const blank = /^\W*(none|nenhum[ao]?|ningun[ao]|keine?|aucune?)\W*$/i;
  /** Whether an element has a label of its own above or before it. @param {any} part */
  const isNamed = part => {
    if (part.labels?.length) return true;
    for (let box = part, level = 0; box && box !== root && level < 4 && !deepAll(box, FIELDS).some(usable); box = up(box), ++level)
      if (box.previousElementSibling && [box.previousElementSibling, ...box.previousElementSibling.children].some(words => words.matches('label, legend') && textOf(words) !== '' && !deepAll(words, FIELDS).length)) return true;
    return false;
  };
  for (const part of deepAll(root, '*')) {
    if (wasList(part)) markList(part);
    if (!/-|^(button|div|span|a)$/.test(part.localName)) continue;
    // A list that opens in place, and until then shows the chosen option or none.
    const folds = part.matches('[role=listbox][tabindex="0"]') && (part.hasAttribute('aria-expanded') || !deepAll(part, '[role=option]').some(rendered));
    if (folds && rendered(part) && !nearest(up(part), FIELD)) markList(part);
    const text = (part.textContent || '').trim();
    if (text.length > 200 || part.matches(others) || fieldBehind(part) || !rendered(part) || nearest(part, '[role=radio], [role=checkbox]')) continue;
    const named_ = /** @type {any} */ (part).labels?.length > 0 || part.hasAttribute('aria-labelledby');
    const asked = /** @type {any} */ (part).labels?.length > 0; // even if it opens a dialog with options
    const opens = part.matches(':is(button, [role=button])[aria-haspopup]:not([aria-haspopup=false])') && named_ && (asked || !part.matches('[aria-haspopup=dialog]'));
    const helps = part.matches('button[tabindex="-1"]'); // its field is used by typing
    // "None", or "Select" on each of several cards, is an option itself and doesn't open a list.
    const isChoice = () => askedByClicks(root).some(({choices, over}) => (blank.test(text) || /\?\W*$/.test(textOf(over))) && choices.some(choice => around(choice, part)));
    const isClicked = part.tabIndex >= 0 || styleOf(part).cursor === 'pointer';
    const asks = !helps && isClicked && text.length < 40 && (((isPromptText(text) || blank.test(text)) && !isChoice()) || isDateShape(text) || isDay(text) || showsAnswer(part, text));
    // The text may lie over the element that takes the click.
    const under = !opens && !asks && !helps && text.length < 40 && isPromptText(text) ? part.parentElement?.querySelector(':scope > [tabindex="0"]') : null;
    if (under && textOf(under) === '' && !under.matches(others) && !deepAll(under, FIELDS).some(rendered) && rendered(under)) markList(under);
    // Or it looks like a blank field with an arrow at its end.
    const isBlankBox = part.localName !== 'button' && text === '' && part.tabIndex >= 0 && part.getBoundingClientRect().width > 100 && !deepAll(part, FIELDS).some(rendered);
    if (isBlankBox && once('arrow down', part, hasArrowDown)) markList(part);
    // It shows a country's code before the rest of a phone number.
    const dials = isClicked && /^\W*\+\d{1,4}\W*$/.test(text);
    if (!opens && !asks && !dials) continue;
    // There may be a real list beside it, or a file field behind it.
    const takesFile = (/** @type {Element} */ field) => field.matches('[type=file]') && !part.matches('[aria-haspopup=listbox], [role=combobox]');
    const real = (/** @type {any} */ field) => (field.localName === 'select' ? seen(field) || offersChoices(field) : usable(field) || takesFile(field));
    const outer = up(up(part) || part);
    // in a row of fields, that label belongs to another one
    const boxes = [part, up(part), outer && deepAll(outer, 'label').length < 2 ? outer : null];
    const beside = boxes.some(box => box && box !== root && deepAll(box, 'select, input').some(real));
    const names = (part.getAttribute('aria-labelledby') || '').split(/\s+/).map(id => textOf(id ? named(part, id) : null));
    if ((beside && !dials) || UPLOADS.test(text) || FILE.test(text) || namesDocument([text, ...names].join(' ')) || givesFile(part)) continue;
    // an element and the field inside of it are the same question
    if (nearest(up(part), FIELD) || deepAll(part, FIELD).length) continue;
    markList(part);
  }
}
