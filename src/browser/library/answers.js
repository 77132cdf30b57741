// Reads the present answers of fields and choices.

/** Whether words ask for a choice instead of being one. @param {string} text */
function isPromptText(text) {
  return /^\W*((please )?(select|choose|pick)|selecion[ea]r?|seleccion[ea]r?|escolh[ae]r?|elij[ae]|elige|elegir|(veuillez )?(s[ée]lectionne[rz]?|choisi(r|ssez))|bitte|(aus)?w[äa]hlen|scegli|seleziona|kies|selecteer|wybierz|v[äæe]l[jg]|vyberte?|zvolte)(?! not\b)(?![\p{L}\p{N}])/iu.test(
    text,
  );
}

/** What an option of a select says. Some hold markup for the list that is drawn in its place. @param {HTMLOptionElement} option */
function labelOf(option) {
  const text = clean(option.textContent);
  return clean(text.replace(/<\/?[a-z][\w-]*(\s[^<>]*)?>/gi, ' ')) || text;
}

/** Whether an option of a select does. @param {HTMLOptionElement} option */
function isPrompt(option) {
  const text = labelOf(option);
  return !option.value || /^[^\p{L}\p{N}]*$/u.test(text) || isPromptText(text);
}

/** Whether a box is ticked, or a button pressed. @param {Element} element */
function isOn(element) {
  const native = /^(radio|checkbox)$/.test(/** @type {any} */ (element).type);
  // The real tick box behind a drawn one may only be there for the keyboard's focus, and never be ticked.
  const drawn = native && !seen(element) ? nearest(element, '[aria-checked]') : null;
  return native && !drawn ? /** @type {any} */ (element).checked === true : isMarked(drawn || element);
}

/** How a star of a rating is drawn: a pressed one differs from a blank one. @param {Element} star */
function looksOf(star) {
  return [star, ...deepAll(star, '*')]
    .map(part => {
      const {color, fill, opacity, backgroundImage} = styleOf(part);
      const states = classOf(part).split(/\s+/).filter(name => !/focus|hover/i.test(name));
      return [...states, color, fill, opacity, backgroundImage, textOf(part)].join(' ');
    })
    .join('|');
}

/** Whether a star is the last one that is given. @param {Element} star @param {string} blank how a star is drawn that isn't */
function isLastGiven(star, blank) {
  const next = star.nextElementSibling;
  return looksOf(star) !== blank && (!next || !rendered(next) || looksOf(next) === blank);
}

/** How a page draws a choice, whoever points at it. @param {Element} option */
function dressOf(option) {
  const dress = (/** @type {Element} */ part) => [...classOf(part).split(/\s+/).filter(name => !/focus|hover/i.test(name)), part.getAttribute('style') || ''];
  return [option, ...option.querySelectorAll('*')].map(part => dress(part).join(' ')).join('|');
}

/** Remembers how the choices of a question are drawn while none is on. @param {Element[]} options */
function rememberBlank(options) {
  if (options.some(option => option.hasAttribute('data-ql-blank') || isMarked(option))) return;
  for (const option of options) option.setAttribute('data-ql-blank', dressOf(option));
}

/** Whether a choice is drawn in another way than before, and not all of its question are. @param {Element} option */
function isDressed(option) {
  const question = option.getAttribute('data-ql-of') || '', page = /** @type {Document | ShadowRoot} */ (option.getRootNode());
  const others = question && option.hasAttribute('data-ql-blank') ? [...page.querySelectorAll(`[data-ql-of="${CSS.escape(question)}"][data-ql-blank]`)] : [];
  // unselected options may be faded out
  const isNew = (/** @type {Element} */ one) => dressOf(one) !== one.getAttribute('data-ql-blank') && Number(styleOf(one).opacity) === 1;
  return isNew(option) && !others.every(isNew);
}

/**
 * Whether one of several choices that the page draws itself is on: it says so, or has a class that the others don't have.
 * @param {Element} option
 */
