/** Texts in blank fields that only give an example: "e.g. Leeds", "name@example.com". */
const EXAMPLE = /\S@\S|^\W*(e\.? ?g|ex|(por|par|for|per|p\.?) (ex|ej)\p{L}*|z\.? ?b|zum beispiel|np|bijv\p{L}*|bv|t\.? ?ex|f\.? ?eks|es\.)[.:,]* /iu;

/** The units behind the fields of one answer: "Experience [ ] yrs [ ] months", "[ ] ft [ ] in". */
const MEASURE =
  /^(years?|yrs?|months?|mths?|weeks?|wks?|days?|hours?|hrs?|h|minutes?|mins?|feet|ft|foot|inch(es)?|in|stones?|st|pounds?|lbs?|jahre?n?|monate?n?|wochen?|tage?n?|stunden?|std|minuten|min|ans?|ann[ée]es?|mois|semaines?|jours?|heures?|a[nñ]os?|m[eê]s|meses|semanas?|d[ií]as?|horas?|minutos?|anni|mesi|settimane|giorni|ore|minuti|jaar|maanden|weken|dagen|uur|lat|miesi[ęe]cy|[åa]r|m[åa]n(ad|ed)er|roky?|let|m[ěe]s[íi]c[ůu]|vuotta|kuukautta)\.?$/iu;
/**
 * All fields of such an answer with their units, if this field is one of them.
 * @param {Element} field
 * @param {(element: Element) => number} fieldsIn
 */
function measuresWith(field, fieldsIn) {
  let box = up(field);
  while (box && fieldsIn(box) < 2) box = up(box);
  if (!box || fieldsIn(box) > 3) return [];
  const fields = deepAll(box, FIELD).filter(one => rendered(one) && one.matches('input, select'));
  const measures = fields.map((one, i) => {
    const range = one.ownerDocument.createRange();
    range.selectNodeContents(/** @type {Element} */ (box));
    range.setStartAfter(one);
    if (fields[i + 1]) range.setEndBefore(/** @type {Element} */ (fields[i + 1]));
    return {field: one, unit: clean(range.toString())};
  });
  const units = new Set(measures.map(({unit}) => unit));
  return fields.length === fieldsIn(box) && units.size === fields.length && [...units].every(unit => MEASURE.test(unit)) ? measures : [];
}

