/** @typedef {{at: Element, named?: Element, loose?: boolean, control: any}} Found a question, and what names it; loosely where that is tied to no field */

// Below "Reference 1", "Name" asks for somebody else's name. Below a declaration, it is a signature.
const SIGNS = /^\W*((your |full |printed? |typed? )*name|(electronic |e-?)?signature|nome( completo)?|assinatura|nombre( completo)?|firma|unterschrift)\W*$/i;

/**
 * Tells each question its heading. Many headings are only recognisable as bold text on a line of their own above
 * several fields. Returns the heading of the whole form, and the last lines of text before its questions.
 * @param {HTMLElement} root
 * @param {Found[]} found
 * @param {ReturnType<typeof questionsBelow>} questions
 */
function tellHeadings(root, found, questions) {
  // The heading of the whole form also stands above its first questions.
  const outer = textOf(deepAll(document, 'h1, h2, h3').filter(part => shown(part) && precedes(part, root) && !around(part, root)).at(-1));
  let heading = outer,
    over = '', // the text between a field and the one before
    line = /** @type {Element | null} */ (null); // the last element of that text
  const lines = new Map();
  const signing = /\b(sign(ed|ing|ature)?|assin\w+|firm(a|ar|o)|unterschr\w+)(?![\p{L}])/iu;
  const headings = 'h1, h2, h3, h4, h5, h6, legend, caption, [role=heading], td[colspan]:only-child, th[colspan]:only-child';
  const asked = new Set(found.map(({control}) => control.label));
  const isQuestion = (/** @type {Element} */ part) => part.matches('legend, caption') && asked.has(textOf(part));
  const isBoldLine = (/** @type {Element} */ part) => {
    const text = textOf(part);
    if (text.length < 3 || text.length > 60 || asked.has(text) || nearest(part, 'label, button, a, [data-ql-of]')) return false;
    const aside = [part.previousSibling, part.nextSibling].some(node => node?.nodeType === 3 && clean(node.nodeValue) !== '');
    let line = up(part) || part;
    while (textOf(line) === text && line !== root && up(line)) line = /** @type {Element} */ (up(line)); // "<p><strong>Education</strong></p>"
    return !aside && Number(styleOf(part).fontWeight) >= 600 && deepAll(line, '[data-ql-id]').length > 1;
  };
  /** Whether a text is the title of a framed box with several fields: "Phones (1)" above "Type" and "Number". @param {Element} part */
  const isTitle = part => {
    const text = textOf(part), box = up(part);
    if (!box || box === root || !/^\p{L}.{0,30}[\p{L})]$/u.test(text) || text.split(' ').length > 4 || asked.has(text) || childrenOf(box).find(one => textOf(one) !== '') !== part) return false;
    const {backgroundColor} = styleOf(box), isApart = hasEdge(box) || !/, 0\)$|transparent/.test(backgroundColor);
    return isApart && deepAll(box, '[data-ql-id]').length > 1 && !nearest(part, 'label, button, a, [data-ql-of]');
  };
  const told = new Map(found.map(({at, control}) => [at, control]));
  /** Whether a text is inside of the field itself, such as those above the parts of a date. @param {Element} part */
  const isWithin = part => told.has(/** @type {Element} */ (nearest(part, '[data-ql-id]')));
  const parts = deepAll(root, `${headings}, b, strong, p, li, div, [data-ql-id]`);
  /** Whether a heading is only the label of the one field below it. @param {number} i */
  const namesOne = i => {
    const rest = parts.slice(i + 1), end = rest.findIndex(part => part.matches(headings) && textOf(part) !== '');
    const [first, ...others] = (end < 0 ? rest : rest.slice(0, end)).flatMap(part => told.get(part) || []);
    return !!first && (!others.length || first.type === 'radio') && questions.withoutMarks(first.label) === questions.withoutMarks(textOf(parts[i]));
  };
  for (const [i, part] of parts.entries()) {
    const control = told.get(part);
    if (control) {
      control.heading = heading;
      if (SIGNS.test(control.label) && signing.test(over)) control.help = clean(`${control.help || ''} ${over}`);
      if (line) lines.set(control, textOf(line));
      over = '';
      line = null;
    } else if (!shown(part) || questions.holdsField(part) || isQuestion(part) || isWithin(part) || (part.matches(headings) && namesOne(i))) continue;
    else if (part.matches(headings) || (!part.childElementCount && isBoldLine(part))) heading = textOf(part);
    else if (isTitle(part)) heading = textOf(part).replace(/\s*\(\d+\)$/, ''); // without the number of questions
    else if (part.matches('p, li') || !part.childElementCount) {
      over = `${over} ${textOf(part)}`;
      if (textOf(part) && !(line && around(line, part))) line = part;
    }
  }
  return {outer, lines};
}