function isMarked(option) {
  const blank = option.parentElement?.getAttribute('data-ql-rating');
  if (blank) return isLastGiven(option, blank);
  // Custom elements may show their state only in properties.
  const own_ = option.localName.includes('-') ? option : /** @type {any} */ (option.getRootNode()).host;
  const state = ['checked', 'selected'].map(name => own_?.[name]).find(value => typeof value === 'boolean');
  if (state !== undefined) return state;
  if (['aria-checked', 'aria-pressed', 'aria-selected', 'data-ql-checked'].some(name => option.getAttribute(name) === 'true')) return true;
  // If one option of the group has this attribute set, the others are really off, however they are drawn.
  const isOff = (/** @type {string} */ name) => option.getAttribute(name) === 'false' && childrenOf(up(option)).some(other => other.getAttribute(name) === 'true');
  if (['aria-checked', 'aria-pressed'].some(isOff)) return false;
  // The attribute may belong to an element inside the one that is clicked.
  const says = '[aria-checked], [aria-pressed], [aria-selected]';
  const inside = option.matches(says) ? [] : [...option.querySelectorAll(says)];
  if (inside[0] && inside.length === 1) return isMarked(inside[0]);
  const words = /(^|[\s_-])(active|activ[oa](?!t)|selected|checked|chosen|pressed|ticked|on(?![\w]))/i;
  // The tick may be in an element of its own.
  const parts = option.matches(says) ? [option] : [option, ...option.querySelectorAll('*')];
  // "aria-pressed:bg-black" is only a rule for how it would look
  if (parts.some(part => words.test(classOf(part).replace(/\S+:\S+/g, '')))) return true;
  // The page may have its own attribute for it: data-active, data-state="on".
  const tells = (/** @type {Attr} */ {name, value}) =>
    /^data-(?!ql-)/.test(name) && (/state$/.test(name) ? words.test(value) : words.test(name) && /^(true|on|yes|1)?$/i.test(value));
  if (!option.matches(says) && parts.some(part => [...part.attributes].some(tells))) return true;
  // the elements beside a tick box are other questions
  if (option.matches('[role=checkbox][aria-checked], [role=switch][aria-checked]')) return false;
  if (isDressed(option)) return true;
  const beside = childrenOf(up(option)).filter(
    other =>
      other !== option &&
      other.localName === option.localName &&
      (textOf(other) === '') === (textOf(option) === '') &&
      (!other.classList.length ||
        !option.classList.length ||
        [...other.classList].some(name => option.classList.contains(name)) ||
        other.localName === 'button'),
  );
  const own = (/** @type {Element} */ element, /** @type {Element[]} */ rest) =>
    [...element.classList].find(name => rest.every(other => !other.classList.contains(name)));
  // Where several can be on, the class that only the first one had may now be on all of them.
  const box = up(option),
    known = box?.getAttribute('data-ql-marks');
  if (known && option.classList.contains(known)) return true;
  const mark = beside.length > 0 ? own(option, beside) : undefined;
  if (!mark || beside.some(other => own(other, [option, ...beside.filter(one => one !== other)]))) return false;
  box?.setAttribute('data-ql-marks', mark);
  return true;
}

/**
 * The chosen options that a field shows, if each is marked as an option. Unlike the options in the open list, they
 * stand beside another field, or before the text field.
 * @param {Element} field of a list
 */
function chosenPieces(field) {
  const outer = drawnAround(field);
  const place = field.getBoundingClientRect();
  const isPiece = (/** @type {Element} */ option) => {
    const boxes = [...drawnAround(option)];
    const inner = boxes.slice(0, boxes.findIndex(box => outer.has(box)));
    const hangs = (/** @type {Element} */ box) => /absolute|fixed/.test(styleOf(box).position);
    const isInside = boxes[inner.length] === field; // of the elements that are drawn in place of a select
    if (isInside || !inner.length) return !inner.length || (!field.matches('[role=listbox]') && option.getAttribute('aria-selected') === 'true' && !inner.some(hangs));
    const other = inner.findIndex(asksAnything);
    if (other >= 0) return !inner.slice(other).some(hangs); // an open list may have a search box of its own
    const {right, bottom} = option.getBoundingClientRect();
    return !inner.some(hangs) && (right <= place.left + 2 || bottom <= place.top + 2);
  };
  return inOneLook(() => deepAll(document, '[role=option]').filter(option => shown(option) && isPiece(option)));
}

/**
 * The present answer of a control. `kind` is answers::Control::Kind. The field of a drawn list often only contains the
 * search text, and the chosen option stands around it.
 * @param {Element | null} control
 * @param {string} kind
 * @returns {string}
 */
function shownIn(control, kind) {
  const element = /** @type {any} */ (control);
  if (!element) return '';
  if (kind === 'file') return element.files?.[0]?.name || '';
  if (kind === 'text' && isHandle(element)) return handlesBeside(element).map(handle => standsAt(handle).join(' ')).join(' – ');
  if (kind === 'text' && element.matches('[data-ql-asks-day]')) return daysChosenIn(element);
  if (element.matches('button, [data-ql-days]:not(input)') && kind === 'text') return textOf(element);
  // a custom element may keep its value in a property
  if (kind === 'text' || kind === 'textarea') return element.isContentEditable ? element.innerText : element.value ?? '';
  if (kind === 'select')
    return [...element.selectedOptions]
      .filter(option => !isPrompt(option))
      .map(labelOf)
      .join(', ');
  if (kind !== 'combobox') return '';
  const pieces = chosenPieces(element);
  // A list that opens in place shows the selected option itself.
  let text = element.matches('[role=listbox]') ? clean(rawText(element, '[role=option]', true)) : '';
  for (let level = 0, at = up(element); level < 4 && at && !text; ++level, at = up(at)) {
    const box = at;
    // The options to choose from aren't the answer.
    text = clean([rawText(box, '[role=listbox]', true), ...pieces.filter(piece => around(box, piece)).map(textOf)].join(' '));
  }
  // The answer may be a picture, such as a flag. What it shows is unknown, but the question is answered.
  const pictures = text || element.matches(FIELDS) ? [] : deepAll(element, '*').filter(part => part.matches('img, svg') || styleOf(part).backgroundImage !== 'none');
  // A field into which nobody can type only shows the selected option.
  const [told] = element.matches(FIELDS) ? [] : /** @type {any[]} */ (deepAll(element, 'input')).filter(field => field.readOnly && field.value && seen(field));
  return clean(`${element.value || told?.value || ''} ${text || (pictures.length ? '⚑' : '')}`);
}
