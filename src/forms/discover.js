/**
 * The questions of a form in the page's order, as answers::Control reads them. Each is named by the text that a person
 * takes for its question: its own label, or else what stands before it.
 * @param {string} rootSelector
 * @param {string} buttonSelector boxes whose buttons are the choices of one question
 * @param {boolean} [byLooks] finds choices that the page draws itself, and places for files without a field, by their looks
 */
(rootSelector, buttonSelector, byLooks) => {
  /** @typedef {{text: string, from: Element[]}} Words what is written, and the elements where */
  /** @typedef {{id: string, click: string, label: string, value: string, checked: boolean}} Choice */
  separateCopies();
  const root = first(rootSelector) || document.body;
  if (!root) return [];
  const FIELD = `${FIELDS}, [role=combobox], button[aria-haspopup=listbox]`;
  // What upload boxes and empty fields say of themselves is no question, nor is how many answers one may give.
  const hint =
    /^((attach|upload|browse|choose|select|anexar|anexe|enviar|escolher|selecionar|carregar|procurar|adjuntar|subir|examinar|seleccionar|joindre|parcourir|hochladen|durchsuchen)( (a |an |um |un )?(file|resume|cv|arquivo|ficheiro|archivo|fichier|datei))?|hidden file upload|enter manually|dropbox|google drive|type here|start typing|digite( aqui)?|escriba|selecione|seleccione|choose a file( or drop it here)?|(drag and )?drop (it|a file|files|your file) here)\W*$/i;
  const howMany =
    /^\W*((please )?(select|choose|check|tick|mark) (one|any|all)( that apply| options?| answers?| of the following)?|(selecione|escolha|marque|seleccione|elija) (uma?|todas?|todos?|una?|as|los|las)( (as |las |los |os )?(que se apli(cam|quen)|op[cç](ão|ões|ión|iones)|alternativas?|respostas?|respuestas?|correspondentes))*)\W*$/i;
  const consent = /\b(agree|consent|aceito|concordo|autorizo|terms?|termos|privacy|privacidade|newsletter)\b/i;
  const digitsOnly =
    /\b((numbers?|digits) only|only (numbers|digits)|(somente|apenas|s[óo]) (n[úu]meros|algarismos|d[íi]gitos)|(solo|s[óo]lo) (n[úu]meros|d[íi]gitos)|nur (zahlen|ziffern)|chiffres uniquement)\b/i;
  const others =
    /^\W*((professional|personal|work|your|character) )*(references?|referees?|emergency contacts?|next of kin|supervisor|line manager|spouse|partner|guardian|refer[eê]ncias?|contatos? de emerg[eê]ncia|contactos? de emergencia|c[oô]njuge|gestor|referencias?|r[ée]f[ée]rences?|personne [àa] pr[ée]venir|contact d.urgence|notfallkontakt|referenz(en)?)\b(?!\W*(number|no\b|n[º°.]|code|id\b|\d))/i;
  /** @type {Words} */
  const none = {text: '', from: []};

  const says = (/** @type {string} */ text) => text !== '' && !hint.test(text) && !howMany.test(text);
  const classOf = (/** @type {Element} */ element) => element.getAttribute('class') || '';
  const deep = deepAll(root, '*').some(element => insideOf(element) !== null);
  const holdsField = (/** @type {Element} */ element) =>
    element.matches(FIELD) || element.querySelector(FIELD) !== null || (deep && deepAll(element, FIELD).length > 0);
  const labelsOf = (/** @type {any} */ element) => /** @type {HTMLElement[]} */ ([...(element.labels || [])]);

  /** What the element says of itself. @returns {Words} */
  const ownLabel = (/** @type {Element} */ element) => {
    const by = (element.getAttribute('aria-labelledby') || '')
      .split(/\s+/)
      .map(id => (id ? named(element, id) : null))
      .filter(found => found !== null)
      .filter(found => found !== element);
    const text = clean(by.map(textOf).join(' '));
    if (text) return {text, from: by};
    for (const label of labelsOf(element)) {
      const inner = around(label, element)
        ? deepAll(label, '[class*="label" i]').find(part => !around(part, element) && textOf(part))
        : undefined;
      const words = textOf(inner || label);
      if (words) return {text: words, from: [label]};
    }
    return {text: clean(element.getAttribute('aria-label')), from: [element]};
  };

  /** What an element says for all that stands in it. @returns {Words} */
  const groupLabel = (/** @type {Element} */ element) => {
    if (element.localName === 'fieldset') {
      for (let child = element.firstElementChild; child; child = child.nextElementSibling)
        if (child.localName === 'legend') return {text: textOf(child), from: [child]};
    }
    if (element.matches('[role=group],[role=radiogroup]')) {
      const own = ownLabel(element);
      return own.from[0] === element ? {text: own.text, from: []} : own; // what stands in it is no part of the label
    }
    const inner = element.shadowRoot?.querySelector('fieldset[aria-labelledby],[role=radiogroup],[role=group]');
    return inner ? ownLabel(inner) : none;
  };

  /** The nearest text before an element, up to the field before it. @returns {Words} */
  const before = (/** @type {Element} */ element, /** @type {(sibling: Element) => boolean} */ skip = () => false) => {
    for (let sibling = element.previousElementSibling; sibling; sibling = sibling.previousElementSibling) {
      if (holdsField(sibling)) return none;
      const text = textOf(sibling);
      if (says(text) && !skip(sibling)) return {text, from: [sibling]};
    }
    return none;
  };

  /**
   * The question that the form asks around an element; when it is to be its own alone, only as far as no other field is
   * meant too.
   * @returns {Words}
   */
  const above = (/** @type {Element} */ element, /** @type {boolean} */ alone) => {
    for (let at = /** @type {Element | null} */ (element); at && at !== root; at = up(at)) {
      if (alone && deepAll(at, FIELD).length > 1) break;
      let words = groupLabel(at);
      if (alone && !words.text && deepAll(up(at) || at, FIELD).length > 1) break; // what stands before it is over others too
      if (at.localName === 'form') return words; // what stands before the form asks nothing
      if (!words.text) words = before(at);
      if (words.text) return words;
    }
    return none;
  };
  /** @type {Map<Element, Words>} */
  const known = new Map();
  /** @returns {Words} */
  const context = (/** @type {Element} */ element) => {
    const words = known.get(element) || above(element, false);
    known.set(element, words);
    return words;
  };

  /** A file input often has nothing but "Attach" beside it: its question stands over the whole box. @returns {Words} */
  const uploadLabel = (/** @type {Element} */ input) => {
    for (let box = up(input); box && deepAll(box, FIELD).length === 1; box = up(box)) {
      for (const part of deepAll(box, 'label,legend,h1,h2,h3,h4,h5,h6,[role=heading],input')) {
        if (part === input) break;
        if (shown(part) && !holdsField(part) && says(textOf(part))) return {text: textOf(part), from: [part]};
      }
      if (box === root) break;
    }
    return none;
  };

  /** @returns {Words} */
  const fieldLabel = (/** @type {Element} */ element) => {
    let words = ownLabel(element);
    const invites =
      UPLOADS.test(words.text) &&
      !/r[ée]sum[ée]|\bcv\b|curr[ií]c|lebenslauf|letter|carta|portf|transcript|photo|foto/i.test(words.text);
    if (element.matches('input[type=file]') && (invites || !says(words.text))) {
      const over = uploadLabel(element);
      if (over.text) words = over;
      // What invites to drop a file is the field, and its question stands before it.
      for (
        let at = /** @type {Element | null} */ (element), level = 0;
        at && at !== root && level < 4 && !over.text;
        at = up(at), ++level
      ) {
        const near = before(at, part => UPLOADS.test(textOf(part)) && !/[*✱]/.test(textOf(part)));
        if (!near.text) continue;
        words = near;
        break;
      }
    }
    if (!says(words.text)) {
      const around = context(element);
      if (around.text) words = around;
    }
    return words;
  };

  const isRequired = (/** @type {any[]} */ elements, /** @type {Words} */ label) =>
    elements.some(element => element.required === true || element.getAttribute('aria-required') === 'true') ||
    /[*✱]/.test(label.text) ||
    label.from.some(from => /required/i.test(classOf(from)) || deepAll(from, '[class*="required" i]').length > 0);

  const boxes = buttonSelector ? deepAll(root, buttonSelector).filter(shown) : [];
  const inButtons = (/** @type {Element} */ element) => boxes.some(box => around(box, element));
  const foreign = (/** @type {Element} */ element) => {
    const phone = nearest(element, '.PhoneInput');
    return (
      nearest(element, '[data-ql-skip]') !== null ||
      (phone !== null && !element.matches('input[type=tel],input.PhoneInputInput')) ||
      inButtons(element)
    );
  };

  /** @type {{at: Element, control: object}[]} */
  const controls = [];
  const add = (/** @type {Element} */ at, /** @type {any} */ control) => {
    idOf(at);
    const whose = somebodyElse(at);
    if (whose) control = {...control, label: `${whose}: ${control.label}`, others: true};
    controls.push({at, control: {...control, help: helpOf(at, control.label)}});
  };
  /** What the form says beside the question. @param {Element} element @param {string} label */
  const helpOf = (element, label) => {
    const described = (element.getAttribute('aria-describedby') || '')
      .split(/\s+/)
      .map(id => (id ? named(element, id) : null));
    let box = up(element);
    while (box && box !== root && textOf(box).length <= label.length && deepAll(box, FIELD).length < 2) box = up(box);
    const near =
      box && box !== root && deepAll(box, FIELD).length < 2
        ? deepAll(box, 'small, p, [class*="hint" i], [class*="help" i], [class*="descr" i]')
        : [];
    const texts = [...described, ...near.filter(part => !/error|alert/i.test(classOf(part)))].filter(shown).map(textOf);
    return [...new Set(texts)]
      .filter(text => text && !label.includes(text))
      .join(' ')
      .slice(0, 300);
  };

  /**
   * The heading over an element, when it tells that the fields below are about somebody else.
   * @param {Element} element
   */
  const somebodyElse = element => {
    let last = '';
    for (const [heading, text] of headings) {
      if ((heading.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING) === 0) break;
      const section = nearest(heading, 'fieldset') || up(heading);
      if (section && around(section, element)) last = text;
    }
    return others.test(last) && last.length < 60 ? last : '';
  };
  const headings = deepAll(root, 'h1, h2, h3, h4, h5, h6, legend, [role=heading]')
    .filter(shown)
    .map(heading => /** @type {[HTMLElement, string]} */ ([heading, textOf(heading)]));

  /** Whether several entries of a drawn list can be chosen. @param {Element} element */
  const isMultiple = element => {
    for (let at = /** @type {Element | null} */ (element), level = 0; at && level < 4; at = up(at), ++level)
      if (/(^|[\s_-])(is-?)?multi(ple)?([\s_-]|$)/i.test(classOf(at))) return true;
    return false;
  };
  /** Whether a text field takes nothing but a number. @param {any} element @param {string} type */
  const takesDigits = (element, type) =>
    type === 'text' &&
    (element.getAttribute('role') === 'spinbutton' ||
      digitsOnly.test(helpOf(element, '')) ||
      /^(numeric|decimal)$/.test(element.inputMode) ||
      /^\^?(\[0-9\]|\\d)[*+]?\$?$/.test(element.pattern || ''));

  // ---- fields ----

  /** @type {HTMLInputElement[]} */
  const choices = [];
  // Selects are filled in themselves, also where the page draws a list for them. Without options of its own the drawn list
  // gets them while one searches.
  const selects = /** @type {HTMLSelectElement[]} */ (deepAll(root, 'select'));
  const natives = selects.filter(select => seen(select) || [...select.options].some(option => !isPrompt(option)));
  const drawnFor = new Map(selects.map(select => [select, seen(select) ? null : standIn(select)]));
  /** The select that a drawn list stands for. @param {Element} element */
  const selectOf = element =>
    selects.find(select => around(drawnFor.get(select) || select, element) && select !== element);
  for (const found of deepAll(root, 'input,select,textarea')) {
    const element = /** @type {any} */ (found);
    const tag = element.localName;
    const type = tag === 'input' ? (element.getAttribute('type') || 'text').toLowerCase() : tag;
    if (/^(hidden|submit|button|image|reset|password)$/.test(type) || element.matches(':disabled') || foreign(element))
      continue;
    if (type === 'radio' || type === 'checkbox') {
      choices.push(element);
      continue;
    }
    const drawn = element.getAttribute('role') === 'combobox';
    // A field where nobody would find it is there for programs that fill in everything.
    if (!usable(element)) continue;
    const shownFor = selectOf(element);
    if (tag === 'select' ? !natives.includes(element) : shownFor && natives.includes(shownFor)) continue;
    const calendar = element.readOnly && !drawn && isCalendar(element);
    if (element.readOnly && !drawn && !calendar) continue;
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
      instead && [instead, ...deepAll(instead, 'input, [role=combobox]')].find(part => says(ownLabel(part).text));
    const label = fieldLabel(labelled || element);
    /** @type {HTMLOptionElement[]} */
    const options = tag === 'select' ? [...element.options] : [];
    add(element, {
      id: idOf(element),
      kind,
      type: calendar
        ? 'calendar'
        : type === 'text' && isCalendar(element)
          ? 'day'
          : takesDigits(element, type)
            ? 'number'
            : type,
      label: label.text,
      name: element.getAttribute('name') || element.getAttribute('id') || '',
      placeholder: element.getAttribute('placeholder') || '',
      autocomplete: element.getAttribute('autocomplete') || '',
      required: isRequired([element], label),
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

  // ---- texts that are written with a format ----

  if (byLooks)
    for (const editor of deepAll(root, '[contenteditable=""], [contenteditable=true]')) {
      const size = editor.getBoundingClientRect();
      if (
        !seen(editor) ||
        editor.hasAttribute('aria-valuemax') ||
        foreign(editor) ||
        size.height < 30 ||
        size.width < 120
      )
        continue;
      if (nearest(up(editor), '[contenteditable=true], [class*="tag" i], [role=combobox]')) continue;
      const label = fieldLabel(editor);
      add(editor, {
        id: idOf(editor),
        kind: 'textarea',
        type: 'editor',
        label: label.text,
        name: '',
        placeholder: editor.getAttribute('data-placeholder') || '',
        autocomplete: '',
        required: isRequired([editor], label),
        maxLength: 0,
        multiple: false,
        value: clean(editor.innerText),
        options: [],
      });
    }

  // ---- dates of which each part is a field of its own ----

  if (byLooks)
    for (const box of deepAll(root, '[role=group]').filter(group => seen(group) && !foreign(group))) {
      const parts = deepAll(box, '[role=spinbutton][contenteditable=true]');
      if (parts.length !== 3 || deepAll(box, '[role=group]').length) continue;
      const label = fieldLabel(box);
      add(box, {
        id: idOf(box),
        kind: 'text',
        type: 'parts',
        label: label.text,
        name: '',
        placeholder: '',
        autocomplete: '',
        required: isRequired([box, ...deepAll(box, 'input')], label),
        maxLength: 0,
        multiple: false,
        value: parts.every(part => /\d/.test(textOf(part))) ? parts.map(textOf).join('/') : '',
        options: [],
      });
    }

  // ---- lists that the page draws itself ----

  for (const element of deepAll(root, byLooks ? '[role=combobox], button[aria-haspopup=listbox]' : '[role=combobox]')) {
    if (/^(input|select|textarea)$/.test(element.localName) || element.getAttribute('aria-disabled') === 'true')
      continue;
    if (!shown(element) || foreign(element) || deepAll(element, 'input,select').length > 0) continue;
    const select = selectOf(element);
    if (select && natives.includes(select)) continue;
    /** @type {any} */
    const native =
      select || [...(up(element)?.children || [])].find(beside => beside.matches('input[aria-hidden=true]'));
    const label = fieldLabel(select || element);
    add(element, {
      id: idOf(element),
      kind: 'combobox',
      type: 'combobox',
      label: label.text,
      name: native?.getAttribute('name') || '',
      placeholder: element.getAttribute('placeholder') || '',
      autocomplete: element.getAttribute('autocomplete') || '',
      required: isRequired(native ? [element, native] : [element], label),
      maxLength: 0,
      multiple: select ? select.multiple : isMultiple(element),
      value: clean(textOf(element).replace(/[\u200b-\u200d\ufeff\u00a0]/g, ' ')),
      options: [],
    });
  }

  // ---- radios and checkboxes ----

  const optionLabel = (/** @type {HTMLInputElement} */ input) => {
    const own = ownLabel(input).text.replace(/\s*[*✱]$/, '');
    if (own) return own;
    for (let next = input.nextSibling; next; next = next.nextSibling) {
      const text = textOf(next);
      if (text) return text;
    }
    return input.value;
  };
  // Boxes without a name belong together when one question stands over all of them. Consent is given to each thing apart.
  const questionOver = (/** @type {HTMLInputElement} */ input) => {
    const from = context(input).from[0];
    const parent = from && !around(from, input) ? up(from) : null;
    if (!parent || parent === root || !around(parent, input)) return null;
    const all = /** @type {HTMLInputElement[]} */ (deepAll(parent, FIELD));
    const alike = all.every(
      one =>
        one.type === input.type &&
        !one.getAttribute('name') &&
        !one.required &&
        !consent.test(optionLabel(one)) &&
        context(one).from[0] === from,
    );
    return all.length > 1 && alike ? from : null;
  };
  /** @type {Map<unknown, HTMLInputElement[]>} */
  const groups = new Map();
  for (const input of choices) {
    const name = input.getAttribute('name');
    const scope = input.form || /** @type {any} */ (input.getRootNode()).host; // names hold only there
    const key = name ? `${input.type} ${scope ? idOf(scope) : ''} ${name}` : questionOver(input) || input;
    groups.set(key, [...(groups.get(key) || []), input]);
  }
  const taken = new Set();
  for (const members of groups.values()) {
    const visible = members.filter(usable);
    const start = visible[0];
    if (!start) continue;
    let box = up(start) || start;
    while (!visible.every(input => around(box, input)) && up(box)) box = /** @type {HTMLElement} */ (up(box));

    // A question inside the box is nearer than what stands over it.
    const labels = visible.flatMap(labelsOf);
    const isOption = (/** @type {Element} */ part) => labels.some(label => around(label, part) || around(part, label));
    let label = groupLabel(box);
    for (let at = /** @type {Element | null} */ (start); at && at !== box && !label.text; at = up(at))
      label = before(at, isOption);
    // A single box mostly says itself what it is for: a heading over many fields is not its question.
    const own = members.length === 1 ? ownLabel(start) : none;
    if (!label.text) label = own.text ? above(box, true) : context(box);
    if (!label.text && members.length === 1) label = {text: optionLabel(start), from: own.from};

    const options = visible.map(input => {
      const size = input.getBoundingClientRect();
      const tiny = size.width < 4 || size.height < 4 || styleOf(input).opacity === '0' || !shown(input);
      const target = (tiny && standIn(input)) || input;
      return {
        id: idOf(input),
        click: idOf(target),
        label: optionLabel(input),
        value: input.value,
        checked: input.checked,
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
      required: isRequired([...visible, box], label) || isRequired([], own),
      maxLength: 0,
      multiple: start.type === 'checkbox',
      value: options
        .filter(option => option.checked)
        .map(option => option.label)
        .join(', '),
      options,
    });
  }

  // ---- places for files whose field the page makes or keeps elsewhere ----

  const inField = (/** @type {Element} */ element) => {
    for (
      let box = /** @type {Element | null} */ (element), level = 0;
      box && box !== root && level < 3;
      box = up(box), ++level
    )
      if (deepAll(box, 'input[type=file]').some(usable)) return true;
    return false;
  };
  const zones = byLooks
    ? deepAll(
        root,
        '[class*="dropzone" i], [class*="drop-zone" i], [class*="drop-area" i], [class*="file-drop" i], [class*="upload" i], button, [role=button]',
      ).filter(
        zone =>
          seen(zone) &&
          !zone.matches(':disabled, form') &&
          UPLOADS.test(textOf(zone)) &&
          textOf(zone).length < 200 &&
          (!zone.matches('button, [role=button]') ||
            /\b(file|resume|r[ée]sum[ée]|cv|curr[ií]cul|arquivo|ficheiro|archivo|fichier|datei|lebenslauf|document|anex|attach|upload|adjunt)/i.test(
              textOf(zone),
            )) &&
          deepAll(zone, FIELDS).length === 0 &&
          !inField(zone) &&
          !foreign(zone),
      )
    : [];
  for (const zone of zones) {
    if (zones.some(outer => outer !== zone && around(outer, zone))) continue;
    const label = context(zone);
    add(zone, {
      id: idOf(zone),
      kind: 'file',
      type: 'zone',
      label: label.text || textOf(zone),
      name: '',
      placeholder: '',
      autocomplete: '',
      required: isRequired([zone], label),
      maxLength: 0,
      multiple: false,
      value: '',
      options: [],
    });
  }

  // ---- choices that the page draws itself ----

  const acts =
    /^\W*(next|back|previous|submit|send|apply|save|cancel|close|add|remove|delete|edit|clear|sign|log|share|print|continue|show|view|more|enviar|voltar|volver|salvar|guardar|cancelar|fechar|cerrar|adicionar|agregar|a[ñn]adir|remover|eliminar|siguiente|anterior|pr[óo]xim|continuar|candidat|inscri|zur[üu]ck|weiter|retour|suivant|ajouter|annuler)/i;
  const drawnBoxes = new Set();
  if (byLooks)
    for (const box of deepAll(root, 'div, ul, ol, fieldset, section, p, span, td')) {
      if (
        drawnBoxes.has(box) ||
        foreign(box) ||
        !seen(box) ||
        nearest(box, '[role=listbox], [role=menu], nav, header, footer, [role=tablist]')
      )
        continue;
      const parts = /** @type {HTMLElement[]} */ ([...box.children])
        .map(part =>
          part.matches('li, div, span') &&
          part.children.length === 1 &&
          part.firstElementChild?.matches('button, [role]')
            ? /** @type {HTMLElement} */ (part.firstElementChild)
            : part,
        )
        .filter(
          part => seen(part) && !holdsField(part) && !part.matches('a[href], label') && !part.querySelector('a[href]'),
        );
      const marked = parts.filter(part => part.matches('[role=checkbox], [role=radio], [role=switch]'));
      const buttons = parts.filter(
        part => part.matches('button, [role=button]') && part.getAttribute('type') !== 'submit',
      );
      const drawn = parts.filter(
        part =>
          part.matches('div, span, li') && !part.querySelector('button, [role]') && styleOf(part).cursor === 'pointer',
      );
      const options = marked.length ? marked : buttons.length > 1 ? buttons : drawn;
      const texts = options.map(textOf);
      const several = options[0]?.matches('[role=checkbox], [role=switch]') || false;
      const enough = several ? options.length > 0 : options.length > 1;
      if (!enough || options.length > 30 || new Set(texts).size < texts.length) continue;
      if (
        texts.some(
          text => !text || text.length > (several ? 600 : 80) || (!several && (acts.test(text) || UPLOADS.test(text))),
        )
      )
        continue;
      if (zones.some(zone => around(zone, box) || around(box, zone))) continue;
      const start = /** @type {HTMLElement} */ (options[0]);
      const alone = several && options.length === 1;
      let label = groupLabel(box);
      if (!label.text) label = before(start, part => options.includes(/** @type {any} */ (part)));
      if (!label.text && !alone) label = context(box);
      if (!label.text && alone) label = {text: textOf(start), from: [start]};
      // Words side by side that answer nothing are tabs, tags or a menu.
      if (!label.text || (!several && !marked.length && !/[?*✱:]|^\W*$/.test(label.text) && !isRequired([box], label)))
        continue;
      drawnBoxes.add(box);
      const list = options.map((option, i) => ({
        id: idOf(option),
        click: idOf(option),
        label: texts[i],
        value: texts[i],
        checked: isMarked(option),
      }));
      add(start, {
        id: idOf(box),
        kind: several ? 'checkbox' : 'buttons',
        type: several ? 'checkbox' : 'buttons',
        label: label.text,
        name: box.getAttribute('id') || '',
        placeholder: '',
        autocomplete: '',
        required: isRequired([box, ...options], label),
        maxLength: 0,
        multiple: several,
        value: list
          .filter(option => option.checked)
          .map(option => option.label)
          .join(', '),
        options: list,
      });
    }

  // ---- buttons to choose from ----

  for (const box of boxes) {
    if (nearest(box, '[data-ql-skip]')) continue;
    const kinds = 'button,[role=button],[role=radio]';
    const plain = /** @type {HTMLElement[]} */ ([...box.querySelectorAll(kinds)]).filter(shown);
    const options = (plain.length ? plain : deepAll(box, kinds).filter(shown)).map(button => {
      const text = textOf(button);
      return {id: idOf(button), click: idOf(button), label: text, value: text, checked: isMarked(button)};
    });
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
      value: options
        .filter(option => option.checked)
        .map(option => option.label)
        .join(', '),
      options,
    });
  }

  const order = new Map(deepAll(root, '[data-ql-id]').map((element, place) => [element, place]));
  const place = (/** @type {{at: any}} */ found) => order.get(found.at) ?? -1;

  // "Name" asks for somebody else's under "Reference 1".
  let heading = '';
  for (const part of deepAll(root, 'h1,h2,h3,h4,h5,h6,legend,[role=heading],[data-ql-id]')) {
    const found = controls.find(({at}) => at === part);
    if (found) Object.assign(found.control, {heading});
    else if (part.matches('h1,h2,h3,h4,h5,h6,legend,[role=heading]') && shown(part)) heading = textOf(part);
  }
  // The question of the next field is no remark on this one.
  const labels = new Set(controls.map(({control}) => /** @type {any} */ (control).label).filter(Boolean));
  for (const {control} of /** @type {{control: any}[]} */ (controls)) {
    if (!control.help) continue;
    for (const label of labels) control.help = control.help.replace(label, '').trim();
  }
  return controls.sort((a, b) => place(a) - place(b)).map(found => found.control);
};
