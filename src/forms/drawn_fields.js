// Recognises questions by their looks alone, where the page has no real field for them.

const POLAR = /^(yes|no|sim|n[ãa]o|s[íi]|ja|nein|nee|oui|non)$/i;

/**
 * One of several choices that the page draws itself.
 * @param {HTMLElement} option
 * @param {string} label
 * @param {HTMLElement} click what is clicked to choose it
 */
function drawnChoice(option, label, click = option) {
  return {id: idOf(option), click: idOf(click), label, value: label, checked: isMarked(option)};
}

/** The texts that only tell the position of a switch. */
const STATES = new RegExp(`${POLAR.source}|^(on|off|an|aus|ein|aan|uit|(des|in)?(activ|ativ|ligad|encendid|apagad)\\w*)$`, 'i');

/** The text right behind an element, including links. @param {Element} element */
function wordsBehind(element) {
  let text = '',
    link = false;
  for (let next = element.nextSibling; next; next = next.nextSibling) {
    const part = /** @type {Element} */ (next),
      words = readIn(next);
    if (text && next.nodeType === 1 && (part.localName === 'br' || part.matches(FIELDS))) break;
    const leads = next.nodeType === 1 && part.localName === 'a';
    const ends = /^[\s.,;()*✱]+$/.test(words); // "the <a>terms</a>. *"
    if (/[\p{L}\p{N}]/u.test(text) && words && !ends && !leads && !link) break; // a star alone isn't a text
    if (words && !ends) link = leads;
    text = clean(`${text} ${words}`).replace(/ (?=[.,])/g, '');
  }
  return text;
}

/** Whether something is drawn like the track of a switch: half as high as wide, with round ends. @param {Element} part */
function isTrack(part) {
  const {width, height} = part.getBoundingClientRect();
  return width >= 24 && width < 70 && width > 1.3 * height && width < 2.5 * height && parseFloat(styleOf(part).borderTopLeftRadius) >= height / 2 - 1;
}

/** The empty square, circle or switch that is drawn for an option. It may be the whole option. @param {Element} option */
function glyphOf(option) {
  const parts = [/** @type {HTMLElement} */ (option), ...deepAll(option, '*')].filter(part => {
    const {width, height} = part.getBoundingClientRect();
    const small = width >= 9 && width <= 31 && Math.abs(width - height) <= 2;
    if (!(small || isTrack(part)) || textOf(part) !== '' || part.matches('img, button, a, input') || isHandle(part)) return false;
    const style = styleOf(part);
    return parseFloat(style.borderTopWidth) > 0 || part.localName === 'svg' || style.backgroundImage !== 'none' || !/, 0\)|transparent/.test(style.backgroundColor);
  });
  // several parts are several options
  return parts.every(part => around(/** @type {Element} */ (parts[0]), part)) ? parts[0] : undefined;
}

/** Whether a click on an option sends the form: it is a submit button with a value. @param {any} choice */
const isSent = choice => choice.localName === 'button' && choice.type === 'submit' && choice.form !== null && choice.name !== '' && choice.value !== '';
/** Whether a click on an option sends it as a reply in a chat. @param {HTMLElement} choice */
const isReply = choice => !choice.matches('[aria-pressed], [role=checkbox], [role=radio], [role=switch]') && talkOver(choice) !== null;
/** The type of a control with these options, which tells what a click does. @param {HTMLElement[]} choices */
const typeOfChoices = choices => (choices.every(isSent) ? 'sends' : choices.every(isReply) ? 'replies' : 'buttons');

/**
 * For a step with a single question: everything that can be clicked is an option, and the text above is the question.
 * @param {Element} root
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {(element: Element) => boolean} foreign
 * @param {(at: Element, control: object, members?: Element[]) => void} add
 */
