// Tells which fields a person can fill in, and which elements the page has drawn in their place.

// a field for whole folders isn't asked as a question
const FIELDS = 'input:not([type=hidden], [webkitdirectory]), select, textarea';
/** Texts that one writes in no field. */
const EDITORS = '[contenteditable=""], [contenteditable=true], [contenteditable=plaintext-only]';

/** Whether anything in it can be filled in. @param {Element} element */
function asksAnything(element) {
  const asks = (/** @type {Element} */ field) =>
    !field.matches('[type=submit], [type=button], [type=image], [type=reset]') && usable(field);
  return once('asks anything', element, () => deepAll(element, FIELDS).some(asks));
}

/**
 * A text by which a form is recognised on other pages of its site: its address and its questions.
 * @param {Element} form
 */
const signOfForm = form =>
  [form, ...deepAll(form, FIELDS)].map(part => (part.getAttribute('action') || part.getAttribute('name') || part.id).split('?')[0]).join(' ');

/** Some pages have elements of their own for it. @param {Element} element */
const isToolbar = element => element.matches('[role=toolbar]') || element.localName.endsWith('-toolbar');

/** The bar with the tools of a text in which an element stands. @param {Element} element */
function toolbarAround(element) {
  let at = /** @type {Element | null} */ (element);
  while (at && !isToolbar(at)) at = up(at);
  return at;
}

/** Whether an element is a tool of the text with a format beside it. Toolbars of the form itself hold its choices. @param {Element} element */
function isTextTool(element) {
  const bar = toolbarAround(element);
  for (let box = bar && up(bar); bar && box; box = up(box)) {
    const beside = deepAll(box, `${FIELDS}, ${EDITORS}`).filter(field => !around(bar, field) && rendered(field));
    if (beside.length) return beside.every(field => field.matches(`${EDITORS}, textarea`));
  }
  return bar !== null;
}

/** The fields at the place on the same page to which a link leads. @param {Element} link */
function fieldBehind(link) {
  const [, id = ''] = /^#(.+)$/.exec(link.getAttribute('href') || '') || [];
  const found = id ? named(link, id) : null;
  return found && (found.matches(FIELDS) || asksAnything(found)) ? found : null;
}

const LESS = /^\W*(decrease|decrement|less|minus|menos|weniger|verringern|moins|diminuer|diminuir|disminuir|minder|meno|mniej)(?!\p{L})|^\s*[-−–]\s*$/iu;
const MORE = /^\W*(increase|increment|more|plus|mais|m[áa]s|mehr|erh[öo]hen|augmenter|aumentar|meer|pi[ùu]|wi[ęe]cej)(?!\p{L})|^\s*\+\s*$/iu;

/** Whether a button makes a number smaller or bigger, by its words, or by how a page calls its sign. @param {Element} button @param {RegExp} words @param {RegExp} sign */
const steps = (button, words, sign) => words.test(wordsOn(button)) || (!/[\p{L}\p{N}]/u.test(wordsOn(button)) && [button, ...deepAll(button, '*')].some(part => sign.test(classOf(part))));

/** The two buttons beside a field that make its number smaller and bigger; null where it has none. @param {Element} field */
function stepsOf(field) {
  for (let box = up(field), level = 0; box && level < 3 && deepAll(box, FIELDS).length === 1; box = up(box), ++level) {
    const all = deepAll(box, 'button, [role=button]').filter(shown);
    if (all.length < 2) continue;
    const less = all.find(button => steps(button, LESS, /(^|[\s_-])(minus|decre\w*|less|down|subtract)([\s_-]|$)/i));
    const more = all.find(button => steps(button, MORE, /(^|[\s_-])(plus|incre\w*|more|up|add)([\s_-]|$)/i));
    return all.length === 2 && less && more && less !== more ? {less, more} : null;
  }
  return null;
}

/** The largest box around a form in which nothing else is asked: what it was told before may stand beside it. @param {HTMLElement} form */
function boxAround(form) {
  const others = deepAll(document, FIELDS).filter(field => !around(form, field) && usable(field));
  let whole = form;
  for (let box = up(form); box && !others.some(field => around(/** @type {Element} */ (box), field)); box = up(box)) whole = box;
  return whole;
}

