/** What the form says beside its questions. @param {ReturnType<typeof neededFields>} form */
function saidBeside(form) {
  const {root, fieldsIn, holdsField, ownBox, labelsOf, fieldLabel, gridWords} = form;
  /** The text in the box around a field, without the field's own label. @param {Element} field @param {string} own */
  const statementOf = (field, own) => {
    const box = ownBox(field);
    const text = clean(rawText(box, onlyComplains));
    const others_ = clean(text.replace(own, ''));
    // "Add a job" doesn't say anything about a question
    const buttons = clean(deepAll(box, 'button, [role=button]').map(readIn).join(' '));
    return text.length < 5000 && others_ !== buttons ? others_ : '';
  };

  /** The words that a stylesheet adds to an element. @param {Element} element */
  const styledWords = element =>
    styledTexts(element)
      .map(content => clean(/^"(.*)"$/s.exec(content)?.[1]))
      .filter(text => /\p{L}{2,}\P{L}+\p{L}{2,}/u.test(text));

  /** The terms in a scrollable box beside a single tick box that accepts them. @param {Element} field */
  const termsBeside = field => {
    const found = [];
    for (let at = /** @type {Element | null} */ (field); at && at !== root && fieldsIn(at) < 2; at = up(at))
      found.push(at.previousElementSibling, at.nextElementSibling);
    return found
      .filter(part => part !== null)
      .filter(part => !holdsField(part) && /auto|scroll/.test(styleOf(part).overflowY) && readIn(part).length > 40);
  };

  /**
   * The explanations beside a question.
   * @param {Element} element
   * @param {string} label
   * @param {Element[]} own its fields: several of a group
   */
  const helpOf = (element, label, own = [element]) => {
    // An error message isn't a part of the question.
    const complains = (/** @type {Element | null} */ part) =>
      part !== null && [part.localName, part.id, classOf(part)].some(name => COMPLAINT.test(name));
    const describes = (/** @type {Element} */ field) => (field.getAttribute('aria-describedby') || '').split(/\s+/);
    const described = describes(element)
      // otherwise it explains one of several options
      .filter(id => !own.includes(element) || own.every(field => describes(field).includes(id)))
      .map(id => (id ? named(element, id) : null))
      .filter(part => !complains(part));
    let box = up(element);
    const writing = `${FIELD}, ${EDITORS}`;
    const alone = (/** @type {Element} */ around) =>
      deepAll(around, writing).filter(field => !own.includes(field)).length < (own.length > 1 ? 1 : 2);
    while (box && box !== root && textOf(box).length <= label.length && alone(box)) box = up(box);
    const hint = 'small, p, [class*="hint" i], [class*="help" i], [class*="desc" i], [class*="note" i]';
    const near =
      box && box !== root && alone(box)
        ? deepAll(box, `${hint}, span, em, i, div`)
            .filter(part => part.matches(hint) || isDateShape(readIn(part)))
            .filter(part => deepAll(part, writing).every(field => own.includes(field)))
        : [];
    // "OK, press Enter": a text that begins with a button or follows one in its line belongs to that.
    const ofButton = (/** @type {HTMLElement} */ part) => {
      const before_ = part.previousElementSibling;
      if (before_?.matches('button, [role=button]') && !UPLOADS.test(readIn(before_))) return true;
      const line = styleOf(part).display.startsWith('inline') ? up(part) : part;
      const start = line && !own.some(field => around(line, field)) && deepAll(line, 'button, [role=button]').map(readIn).find(Boolean);
      return Boolean(start) && !UPLOADS.test(String(start)) && readIn(/** @type {Element} */ (line)).startsWith(String(start));
    };
    const choice = '[type=checkbox], [role=checkbox]';
    const boxes = own.flatMap(part => (part.matches(choice) ? [part] : deepAll(part, choice)));
    const lone = boxes.length === 1 ? boxes.flatMap(termsBeside) : [];
    // A text with a star of its own, or with only the name of a document, is the next question.
    const isAsked = (/** @type {HTMLElement} */ part) => !own.some(field => around(part, field)) && (/[*✱]\W*$/.test(readIn(part)) || (namesDocument(readIn(part)) && readIn(part).split(' ').length < 3));
    // A hint belongs to the field beside it, or to the one whose question contains it.
    const questionsOf = (/** @type {Element[]} */ fields) => fields.filter(field => field.matches(FIELD)).flatMap(field => fieldLabel(field).from);
    const others_ = box && near.length ? questionsOf(deepAll(box, FIELD).filter(field => !own.includes(field))) : [];
    const theirs = others_.filter(words => (words.matches('td, th') || own.every(field => precedes(field, words))) && !questionsOf(own).includes(words));
    const isOwn = (/** @type {HTMLElement} */ part) => {
      if (theirs.some(words => around(words, part))) return false;
      let at = /** @type {Element | null} */ (part);
      while (at && !holdsField(at)) at = up(at);
      return !at || own.some(field => around(/** @type {Element} */ (at), field));
    };
    // An explanation of one of several options belongs to that option.
    const holdsSome = (/** @type {HTMLElement} */ part) => own.some(field => around(part, field)) && !own.every(field => around(part, field));
    const ofChoice = (/** @type {HTMLElement} */ part) => own.length > 1 && (holdsSome(part) || own.some(field => [field, ...labelsOf(field), ...(gridWords(field)?.from || [])].some(words => around(words, part))));
    // A text before the question belongs to the page, or to the question before.
    const question = box ? deepAll(box, '*').find(part => readIn(part) === label) : undefined, talk = near.length ? talkOver(element) : null;
    const isBefore = (/** @type {HTMLElement} */ part) => (question !== undefined && precedes(part, question) && !around(part, question)) || (talk !== null && around(talk, part));
    const hints = near.filter(part => isOwn(part) && !ofChoice(part) && !isBefore(part) && !COMPLAINT.test(classOf(part)) && !/alert/i.test(classOf(part)) && !ofButton(part) && !isAsked(part));
    const texts = [...described, ...hints, ...lone].filter(shown).map(readIn);
    texts.push(...boxes.flatMap(labelsOf).flatMap(styledWords));
    // The number of typed letters changes all the time: "Up to 400 characters (0)", "0 / 400".
    const counter = /(?<=(characters|caracteres|zeichen|caract[èe]res|tecken|tegn|tekens)\W*)\(\s*\d+\s*\)\s*$|(?<![\d/.])\d+\s*\/\s*(?=\d+\s*\p{L}*\W*$)/iu;
    return [...new Set(texts)]
      .map(text => text.replace(counter, ''))
      .filter(text => !(boxes.length === 1 && STATES.test(text))) // a switch's position
      // the text of an empty list
      .filter(text => text && !label.includes(text) && !(text.split(' ').length < 3 && isPromptText(text)))
      .join(' ')
      .slice(0, 8000);
  };

  return {...form, statementOf, helpOf};
}
