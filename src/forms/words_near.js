// Finds the text near a field that is about this field, or about it and others.

/** Whether a text is visible above or left of an element, though it comes later in the page's code. @param {Element} words @param {Element} element */
const liesOver = (words, element) => {
  const own = words.getBoundingClientRect(),
    box = element.getBoundingClientRect();
  const above = own.top < box.top + box.height / 2 && own.bottom > box.top - 40 && own.left < box.right && own.right > box.left;
  const left = own.right <= box.left + 2 && own.top < box.bottom && own.bottom > box.top;
  return own.height > 0 && box.height > 0 && (above || left);
};

/** Whether a text is drawn smaller or lighter than the one above it, as explanations are. @param {Element} words @param {Element} over */
const explains = (words, over) => {
  /** @type {(part: Element) => Element} */
  const inmost = part => {
    const inner = part.childElementCount === 1 ? part.firstElementChild : null;
    return inner && readIn(inner) === readIn(part) ? inmost(inner) : part;
  };
  const own = styleOf(inmost(words)),
    other = styleOf(inmost(over));
  return (
    /hint|help|desc|note|sub-?(title|text)/i.test(classOf(words)) ||
    parseFloat(own.fontSize) < parseFloat(other.fontSize) ||
    Number(own.fontWeight) < Number(other.fontWeight)
  );
};