/**
 * Completes questions that begin above several rows: "How many years have you worked in …" above "sales" and
 * "purchasing".
 * @param {any[]} all
 */
function nameUnfinished(all) {
  const hasCapitals = all.some(({label}) => /^\p{Lu}/u.test(label));
  const whole = all.map(control => {
    const [, begun, last = ''] = /^(.+\s(\S+))\s*(?:…|\.{3})$/u.exec(control.heading || '') || [];
    const isRow = (/** @type {any} */ {heading, label, options}) =>
      heading === control.heading && label.split(' ').length < 4 && !label.endsWith('?') && JSON.stringify(options) === JSON.stringify(control.options);
    const isOneOfMany = control.options.length > 1 && /^\p{Ll}{1,4}$/u.test(last) && isRow(control) && all.filter(isRow).length > 1;
    return begun && (isOneOfMany || (hasCapitals && /^\p{Ll}/u.test(control.label))) ? `${begun} ${control.label}` : control.label;
  });
  all.forEach((control, i) => (control.label = whole[i]));
}

/**
 * Completes sentences that begin above several questions: "Having read the notice, the applicant" above "agrees to …"
 * and "authorises …".
 * @param {any[]} all
 * @param {Map<any, string>} lines what stands right before them
 */
function nameSentences(all, lines) {
  const begins = (/** @type {string} */ text) => text.split(' ').length > 2 && /[\p{L}\p{N},:…]$/u.test(text) && !TAKES_SEVERAL.test(text);
  const goesOn = (/** @type {any} */ {label, options}) => options.length > 0 && /^\p{Ll}/u.test(label) && label.split(' ').length > 2;
  if (!all.some(({label}) => /^\p{Lu}/u.test(label))) return; // some forms use no capital letters
  let begun = '';
  for (const control of all) {
    const line = lines.get(control);
    if (line !== undefined || !goesOn(control)) begun = line && begins(line) ? line : '';
    if (begun && !begun.includes(control.label) && goesOn(control)) control.label = `${begun} ${control.label}`;
  }
}

/** Names a list of years without a label after the month before it. @param {Found[]} found */
function nameYears(found) {
  const offers = (/** @type {any} */ control, /** @type {(text: string) => boolean} */ fits) =>
    control.kind === 'select' && control.options.length > 11 && control.options.every((/** @type {{label: string}} */ option) => fits(option.label));
  found.forEach(({named, control}, i) => {
    const before = found[i - 1];
    const isFar = before && (!named || precedes(named, before.at));
    if (isFar && offers(control, text => /^(19|20)\d\d$/.test(text)) && offers(before.control, text => monthIn(text) > 0))
      Object.assign(control, {label: `${before.control.label} (year)`, required: before.control.required});
  });
}