/** What stands there, line by line: "Step 2 of 3" over "Referees" asks for none. @param {HTMLElement} form */
const linesAround = form => boxAround(form).innerText.replace(/\s*\n\s*/g, ' | ').slice(0, 8000);

/** The largest box around a button, up to its form, in which nothing can be filled in. @param {HTMLElement} button */
function plainBox(button) {
  let box = button;
  for (let outer = up(box); outer && outer.localName !== 'body' && !asksAnything(outer); outer = up(box)) {
    box = outer;
    if (box.matches(`form, main, ${DIALOG}`)) break;
  }
  return box;
}

/**
 * The id of the question to which an element belongs; empty if there is none or several. Many drawn fields keep their
 * value in a hidden one.
 * @param {Element} element
 */
function questionOf(element) {
  for (let at = /** @type {Element | null} */ (element); at && !at.matches('form, main, body'); at = up(at)) {
    const parts = [at, ...deepAll(at, '[data-ql-of]')].map(part => part.getAttribute('data-ql-of')).filter(Boolean);
    if (parts.length) return parts.every(part => part === parts[0]) ? String(parts[0]) : '';
  }
  return '';
}

/**
 * The id of the question to which a field belongs, or else its own: a date may have three fields. The hidden field of
 * an answer stands right behind the visible one.
 * @param {Element} field
 */
function answeredBy(field) {
  const kept = () => (!seen(field) && (questionOf(field) || questionOf(field.previousElementSibling || field))) || (!field.matches(FIELDS) && questionOf(field));
  return nearest(field, '[data-ql-of]')?.getAttribute('data-ql-of') || kept() || idOf(field);
}

/**
 * Whether anything is drawn in an element besides this field. Screen readers have the field, and may not be told of that.
 * @param {Element} element
 * @param {Element} field
 */
function draws(element, field) {
  return [element, ...deepAll(element, '*')].some(part => {
    if (around(field, part) || !(part === element ? seen(part) : rendered(part) && inReach(part))) return false;
    if (part !== element && /^(svg|img|i|button)$/.test(part.localName)) return true;
    const style = styleOf(part);
    return (
      [...part.childNodes].some(node => node.nodeType === 3 && clean(node.nodeValue) !== '') ||
      (parseFloat(style.borderTopWidth) > 0 && style.borderTopStyle !== 'none') ||
      style.backgroundImage !== 'none' ||
      ['::before', '::after'].some(
        part_ =>
          !/^(none|normal)$/.test(part.ownerDocument.defaultView?.getComputedStyle(part, part_).content || 'none'),
      )
    );
  });
}

/** The words by which a page asks for a choice where it has drawn them over a blank field. @param {Element} field */
function promptOver(field) {
  const {left, top, bottom} = field.getBoundingClientRect(),
    begins = left + 12 + parseFloat(styleOf(field).paddingLeft);
  const isOver = (/** @type {Element} */ part) => {
    const box = part.getBoundingClientRect();
    return !around(part, field) && box.left <= begins && box.right > left && box.top < bottom && box.bottom > top;
  };
  const outer = up(field) && up(/** @type {Element} */ (up(field)));
  const near = [up(field), outer].flatMap(box => [...(box && deepAll(box, FIELDS).length < 2 ? box.children : [])]);
  return near.filter(part => !part.matches('label, legend') && isOver(part)).map(textOf).find(text => text.length < 40 && isPromptText(text)) || '';
}

/** What named each list that a page draws when it was seen first. @type {WeakMap<Element, {text: string, from: Element[], loose?: boolean, read: string[]}>} */
const listNames = new WeakMap();

/**
 * The names of the lists that were found, to recognise them after the page has drawn them again.
 * @type {Set<string>}
 */
const knownLists = new Set();

/** @param {any} part @returns {string} empty where it has no name */
function listName(part) {
  const {host} = part.getRootNode(); // all elements of this kind have parts with the same names
  const inside = host ? part.classList[0] || '' : '';
  const own = (/** @type {Element} */ element) => element.getAttribute('id') || element.getAttribute('name');
  const name = host ? own(host) : own(part);
  // labels can contain the answer as well
  const labels = [...(part.labels || [])].filter(label => !around(label, part));
  return name ? [part.localName, name, inside, ...labels.map(textOf)].join(' ') : '';
}

