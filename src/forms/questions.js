// How the form that is looked through words its questions.

/** @typedef {{text: string, from: Element[], loose?: boolean}} Words what is written, and the elements where; loose when it is tied to no field */

/** How a field that is blank shows what an answer looks like, instead of naming itself: "e.g. Leeds", "name@example.com". */
const EXAMPLE = /\S@\S|^\W*(e\.? ?g|ex|(por|par|for|per|p\.?) (ex|ej)\p{L}*|z\.? ?b|zum beispiel|np|bijv\p{L}*|bv|t\.? ?ex|f\.? ?eks|es\.)[.:,]* /iu;

/** What a field is, also one that the page draws itself. */
const FIELD = `${FIELDS}, [role=combobox], [aria-haspopup=listbox], [data-ql-list]`;
// Buttons that stay pressed, and boxes that the page draws.
const TOGGLES = '[aria-pressed], [role=checkbox], [role=switch]';

/**
 * Marks the lists that a page draws itself and calls nothing of the kind: what asks for a choice and can be clicked, and
 * buttons that open something and have a question of their own. They stay marked when they show an answer.
 * @param {Element} root
 */
function markLists(root) {
  const leads = 'a[href]:not([href=""], [href^="#"], [href^="javascript:"])';
  const others = `${FIELD}, ${TOGGLES}, label, ${leads}, [type=submit], [role=option], [role=menu], [role=listbox]`;
  const blank = /^\W*(none|nenhum[ao]?|ningun[ao]|keine?|aucune?)\W*$/i;
  for (const part of deepAll(root, '*')) {
    if (wasList(part)) markList(part);
    if (!/-|^(button|div|span|a)$/.test(part.localName)) continue;
    // A list that unfolds where it stands, and shows one of its choices until then, or none.
    const folds = part.matches('[role=listbox][tabindex="0"]') && (part.hasAttribute('aria-expanded') || !deepAll(part, '[role=option]').some(rendered));
    if (folds && rendered(part) && !nearest(up(part), FIELD)) markList(part);
    const text = (part.textContent || '').trim();
    if (text.length > 200 || part.matches(others) || fieldBehind(part) || !rendered(part) || nearest(part, '[role=radio], [role=checkbox]')) continue;
    const named_ = /** @type {any} */ (part).labels?.length > 0 || part.hasAttribute('aria-labelledby');
    const asked = /** @type {any} */ (part).labels?.length > 0; // also where it opens a dialog of choices
    const opens = part.matches(':is(button, [role=button])[aria-haspopup]:not([aria-haspopup=false])') && named_ && (asked || !part.matches('[aria-haspopup=dialog]'));
    const helps = part.matches('button[tabindex="-1"]'); // whoever types is in its field
    const unfolds = [...part.children].some(child => /^[⌄˅▾▿▼⏷]$/u.test(textOf(child))); // and shows an answer already
    const asks = !helps && text.length < 40 && (isPromptText(text) || blank.test(text) || isDateShape(text) || unfolds) && (part.tabIndex >= 0 || styleOf(part).cursor === 'pointer');
    // The words may lie over what takes the click.
    const under = !opens && !asks && !helps && text.length < 40 && isPromptText(text) ? part.parentElement?.querySelector(':scope > [tabindex="0"]') : null;
    if (under && textOf(under) === '' && !under.matches(others) && !deepAll(under, FIELDS).length && rendered(under)) markList(under);
    // It shows the code of a country, before the rest of a phone number.
    const dials = part.matches('button[aria-haspopup]') && /^\W*\+\d{1,4}\W*$/.test(text);
    if (!opens && !asks && !dials) continue;
    // A real list may lie beside it, or a place for files behind it.
    const takesFile = (/** @type {Element} */ field) => field.matches('[type=file]') && !part.matches('[aria-haspopup=listbox], [role=combobox]');
    const real = (/** @type {Element} */ field) => field.localName === 'select' || usable(field) || takesFile(field);
    const outer = up(up(part) || part);
    const boxes = [part, up(part), outer && deepAll(outer, 'label').length < 2 ? outer : null]; // in a row of fields it is another one's
    const beside = boxes.some(box => box && box !== root && deepAll(box, 'select, input').some(real));
    const names = (part.getAttribute('aria-labelledby') || '').split(/\s+/).map(id => textOf(id ? named(part, id) : null));
    if ((beside && !dials) || UPLOADS.test(text) || FILE.test(text) || DOCUMENTS.test([text, ...names].join(' '))) continue;
    if (nearest(up(part), FIELD) || deepAll(part, FIELD).length) continue; // an element and the field in it are one question
    markList(part);
  }
}

/** What forms call the documents that they take. */
const DOCUMENTS = new RegExp(`${RESUME.source}|letter|lettre|anschreiben|mot[iy][vw]a[ct]|(personligt|s[öø]knads|s[öø]knings|f[öø]lge)\\s?brev|carta|portf|transcript|photo|foto`, 'i');

/**
 * One of several choices that the page draws itself.
 * @param {HTMLElement} option
 * @param {string} label
 * @param {HTMLElement} click what is clicked to choose it
 */
function drawnChoice(option, label, click = option) {
  return {id: idOf(option), click: idOf(click), label, value: label, checked: isMarked(option)};
}

/** @typedef {{required: string, optional: string, conditional: string, agrees: string, referees: string, others: string, lacking: string}} Marks patterns of the words by which forms mark questions */

