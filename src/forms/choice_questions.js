/**
 * The text of a tick box whose real field is hidden in a wrapper: the nearest text around it without another field.
 * @param {Element} input
 * @param {(part: Element) => number} fieldsIn
 */
function wordsAround(input, fieldsIn) {
  for (let at = up(input); at && at.localName !== 'form' && fieldsIn(at) === 1; at = up(at)) if (/\p{L}/u.test(textOf(at))) return {text: textOf(at), from: [at]};
  return {text: '', from: []};
}

/** For a tick box that is alone in its table cell: the text of the next cell. @param {HTMLInputElement} input @returns {Words} */
function wordsInNextCell(input) {
  const cell = nearest(input, 'td'), next = cell && textOf(cell) === '' && deepAll(cell, FIELD).length === 1 ? cell.nextElementSibling : null;
  return next && !deepAll(next, FIELD).length && /\p{L}/u.test(readIn(next)) ? {text: readIn(next), from: [next]} : none;
}

/** Whether a text only names the two sides of a switch: "No Yes". @param {string} text */
const saysBothSides = text => {
  const [off = '', on = '', ...more] = text.split(' ');
  return !more.length && STATES.test(off) && STATES.test(on);
};

/**
 * Finds out which radio buttons and tick boxes answer one question. Those that stand together below one question belong
 * together, whatever their names are, because many pages give each one its own. Agreements and declarations are
 * separate questions, unless one can say no.
 * @param {HTMLElement} root
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {HTMLInputElement[]} choices
 * @param {string} agrees a pattern of the words by which one agrees
 */