/** Names two dates behind one label "From" and "To": "Period: [MM/YYYY] – [MM/YYYY]". @param {Found[]} found */
function namePeriods(found) {
  const isDate = (/** @type {Found | undefined} */ one) => one?.control.kind === 'text' && (/^(date|month|day|calendar|parts)$/.test(one.control.type) || DATE_SHAPE.test(one.control.placeholder));
  const isNext = (/** @type {Found | undefined} */ one, /** @type {Found | undefined} */ next) => {
    const [line, other] = [one, next].map(part => part?.at.getBoundingClientRect());
    // "Trial week [ ] to [ ]" has one question for both fields, but "From [ ] to [ ]" hasn't
    const joins = !/^\W*(from|von|ab|desde|del?|du|van|od|dal?|fr[aå]n?)\W*$/iu.test(one?.control.label || '') && /^\W*(to|until|till|and|through|bis|und|at[ée]|e|a|hasta|y|au|et|al|tot|t\/m|en|til|till|do)?\W*$/iu.test(next?.control.label || '');
    return isDate(one) && isDate(next) && (joins || one?.control.label === next?.control.label) && line && other && line.top < other.bottom && other.top < line.bottom;
  };
  found.forEach((one, i) => {
    const next = found[i + 1];
    if (!next || !one.control.label || !isNext(one, next) || isNext(next, found[i + 2])) return;
    const over = one.control.label.replace(/[\s:*✱]+$/u, '');
    const before_ = /^(time )?(period|dates?|duration|zeitraum|dauer|per[ií]odo|p[ée]riode|dur[ée]+e|datas?|fechas?|okres|tidsperiod)( (of|de|der|da|del) \p{L}+| \p{L}+ed)?$/iu.test(over) ? '' : `${over}: `;
    Object.assign(one.control, {label: `${before_}From`, over, required: one.control.required || /[*✱]/.test(one.control.label)});
    Object.assign(next.control, {label: `${before_}To`, over, required: one.control.required});
  });
}

/** The parts of a label that names `count` things: "Street / No.", "Name (first, last)". @param {string} text @param {number} count */
function partsNamed(text, count) {
  const ends = /^[^\p{L}\p{N}]+|[^\p{L}\p{N}.)]+$/gu;
  const [, outer = text, inner = ''] = /^(.*)\((.*)\)\W*$/.exec(text) || [];
  const joined = new RegExp(`[/|+&·,;]|\\s(?:${AND})\\s`, 'i');
  const [plain, listed] = [/[/|+&·]/, /[/|+&·,;]/];
  /** @type {[string, RegExp][]} */
  // "From / To (mo/yr)" ends with the notation
  const ways = [[outer, plain], [inner, plain], [inner, listed], [inner, joined], [outer, listed], [outer, joined]];
  return ways
    .map(([words, between]) => words.split(between).map(part => part.replace(ends, '')))
    .find(parts => parts.length === count && parts.every(part => /\p{L}/u.test(part)));
}

/**
 * Divides a label such as "Street / No." among the fields below it, whichever of them it is connected to.
 * @param {Found[]} found
 * @param {(label: string) => boolean} isLacking whether many haven't such a part
 */
