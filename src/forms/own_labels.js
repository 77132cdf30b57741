/** Finds the names that fields have in their own attributes and connected labels. @param {ReturnType<typeof fieldsBelow>} form */
function ownLabels(form) {
  const {root, says, fieldsIn} = form;
  /** The labels that are connected to a field, or to the custom element in which it is the only one. @returns {HTMLElement[]} */
  const labelsOf = (/** @type {any} */ element) => {
    const {host} = element.getRootNode();
    const tied = /** @type {HTMLElement[]} */ ([...(element.labels || [])]);
    // The question's label may be connected to its first option. That option then has a text of its own in it or right
    // behind it, as the others have.
    const isOwn = (/** @type {HTMLElement} */ label) => (around(label, element) || label.previousElementSibling === element) && textOf(label) !== '' && !COMPLAINT.test(classOf(label));
    const first = element.matches('[type=radio], [type=checkbox]') ? tied[0] : undefined;
    if (first && !isOwn(first)) {
      const own = tied.filter(isOwn);
      const others_ = element.name && fieldsIn(up(first) || first) > 1 ? deepAll(root, `[name="${CSS.escape(element.name)}"]`).filter(other => other !== element && /** @type {any} */ (other).type === element.type) : [];
      if (own.length || (others_.length && others_.every(other => !(/** @type {any} */ (other).labels?.length)))) return own;
    }
    if (tied.length || !host || deepAll(host, FIELDS).length > 1) return tied;
    const around_ = nearest(host, 'label'),
      named_ = host.id && host.getRootNode().querySelector(`label[for="${CSS.escape(host.id)}"]`);
    return [around_, named_].filter(Boolean);
  };

  /**
   * The names of an element without those that contain a list's answer: these are in its frame, and were blank or a
   * prompt at first.
   * @param {Element} element
   * @param {Element[]} names
   */
  const withoutAnswer = (element, names) => {
    const isList = element.matches('input') ? isListField(element) : element.matches('[role=combobox], [aria-haspopup=listbox]');
    const frame = isList && names.length > 0 ? frameAround(element) : null;
    if (!frame) return names;
    const words = (/** @type {Element} */ name) => clean(name.textContent), asks = (/** @type {Element} */ name) => words(name) !== '' && !isPromptText(words(name));
    const said = names.filter(name => around(frame, name) && words(name) !== '').map(name => name.id);
    const own = names.some(asks) ? names.filter(asks).map(name => name.id) : said;
    if (!element.hasAttribute('data-ql-names')) element.setAttribute('data-ql-names', said.filter(id => own.includes(id)).join(' '));
    const first_ = (element.getAttribute('data-ql-names') || '').split(' ');
    return names.filter(name => !said.includes(name.id) || first_.includes(name.id));
  };
  /** The elements that aria-labelledby names. Texts inside of the field or its list are left out, because they are its answer. @param {Element} element */
  const namesOf = element => {
    // In a custom element with a slider inside, the element has the name, and the slider tells its number.
    const {host} = /** @type {any} */ (element.getRootNode());
    const isNamed = element.matches('[type=range]') && host?.hasAttribute('aria-labelledby') && deepAll(host, FIELDS).length === 1;
    const told = /** @type {Element} */ (isNamed ? host : element);
    const all = (told.getAttribute('aria-labelledby') || '')
      .split(/\s+/)
      .map(id => (id ? named(told, id) : null))
      .filter(found => found !== null);
    return withoutAnswer(element, all)
      .filter(found => found !== element && !(element.matches(FIELD) && around(element, found)) && !(found.matches('[role=combobox]') && around(found, element)));
  };
  /** The fields that an element names. "Home address" may name several. @type {Map<Element, Element[]>} */
  const fieldsOf = new Map();
  for (const field of deepAll(root, '[aria-labelledby]').filter(part => part.matches(FIELD)))
    for (const name of namesOf(field)) fieldsOf.set(name, [...(fieldsOf.get(name) || []), field]);
  /**
   * The names that an element shares with others besides having its own. Options share the name of their question.
   * @param {any} element
   */
  const sharedNames = element => {
    const others_ = (/** @type {Element} */ name) => (fieldsOf.get(name) || []).filter(field => field !== element);
    const isOthers = (/** @type {any} */ field) => !element.matches('[type=radio]') || field.name === element.name;
    const all = namesOf(element), shared = all.filter(name => others_(name).some(isOthers));
    return element.matches('[type=radio]') || all.some(name => !shared.includes(name) && says(readIn(name))) ? shared : [];
  };

  const inRow = /^(.*\p{L}.*?)[\s,;:–-]*\b(row|line|linha|fila|l[ií]nea|ligne|zeile|rij) (\d+)$/iu;
  /** The names of the fields in each table row, for pages that number them: "Company, row 1", "Job title, row 1". @type {Map<string, Set<string>>} */
  const rows = new Map();
  for (const field of deepAll(root, '[aria-label]')) {
    const [, name = '', , row = ''] = inRow.exec(clean(field.getAttribute('aria-label'))) || [];
    if (name) rows.set(row, new Set([...(rows.get(row) || []), name]));
  }
  /** The name of an element for screen readers, without the number of its row. @param {Element} element */
  const spoken = element => {
    const shown_ = element.localName === 'button' ? textOf(element).replace(/\W+$/, '') : '', said = clean(element.getAttribute('aria-label'));
    // the label contains the answer, too
    const text = shown_ && said.endsWith(`: ${shown_}`) ? said.slice(0, -shown_.length - 2) : said;
    if (element.matches('[role=switch]') && !says(text)) return ''; // "Switch"
    const [, name = '', , row = ''] = inRow.exec(text) || [];
    return (rows.get(row)?.size || 0) > 1 ? name : text;
  };

  /** The element's own label. @returns {Words} */
  const ownLabel = (/** @type {Element} */ element) => {
    const shared = sharedNames(element);
    const told = namesOf(element).filter(name => !shared.includes(name));
    const reads = (/** @type {Element[]} */ parts) => parts.some(part => says(readIn(part)));
    // A text for screen readers only may be the answer; a visible label is the question.
    const by = !reads(told) && reads(labelsOf(element)) ? [] : told;
    const from = [by.filter(part => says(readIn(part))), by].find(parts => parts.length) || by;
    const besideIt = (/** @type {Element} */ part) => (around(part, element) && clean(rawText(part, other => other === element, true))) || wordsIn(part);
    const text = clean(from.map(besideIt).join(' ')); // for others it may be the number of chosen options
    if (text) return {text, from};
    // "Full name" stands above two fields, and "First name" below this one.
    const labels = labelsOf(element);
    const nearest_ = labels.find(label => fieldsIn(up(label) || label) === 1 && !COMPLAINT.test(classOf(label)));
    const isOverSeveral = labels[0] && !around(labels[0], element) && fieldsIn(up(labels[0]) || labels[0]) > 1;
    for (const label of isOverSeveral && nearest_ ? [nearest_] : labels) {
      const inner = around(label, element)
        ? deepAll(label, '[class*="label" i]').find(part => !around(part, element) && textOf(part))
        : undefined;
      // A list's drawn element shows its answer, and beside a slider stands its position.
      const drawn = element.localName === 'select' ? 'output, [class*="select" i], [class*="chosen" i], [class*="dropdown" i], [data-ql-skip]' : 'output';
      const describes = (/** @type {Element} */ part) => part.id !== '' && (element.getAttribute('aria-describedby') || '').split(/\s+/).includes(part.id);
      // the position of a switch
      const isSide = (/** @type {Element} */ part) => element.matches('[type=checkbox]') && describes(part) && STATES.test(textOf(part));
      const isAnswer = (/** @type {Element} */ part) => part !== label && (part.matches(drawn) || isSide(part));
      // everything in it may be drawn for that
      const isList = element.localName === 'select' && around(label, element) && !seen(element);
      const words = clean(rawText(inner || label, isAnswer, true)) || clean(rawText(inner || label, isAnswer)) || (isList ? '' : textOf(label));
      if (words) return {text: words, from: [label]};
    }
    // A hidden field in a drawn box has that box's name.
    const around_ = element.matches('[type=checkbox], [type=radio]') && !element.getAttribute('aria-label') ? nearest(up(element), '[role=checkbox], [role=radio], [role=switch]') : null;
    if (around_) return ownLabel(around_).text ? ownLabel(around_) : {text: readIn(around_), from: [around_]};
    // A custom element may have the label for the only field inside of it.
    const {host} = /** @type {any} */ (element.getRootNode());
    return {text: spoken(element) || (host && deepAll(host, FIELDS).length === 1 ? spoken(host) : ''), from: [element]};
  };

  return {...form, labelsOf, sharedNames, ownLabel};
}