function groupChoices(root, questions, choices, agrees) {
  const {labelsOf, ownLabel, context} = questions;
  const declared =
    'certif(y|ico|ie)|confirmo?|acknowledge|d[eé]clar[eo]|atteste|erkl[äæ]rer?|best[äa]tige|dichiaro|confermo|verklaar|bevestig|o[śs]wiadczam|potwierdzam|intygar|f[öo]rs[äa]krar|bekr[äæe]fter';
  const consent = new RegExp(String.raw`${agrees}|\b(privac|confidentialit|datenschutz|newsletter|(${declared})\b)`, 'i');
  /** The table around a tick box, if it contains only tick boxes, with names for its rows and columns. @param {HTMLInputElement} input */
  const gridOf = input => {
    const grid = input.type === 'checkbox' && questions.gridWords(input)?.from.length === 2 ? questions.tableOf(input) : null;
    return grid && deepAll(grid, FIELD).every(field => field.matches('[type=checkbox]')) ? grid : null;
  };
  const optionLabel = (/** @type {HTMLInputElement} */ input) => {
    if (gridOf(input)) return questions.gridWords(input)?.text || '';
    const bare = (/** @type {string} */ text) => text.replace(/^[*✱]\s*|\s*[*✱]$/g, '');
    const beside = bare(ownLabel(input).text) || bare(wordsBehind(input));
    if (beside) return beside;
    // In a table of choices, the options stand above the columns, and the questions before the rows.
    const grid = questions.gridWords(input), [side, top] = grid?.from || [];
    const isBeside = (/** @type {HTMLInputElement} */ other) => other !== input && other.name === input.name && questions.gridWords(other)?.from[0] === side;
    if (grid) return input.type === 'radio' && top && choices.some(isBeside) ? readIn(top) : grid.text;
    const behind = bare(wordsInNextCell(input).text);
    if (behind) return behind;
    const cell = /** @type {HTMLTableCellElement | null} */ (nearest(input, 'td'));
    const head = cell && /** @type {HTMLTableElement | null} */ (nearest(cell, 'table'))?.rows[0]?.cells[cell.cellIndex];
    return (head && textOf(head)) || bare(wordsAround(input, questions.fieldsIn).text) || input.value;
  };
  // If a tick box has a name made of its own text, that is the name of an option, and not of the question.
  const nameOf = (/** @type {HTMLInputElement} */ input) => {
    const name = input.getAttribute('name') || '';
    return input.type === 'checkbox' && clean(name) === optionLabel(input) ? '' : name;
  };
  /** The custom element that draws a tick box, or the box itself. @param {HTMLInputElement} input @returns {HTMLElement} */
  const wholeOf = input => {
    const host = /** @type {any} */ (input.getRootNode()).host;
    return host && host !== root && deepAll(host, FIELD).length === 1 ? host : input;
  };
  /** The tick box right before this one, if only its own text is between them. @param {HTMLInputElement} input @returns {HTMLInputElement | null} */
  const boxBefore = input => {
    let at = /** @type {Node} */ (gridOf(input) || wholeOf(input)), words = '';
    for (let outer = /** @type {Node | null} */ (at); outer && at !== root; ) {
      const before = /** @type {any} */ (at.previousSibling);
      if (!before) {
        outer = words ? null : up(/** @type {Element} */ (at));
        at = outer || at;
        continue;
      }
      at = before;
      const fields = before.nodeType !== 1 ? [] : before.matches(FIELD) ? [before] : deepAll(before, FIELD), last = fields.at(-1);
      if (!last) words = before.control === input ? words : clean(`${readIn(before)} ${words}`);
      else if (fields.some((/** @type {any} */ field) => field.type !== input.type)) return null;
      else if (last === before) return !words || words === wordsBehind(last) ? last : null;
      else return !words && (fields.length === 1 || textOf(before) === clean(fields.map(optionLabel).join(' '))) ? last : null;
    }
    return null;
  };
  /** Whether a text asks to choose among the options below it. Most headings don't ask anything. @param {string} text @param {boolean} heads */
  const asksBelow = (text, heads) => {
    const several = [OFFERS_SEVERAL, TAKES_SEVERAL, ASKS_FOR_SEVERAL].some(words => words.test(text));
    return several || /[?:]\W*(\([^()]+\)\W*)?$/.test(text) || (text.split(' ').length < 6 && !heads);
  };
  /** The element that contains both the question and its tick boxes: "<p>Which have you used?<br>…</p>". @param {HTMLInputElement} input */
  const lineOver = input => {
    const box = up(input), line = box && box !== root ? questions.openingLine(box) : '';
    const all = /** @type {HTMLInputElement[]} */ (line && box && asksBelow(line, true) ? deepAll(box, FIELD) : []);
    return all.length > 1 && all.every(one => up(one) === box && one.type === 'checkbox' && isAlone(one) && !consent.test(optionLabel(one))) ? box : null;
  };
  /** Whether a tick box has a whole required sentence as its text: "I declare that all of this is true. (required)" @param {HTMLInputElement} input */
  const declares = input => {
    const words = ownLabel(input).text || wordsBehind(input) || wordsInNextCell(input).text || wordsAround(input, questions.fieldsIn).text;
    return (/[*✱]\W*$/.test(words) || questions.withoutMarks(words) !== words) && words.split(' ').length > 5;
  };
  /** For each box, the first one of its row of boxes. @type {Map<HTMLInputElement, HTMLInputElement>} */
  const leads = new Map();
  for (const input of choices) leads.set(input, leads.get(/** @type {any} */ (boxBefore(input))) || input);
  const questionOver = (/** @type {HTMLInputElement} */ input) => {
    const lead = leads.get(input) || input, from = context(wholeOf(lead)).from[0];
    const all = choices.filter(one => leads.get(one) === lead);
    const isOver = (/** @type {HTMLInputElement} */ one) => from !== undefined && around(up(from) || root, one) && !around(from, one) && !labelsOf(one).includes(/** @type {any} */ (from));
    if (!from || !all.every(isOver)) return null;
    const refuses = all.some(one => /^\W*(no|n[aã]o|nein|non|nee)\b/i.test(optionLabel(one)));
    const asks = refuses || asksBelow(readIn(from), from.matches('h1, h2, h3, h4, h5, h6'));
    // as long as none is ticked, each one says that one is required
    const someone = all.every(one => one.required && optionLabel(one).split(' ').length < 4);
    const isOwn = (/** @type {HTMLInputElement} */ one) => (one.required && !someone) || declares(one) || consent.test(optionLabel(one));
    const alike = all.every(one => gridOf(one) !== null || (isAlone(one) && (refuses || !isOwn(one)) && (asks || context(one).from[0] === from)));
    return all.length > 1 && alike ? from : null;
  };
  const keyOf = (/** @type {HTMLInputElement} */ input) => {
    // names are only unique within their form
    const scope = input.form || /** @type {any} */ (input.getRootNode()).host;
    return `${input.type} ${scope ? idOf(scope) : ''} ${nameOf(input)}`;
  };
  const keys = choices.map(keyOf);
  const isAlone = (/** @type {HTMLInputElement} */ input) => {
    const own = nameOf(input) && keyOf(input);
    return !own || keys.filter(key => key === own).length === 1;
  };
  /** The group around a box, if the page declares one and it contains only boxes of this kind. @param {HTMLInputElement} input */
  const groupOf = input => {
    const group = nearest(input, '[role=group][aria-labelledby], [role=group][aria-label]');
    const all = group && around(root, group) ? /** @type {HTMLInputElement[]} */ (deepAll(group, FIELD)) : [];
    const together = all.every(one => one.type === input.type && isAlone(one) && !consent.test(optionLabel(one)));
    return all.length > 1 && together ? group : null;
  };
  /** @type {Map<unknown, HTMLInputElement[]>} */
  const groups = new Map();
  for (const input of choices) {
    const grid = gridOf(input);
    const over = (grid || isAlone(input)) && questionOver(input); // "Any day, any time" may stand before a table
    const key = over || grid || (isAlone(input) ? groupOf(input) || lineOver(input) || input : keyOf(input));
    groups.set(key, [...(groups.get(key) || []), input]);
  }
  return {groups: [...groups.values()], optionLabel};
}