function nameParts(found, isLacking) {
  const isBeside = (/** @type {Found | undefined} */ one, /** @type {Found | undefined} */ next) => one && next && up(next.at) === up(one.at);
  const isPart = (/** @type {Found} */ one, /** @type {string} */ label) => !one.named && label.toLowerCase().includes(one.control.label.toLowerCase());
  const writes = (/** @type {Found} */ {control}) => /^(text|select|combobox)$/.test(control.kind);
  // otherwise it is a number in groups
  const isWhole = (/** @type {Found} */ {control}) => !control.maxLength || control.maxLength > 5;
  /** The number of fields at the beginning of `rest` that share a label, and the field to which it is connected. @param {Found[]} rest */
  const under = rest => {
    const ofOne = rest.findIndex((one, k) => one.named || !isBeside(one, rest[k + 1]));
    const other = /** @type {Found} */ (rest[ofOne]), start = /** @type {Found} */ (rest[0]);
    const isOverAll = other.named && precedes(other.named, start.at) && rest.slice(0, ofOne).every(one => isPart(one, other.control.label));
    const tied = isOverAll ? other : start, label = tied.control.label;
    const isNext = (/** @type {Found} */ one, /** @type {Found | undefined} */ next) =>
      next && (next.named ? next.named === tied.named && next.control.label === label : isPart(next, label) && isBeside(one, next));
    let count = rest.indexOf(tied) + 1;
    while (tied.named && isNext(/** @type {Found} */ (rest[count - 1]), rest[count])) ++count;
    return {tied, count};
  };
  for (let rest = found; rest.length; ) {
    const {tied, count} = under(rest), together = rest.slice(0, count);
    rest = rest.slice(count);
    const {label, required} = tied.control;
    const parts = count > 1 && together.every(writes) && together.some(isWhole) ? partsNamed(label, count) : undefined;
    if (parts)
      together.forEach(({at, named, control}, i) => {
        const own = (!named && control.label) || parts[i];
        // "House number and addition *": only the number is required, because not every house has an addition.
        const needed = isLacking(own) ? at.matches('[required], [aria-required=true]') : control.required || required;
        Object.assign(control, {label: own, over: label, required: needed});
      });
  }
}

/**
 * Names a text field without a label after the one above it, whose answer it continues: "Address", "Address 2".
 * @param {Found[]} found
 */
function nameLines(found) {
  const isLine = (/** @type {any} */ control) => control.kind === 'text' && /^(text|)$/.test(control.type) && !control.placeholder;
  found.forEach(({at, named, loose, control}, i) => {
    const first = found[i - 1], before = first?.control;
    if (!before?.label || !isLine(control) || !isLine(before)) return;
    const over = named && loose ? found.slice(0, i).filter(other => precedes(named, other.at)) : [];
    const isSame = named && first?.named === named;
    const isBare = !control.label || isSame || (over.length > 1 && over.some(other => other.named && other.named !== named));
    // A field's name says more if it is a real word.
    const tells = !control.label && /^[a-z]+([_-][a-z]+)*$/i.test(control.name) && control.name.slice(0, 4) !== before.name.slice(0, 4);
    const [own, line] = [at, first?.at].map(part => part?.getBoundingClientRect());
    const isBelow = own && line && own.top >= line.bottom - 2 && Math.abs(own.left - line.left) < 8;
    if (!isBare || tells || !isBelow) return;
    const [, words, count = 1] = /^(.*?)[^\p{L}\p{N})]*(?: (\d))?$/su.exec(before.label) || [];
    const required = /** @type {any} */ (at).required === true || at.getAttribute('aria-required') === 'true';
    Object.assign(control, {label: `${words} ${Number(count) + 1}`, over: words, required, free: true});
  });
}

/**
 * Gives fields without a label the heading above them.
 * @param {any[]} all
 */
function nameByHeading(all) {
  for (const control of all) {
    const below = all.filter(other => other.heading === control.heading);
    const asks = /\?\W*$/.test(control.heading) ? below[0] === control : below.length === 1 && control.options.length > 1;
    if (!control.label && control.kind !== 'file' && !control.placeholder && asks) control.label = control.heading;
  }
}

/** Makes "Date" beside the signature of a declaration the date on which he signs. @param {any[]} all */
function nameSigning(all) {
  const days = /** @type {[RegExp, string][]} */ ([[/^\W*date\W*$/i, 'Date signed'], [/^\W*data\W*$/i, 'Data da assinatura'], [/^\W*fecha\W*$/i, 'Fecha de la firma']]);
  const lists = /certific(ations|ates|a[cç][oõ]es|aciones)|licen[cs]es|awards|courses|training|education|history|experience/i;
  all.forEach((control, i) => {
    const shape = /\s*\([^()]*\)\W*$/.exec(control.label)?.[0] || ''; // "Date (MM/DD/YYYY)"
    const day = days.find(([words]) => words.test(control.label.slice(0, control.label.length - shape.length)))?.[1];
    const near = all.slice(Math.max(0, i - 2), i + 3).some(other => other.heading === control.heading && SIGNS.test(other.label));
    if (day && near && !lists.test(control.heading || '')) control.label = `${day}${shape}`;
  });
}