/** Finds the label of each field. @param {ReturnType<typeof namedByTables>} form */
function fieldLabels(form) {
  const {root, says, fieldsIn, holdsField, ownBox, ownLabel, askedInTalk, before, above, context, gridWords} = form;
  /** Whether a text only invites to upload a file, without naming a document. @param {string} text */
  const invites = text => !namesDocument(text) && (!says(text) || UPLOADS.test(text));

  /** The lines of text in a box. Each button is a line. @param {Element} box @returns {Element[]} */
  const linesIn = box => {
    const parts = deepAll(box, '*').filter(part => up(part) === box && readIn(part) !== '' && !onlyComplains(part));
    const button = 'button, [role=button]';
    const apart = parts.some(part => part.matches(button) || part.querySelector(button) !== null);
    const flows = (/** @type {Element} */ part) => styleOf(part).display.startsWith('inline');
    const loose = [...box.childNodes].some(node => node.nodeType === 3 && clean(node.nodeValue) !== '');
    const whole = !parts.length || box.matches(button) || (!apart && (loose || parts.every(flows)));
    return whole ? (readIn(box) ? [box] : []) : parts.flatMap(linesIn);
  };
  /**
   * The label of a file field, from the texts in its box or before it. A text that names a document comes first, then
   * any that does more than invite to upload a file.
   * @returns {Words}
   */
  const fileLabel = (/** @type {Element} */ input) => {
    const own = ownLabel(input);
    // the file "cv.pdf" is there already
    const showsFile_ = (/** @type {string} */ text) => /[\p{L}\p{N}_)]\.(pdf|docx?|odt|rtf|txt|png|jpe?g)(?!\p{L})/iu.test(text);
    let box = /** @type {Element} */ (input);
    const isAlone = (/** @type {Element} */ outer) =>
      fieldsIn(outer) < 2 || deepAll(outer, FIELD).every(field => field === input || (!rendered(field) && !field.matches('[type=file]')) || (field.matches('input') && showsFile(/** @type {any} */ (field)) && !isListField(field)));
    // "No CV? You can send the form without one." is an explanation
    const explains_ = (/** @type {string} */ text) => /\?|[.!]\s/.test(text);
    /** Whether a text says that no document is needed: "Go on without a CV", but not "CV without a photo". @param {string} text */
    const lacksIt = text => {
      const [before_ = '', ...after_] = text.split(new RegExp(`(?<!\\p{L})(?:${WITHOUT})(?!\\p{L})`, 'iu'));
      return !namesDocument(before_) && after_.some(namesDocument);
    };
    // Further out may be a list of the files that the form already has.
    const isNamed = (/** @type {Element} */ inner) =>
      linesIn(inner).map(readIn).some(text => namesDocument(text) && !UPLOADS.test(text) && !explains_(text) && !showsFile_(text));
    for (let outer = up(box); outer && isAlone(outer) && box !== root && !isNamed(box); outer = up(box)) box = outer;
    const near = box === root ? none : before(box);
    const drawn = standIn(input);
    const parts = drawn && !around(box, drawn) && !around(drawn, box) ? [box, drawn] : [box];
    const lines = [...parts.flatMap(linesIn).map(line => ({text: readIn(line), from: [line]})), near];
    // A file field may share its place with a text field: "or write it here".
    const shared = [context(input)].filter(words => box === input && namesDocument(words.text));
    const all = (own.from[0] === input ? [...lines, ...shared, own] : [own, ...lines, ...shared]).filter(words => !lacksIt(words.text) && !showsFile_(words.text));
    const fits = all.filter(words => !invites(words.text));
    const plain = fits.filter(words => !UPLOADS.test(words.text));
    const tellsFormats = (/** @type {string} */ text) => /^\W*(\p{L}{1,4} )?(pdf|word|docx?|jpe?g|png|odt|rtf)(?!\p{L})/iu.test(text); // "PDF, Word or even a photo"
    const named_ = [...plain, ...fits].filter(words => namesDocument(words.text) && !tellsFormats(words.text));
    // "CV, letter, certificates. At most 6 files of 16 MB."
    const first_ = named_.map(({text, from}) => ({text: text.split(/(?<=[.!?])\s+(?=\p{Lu})/u)[0] || '', from})).find(({text}) => namesDocument(text) && !text.includes('?'));
    return named_.find(words => !explains_(words.text)) || first_ || named_[0] || fits[0] || all.find(words => words.text) || none;
  };

  /**
   * The visible label of a field, if its name for screen readers adds how to use it: "State activate".
   * @param {Element} element
   * @param {Words} name
   * @returns {Words}
   */
  const readBeside = (element, name) => {
    const drawn = above(element, true), box = ownBox(element);
    let next = box.nextElementSibling; // in a row of fields, each label names one of them
    while (next && !holdsField(next) && !/\p{L}/u.test(readIn(next))) next = next.nextElementSibling;
    const last = box.previousElementSibling; // if it contains a field, it is that one's label
    // A label that isn't properly connected to it.
    for (const from of [drawn.from[0], (next && holdsField(next)) || (last && holdsField(last)) ? undefined : last]) {
      const label = /** @type {any} */ (from && [from, ...deepAll(from, 'label')].find(part => part.localName === 'label' && says(readIn(part)) && readIn(part) === readIn(from)));
      if (from && label && (!label.control || around(element, label.control))) return {text: readIn(from), from: [from]};
    }
    const asked = drawn.text.replace(/[^\p{L}\p{N}]+$/u, '');
    const rest = asked && name.text.startsWith(asked) ? name.text.slice(asked.length) : '';
    return /^\P{L}*\s/u.test(rest) && !says(rest.trim()) ? drawn : name;
  };

  /**
   * The whole question, if `name` is only a short text below the field: "Date" under "Earliest start date", or a hint
   * such as "gross, a month" under "What would you like to earn?"
   * @param {Element} element
   * @param {Words} name
   * @returns {Words}
   */
  const wholeOf = (element, name) => {
    const label = name.from[0];
    if (!label || !precedes(element, label) || around(label, element)) return name;
    const over = above(element, true), from = over.from[0], box = from && up(from);
    if (!from || !box || fieldsIn(box) !== 1) return name;
    const words = (/** @type {string} */ text) => ` ${text.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, ' ').trim()} `;
    if (over.text.length > name.text.length + 2 && words(over.text).includes(words(name.text))) return over;
    const asks = (from.localName === 'label' || /[?*✱]\W*$/.test(over.text)) && !liesOver(label, element) && explains(label, from);
    if (!asks || EXAMPLE.test(name.text)) return asks ? over : name;
    const [, question = over.text, marks_ = ''] = /^(.*[^\s*✱])([\s*✱]*)$/su.exec(over.text) || [];
    return {text: `${question} (${name.text})${marks_}`, from: over.from};
  };

  /** The text that a select's drawn list has shown before anything was chosen. @param {Element} element */
  const blankList = element => {
    const select = /** @type {HTMLSelectElement | undefined} */ ([element, ...(element.matches(FIELDS) ? [] : deepAll(element, 'select'))].find(part => part.localName === 'select'));
    const drawn = select && !rendered(select) ? once('stand-in', select, standIn) : null;
    if (!select || !drawn || drawn.localName === 'label') return '';
    if ([...select.selectedOptions].every(isPrompt)) select.setAttribute('data-ql-blank', wordsIn(drawn));
    return select.getAttribute('data-ql-blank') || '';
  };
  /** The text in a blank field, if it names the field. @param {any} element */
  const blankIn = element => {
    const {options, placeholder} = element;
    const blank = blankList(element) || clean(options ? [...options].find(option => !option.value)?.textContent : placeholder);
    return /\p{L}{3}/u.test(blank) && says(blank) && !isPromptText(blank) && !/^([dmyajt]{2,4}|\W)+$|^[\dx#_\s()+./-]+$/i.test(blank) ? blank : '';
  };
  /** The text right below a field, if the fields beside it are labelled in the same way. @param {Element} element */
  const captionOf = element => {
    const box = ownBox(element);
    const below = (/** @type {Element} */ part) => {
      const field = deepAll(part, FIELD)[0], words = field && readIn(part) !== '' && !before(field).text ? field.nextElementSibling : null;
      return words && says(readIn(words)) && readIn(words) === readIn(part) && readIn(words).split(' ').length < 6 && !liesOver(words, field) ? words : null;
    };
    const alike = childrenOf(up(box)).filter(part => fieldsIn(part) === 1);
    return box !== element && alike.length > 1 && alike.every(below) ? below(box) : null;
  };
  /** Whether a question stands right before a field's box, and no further field follows. @param {Element} element */
  const isAskedBefore = element => {
    const box = ownBox(element);
    const next = box.nextElementSibling, {text} = before(box, undefined, element);
    return (/[?*✱]\W*$/.test(text) || (text !== '' && EXAMPLE.test(blankIn(element)))) && !(next && holdsField(next));
  };
  /**
   * The visible label above a phone number and its list of countries. The name for screen readers may be an instruction
   * instead: "Please enter a phone number without the country dial code."
   * @param {Element} element
   * @returns {Words}
   */
  const phoneOver = element => {
    let box = element.matches('[type=tel], [autocomplete^=tel], [inputmode=tel]') ? up(element) : null;
    while (box && box !== root && fieldsIn(box) < 2) box = up(box);
    const lists = box && fieldsIn(box) === 2 ? deepAll(box, '[role=combobox], [aria-haspopup=listbox], [data-ql-list]') : [];
    const words = box && lists.some(list => list !== element) ? context(box) : none;
    return /phone|fone|t[ée]l|mobil|cell|handy|puhelin/i.test(words.text) && words.text.length < 40 ? words : none;
  };

  /**
   * The label above a drawn list, if `name` is only the hint that it shows while it is blank: "Pick one, or type
   * another".
   * @param {Element} element
   * @param {Words} name
   * @returns {Words}
   */
  const withoutHint = (element, name) => {
    const hint = element.matches(FIELDS) ? undefined : name.from[0];
    const [inner, outer] = [hint, element].map(part => part?.getBoundingClientRect());
    const isInside = inner && outer && inner.top >= outer.top - 1 && inner.bottom <= outer.bottom + 1 && inner.left >= outer.left - 1 && inner.right <= outer.right + 1;
    if (!hint || !isInside || hint.localName === 'label') return name;
    const over = above(element, true, part => part === hint);
    return over.from[0]?.localName === 'label' || /[?*✱]\W*$/.test(over.text) ? over : name;
  };

  /**
   * The label of a field. A list keeps its first label as long as that text is there, because its answer may later be
   * closer to it, or replace its name for screen readers.
   * @returns {Words}
   */
  const fieldLabel = (/** @type {Element} */ element) => {
    if (element.matches('input[type=file]')) return fileLabel(element);
    const asked = askedInTalk(element);
    if (asked) return asked;
    const now = labelNow(element);
    if (element.localName === 'select' || !(element.matches(FIELD) && (!element.matches(FIELDS) || isListField(element)))) return now;
    const first = listNames.get(element);
    const stands = first?.from.every((part, i) => part.isConnected && readIn(part).startsWith(first.read[i] || ' '));
    const isTied = !now.loose && now.from[0] !== element; // a label that was connected later
    if (first && stands && !(first.loose && isTied)) return first;
    if (now.from.length && !now.from.includes(element)) listNames.set(element, {...now, read: now.from.map(readIn)});
    return now;
  };

  /** @returns {Words} */
  const labelNow = (/** @type {Element} */ element) => {
    const measures = element.matches('input, select') ? measuresWith(element, fieldsIn) : [];
    const measure = measures.find(({field}) => field === element);
    if (!measure) return labelAlone(element);
    const asked = labelAlone(/** @type {Element} */ (measures[0]?.field)), over = MEASURE.test(asked.text) ? before(up(element) || element) : asked;
    return over.text ? {text: `${over.text} (${measure.unit})`, from: over.from} : asked;
  };

  /**
   * The short field right before this one if both belong to one answer, as in "Phone [ ] - [ ] - [ ]". Otherwise null.
   * @param {Element} element
   */
  const restOf = element => {
    let box = element.localName === 'input' && !blankIn(element) ? up(element) : null;
    while (box && box !== root && fieldsIn(box) < 2) box = up(box);
    const fields = box ? deepAll(box, FIELD).filter(holdsField) : [], before_ = /** @type {HTMLInputElement | undefined} */ (fields[fields.indexOf(/** @type {HTMLElement} */ (element)) - 1]);
    if (!before_ || before_.localName !== 'input' || !(before_.maxLength > 0 && before_.maxLength < 5) || !isInLine(before_, element.getBoundingClientRect())) return null;
    const range = element.ownerDocument.createRange();
    range.setStartAfter(before_);
    range.setEndBefore(element);
    return /[\p{L}\p{N}]/u.test(range.toString()) ? null : before_;
  };

  /** @returns {Words} */
  const labelAlone = (/** @type {Element} */ element) => {
    const own = ownLabel(element), phone = own.from[0] === element ? phoneOver(element) : none;
    if (phone.text) return phone;
    if (says(own.text)) return own.from[0] === element ? readBeside(element, own) : wholeOf(element, own);
    const cell = gridWords(element);
    // One cell may contain two fields with their own labels: "From" and "To" below "Dates".
    const inside = cell && fieldsIn(nearest(element, 'td, th') || element) > 1 ? before(element) : none;
    if (cell) return inside.text ? inside : cell;
    const begun = restOf(element);
    if (begun) return fieldLabel(begun);
    // If a list has its own name, such as "country code", the text before it belongs to the field behind it.
    const list = element.previousElementSibling, over = list?.localName === 'select' && !clean(element.previousSibling?.nodeValue) && ownLabel(list).text ? before(list) : none;
    if (over.text && !blankIn(element)) return over;
    const caption = captionOf(element);
    if (caption) return {text: readIn(caption), from: [caption]};
    // If there are several fields, each is named by the text that it shows while it is blank. The text before the first
    // one is about all of them.
    const next = element.nextElementSibling;
    const isPart = next?.localName === element.localName || /^(city|town|state|zip|street|postal|postcode|country|first|last|cidade|estado|cep|pa[íi]s|ciudad|provincia|ort|plz|land|ville|code|stad|plaats|citt[àa]|miasto)(?!\p{L})/iu.test(blankIn(element));
    const isFirst = next !== null && isPart && next.matches('input, select, textarea') && !ownLabel(next).text && blankIn(next) !== '' && clean(element.nextSibling?.nodeValue) === '';
    if (isFirst || (!before(element).text && !above(element, true).text && !isAskedBefore(element))) {
      const blank = blankIn(element);
      if (blank) return {text: blank, from: []};
      if (/[_#]{2}/.test(/** @type {any} */ (element).placeholder)) return none; // this only shows the notation
    }
    return context(element).text ? {...withoutHint(element, context(element)), loose: true} : own.text ? own : none;
  };

  return {...form, fieldLabel};
}