/** What finds the questions of the fields below an element. @param {Element} root @param {Marks} marked */
function questionsBelow(root, marked) {
  // What upload boxes and empty fields say of themselves is no question, nor is how many answers one may give.
  const hint =
    /^((attach|upload|browse|choose|select|anexar|anexe|enviar|escolher|selecionar|carregar|procurar|adjuntar|subir|examinar|seleccionar|joindre|parcourir|hochladen|durchsuchen)( (a |an |um |un )?(file|resume|cv|arquivo|ficheiro|archivo|fichier|datei))?|hidden file upload|enter manually|dropbox|google drive|((combo(box)?|list[ae]?|listbox|options?|op[cç](ões|iones)|select(box)?|drop[- ]?down|menu|box|of|de|activate)(?!\p{L})[ -]*)+|search|suche[n]?|buscar|pesquisar|rechercher|type here|start typing|digite( aqui)?|escriba|selecione|seleccione|activate|choose a file( or drop it here)?|escolha um (arquivo|ficheiro)( ou (solte|arraste)(-o)? aqui)?|(drag and )?drop (it|a file|files|your file) here|please (input|enter|fill in|type))\W*$/iu;
  // And how one comes to its choices.
  const handles =
    /^\W*(((type|click|press|start typing)( here)? to (search|filter|select|open|choose))|((open|show|toggle|expand|abrir|mostrar|exibir|desplegar|[öo]ffnen|ouvrir|afficher)( the| os| as| los| las| o| la| les?)? (drop|popup|popover|menu|men[uú]|list|lista?e?|options?|op[cç][oõ]es|opciones|optionen|suggestions?|sugest[oõ]es|sugerencias|choices|drop-?down( menu)?))|(menu|drop-?down|list) toggle)\W*$/i;
  const howMany = new RegExp(
    `^\\W*((please|bitte|veuillez|por favor|si prega di) )?(${[
      '(select|choose|check|tick|mark) (one|any|all)( that apply| options?| answers?| of the following)?',
      '(selecione|escolha|marque|seleccione|elija|selecciona|elige|marca) (uma?|todas?|todos?|una?|as|los|las)( (as |las |los |os )?(que se apli(cam|quen)|op[cç](ão|ões|ión|iones)|alternativas?|respostas?|respuestas?|correspondentes))*',
      '(w[äa]hlen?|kreuzen?|markieren?)( sie)?([ ,]+(alles?|eine[ns]?|mehrere|oder|zutreffende[ns]?|passende[ns]?|antwort(en)?|option(en)?|was|(auf (dich|sie) )?zutrifft|passt|an|aus))+',
      '(mehrfach(auswahl|nennung(en)?|antworten)|mehrere (antworten|angaben))( (ist|sind))? m[öo]glich',
      '(s[ée]lectionne[rz]|choisi(r|ssez)|coche[rz])( (tout(es)?|tous|ce qui|s.applique(nt)?|une?|ou|plusieurs|les?|la|r[ée]ponses?|options?|cases?|qui|correspondante?s?))+',
      'plusieurs (r[ée]ponses|choix) (sont )?possibles',
      '(kies|selecteer|vink|kruis)( (alles|alle|wat|van toepassing( is| zijn)?|[ée][ée]n|of|meer|meerdere|antwoord(en)?|opties?|die|aan))+',
      'meer(dere)? antwoorden (zijn )?mogelijk',
      '(seleziona(re)?|scegli(ere)?|spunta(re)?)( (tutt[eio]|le|una|o|pi[ùu]|opzion[ie]|rispost[ae]|che|si applicano|pertinenti))+',
    ].join('|')})\\W*$`,
    'iu',
  );
  // Nor what kind of answer a page takes: "Please enter a valid phone number."
  const wantsValid =
    /^\W*((please|bitte|veuillez|por favor|si prega di)\W+)?((enter|provide|type|fill in|use|insert) an? valid|(geben|tragen) sie (bitte )?ein\w* (korrekte|g[üu]ltige)|(saisi\w*|entrez|indiquez) une? .{0,40}\bvalide|(introdu\w+|ingres\w+|escrib\w+|insir\w+|digit\w+|inform\w+|indi\w+|inseri\w+) (um|una?) .{0,40}\bv[áa]lid[oa])(?!\p{L})/iu;
  // Nor is what only tells what a star means: "Fields marked with * must be completed", "* Required fields".
  const fieldsMeant = `(fields?|questions?|items?|campos|perguntas|preguntas|felder|fragen|angaben|champs|velden|campi|pola|${marked.required})`;
  const marksThem =
    '(marked|indicate[sd]?|denote[sd]?|means?|shown|gekennzeichnet\\w*|markiert\\w*|kennzeichnet|marcad[oa]s?|indicad[oa]s?|indicam?|marqu[ée]\\w*|indiqu\\w*|gemarkeerd\\w*|contrassegnat\\w*|oznacz\\w*|=)';
  const tellsOfStar = new RegExp(
    `^(?=.{0,200}$)(?=.*${fieldsMeant})[^?]*(${marksThem}( (with|by|an?|the|red|asteris\\w+|com|con|um|un[ea]?|mit|einem|stern\\w*|par|met|een|da|gwiazdk\\w+))* ?\\(?[*✱]|[*✱]\\W*${marksThem}(?!\\p{L}))|^\\W*[*✱]\\W*${fieldsMeant}( ${fieldsMeant})\\W*$`,
    'iu',
  );
  const whoever = String.raw`first|second|third|1st|2nd|3rd|two|professional|personal|work|your|character|current|last|previous|direct|primeir[ao]|segund[ao]|seu|sua|primera?|tu|su|ihre?|erster?|zweiter?|n[äæa](r|ch)(me)?ste[rn]?|votre|vos|premi[èe]re?|deuxi[èe]me|prim[ao]|second[ao]|uw|je|eerste|tweede|f[öø]rst[ae]|andr[ae]|anden|din[ae]?|pierwsza|druga`;
  const toCall = String.raw`(your|current|previous|last|direct|former) manager|who (has )?(referred|recommended|told)|quem (te |o )?(indicou|recomendou)|quien te (recomend[oó]|refiri[oó])|(person|people|someone|somebody|who(m)?) ((we )?(can|may|should) (we )?|to )?(contact|call|notify|ring|phone|ask|speak (to|with)|talk to)|.{0,25}\b(in case of|in an) emergency|.{0,25}caso (de|di) emerg[eê]n[cz]i?a|.{0,25}en cas d.urgence|.{0,25}(im|i) (notfall|n[øö]dfall)|.{0,25}bij nood|contact d.urgence`;
  const others = new RegExp(
    String.raw`^[\W\d]*((${whoever}) )*(${marked.referees}|${marked.others}|(${toCall})\b)(?!\W*(number|no\b|n[º°.]|code|id\b|\d{2}))`,
    'i',
  );
  /** @type {Words} */
  const none = {text: '', from: []};

  // Nor is the country whose code stands before a number: "Germany (+49) ⌄".
  const dials = /^(?!.*(phone|fone|t[ée]l|mobil|cell|handy|n[uú]m|numm|nr\b))\P{L}*[\p{L} .'-]{0,40}\(?\+\d{1,4}\)?\P{L}*$/iu;
  const says = (/** @type {string} */ text) =>
    /[\p{L}\p{N}]/u.test(text) && !tellsOfStar.test(text) && !BEGINS_ADDRESS.test(text) && !CURRENCY.test(text) && !dials.test(text) && !hint.test(text) && !handles.test(text) && !howMany.test(text) && !wantsValid.test(text) && !(text.split(' ').length < 3 && isPromptText(text));
  /** Whether words name a document. @param {string} text */
  const names = text => DOCUMENTS.test(text);
  /** Whether words only invite to put a file there. @param {string} text */
  const invites = text => !names(text) && (!says(text) || UPLOADS.test(text));
  const classOf = (/** @type {Element} */ element) => element.getAttribute('class') || '';
  /** What is tied to a field, or to the element of the page's own in which it is the only one. @returns {HTMLElement[]} */
  const labelsOf = (/** @type {any} */ element) => {
    const {host} = element.getRootNode();
    const tied = /** @type {HTMLElement[]} */ ([...(element.labels || [])]);
    // A question may be tied to the first of its choices, which has words of its own in or right behind it, as the others do.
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

  /** What a person reads in each element. @type {Map<Element, string>} */
  const texts = new Map();
  const read = (/** @type {Element} */ element) => {
    const text = texts.get(element) ?? readIn(element);
    texts.set(element, text);
    return text;
  };

  /** How many fields stand in each element. What only carries the value of a drawn one is none. @type {Map<Element, number>} */
  const held = new Map();
  const drawnField = `[role=radio], [role=checkbox], [role=switch], [role=slider], ${EDITORS}`;
  for (const field of deepAll(root, `${FIELD}, ${drawnField}`)) {
    const writes = field.matches('textarea, input:not([type=file], [type=radio], [type=checkbox])');
    const inner = nearest(up(field), `${FIELD}, ${drawnField}`);
    const replaced = field.localName === 'select' && !rendered(field) && deepAll(up(field) || field, FIELD).some(rendered);
    const tool = nearest(field, '[role=toolbar]') !== null || field.matches('input[role=button]'); // of a text with a format, of a list
    const presses = field.matches('[type=submit], [type=button], [type=image], [type=reset]');
    if (tool || presses || field.getAttribute('aria-hidden') === 'true' || (writes && !rendered(field)) || replaced || (inner && around(root, inner)))
      continue;
    for (let at = /** @type {Element | null} */ (field); at; at = up(at)) held.set(at, (held.get(at) || 0) + 1);
  }
  const fieldsIn = (/** @type {Element} */ element) => held.get(element) || 0;
  const holdsField = (/** @type {Element} */ element) => held.has(element);

  // The buttons right beside a text that is written with a format are its tools, whatever stands on them.
  const tools = deepAll(root, '[role=toolbar], [class*="toolbar" i]').flatMap(bar => {
    let part = /** @type {Element} */ (bar);
    for (let outer = up(part); outer && outer !== root && !holdsField(outer); outer = up(outer)) part = outer;
    const beside = [part.previousElementSibling, part.nextElementSibling].some(
      next => next && [next, ...deepAll(next, '*')].some(text => text.matches(`${EDITORS}, textarea`) && read(text) === read(next)),
    );
    return beside && !holdsField(part) && read(part) === read(bar) ? [part] : [];
  });
  /** Whether it is a tool of a text. @param {Element} element */
  const isTool = element => tools.some(part => around(part, element));

  /** The elements that name another one. What stands in a field is its answer. @param {Element} element */
  const namesOf = element =>
    (element.getAttribute('aria-labelledby') || '')
      .split(/\s+/)
      .map(id => (id ? named(element, id) : null))
      .filter(found => found !== null)
      .filter(found => found !== element && !(element.matches(FIELD) && around(element, found)));
  /** The fields that an element names: "Home address" is said of all of its parts. @type {Map<Element, Element[]>} */
  const fieldsOf = new Map();
  for (const field of deepAll(root, '[aria-labelledby]').filter(part => part.matches(FIELD)))
    for (const name of namesOf(field)) fieldsOf.set(name, [...(fieldsOf.get(name) || []), field]);
  /**
   * The names that an element shares with others, when it has one of its own, too. What a choice shares with the others
   * there is their question.
   * @param {any} element
   */
  const sharedNames = element => {
    const others_ = (/** @type {Element} */ name) => (fieldsOf.get(name) || []).filter(field => field !== element);
    const isOthers = (/** @type {any} */ field) => !element.matches('[type=radio]') || field.name === element.name;
    const all = namesOf(element), shared = all.filter(name => others_(name).some(isOthers));
    return element.matches('[type=radio]') || all.some(name => !shared.includes(name) && says(read(name))) ? shared : [];
  };

  const inRow = /^(.*\p{L}.*?)[\s,;:–-]*\b(row|line|linha|fila|l[ií]nea|ligne|zeile|rij) (\d+)$/iu;
  /** By the end of their names the fields of each row of a table, as in "Company, row 1" and "Job title, row 1". @type {Map<string, Set<string>>} */
  const rows = new Map();
  for (const field of deepAll(root, '[aria-label]')) {
    const [, name = '', , row = ''] = inRow.exec(clean(field.getAttribute('aria-label'))) || [];
    if (name) rows.set(row, new Set([...(rows.get(row) || []), name]));
  }
  /** What an element is called, wherever it stands in such a table. @param {Element} element */
  const spoken = element => {
    const shown_ = element.localName === 'button' ? textOf(element).replace(/\W+$/, '') : '', said = clean(element.getAttribute('aria-label'));
    const text = shown_ && said.endsWith(`: ${shown_}`) ? said.slice(0, -shown_.length - 2) : said; // it tells its answer, too
    const [, name = '', , row = ''] = inRow.exec(text) || [];
    return (rows.get(row)?.size || 0) > 1 ? name : text;
  };

  /** What the element says of itself. @returns {Words} */
  const ownLabel = (/** @type {Element} */ element) => {
    const shared = sharedNames(element);
    const told = namesOf(element).filter(name => !shared.includes(name));
    const reads = (/** @type {Element[]} */ parts) => parts.some(part => says(read(part)));
    // What only screen readers are told may be the answer; a label that a person reads is the question.
    const by = !reads(told) && reads(labelsOf(element)) ? [] : told;
    const from = [by.filter(part => says(read(part))), by].find(parts => parts.length) || by;
    const text = clean(from.map(wordsIn).join(' ')); // for others it may tell how many are chosen
    if (text) return {text, from};
    // "Full name" stands over two fields, and "First name" below this one.
    const labels = labelsOf(element);
    const nearest_ = labels.find(label => fieldsIn(up(label) || label) === 1 && !COMPLAINT.test(classOf(label)));
    const isOverSeveral = labels[0] && !around(labels[0], element) && fieldsIn(up(labels[0]) || labels[0]) > 1;
    for (const label of isOverSeveral && nearest_ ? [nearest_] : labels) {
      const inner = around(label, element)
        ? deepAll(label, '[class*="label" i]').find(part => !around(part, element) && textOf(part))
        : undefined;
      // What the page draws for a list shows its answer, and beside a slider stands where it is.
      const drawn = element.localName === 'select' ? 'output, [class*="select" i], [class*="chosen" i], [class*="dropdown" i]' : 'output';
      const words = clean(rawText(inner || label, drawn, true)) || clean(rawText(inner || label, drawn)) || textOf(label);
      if (words) return {text: words, from: [label]};
    }
    // What lies unseen in a drawn box is named as that.
    const around_ = element.matches('[type=checkbox], [type=radio]') && !element.getAttribute('aria-label') ? nearest(up(element), '[role=checkbox], [role=radio], [role=switch]') : null;
    if (around_) return ownLabel(around_).text ? ownLabel(around_) : {text: read(around_), from: [around_]};
    return {text: spoken(element), from: [element]};
  };

  /** What an element says for all that stands in it. @returns {Words} */
  const groupLabel = (/** @type {Element} */ element) => {
    if (element.localName === 'fieldset') {
      for (let child = element.firstElementChild; child; child = child.nextElementSibling)
        if (child.localName === 'legend') return {text: read(child), from: [child]};
      // A label that belongs to no field is one, too.
      const start = /** @type {any} */ (element.firstElementChild);
      if (start?.localName === 'label' && !start.control && says(read(start))) return {text: read(start), from: [start]};
    }
    if (element.matches('[role=group],[role=radiogroup]')) {
      const own = ownLabel(element);
      if (own.from[0] !== element) return own; // what stands in it is no part of the label
      const drawn = before(element); // the same words, with their star
      return own.text && drawn.text.startsWith(own.text) ? drawn : {text: own.text, from: []};
    }
    const inner = element.shadowRoot?.querySelector('fieldset[aria-labelledby],[role=radiogroup],[role=group]');
    const words = inner ? ownLabel(inner) : none;
    // An element of the page's own is handed its question for a slot.
    const given = words.text ? undefined : [...element.children].find(child => /label|legend/i.test(child.slot));
    return given ? {text: read(given), from: [given]} : words;
  };

  /** Of a row of words over a row of fields the part that stands over this one. @param {Element} row @param {Element} field */
  const column = (row, field) => {
    const {left, right} = field.getBoundingClientRect();
    const parts = [...row.children];
    const over = parts.filter(part => {
      const box = part.getBoundingClientRect();
      return box.left < right && box.right > left;
    });
    return over.length === 1 && over[0] && parts.every(part => read(part) !== '') ? over[0] : row;
  };
  /** Whether words are drawn over an element or left of it, though they follow it in the page. @param {Element} words @param {Element} element */
  const liesOver = (words, element) => {
    const own = words.getBoundingClientRect(),
      box = element.getBoundingClientRect();
    const above = own.top < box.top + box.height / 2 && own.bottom > box.top - 40 && own.left < box.right && own.right > box.left;
    const left = own.right <= box.left + 2 && own.top < box.bottom && own.bottom > box.top;
    return own.height > 0 && box.height > 0 && (above || left);
  };

  /** Whether words are said in a lower voice than those over them. @param {Element} words @param {Element} over */
  const explains = (words, over) => {
    /** @type {(part: Element) => Element} */
    const inmost = part => {
      const inner = part.childElementCount === 1 ? part.firstElementChild : null;
      return inner && read(inner) === read(part) ? inmost(inner) : part;
    };
    const own = styleOf(inmost(words)),
      other = styleOf(inmost(over));
    return (
      /hint|help|desc|note|sub-?(title|text)/i.test(classOf(words)) ||
      parseFloat(own.fontSize) < parseFloat(other.fontSize) ||
      Number(own.fontWeight) < Number(other.fontWeight)
    );
  };

  /** The words before an element that stand in none of their own, up to the field before it. @param {Element} element @returns {Words} */
  const looseBefore = element => {
    let text = '',
      own = false;
    for (let node = element.previousSibling; node; node = node.previousSibling) {
      const part = /** @type {Element} */ (node);
      if (node.nodeType === 3) {
        own ||= clean(node.nodeValue) !== '';
        text = node.nodeValue + text;
      } else if (node.nodeType === 1 && part.localName === 'br') {
        if (CURRENCY.test(clean(text))) text = ''; // "Desired pay<br>$ <input>"
        else if (clean(text)) break;
      } else if (node.nodeType === 1) {
        // What stands between two choices is the first one's.
        if (holdsField(part) && element.matches('[type=radio], [type=checkbox]')) return none;
        if (holdsField(part) || !styleOf(part).display.startsWith('inline')) break;
        text = `${read(part)} ${text}`;
      }
    }
    const words = clean(text);
    return own && /\p{L}{2}|(\p{L}\.){2}/u.test(words) && says(words) ? {text: words, from: []} : none;
  };

  /**
   * The frame that a page draws around the field of a list: what stands in one line with the field there is its answer.
   * @param {Element} field
   */
  const frameOf = field => {
    if (!field.matches('input') || !isListField(field)) return null;
    for (let at = up(field), level = 0; at && level < 5 && fieldsIn(at) === 1; at = up(at), ++level) {
      const {borderBottomWidth, borderBottomStyle, boxShadow} = styleOf(at);
      if ((parseFloat(borderBottomWidth) > 0 && borderBottomStyle !== 'none') || boxShadow !== 'none') return at;
    }
    return null;
  };

  /** The label that a page has tied to the first of several choices, and that asks for them all. @param {any} element @returns {Words} */
  const tiedQuestion = element => {
    const label = /** @type {HTMLElement | undefined} */ (element.labels?.[0]);
    return label && !labelsOf(element).includes(label) && precedes(label, element) && says(read(label)) ? {text: read(label), from: [label]} : none;
  };

  /** The nearest words before or over an element, up to the field before it. @returns {Words} */
  const before = (/** @type {Element} */ element, /** @type {(part: Element) => boolean} */ skip = () => false, field = element) => {
    // Before the field of a list stands what was chosen in it.
    const frame = frameOf(field), line = field.getBoundingClientRect();
    const takesBack = (/** @type {Element} */ part) =>
      deepAll(part, 'button, [role=button]').some(button => CHANGES.test(wordsOn(button)) || CLOSES.test(wordsOn(button)));
    const isInFrame = (/** @type {Element} */ part) => {
      const {top, bottom} = part.getBoundingClientRect();
      const inLine = top < line.bottom && bottom > line.top; // where several were chosen, they may stand over it
      return frame !== null && around(frame, part) && part.localName !== 'label' && (inLine || takesBack(part));
    };
    // A button before a list opens it, and one before a box does something of its own.
    const box = '[type=checkbox], [type=radio]';
    const follows = element.matches(`input[role=combobox], input[aria-autocomplete], ${box}`) || (fieldsIn(element) === 1 && element.querySelector(box) !== null);
    const list = nearest(up(field), '[role=combobox]'); // what stands in it was chosen there
    const isChoice = (/** @type {Element} */ part) => isInFrame(part) || (list !== null && around(list, part)) || (follows && part.matches('button, [role=button]'));
    // And before a box the words of another one.
    const isOthers = (/** @type {any} */ part) => part.control?.matches('[type=radio], [type=checkbox]') && !around(element, part.control);
    // In a group that has a question, what stands over its fields explains that one.
    const group = nearest(up(element), 'fieldset[aria-describedby], [role=group][aria-describedby], [role=radiogroup][aria-describedby]');
    const described = group && groupLabel(group).text ? (group.getAttribute('aria-describedby') || '').split(/\s+/) : [];
    const fits = (/** @type {Element} */ part) =>
      says(read(part)) && !skip(part) && !isTool(part) && !isChoice(part) && !isOthers(part) && !described.includes(part.id);
    // One field, or the choices of one question.
    const parent = up(element) || element;
    const choice = /** @type {HTMLInputElement | null} */ (element.matches(box) ? element : element.querySelector(box));
    const alone = element.localName === 'table' || [...laidOut.values()].some(({box: table}) => table === element) || fieldsIn(parent) < 2 || (choice?.name && fieldsIn(parent) === parent.querySelectorAll(`[name="${CSS.escape(choice.name)}"]`).length);
    const asks = (/** @type {Element} */ part) => up(element) !== root || /[?*✱]\W*$/.test(read(part)); // else it is the form's title
    const loose = looseBefore(element);
    let apart = false; // by the end of a line
    for (let part = element.previousElementSibling; part && !holdsField(part); part = part.previousElementSibling) {
      apart ||= part.localName === 'br';
      if (fits(part)) {
        // "<b>Referee 1</b><br>Name <input>", "When could you start? <small>(dd/mm/yyyy)</small><br><input>"
        const at = loose.text.indexOf(read(part));
        if (loose.text && (at < 0 ? apart : /\p{L}{2}/u.test(loose.text.slice(0, at)))) return loose;
        // In a box of its own a question may stand over what explains it, and so may one with a star anywhere.
        const over = part.previousElementSibling;
        const asked = over && (alone ? asks(over) : /[*✱]\W*$/.test(read(over)));
        if (asked && fits(over) && !holdsField(over) && explains(part, over)) continue;
        const words = fieldsIn(element) > 1 && part.childElementCount === fieldsIn(element) ? column(part, field) : part;
        return {text: read(words), from: [words]};
      }
    }
    if (loose.text) return loose;
    if (field.matches('[type=radio], [type=checkbox], [role=radio], [role=checkbox]')) return none; // its own words follow it
    for (let part = element.nextElementSibling; part && !holdsField(part); part = part.nextElementSibling)
      if (fits(part) && liesOver(part, element)) return {text: read(part), from: [part]};
    return none;
  };

  /**
   * The question that the form asks around an element; when it is to be its own alone, only as far as no other field is
   * meant too.
   * @returns {Words}
   */
  const above = (/** @type {Element} */ element, /** @type {boolean} */ alone) => {
    for (let at = /** @type {Element | null} */ (element); at && at !== root; at = up(at)) {
      if (alone && fieldsIn(at) > 1) break;
      let words = groupLabel(at);
      if (alone && !words.text && fieldsIn(up(at) || at) > 1) break; // what stands before it is over others too
      if (at.localName === 'form') return words; // what stands before the form asks nothing
      if (!words.text) words = before(at, undefined, element);
      if (words.text) return words;
    }
    return none;
  };
  /** The line of words with which a box begins, over the fields that follow it there. @param {Element} box */
  const openingLine = box => {
    let text = '';
    for (const node of box.childNodes) {
      const part = /** @type {Element} */ (node);
      if (node.nodeType === 3) text += node.nodeValue;
      else if (part.localName === 'br' && clean(text)) return clean(text);
      else if (node.nodeType === 1 && (holdsField(part) || !styleOf(part).display.startsWith('inline'))) return '';
      else if (node.nodeType === 1) text += ` ${read(part)} `;
    }
    return '';
  };
  /**
   * What stands over a field and others together: "Passport", over "Number" and "Valid until"; and the box that holds them.
   * @param {Element} element
   * @returns {Words & {box?: Element}}
   */
  const wordsOver = element => {
    const shared = sharedNames(element);
    if (shared.length) return {text: clean(shared.map(read).join(' ')), from: shared};
    for (let at = up(element); at && at !== root && at.localName !== 'form'; at = up(at)) {
      if (fieldsIn(at) < 2) continue;
      const words = groupLabel(at);
      if (words.text) return {...words, box: at};
      const line = fieldsIn(at) < 5 ? openingLine(at) : '';
      if (line) return {text: line, from: [], box: at};
      const label = /** @type {any} */ (before(at).from[0]);
      // One that is tied to the first of them leaves that a label of its own.
      const isOver = label?.localName === 'label' && (!label.control || (around(at, label.control) && label.control.labels.length > 1));
      if (label?.localName === 'th' || isOver) return {text: read(label), from: [label], box: at};
    }
    return none;
  };
  /** What stands in the same line before the few fields of which an element is one: "Dates (mm/yyyy)", before "From" and "To". @param {Element} element */
  const beforeRow = element => {
    let box = up(element);
    while (box && box !== root && fieldsIn(box) < 2) box = up(box);
    const words = box && box !== root && fieldsIn(box) < 4 ? before(box) : none;
    const line = element.getBoundingClientRect();
    const isBeside = (/** @type {Element} */ part) => {
      const {top, bottom} = part.getBoundingClientRect();
      return top < line.bottom && bottom > line.top;
    };
    return words.from.every(isBeside) ? words.text : '';
  };
  /**
   * The words that tell in a line of several fields how its dates are written, behind the last of them, and whether they ask
   * this field for one: that they do where they stand right behind it, or are tied to it.
   * @param {Element} element
   */
  const shapeOfLine = element => {
    let box = up(element);
    while (box && box !== root && !DATE_SHAPE.test(read(box))) box = up(box);
    if (!box || fieldsIn(box) < 2 || fieldsIn(box) > 8) return null;
    const last = deepAll(box, FIELD).filter(holdsField).at(-1);
    if (!last) return null;
    const line = last.getBoundingClientRect(); // the others may stand in the one before it, where the window is narrow
    const isBehind = (/** @type {Element} */ part) => {
      const {top, bottom} = part.getBoundingClientRect();
      return precedes(last, part) && top < line.bottom && bottom > line.top;
    };
    const words = deepAll(box, 'span, small, em, i, p, div').find(part => !holdsField(part) && DATE_SHAPE.test(read(part)) && isBehind(part));
    if (!words) return null;
    const tied = words.id !== '' && (element.getAttribute('aria-describedby') || '').split(/\s+/).includes(words.id);
    return {text: read(words), own: tied || last === element};
  };
  const over = (/** @type {Element} */ element) => withoutMarks(wordsOver(element).text || beforeRow(element));
  /** @type {Map<Element, Words>} */
  const known = new Map();
  /** @returns {Words} */
  const context = (/** @type {Element} */ element) => {
    const words = known.get(element) || above(element, false);
    known.set(element, words);
    return words;
  };

  /**
   * Boxes to tick in rows and columns that no table makes: the box around them all, with what it says over them, and the words
   * before each one's row and over its column.
   * @type {Map<Element, {box: Element, title: Words, words: Words}>}
   */
  const laidOut = new Map();
  const bare = deepAll(root, '[type=checkbox], [type=radio]').filter(
    field => !nearest(field, 'td, th') && !field.matches('[type=checkbox][aria-label], [aria-labelledby]') && rendered(field) && labelsOf(field).every(label => textOf(label) === ''),
  );
  const placeOf = (/** @type {Element} */ part) => {
    const {left, right, top, bottom} = part.getBoundingClientRect();
    return {part, left, right, top, bottom, x: (left + right) / 2, y: (top + bottom) / 2};
  };
  const layOut = (/** @type {Element} */ box, /** @type {Element[]} */ fields) => {
    const cells = fields.map(placeOf);
    const lines = (/** @type {'x' | 'y'} */ way) => {
      const all = cells.map(cell => cell[way]).sort((a, b) => a - b);
      return all.filter((at, i) => !i || at - Number(all[i - 1]) > 6);
    };
    const rows = lines('y'), columns = lines('x');
    if (rows.length < 2 || columns.length < 2 || cells.length !== rows.length * columns.length) return false;
    const top = Math.min(...cells.map(cell => cell.top)), left = Math.min(...cells.map(cell => cell.left));
    const words = deepAll(box, '*').filter(part => rendered(part) && [...part.childNodes].some(node => node.nodeType === 3 && clean(node.nodeValue) !== '')).map(placeOf);
    const named_ = cells.map(cell => ({
      over: words.filter(one => one.bottom <= top + 2 && one.left < cell.x && one.right > cell.x).at(-1)?.part,
      side: words.filter(one => one.right <= left + 2 && one.top < cell.y && one.bottom > cell.y).at(-1)?.part,
    }));
    const apart = (/** @type {(Element | undefined)[]} */ parts) => new Set(parts.map(part => part && read(part))).size;
    if (named_.some(({over, side}) => !over || !side) || apart(named_.map(one => one.over)) < columns.length || apart(named_.map(one => one.side)) < rows.length)
      return false;
    const first_ = Math.min(...named_.map(({over}) => /** @type {Element} */ (over).getBoundingClientRect().top));
    const titles = words.filter(one => one.bottom <= first_ + 2 && says(read(one.part))).map(one => one.part);
    while (titles.length > 1 && explains(/** @type {Element} */ (titles.at(-1)), /** @type {Element} */ (titles.at(-2)))) titles.pop();
    const asked = titles.at(-1), title = asked ? {text: read(asked), from: [asked]} : none;
    named_.forEach(({over, side}, i) => {
      if (over && side && cells[i]) laidOut.set(cells[i].part, {box, title, words: {text: `${read(side)}: ${read(over)}`, from: [side, over]}});
    });
    return true;
  };
  for (const field of bare.length < 4 ? [] : bare)
    for (let box = up(field); box && box !== root && !laidOut.has(field); box = up(box)) {
      const inside = bare.filter(one => around(/** @type {Element} */ (box), one));
      if (inside.length !== fieldsIn(box) || (inside.length > 3 && layOut(box, inside))) break;
    }
  /** The table in which a field stands, whatever makes it one. @param {Element} field */
  const tableOf = field => laidOut.get(field)?.box || nearest(field, 'table');

  /**
   * In a table with words over its columns and before its rows a field is named by both; whose it is comes first.
   * @param {Element} element
   * @returns {Words | null}
   */
  const gridWords = element => {
    const laid = laidOut.get(element);
    if (laid) return laid.words;
    const cell = /** @type {HTMLTableCellElement | null} */ (nearest(element, 'td, th'));
    const table = /** @type {HTMLTableElement | null} */ (cell && nearest(cell, 'table'));
    const row = /** @type {HTMLTableRowElement | null} */ (cell && up(cell));
    if (!cell || !row || !table) return null;
    const over = [...table.rows].slice(0, row.rowIndex).findLast(one => !holdsField(one) && !deepAll(one, TOGGLES).length); // a title may stand over all columns
    if (!over || over.cells.length !== row.cells.length) return null;
    // A row with a single field is the line of a form, unless the table names its columns: "Machine", "Years".
    const isHeaded = [...over.cells].every(head => head.localName === 'th' && says(read(head)));
    if (!isHeaded && [...row.cells].filter(part => holdsField(part) || deepAll(part, TOGGLES).length > 0).length < 2) return null;
    const top = over.cells[cell.cellIndex],
      side = row.cells[0];
    if (!top || !side || !says(read(top))) return null;
    if (holdsField(side) || !/\p{L}/u.test(read(side))) return {text: read(top), from: [top]};
    const [first_, second] = others.test(read(top)) ? [top, side] : [side, top];
    return {text: `${read(first_)}: ${read(second)}`, from: [first_, second]};
  };

  /** What all cells of a table ask together. @param {Element} table @returns {Words} */
  const tableLabel = table => {
    const {caption} = /** @type {HTMLTableElement} */ (table);
    const title = [...laidOut.values()].find(({box}) => box === table)?.title || none;
    return [ownLabel(table), caption ? {text: read(caption), from: [caption]} : title, context(table)].find(words => says(words.text)) || none;
  };

  /** The lines that a person reads in a box; a button is one of its own. @param {Element} box @returns {Element[]} */
  const linesIn = box => {
    const parts = deepAll(box, '*').filter(part => up(part) === box && read(part) !== '');
    const button = 'button, [role=button]';
    const apart = parts.some(part => part.matches(button) || part.querySelector(button) !== null);
    const flows = (/** @type {Element} */ part) => styleOf(part).display.startsWith('inline');
    const loose = [...box.childNodes].some(node => node.nodeType === 3 && clean(node.nodeValue) !== '');
    const whole = !parts.length || box.matches(button) || (!apart && (loose || parts.every(flows)));
    return whole ? (read(box) ? [box] : []) : parts.flatMap(linesIn);
  };
  /**
   * What a place for files wants is told by the words in its box or before it, wherever the field itself lies: those that
   * name a document, or else the first that do more than invite to put one there.
   * @returns {Words}
   */
  const fileLabel = (/** @type {Element} */ input) => {
    const own = ownLabel(input);
    let box = /** @type {Element} */ (input);
    const isAlone = (/** @type {Element} */ outer) =>
      fieldsIn(outer) < 2 || deepAll(outer, FIELD).every(field => field === input || (/** @type {any} */ (field).readOnly && !isListField(field)));
    const explains_ = (/** @type {string} */ text) => /\?|[.!]\s/.test(text); // "No CV? You can send the form without one."
    /** "Go on without a CV" names none, "CV without a photo" does. @param {string} text */
    const lacksIt = text => {
      const [before_ = '', ...after_] = text.split(/(?<!\p{L})(?:without|ohne|sans|sem|sin|senza|zonder|uden|utan|uten|bez)(?!\p{L})/iu);
      return !names(before_) && after_.some(names);
    };
    // Further out may stand what the form has got already, without a field.
    const isNamed = (/** @type {Element} */ inner) =>
      linesIn(inner).map(read).some(text => names(text) && !UPLOADS.test(text) && !explains_(text) && !/\.\w{2,4}$/.test(text)); // "cv.pdf" is there already
    for (let outer = up(box); outer && isAlone(outer) && box !== root && !isNamed(box); outer = up(box)) box = outer;
    const near = box === root ? none : before(box);
    const drawn = standIn(input);
    const parts = drawn && !around(box, drawn) && !around(drawn, box) ? [box, drawn] : [box];
    const lines = [...parts.flatMap(linesIn).map(line => ({text: read(line), from: [line]})), near];
    const all = (own.from[0] === input ? [...lines, own] : [own, ...lines]).filter(words => !lacksIt(words.text));
    const fits = all.filter(words => !invites(words.text));
    const plain = fits.filter(words => !UPLOADS.test(words.text));
    const named_ = [...plain, ...fits].filter(words => names(words.text));
    // "CV, letter, certificates. At most 6 files of 16 MB."
    const first_ = named_.map(({text, from}) => ({text: text.split(/(?<=[.!?])\s/)[0] || '', from})).find(({text}) => names(text) && !text.includes('?'));
    return named_.find(words => !explains_(words.text)) || first_ || named_[0] || fits[0] || all.find(words => words.text) || none;
  };

  /**
   * The question that a person reads, where the name for screen readers tells how it is used or what it is: "State activate".
   * @param {Element} element
   * @param {Words} name
   * @returns {Words}
   */
  const readBeside = (element, name) => {
    const drawn = above(element, true),
      label = /** @type {any} */ (drawn.from[0]);
    if (label?.localName === 'label' && (!label.control || around(element, label.control))) return drawn; // a label that was tied to it badly
    const asked = drawn.text.replace(/[^\p{L}\p{N}]+$/u, '');
    const rest = asked && name.text.startsWith(asked) ? name.text.slice(asked.length) : '';
    return /^\P{L}*\s/u.test(rest) && !says(rest.trim()) ? drawn : name;
  };

  /** What a field shows while it is blank, where that names it. @param {any} element */
  const blankIn = ({options, placeholder}) => {
    const blank = clean(options ? [...options].find(option => !option.value)?.textContent : placeholder);
    return /\p{L}{3}/u.test(blank) && says(blank) && !isPromptText(blank) && !/^([dmyajt]{2,4}|\W)+$/i.test(blank) ? blank : '';
  };
  /** The words right below a field, where each of those beside it has some there as well, and none over it. @param {Element} element */
  const captionOf = element => {
    let box = element;
    for (let outer = up(box); outer && outer !== root && fieldsIn(outer) === 1; outer = up(outer)) box = outer;
    const below = (/** @type {Element} */ part) => {
      const field = deepAll(part, FIELD)[0], words = field && read(part) !== '' && !before(field).text ? field.nextElementSibling : null;
      return words && says(read(words)) && read(words) === read(part) && read(words).split(' ').length < 6 && !liesOver(words, field) ? words : null;
    };
    const alike = [...(up(box)?.children || [])].filter(part => fieldsIn(part) === 1);
    return box !== element && alike.length > 1 && alike.every(below) ? below(box) : null;
  };
  /** Whether a question stands right before the box of a field, and no further field behind it. @param {Element} element */
  const isAskedBefore = element => {
    let box = element;
    for (let outer = up(box); outer && outer !== root && fieldsIn(outer) === 1; outer = up(outer)) box = outer;
    const next = box.nextElementSibling, {text} = before(box, undefined, element);
    return (/[?*✱]\W*$/.test(text) || (text !== '' && EXAMPLE.test(blankIn(element)))) && !(next && holdsField(next));
  };
  /** @returns {Words} */
  const fieldLabel = (/** @type {Element} */ element) => {
    if (element.matches('input[type=file]')) return fileLabel(element);
    const own = ownLabel(element);
    if (says(own.text)) return own.from[0] === element ? readBeside(element, own) : own;
    const cell = gridWords(element);
    // One cell may hold two fields, each with its own words: "From" and "To" below "Dates".
    const inside = cell && fieldsIn(nearest(element, 'td, th') || element) > 1 ? before(element) : none;
    if (cell) return inside.text ? inside : cell;
    // Right behind a short one stands the rest of its answer.
    const short = /** @type {HTMLInputElement | null} */ (element.previousElementSibling);
    if (short?.localName === 'input' && short.maxLength > 0 && short.maxLength < 5 && element.localName === 'input' && !clean(element.previousSibling?.nodeValue))
      return fieldLabel(short);
    const caption = captionOf(element);
    if (caption) return {text: read(caption), from: [caption]};
    // One among others is named by what it shows while it is blank. What stands before the first is said of them all.
    const next = element.nextElementSibling;
    const isPart = next?.localName === element.localName || /^(city|town|state|zip|street|postal|postcode|country|first|last|cidade|estado|cep|pa[íi]s|ciudad|provincia|ort|plz|land|ville|code|stad|plaats|citt[àa]|miasto)(?!\p{L})/iu.test(blankIn(element));
    const isFirst = next !== null && isPart && next.matches('input, select, textarea') && !ownLabel(next).text && blankIn(next) !== '' && clean(element.nextSibling?.nodeValue) === '';
    if (isFirst || (!before(element).text && !above(element, true).text && !isAskedBefore(element))) {
      const blank = blankIn(element);
      if (blank) return {text: blank, from: []};
      if (/[_#]{2}/.test(/** @type {any} */ (element).placeholder)) return none; // how it is written
    }
    return context(element).text ? {...context(element), loose: true} : own.text ? own : none;
  };

  // Some forms only mark what may stay blank.
  const allNeeded = new RegExp(
    '(\\b(all|every) (the |these )?(questions?|fields?|items?)|\\btod[oa]s (os|as|los|las) (campos|perguntas|preguntas)|\\balle (felder|fragen|angaben))' +
      `\\b[^.*✱]*(${marked.required}|\\b(must be|need to be|devem ser|deben|auszuf[üu]llen|zu beantworten)\\b)`,
    'i',
  );
  const lacking = new RegExp(marked.lacking, 'i');
  const mayStayBlank = new RegExp(`${marked.optional}|${marked.conditional}`, 'i'), free = new RegExp(marked.optional, 'i');
  const freeMark = new RegExp(`(^|\\()\\W*(${marked.optional})\\W*($|\\))`, 'i');
  const skips = fieldsIn(root) < 2 && deepAll(root, 'button, [role=button], a').some(button => SKIPS.test(textOf(button)) && seen(button));
  /** Whether a question says that nobody has to answer it, itself or by a mark or button beside it. @param {string} words @param {Element} field */
  const isFree = (words, field) => {
    let box = field;
    for (let outer = up(box); outer && outer !== root && fieldsIn(outer) === 1; outer = up(outer)) box = outer;
    return skips || free.test(words) || (box !== field && [box, ...deepAll(box, 'span, small, em, i, p, div')].some(part => freeMark.test(read(part))));
  };
  const wholeText = textOf(root);
  const needsAll = allNeeded.test(wholeText) && !/[*✱]/.test(wholeText);
  /** Whether a question must be answered because the form wants all that it doesn't mark otherwise. @param {string} label @param {string} beside */
  const isOneOfAll = (label, beside = '') => needsAll && !lacking.test(label) && !mayStayBlank.test(`${label} ${beside}`);

  // What must be answered is told by a star or a word, in the question or right beside it.
  const mark = new RegExp(`^\\W*(${marked.required})?\\W*$`, 'i');
  const marks = (/** @type {string} */ text) => /[*✱]|\p{L}/u.test(text) && mark.test(text);
  /** What the style sheet writes into an element where a person sees it. @param {Element} element */
  const drawnIn = element =>
    [element, ...deepAll(element, '*')].filter(rendered).flatMap(part =>
      ['::before', '::after']
        .map(where => (part.ownerDocument.defaultView || window).getComputedStyle(part, where))
        .filter(style => style.display !== 'none' && style.visibility !== 'hidden')
        .map(style => style.content),
    );
  // Many a star is no text, but drawn beside it.
  const isStarred = (/** @type {Element} */ words) => drawnIn(words).some(text => /[*✱]/.test(text));
  const isMarkedBeside = (/** @type {Element} */ words) => {
    for (let at = /** @type {Element | null} */ (words); at && at !== root && !holdsField(at); at = up(at)) {
      if ([at.previousElementSibling, at.nextElementSibling].some(part => part && marks(textOf(part)))) return true;
      // "<label>Name</label> *": a star between two fields is that of the one before.
      const {previousSibling: first, nextSibling: next} = at;
      if ([next, at.previousElementSibling ? null : first].some(node => node?.nodeType === 3 && marks(node.textContent || ''))) return true;
      const outer = up(at);
      if (!outer || read(outer).length > read(at).length + 3) return false;
      if (fieldsIn(outer) < 2 && /[*✱]\W*$/.test(read(outer)) && !/[*✱]/.test(read(at))) return true; // "<label>Town</label> *"
    }
    return false;
  };
  /** A question that its field tells screen readers alone, as the page shows it. @param {Element} field @param {Words} label @returns {Words} */
  const asShown = (field, label) => {
    const plain = (/** @type {string} */ words) => words.replace(/^[^\p{L}]+|[^\p{L}\p{N}]+$/gu, '');
    for (let at = /** @type {Element | null} */ (field); at && at !== root; at = up(at))
      for (let part = at.previousElementSibling; part; part = part.previousElementSibling) {
        if (holdsField(part)) return label;
        if (plain(read(part)) === plain(label.text)) return {text: read(part), from: [part]};
      }
    return label;
  };
  // Libraries that check a form read in its fields what must be answered. One of them writes so in every box to tick.
  const isChecked = (/** @type {Element} */ element) =>
    [...element.attributes].some(
      ({name, value}) =>
        (/^data-((is|rule|parsley|validation|fv|bv)-)?(required|not-?empty)$/.test(name) && !/^(false|0|no)$/i.test(value)) ||
        (name === 'data-val-required' && !element.matches('[type=checkbox]')) ||
        (/^data-(validat\w*|rules?|vv-rules)$/.test(name) && /(^|[\s|,;[{'"])required($|[\s|,;\]}'":])/.test(value)),
    );
  /** What the form's marks leave of the words around them: "Date of birth" of "Date of birth Required". @type {Map<string, string>} */
  const unmarked = new Map(),
    needed = new Set(); // what is marked as needed by a word
  const atEnd = new RegExp(`\\s*\\(\\W*(${marked.required})\\W*\\)\\W*$`, 'i'),
    freeWord = new RegExp(`^(${marked.optional})$`, 'i');
  for (const part of deepAll(root, 'span, em, i, b, strong, small, abbr, sup, font, div')) {
    const words = part.childElementCount ? '' : textOf(part);
    if (!words || !(freeWord.test(words) || (marks(words) && /\p{L}/u.test(words)))) continue;
    for (let at = up(part), level = 0; at && at !== root && !holdsField(at) && level < 3; at = up(at), ++level) {
      const left = clean(` ${read(at)} `.replace(` ${words} `, ' '));
      if (!/\p{L}/u.test(left)) continue;
      if (!unmarked.has(read(at))) unmarked.set(read(at), left);
      if (!freeWord.test(words)) needed.add(read(at));
    }
  }
  const withoutMarks = (/** @type {string} */ text) => unmarked.get(text) || text.replace(atEnd, '') || text;

  /** @param {any[]} elements @param {Words} label @returns {boolean} */
  const isRequired = (elements, label) => {
    const silent = label.text !== '' && elements[0] && label.from.every(part => elements.includes(part));
    return saysRequired(elements, silent ? asShown(elements[0], label) : label);
  };
  const starred = (/** @type {Words} */ words) => /[*✱]/.test(words.text) || needed.has(words.text) || words.from.some(isStarred);
  /** Whether a text field belongs to the choice beside it: "( ) Other [Please specify]". @param {Element} element */
  const isOfChoice = element =>
    deepAll(up(element) || element, '[type=radio], [type=checkbox]').length === 1 &&
    /(?<!\p{L})(other|specify|outr[oa]s?|otr[oa]s?|especifi\p{L}+|andere[srn]?|sonstige[srn]?|autres?|pr[ée]cise[rz]|altr[oi]|specificare|anders|namelijk|annat|andet|annet|inn[ey])(?!\p{L})/iu.test(ownLabel(element).text);
  /** Whether a star over several fields is meant for this one: none of them has its own. @param {Element} element */
  const isStarredOver = element => {
    if (sharedNames(element).some(name => /[*✱]/.test(read(name)))) return true;
    const words = wordsOver(element), {box} = words;
    if (!box || !element.matches('select, textarea, input:not([type=radio], [type=checkbox], [type=file])') || isOfChoice(element)) return false;
    return words.text.length < 60 && starred(words) && !deepAll(box, FIELD).some(field => starred(ownLabel(field)));
  };
  const saysRequired = (/** @type {any[]} */ elements, /** @type {Words} */ label) =>
    (!lacking.test(label.text) && elements.some(element => element.getAttribute('aria-required') === 'true' || isStarredOver(element))) ||
    elements.some(element => element.required === true || isChecked(element)) ||
    elements.some(element => /[*✱]\s*$/.test(element.getAttribute('placeholder') || '')) ||
    elements.some(element => /(^|\s)required(\s|$)|\bvalidate\[[^\]]*\brequired\b/.test(classOf(element))) ||
    /[*✱]/.test(label.text) ||
    needed.has(label.text) ||
    elements.some(element => [element.previousElementSibling, element.nextElementSibling].some(part => part && marks(textOf(part)))) ||
    [...label.from.map(textOf), label.text].some(text => (text.match(/\([^()]*\)/g) || []).some(marks)) ||
    label.from.some(words => isStarred(words) || isMarkedBeside(words)) ||
    // Some pages mark the question by a class alone. In the middle of its name the word speaks of something else.
    label.from.some(from =>
      [from, ...deepAll(from, '[class*="required" i]')].some(
        part =>
          rendered(part) &&
          classOf(part)
            .split(/\s+/)
            .some(name => /^_*required|(^|[^a-z])(is)?required(_\w*)?$/i.test(name) && !/(not|non|un)[-_]?required/i.test(name)),
      ),
    );

  /** All that stands around a field in the box that holds no other, but for its own words. @param {Element} field @param {string} own */
  const statementOf = (field, own) => {
    let box = field;
    for (let outer = up(box); outer && outer !== root && fieldsIn(outer) === 1; outer = up(outer)) box = outer;
    const text = read(box);
    const others_ = clean(text.replace(own, ''));
    const buttons = clean(deepAll(box, 'button, [role=button]').map(read).join(' ')); // "Add a job" is no statement
    return text.length < 5000 && others_ !== buttons ? others_ : '';
  };

  /** What the style sheet writes into an element, as far as it is words and no sign. @param {Element} element */
  const styledWords = element =>
    drawnIn(element)
      .map(content => clean(/^"(.*)"$/s.exec(content)?.[1]))
      .filter(text => /\p{L}{2,}\P{L}+\p{L}{2,}/u.test(text));

  /** The terms in a box that scrolls beside a lone box to tick: "I agree" is said to them. @param {Element} field */
  const termsBeside = field => {
    const found = [];
    for (let at = /** @type {Element | null} */ (field); at && at !== root && fieldsIn(at) < 2; at = up(at))
      found.push(at.previousElementSibling, at.nextElementSibling);
    return found
      .filter(part => part !== null)
      .filter(part => !holdsField(part) && /auto|scroll/.test(styleOf(part).overflowY) && read(part).length > 40);
  };

  /**
   * All that the form says beside the question.
   * @param {Element} element
   * @param {string} label
   * @param {Element[]} own its fields: several of a group
   */
  const helpOf = (element, label, own = [element]) => {
    // What says that an answer is wrong is no part of the question.
    const complains = (/** @type {Element | null} */ part) =>
      part !== null && [part.localName, part.id, classOf(part)].some(name => COMPLAINT.test(name));
    const described = (element.getAttribute('aria-describedby') || '')
      .split(/\s+/)
      .map(id => (id ? named(element, id) : null))
      .filter(part => !complains(part));
    let box = up(element);
    const writing = `${FIELD}, ${EDITORS}`;
    const alone = (/** @type {Element} */ around) =>
      deepAll(around, writing).filter(field => !own.includes(field)).length < (own.length > 1 ? 1 : 2);
    while (box && box !== root && textOf(box).length <= label.length && alone(box)) box = up(box);
    const hint = 'small, p, [class*="hint" i], [class*="help" i], [class*="desc" i], [class*="note" i]';
    const near =
      box && box !== root && alone(box)
        ? deepAll(box, `${hint}, span, em, i, div`)
            .filter(part => part.matches(hint) || isDateShape(read(part)))
            .filter(part => deepAll(part, writing).every(field => own.includes(field)))
        : [];
    // "OK, press Enter": what begins with a button, or follows it in its line, speaks of that.
    const ofButton = (/** @type {HTMLElement} */ part) => {
      const before_ = part.previousElementSibling;
      if (before_?.matches('button, [role=button]') && !UPLOADS.test(read(before_))) return true;
      const line = styleOf(part).display.startsWith('inline') ? up(part) : part;
      const start = line && !own.some(field => around(line, field)) && deepAll(line, 'button, [role=button]').map(read).find(Boolean);
      return Boolean(start) && !UPLOADS.test(String(start)) && read(/** @type {Element} */ (line)).startsWith(String(start));
    };
    const choice = '[type=checkbox], [role=checkbox]';
    const boxes = own.flatMap(part => (part.matches(choice) ? [part] : deepAll(part, choice)));
    const lone = boxes.length === 1 ? boxes.flatMap(termsBeside) : [];
    // What has a star of its own, or only names a document, is the next question.
    const isAsked = (/** @type {HTMLElement} */ part) => !own.some(field => around(part, field)) && (/[*✱]\W*$/.test(read(part)) || (names(read(part)) && read(part).split(' ').length < 3));
    // A hint belongs to the field with which it stands.
    const isOwn = (/** @type {HTMLElement} */ part) => {
      let at = /** @type {Element | null} */ (part);
      while (at && !holdsField(at)) at = up(at);
      return !at || own.some(field => around(/** @type {Element} */ (at), field));
    };
    // And what explains one of several choices to that one.
    const ofChoice = (/** @type {HTMLElement} */ part) => own.length > 1 && own.some(field => labelsOf(field).some(label => around(label, part)));
    const hints = near.filter(part => isOwn(part) && !ofChoice(part) && !COMPLAINT.test(classOf(part)) && !/alert/i.test(classOf(part)) && !ofButton(part) && !isAsked(part));
    const texts = [...described, ...hints, ...lone].filter(shown).map(readIn);
    texts.push(...boxes.flatMap(labelsOf).flatMap(styledWords));
    // How much of it is written by now changes with each letter: "Up to 400 characters (0)", "0 / 400".
    const counter = /(?<=(characters|caracteres|zeichen|caract[èe]res|tecken|tegn|tekens)\W*)\(\s*\d+\s*\)\s*$|(?<![\d/.])\d+\s*\/\s*(?=\d+\s*\p{L}*\W*$)/iu;
    return [...new Set(texts)]
      .map(text => text.replace(counter, ''))
      .filter(text => text && !label.includes(text) && !(text.split(' ').length < 3 && isPromptText(text))) // what an empty list shows
      .join(' ')
      .slice(0, 8000);
  };

  /** The words over an element's part of a table: "Referee 1" and "Referee 2", over two columns each. @param {Element} element */
  const overColumns = element => {
    const row = /** @type {HTMLTableRowElement | null} */ (nearest(element, 'tr'));
    const table = /** @type {HTMLTableElement | null} */ (row && nearest(row, 'table'));
    const above_ = row && table ? [...table.rows].slice(0, row.rowIndex).reverse() : [];
    const heads = above_.find(other => !holdsField(other) && other.cells.length > 1);
    const part = heads && column(heads, element);
    return part && part !== heads ? read(part) : '';
  };
  /**
   * What rows of a single cell say over those below them: a bar across a paper form, and what explains it.
   * @param {Element} element
   * @returns {string[]}
   */
  const barsOver = element => {
    const isBar = (/** @type {HTMLTableRowElement} */ row) => row.cells.length === 1 && read(row) !== '' && !holdsField(row);
    for (let row = nearest(element, 'tr'); row; row = nearest(up(row) || row, 'tr')) {
      const table = /** @type {HTMLTableElement | null} */ (nearest(row, 'table'));
      const above_ = table ? [...table.rows].slice(0, /** @type {HTMLTableRowElement} */ (row).rowIndex).reverse() : [];
      const bars = above_.slice(above_.findIndex(isBar)),
        end = bars.findIndex(other => !isBar(other));
      if (above_.some(isBar)) return bars.slice(0, end < 0 ? bars.length : end).map(read);
    }
    return [];
  };
  /** Whom a heading says that the fields below it are about, when that is somebody else. @param {string} text */
  const whose = text =>
    others.test(text) && text.replace(/\([^()]*\)/g, '').length < 60 ? text.replace(/^[\W\d]+|\s+[-–—(].*$|:\s*$/g, '') : '';
  /**
   * What stands over an element, when it tells that the fields below are about somebody else.
   * @param {Element} element
   */
  const somebodyElse = element => {
    const nearest_ = whose(overColumns(element)) || barsOver(element).map(whose).find(Boolean);
    if (nearest_) return nearest_;
    let last = '';
    for (const [heading, text] of headings) {
      if (!precedes(heading, element)) break;
      const section = nearest(heading, 'fieldset') || up(heading);
      if (section && around(section, element)) last = text;
    }
    // A line of its own may stand before fields that only show their names while they are blank.
    let line = element.previousElementSibling;
    while (line && (line.matches(FIELD) || line.localName === 'br')) line = line.previousElementSibling;
    return whose(last) || whose(over(element)) || (line && !holdsField(line) ? whose(read(line)) : '');
  };
  // What stands right over the form may say whom it asks about: "Referees", with a form for each.
  const kinds = 'h1, h2, h3, h4, h5, h6, legend, [role=heading]';
  const outer = deepAll(document, kinds).filter(heading => !around(root, heading) && precedes(heading, root) && shown(heading));
  const headings = [...outer.slice(-1), ...deepAll(root, kinds).filter(shown)].map(heading => /** @type {[HTMLElement, string]} */ ([heading, textOf(heading)]));

  return {
    none,
    says,
    names,
    classOf,
    fieldsIn,
    holdsField,
    isTool,
    labelsOf,
    ownLabel,
    groupLabel,
    before,
    above,
    context,
    over,
    openingLine,
    tiedQuestion,
    beforeRow,
    shapeOfLine,
    read,
    fieldLabel,
    gridWords,
    tableLabel,
    tableOf,
    isOneOfAll,
    isFree,
    isLacking: (/** @type {string} */ label) => lacking.test(label),
    tellsWhose: (/** @type {string} */ text) => others.test(text),
    isRequired,
    isStarred,
    withoutMarks,
    helpOf,
    statementOf,
    somebodyElse,
    whose,
  };
}