function addOnlyQuestion(root, {isRequired}, foreign, add) {
  const [asked, ...others] = askedByClicks(root).filter(({box, over}) => over !== null && !foreign(box));
  if (!asked || !asked.over || others.length) return;
  const {box, choices, words, over} = asked, label = {text: readIn(over), from: [over]}, type = typeOfChoices(choices);
  rememberBlank(choices);
  add(/** @type {HTMLElement} */ (choices[0]), {
    id: idOf(box),
    kind: 'buttons',
    type,
    label: label.text,
    name: box.getAttribute('id') || '',
    placeholder: '',
    autocomplete: '',
    required: type === 'sends' || isRequired([box], label),
    maxLength: 0,
    multiple: type === 'buttons' && [label.text, clean(rawText(box))].some(text => TAKES_SEVERAL.test(text)),
    options: choices.map((choice, i) => drawnChoice(choice, words[i] || '')),
  }, choices);
}

/**
 * @param {Element} root
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {(element: Element) => boolean} foreign whether an element is no part of the form, or read in another way
 * @param {(at: Element, control: object, members?: Element[]) => void} add
 * @param {boolean} onlyFiles
 */
function addDrawnFields(root, questions, foreign, add, onlyFiles) {
  const {ownLabel, fieldLabel, groupLabel, before, context, isRequired} = questions;
  // Drawn boxes may contain a real one that is hidden and that screen readers skip.
  const real = (/** @type {Element} */ field) => !field.matches('[type=checkbox][aria-hidden=true], [type=radio][aria-hidden=true]') && !isInDrawnBox(field);
  const holdsField = (/** @type {Element} */ element) => [element, ...deepAll(element, FIELD)].some(part => part.matches(FIELD) && real(part));

  // ---- places for files whose field the page makes or keeps elsewhere ----

  /** Whether an element belongs to an existing file field. @param {Element} element */
  const inField = element => {
    if (deepAll(root, '[type=file]').some(field => around(once('stand-in', /** @type {HTMLElement} */ (field), standIn) || field, element))) return true;
    let box = /** @type {Element | null} */ (element);
    while (box && box !== root && !holdsField(box)) box = up(box);
    // A field beside it may only show the name of the file.
    const fields = box ? deepAll(box, FIELD).filter(field => !/** @type {any} */ (field).readOnly || field.matches('[type=file]')) : [];
    const alone = box !== null && questions.fieldsIn(box) <= fields.length; // other questions may stand around it
    return alone && fields.length > 0 && fields.every(field => field.matches('[type=file]')) && fields.some(usable);
  };
  const files = /\b(files?|letter|carta|arquivo|ficheiro|archivo|fichier|datei|document|anex|attach|upload|adjunt)/i;
  const adds = /\b(add|adicionar|agregar|a[ñn]adir|ajouter|hinzuf[üu]gen)\b/i;
  const elsewhere = /dropbox|google|onedrive|linkedin|indeed|paste|colar|pegar/i;
  const drops = /\b(drop|drag|solte|arrast|suelt|d[ée]pose|glisse|ablegen|zieh)/i;
  const clickable = 'button, [role=button], a:not([href]), a[href=""], a[href="#"], a[href^="javascript:"]';
  /** Whether an element is an area on which files are dropped, by its class names. Its field may be anywhere on the page. @param {Element} part */
  const drawsPlace = part => {
    if (!/(^|[\s_-])(drop-?(zone|area)|(file|upload)-?drop)/i.test(classOf(part)) || !namesDocument(context(part).text)) return false;
    return styleOf(part).cursor === 'pointer' || styleOf(part).borderTopStyle === 'dashed';
  };
  /** Whether an element takes a file by a click or by dropping the file on it. @param {Element} part */
  const takes = part =>
    drawsPlace(part) ||
    (part.matches(clickable)
      ? namesDocument(`${readIn(part)} ${ownLabel(part).text}`)
        ? UPLOADS.test(readIn(part)) || adds.test(`${readIn(part)} ${ownLabel(part).text}`)
        : UPLOADS.test(readIn(part)) && (RESUME.test(readIn(part)) || files.test(readIn(part)))
      : [...part.childNodes].some(node => node.nodeType === 3 && drops.test(node.nodeValue || '')) &&
        UPLOADS.test(readIn(part)) &&
        !nearest(part, 'label, p'));
  const zones = deepAll(root, `${clickable}, div, span, section`).filter(
    zone =>
      takes(zone) &&
      readIn(zone).length < 200 &&
      !elsewhere.test(readIn(zone)) &&
      !zone.matches(':disabled, [type=submit], [aria-expanded]:not([aria-haspopup])') && // it opens a part of the form
      seen(zone) &&
      !holdsField(zone) &&
      !inField(zone) &&
      !isTextTool(zone) &&
      !foreign(zone),
  );
  /** The label of a place for a file. The column heads of a list of files may be between them. @param {HTMLElement} zone */
  const documentBefore = zone => {
    for (let at = /** @type {Element} */ (zone), level = 0; level < 3 && at !== root && !holdsField(at); at = up(at) || root, ++level)
      for (let part = at.previousElementSibling; part && !holdsField(part); part = part.previousElementSibling)
        if (part.matches('label, legend') && namesDocument(readIn(part))) return {text: readIn(part), from: [part]};
    return none;
  };
  for (const zone of zones) {
    if (zones.some(outer => outer !== zone && around(outer, zone))) continue;
    const own = ownLabel(zone),
      near = [namesDocument(context(zone).text) ? none : documentBefore(zone), context(zone), own.text ? own : {text: readIn(zone), from: [zone]}].filter(words => words.text);
    const label = near.find(words => words.text.length < 100 && namesDocument(words.text)) || near[0] || none;
    add(zone, {
      id: idOf(zone),
      kind: 'file',
      type: 'zone',
      label: label.text,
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

  if (onlyFiles) return;

  // ---- choices that the page draws itself ----

  // If a page uses radio roles, they mark all its options that exclude each other.
  const drawsRadios = deepAll(root, '[role=radio]:not(input)').some(rendered);

  const acts =
    /^\W*((next|back|previous|submit|send|apply|save|cancel|close|add|remove|delete|edit|clear|sign|log ?(in|out)|share|print|continue|show|view|more(?! than)|enviar|voltar|volver|salvar|guardar|cancelar|fechar|cerrar|adicionar|agregar|a[ñn]adir|remover|eliminar|siguiente|anterior|continuar|weiter|retour|suivante?|ajouter|annuler)(?!\p{L})|zur[üu]ck|pr[óo]xim|candidat|inscri)/iu;
  // Two arrows lead from one question to the next.
  const back = /\b(previous|back|anterior|vorherige?r?|zur[üu]ck|vorige|precedente)\b|pr[ée]c[ée]dente?\b/i,
    on = /\b(next|siguiente|pr[óo]xim[ao]|suivante?|weiter|volgende|successiv[ao])\b|n[äa]chste/i;
  /** @param {HTMLElement[]} options @param {string[]} texts */
  const areArrows = (options, texts) => {
    const said = options.map((option, i) => `${texts[i]} ${option.title}`);
    const steps = LESS.test(texts[0] || '') && MORE.test(texts[1] || ''); // these change the number beside them
    return options.length === 2 && (steps || texts.every(text => ARROWS.test(text)) || (said.some(text => back.test(text)) && said.some(text => on.test(text))));
  };
  // The name of a tick box is its label or the text beside it. The box itself contains at most a tick, which may be an
  // "x".
  /** The name of a switch without its position ("No"), which changes with each click. @param {typeof none} label */
  const steady = label => {
    const parts = label.from.flatMap(part => deepAll(part, '*')).map(textOf);
    const state = parts.find(words => STATES.test(words) && label.text.endsWith(` ${words}`));
    return state ? {...label, text: clean(label.text.slice(0, -state.length))} : label;
  };
  /** Whether a switch stands behind its own text in the same line. @param {Element} option */
  const endsLine = option => {
    const words = option.previousElementSibling;
    return words !== null && isInLine(words, option.getBoundingClientRect()) && textOf(words) !== '' && !holdsField(words) && !words.previousElementSibling?.matches('[role=switch], [role=checkbox]');
  };
  const nameOf = (/** @type {HTMLElement} */ option) => {
    const named_ = /** @type {HTMLButtonElement} */ (option).labels?.length || option.matches('[role=checkbox][aria-labelledby], [role=switch][aria-labelledby]') || (option.matches('[role=switch][aria-label]') && !STATES.test(clean(option.getAttribute('aria-label'))));
    const label = named_ ? (option.matches('[role=switch]') ? steady(ownLabel(option)) : ownLabel(option)).text : '';
    const read = readIn(option) && wordsIn(option); // without texts for screen readers, such as "invalid entry"
    const words = !option.matches('[role=switch]') ? read : STATES.test(read) || saysBothSides(read) ? '' : steady({text: read, from: [option]}).text;
    const told = clean(option.getAttribute('aria-label'));
    if (told && words.endsWith(` ${told}`)) return told; // the key that selects the option stands before its text
    if (label || /[\p{L}\p{N}]/u.test(words)) return label || words;
    const behind = glyphOf(option) || (option.matches('[role=switch], [role=checkbox]') && !endsLine(option)) ? wordsBehind(option) : '';
    const isState = option.matches('[role=switch]') && STATES.test(behind); // the text changes with each click
    return ownLabel(option).text || words || (!isState && behind) || before(option).text.replace(/\s*[*✱]\s*$/, '');
  };
  const agrees = /\b(agree|accept|consent|confirm|certify|acknowledge|have read|authori[sz]e|privacy|terms|aceito|concordo|autorizo|declaro|li e|privacidade|termos|acepto|autorizo|he le[ií]do|stimme|einverstanden|akzeptiere|best[äa]tige|datenschutz|einwillig|gelesen|j.accepte|accord)/i;
  /** Whether a text is only an error message. Many forms draw a sign before these, which looks like a tick box. @param {Element} option @param {string} words */
  const onlyRefuses = (option, words) => {
    let box = option;
    for (let outer = up(box); outer && outer !== root && textOf(outer) === words; outer = up(box)) box = outer;
    return clean(rawText(box, onlyComplains)) === '';
  };
  // Many tick boxes are only a small square before a text. Round ones exclude each other.
  const shapeOf = (/** @type {Element} */ option) => {
    const glyph = glyphOf(option),
      words = textOf(option) || (glyph && wordsBehind(option)) || '';
    // A real tick box may be in a wrapper beside it.
    const own = childrenOf(up(option)).some(part => textOf(part) === '' && [part, ...deepAll(part, 'input')].some(field => field.matches('[type=checkbox], [type=radio]') && usable(field)));
    // the text around it may contain more than its own
    const whole = glyph && nearest(glyph, '[role=checkbox], [role=radio], [role=switch]');
    if (!glyph || !words || own || (whole && whole !== option && around(option, whole)) || nearest(option, 'label, a, button')) return '';
    const clickable = [option, glyph].some(part => styleOf(part).cursor === 'pointer' || /** @type {HTMLElement} */ (part).tabIndex >= 0);
    if (!agrees.test(words) && !(clickable && (isTrack(glyph) || parseFloat(styleOf(glyph).borderTopWidth) > 0))) return '';
    if (!clickable && onlyRefuses(option, words)) return '';
    if (isTrack(glyph)) return 'square';
    return parseFloat(styleOf(glyph).borderTopLeftRadius) >= glyph.getBoundingClientRect().width / 3 ? 'round' : 'square';
  };
  /** The text between a question and its options. @param {Element | undefined} question @param {Element} box */
  const between = (question, box) => {
    let said = '';
    for (let part = question?.nextElementSibling; part; part = part.nextElementSibling) {
      if (around(part, box)) return said;
      said = `${said} ${readIn(part)}`;
    }
    return '';
  };
  // The chosen options of a list stand beside its field without other text between them. Buttons without text belong to
  // the field, too.
  const belongsToField = (/** @type {Element} */ box) => {
    let holder = /** @type {Element | null} */ (box);
    while (holder && !questions.holdsField(holder)) holder = up(holder);
    const lists = box.matches('[role=listbox]') ? '' : '[role=listbox]';
    if (!holder || questions.fieldsIn(holder) !== 1) return false;
    // The number of chosen options that aren't shown: "2 more", "+1".
    const all = clean(rawText(holder, lists, true)), own = textOf(box);
    if (all !== own && !(own && all.startsWith(own) && /^\W*\d+(\s\p{L}+)?\W*$/u.test(all.slice(own.length)))) return false;
    return textOf(box) === '' ? deepAll(holder, 'input, textarea').some(field => usable(field) && real(field)) : deepAll(holder, '[role=combobox], [aria-haspopup=listbox], [aria-autocomplete], [data-ql-list]').length > 0;
  };
  /** Whether these aren't options but answers that were given already: they can be removed, or stand in a text field. @param {HTMLElement[]} options */
  const areAnswers = options => {
    const frames = () => deepAll(up(/** @type {Element} */ (options[0])) || root, 'input').filter(field => seen(field) && !hasEdge(field)).map(frameAround);
    return options.length > 0 && (options.every(takesBack) || frames().some(frame => frame && textOf(frame) === clean(options.map(textOf).join(' '))));
  };
  /** The options in a line that contains only them: a single one, or several tick boxes side by side. @param {HTMLElement} line */
  const choicesIn = line => {
    const kinds = ['[role=radio], [role=checkbox], [role=switch]', 'button'], inner = kinds.map(kind => deepAll(line, kind)).find(found => found.length > 0) || [];
    const wordsOf = (/** @type {any} */ choice) => [textOf(choice), ...[...(choice.labels || [])].map(textOf), clean(choice.getAttribute('aria-label')), wordsBehind(choice)].filter(Boolean);
    const [only] = inner.length === 1 ? inner : [];
    if (only) return wordsOf(only).includes(textOf(line)) ? inner : [];
    const all = inner.every(choice => choice.matches('[role=checkbox]')) && clean(inner.map(choice => wordsOf(choice)[0]).join(' '));
    return all && all === textOf(line) ? inner : [];
  };
  /** The parts of a box. Lines that only contain options are replaced by these. @param {Element} box @returns {HTMLElement[]} */
  const partsOf = box => {
    const own = /** @type {HTMLElement[]} */ ([...box.children]).map(part => (part.matches('button, [role]:not([role=presentation], [role=none])') ? [part] : choicesIn(part).length ? choicesIn(part) : [part]));
    return own.flat();
  };
  /**
   * Divides the options of a box among its questions. A text that looks like the first question begins another one.
   * @param {Element} box
   * @param {HTMLElement[]} choices
   */
  const askedApart = (box, choices) => {
    const parts = childrenOf(box), holds = (/** @type {Element} */ part) => choices.filter(choice => choice === part || around(part, choice));
    const question = parts.slice(0, parts.findIndex(part => holds(part).length > 0)).findLast(part => textOf(part) !== '');
    /** @type {HTMLElement[][]} */
    const asked = [[]];
    for (const part of question && box.matches(ticks) === false ? parts : []) {
      const own = holds(part);
      if (own.length) asked.at(-1)?.push(...own);
      else if (asked.at(-1)?.length && textOf(part) !== '' && part.localName === question?.localName && classOf(part) === classOf(question)) asked.push([]);
    }
    const several = asked.filter(own => own.length > 0);
    return several.length > 1 && several.every(own => own.length > 1) ? several : [choices];
  };
  // An element that can be clicked and isn't the label of a field is a button.
  const isLabel = (/** @type {Element} */ part) => part.matches('label') && (part.matches('[for]') || styleOf(part).cursor !== 'pointer');
  /** Whether an element is a link to another page. Many buttons are links without an address. @param {Element} part */
  const leads = part => part.matches('a[href]') && !part.matches(clickable);
  // The texts of the fields and their style. Options below such texts belong to a question, too.
  const fieldWords = new Set(deepAll(root, FIELD).filter(field => rendered(field) || standIn(field)).flatMap(field => fieldLabel(field).from));
  const dressOf = (/** @type {Element} */ words) => (classOf(words) ? `${words.localName} ${classOf(words)}` : '');
  const dresses = new Set([...fieldWords].map(dressOf).filter(Boolean));
  /** Whether the page marks a text as the question of this box, and not of a field. @param {typeof none} label @param {Element} box */
  const isAsked = (label, box) => {
    const [words] = label.from, names = nearest(box, '[aria-labelledby]')?.getAttribute('aria-labelledby')?.split(/\s+/) || [];
    return words !== undefined && !fieldWords.has(words) && (words.matches('label, legend') || names.includes(words.id) || dresses.has(dressOf(words)));
  };
  const drawnBoxes = new Set();
  const drawnOptions = [...addDrawnGrids(root, questions, foreign, add), ...addRatings(root, questions, foreign, add)];
  const ticks = '[role=checkbox], [role=switch]';
  /** The visible label to click for a switch that is itself invisible. @param {any} box @returns {HTMLElement | undefined} */
  const drawnSwitch = box => (box.matches('[role=switch]') && shown(box) && !seen(box) ? [...(box.labels || [])].find(seen) : undefined);
  /** The part of an option to click if its text contains links. @param {Element} option */
  const besideLinks = option => (deepAll(option, 'a[href]').length ? deepAll(option, '*').find(part => textOf(part) === '' && seen(part)) : undefined);
  for (const box of deepAll(root, '*').filter(part => /-|^(div|ul|ol|fieldset|section|p|span|td)$/.test(part.localName) || part.matches(ticks))) {
    if (
      drawnBoxes.has(box) ||
      drawnOptions.some(option => around(option, box)) ||
      foreign(box) ||
      !(seen(box) || drawnSwitch(box)) ||
      nearest(box, '[data-ql-list], [role=combobox], [aria-haspopup=listbox], [role=listbox], [role=menu], nav, header, footer, summary, button[aria-expanded], [role=button][aria-expanded]') ||
      isAmongTabs(box)
    )
      continue;
    if (belongsToField(box) || (textOf(box) === '' && isTextTool(box))) continue;
    // If several boxes have no common question, each one is looked at alone.
    const itself = box.matches(ticks) && !holdsField(box);
    const parts = (itself ? [box] : partsOf(box)).filter(
        part => (itself || (seen(part) && !deepAll(part, 'a[href]').some(leads))) && !holdsField(part) && !leads(part) && !isLabel(part),
      );
    const marked = parts.filter(part => part.matches('[role=checkbox], [role=radio], [role=switch]') || shapeOf(part) !== '');
    const buttons = parts.filter(
      part => part.matches(clickable) && part.getAttribute('type') !== 'submit',
    );
    // The button that confirms the options may stand behind them.
    while (buttons.length > 2 && [IS_DONE, TURNS, SKIPS].some(words => words.test(textOf(buttons.at(-1))))) buttons.pop();
    if (buttons.every(button => TURNS.test(textOf(button)))) buttons.length = 0;
    // If everything around it is one clickable area, such as a place for files with its list, the parts aren't options.
    const isPart = styleOf(up(box) || box).cursor === 'pointer';
    const drawn = parts.filter(
      part =>
        /-|^(div|span|li|label)$/.test(part.localName) && !part.querySelector('button, [role]:not([role=img], [role=presentation], [role=none])') && !isPart && styleOf(part).cursor === 'pointer',
    );
    const all = marked.length ? marked : buttons.length > 1 ? buttons : drawn, asked = askedApart(box, all);
    for (const options of asked) {
      const texts = options.map(nameOf);
      // A switch has no text of its own; the text before it is its question.
      if (itself && texts[0] === '' && box.matches('[role=switch]')) texts[0] = fieldLabel(box).text;
      const several = options[0] ? options[0].matches('[role=checkbox], [role=switch]') || shapeOf(options[0]) === 'square' : false;
      const enough = several ? options.length > 0 : options.length > 1;
      if (!enough || options.length > 30 || new Set(texts).size < texts.length || options.some(option => drawnOptions.includes(option))) continue;
      if (
        texts.some(
          text => !text || (isPromptText(text) && text.split(' ').length < 4) || text.length > (several ? 600 : 80) || (!several && !marked.length && (acts.test(text) || SENDS_IT.test(text) || UPLOADS.test(text))),
        )
      )
        continue;
      if (areArrows(options, texts) || (!marked.length && areAnswers(options)) || inField(box) || zones.some(zone => around(zone, box) || around(box, zone))) continue;
      // Each consent is a question of its own.
      const inLines = !itself && several && options.some(option => up(option) !== box);
      if (inLines && (options.length < 2 || texts.some(text => agrees.test(text)))) continue;
      const start = /** @type {HTMLElement} */ (options[0]);
      const alone = several && options.length === 1;
      const toggles = options.every(option => [option, ...deepAll(option, 'button')].some(part => part.hasAttribute('aria-pressed')));
      let label = itself && textOf(box) ? {text: texts[0] || '', from: [box]} : asked.length > 1 ? none : groupLabel(box);
      if (!label.text && alone && !textOf(start)) label = ownLabel(start);
      for (let at = /** @type {Element | null} */ (start); at && at !== box && !label.text; at = up(at))
        label = before(at, part => options.includes(/** @type {any} */ (part)));
      if (!label.text && !alone) label = context(box);
      if (!label.text && alone) label = {text: texts[0] || '', from: [start]};
      if (alone && start.matches('[role=switch]')) label = steady(label);
      // A box that contains the options of another question isn't a question itself.
      if (label.from.some(part => drawnOptions.some(option => around(part, option)))) continue;
      // Texts side by side that don't answer anything are tabs, tags or a menu.
      const polar = texts.every(text => POLAR.test(text)),
        answer = toggles || polar;
      if (questions.isTool(box) && !polar) continue;
      // "Questions? Call us, write to us" isn't a question to him
      const links = options.some(option => option.localName === 'a');
      if (!label.text || (!several && !marked.length && !answer && (links || !(/[?*✱:]|^\W*$/.test(label.text) || isAsked(label, box))) && !isRequired([box], label)))
        continue;
      const type = several ? 'checkbox' : typeOfChoices(options);
      drawnBoxes.add(box);
      drawnOptions.push(...options);
      rememberBlank(options);
      const list = options.map((option, i) =>
        drawnChoice(option, texts[i] || '', drawnSwitch(option) || (shapeOf(option) && glyphOf(option)) || besideLinks(option) || option),
      );
      add(start, {
        id: idOf(asked.length > 1 ? start : box),
        kind: several ? 'checkbox' : 'buttons',
        type: start.matches('[role=switch]') && alone ? 'switch' : type,
        label: label.text,
        name: box.getAttribute('id') || '',
        placeholder: '',
        autocomplete: '',
        required: type === 'sends' || isRequired([box, ...options], label),
        maxLength: 0,
        multiple: several || (type === 'buttons' && ((toggles && ((drawsRadios && !polar) || OFFERS_SEVERAL.test(label.text))) || (!marked.length && ASKS_FOR_SEVERAL.test(label.text)) || TAKES_SEVERAL.test(`${label.text} ${between(label.from[0], box)}`))),
        options: list,
      }, options);
    }
  }

  // Some terms are accepted on the page that a link opens: "Read and accept the privacy statement".
  const reads = '(?:read|review|ler|leia|leer|lee|lea|lesen|lies|lire|lisez|lezen|lees|læs|les|läs|leggi|leggere|przeczytaj)';
  const readsFirst = new RegExp(`(?<!\\p{L})${reads}[^\\p{L}].{0,20}(?<!\\p{L})${AGREES.source}`, 'iu');
  for (const link of deepAll(root, `${clickable}, [role=link]`)) {
    const words = textOf(link);
    if (words.length > 200 || !readsFirst.test(words) || !seen(link) || foreign(link) || holdsField(link)) continue;
    if (drawnOptions.some(option => around(option, link)) || link.matches('[type=submit]')) continue;
    add(link, {
      id: idOf(link),
      kind: 'checkbox',
      type: 'terms',
      label: words,
      name: '',
      placeholder: '',
      autocomplete: '',
      required: isRequired([link], {text: words, from: [link]}) || isRequired([], context(link)),
      maxLength: 0,
      multiple: false,
      value: isMarked(link) ? words : '',
      options: [drawnChoice(link, words)],
    });
  }

  /** Whether a list is opened by a field. @param {Element} list */
  const isOpened = list => {
    const opener = '[role=combobox], [aria-haspopup], input, select';
    const beside = up(list) || list; // together with the only field that belongs to it
    if (deepAll(beside, opener).length > 0 && questions.fieldsIn(beside) < 2) return true;
    const names = list.id ? `~="${CSS.escape(list.id)}"` : '';
    if (names && deepAll(root, `[aria-controls${names}], [aria-owns${names}]`).length > 0) return true;
    for (let at = /** @type {Element | null} */ (list); at && at !== root; at = up(at)) if (/absolute|fixed/.test(styleOf(at).position)) return true;
    return false;
  };
  /** Whether tabs are the options of a question: they open no part of the page, and the text above them asks something. @param {Element} tabs */
  const areChoices = tabs => {
    const all = deepAll(tabs, '[role=tab]'), ids = all.map(tab => tab.id).filter(Boolean), over = context(tabs);
    const opens = (/** @type {Element} */ tab) => leads(tab) || named(tab, tab.getAttribute('aria-controls') || (tab.getAttribute('href') || '').replace(/^#/, '')) !== null;
    const isOpened_ = (/** @type {Element} */ panel) => !around(panel, tabs) && (!panel.hasAttribute('aria-labelledby') || ids.includes(panel.getAttribute('aria-labelledby') || ''));
    if (all.some(opens) || deepAll(document, '[role=tabpanel]').some(isOpened_)) return false;
    return over.text !== '' && (over.text === clean(tabs.getAttribute('aria-label')) || /[?*✱]\W*$/.test(over.text) || isAsked(over, tabs));
  };
  // Custom elements may keep their options in another place than the element with the role. A list whose options are
  // always visible isn't anything else.
  for (const group of deepAll(root, '[role=radiogroup], [role=listbox]:not([data-ql-list]), [role=tablist]')) {
    const isList = group.matches('[role=listbox]'), areTabs = group.matches('[role=tablist]');
    if (questions.isTool(group) || (isList && (isOpened(group) || belongsToField(group))) || (areTabs && !areChoices(group))) continue;
    const holder = /** @type {HTMLElement} */ (/** @type {any} */ (group.getRootNode()).host || group);
    const options = deepAll(holder, isList ? '[role=option]' : areTabs ? '[role=tab]' : '[role=radio]').filter(seen);
    const known = options.some(option => option.localName === 'input' || [...drawnBoxes, ...drawnOptions].some(box => around(box, option)));
    const texts = options.map(nameOf);
    if (options.length < 2 || known || foreign(holder) || new Set(texts).size < texts.length) continue;
    drawnBoxes.add(holder);
    const own = areTabs ? none : groupLabel(holder),
      label = own.text ? own : context(holder);
    add(holder, {
      id: idOf(holder),
      kind: 'buttons',
      type: 'buttons',
      label: label.text,
      name: holder.getAttribute('name') || '',
      placeholder: '',
      autocomplete: '',
      required: isRequired([holder, group, ...options], label),
      maxLength: 0,
      multiple: group.getAttribute('aria-multiselectable') === 'true',
      options: options.map((option, i) => drawnChoice(option, texts[i] || '')),
    }, options);
  }
}
