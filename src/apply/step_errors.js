/**
 * Collects the error messages of a step: those of single fields, and those of the whole form.
 * @param {string} rootSelector
 * @param {string} messageSelector
 * @param {{lacking: string, required: string, whole: string}} marked
 * @param {string[]} unmarked complaints that the page may mark by nothing
 */
(rootSelector, messageSelector, marked, unmarked) => {
  const root = formBox(rootSelector);
  const isKnown = (/** @type {Element} */ element) => unmarked.includes(textOf(element)) && !element.matches('button, [role=button]') && ![...element.children].some(isKnown);
  const isMessage = (/** @type {Element} */ element) =>
    unmarked.length ? isKnown(element) : messageSelector ? element.matches(messageSelector) : complains(element);
  const messages = deepAll(document, unmarked.length ? '*' : messageSelector || '[role=alert], [class]').filter(element => {
    if (!isMessage(element) || /^(form|input|select|textarea)$/.test(element.localName) || !shown(element)) return false;
    const text = textOf(element);
    return /[\p{L}\p{N}]/u.test(text) && text.length <= 200;
  });
  /** @param {Element} scope */
  const messagesIn = scope => messages.filter(message => message !== scope && around(scope, message));
  /**
   * The text of a message without its close button. Many pages mark the whole question, which isn't a message.
   * @param {Element} message
   */
  const saidIn = message => {
    const asks = asksAnything(message), said = clean(rawText(message, `button, [role=button]${asks ? ', label, legend, a' : ''}`));
    return said || (asks && !deepAll(message, 'label').some(complains) ? '' : textOf(message));
  };
  /** The label of a question without an error message that was added to it. @param {Element | null | undefined} head */
  const nameOf = head => (head ? clean(rawText(head, part => part !== head && onlyComplains(part))) || textOf(head) : '');
  const used = new Set();

  /** @param {HTMLInputElement} field @param {boolean} refused */
  const messageOf = (field, refused) => {
    const names = [field.getAttribute('aria-errormessage'), field.getAttribute('aria-describedby')].join(' ');
    for (const name of names.split(/\s+/).filter(Boolean)) {
      const described = named(field, name);
      if (!described || !shown(described) || !/[\p{L}\p{N}]/u.test(textOf(described))) continue;
      used.add(described);
      return textOf(described);
    }
    // A message above the whole form names the questions that it is about.
    const isForm = (/** @type {Element} */ box) =>
      (box.localName === 'form' || deepAll(box, 'form').length > 0) && new Set(deepAll(box, FIELDS).filter(shown).map(one => one.getAttribute('name') || one.id)).size > 2;
    const asksOthers = (/** @type {Element} */ box) => new Set(deepAll(box, '[data-ql-of]').map(part => part.getAttribute('data-ql-of'))).size > 2;
    for (let at = up(field), climbed = 0; at && climbed < 3 && !isForm(at) && !asksOthers(at); at = up(at), ++climbed) {
      const near = messagesIn(at).find(message => !used.has(message));
      if (!near) continue;
      used.add(near);
      return saidIn(near);
    }
    return refused ? field.validationMessage || 'invalid' : '';
  };

  // The place of each question: the largest box around it that contains no other question.
  /** @type {Map<string, Element[]>} */
  const questions = new Map();
  for (const part of deepAll(root, '[data-ql-of]')) {
    const question = part.getAttribute('data-ql-of') || '';
    questions.set(question, [...(questions.get(question) || []), part]);
  }
  const places = [...questions].map(([id, parts]) => {
    const holdsOther = (/** @type {Element} */ box) => deepAll(box, '[data-ql-of]').some(part => part.getAttribute('data-ql-of') !== id);
    let place = /** @type {Element | null} */ (parts[0] || null);
    for (let outer = place && up(place); outer && outer !== root && !holdsOther(outer); outer = up(outer)) place = outer;
    return {id, place};
  });
  /** What a field is called, or a box with a question. @param {any} asked */
  const headOf = asked => {
    const group = (asked.matches('[type=radio], [type=checkbox]') && nearest(asked, 'fieldset, [role=group], [role=radiogroup]')) || asked;
    const heads = deepAll(group, 'legend, [role=heading], h1, h2, h3, h4, h5, h6, label').filter(shown);
    const own = group === asked && asked.labels?.length ? [asked.labels[0]] : [];
    return [...own, ...heads, ...group.children].map(nameOf).find(text => /\p{L}/u.test(text)) || clean(asked.getAttribute('aria-label') || asked.placeholder);
  };
  /**
   * The name of a question: the label of its only field, or else the first text around it.
   * @param {{id: string, place: Element | null}} question
   */
  const calledOf = ({id, place}) => {
    const [field, ...more] = /** @type {any[]} */ (questions.get(id) || []);
    return field?.labels?.length && !more.length ? headOf(field) : headOf(place);
  };
  /** @type {{id: string, label: string, message: string, missing?: boolean, behind?: boolean}[]} */
  const fields = [];
  for (const element of deepAll(root, 'input, select, textarea, [aria-invalid=true]')) {
    const field = /** @type {HTMLInputElement} */ (element);
    if (field.type === 'hidden' || !(shown(field) || shown(up(field)))) continue;
    // If a page checks its answers itself, it may use other rules than the field's pattern.
    const isChecked = !field.validity?.patternMismatch || (field.form !== null && !field.form.noValidate);
    const refused = Boolean(field.willValidate) && !field.validity.valid && isChecked;
    if (!refused && field.getAttribute('aria-invalid') !== 'true') continue;
    const message = messageOf(field, refused);
    if (!message) continue;
    const label =
      nameOf(field.labels && field.labels[0]) || field.getAttribute('aria-label') || field.placeholder || field.getAttribute('name');
    const missing = refused && field.validity.valueMissing && message === field.validationMessage;
    const id = answeredBy(field), question = places.find(one => one.id === id);
    // the elements drawn around a field may be marked as wrong, too
    if (field.matches(FIELDS) || !fields.some(one => one.id === id))
      fields.push({id, label: (clean(label) || (question ? calledOf(question) : '')).slice(0, 160), message: message.slice(0, 200), missing});
  }
  const fieldsIn = (/** @type {Element} */ part) => deepAll(part, FIELDS).filter(shown).length;
  const asked = fieldsIn(root);
  /** Whether a box contains the whole form, so that a message in it may be about anything. @param {Element} part */
  const isWholeForm = part =>
    (asked > 2 && fieldsIn(part) === asked) ||
    (part.localName === 'form' || deepAll(part, 'form').length > 0) &&
    new Set(deepAll(part, FIELDS).filter(shown).map(field => field.getAttribute('name'))).size > 1;
  /** The box around a message with something to click that wasn't recognised as a question. @param {Element} message */
  const unknownAround = message => {
    const others = messagesIn(root).filter(other => !around(other, message) && !around(message, other));
    let box = message;
    // After the page was loaded again, the known questions have gone. So the box ends before the next field.
    const isApart = (/** @type {Element} */ outer) =>
      !isWholeForm(outer) && !deepAll(outer, '[data-ql-of]').length && !others.some(other => around(outer, other)) && [0, fieldsIn(outer)].includes(fieldsIn(box));
    for (let outer = up(box); outer && outer !== root && isApart(outer); outer = up(box)) box = outer;
    const asks = (/** @type {HTMLElement} */ part) => shown(part) && !around(message, part) && !part.matches('[type=submit], [type=image]') && !SENDS_IT.test(wordsOn(part));
    return deepAll(box, `${FIELDS}, button, [tabindex], [role=listbox], [role=radio], [role=checkbox]`).some(asks) ? box : null;
  };
  /** @param {string} id @param {string} label @param {Element} message @param {boolean} [behind] */
  const complain = (id, label, message, behind = false) => {
    used.add(message);
    if (!fields.some(field => field.id === id)) fields.push({id, label: label.slice(0, 160), message: saidIn(message).slice(0, 200), behind});
  };
  // Lists of errors have links to their fields.
  const isListed = (/** @type {Element} */ link) => {
    for (let at = /** @type {Element | null} */ (link); at; at = up(at)) if (isMessage(at)) return true;
    return false;
  };
  for (const link of deepAll(document, 'a[href^="#"]').filter(link => shown(link) && isListed(link))) {
    const asked = fieldBehind(link), item = up(link);
    // the link may only contain the question's label
    const whole = item && item.localName === 'li' && deepAll(item, 'a').length < 2;
    if (asked) complain(answeredBy(asked), headOf(asked), whole ? item : link);
  }
  // A message around several fields is about the blank ones, except for those that many people leave blank.
  const lacking = new RegExp(marked.lacking, 'i'),
    required = new RegExp(marked.required, 'i'),
    whole = new RegExp(marked.whole, 'i');
  const isBlank = (/** @type {any} */ field) =>
    /^(radio|checkbox)$/.test(field.type) ? !deepAll(root, `[name="${CSS.escape(field.name)}"]`).some(isOn) : !field.value;
  for (const message of messagesIn(root).filter(message => !used.has(message))) {
    const inside = deepAll(message, FIELDS).filter(field => shown(field));
    const all = inside.filter(isBlank), needed = all.filter(field => !lacking.test(headOf(field)));
    const blank = needed.length ? needed : all;
    if (new Set(inside.map(field => field.getAttribute('name') || field.id)).size < 2 || !blank.length || message.localName === 'form' || deepAll(message, 'form').length) continue;
    for (const field of blank) complain(answeredBy(field), headOf(field), message);
  }
  /** The nearest box around a complaint that holds questions, unless that is the form. @param {Element} message */
  const questionsAround = message => {
    let box = up(message);
    while (box && box !== root && !deepAll(box, '[data-ql-of]').length) box = up(box);
    return !box || box === root || box.localName === 'form' || deepAll(box, 'form').length || isWholeForm(box) ? null : box;
  };
  /** Whether nothing that a person reads stands between a question and a complaint behind it. @param {Element | null} place @param {Element} message */
  const isRightBehind = (place, message) => {
    let part = place?.nextElementSibling;
    while (part && part !== message && (textOf(part) === '' || !shown(part)) && !part.matches('[data-ql-of]')) part = part.nextElementSibling;
    return part === message;
  };
  const wordsOf = (/** @type {string} */ text) => text.toLowerCase().match(/\p{L}{3,}/gu) || [];
  /**
   * How many letters two words have in common from their beginning: "postnumret" and "Postnummer".
   * @param {string} one
   * @param {string} other
   */
  const alike = (one, other) => {
    const shared = (/** @type {string} */ a, /** @type {string} */ b) => [...a].findIndex((letter, i) => letter !== b[i]);
    return Math.max(0, ...wordsOf(one).flatMap(a => wordsOf(other).map(b => (shared(a, b) < 0 ? a.length : shared(a, b)))));
  };
  /**
   * Of several fields beside a message, the one that it is about: its id contains the field's name ("zip_error" and
   * "zip"), or its text does, with any ending.
   * @param {Element} message
   */
  const namedBeside = message => {
    let box = up(message);
    while (box && box !== root && !fieldsIn(box)) box = up(box);
    const near = box && box !== root && !isWholeForm(box) ? /** @type {HTMLInputElement[]} */ (deepAll(box, FIELDS).filter(shown)) : [];
    if (new Set(near.map(field => field.name || field.id)).size < 2) return undefined;
    const spaced = (/** @type {string} */ name) => ` ${name.replace(/[^\p{L}\p{N}]+/gu, ' ').trim()} `;
    const tied = spaced(['for', 'data-valmsg-for', 'id'].map(name => message.getAttribute(name) || '').join(' '));
    const isTied = (/** @type {HTMLInputElement} */ field) => [field.name, field.id].some(name => name !== '' && tied.includes(spaced(name)));
    const most = Math.max(...near.map(field => alike(textOf(message), headOf(field))));
    const named_ = most > 3 ? near.filter(field => alike(textOf(message), headOf(field)) === most) : [];
    return [near.filter(isTied), named_].find(fields_ => new Set(fields_.map(answeredBy)).size === 1)?.[0];
  };
  const blankIn = (/** @type {Element | null} */ box) => (box ? deepAll(box, FIELDS).filter(field => shown(field) && isBlank(field)) : []);
  /**
   * For a message behind the last question that names another blank one: "Choose at least one shift".
   * @param {string} said
   */
  const namedBefore = said => {
    const isOpen = (/** @type {Element} */ part) => !part.matches('[role=combobox], [aria-haspopup=listbox], [data-ql-list]') && !isOn(part) && [part, ...deepAll(part, FIELDS)].every(field => !field.matches(FIELDS) || isBlank(field));
    const found = places.flatMap(({id, place}) => (place ? [{id, place, words: alike(said, calledOf({id, place}))}] : []));
    const most = Math.max(...found.map(({words}) => words)), [named_, ...others] = found.filter(({words}) => words === most);
    return named_ && most > 4 && !others.length && questions.get(named_.id)?.every(isOpen) ? [named_] : [];
  };
  const sentencesOf = (/** @type {HTMLElement} */ message) => message.innerText.split(/\n+|(?<=[.!?])\s+/);
  // "Answer all questions" is about the whole form, unless it stands beside several questions.
  const ofForm = (/** @type {Element} */ message) => whole.test(textOf(message)) && fieldsIn(questionsAround(message) || message) < 2;
  // Any other message is about the question beside which it stands, even if that question wasn't recognised.
  const marks = (/** @type {Element} */ message) => nearest(message, 'label, legend') !== null && textOf(message).split(' ').length < 3; // "(required)"
  for (const message of messagesIn(root).filter(message => !used.has(message) && !marks(message) && !ofForm(message))) {
    // Many pages mark a whole question as wrong. If it has several fields, the message names the right one.
    const inside = message.localName === 'form' || deepAll(message, 'form').length ? [] : deepAll(message, FIELDS).filter(shown);
    const said = saidIn(message).toLowerCase();
    const isOne = new Set(inside.map(field => field.getAttribute('name') || field.id)).size === 1;
    const meant = isOne ? inside.slice(0, 1) : inside.filter(field => headOf(field) && said.includes(headOf(field).toLowerCase()));
    for (const field of meant) complain(answeredBy(field), headOf(field), message);
    if (inside.length) continue;
    const unknown = unknownAround(message), inPlace = places.find(({place}) => place && around(place, message)), last = inPlace ? undefined : places.find(({place}) => isRightBehind(place, message)), known = inPlace || last;
    // one box may list everything that is missing
    const named_ = last ? sentencesOf(message).flatMap(namedBefore) : [];
    // "This field is required" can't be about an answered question: it means the region, and not the country before it.
    const box = unknown || questionsAround(message);
    const missing = required.test(textOf(message)) ? blankIn(box).filter(field => !lacking.test(headOf(field))) : [];
    const meant_ = missing.length ? undefined : namedBeside(message);
    if (missing.length) for (const field of missing) complain(answeredBy(field), headOf(field), message);
    else if (meant_) complain(answeredBy(meant_), headOf(meant_), message);
    else if (unknown) complain(idOf(unknown), headOf(unknown), message);
    else if (named_.length) for (const one of named_) complain(one.id, calledOf(one), message);
    else if (known?.place) complain(known.id, calledOf(known), message, known === last);
    else for (const field of blankIn(box)) complain(answeredBy(field), headOf(field), message);
  }
  const general = messages
    .filter(message => !used.has(message) && !fields.some(({id}) => around(message, byId(id))))
    .slice(0, 5)
    .map(saidIn);
  // Texts that the page has shown in a dialog of the browser; guard.js collects them.
  general.push(...(/** @type {any} */ (window).__qlSaid || '').split('\n').map(clean).filter(Boolean));

  // Many pages mark missing answers only by a colour.
  const isRed = (/** @type {string} */ colour) => {
    const [red = 0, green = 0, blue = 0, shown = 1] = (colour.match(/[\d.]+/g) || []).map(Number);
    return red > 140 && green < red / 2 && blue < red / 2 && shown > 0.2;
  };
  const isMarkedRed = (/** @type {Element} */ element) => {
    const style = styleOf(element);
    const hasRedLine = /** @type {const} */ (['Top', 'Bottom', 'Left']).some(
      side => parseFloat(style[`border${side}Width`]) > 0 && isRed(style[`border${side}Color`]),
    );
    return hasRedLine || (style.outlineStyle !== 'none' && isRed(style.outlineColor)) || (style.boxShadow !== 'none' && isRed(style.boxShadow));
  };
  const red = places.flatMap(({id, place}) => {
    const inside = place ? [place, ...deepAll(place, FIELDS)].filter(field => field.matches(FIELDS)) : [];
    if (!place || !inside.length || !inside.every(isBlank)) return [];
    const boxes = new Set([place]);
    for (const field of inside) for (let at = /** @type {Element | null} */ (field); at && at !== place; at = up(at)) boxes.add(at);
    return [...boxes].some(isMarkedRed) ? [{id, label: headOf(place).slice(0, 160), message: ''}] : [];
  });

  // Other pages mark wrong fields only for screen readers, and show the message above the form.
  for (const field of deepAll(root, '[aria-invalid=true]').filter(field => shown(field) && general.length))
    if (![...fields, ...red].some(({id}) => id === answeredBy(field))) red.push({id: answeredBy(field), label: headOf(field).slice(0, 160), message: general.join(' ').slice(0, 200)});

  // The text beside each question, without its buttons. Many error messages are only recognisable by their place.
  const beside = places.flatMap(({id, place}) => {
    const said = place ? clean(rawText(place, 'button, [role=button], a, [role=listbox]')) : '';
    return said ? {id, label: said.slice(0, 160), message: said.slice(0, 2000)} : [];
  });
  // The text between each question and the next one, or the next heading.
  const behind = places.flatMap(({id, place}) => {
    let said = '';
    const ends = (/** @type {Element} */ part) => part.matches('h1, h2, h3, h4, h5, h6, legend, label, table') || deepAll(part, '[data-ql-of]').length > 0;
    for (let part = place?.nextElementSibling; part && !part.matches('[data-ql-of]') && !ends(part); part = part.nextElementSibling)
      if (shown(part)) said = `${said} ${rawText(part, 'button, [role=button]')}`;
    return clean(said) ? [{id, label: '', message: clean(said).slice(0, 2000)}] : [];
  });
  const lines = linesOn(document).split('\n').map(clean).filter(Boolean).slice(0, 1000);
  const gone = [...(/** @type {any} */ (document).__qlSeen || [])].filter(line => !lines.includes(line)).slice(-1000);
  // The form may stand in a frame, and the answer may be shown there.
  const holding = [document, ...deepAll(document, FIELDS).filter(usable).map(field => field.ownerDocument)];
  const page = Math.max(...holding.map(one => one.defaultView?.performance.timeOrigin || 0));
  return {fields, general, red, beside, behind, lines, gone, page};
}