/**
 * The question that radio buttons or tick boxes answer together, and the text beside a box that says itself what it is
 * for.
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {HTMLInputElement[]} members
 * @param {HTMLInputElement[]} visible those of them that one can reach
 * @param {HTMLElement} box what holds these
 * @param {(input: HTMLInputElement) => string} optionLabel
 */
function questionOfChoices(questions, members, visible, box, optionLabel) {
  const {says, ownLabel, labelsOf, groupLabel, before, above, context, isRequired} = questions;
  const start = /** @type {HTMLInputElement} */ (visible[0]);
  /** The text behind a single tick box. @param {HTMLInputElement} input */
  const wordsAfter = input => {
    const text = wordsBehind(input),
      next = input.nextElementSibling;
    if (text) return {text, from: next && text.startsWith(textOf(next)) ? [next] : []};
    const behind = questions.gridWords(input) ? none : wordsInNextCell(input);
    return behind.text || seen(input) ? behind : wordsAround(input, questions.fieldsIn);
  };
  /**
   * The question above a table in which each row is answered with one of the columns: "How well do you know these?" for
   * the row "SQL". Empty if the row is a whole question itself.
   * @param {Element} table
   * @param {string} row
   */
  const rowsQuestion = (table, row) => {
    const choices_ = deepAll(table, FIELD).every(field => field.matches('[type=radio]'));
    return choices_ && !/\?\W*$/.test(row) && row.split(' ').length < 8 ? questions.tableLabel(table) : none;
  };

  // A question inside the box is more precise than one above it.
  const labels = visible.flatMap(labelsOf);
  const table = questions.gridWords(start) && questions.tableOf(start);
  const grid = table && (up(start) !== box || table === box) ? table : null;
  const severalRows = grid && new Set(visible.map(input => nearest(input, 'tr') || questions.gridWords(input)?.from[0])).size > 1;
  /** The texts at both ends of a scale: "Not at all 1 2 3 4 5 Very". */
  const ends = [box.firstElementChild, box.lastElementChild].filter(part => part !== null && says(textOf(part)) && !deepAll(part, FIELD).length);
  const scale = ends.length === 2 && visible.length > 2 && visible.every(input => /^\d+$/.test(optionLabel(input)));
  // A single tick box usually says itself what it is for. A heading above many fields isn't its question.
  const says_ = members.length > 1 ? none : ownLabel(start).text ? ownLabel(start) : wordsAfter(start);
  const own = saysBothSides(says_.text) ? none : says_;
  /** Whether a text belongs to the box before this one. @param {Element} part */
  const isOfOther = part => {
    if (!own.text || up(part) !== up(start)) return false;
    let at = part.previousElementSibling;
    while (at && !at.matches('[type=checkbox], [type=radio]')) at = at.previousElementSibling;
    return at !== null;
  };
  const isOption = (/** @type {Element} */ part) =>
    isOfOther(part) || (severalRows && around(grid, part)) || (scale && ends.includes(part)) || labels.some(label => around(label, part) || around(part, label));
  let label = severalRows && grid ? questions.tableLabel(grid) : own === says_ ? groupLabel(box) : context(nearest(start, 'label') || box);
  // If a text stands above several questions, each one's own question is the text right before it.
  const shares = visible.length > 1 && !grid && questions.fieldsIn(box) > visible.length;
  for (let at = /** @type {Element | null} */ (start), near = none; shares && at && at !== box && !near.text; at = up(at)) {
    near = before(at, isOption);
    if (/[?*✱]\W*(\([^()]*\)\W*)?$/.test(near.text)) label = near;
  }
  // an explanation may stand between the question and its options
  if (!label.text && visible.length > 1 && !grid) label = questions.tiedQuestion(start);
  // "* Can you work on Saturdays?<br>( ) Yes ( ) No"
  const cell = visible.length > 1 ? nearest(start, 'td, th') : null, line = cell === box ? questions.openingLine(box) : '';
  if (line) label = {text: line, from: [box]};
  if (cell && around(cell, box) && !label.text) label = questions.gridWords(start) || none;
  /** On old pages, the table cell before a tick box may contain only the star that marks it as required. */
  let star = none;
  const wordsOf = (/** @type {typeof none} */ found) => {
    if (members.length === 1 && STATES.test(found.text)) return none; // beside a switch, this text is its answer
    if (!found.text || /[\p{L}\p{N}]/u.test(found.text)) return found;
    // otherwise the star may belong to the question before
    if (questions.fieldsIn(up(start) || start) < 2) star = found;
    return none;
  };
  for (let at = /** @type {Element | null} */ (start); at && at !== box && !label.text; at = up(at)) label = wordsOf(before(at, isOption));
  const over = !severalRows && table && label.text ? rowsQuestion(table, label.text) : none;
  if (over.text) label = {text: `${over.text.replace(/[\s:?*✱]+$/u, '')}: ${label.text}`, from: label.from};
  // There may be a hint between a question and its options.
  const group = nearest(up(box), 'fieldset, [role=group], [role=radiogroup]');
  const asking = group && questions.fieldsIn(group) === questions.fieldsIn(box) ? groupLabel(group) : none;
  if (/\?\W*$/.test(asking.text) && !/\?/.test(label.text)) label = asking;
  if (!label.text) label = wordsOf(own.text ? above(box, true) : context(box));
  // A box that only says "Yes" agrees to everything written before it. A box with a text of its own says what it is
  // for; a text above it, or a whole paragraph, is then read as additional text.
  const short = own.text !== '' && own.text.split(' ').length < 5;
  const whole = short ? questions.statementOf(start, own.text) : '';
  if (whole.length > label.text.length && !STATES.test(whole)) label = wordsOf({text: whole, from: label.from});
  const paragraph = label.text.length > 200 || (label.text.length > 80 && !/\?\W*$/.test(label.text));
  const sentence = own.text.split(' ').length > 6;
  const answers = /^(yes|no|sim|n[ãa]o|s[íi])\W*$/i.test(own.text);
  const beside = own.text && !answers && (paragraph || sentence) ? label : none;
  const free = questions.isFree(own.text, visible[0]) || visible.every(input => nearest(input, '[aria-required]')?.getAttribute('aria-required') === 'false');
  if (beside.text) label = none;
  if (!label.text && members.length === 1) label = {text: optionLabel(start), from: own.from};
  const required = isRequired([...visible, box], label) || isRequired([], own) || isRequired([], star) || isRequired([], over) || (!(sentence && (paragraph || free)) && isRequired([], beside));
  return {label: label.text, beside: beside.text, required};
}