/** Marks what is a list, for many say so only while they are blank. @param {Element} part */
function markList(part) {
  part.setAttribute('data-ql-list', '');
  const name = listName(part);
  if (name) knownLists.add(name);
}

/** Whether it is one that was marked before its page drew it anew. @param {Element} part */
const wasList = part => knownLists.size > 0 && knownLists.has(listName(part));

/** Whether a select has a choice besides the one that it holds: many that nobody sees only keep what was chosen in a drawn list. @param {HTMLSelectElement} select */
const offersChoices = select => [...select.options].some(option => !option.selected && !isPrompt(option));

/**
 * The list that was opened last, with what was visible around it before. Everything that appears there belongs to the
 * list.
 */
const opened = {list: /** @type {Element | null} */ (null), box: /** @type {Element | null} */ (null), before: new WeakSet()};

/** Keeps in mind what shows in the box of a list, which holds no other question. @param {Element} list */
function rememberClosed(list) {
  const own = list.getAttribute('data-ql-of');
  const isOther = (/** @type {Element} */ part) => part !== list && (part.hasAttribute('data-ql-of') ? part.getAttribute('data-ql-of') !== own : seen(part));
  let box = list;
  for (let outer = up(box); outer && !outer.matches('form, main, body') && !deepAll(outer, `${FIELDS}, [data-ql-of]`).some(isOther); outer = up(outer)) box = outer;
  Object.assign(opened, {list, box, before: new WeakSet(deepAll(box, '*').filter(rendered))});
}

/** Whether a part came up by opening this list, beside it or in its place: what is new in the list itself is its answer. @param {Element} list @param {Element} part */
function cameUp(list, part) {
  if (opened.list !== list || !opened.box || !around(opened.box, part) || opened.before.has(part) || !seen(part)) return false;
  return !rendered(list) || !isInLine(part, list.getBoundingClientRect());
}

/** Whether a field stands alone in an element that says that it is a list. @param {Element} field */
function isInList(field) {
  const list = field.matches('[role=combobox] input') ? nearest(up(field), '[role=combobox]') : null;
  return list !== null && deepAll(list, FIELDS).every(other => other === field || !shown(other)) && !isCalendar(field);
}

/**
 * Whether an arrow at its end says that a text field opens a list, or a blank box that is drawn like one. What grows with the
 * words in it is only a part of such a box.
 * @param {Element} field
 */
function hasArrowDown(field) {
  const writes = field.matches('input:not([type]), input[type=text], input[type=search]');
  if ((!writes && field.matches(FIELDS)) || isCalendar(field)) return false;
  const {cursor, backgroundImage} = styleOf(field);
  // text isn't meant to be typed here
  if (writes && /^(default|pointer)$/.test(cursor) && backgroundImage !== 'none' && !(/** @type {any} */ (field).readOnly)) return true;
  const frame = writes && field.getBoundingClientRect().width < 20 ? frameAround(field) : null;
  const {left, right, top, bottom, width} = (frame || field).getBoundingClientRect();
  const isAtEnd = (/** @type {Element} */ part) => {
    const box = part.getBoundingClientRect();
    return box.width > 4 && box.width < 60 && box.left > left + width / 2 && box.left < right + 40 && box.top < bottom && box.bottom > top && textOf(part) === '';
  };
  for (let box = frame || (writes ? up(field) : field), level = 0; box && level < 4 && deepAll(box, FIELDS).filter(rendered).length < 2; box = up(box), ++level) {
    const signs = deepAll(box, '*').filter(part => part !== field && isAtEnd(part) && rendered(part) && inReach(part));
    const ways = signs.map(arrowIn);
    if (signs.length) return ways.includes('down') && !ways.includes('up'); // both buttons change the number
  }
  return false;
}

/**
 * Whether a field belongs to a list that the page draws: it says so, has its choices beside it, or is too narrow to write in.
 * @param {Element} field
 */