/** Finds the text near each field. @param {ReturnType<typeof boxesLaidOut>} form */
function wordsNear(form) {
  const {root, marked, says, fieldsIn, holdsField, isTool, labelsOf, sharedNames, ownLabel, laidOut} = form;
  const agrees = new RegExp(`${marked.agrees}|privac|datenschutz|confidentialit`, 'i');
  /**
   * The question of a chat before an element: its last line. If he is asked to agree, everything since his last answer.
   * @param {Element} element
   * @returns {Words | null}
   */
  const askedLast = element => {
    const said = saidBefore(element), last = said.at(-1);
    if (!last) return null;
    // the text at the time of the question
    const wordsOf = (/** @type {Element} */ one) => readIn(one).replace(/\s*\d{1,2}[:.]\d\d( ?[ap]m)?\W*$/i, '');
    const all = clean(said.map(wordsOf).join(' '));
    return agrees.test(all) ? {text: all, from: said} : {text: wordsOf(last), from: [last]};
  };
  /** The question of a chat that has a single text field without a label. @param {Element} element */
  const askedInTalk = element => {
    const writes = deepAll(root, 'input, textarea').filter(field => !field.matches('[type=file]') && usable(field));
    if (writes.length !== 1 || labelsOf(element).some(label => textOf(label) !== '')) return null;
    return askedLast(element);
  };
  /** The label of a group of fields. @returns {Words} */
  const groupLabel = (/** @type {Element} */ element) => {
    if (element.localName === 'fieldset') {
      for (let child = element.firstElementChild; child; child = child.nextElementSibling)
        if (child.localName === 'legend' && readIn(child)) return {text: readIn(child), from: [child]};
      // A label that isn't connected to any field counts, too.
      const start = /** @type {any} */ (element.firstElementChild);
      if (start?.localName === 'label' && !start.control && says(readIn(start))) return {text: readIn(start), from: [start]};
    }
    if (element.matches('[role=group],[role=radiogroup]')) {
      const own = ownLabel(element);
      if (own.from[0] !== element) return own; // text inside the element isn't its label
      if (!says(own.text)) return none; // "checkbox-group"
      const drawn = before(element); // the same text with its star
      return own.text && drawn.text.startsWith(own.text) ? drawn : {text: own.text, from: []};
    }
    // The name may be on the box that is drawn around the field.
    const names = element.matches('[aria-labelledby]:not([role])') && fieldsIn(element) === 1 ? ownLabel(element) : none;
    if (names.text && names.from[0] !== element) return names;
    const inner = element.shadowRoot?.querySelector('fieldset[aria-labelledby],[role=radiogroup],[role=group]');
    const words = inner ? ownLabel(inner) : none;
    // Custom elements may get their question as a child, to show it in a slot.
    const given = words.text ? undefined : [...element.children].find(child => /label|legend/i.test(child.slot));
    return given ? {text: readIn(given), from: [given]} : words;
  };

  /** The plain text before an element, back to the previous field. @param {Element} element @returns {Words} */
  const looseBefore = element => {
    let text = '',
      own = false;
    for (let node = element.previousSibling; node; node = node.previousSibling) {
      const part = /** @type {Element} */ (node);
      if (node.nodeType === 3) {
        own ||= clean(node.nodeValue) !== '';
        text = node.nodeValue + text;
      } else if (node.nodeType === 1 && part.localName === 'br') {
        if (CURRENCY.test(clean(text))) text = ''; // "Desired pay<br>$ <input>"
        else if (clean(text)) break;
      } else if (node.nodeType === 1) {
        // A text between two options belongs to the first one.
        if (holdsField(part) && element.matches('[type=radio], [type=checkbox]')) return none;
        const {control} = /** @type {any} */ (part); // the text before it belongs to another option
        if (holdsField(part) || (control && control !== element) || !styleOf(part).display.startsWith('inline')) break;
        text = `${readIn(part)} ${text}`;
      }
    }
    const words = clean(text);
    return own && /\p{L}{2}|(\p{L}\.){2}/u.test(words) && says(words) ? {text: words, from: []} : none;
  };

  /** The label of a whole question that the page has connected to its first option. @param {any} element @returns {Words} */
  const tiedQuestion = element => {
    const label = /** @type {HTMLElement | undefined} */ (element.labels?.[0]);
    return label && !labelsOf(element).includes(label) && precedes(label, element) && says(readIn(label)) ? {text: readIn(label), from: [label]} : none;
  };

  /** The nearest text before or above an element, back to the previous field. @returns {Words} */
  const before = (/** @type {Element} */ element, /** @type {(part: Element) => boolean} */ skip = () => false, field = element) => {
    // Before the field of a list stand its chosen options, and before a field for several entries those that were
    // added.
    const isList = field.matches('input') && isListField(field), line = field.getBoundingClientRect();
    const frame = field.matches('input') && (isList || !hasEdge(field)) ? once('frame around', field, frameAround) : null;
    if (frame && !frame.hasAttribute('data-ql-first')) frame.setAttribute('data-ql-first', textOf(frame));
    const isNew = (/** @type {Element} */ part) => !frame?.getAttribute('data-ql-first')?.includes(readIn(part));
    const isInFrame = (/** @type {Element} */ part) =>
      // with several fields, one of them may stand above the text
      frame !== null && around(frame, part) && part.localName !== 'label' && ((isList && isInLine(part, line)) || isNew(part) || takesBack(part));
    // A button before a list opens the list, and one before a tick box does something else.
    const box = '[type=checkbox], [type=radio]';
    const follows = element.matches(`input[role=combobox], input[aria-autocomplete], ${box}`) || (fieldsIn(element) === 1 && element.querySelector(box) !== null);
    const list = nearest(up(field), '[role=combobox]'); // the text in it is the chosen option
    const isChoice = (/** @type {Element} */ part) => isInFrame(part) || (list !== null && around(list, part)) || (follows && part.matches('button, [role=button]'));
    // Before a tick box may stand the text of another one.
    const isOthers = (/** @type {any} */ part) => part.control?.matches('[type=radio], [type=checkbox]') && !around(element, part.control);
    // In a group with a question of its own, the text above the fields explains that question.
    const group = nearest(up(element), 'fieldset[aria-describedby], [role=group][aria-describedby], [role=radiogroup][aria-describedby]');
    const described = group && groupLabel(group).text ? (group.getAttribute('aria-describedby') || '').split(/\s+/) : [];
    // Before an editor may stand the text that it shows while it is blank.
    const isInEditor = (/** @type {Element} */ part) => {
      const [own, whole] = [part, field].map(one => one.getBoundingClientRect());
      return field.matches(EDITORS) && own !== undefined && whole !== undefined && own.top >= whole.top - 4 && own.bottom <= whole.bottom + 4 && own.left >= whole.left - 4;
    };
    const fits = (/** @type {Element} */ part) =>
      says(readIn(part)) && !isInEditor(part) && !skip(part) && !isTool(part) && !isChoice(part) && !isOthers(part) && !described.includes(part.id);
    // A single field, or all options of one question.
    const parent = up(element) || element;
    const choice = /** @type {HTMLInputElement | null} */ (element.matches(box) ? element : element.querySelector(box));
    const alone = element.localName === 'table' || [...laidOut.values()].some(({box: table}) => table === element) || fieldsIn(parent) < 2 || (choice?.name && fieldsIn(parent) === parent.querySelectorAll(`[name="${CSS.escape(choice.name)}"]`).length);
    // otherwise it is the form's title
    const asks = (/** @type {Element} */ part) => up(element) !== root || /[?*✱]\W*$/.test(readIn(part));
    const loose = isList && frame !== null && around(frame, up(element)) ? none : looseBefore(element);
    let apart = false; // separated by the end of a line or a paragraph
    for (let part = element.previousElementSibling; part && !holdsField(part); part = part.previousElementSibling) {
      apart ||= /^(br|p)$/.test(part.localName);
      if (fits(part)) {
        // "<b>Referee 1</b><br>Name <input>", "When could you start? <small>(dd/mm/yyyy)</small><br><input>"
        const at = loose.text.indexOf(readIn(part));
        if (loose.text && (at < 0 ? apart : /\p{L}{2}/u.test(loose.text.slice(0, at)))) return loose;
        // A question in a box of its own may stand above its explanation, and so may one with a star. The cells of a
        // row stand side by side.
        const over = styleOf(part).display === 'table-cell' ? null : part.previousElementSibling;
        const asked = over && (alone ? asks(over) : /[*✱]\W*$/.test(readIn(over)));
        // the star belongs to the question
        const isMarked_ = over && /[*✱]\W*$/.test(readIn(over)) && !/[?*✱:]\W*$/.test(readIn(part));
        if (asked && fits(over) && !holdsField(over) && (explains(part, over) || isMarked_)) continue;
        const words = fieldsIn(element) > 1 && part.childElementCount === fieldsIn(element) ? column(part, field) : part;
        return (saidLast(part).length || talkAround(part) ? askedLast(element) : null) || {text: readIn(words), from: [words]};
      }
    }
    if (loose.text) return loose;
    // the option's own text follows behind it
    if (field.matches('[type=radio], [type=checkbox], [role=radio], [role=checkbox]')) return none;
    for (let part = element.nextElementSibling; part && !holdsField(part); part = part.nextElementSibling)
      if (fits(part) && liesOver(part, element) && readIn(part) !== clean(field.getAttribute('placeholder'))) return {text: readIn(part), from: [part]};
    return none;
  };

  /**
   * The question around an element. With `alone`, only if it belongs to no other field.
   * @returns {Words}
   */
  const above = (/** @type {Element} */ element, /** @type {boolean} */ alone, /** @type {(part: Element) => boolean} */ skip = () => false) => {
    for (let at = /** @type {Element | null} */ (element); at && at !== root; at = up(at)) {
      if (alone && fieldsIn(at) > 1) break;
      let words = groupLabel(at);
      if (alone && !words.text && fieldsIn(up(at) || at) > 1) break; // the text before it also belongs to others
      if (at.localName === 'form') return words; // what stands before the form asks nothing
      if (!words.text) words = before(at, skip, element);
      if (words.text) return words;
    }
    return none;
  };
  /** The line of text at the beginning of a box, before its fields. @param {Element} box */
  const openingLine = box => {
    let text = '';
    for (const node of box.childNodes) {
      const part = /** @type {Element} */ (node);
      if (node.nodeType === 3) text += node.nodeValue;
      else if (part.localName === 'br' && clean(text)) return clean(text);
      else if (node.nodeType === 1 && (holdsField(part) || !styleOf(part).display.startsWith('inline'))) return '';
      else if (node.nodeType === 1) text += ` ${readIn(part)} `;
    }
    return '';
  };
  /**
   * The text above a field and its neighbours, and the box around these: "Passport" above "Number" and "Valid until".
   * @param {Element} element
   * @returns {Words & {box?: Element}}
   */
  const wordsOver = element => {
    const shared = sharedNames(element);
    if (shared.length) return {text: clean(shared.map(readIn).join(' ')), from: shared};
    for (let at = up(element); at && at !== root && at.localName !== 'form'; at = up(at)) {
      if (fieldsIn(at) < 2) continue;
      const words = groupLabel(at);
      if (words.text) return {...words, box: at};
      const line = fieldsIn(at) < 5 ? openingLine(at) : '';
      if (line) return {text: line, from: [], box: at};
      const label = /** @type {any} */ (before(at).from[0]);
      // A label connected to the first option leaves that option its own text.
      const isOver = label?.localName === 'label' && (!label.control || (around(at, label.control) && label.control.labels.length > 1));
      if (label?.localName === 'th' || isOver) return {text: readIn(label), from: [label], box: at};
    }
    return none;
  };
  /**
   * The text before a field and its neighbours in the same line: "Dates (mm/yyyy)" before "From" and "To".
   * @param {Element} element
   * @returns {Words & {box?: Element}}
   */
  const beforeRow = element => {
    let box = up(element);
    while (box && box !== root && fieldsIn(box) < 2) box = up(box);
    const words = box && box !== root && fieldsIn(box) < 4 ? before(box) : none;
    const line = element.getBoundingClientRect();
    return box && words.text && words.from.every(part => isInLine(part, line)) ? {...words, box} : none;
  };
  /**
   * The notation of dates that is written behind a line of several fields. `own`: it belongs to this field, because it
   * stands right behind it or is connected to it.
   * @param {Element} element
   */
  const shapeOfLine = element => {
    let box = up(element);
    while (box && box !== root && !DATE_SHAPE.test(readIn(box))) box = up(box);
    if (!box || fieldsIn(box) < 2 || fieldsIn(box) > 8) return null;
    const last = deepAll(box, FIELD).filter(holdsField).at(-1);
    if (!last) return null;
    const line = last.getBoundingClientRect(); // in a narrow window the others may stand in the line before
    const words = deepAll(box, 'span, small, em, i, p, div').find(part => !holdsField(part) && DATE_SHAPE.test(readIn(part)) && precedes(last, part) && isInLine(part, line));
    if (!words) return null;
    const tied = words.id !== '' && (element.getAttribute('aria-describedby') || '').split(/\s+/).includes(words.id);
    return {text: readIn(words), own: tied || last === element};
  };
  /** The question around an element, even if it is shared with other fields. @param {Element} element */
  const context = element => once('context', element, () => above(element, false));

  return {...form, askedInTalk, groupLabel, tiedQuestion, before, above, openingLine, wordsOver, beforeRow, shapeOfLine, context};
}
