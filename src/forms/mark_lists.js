/**
 * Marks the lists that a page draws itself and calls nothing of the kind: what asks for a choice and can be clicked, and
 * buttons that open something and have a question of their own. They stay marked when they show an answer.
 * @param {Element} root
 */
function markLists(root) {
  const leads = 'a[href]:not([href=""], [href^="#"], [href^="javascript:"])';
  const others = `${FIELD}, ${TOGGLES}, label, ${leads}, [type=submit], [role=option], [role=menu], [role=listbox]`;
  // What one clicks to give a file may say "Choose a PDF".
  const givesFile = (/** @type {Element} */ part) =>
    !part.matches('[aria-haspopup=listbox], [role=combobox]') &&
    deepAll(root, '[type=file]').some(field => around(once('stand-in', /** @type {HTMLElement} */ (field), standIn) || field, part));
  /** Whether it opens a list and shows an answer already: an arrow stands at its end, and it is drawn like a field below a question. @param {HTMLElement} part @param {string} text */
  const showsAnswer = (part, text) => {
    if ([...part.children].some(child => /^[⌄˅▾▿▼⏷]$/u.test(textOf(child)))) return true;
    const isField = text !== '' && part.getBoundingClientRect().width > 100 && hasEdge(part) && isNamed(part) && !ADDS_MORE.test(text) && !nearest(part, AROUND);
    return isField && (arrowIn(part) === 'down' || once('arrow down', part, hasArrowDown)) && !foldedBy(part);
  };
  const blank = /^\W*(none|nenhum[ao]?|ningun[ao]|keine?|aucune?)\W*$/i;
  /** Whether a label stands over it, or right before it, that is no other field's. @param {any} part */
  const isNamed = part => {
    if (part.labels?.length) return true;
    for (let box = part, level = 0; box && box !== root && level < 4 && !deepAll(box, FIELDS).some(usable); box = up(box), ++level)
      if (box.previousElementSibling && [box.previousElementSibling, ...box.previousElementSibling.children].some(words => words.matches('label, legend') && textOf(words) !== '' && !deepAll(words, FIELDS).length)) return true;
    return false;
  };
  for (const part of deepAll(root, '*')) {
    if (wasList(part)) markList(part);
    if (!/-|^(button|div|span|a)$/.test(part.localName)) continue;
    // A list that unfolds where it stands, and shows one of its choices until then, or none.
    const folds = part.matches('[role=listbox][tabindex="0"]') && (part.hasAttribute('aria-expanded') || !deepAll(part, '[role=option]').some(rendered));
    if (folds && rendered(part) && !nearest(up(part), FIELD)) markList(part);
    const text = (part.textContent || '').trim();
    if (text.length > 200 || part.matches(others) || fieldBehind(part) || !rendered(part) || nearest(part, '[role=radio], [role=checkbox]')) continue;
    const named_ = /** @type {any} */ (part).labels?.length > 0 || part.hasAttribute('aria-labelledby');
    const asked = /** @type {any} */ (part).labels?.length > 0; // also where it opens a dialog of choices
    const opens = part.matches(':is(button, [role=button])[aria-haspopup]:not([aria-haspopup=false])') && named_ && (asked || !part.matches('[aria-haspopup=dialog]'));
    const helps = part.matches('button[tabindex="-1"]'); // whoever types is in its field
    // "None", or "Select" on each of several cards: one of them is chosen, and no list opens.
    const isChoice = () => askedByClicks(root).some(({choices, over}) => (blank.test(text) || /\?\W*$/.test(textOf(over))) && choices.some(choice => around(choice, part)));
    const isClicked = part.tabIndex >= 0 || styleOf(part).cursor === 'pointer';
    const asks = !helps && isClicked && text.length < 40 && (((isPromptText(text) || blank.test(text)) && !isChoice()) || isDateShape(text) || isDay(text) || showsAnswer(part, text));
    // The words may lie over what takes the click.
    const under = !opens && !asks && !helps && text.length < 40 && isPromptText(text) ? part.parentElement?.querySelector(':scope > [tabindex="0"]') : null;
    if (under && textOf(under) === '' && !under.matches(others) && !deepAll(under, FIELDS).some(rendered) && rendered(under)) markList(under);
    // Or it is drawn like a blank field, with an arrow at its end.
    const isBlankBox = part.localName !== 'button' && text === '' && part.tabIndex >= 0 && part.getBoundingClientRect().width > 100 && !deepAll(part, FIELDS).some(rendered);
    if (isBlankBox && once('arrow down', part, hasArrowDown)) markList(part);
    // It shows the code of a country, before the rest of a phone number.
    const dials = isClicked && /^\W*\+\d{1,4}\W*$/.test(text);
    if (!opens && !asks && !dials) continue;
    // A real list may lie beside it, or a place for files behind it.
    const takesFile = (/** @type {Element} */ field) => field.matches('[type=file]') && !part.matches('[aria-haspopup=listbox], [role=combobox]');
    const real = (/** @type {any} */ field) => (field.localName === 'select' ? seen(field) || offersChoices(field) : usable(field) || takesFile(field));
    const outer = up(up(part) || part);
    const boxes = [part, up(part), outer && deepAll(outer, 'label').length < 2 ? outer : null]; // in a row of fields it is another one's
    const beside = boxes.some(box => box && box !== root && deepAll(box, 'select, input').some(real));
    const names = (part.getAttribute('aria-labelledby') || '').split(/\s+/).map(id => textOf(id ? named(part, id) : null));
    if ((beside && !dials) || UPLOADS.test(text) || FILE.test(text) || namesDocument([text, ...names].join(' ')) || givesFile(part)) continue;
    if (nearest(up(part), FIELD) || deepAll(part, FIELD).length) continue; // an element and the field in it are one question
    markList(part);
  }
}