/**
 * Marks questions below headings such as "Professional references" as being about somebody else.
 * @param {any[]} all
 * @param {string} outer what stands over the whole form: a dialog may be about something else
 * @param {(heading: string) => string} whose
 */
function nameOthers(all, outer, whose) {
  const isTheirs = (/** @type {any} */ {kind, label, others}) => kind === 'text' && !others && !label.includes(': ') && label.split(' ').length < 5 && !SIGNS.test(label.replace(/^\W*name\W*$/i, ''));
  for (const control of all.filter(isTheirs)) {
    const one = control.heading === outer ? '' : whose(control.heading);
    const says = control.label.toLowerCase().includes(one.toLowerCase()); // "Referee name", below "Referee"
    if (one) Object.assign(control, {label: says ? control.label : `${one}: ${control.label}`, others: true});
  }
}

/** Names a text field that may be filled in instead of uploading a file: "Or write it here". @param {any[]} all */
function nameInstead(all) {
  const instead =
    /^\W*(or|ou|oder|o|of|eller|lub|oppure|nebo|tai)(?!\p{L}).*(?<!\p{L})(here|below|ici|ci-dessous|hier|unten|aqu[ií]|abaixo|abajo|qui|qua|h[äe]r|nedan|nedenfor|tu|tutaj|poni[żz]ej|zde)(?!\p{L})/iu;
  all.forEach((control, i) => {
    const file = all[i - 1];
    if (file?.kind !== 'file' || !control.kind.startsWith('text') || !instead.test(control.label)) return;
    Object.assign(control, {label: `${file.label.replace(/[\s*✱]+$/u, '')} (${control.label.replace(/\W+$/u, '')})`, required: control.required || file.required});
    file.required = false;
  });
}

/** The text beside a question without the other questions in the same box. @param {any} control @param {any[]} all */
function withoutQuestions(control, all) {
  const others = all.filter(({label}) => label !== control.label && /\?\W*$/.test(label) && control.help?.includes(label));
  return others.reduce((help, {label}) => clean(help.replace(label, ' ')), control.help);
}

/** Completes "Please re-enter" with the label before it. @param {any[]} all */
function nameRepeated(all) {
  const again =
    /^\W*(please )?(re-?(enter|type)|repeat|confirm|(por favor )?(repita|confirme|redigite)|(bitte )?(wiederholen|best[äa]tigen)|confirmez)( (it|again|bitte))?\W*$/i;
  all.forEach((control, i) => {
    if (i && again.test(control.label)) control.label = `${control.label} ${all[i - 1].label}`;
  });
}

/**
 * The questions of a form in the order of the page, with everything that only the questions around them tell: headings,
 * shared labels and repeated questions.
 * @param {HTMLElement} root
 * @param {Found[]} found
 * @param {ReturnType<typeof questionsBelow>} questions
 */
function namedTogether(root, found, questions) {
  const {outer, lines} = tellHeadings(root, found, questions);
  const order = new Map(deepAll(root, '[data-ql-id]').map((element, place) => [element, place]));
  const place = (/** @type {{at: any}} */ {at}) => order.get(at) ?? -1;
  const inOrder = [...found].sort((a, b) => place(a) - place(b));
  const all = inOrder.map(({control}) => control);
  for (const control of all) control.label = questions.withoutMarks(control.label);
  for (const control of all) control.help = withoutQuestions(control, all);
  nameUnfinished(all);
  nameSentences(all, lines);
  nameYears(inOrder);
  namePeriods(inOrder);
  nameParts(inOrder, questions.isLacking);
  nameByHeading(all);
  nameLines(inOrder);
  nameSigning(all);
  nameOthers(all, outer, questions.whose);
  nameRepeated(all);
  nameInstead(all);
  return all;
}