function isListField(field) {
  const beside = field.matches('input') ? childrenOf(up(field)) : [];
  const hint = field.matches('input:not([type=search])') ? field.getAttribute('placeholder') || once('prompt', field, promptOver) : '';
  const searches = /^\W*((start )?(type|typing|digite|escrib[ae]|tippen|tapez|typ)( \p{L}+)? (to|para|zum|pour|om te) )?(search|buscar|pesquisar|suchen?|rechercher|zoeken)\W*$/iu.test(hint);
  const chooses = isPromptText(hint) && !/\b(dat[aeo]|fecha|datum|day|d[ií]a)\b/i.test(hint) && !FILE.test(hint) && !isCalendar(field);
  if (searches || chooses || once('arrow down', field, hasArrowDown)) markList(field);
  return (
    (beside.some(part => part.matches('[role=listbox]') && shown(part)) && beside.filter(part => part.matches(FIELDS)).length === 1) ||
    field.matches('[role=combobox], [aria-haspopup=listbox], input[data-ql-list]') ||
    isInList(field) ||
    (field.matches('input[aria-autocomplete]') && rendered(field) && field.getBoundingClientRect().width < 20)
  );
}

/**
 * Whether a text field only shows the name of a file: it can't be typed into, or the file field lies over it.
 * @param {HTMLInputElement} field
 */
function showsFile(field) {
  if (field.readOnly || field.type !== 'text') return field.readOnly;
  const {left, top, width, height} = field.getBoundingClientRect();
  const isOver = (/** @type {Element} */ file) => {
    const box = file.getBoundingClientRect();
    return rendered(file) && box.left <= left + width / 2 && box.right >= left + width / 2 && box.top <= top + height / 2 && box.bottom >= top + height / 2;
  };
  for (let box = up(field), level = 0; box && level < 6; box = up(box), ++level) {
    const files = deepAll(box, '[type=file]');
    if (files.length) return files.some(isOver);
  }
  return false;
}

/** Whether a page draws a line around an element, or below it. @param {Element} element */
function hasEdge(element) {
  const isEdged = (/** @type {Element} */ part) => {
    const {borderBottomWidth, borderBottomStyle, boxShadow} = styleOf(part);
    const isSeen = (/** @type {string} */ shadow) => shadow !== 'none' && !/, 0\)/.test(shadow) && !/( 0px){4}/.test(shadow);
    return (parseFloat(borderBottomWidth) > 0 && borderBottomStyle !== 'none') || boxShadow.split(/,(?![^(]*\))/).some(isSeen);
  };
  // Some pages lay it over the element, as a child of it.
  const isLaidOver = (/** @type {Element} */ part) => styleOf(part).position === 'absolute' && textOf(part) === '' && covers(part, element);
  return isEdged(element) || [...element.children].some(part => isEdged(part) && isLaidOver(part));
}

/** The frame around a field and nothing else that one writes in: what else stands there was written or chosen before. @param {Element} field */
function frameAround(field) {
  const isAlone = (/** @type {Element} */ box) => deepAll(box, FIELDS).filter(seen).length < 2;
  for (let at = up(field), level = 0; at && level < 5 && isAlone(at); at = up(at), ++level) if (hasEdge(at)) return at;
  return null;
}

/**
 * Whether a click on a box reaches this field, which lies over most of it.
 * @param {Element} field
 * @param {Element} box
 */
function covers(field, box) {
  const [over, under] = [field, box].map(part => part.getBoundingClientRect());
  return over !== undefined && under !== undefined && over.width * over.height * 2 > under.width * under.height;
}

/**
 * The visible element that is used instead of a hidden field: its label, or what the page has drawn for it. Text fields
 * have none.
 * @param {Element} field
 * @returns {HTMLElement | null}
 */
