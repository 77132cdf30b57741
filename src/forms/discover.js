/**
 * Reads the questions of a form in the order of the page, in the form of answers::Control. Each one is named by the
 * text that a person takes for its question: its own label, or else the text before it.
 * @param {string} rootSelector
 * @param {string} buttonSelector boxes whose buttons are the choices of one question
 * @param {boolean} byLooks finds choices that the page draws itself, and places for files without a field, by their looks
 */
(rootSelector, buttonSelector, byLooks) => {
  /** @typedef {{id: string, click: string, label: string, value: string, checked: boolean}} Choice */
  separateCopies();
  const root = formBox(rootSelector);
  if (!root) return [];
  if (byLooks) markLists(root);
  const questions = questionsBelow(root);
  const {says, labelsOf, ownLabel, groupLabel, before, above, context, fieldLabel, isRequired} = questions;
  const inHisName = /^\W*(i|i['’](ve|m|d)|ich|hiermit|je|j['’]|ik|eu|declaro|certifico|confirmo|yo|io|dichiaro|jag|jeg|o[śs]wiadczam)(?!\p{L})/iu;
  const joins = /^\W*(in|at|of|as|for|with|and|or|em|na|como|e|en|con|y|bei|als|und|im|an|chez|à|et|bij|op|presso)\W*$/i;
  const digitsOnly =
    /\b((numbers?|digits) only|only (numbers|digits)|(somente|apenas|s[óo]) (n[úu]meros|algarismos|d[íi]gitos)|(solo|s[óo]lo) (n[úu]meros|d[íi]gitos)|nur (zahlen|ziffern)|chiffres uniquement)\b/i;

  const boxes = buttonSelector ? deepAll(root, buttonSelector).filter(shown) : [];
  const inButtons = (/** @type {Element} */ element) => boxes.some(box => around(box, element));
  const pickers = byLooks ? pickersBelow(root) : [];
  const calendars = byLooks ? calendarsBelow(root) : [];
  const foreign = (/** @type {Element} */ element) => {
    const phone = nearest(element, '.PhoneInput');
    return (
      nearest(element, '[data-ql-skip]') !== null ||
      (byLooks && root === document.body && nearest(element, AROUND) !== null) ||
      (phone !== null && !element.matches('input[type=tel],input.PhoneInputInput')) ||
      inButtons(element) ||
      [...pickers.map(({whole}) => whole), ...calendars].some(whole => around(whole, element))
    );
  };

  /** The options without the keyboard keys that many pages write before them: "A Yes", "2) No", "N I don't". @param {Choice[]} options */
  const withoutKeys = options => {
    const keyed = options.map(({label}) => /^\(?([A-Z](?=\W)|[a-z](?=[).])|\d+(?=[).]\s))[).]?\s*(?=[\p{L}\p{N}])(.+)$/u.exec(label));
    const keys = keyed.map(key => key?.[1]?.toUpperCase() || '-').join(' ');
    const inOrder = keys === keyed.map((_, i) => String.fromCharCode(65 + i)).join(' ') || keys === keyed.map((_, i) => String(i + 1)).join(' ');
    return keyed.length > 1 && (inOrder || /^[YSJO] N$/.test(keys)) ? options.map((option, i) => ({...option, label: keyed[i]?.[2] || option.label})) : options;
  };
  /** An option with its description in brackets: "Clinic (Patients in person, Monday to Friday)". @param {Choice} option @returns {Choice} */
  const withTitle = option => {
    const field = /** @type {any} */ (byId(option.id));
    /** The lines of text in an element. @type {(part: Element | null) => Element[]} */
    const linesIn = part => {
      const lines = childrenOf(part).filter(line => readIn(line) !== '');
      return lines.map(readIn).join(' ') !== option.label ? [] : lines.length === 1 ? linesIn(lines[0] || null) : lines;
    };
    const [title, ...more] = [byId(option.click), ...(field?.labels || [])].map(linesIn).find(lines => lines.length > 0) || [];
    if (!title || !/[\p{L}\p{N}]$/u.test(readIn(title)) || readIn(title).split(' ').length > 8) return option;
    const isBelow = more.every(line => line.getBoundingClientRect().top > title.getBoundingClientRect().bottom - 4);
    return isBelow ? {...option, label: `${readIn(title)} (${more.map(readIn).join(' ')})`} : option;
  };
  /** @type {{at: Element, named?: Element, loose?: boolean, control: object}[]} */
  const controls = [];
  const add = (/** @type {Element} */ at, /** @type {any} */ control, /** @type {Element[]} */ members = [at]) => {
    idOf(at);
    // so that later text beside them is assigned to this question
    for (const member of members) member.setAttribute('data-ql-of', control.id);
    const resume = control.kind === 'file' && RESUME.test(control.label);
    // "I certify …" below his referees is still about himself
    const his = control.kind === 'checkbox' && members.length === 1 && inHisName.test(control.label);
    const whose = resume || his ? '' : questions.somebodyElse(at); // nobody else has a résumé here
    const named_ = control.label.includes(': ') && questions.tellsWhose(control.label); // "Referee 1: Name", in a table
    if (whose || named_) control = {...control, label: named_ || (control.label && whose.startsWith(control.label)) ? control.label : `${whose}: ${control.label}`, others: true};
    // these are elements of the page, which can't be passed on
    const {fields, beside, named, loose, ...told} = control;
    if (joins.test(told.label) && /\p{L}{3}/u.test(told.placeholder) && says(told.placeholder)) told.label = EXAMPLE.test(told.placeholder) ? `${told.label} (${told.placeholder})` : told.placeholder; // "in [Field of study] at [School]"
    if (/^(radio|checkbox|buttons)$/.test(told.kind)) {
      told.options = withoutKeys(told.options.length > 1 ? told.options.map(withTitle) : told.options);
      told.value = told.options.filter((/** @type {Choice} */ option) => option.checked).map((/** @type {Choice} */ option) => option.label).join(', ');
    }
    const agrees = told.kind === 'checkbox' && members.length === 1;
    const names = [at.getAttribute('name'), at.id, nearest(at, '[data-field-path]')?.getAttribute('data-field-path')];
    names.push(...(told.names || []));
    const said_ = questions.helpOf(at, told.label, fields || members);
    const slides = /^(range|slider|span)$/.test(told.type), asks_ = slides ? withoutPlace(said_, placesOf(at)) : said_;
    const help = slides && (tellsPlace(asks_) || asks_ === told.label) ? '' : asks_;
    const line = told.kind === 'text' && told.type !== 'parts' && !DATE_SHAPE.test(`${told.label} ${told.placeholder}`) ? questions.shapeOfLine(at) : null;
    const shown_ = DATE_SHAPE.test(`${told.label} ${told.placeholder} ${help}`);
    const shapes = told.kind === 'text' && told.type !== 'parts' && !shown_ ? [at.getAttribute('title') || '', questions.statementOf(/** @type {HTMLElement} */ (at), ''), questions.beforeRow(at).text, line?.text || ''] : [];
    const written = shapes.map(text => DATE_SHAPE.exec(text)?.[0]).find(Boolean) || '';
    // these texts don't ask for anything
    const tells = told.affix && !/^(\+\d.*|%|kms?|miles?|mi|kg)$/i.test(told.affix) && !told.label.includes(told.affix);
    const affix = tells && !help.includes(told.affix) ? told.affix : '';
    const all = [beside && !help.includes(beside) ? beside : '', help, written, affix].filter(Boolean).join(' ');
    told.required ||= told.kind !== 'file' && !agrees && questions.isOneOfAll(told.label, all);
    const free = questions.isFree(`${told.label} ${all}`, at);
    const datesRow = line !== null && !line.own;
    const over = questions.over(at);
    const own = members.length === 1 && at.matches(FIELDS) && seen(at) && !(/** @type {any} */ (at).readOnly);
    controls.push({at, named, loose, control: {...told, free, unmarked: !own && !questions.showsMarks, datesRow, help: all, over: over === told.label ? '' : over, names: names.filter(Boolean)}});
  };

  /** Whether several entries of a drawn list can be chosen. @param {Element} element */
  const isMultiple = element => {
    if (element.getAttribute('aria-multiselectable') === 'true') return true;
    for (let at = /** @type {Element | null} */ (element), level = 0; at && level < 7 && (level < 4 || questions.fieldsIn(at) < 2); at = up(at), ++level)
      if (/(^|[\s_-])(is-?)?multi(ple|-?select)?([\s_-](?!step|page|part)|$)/i.test(classOf(at))) return true;
    return false;
  };
  /** Whether a text field only takes numbers. @param {any} element @param {string} type */
  const takesDigits = (element, type) =>
    type === 'text' &&
    (element.getAttribute('role') === 'spinbutton' ||
      (byLooks && element.localName === 'input' && stepsOf(element) !== null) ||
      digitsOnly.test(questions.helpOf(element, '')) ||
      /^(numeric|decimal)$/.test(element.inputMode) ||
      /^\^?(\[0-9\]|\\d)[*+]?\$?$/.test(element.pattern || ''));

  addPickers(pickers, questions, add);
  addCalendars(calendars, root, questions, add);

  // ---- dates and times of which each part is a field of its own ----

  const clocks = byLooks ? [...clocksBelow(root)].filter(box => !foreign(box)) : [];
  for (const box of clocks) {
    const clock = clockIn(box), own = groupLabel(box);
    if (!clock) continue;
    const label = own.text ? own : context(box), value = timeIn(clock);
    add(box, {
      id: idOf(box),
      kind: 'text',
      type: 'clock',
      label: label.text,
      name: '',
      placeholder: '',
      autocomplete: '',
      // a field that shows a time sends it, too
      required: value !== '' || isRequired([box, clock.hour, clock.minute], label),
      maxLength: 0,
      multiple: false,
      value,
      options: [],
    }, [box, clock.hour, clock.minute]);
  }
  const isInClock = (/** @type {Element} */ field) => clocks.some(box => around(box, field));

  /** For each date with several fields, the smallest box that contains only these. If there is none, the date's first field. @type {Set<HTMLElement>} */
  const dates = new Set();
  for (const field of byLooks ? deepAll(root, `${FIELDS}, ${DRAWN_LIST}, ${DRAWN_PART}`) : []) {
    if (foreign(field) || field.matches(':disabled') || isInClock(field) || !/[dm]/.test(datePartOf(field))) continue;
    const isIn = (/** @type {Element} */ box) => datePartsIn(box).some(part => part.field === field);
    let box = up(field);
    while (box && box !== root && !isIn(box) && dateFieldsIn(box).length <= 3) box = up(box);
    if (!box || !isIn(box)) continue;
    const group = nearest(box, '[role=group], fieldset');
    const date = group && isIn(group) ? group : box;
    if (seen(date)) dates.add(date); // a label may cover the fields until one of them gets the focus
  }
  const isDatePart = (/** @type {any} */ field) =>
    isInClock(field) || (field.type !== 'checkbox' && [...dates].some(box => around(box, field) || datePartsIn(box).some(part => part.field === field)));
  for (const field of byLooks ? deepAll(root, `select, ${DRAWN_LIST}`) : [])
    if (!foreign(field) && !field.matches(':disabled') && usable(field) && !isDatePart(field) && datePartsIn(field).length) dates.add(field);
  for (const box of dates) {
    const parts = datePartsIn(box);
    const namesPart = (/** @type {string} */ text) => DATE_WORDS.some(([, words]) => words.test(text));
    let label = groupLabel(box);
    for (let at = /** @type {any} */ (parts[0]?.field); at && at !== box && !label.text; at = up(at)) {
      label = before(at, part => namesPart(textOf(part)));
      if (namesPart(label.text)) label = none; // the label may contain the field that it names
    }
    if (!label.text) label = fieldLabel(box);
    // In "From [Month] [Year] to [Month] [Year]", the names of the parts aren't the question.
    if (namesPart(label.text)) label = [before(box, part => namesPart(textOf(part)))].find(({text}) => text) || label;
    add(box, {
      id: idOf(box),
      kind: 'text',
      type: 'parts',
      label: label.text,
      name: '',
      placeholder: shapeOfParts(box), // the notation in which he may have written the date
      autocomplete: '',
      required: isRequired([box, ...parts.map(part => part.field), ...deepAll(box, 'input')], label),
      maxLength: 0,
      multiple: false,
      value: dateIn(box),
      options: [],
      names: parts.map(part => part.field.getAttribute('name')),
    });
  }

  // ---- fields ----

  // On old pages, everything stands in one form, also the search of the site.
  const searchesSite = (/** @type {HTMLInputElement} */ field) => {
    const own = ownLabel(field).text;
    if (field.type === 'search') return !(isListField(field) && says(own || above(field, true).text));
    const isCalled = !own && /(^|[^a-z])(txt)?(site|header|global)?(search|busca|suche)(box|text|field|feld)?$/i.test(field.name);
    return field.type === 'text' && (isCalled || [own, field.title, field.placeholder].some(searchesAll));
  };
  /** @type {HTMLInputElement[]} */
  const choices = [];
  // Hidden fields, and those that screen readers skip, only carry the value of an element that the page has drawn.
  const carriesValue = (/** @type {Element} */ input) => {
    if (!byLooks || seen(input)) return false;
    const beside = childrenOf(up(input)).filter(part => part !== input && seen(part));
    return (
      (input.getAttribute('aria-hidden') === 'true' && beside.some(part => part.matches('[role=checkbox], [role=radio], [role=switch]'))) ||
      (!labelsOf(input).some(label => beside.includes(label) || around(label, input)) && beside.filter(part => part.matches('button, [role=button]')).length > 1) ||
      (nearest(up(input), '[role=radio]') !== null && nearest(input, '[role=radiogroup]') !== null) ||
      isInDrawnBox(input)
    );
  };
  // Selects are filled in themselves, even if the page has drawn a list for them. But if a select has no options, the
  // drawn list gets them when one searches.
  const selects = /** @type {HTMLSelectElement[]} */ (deepAll(root, 'select'));
  // If a box contains several fields, it wasn't drawn for one of them; the list may be in a closed part of it. An open
  // list may have a tick box before each option.
  const isOne = (/** @type {Element} */ box, /** @type {HTMLSelectElement} */ select) => {
    const offers = (/** @type {any} */ field) => field.matches('[type=checkbox], [type=radio]') && [...select.options].some(option => option.value === field.value);
    return deepAll(box, FIELDS).filter(field => field !== select && seen(field) && !offers(field)).length < 2;
  };
  const drawnFor = new Map(
    selects.map(select => {
      const drawn = seen(select) ? null : standIn(select);
      return [select, drawn && isOne(drawn, select) ? drawn : null];
    }),
  );
  const natives = selects.filter(select => {
    // Some selects only contain the chosen option of the drawn list: one searches in that, or it is the question
    // itself.
    const drawn = drawnFor.get(select), parts = drawn ? [drawn, ...deepAll(drawn, 'input, [data-ql-of]')] : [];
    const isKept = select.multiple || parts.some(part => part !== select && (part.hasAttribute('data-ql-of') || (part.localName === 'input' && seen(part))));
    return seen(select) || offersChoices(select) || (!isKept && [...select.options].some(option => !isPrompt(option)));
  });
  /** The real select behind a drawn list. @param {Element} element */
  const selectOf = element =>
    selects.find(
      select =>
        select !== element &&
        (around(drawnFor.get(select) || select, element) ||
          (!seen(select) && select.hasAttribute('aria-labelledby') && select.getAttribute('aria-labelledby') === element.getAttribute('aria-labelledby'))),
    );
  /** Whether a field only searches in an open list. @param {Element} field */
  const searchesList = field => {
    const list = nearest(field, '[role=listbox]');
    if (list === null || field.localName === 'select') return false; // which keeps the answer of the list
    // nobody can type there before the list is open
    return nearest(up(list), '[role=combobox]') !== null || field.getBoundingClientRect().width < 20;
  };
  /** Whether a field is the text part of a list that is recognised by the frame around it. It may be visible only while one types. @param {Element} field */
  const isPartOfList = field => {
    const list = field.matches('input') ? nearest(up(field), '[data-ql-list]') : null;
    return list !== null && deepAll(list, FIELDS).length === 1;
  };
  /** Whether a field is the tick box of a list's option, or filters the options. But the field behind chosen options is for the next one. @param {Element} field */
  const isInEntry = field => {
    const entry = nearest(field, '[role=option], [role^=menuitem]');
    return entry !== null && !(field.matches('[role=combobox]') && textOf(entry) === '' && seen(field));
  };
  const sliders = byLooks ? deepAll(root, '[role=slider], [style]').filter(isHandle) : [];
  const bars = sliders.map(barOf);
  for (const found of deepAll(root, 'input,select,textarea')) {
    const element = /** @type {any} */ (found);
    const tag = element.localName;
    const type = tag === 'input' ? element.type : tag; // as the browser understands it, whatever the attribute says
    // or the number above a slider's handle
    const isTool = searchesList(element) || isPartOfList(element) || isTextTool(element) || (type !== 'range' && bars.some(bar => bar && around(bar, element))) || isInEntry(element);
    if (/^(hidden|submit|button|image|reset|password)$/.test(type) || element.matches(':disabled') || foreign(element) || isTool)
      continue;
    // The visible text beside it is edited, and this field only stores it.
    const isKept = byLooks && /^(text|textarea)$/.test(type) && !seen(element) && [element.previousElementSibling, element.nextElementSibling].some(part => part !== null && deepAll(part, EDITORS).some(seen));
    if (isKept || isDatePart(element) || (byLooks && (searchesSite(element) || (!element.readOnly && showsFile(element))))) continue;
    if (type === 'radio' || type === 'checkbox') {
      if (!carriesValue(element) && ![...drawnFor.values()].some(drawn => drawn && around(drawn, element))) choices.push(element);
      continue;
    }
    // A field that opens a calendar is for a date, whatever its type says.
    const opensCalendar =
      byLooks &&
      (element.matches('[aria-haspopup=dialog], [aria-haspopup=grid], input[role=combobox]:not([aria-haspopup], [aria-autocomplete]), [data-ql-days]') || isDateShape(element.placeholder || '')) &&
      isCalendar(element);
    const shownFor = selectOf(element);
    const searches = byLooks && shownFor && /^(text|search)$/.test(type); // in a list that the page draws for a select
    if (searches) markList(element); // the chosen option may appear in front of it
    const drawn =
      !opensCalendar &&
      (searches || (byLooks ? isListField(element) : element.matches('[role=combobox]')));
    // A field that no person would find is there to catch programs. But a slider may lie hidden below its drawn one.
    const slides = type === 'range';
    const thumb = slides ? up(up(element) || element) : null; // it may be in a box of its own there
    if (!usable(element) && !(slides && (seen(up(element)) || (thumb && textOf(thumb) === '' && seen(thumb))))) continue;
    if (tag === 'select' ? !natives.includes(element) : shownFor && natives.includes(shownFor)) continue;
    // A list that can't be clicked waits for the answer to another question.
    const drawnBox = (shownFor && drawnFor.get(shownFor)) || element; // the element around it may take the click
    if (searches && [drawnBox, up(drawnBox)].every(part => part !== null && styleOf(part).pointerEvents === 'none')) continue;
    // A field that asks for a day and can't be typed into also opens a calendar.
    const date = /\b(date|data d[ea]|fecha|datum|birthday|geburtstag)\b|^\W*(when|wann|quando|cu[áa]ndo|quand|wanneer|kiedy|n[åa]r|(first|last|which) days?|erster tag)\b/i;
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
      [instead, ...deepAll(instead, 'input, [role=combobox], [aria-haspopup=listbox]')].find(
        // this text is the answer
        part => says(ownLabel(part).text) && !isPromptText(ownLabel(part).text) && !ownLabel(part).from.includes(instead),
      );
    // Text inside the drawn list, together with the select or before it, is its answer.
    const label = slides && byLooks ? askedByScale(element, element, questions) : fieldLabel(labelled || (instead && (around(instead, element) || precedes(instead, element)) ? instead : element));
    /** @type {HTMLOptionElement[]} */
    const options = tag === 'select' ? [...element.options] : [];
    // The first option may repeat the question, as long as nothing is chosen: "State*".
    const bare = (/** @type {string} */ text) => text.replace(/[\s*✱:]+$/u, '');
    const asks = (/** @type {HTMLOptionElement} */ option) => isPrompt(option) || (option === options[0] && bare(labelOf(option)) === bare(label.text));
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
            // the field grows with its text, so it may have several lines
            : byLooks && !drawn && type === 'text' && element.getBoundingClientRect().width < 20
              ? 'entries'
              : type,
      label: slides ? withoutPlace(label.text, placesOf(element)) : label.text,
      named: label.from[0],
      loose: label.loose,
      name: element.getAttribute('name') || element.getAttribute('id') || '',
      placeholder: element.getAttribute('placeholder') || '',
      affix: affixOf(element, questions.fieldsIn),
      autocomplete: element.getAttribute('autocomplete') || '',
      required: slides || isRequired([element], label), // a slider sends a value even if nobody touches it
      maxLength: element.maxLength > 0 ? element.maxLength : 0,
      multiple: tag === 'select' ? element.multiple : drawn && isMultiple(element),
      value:
        type === 'file'
          ? element.files?.[0]?.name || ''
          : tag === 'select'
            ? options
                .filter(o => o.selected && !asks(o))
                .map(labelOf)
                .join(', ')
            // " – " separates two dates that aren't entered yet
            : /[\p{L}\p{N}]/u.test(element.value) ? element.value : '',
      options: options
        .filter(o => !o.disabled && !asks(o))
        .map(o => ({id: '', click: '', label: labelOf(o), value: o.value, checked: o.selected})),
    });
  }

  if (byLooks) addSliders(questions, sliders, foreign, add);

  // ---- texts that are written with a format ----

  /** The hidden field in which an editor stores its text. @param {Element} editor */
  const keptBeside = editor => {
    const isHidden = (/** @type {Element | null} */ part) => part !== null && part.matches('input:not([type=hidden], [type=file]), textarea') && !seen(part);
    for (let at = /** @type {Element | null} */ (editor), level = 0; at && level < 3 && deepAll(at, FIELDS).length === 0; at = up(at), ++level)
      for (const beside of [at.nextElementSibling, at.previousElementSibling]) if (isHidden(beside)) return beside;
    return null;
  };
  /** The hidden field that an editor has replaced, if the question's label is connected to it. @param {Element} editor */
  const replacedBy = editor => {
    for (let at = /** @type {Element | null} */ (editor), level = 0; at && at !== root && level < 5; at = up(at), ++level)
      for (const beside of [at.previousElementSibling, at.nextElementSibling])
        if (beside?.matches('textarea, input') && !seen(beside) && says(ownLabel(beside).text)) return beside;
    return null;
  };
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
      const kept = line ? keptBeside(editor) : null;
      if (nearest(up(editor), `${EDITORS}, [role=combobox]`) || kept?.hasAttribute('data-ql-of')) continue;
      const replaced = kept || replacedBy(editor), label = fieldLabel(replaced || editor);
      add(editor, {
        id: idOf(editor),
        kind: line ? 'text' : 'textarea',
        type: line && editor.matches('[aria-autocomplete]') ? 'entries' : 'editor',
        label: label.text,
        name: kept?.getAttribute('name') || '',
        placeholder: editor.getAttribute('data-placeholder') || editor.getAttribute('aria-placeholder') || '',
        autocomplete: '',
        required: isRequired(replaced ? [editor, replaced] : [editor], label),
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
    const others = (/** @type {Element} */ part) => childrenOf(up(part)).filter(beside => beside !== part);
    const isField = (/** @type {Element} */ beside) => beside.matches(`${listField}, [role=combobox]:not(button)`) || beside.querySelector(listField) !== null;
    // A field that the Tab key skips may stand in a box of its own.
    return others(element).some(isField) || (element.matches('[tabindex="-1"]') && others(up(element) || element).some(part => part.matches(listField)));
  };
  const listField = 'input[role=combobox], input[aria-haspopup=listbox]';

  for (const element of deepAll(root, byLooks ? '[role=combobox], [aria-haspopup=listbox], [data-ql-list]' : '[role=combobox]')) {
    if (/^(input|select|textarea)$/.test(element.localName) || element.getAttribute('aria-disabled') === 'true')
      continue;
    // A list whose options are always visible isn't a closed list.
    if (element.hasAttribute('data-ql-list') && (nearest(up(element), '[role=listbox]') || deepAll(element, '[role=listbox]').some(seen))) continue;
    // The field in which it stores its value is hidden, or can't be typed into.
    const asks = (/** @type {any} */ field) => !searchesList(field) && !isPartOfList(field) && (field.localName === 'select' || (usable(field) && (!field.readOnly || isListField(field))));
    if (!seen(element) || foreign(element) || isDatePart(element) || deepAll(element, 'input, select').some(asks)) continue;
    const select = selectOf(element);
    if ((select && natives.includes(select)) || opensFieldBeside(element)) continue;
    /** @type {any} */
    const native =
      select || childrenOf(up(element)).find(beside => beside.matches('input[aria-hidden=true]'));
    const label = fieldLabel(select || element);
    // Screen readers are told the country of a flag: "Country: Ireland".
    const asked_ = textOf(element) && !/[\p{L}\d]/u.test(textOf(element)) ? label.text.split(': ')[0] : label.text;
    const asksDay = /^\W*((pick|select|choose|selecion\w*|escolh\w*|seleccion\w*|elij\w*|elige) (a |la |uma )?(date|data|fecha)\b|(month and year|m[êe]s e ano|mes y año|mm\/(yyyy|aaaa))\W*$)/i;
    const asksMonth = /^\W*(pick|select|choose|selecion\w*|escolh\w*|seleccion\w*|elij\w*|elige) (an? |la |uma? |o |el |un )?(month|m[êe]s)\W*$/i;
    const dated = /\b(date|data|fecha)\b/i.test(label.text) && !element.matches('[role=combobox], [aria-haspopup=listbox]');
    const wantsDay = asksDay.test(textOf(element)) || isDay(textOf(element)) || (dated && asksMonth.test(textOf(element)));
    const opensDays = element.hasAttribute('data-ql-days') || (!select && wantsDay);
    if (opensDays) element.setAttribute('data-ql-days', ''); // even when it shows a date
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
      value: opensDays && !isDay(textOf(element)) && (isPromptText(textOf(element)) || wantsDay) ? '' : clean(textOf(element).replace(/[\u200b-\u200d\ufeff\u00a0]/g, ' ')),
      options: [],
    });
  }

  addChoices(root, questions, choices, MARKS.agrees, dates, add);

  // If no field in the form takes a file, there may be one outside of it.
  const takesFiles = deepAll(root, 'input[type=file]').length > 0;
  if (byLooks || !takesFiles) addDrawnFields(root, questions, foreign, add, !byLooks);
  if (byLooks && !controls.length) addOnlyQuestion(root, questions, foreign, add);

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

  return namedTogether(root, controls, questions);
};
