// How the form that is looked through words its questions.

/** @typedef {{text: string, from: Element[]}} Words what is written, and the elements where */

/** What a field is, also one that the page draws itself. */
const FIELD = `${FIELDS}, [role=combobox], button[aria-haspopup=listbox]`;

/** What finds the questions of the fields below an element. @param {Element} root */
function questionsBelow(root) {
  // What upload boxes and empty fields say of themselves is no question, nor is how many answers one may give.
  const hint =
    /^((attach|upload|browse|choose|select|anexar|anexe|enviar|escolher|selecionar|carregar|procurar|adjuntar|subir|examinar|seleccionar|joindre|parcourir|hochladen|durchsuchen)( (a |an |um |un )?(file|resume|cv|arquivo|ficheiro|archivo|fichier|datei))?|hidden file upload|enter manually|dropbox|google drive|type here|start typing|digite( aqui)?|escriba|selecione|seleccione|choose a file( or drop it here)?|escolha um (arquivo|ficheiro)( ou (solte|arraste)(-o)? aqui)?|(drag and )?drop (it|a file|files|your file) here)\W*$/i;
  const howMany =
    /^\W*((please )?(select|choose|check|tick|mark) (one|any|all)( that apply| options?| answers?| of the following)?|(selecione|escolha|marque|seleccione|elija) (uma?|todas?|todos?|una?|as|los|las)( (as |las |los |os )?(que se apli(cam|quen)|op[cç](ão|ões|ión|iones)|alternativas?|respostas?|respuestas?|correspondentes))*)\W*$/i;
  const others =
    /^\W*((professional|personal|work|your|character) )*(references?|referees?|emergency contacts?|next of kin|supervisor|line manager|spouse|partner|guardian|refer[eê]ncias?|contatos? de emerg[eê]ncia|contactos? de emergencia|c[oô]njuge|gestor|referencias?|r[ée]f[ée]rences?|personne [àa] pr[ée]venir|contact d.urgence|notfallkontakt|referenz(en)?)\b(?!\W*(number|no\b|n[º°.]|code|id\b|\d))/i;
  const documents =
    /r[ée]sum[ée]|\bcv\b|curr[ií]c|lebenslauf|letter|carta|portf|transcript|photo|foto/i;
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
      // A label that belongs to no field is one, too.
      const start = /** @type {any} */ (element.firstElementChild);
      if (start?.localName === 'label' && !start.control && says(textOf(start))) return {text: textOf(start), from: [start]};
    }
    if (element.matches('[role=group],[role=radiogroup]')) {
      const own = ownLabel(element);
      return own.from[0] === element ? {text: own.text, from: []} : own; // what stands in it is no part of the label
    }
    const inner = element.shadowRoot?.querySelector('fieldset[aria-labelledby],[role=radiogroup],[role=group]');
    const words = inner ? ownLabel(inner) : none;
    // An element of the page's own is handed its question for a slot.
    const given = words.text ? undefined : [...element.children].find(child => /label|legend/i.test(child.slot));
    return given ? {text: textOf(given), from: [given]} : words;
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
    // Some have it behind the field that nobody sees.
    const box = up(input);
    const heading =
      box && deepAll(box, FIELD).length === 1 && deepAll(box, 'h1,h2,h3,h4,h5,h6').find(part => shown(part) && says(textOf(part)));
    return heading ? {text: textOf(heading), from: [heading]} : none;
  };

  /** What a hidden file input's own button says, where that names the document. @returns {Words} */
  const buttonLabel = (/** @type {Element} */ input) => {
    const place = seen(input) ? null : standIn(input);
    const parts = place ? [...deepAll(place, 'label, button, [role=button]'), place] : [];
    const names = parts.find(part => documents.test(textOf(part)) && textOf(part).length < 100);
    return names ? {text: textOf(names), from: [names]} : none;
  };

  /** @returns {Words} */
  const fieldLabel = (/** @type {Element} */ element) => {
    let words = ownLabel(element);
    const invites = UPLOADS.test(words.text) && !documents.test(words.text);
    if (element.matches('input[type=file]') && (invites || !says(words.text) || UPLOADS.test(words.text))) {
      const silent = invites || !says(words.text);
      const over = silent ? uploadLabel(element) : none;
      if (over.text) words = over;
      const button = silent && !over.text ? buttonLabel(element) : none;
      if (button.text) words = button;
      // What invites to drop a file is the field, and its question stands before it.
      for (
        let at = /** @type {Element | null} */ (element), level = 0;
        at && at !== root && level < 4 && !over.text && !button.text;
        at = up(at), ++level
      ) {
        const near = before(at, part => UPLOADS.test(textOf(part)) && !/[*✱]/.test(textOf(part)));
        if (!near.text) continue;
        if (silent || documents.test(near.text)) words = near;
        break;
      }
    }
    if (!says(words.text)) {
      const around = context(element);
      if (around.text) words = around;
    }
    return words;
  };

  // Many a star is no text, but drawn beside it.
  const isStarred = (/** @type {Element} */ words) =>
    [words, ...deepAll(words, '*')].some(part =>
      ['::before', '::after'].some(where =>
        /[*✱]/.test((part.ownerDocument.defaultView || window).getComputedStyle(part, where).content),
      ),
    );
  const isRequired = (/** @type {any[]} */ elements, /** @type {Words} */ label) =>
    elements.some(element => element.required === true || element.getAttribute('aria-required') === 'true') ||
    /[*✱]/.test(label.text) ||
    label.from.some(isStarred) ||
    // Some pages mark the question by a class alone. In the middle of its name the word speaks of something else.
    label.from.some(from =>
      [from, ...deepAll(from, '[class*="required" i]')].some(part =>
        classOf(part)
          .split(/\s+/)
          .some(name => /^_*required|(^|[^a-z])(is)?required(_\w*)?$/i.test(name) && !/(not|non|un)[-_]?required/i.test(name)),
      ),
    );

  /** What the form says beside the question. @param {Element} element @param {string} label */
  const helpOf = (element, label) => {
    const described = (element.getAttribute('aria-describedby') || '')
      .split(/\s+/)
      .map(id => (id ? named(element, id) : null));
    let box = up(element);
    const writing = `${FIELD}, [contenteditable=""], [contenteditable=true]`;
    while (box && box !== root && textOf(box).length <= label.length && deepAll(box, writing).length < 2) box = up(box);
    const near =
      box && box !== root && deepAll(box, writing).length < 2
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

  return {
    none,
    says,
    classOf,
    holdsField,
    labelsOf,
    ownLabel,
    groupLabel,
    before,
    above,
    context,
    fieldLabel,
    isRequired,
    isStarred,
    helpOf,
    somebodyElse,
  };
}