function standIn(field) {
  const type = field.localName === 'input' ? /** @type {HTMLInputElement} */ (field).type : field.localName;
  const choice = type === 'radio' || type === 'checkbox',
    file = type === 'file';
  const list = type === 'select' || isListField(field);
  if (!choice && !file && !list) return null;
  if (list && type !== 'select' && !shown(field)) return null; // the search box of a list that isn't open
  const widget = /select|chosen|choices|combo|dropdown|picker|ts-wrapper/i;
  const isWidget = (/** @type {Element} */ part) =>
    part !== field &&
    (widget.test(classOf(part)) ||
      part.matches('[role=combobox], [role=listbox][tabindex="0"], [aria-haspopup]') ||
      part.querySelector('[role=combobox], [aria-haspopup]') !== null);
  const opens = (/** @type {Element} */ part) => part.getBoundingClientRect().height < 80 && [part, ...deepAll(part, '*')].some(sign => textOf(sign) === '' && sign.getBoundingClientRect().width < 48 && /down|up/.test(arrowIn(sign)));
  const isList = (/** @type {Element | null} */ part) => part !== null && seen(part) && (isWidget(part) || (type === 'select' && part.localName !== 'label' && opens(part)));
  // A box that contains only the select contains everything that is drawn in its place.
  const own = list ? up(field) : null;
  if (own && isList(own) && deepAll(own, 'select, [role=combobox]').length === 1) return own;
  if (list)
    for (const beside of [field.nextElementSibling, field.previousElementSibling])
      if (isList(beside)) return /** @type {HTMLElement} */ (beside);
  const labels = /** @type {HTMLElement[]} */ ([...(/** @type {any} */ (field).labels || [])]);
  const label = labels.find(one => seen(one) && draws(one, field));
  const drawnList = list && type !== 'select'; // a click on its label opens nothing
  if (label && !drawnList) return label;
  if (file)
    for (const beside of [field.nextElementSibling, field.previousElementSibling])
      if (beside && seen(beside) && !deepAll(beside, FIELDS).length && deepAll(beside, 'button, [role=button]').length === 1)
        return /** @type {HTMLElement} */ (beside);
  const asked = file ? `${FIELDS}, ${EDITORS}, [role=combobox], [role=radio], [role=checkbox], [role=switch], [role=slider]` : FIELDS;
  // A custom element may contain a form of its own.
  const ends = (/** @type {Element} */ box) => /^(form|main|body)$/.test(box.localName) && !(/** @type {any} */ (box.getRootNode()).host);
  for (let box = up(field), level = 0; box && level < 4 && !ends(box); box = up(box), ++level) {
    if (list && isList(box)) return box;
    // belongs to this field: a closed list may have a search box
    const isTool = (/** @type {any} */ other) => (file && showsFile(other)) || ((file || (list && rendered(field))) && !rendered(other) && !other.matches('[type=file]'));
    if (deepAll(box, asked).some(other => other !== field && !isTool(other))) break;
    if (choice && !rendered(box) && textOf(box)) return null; // hidden together with its text
    // an element without text only measures what is typed
    const drawnBeside = deepAll(box, '*').filter(part => up(part) === box).filter(part => isWidget(part) && !around(part, field) && clean(part.textContent) !== '');
    const isFolded = !seen(box) && (file ? deepAll(box, 'button, [role=button]').length > 0 : list && drawnBeside.length > 0 && !drawnBeside.some(seen));
    if (isFolded) return null; // hidden together with what is drawn in its place
    if (!seen(box)) continue;
    if (
      !file
        ? draws(box, field)
        : UPLOADS.test(textOf(box).slice(0, 400)) || box.tabIndex >= 0 || styleOf(box).cursor === 'pointer' || styleOf(box).borderTopStyle === 'dashed' || deepAll(box, 'button, [role=button]').length > 0 || (covers(field, box) && draws(box, field))
    )
      return box;
  }
  return (drawnList && label) || (file && buttonBefore(field)) || null;
}

/** The button before a hidden field for a file that asks for one; its name may stand between them. @param {Element} field */
function buttonBefore(field) {
  let before = /** @type {HTMLElement | null} */ (field.previousElementSibling);
  while (before && before.localName === 'span' && !deepAll(before, `${FIELDS}, button`).length) before = /** @type {HTMLElement | null} */ (before.previousElementSibling);
  const asks = before !== null && before.matches('button:not([type=submit]), [role=button]') && [UPLOADS, RESUME, LETTER, FILE].some(words => words.test(textOf(before)));
  return asks && seen(before) ? before : null;
}

/**
 * Whether a person sees the words of a text field in the place where one writes, and the field once he is in it.
 * @param {Element} field
 */
