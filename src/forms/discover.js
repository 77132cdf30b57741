/**
 * The questions of a form in the page's order, as answers::Control reads them. Each is named by the text that a person
 * takes for its question: its own label, or else what stands before it.
 * @param {string} rootSelector
 * @param {string} buttonSelector boxes whose buttons are the choices of one question
 * @param {boolean} byLooks finds choices that the page draws itself, and places for files without a field, by their looks
 * @param {Marks} marked
 */
(rootSelector, buttonSelector, byLooks, marked) => {
  /** @typedef {{id: string, click: string, label: string, value: string, checked: boolean}} Choice */
  separateCopies();
  const root = formBox(rootSelector);
  if (!root) return [];
  if (byLooks) markLists(root);
  const questions = questionsBelow(root, marked);
  const {none, says, classOf, labelsOf, ownLabel, groupLabel, before, above, context, fieldLabel, isRequired} = questions;
  const consent = new RegExp(String.raw`${marked.agrees}|\b(privac|confidentialit|datenschutz|newsletter)`, 'i');
  const inHisName = /^\W*(i|i['’](ve|m|d)|ich|hiermit|je|j['’]|ik|eu|declaro|certifico|confirmo|yo|io|dichiaro|jag|jeg|o[śs]wiadczam)(?!\p{L})/iu;
  const digitsOnly =
    /\b((numbers?|digits) only|only (numbers|digits)|(somente|apenas|s[óo]) (n[úu]meros|algarismos|d[íi]gitos)|(solo|s[óo]lo) (n[úu]meros|d[íi]gitos)|nur (zahlen|ziffern)|chiffres uniquement)\b/i;

  const boxes = buttonSelector ? deepAll(root, buttonSelector).filter(shown) : [];
  const inButtons = (/** @type {Element} */ element) => boxes.some(box => around(box, element));
  const pickers = byLooks ? pickersBelow(root) : [];
  const foreign = (/** @type {Element} */ element) => {
    const phone = nearest(element, '.PhoneInput');
    return (
      nearest(element, '[data-ql-skip]') !== null ||
      (byLooks && root === document.body && nearest(element, AROUND) !== null) ||
      (phone !== null && !element.matches('input[type=tel],input.PhoneInputInput')) ||
      inButtons(element) ||
      pickers.some(({whole}) => around(whole, element))
    );
  };

  /** Choices without the keys by which many pages let them be picked: "A Yes", "2) No", "N I don't". @param {Choice[]} options */
  const withoutKeys = options => {
    const keyed = options.map(({label}) => /^\(?([A-Z](?=\W)|[a-z](?=[).])|\d+(?=[).]\s))[).]?\s*(?=[\p{L}\p{N}])(.+)$/u.exec(label));
    const keys = keyed.map(key => key?.[1]?.toUpperCase() || '-').join(' ');
    const inOrder = keys === keyed.map((_, i) => String.fromCharCode(65 + i)).join(' ') || keys === keyed.map((_, i) => String(i + 1)).join(' ');
    return keyed.length > 1 && (inOrder || /^[YSJO] N$/.test(keys)) ? options.map((option, i) => ({...option, label: keyed[i]?.[2] || option.label})) : options;
  };
  /** @type {{at: Element, named?: Element, loose?: boolean, control: object}[]} */
  const controls = [];
  const add = (/** @type {Element} */ at, /** @type {any} */ control, /** @type {Element[]} */ members = [at]) => {
    idOf(at);
    for (const member of members) member.setAttribute('data-ql-of', control.id); // what a page says beside it later is said of it
    const resume = control.kind === 'file' && RESUME.test(control.label);
    const his = control.kind === 'checkbox' && members.length === 1 && inHisName.test(control.label); // "I certify …", below his referees
    const whose = resume || his ? '' : questions.somebodyElse(at); // nobody else has one
    const named_ = control.label.includes(': ') && questions.tellsWhose(control.label); // "Referee 1: Name", in a table
    if (whose || named_) control = {...control, label: named_ ? control.label : `${whose}: ${control.label}`, others: true};
    const {fields, beside, named, loose, ...told} = control; // pages hang much on their elements
    if (/^(radio|checkbox|buttons)$/.test(told.kind)) {
      told.options = withoutKeys(told.options);
      told.value = told.options.filter((/** @type {Choice} */ option) => option.checked).map((/** @type {Choice} */ option) => option.label).join(', ');
    }
    const agrees = told.kind === 'checkbox' && members.length === 1;
    const names = [at.getAttribute('name'), at.id, nearest(at, '[data-field-path]')?.getAttribute('data-field-path')];
    names.push(...(told.names || []));
    const help = questions.helpOf(at, told.label, fields);
    const shape = /\b(mm|dd|tt|jj|yyyy|aaaa|jjjj)\W{1,3}(mm|dd|tt|yyyy|yy|aaaa|aa|jjjj|jj)(\W{1,3}(yyyy|yy|aaaa|aa|jjjj|jj))?\b/i;
    const shown_ = shape.test(`${told.label} ${told.placeholder} ${help}`);
    const shapes = told.kind === 'text' && !shown_ ? [at.getAttribute('title') || '', questions.beforeRow(at)] : [];
    const written = shapes.map(text => shape.exec(text)?.[0]).find(Boolean) || '';
    const tells = told.affix && !/^(\+\d.*|%|kms?|miles?|mi|kg)$/i.test(told.affix) && !told.label.includes(told.affix); // these ask for nothing
    const affix = tells ? told.affix : '';
    const all = [beside && !help.includes(beside) ? beside : '', help, written, affix].filter(Boolean).join(' ');
    told.required ||= told.kind !== 'file' && !agrees && questions.isOneOfAll(`${told.label} ${all}`);
    const free = questions.isFree(`${told.label} ${all}`, at);
    const over = questions.over(at);
    controls.push({at, named, loose, control: {...told, free, help: all, over: over === told.label ? '' : over, names: names.filter(Boolean)}});
  };

  /** Whether several entries of a drawn list can be chosen. @param {Element} element */
  const isMultiple = element => {
    for (let at = /** @type {Element | null} */ (element), level = 0; at && level < 7 && (level < 4 || questions.fieldsIn(at) < 2); at = up(at), ++level)
      if (/(^|[\s_-])(is-?)?multi(ple|-?select)?([\s_-](?!step|page|part)|$)/i.test(classOf(at))) return true;
    return false;
  };
  /** Whether a text field takes nothing but a number. @param {any} element @param {string} type */
  const takesDigits = (element, type) =>
    type === 'text' &&
    (element.getAttribute('role') === 'spinbutton' ||
      digitsOnly.test(questions.helpOf(element, '')) ||
      /^(numeric|decimal)$/.test(element.inputMode) ||
      /^\^?(\[0-9\]|\\d)[*+]?\$?$/.test(element.pattern || ''));

  addPickers(pickers, questions, add);

  // ---- dates of which each part is a field of its own ----

  /** The smallest boxes that hold nothing else, or where such a date stands among others its first part. @type {Set<HTMLElement>} */
  const dates = new Set();
  for (const field of byLooks ? deepAll(root, `${FIELDS}, ${DRAWN_LIST}, [role=spinbutton][contenteditable=true]`) : []) {
    if (foreign(field) || field.matches(':disabled') || !/[dm]/.test(datePartOf(field))) continue;
    const isIn = (/** @type {Element} */ box) => datePartsIn(box).some(part => part.field === field);
    let box = up(field);
    while (box && box !== root && !isIn(box) && dateFieldsIn(box).length <= 3) box = up(box);
    if (!box || !isIn(box)) continue;
    const group = nearest(box, '[role=group], fieldset');
    const date = group && isIn(group) ? group : box;
    if (seen(date)) dates.add(date); // its label may lie over the parts until somebody comes to them
  }
  const isDatePart = (/** @type {any} */ field) =>
    field.type !== 'checkbox' && [...dates].some(box => around(box, field) || datePartsIn(box).some(part => part.field === field));
  for (const field of byLooks ? deepAll(root, `select, ${DRAWN_LIST}`) : [])
    if (!foreign(field) && !field.matches(':disabled') && usable(field) && !isDatePart(field) && datePartsIn(field).length) dates.add(field);
  for (const box of dates) {
    const parts = datePartsIn(box);
    let label = groupLabel(box);
    for (let at = /** @type {any} */ (parts[0]?.field); at && at !== box && !label.text; at = up(at))
      label = before(at, part => DATE_WORDS.some(([, words]) => words.test(textOf(part))));
    if (!label.text) label = fieldLabel(box);
    add(box, {
      id: idOf(box),
      kind: 'text',
      type: 'parts',
      label: label.text,
      name: '',
      placeholder: '',
      autocomplete: '',
      required: isRequired([box, ...parts.map(part => part.field), ...deepAll(box, 'input')], label),
      maxLength: 0,
      multiple: false,
      value: dateIn(parts),
      options: [],
      names: parts.map(part => part.field.getAttribute('name')),
    });
  }

  // ---- fields ----

  // Old pages are one form with all that stands on them.
  const searchesSite = (/** @type {HTMLInputElement} */ field) =>
    (field.type === 'search' && !(isListField(field) && says((ownLabel(field).text ? ownLabel(field) : above(field, true)).text))) || (field.type === 'text' && !ownLabel(field).text && /(^|[^a-z])(txt)?(search|busca|suche)(box|text|field|feld)?$/i.test(field.name));
  /** @type {HTMLInputElement[]} */
  const choices = [];
  // What nobody sees, or is told of, only carries the value of what the page has drawn beside or around it.
  const carriesValue = (/** @type {Element} */ input) => {
    if (!byLooks || seen(input)) return false;
    const beside = [...(up(input)?.children || [])].filter(part => part !== input && seen(part));
    return (
      (input.getAttribute('aria-hidden') === 'true' && beside.some(part => part.matches('[role=checkbox], [role=radio], [role=switch]'))) ||
      (!labelsOf(input).some(label => beside.includes(label) || around(label, input)) && beside.filter(part => part.matches('button, [role=button]')).length > 1) ||
      (nearest(up(input), '[role=radio]') !== null && nearest(input, '[role=radiogroup]') !== null)
    );
  };
  // Selects are filled in themselves, also where the page draws a list for them. Without options of its own the drawn list
  // gets them while one searches.
  const selects = /** @type {HTMLSelectElement[]} */ (deepAll(root, 'select'));
  const natives = selects.filter(select => seen(select) || [...select.options].some(option => !isPrompt(option)));
  // A box with several fields is drawn for none of them: the list may stand in a part that isn't open.
  const isOne = (/** @type {Element} */ box, /** @type {Element} */ select) =>
    deepAll(box, FIELDS).filter(field => field !== select && seen(field)).length < 2;
  const drawnFor = new Map(
    selects.map(select => {
      const drawn = seen(select) ? null : standIn(select);
      return [select, drawn && isOne(drawn, select) ? drawn : null];
    }),
  );
  /** The select that a drawn list stands for. @param {Element} element */
  const selectOf = element =>
    selects.find(
      select =>
        select !== element &&
        (around(drawnFor.get(select) || select, element) ||
          (!seen(select) && select.hasAttribute('aria-labelledby') && select.getAttribute('aria-labelledby') === element.getAttribute('aria-labelledby'))),
    );
  /** Whether a field only searches the open list of the one around it. @param {Element} field */
  const searchesList = field => {
    const list = nearest(field, '[role=listbox]');
    return list !== null && nearest(up(list), '[role=combobox]') !== null;
  };
  for (const found of deepAll(root, 'input,select,textarea')) {
    const element = /** @type {any} */ (found);
    const tag = element.localName;
    const type = tag === 'input' ? element.type : tag; // as the browser takes it, whatever stands there
    const isTool = searchesList(element) || nearest(element, '[role=toolbar], [role=option], [role^=menuitem]') !== null; // of a text with a format, or a list's tick
    if (/^(hidden|submit|button|image|reset|password)$/.test(type) || element.matches(':disabled') || foreign(element) || isTool)
      continue;
    if (isDatePart(element) || (byLooks && (searchesSite(element) || (!element.readOnly && showsFile(element))))) continue;
    if (type === 'radio' || type === 'checkbox') {
      if (!carriesValue(element)) choices.push(element);
      continue;
    }
    // What opens a calendar is a date, whatever it says of itself.
    const opensCalendar = byLooks && element.matches('[aria-haspopup=dialog], [aria-haspopup=grid]') && isCalendar(element);
    const shownFor = selectOf(element);
    const searches = byLooks && shownFor && /^(text|search)$/.test(type); // in a list that the page draws for a select
    const drawn =
      !opensCalendar &&
      (searches || (byLooks ? isListField(element) : element.matches('[role=combobox]')));
    // A field where nobody would find it is there for programs that fill in everything. A slider lies under its drawn one.
    const slides = type === 'range';
    const thumb = slides ? up(up(element) || element) : null; // it may lie in a box of its own there
    if (!usable(element) && !(slides && (seen(up(element)) || (thumb && textOf(thumb) === '' && seen(thumb))))) continue;
    if (tag === 'select' ? !natives.includes(element) : shownFor && natives.includes(shownFor)) continue;
    // A list that takes no click waits for the answer to another question.
    if (searches && styleOf(drawnFor.get(shownFor) || element).pointerEvents === 'none') continue;
    // What asks for a day and takes no typing opens one, too.
    const date = /\b(date|data d[ea]|fecha|datum|birthday|geburtstag)\b/i;
    const calendar = element.readOnly && !drawn && (isCalendar(element) || (byLooks && date.test(fieldLabel(element).text)));
    const steps = byLooks && element.readOnly && tag === 'input' && stepsOf(element) !== null;
    if (element.readOnly && !drawn && !calendar && !steps) continue;
    const kind =
      type === 'file'
        ? 'file'
        : tag === 'select'
          ? 'select'
          : drawn
            ? 'combobox'
            : tag === 'textarea'
              ? 'textarea'
              : 'text';
    const instead = tag === 'select' && !ownLabel(element).text && drawnFor.get(element);
    const labelled =
      instead &&
      [instead, ...deepAll(instead, 'input, [role=combobox], [aria-haspopup=listbox]')].find(part => says(ownLabel(part).text) && !isPromptText(ownLabel(part).text));
    // What stands in the drawn list with the select shows its answer.
    const label = fieldLabel(labelled || (instead && around(instead, element) ? instead : element));
    /** @type {HTMLOptionElement[]} */
    const options = tag === 'select' ? [...element.options] : [];
    add(element, {
      id: idOf(element),
      kind,
      type: steps
        ? 'stepper'
        : calendar
        ? 'calendar'
        : type === 'text' && isCalendar(element)
          ? 'day'
          : takesDigits(element, type)
            ? 'number'
            : type,
      label: label.text,
      named: label.from[0],
      loose: label.loose,
      name: element.getAttribute('name') || element.getAttribute('id') || '',
      placeholder: element.getAttribute('placeholder') || '',
      affix: affixOf(element, questions.fieldsIn),
      autocomplete: element.getAttribute('autocomplete') || '',
      required: slides || isRequired([element], label), // it sends a value even when nobody touches it
      maxLength: element.maxLength > 0 ? element.maxLength : 0,
      multiple: tag === 'select' ? element.multiple : drawn && isMultiple(element),
      value:
        type === 'file'
          ? element.files?.[0]?.name || ''
          : tag === 'select'
            ? options
                .filter(o => o.selected && !isPrompt(o))
                .map(o => clean(o.textContent))
                .join(', ')
            : element.value,
      options: options
        .filter(o => !o.disabled && !isPrompt(o))
        .map(o => ({id: '', click: '', label: clean(o.textContent), value: o.value, checked: o.selected})),
    });
  }

  // ---- sliders that the page draws itself ----

  if (byLooks)
    for (const slider of deepAll(root, '[role=slider]')) {
      if (slider.localName === 'input' || deepAll(slider, '[type=range]').length || !seen(slider) || foreign(slider)) continue;
      const label = fieldLabel(slider);
      add(slider, {
        id: idOf(slider),
        kind: 'text',
        type: 'slider',
        label: label.text,
        name: '',
        placeholder: '',
        autocomplete: '',
        required: true,
        maxLength: 0,
        multiple: false,
        value: slider.getAttribute('aria-valuenow') || slider.getAttribute('aria-valuetext') || '',
        options: [],
      });
    }

  // ---- texts that are written with a format ----

  if (byLooks)
    for (const editor of deepAll(root, EDITORS)) {
      const size = editor.getBoundingClientRect();
      const line = editor.matches('[role=textbox]:not([aria-multiline=true])') && size.height < 60; // a text of one line
      if (
        !seen(editor) ||
        editor.hasAttribute('aria-valuemax') ||
        foreign(editor) ||
        size.height < (line ? 15 : 30) ||
        size.width < (line ? 60 : 120)
      )
        continue;
      if (nearest(up(editor), `${EDITORS}, [class*="tag" i], [role=combobox]`)) continue;
      const label = fieldLabel(editor);
      add(editor, {
        id: idOf(editor),
        kind: line ? 'text' : 'textarea',
        type: 'editor',
        label: label.text,
        name: '',
        placeholder: editor.getAttribute('data-placeholder') || editor.getAttribute('aria-placeholder') || '',
        autocomplete: '',
        required: isRequired([editor], label),
        maxLength: 0,
        multiple: false,
        value: clean(editor.innerText),
        options: [],
      });
    }

  // ---- lists that the page draws itself ----

  /** Whether a button only opens the list of the field beside it. @param {Element} element */
  const opensFieldBeside = element => {
    if (!element.matches('button, [role=button]')) return false;
    const others = (/** @type {Element} */ part) => [...(up(part)?.children || [])].filter(beside => beside !== part);
    const isField = (/** @type {Element} */ beside) => beside.matches(`${listField}, [role=combobox]:not(button)`) || beside.querySelector(listField) !== null;
    // One that the keyboard passes by may stand in a box of its own.
    return others(element).some(isField) || (element.matches('[tabindex="-1"]') && others(up(element) || element).some(part => part.matches(listField)));
  };
  const listField = 'input[role=combobox], input[aria-haspopup=listbox]';

  for (const element of deepAll(root, byLooks ? '[role=combobox], [aria-haspopup=listbox], [data-ql-list]' : '[role=combobox]')) {
    if (/^(input|select|textarea)$/.test(element.localName) || element.getAttribute('aria-disabled') === 'true')
      continue;
    // A list that always stands there is no closed one.
    if (element.hasAttribute('data-ql-list') && (nearest(up(element), '[role=listbox]') || deepAll(element, '[role=listbox]').some(seen))) continue;
    // What it keeps its value in nobody sees, or nobody can write in.
    const asks = (/** @type {any} */ field) => !searchesList(field) && (field.localName === 'select' || (usable(field) && (!field.readOnly || isListField(field))));
    if (!shown(element) || foreign(element) || isDatePart(element) || deepAll(element, 'input, select').some(asks)) continue;
    const select = selectOf(element);
    if ((select && natives.includes(select)) || opensFieldBeside(element)) continue;
    /** @type {any} */
    const native =
      select || [...(up(element)?.children || [])].find(beside => beside.matches('input[aria-hidden=true]'));
    const label = fieldLabel(select || element);
    // A flag says its country to those who hear the page: "Country: Ireland".
    const asked_ = textOf(element) && !/[\p{L}\d]/u.test(textOf(element)) ? label.text.split(': ')[0] : label.text;
    const asksDay = /^\W*((pick|select|choose|selecion\w*|escolh\w*|seleccion\w*|elij\w*|elige) (a |la |uma )?(date|data|fecha)\b|(month and year|m[êe]s e ano|mes y año|mm\/(yyyy|aaaa))\W*$)/i;
    const asksMonth = /^\W*(pick|select|choose|selecion\w*|escolh\w*|seleccion\w*|elij\w*|elige) (an? |la |uma? |o |el |un )?(month|m[êe]s)\W*$/i;
    const dated = /\b(date|data|fecha)\b/i.test(label.text) && !element.matches('[role=combobox], [aria-haspopup=listbox]');
    const wantsDay = asksDay.test(textOf(element)) || (dated && asksMonth.test(textOf(element)));
    const opensDays = element.hasAttribute('data-ql-days') || (!select && wantsDay);
    if (opensDays) element.setAttribute('data-ql-days', ''); // also once it shows one
    add(element, {
      id: idOf(element),
      kind: opensDays ? 'text' : 'combobox',
      type: opensDays ? 'calendar' : 'combobox',
      label: asked_,
      name: native?.getAttribute('name') || '',
      placeholder: element.getAttribute('placeholder') || '',
      autocomplete: element.getAttribute('autocomplete') || '',
      required: isRequired(native ? [element, native] : [element], label),
      maxLength: 0,
      multiple: select ? select.multiple : isMultiple(element),
      value: opensDays && (isPromptText(textOf(element)) || wantsDay) ? '' : clean(textOf(element).replace(/[\u200b-\u200d\ufeff\u00a0]/g, ' ')),
      options: [],
    });
  }

  // ---- radios and checkboxes ----

  /** The words that follow a lone box. @param {HTMLInputElement} input */
  const wordsAfter = input => {
    const text = wordsBehind(input),
      next = input.nextElementSibling;
    return text ? {text, from: next && text.startsWith(textOf(next)) ? [next] : []} : none;
  };
  /** The table of nothing but boxes to tick in which a box stands, named by its row and column. @param {HTMLInputElement} input */
  const gridOf = input => {
    const grid = input.type === 'checkbox' && questions.gridWords(input)?.from.length === 2 ? questions.tableOf(input) : null;
    return grid && deepAll(grid, FIELD).every(field => field.matches('[type=checkbox]')) ? grid : null;
  };
  const optionLabel = (/** @type {HTMLInputElement} */ input) => {
    if (gridOf(input)) return questions.gridWords(input)?.text || '';
    const own = ownLabel(input).text.replace(/^[*✱]\s*|\s*[*✱]$/g, '');
    const beside = own || wordsBehind(input);
    if (beside) return beside;
    // In a table of choices their words stand over the columns, and before its rows what each is about.
    const grid = questions.gridWords(input), [side, top] = grid?.from || [];
    const isBeside = (/** @type {HTMLInputElement} */ other) => other !== input && other.name === input.name && questions.gridWords(other)?.from[0] === side;
    if (grid) return input.type === 'radio' && top && choices.some(isBeside) ? questions.read(top) : grid.text;
    const cell = /** @type {HTMLTableCellElement | null} */ (nearest(input, 'td'));
    const head = cell && /** @type {HTMLTableElement | null} */ (nearest(cell, 'table'))?.rows[0]?.cells[cell.cellIndex];
    return (head && textOf(head)) || input.value;
  };
  // A box that is named after its own words is named after an option: the question has another name, or none.
  const nameOf = (/** @type {HTMLInputElement} */ input) => {
    const name = input.getAttribute('name') || '';
    return input.type === 'checkbox' && clean(name) === optionLabel(input) ? '' : name;
  };
  // What stands together under one question belongs together, whatever its names say: many pages give each choice one of
  // its own. Consent is given to each thing apart, unless one can say no.
  /** A box with the element of the page's own that draws it. @param {HTMLInputElement} input @returns {HTMLElement} */
  const wholeOf = input => {
    const host = /** @type {any} */ (input.getRootNode()).host;
    return host && host !== root && deepAll(host, FIELD).length === 1 ? host : input;
  };
  /** The first of several boxes one below the other, each in a line of its own. @param {HTMLInputElement} input */
  const leader = input => {
    let lead = input;
    const isQuestion = (/** @type {Element | null} */ part) => part?.localName === 'label' && !deepAll(part, FIELD).length;
    for (let at = /** @type {Element} */ (wholeOf(input)); at !== root && !isQuestion(at.previousElementSibling); ) {
      const earlier = at.previousElementSibling && deepAll(at.previousElementSibling, FIELD);
      const next = earlier?.length === 1 && /** @type {any} */ (earlier[0]).type === input.type ? earlier[0] : null;
      if (next) lead = /** @type {HTMLInputElement} */ (next);
      const outer = next ? at.previousElementSibling : at.previousElementSibling ? null : up(at);
      if (!outer || deepAll(outer, FIELD).length > 1) break;
      at = outer;
    }
    return lead;
  };
  /** Whether words ask for some of what stands below them. A heading mostly only says what comes. @param {Element} part */
  const asksBelow = part => {
    const text = questions.read(part);
    const several = [OFFERS_SEVERAL, TAKES_SEVERAL, ASKS_FOR_SEVERAL].some(words => words.test(text));
    return several || /[?:]\W*(\([^()]+\)\W*)?$/.test(text) || (text.split(' ').length < 6 && !part.matches('h1, h2, h3, h4, h5, h6'));
  };
  const questionOver = (/** @type {HTMLInputElement} */ input) => {
    const from = context(wholeOf(leader(input))).from[0];
    let parent = from && !around(from, input) ? up(from) : null;
    while (parent && parent !== root && !questions.holdsField(parent)) parent = up(parent);
    if (!parent || !around(parent, input)) return null;
    // They may have a box of their own behind it: "<p>Which of these do you hold?</p><div>…</div>".
    const behind = parent.contains(from) ? [...parent.children].find(part => around(part, input) && part.previousElementSibling === from) : null;
    return [parent, behind].some(box => {
      const all = /** @type {HTMLInputElement[]} */ (box && box !== root ? deepAll(box, FIELD) : []);
      const refuses = all.some(one => /^\W*(no|n[aã]o|nein|non|nee)\b/i.test(optionLabel(one)));
      const alike = all.every(
        one =>
          one.type === input.type &&
          (gridOf(one) !== null ||
            (isAlone(one) &&
              (refuses || !(one.required || consent.test(optionLabel(one)))) &&
              (box === behind || context(one).from[0] === from || ((refuses || asksBelow(from)) && context(leader(one)).from[0] === from)))),
      );
      return all.length > 1 && alike;
    })
      ? from
      : null;
  };
  const keyOf = (/** @type {HTMLInputElement} */ input) => {
    const scope = input.form || /** @type {any} */ (input.getRootNode()).host; // names hold only there
    return `${input.type} ${scope ? idOf(scope) : ''} ${nameOf(input)}`;
  };
  const keys = choices.map(keyOf);
  const isAlone = (/** @type {HTMLInputElement} */ input) => {
    const own = nameOf(input) && keyOf(input);
    return !own || keys.filter(key => key === own).length === 1;
  };
  /** What the page itself calls a group, where it holds nothing but such boxes. @param {HTMLInputElement} input */
  const groupOf = input => {
    const group = nearest(input, '[role=group][aria-labelledby], [role=group][aria-label]');
    const all = group && around(root, group) ? /** @type {HTMLInputElement[]} */ (deepAll(group, FIELD)) : [];
    const together = all.every(one => one.type === input.type && isAlone(one) && !consent.test(optionLabel(one)));
    return all.length > 1 && together ? group : null;
  };
  /**
   * What a table asks in each of its rows, of which one picks a column: "How well do you know these?", before "SQL". A row that
   * is a question of its own needs no other.
   * @param {Element} table
   * @param {string} row
   */
  const rowsQuestion = (table, row) => {
    const choices_ = deepAll(table, FIELD).every(field => field.matches('[type=radio]'));
    return choices_ && !/\?\W*$/.test(row) && row.split(' ').length < 8 ? questions.tableLabel(table) : none;
  };
  /** @type {Map<unknown, HTMLInputElement[]>} */
  const groups = new Map();
  for (const input of choices) {
    const grid = gridOf(input);
    const beside = /** @type {HTMLInputElement | undefined} */ (grid && deepAll(up(grid) || grid, FIELD)[0]); // "Any day, any time"
    const over = grid ? beside?.type === 'checkbox' && !around(grid, beside) && questionOver(beside) : isAlone(input) && questionOver(input);
    const key = over || grid || (isAlone(input) ? groupOf(input) || input : keyOf(input));
    groups.set(key, [...(groups.get(key) || []), input]);
  }
  const taken = new Set(dates);
  for (const members of groups.values()) {
    const visible = members.filter(usable);
    const start = visible[0];
    if (!start) continue;
    let box = up(start) || start;
    while (!visible.every(input => around(box, input)) && up(box)) box = /** @type {HTMLElement} */ (up(box));

    // A question inside the box is nearer than what stands over it.
    const labels = visible.flatMap(labelsOf);
    const table = questions.gridWords(start) && questions.tableOf(start);
    const grid = table && (up(start) !== box || table === box) ? table : null;
    const severalRows = grid && new Set(visible.map(input => nearest(input, 'tr') || questions.gridWords(input)?.from[0])).size > 1;
    const isOption = (/** @type {Element} */ part) =>
      (severalRows && around(grid, part)) || labels.some(label => around(label, part) || around(part, label));
    let label = severalRows && grid ? questions.tableLabel(grid) : groupLabel(box);
    const cell = visible.length > 1 ? nearest(start, 'td, th') : null;
    if (cell && around(cell, box) && !label.text) label = questions.gridWords(start) || none;
    for (let at = /** @type {Element | null} */ (start); at && at !== box && !label.text; at = up(at))
      label = before(at, isOption);
    const over = !severalRows && table && label.text ? rowsQuestion(table, label.text) : none;
    if (over.text) label = {text: `${over.text.replace(/[\s:?*✱]+$/u, '')}: ${label.text}`, from: label.from};
    // A hint may stand between a question and its choices.
    const group = nearest(up(box), 'fieldset, [role=group], [role=radiogroup]');
    const asking = group && questions.fieldsIn(group) === questions.fieldsIn(box) ? groupLabel(group) : none;
    if (/\?\W*$/.test(asking.text) && !/\?/.test(label.text)) label = asking;
    // A single box mostly says itself what it is for: a heading over many fields is not its question.
    const own = members.length > 1 ? none : ownLabel(start).text ? ownLabel(start) : wordsAfter(start);
    if (!label.text) label = own.text ? above(box, true) : context(box);
    // "Yes" agrees to all that stands before it; a box with words of its own says itself what it is for. What stands over
    // those, or a whole paragraph, is read beside them.
    const short = own.text !== '' && own.text.split(' ').length < 5;
    const whole = short ? questions.statementOf(start, own.text) : '';
    if (whole.length > label.text.length) label = {text: whole, from: label.from};
    const paragraph = label.text.length > 200 || (label.text.length > 80 && !/\?\W*$/.test(label.text));
    const sentence = own.text.split(' ').length > 6;
    const answers = /^(yes|no|sim|n[ãa]o|s[íi])\W*$/i.test(own.text);
    const beside = own.text && !answers && (paragraph || sentence) ? label : none;
    const free = questions.isFree(own.text, visible[0]) || visible.every(input => nearest(input, '[aria-required]')?.getAttribute('aria-required') === 'false');
    if (beside.text) label = none;
    if (!label.text && members.length === 1) label = {text: optionLabel(start), from: own.from};

    // Stars are told apart by their number.
    const signs = visible.length > 2 && visible.every(input => !/[\p{L}\p{N}]/u.test(optionLabel(input)) && /^\d+$/.test(input.value));
    const options = visible.map(input => {
      const size = input.getBoundingClientRect();
      const tiny = size.width < 4 || size.height < 4 || styleOf(input).opacity === '0' || !shown(input);
      const drawn = tiny && standIn(input); // its words may hold links
      const target = drawn ? (deepAll(drawn, 'a').length && glyphOf(drawn)) || drawn : input;
      return {
        id: idOf(input),
        click: idOf(target),
        label: signs ? input.value : optionLabel(input),
        value: input.value,
        checked: isOn(input),
      };
    });
    // Two questions in one box would be one to whoever knows them by its id.
    const holder = taken.has(box) ? start : box;
    taken.add(holder);
    add(start, {
      id: idOf(holder),
      kind: start.type,
      type: start.type,
      label: label.text,
      name: start.getAttribute('name') || start.getAttribute('id') || '',
      placeholder: '',
      autocomplete: '',
      required: isRequired([...visible, box], label) || isRequired([], own) || isRequired([], over) || (!(sentence && (paragraph || free)) && isRequired([], beside)),
      beside: beside.text,
      fields: visible,
      maxLength: 0,
      multiple: start.type === 'checkbox',
      options,
    }, visible);
  }

  // Where no field takes a file, one may stand outside of the form.
  const takesFiles = deepAll(root, 'input[type=file]').length > 0;
  if (byLooks || !takesFiles) addDrawnFields(root, questions, foreign, add, !byLooks);

  // ---- buttons to choose from ----

  for (const box of boxes) {
    if (nearest(box, '[data-ql-skip]')) continue;
    const kinds = 'button,[role=button],[role=radio]';
    const plain = /** @type {HTMLElement[]} */ ([...box.querySelectorAll(kinds)]).filter(shown);
    const options = (plain.length ? plain : deepAll(box, kinds).filter(shown)).map(button => drawnChoice(button, textOf(button)));
    if (!options.length) continue;
    const label = context(box);
    add(box, {
      id: idOf(box),
      kind: 'buttons',
      type: 'buttons',
      label: label.text,
      name: box.getAttribute('name') || box.getAttribute('id') || '',
      placeholder: '',
      autocomplete: '',
      required: isRequired([box], label) || (box.localName.includes('-') && box.hasAttribute('required')),
      maxLength: 0,
      multiple: false,
      options,
    });
  }

  const order = new Map(deepAll(root, '[data-ql-id]').map((element, place) => [element, place]));
  const place = (/** @type {{at: any}} */ found) => order.get(found.at) ?? -1;

  // "Name" asks for somebody else's under "Reference 1". Many a heading is only known by its bold words, on a line of their
  // own over several fields.
  const signs = /^\W*((your |full |printed? |typed? )*name|(electronic |e-?)?signature|nome( completo)?|assinatura|nombre( completo)?|firma|unterschrift)\W*$/i;
  // What stands over the whole form stands over its first questions.
  let heading = textOf(deepAll(document, 'h1, h2, h3').filter(part => shown(part) && precedes(part, root) && !around(part, root)).at(-1)),
    over = ''; // what stands between a field and the one before it
  const signing = /\b(sign(ed|ing|ature)?|assin\w+|firm(a|ar|o)|unterschr\w+)(?![\p{L}])/iu;
  const headings = 'h1, h2, h3, h4, h5, h6, legend, caption, [role=heading], td[colspan]:only-child, th[colspan]:only-child';
  const asked = new Set(controls.map(({control}) => /** @type {any} */ (control).label));
  const isQuestion = (/** @type {Element} */ part) => part.matches('legend, caption') && asked.has(textOf(part));
  const isBoldLine = (/** @type {Element} */ part) => {
    const text = textOf(part);
    if (text.length < 3 || text.length > 60 || asked.has(text) || nearest(part, 'label, button, a, [data-ql-of]')) return false;
    const aside = [part.previousSibling, part.nextSibling].some(node => node?.nodeType === 3 && clean(node.nodeValue) !== '');
    return !aside && Number(styleOf(part).fontWeight) >= 600 && deepAll(up(part) || part, '[data-ql-id]').length > 1;
  };
  const told = new Map(controls.map(({at, control}) => [at, control]));
  for (const part of deepAll(root, `${headings}, b, strong, p, li, div, [data-ql-id]`)) {
    const control = /** @type {any} */ (told.get(part));
    if (control) {
      control.heading = heading;
      if (signs.test(control.label) && signing.test(over)) control.help = clean(`${control.help || ''} ${over}`);
      over = '';
    } else if (!shown(part) || questions.holdsField(part) || isQuestion(part)) continue;
    else if (part.matches(headings) || (!part.childElementCount && isBoldLine(part))) heading = textOf(part);
    else if (part.matches('p, li') || !part.childElementCount) over = `${over} ${textOf(part)}`;
  }
  controls.sort((a, b) => place(a) - place(b));
  for (const {control} of /** @type {any[]} */ (controls)) control.label = questions.withoutMarks(control.label);
  // A list of years without words of its own belongs to the month before it.
  const offers = (/** @type {any} */ control, /** @type {(text: string) => boolean} */ fits) =>
    control.kind === 'select' && control.options.length > 11 && control.options.every((/** @type {Choice} */ option) => fits(option.label));
  controls.forEach(({named, control}, i) => {
    const before = controls[i - 1];
    const isFar = before && (!named || precedes(named, before.at));
    if (isFar && offers(control, text => /^(19|20)\d\d$/.test(text)) && offers(before.control, text => monthIn(text) > 0))
      Object.assign(control, {label: `${/** @type {any} */ (before.control).label} (year)`, required: /** @type {any} */ (before.control).required});
  });
  // "Street / No." before two fields names one after the other, whichever it is tied to, also where each shows its own part.
  const ends = /^[^\p{L}\p{N}]+|[^\p{L}\p{N}.)]+$/gu;
  const partsOf = (/** @type {string} */ text, /** @type {number} */ count) => {
    const [, outer = text, inner = ''] = /^(.*)\((.*)\)\W*$/.exec(text) || [];
    return [inner, outer]
      .flatMap(words => [/[/|+&·]/, /[/|+&·,;]/, /[/|+&·,;]|\s(?:and|und|e|y|et|en)\s/i].map(between => words.split(between).map(part => part.replace(ends, ''))))
      .find(parts => parts.length === count && parts.every(part => /\p{L}/u.test(part)));
  };
  const writes = (/** @type {any} */ {control}) => /^(text|select|combobox)$/.test(control.kind);
  const isWhole = (/** @type {any} */ {control}) => !control.maxLength || control.maxLength > 5; // else a number in groups
  const isBeside = (/** @type {any} */ one, /** @type {any} */ next) => next !== undefined && up(next.at) === up(one.at);
  for (let i = 0, end = 1; i < controls.length; i = end, end = i + 1) {
    const rest = /** @type {any[]} */ (controls.slice(i));
    const ofOne = rest.findIndex((one, k) => one.named || !isBeside(one, rest[k + 1]));
    const isPart = (/** @type {any} */ one, /** @type {string} */ label) => !one.named && label.toLowerCase().includes(one.control.label.toLowerCase());
    const isOverAll = (/** @type {any} */ tied) => tied.named && precedes(tied.named, rest[0].at) && rest.slice(0, ofOne).every(one => isPart(one, tied.control.label));
    const tied = isOverAll(rest[ofOne]) ? ofOne : 0;
    const {named, control: {label, required}} = rest[tied];
    const isNext = (/** @type {any} */ next) => next && (next.named ? next.named === named && next.control.label === label : isPart(next, label) && isBeside(controls[end - 1], next));
    end += tied;
    while (named && isNext(controls[end])) ++end;
    const together = rest.slice(0, end - i);
    const parts = end - i > 1 && together.every(writes) && together.some(isWhole) ? partsOf(label, end - i) : undefined;
    together.forEach((part, k) => {
      const own = part.named ? '' : part.control.label;
      if (parts) Object.assign(part.control, {label: own || parts[k], over: label, required: part.control.required || required});
    });
  }
  const all = controls.map(found => /** @type {any} */ (found.control));
  all.forEach((control, i) => {
    // What has no words beside it is asked by the heading over it, which may stand before the form.
    const below = all.filter(other => other.heading === control.heading);
    const asks = /\?\W*$/.test(control.heading) ? below[0] === control : below.length === 1 && control.options.length > 1;
    if (!control.label && control.kind !== 'file' && !control.placeholder && asks) control.label = control.heading;
    // A line without words of its own goes on with the one before it: "Address", and the rest of it below. What stands over
    // those before it as well names none of them.
    const {named, loose, at} = /** @type {any} */ (controls[i]), before = all[i - 1], first = controls[i - 1];
    const isLine = (/** @type {any} */ one) => one?.kind === 'text' && /^(text|)$/.test(one.type) && !one.placeholder;
    const over = named && loose ? controls.slice(0, i).filter(other => precedes(named, other.at)) : [];
    const isSame = named && first?.named === named;
    const isBare = !control.label || isSame || (over.length > 1 && over.some(other => other.named && other.named !== named));
    // A name that is a word of its own tells more.
    const tells = !control.label && /^[a-z]+([_-][a-z]+)*$/i.test(control.name) && control.name.slice(0, 4) !== before?.name.slice(0, 4);
    const [own, line] = [at, first?.at].map(part => part?.getBoundingClientRect());
    const isBelow = own && line && own.top >= line.bottom - 2 && Math.abs(own.left - line.left) < 8;
    if (!isBare || tells || !isBelow || !isLine(control) || !isLine(before) || !before.label) return;
    const [, words, count = 1] = /^(.*?)[^\p{L}\p{N})]*(?: (\d))?$/su.exec(before.label) || [];
    Object.assign(control, {label: `${words} ${Number(count) + 1}`, over: words, required: at.required === true || at.getAttribute('aria-required') === 'true', free: true});
  });
  // "Please re-enter" asks for what stands before it.
  const again =
    /^\W*(please )?(re-?(enter|type)|repeat|confirm|(por favor )?(repita|confirme|redigite)|(bitte )?(wiederholen|best[äa]tigen)|confirmez)( (it|again|bitte))?\W*$/i;
  // A bare "Date" beside his name at the end of a declaration is the day on which he signs it.
  const days = /** @type {[RegExp, string][]} */ ([[/^\W*date\W*$/i, 'Date signed'], [/^\W*data\W*$/i, 'Data da assinatura'], [/^\W*fecha\W*$/i, 'Fecha de la firma']]);
  const lists = /certific(ations|ates|a[cç][oõ]es|aciones)|licen[cs]es|awards|courses|training|education|history|experience/i;
  all.forEach((control, i) => {
    const shape = /\s*\([^()]*\)\W*$/.exec(control.label)?.[0] || ''; // "Date (MM/DD/YYYY)"
    const day = days.find(([words]) => words.test(control.label.slice(0, control.label.length - shape.length)))?.[1];
    const near = all.slice(Math.max(0, i - 2), i + 3).some(other => other.heading === control.heading && signs.test(other.label));
    if (day && near && !lists.test(control.heading || '')) control.label = `${day}${shape}`;
    if (i && again.test(control.label)) control.label = `${control.label} ${all[i - 1].label}`;
  });
  return all;
};
