/** Which questions must be answered. @param {ReturnType<typeof fieldLabels>} form */
function neededFields(form) {
  const {root, marked, fieldsIn, holdsField, ownBox, labelsOf, sharedNames, ownLabel, before, wordsOver, beforeRow} = form;
  // Some forms only mark optional questions.
  const allNeeded = new RegExp(
    '(\\b(all|every) (the |these )?(questions?|fields?|items?)|\\btod[oa]s (os|as|los|las) (campos|perguntas|preguntas)|\\balle (felder|fragen|angaben))' +
      `\\b[^.*✱]*(${marked.required}|\\b(must be|need to be|devem ser|deben|auszuf[üu]llen|zu beantworten)\\b)`,
    'i',
  );
  const lacking = new RegExp(marked.lacking, 'i');
  const mayStayBlank = new RegExp(`${marked.optional}|${marked.conditional}`, 'i'), free = new RegExp(marked.optional, 'i');
  const freeMark = new RegExp(`(^|\\()\\W*(${marked.optional})\\W*($|\\))`, 'i');
  const skips = fieldsIn(root) < 2 && deepAll(root, 'button, [role=button], a').some(button => SKIPS.test(textOf(button)) && seen(button));
  /** Whether a question is marked as optional, in its text or beside it. @param {string} words @param {Element} field */
  const isFree = (words, field) => {
    const box = ownBox(field);
    return skips || free.test(words) || (box !== field && ([box, ...deepAll(box, 'span, small, em, i, p, div')].some(part => freeMark.test(readIn(part))) || styledTexts(box).some(text => freeMark.test(text))));
  };
  const wholeText = textOf(root);
  const needsAll = allNeeded.test(wholeText) && !/[*✱]/.test(wholeText);
  /** Whether a question is required because the form says so of all questions, and this one isn't marked otherwise. @param {string} label @param {string} beside */
  const isOneOfAll = (label, beside = '') => needsAll && !lacking.test(label) && !mayStayBlank.test(`${label} ${beside}`);

  // Required questions are marked with a star or a word, in their text or right beside it.
  const mark = new RegExp(`^\\W*(${marked.required})?\\W*$`, 'i');
  const marks = (/** @type {string} */ text) => /[*✱]|\p{L}/u.test(text) && mark.test(text);
  // Many stars and "(required)" marks aren't text but drawn by a stylesheet.
  const isStarred = (/** @type {Element} */ words) => styledTexts(words).some(text => /[*✱]/.test(text) || marks(text));
  const isMarkedBeside = (/** @type {Element} */ words) => {
    for (let at = /** @type {Element | null} */ (words); at && at !== root && !holdsField(at); at = up(at)) {
      if ([at.previousElementSibling, at.nextElementSibling].some(part => part && marks(textOf(part)))) return true;
      // "<label>Name</label> *": a star between two fields belongs to the first one.
      const {previousSibling: first, nextSibling: next} = at;
      if ([next, at.previousElementSibling ? null : first].some(node => node?.nodeType === 3 && marks(node.textContent || ''))) return true;
      const outer = up(at);
      if (!outer || readIn(outer).length > readIn(at).length + 3) return false;
      if (fieldsIn(outer) < 2 && /[*✱]\W*$/.test(readIn(outer)) && !/[*✱]/.test(readIn(at))) return true; // "<label>Town</label> *"
    }
    return false;
  };
  /** The visible text of a question whose label is only meant for screen readers. @param {Element} field @param {Words} label @returns {Words} */
  const asShown = (field, label) => {
    const plain = (/** @type {string} */ words) => words.replace(/^[^\p{L}]+|[^\p{L}\p{N}]+$/gu, '');
    for (let at = /** @type {Element | null} */ (field); at && at !== root; at = up(at))
      for (let part = at.previousElementSibling; part; part = part.previousElementSibling) {
        if (holdsField(part)) return label;
        if (plain(readIn(part)) === plain(label.text)) return {text: readIn(part), from: [part]};
      }
    return label;
  };
  // Libraries that check forms have their own attributes for required answers. One of them adds these to every tick
  // box.
  const isChecked = (/** @type {Element} */ element) =>
    [...element.attributes].some(
      ({name, value}) =>
        (/^data-((is|rule|parsley|validation|fv|bv)-)?(required|not-?empty)$/.test(name) && !/^(false|0|no)$/i.test(value)) ||
        (name === 'data-val-required' && !element.matches('[type=checkbox]')) ||
        (/^data-(validat\w*|rules?|vv-rules)$/.test(name) && /(^|[\s|,;[{'"])required($|[\s|,;\]}'":])/.test(value)),
    );
  /** Labels without their marks: "Date of birth" for "Date of birth Required". @type {Map<string, string>} */
  const unmarked = new Map(),
    needed = new Set(); // fields that are marked as required by a word
  const atEnd = new RegExp(`\\s*\\(\\W*(${marked.required})\\W*\\)\\W*$`, 'i'),
    freeWord = new RegExp(`^(${marked.optional})$`, 'i');
  /** Whether a part of a label isn't the question itself, but a hint, an error message, a sign or a link. @param {Element} part @param {string} words */
  const isAside = (part, words) =>
    (TAKES_SEVERAL.test(words) && words.split(' ').length < 10 && !/\?/.test(words)) ||
    countsLetters(words) ||
    onlyComplains(part) ||
    (part.matches('[class*="material-" i], [class*="symbols" i]') && /^[a-z_]+$/.test(words)) ||
    (part.matches('[class*="info" i], [class*="tip" i], [class*="help" i]') && words.length < 2) ||
    part.matches('[role=tooltip]') ||
    (part.localName === 'a' && (READS_MORE.test(words) || /[*✱]\W*$/.test(part.previousSibling?.textContent || '')));
  for (const part of deepAll(root, 'span, em, i, b, strong, small, abbr, sup, font, div, a')) {
    const words = textOf(part), plain = !part.childElementCount;
    const isMark_ = plain && (freeWord.test(words) || (marks(words) && /\p{L}/u.test(words)));
    if (!words || holdsField(part) || !(isMark_ || isAside(part, words))) continue;
    const isWords = (/** @type {Element} */ at) => !holdsField(at) || (fieldsIn(at) < 2 && nearest(at, 'label') !== null);
    for (let at = up(part), level = 0; at && at !== root && isWords(at) && level < 3; at = up(at), ++level) {
      const whole = readIn(at), left = clean(` ${unmarked.get(whole) || whole} `.replace(` ${words} `, ' '));
      if (!/\p{L}/u.test(left)) continue;
      unmarked.set(whole, left);
      if (isMark_ && !freeWord.test(words)) needed.add(whole);
    }
  }
  const withoutMarks = (/** @type {string} */ text) => unmarked.get(text) || text.replace(atEnd, '') || text;

  /** @param {any[]} elements @param {Words} label @returns {boolean} */
  const isRequired = (elements, label) => {
    const silent = label.text !== '' && elements[0] && label.from.every(part => elements.includes(part));
    return saysRequired(elements, silent ? asShown(elements[0], label) : label);
  };
  const starred = (/** @type {Words} */ words) => /[*✱]/.test(words.text) || needed.has(words.text) || words.from.some(isStarred);
  /** Whether a text field belongs to the choice beside it: "( ) Other [Please specify]". @param {Element} element */
  const isOfChoice = element =>
    deepAll(up(element) || element, '[type=radio], [type=checkbox]').length === 1 &&
    /(?<!\p{L})(other|specify|outr[oa]s?|otr[oa]s?|especifi\p{L}+|andere[srn]?|sonstige[srn]?|autres?|pr[ée]cise[rz]|altr[oi]|specificare|anders|namelijk|annat|andet|annet|inn[ey])(?!\p{L})/iu.test(ownLabel(element).text);
  /** Whether the star above several fields also holds for this one, because none of them has its own. @param {Element} element */
  const isStarredOver = element => {
    const name = /^\W*((full|your) )?(name|nome( completo)?|nombre|nom( complet)?|naam|namn|navn|nimi|imi[ęe]( i nazwisko)?|jm[ée]no)\W*$/i,
      title = /^\W*(akad\p{L}*\P{L}+)?(tit(el|le|re|olo|u[lł])|t[íi]tulo|tytu[łl]|tittel)\W*$/iu;
    if (sharedNames(element).some(name => /[*✱]/.test(readIn(name)))) return true;
    if (!element.matches('select, textarea, input:not([type=radio], [type=checkbox], [type=file])') || isOfChoice(element)) return false;
    /** @param {Words & {box?: Element}} words */
    const isMeant = ({box, ...words}) => box !== undefined && words.text.length < 60 && starred(words) && !(name.test(words.text) && title.test(ownLabel(element).text)) && !deepAll(box, FIELD).some(field => starred(ownLabel(field)));
    // A mark before a row also holds for fields in it that show no text.
    return isMeant(wordsOver(element)) || (isMeant(beforeRow(element)) && !labelsOf(element).length && !before(element).text);
  };
  // Some libraries tell screen readers that every field of a form is required, also tick boxes that nobody must tick.
  const isTold = (/** @type {Element} */ element) =>
    element.getAttribute('aria-required') === 'true' && !(showsMarks && element.matches('[type=checkbox], [role=checkbox], [role=switch]'));
  const saysRequired = (/** @type {any[]} */ elements, /** @type {Words} */ label) => {
    // The star in "First* / M.I." only means the part that everybody has.
    const spare = lacking.test(label.text), from = label.from.filter(words => !spare || withoutMarks(textOf(words)) === withoutMarks(label.text));
    return (!spare && elements.some(element => isTold(element) || isStarredOver(element))) ||
      elements.some(element => element.required === true || isChecked(element)) ||
      elements.some(element => /[*✱]\s*$/.test(element.getAttribute('placeholder') || '')) ||
      elements.some(element => /(^|\s)required(\s|$)|\bvalidate\[[^\]]*\brequired\b/.test(classOf(element))) ||
      /[*✱]/.test(label.text) ||
      needed.has(label.text) ||
      elements.some(element => [element.previousElementSibling, element.nextElementSibling].some(part => part && marks(textOf(part)))) ||
      [...from.map(textOf), label.text].some(text => (text.match(/\([^()]*\)/g) || []).some(marks)) ||
      from.some(words => isStarred(words) || isMarkedBeside(words)) ||
      // Some pages mark the question only by a class. In the middle of a name that word means something else.
      from.some(words =>
        [words, ...deepAll(words, '[class*="required" i]')].some(
          part =>
            rendered(part) &&
            classOf(part)
              .split(/\s+/)
              .some(name => /^_*required|(^|[^a-z])(is)?required(_\w*)?$/i.test(name) && !/(not|non|un)[-_]?required/i.test(name)),
        ),
      );
  };
  // If the page shows no marks, only the browser knows what is required. It doesn't know that for drawn fields.
  const showsMarks = /[*✱]/.test(wholeText) || needed.size > 0 || deepAll(root, 'label, legend').some(isStarred);
  /** The text above or before a field and its neighbours. @param {Element} element */
  const over = element => withoutMarks(wordsOver(element).text || beforeRow(element).text);

  return {...form, showsMarks, isFree, isOneOfAll, isLacking: (/** @type {string} */ label) => lacking.test(label), isStarred, isRequired, withoutMarks, over};
}
