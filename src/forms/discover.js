/**
 * The questions of a form in the page's order, as answers::Control reads them. Each is named by the text that a person
 * takes for its question: its own label, or else what stands before it.
 * @param {string} rootSelector
 * @param {string} buttonSelector boxes whose buttons are the choices of one question
 */
(rootSelector, buttonSelector) => {
  /** @typedef {{text: string, from: Element[]}} Words what is written, and the elements where */
  /** @typedef {{id: string, click: string, label: string, value: string, checked: boolean}} Choice */
  separateCopies();
  const root = first(rootSelector) || document.body;
  if (!root) return [];
  const FIELD = 'input:not([type=hidden]),select,textarea,[role=combobox],button[aria-haspopup=listbox]';
  // What upload boxes and empty fields say of themselves is no question, nor is how many answers one may give.
  const hint =
    /^(attach|upload|upload file|browse|choose file|select file|choose|select|enter manually|dropbox|google drive|type here|start typing|choose a file( or drop it here)?|(drag and )?drop (it|a file|files|your file) here)\W*$/i;
  const howMany =
    /^\W*(please )?(select|choose|check|tick|mark) (one|any|all)( that apply| options?| answers?| of the following)?\W*$/i;
  const consent = /\b(agree|consent|aceito|concordo|autorizo|terms?|termos|privacy|privacidade|newsletter)\b/i;
  const pressed = /(^|[\s_-])(active|selected|checked)/i;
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
    if (!says(words.text) && element.matches('input[type=file]')) {
      const over = uploadLabel(element);
      if (over.text) words = over;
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
  const add = (/** @type {Element} */ at, /** @type {object} */ control) => {
    idOf(at);
    controls.push({at, control});
  };

  // A text field where nobody would find it is there for programs that fill in everything.
  const isTrap = (/** @type {Element} */ element) => {
    const box = element.getBoundingClientRect(), page = element.ownerDocument.defaultView || window;
    return box.width < 4 || box.height < 4 || box.right + page.scrollX <= 0 || box.bottom + page.scrollY <= 0;
  };

  // ---- fields ----

  /** @type {HTMLInputElement[]} */
  const choices = [];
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
    if (!shown(element) && !(type === 'file' && shown(up(element)))) continue;
    if (element.readOnly && !drawn) continue;
    if (!drawn && /^(input|textarea)$/.test(tag) && type !== 'file' && isTrap(element)) continue;
    const kind =
      type === 'file' ? 'file' : tag === 'select' ? 'select' : drawn ? 'combobox' : tag === 'textarea' ? 'textarea' : 'text';
    const label = fieldLabel(element);
    /** @type {HTMLOptionElement[]} */
    const options = tag === 'select' ? [...element.options] : [];
    add(element, {
      id: idOf(element),
      kind,
      type,
      label: label.text,
      name: element.getAttribute('name') || element.getAttribute('id') || '',
      placeholder: element.getAttribute('placeholder') || '',
      autocomplete: element.getAttribute('autocomplete') || '',
      required: isRequired([element], label),
      maxLength: element.maxLength > 0 ? element.maxLength : 0,
      multiple: tag === 'select' && element.multiple,
      value:
        type === 'file'
          ? element.files?.[0]?.name || ''
          : tag === 'select'
            ? options.filter(o => o.selected && o.value).map(o => clean(o.textContent)).join(', ')
            : element.value,
      options: options
        .filter(o => !o.disabled && o.value && !/^(select|choose|please select|--)/i.test(clean(o.textContent)))
        .map(o => ({id: '', click: '', label: clean(o.textContent), value: o.value, checked: o.selected})),
    });
  }

  // ---- lists that the page draws itself ----

  for (const element of deepAll(root, '[role=combobox]')) {
    if (/^(input|select|textarea)$/.test(element.localName) || element.getAttribute('aria-disabled') === 'true') continue;
    if (!shown(element) || foreign(element) || deepAll(element, 'input,select,textarea').length > 0) continue;
    /** @type {any} */
    let native = null;
    for (let beside = element.parentElement?.firstElementChild; beside && !native; beside = beside.nextElementSibling)
      if (beside.matches('input[aria-hidden=true]')) native = beside;
    const label = fieldLabel(element);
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
      multiple: false,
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
        context(one).from[0] === from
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
    const visible = members.filter(input => shown(input) || labelsOf(input).some(shown) || shown(up(input)));
    const start = visible[0];
    if (!start) continue;
    let box = up(start) || start;
    while (!visible.every(input => around(box, input)) && up(box)) box = /** @type {HTMLElement} */ (up(box));

    // A question inside the box is nearer than what stands over it.
    const labels = visible.flatMap(labelsOf);
    const isOption = (/** @type {Element} */ part) =>
      labels.some(label => around(label, part) || around(part, label));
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
      const target = (tiny && labelsOf(input)[0]) || input;
      return {id: idOf(input), click: idOf(target), label: optionLabel(input), value: input.value, checked: input.checked};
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
      value: options.filter(option => option.checked).map(option => option.label).join(', '),
      options,
    });
  }

  // ---- buttons to choose from ----

  for (const box of boxes) {
    if (nearest(box, '[data-ql-skip]')) continue;
    const kinds = 'button,[role=button],[role=radio]';
    const plain = /** @type {HTMLElement[]} */ ([...box.querySelectorAll(kinds)]).filter(shown);
    const options = (plain.length ? plain : deepAll(box, kinds).filter(shown))
      .map(button => {
        const on =
          button.getAttribute('aria-pressed') === 'true' ||
          button.getAttribute('aria-checked') === 'true' ||
          pressed.test(classOf(button));
        return {id: idOf(button), click: idOf(button), label: textOf(button), value: textOf(button), checked: on};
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
      value: options.filter(option => option.checked).map(option => option.label).join(', '),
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
  return controls.sort((a, b) => place(a) - place(b)).map(found => found.control);
};