function liesUnderWords(field) {
  if (!field.matches('input, textarea') || !shown(field) || inReach(field)) return false;
  const plain = (/** @type {string} */ text) => text.replace(/\s*[*✱]$/, '');
  const words = plain(clean([...(/** @type {any} */ (field).labels || [])].map(textOf)[0] || field.getAttribute('aria-label')));
  const place = field.getBoundingClientRect();
  const isOver = (/** @type {Element} */ part) => {
    // a sign in front of the field may shift it to the right
    const {left, right, top, height} = part.getBoundingClientRect();
    return right > place.left + 4 && left < place.right && top + height / 2 > place.top && top + height / 2 < place.bottom;
  };
  if (!words) return false;
  for (let box = up(field), level = 0; box && level < 5 && deepAll(box, FIELDS).length < 2; box = up(box), ++level)
    if (deepAll(box, '*').some(part => plain(clean(part.textContent)) === words && rendered(part) && inReach(part) && isOver(part))) return true;
  return false;
}

/** Whether a person can fill it in. @param {Element} field */
function usable(field) {
  return seen(field) || once('stand-in', field, standIn) !== null || once('under-words', field, liesUnderWords);
}

/** Whether a box to tick that nobody sees only keeps what the drawn one around it says. @param {Element} input */
function isInDrawnBox(input) {
  const box = input.matches('[type=checkbox], [type=radio]') && !seen(input) ? nearest(up(input), '[role=checkbox], [role=switch]') : null;
  return box !== null && (input.getAttribute('aria-hidden') === 'true' || !(/** @type {any} */ (input).labels?.length));
}

/** Whether one picks from a list or counts there: a field says so to those who hear the page, or has buttons that count. @param {Element} field */
function countsOrLists(field) {
  const list = '[aria-haspopup=listbox], [aria-autocomplete=list], [aria-autocomplete=both]';
  return field.matches(`[role=spinbutton], ${list}`) || nearest(up(field), '[role=combobox]')?.matches(list) === true || stepsOf(field) !== null;
}

/** Whether a text field belongs to a calendar. @param {Element} field */
function isCalendar(field) {
  const words = /(^|[\s_-])((has)?date-?(picker|input|field)?|calend[aá]r\w*|flatpickr\S*|pikaday)([\s_-]|$)/i;
  // most of these pick a day, but some pick a number or an entry
  const picks = /(^|[\s_-])\w*-picker(-input)?([\s_-]|$)/i;
  const others = /color|time-?picker|file|emoji/i;
  const hint = field.getAttribute('placeholder') || '';
  if (/(^|\W)hh?:/i.test(hint) && !DATE_SHAPE.test(hint)) return false; // a time
  // The field itself says that it opens a calendar, or the button beside it does.
  const opens = /calend[aá]r|kalender|date ?picker|(choose|pick|select|open|show) (a |the )?date|datum (aus)?w[äa]hlen|(escolh|selecion|eli?[gj]|seleccion)\w* (a |la |uma )?(data|fecha)|choisir (la|une) date/i;
  if (
    field.hasAttribute('data-ql-days') ||
    DATE_SHAPE.test(hint) || // a year alone is a number, not a date
    opens.test(`${hint} ${field.getAttribute('aria-label') || ''}`) ||
    '_flatpickr' in field
  )
    return true;
  const opensIt = (/** @type {HTMLElement} */ button) =>
    opens.test(`${button.getAttribute('aria-label') || ''} ${button.title} ${textOf(button)}`);
  // A button with a label of its own belongs to another question: "Expected pay [ ]  Start date [Pick a date]".
  const labels = [...(/** @type {any} */ (field).labels || [])];
  const otherLabels = (/** @type {Element} */ box) => deepAll(box, 'label').filter(label => !labels.includes(label) && textOf(label) !== '' && seen(label));
  const isOwn = (/** @type {Element} */ box) => deepAll(box, FIELDS).length < 2 && otherLabels(box).length < (labels.length ? 1 : 2);
  for (let at = /** @type {Element | null} */ (field), level = 0; at && (level < 3 || (level < 6 && isOwn(at))); at = up(at), ++level) {
    const own = at.localName.includes('-') ? at.localName : '';
    // these classes only describe the state of the field
    const names = `${own} ${classOf(at)}`.replace(/(^|\s)ng-\S+/g, ' ');
    if ((words.test(names) || (picks.test(names) && !countsOrLists(field))) && !others.test(names)) return true;
    if (level < 4 && isOwn(at) && deepAll(at, 'button, [role=button]').some(opensIt)) return true;
  }
  return false;
}