/**
 * The radio buttons that are drawn as stars: they have numbers and no visible text. A further one may stand for no
 * star.
 * @param {HTMLInputElement[]} radios
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {(input: HTMLInputElement) => string} optionLabel
 */
function starsAmong(radios, questions, optionLabel) {
  const stars = radios.filter(input => input.type === 'radio' && input.value !== ''), [start] = stars;
  let box = start && up(start);
  while (box && !stars.every(input => around(/** @type {Element} */ (box), input))) box = up(box);
  const read = box ? readIn(box) : '';
  const isStar = (/** @type {HTMLInputElement} */ input) => {
    const words = optionLabel(input), isTold = nearest(input, 'td') !== null || questions.gridWords(input) !== null || read.includes(words);
    return /^\d+(\.\d+)?$/.test(input.value) && !(/[\p{L}\p{N}]/u.test(words) && isTold);
  };
  return stars.length > 2 && stars.every(isStar) ? stars : [];
}

/**
 * The questions that radios and checkboxes answer.
 * @param {HTMLElement} root
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {HTMLInputElement[]} choices
 * @param {string} agrees a pattern of the words by which one agrees
 * @param {Set<HTMLElement>} dates boxes that already hold a question
 * @param {(at: Element, control: object, members?: Element[]) => void} add
 */
function addChoices(root, questions, choices, agrees, dates, add) {
  const {groups, optionLabel} = groupChoices(root, questions, choices, agrees);
  const taken = new Set(dates);
  for (const members of groups) {
    const stars = starsAmong(members.filter(usable), questions, optionLabel), signs = stars.length > 0;
    const visible = signs ? stars : members.filter(usable);
    const start = visible[0];
    if (!start) continue;
    // "Select all" isn't a question: it ticks the other boxes, and shows whether all of them are ticked.
    const words = members.length === 1 && start.type === 'checkbox' && choices.length > 2 ? optionLabel(start) : '';
    if (/\p{L}/u.test(words) && !questions.says(words)) continue;
    let box = up(start) || start;
    while (!visible.every(input => around(box, input)) && up(box)) box = /** @type {HTMLElement} */ (up(box));

    const {label, beside, required} = questionOfChoices(questions, members, visible, box, optionLabel);

    // The text on a switch changes with each click, so it can't be the question. A button that says "No" below its
    // question may be a switch, too.
    const isState = (/** @type {HTMLInputElement} */ input) => {
      const words = optionLabel(input), isAlone = /^(no|n[ãa]o|nein|non|nee|nej|nei|nie|off|aus|uit)$/i.test(words) && textOf(questions.ownBox(input)).includes(label);
      return visible.length === 1 && (saysBothSides(words) || (STATES.test(words) && (input.matches('[role=switch]') || isAlone)));
    };
    const options = visible.map(input => {
      const size = input.getBoundingClientRect();
      const tiny = size.width < 4 || size.height < 4 || styleOf(input).opacity === '0' || !shown(input) || (signs && !seen(input));
      const drawn = tiny && standIn(input); // its text may contain links
      const target = drawn ? (deepAll(drawn, 'a').length && glyphOf(drawn)) || drawn : input;
      return {
        id: idOf(input),
        click: idOf(target),
        label: signs ? input.value : isState(input) ? label : optionLabel(input),
        value: input.value,
        checked: isOn(input),
      };
    });
    // If two questions were marked on the same box, they would be confused, because both would have its id.
    const holder = taken.has(box) ? start : box;
    taken.add(holder);
    add(start, {
      id: idOf(holder),
      kind: start.type,
      type: signs ? 'rating' : visible.length === 1 && start.matches('[role=switch]') ? 'switch' : start.type,
      label,
      name: start.getAttribute('name') || start.getAttribute('id') || '',
      placeholder: '',
      autocomplete: '',
      required,
      beside,
      fields: visible,
      maxLength: 0,
      multiple: start.type === 'checkbox',
      options,
    }, visible);
  }
}
