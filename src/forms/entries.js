/**
 * Finds the entries of work or education in a page that takes them one by one: the one that may be being written, with
 * its buttons for saving and cancelling; the saved ones that can be opened again; and the buttons that begin another
 * one.
 * @param {string} rootSelector
 * @param {boolean} isEntry whether that is the dialog in which one is written
 */
(rootSelector, isEntry) => {
  const found = first(rootSelector);
  if (isEntry && !found) return {open: [], saved: [], more: []}; // the entry was on a page of its own
  const root = found || document.body;
  // A button that begins an entry may stand outside of the form, where nothing else is asked.
  const scope = isEntry ? root : boxAround(root);
  const saves = new RegExp(`^\\W*(${ADDS}|${SAVES})(?!\\p{L})`, 'iu');
  const keeps = new RegExp(`^\\W*(${SAVES})(?!\\p{L})`, 'iu');
  const edits = new RegExp(`^\\W*(${EDITS})(?!\\p{L})`, 'iu');
  const any = new RegExp(
    `(^|[^\\p{L}])(${ADDS}|an?|une?|uma?|una|eine?[nrs]?|another|other|one|more|new|entry|item|row|line|record|outr[oa]|mais|linha|registro|nov[oa]|otr[oa]|m[áa]s|nuev[oa]|fila|rang[ée]e|riga|weitere[nrs]?|eintrag|zeile|autre|ligne|een|nog|nieuwe?|rij)(?![\\p{L}])`,
    'giu',
  );
  const wants = new RegExp(`[*✱]|${MARKS.required}|\\b(at least one|must add|pelo menos um|al menos un|mindestens ein|au moins un)`, 'i');
  /** Whether a text says that the form requires at least one entry. @param {string} text */
  const isWanted = text => !new RegExp(MARKS.optional, 'i').test(text) && wants.test(text.replace(new RegExp(`[*✱]\\W*(${MARKS.required})`, 'i'), ''));
  /** "Save and add another job" saves this entry first, and then begins the next. */
  const savesFirst = new RegExp(`^\\W*(${SAVES})( (this|it))? *(${AND}|\\+) `, 'i');
  const plain = (/** @type {string} */ text) => clean(text.replace(/[^\p{L}\s]/gu, ' '));
  /** The text of a button if it names the kind of entry: "Add education". @param {string} text */
  const named_ = text => (plain(text.replace(any, ' ')) ? plain(text) : '');
  const headings = 'h1, h2, h3, h4, h5, h6, legend, [role=heading]';
  const buttons = deepAll(
    scope,
    'button, input[type=button], input[type=submit], [role=button], a',
  ).filter(shown);
  /** The nearest box around a button that passes the test. None if only the whole form does. @param {HTMLElement} button @param {(box: Element) => boolean} fits */
  const boxOf = (button, fits) => {
    let box = up(button);
    while (box && box !== root && !fits(box)) box = up(box);
    const whole = !box || around(box, root) || box.matches('main, body') || (box.matches('form') && !nearest(box, DIALOG));
    return whole ? null : box;
  };
  const partsIn = (/** @type {Element} */ box) => deepAll(box, '[data-ql-id]');
  // Some answers hide other questions: "I work here now" hides the end.
  const fieldsIn = (/** @type {Element} */ box) => partsIn(box).filter(rendered).map(idOf);
  /**
   * All visible text in a box, including that of its fields, up to `end`.
   * @param {Element} box
   * @param {Element | null} [end]
   */
  const told = (box, end) => {
    const fields = /** @type {HTMLInputElement[]} */ (deepAll(box, 'input, textarea')).filter(field => !end || !precedes(end, field));
    return `${textOf(box)} ${fields.map(field => field.value).join(' ')}`;
  };
  const over = (/** @type {Element} */ element) =>
    deepAll(scope, headings)
      .filter(heading => shown(heading) && precedes(heading, element))
      .map(textOf)
      .at(-1) || '';

  const nextPart = (/** @type {Element} */ element) =>
    deepAll(root, headings).find(heading => shown(heading) && precedes(element, heading)) || null;

  // "Add this job", "Add to list": such a button saves the entry beside it.
  const takesWritten =
    /\b(this|est[ea]|diese[nrs]?|(to|[àa]|a la|en la|zur|in die) (the |my |la |minha |mi )?(list|table|grid|lista|tabela|tabla|liste|tabelle))\b/i;
  const none = /\b(no (entries|records|items|jobs|\w+ (added|entered|listed))|nothing added|nenhum[ao]? [^.]{0,40}(cadastrad|adicionad|inserid)|ning[úu]n[ao]? [^.]{0,40}(registrad|agregad|a[ñn]adid)|keine eintr[äa]ge|aucune? [^.]{0,40}(ajout|saisi))/i;
  const clicks = '(click|press|tap|select|clique|clic|pulse|presione|oprima|carregue em|pressione|klicke\\w*|dr[üu]cke\\w*|cliquez)[^.]{0,20}';
  /**
   * Whether a part says that its button saves what was written: "Fill in your last job and click Add", "No entries
   * yet".
   * @param {Element} box
   * @param {string} words
   */
  const saysHow = (box, words) => {
    // this part asks about the candidate himself
    if (!plain(words) || deepAll(box, '[type=email], [type=tel]').length) return false;
    const said = clean(rawText(box, 'button, [role=button], a, label'));
    const name = plain(words).split(' ').join('\\P{L}+');
    return none.test(said) || new RegExp(`(${clicks}|["“”«»‘’'])${name}(?!\\p{L})`, 'iu').test(said);
  };

  /** The same for a box or the texts right before and behind it. @param {Element} box @param {string} words */
  const isTaughtAt = (box, words) => {
    if (saysHow(box, words)) return true;
    if (deepAll(box, '[type=email], [type=tel]').length) return false;
    return /** @type {const} */ (['previousElementSibling', 'nextElementSibling']).some(side => {
      let outer = box; // the body of a table has nothing beside it
      while (!outer[side] && up(outer) && up(outer) !== root) outer = /** @type {Element} */ (up(outer));
      let part = outer[side];
      while (part && !asksAnything(part) && !saysHow(part, words)) part = part[side];
      return !!part && !asksAnything(part);
    });
  };

  const missed =
    /(?<!\p{L})(?:at least (?:one|1)|your first|no|pelo menos uma?|nenhuma?|al menos una?|ning[úu]na?|mindestens eine?n?|keine?|au moins une?|aucune?)\s+([\p{L} -]{3,40}?)(?=\s+(?:yet|added|listed|hinzu\p{L}*|vorhanden|adicionad\p{L}*|agregad\p{L}*|ajout\p{L}*)|\s*(?:[^\p{L} -]|$))/iu;
  /** The page's message about missing entries, on the button or beside it: "Please add at least one position". @param {HTMLElement} button */
  const missedBeside = button => {
    let found = missed.exec(wordsOn(button));
    for (let at = /** @type {Element | null} */ (button), level = 0; at && at !== scope && level < 4; at = up(at), ++level)
      for (const side of /** @type {const} */ (['previousElementSibling', 'nextElementSibling']))
        for (let part = at[side]; part && !found && !part.matches(headings) && !asksAnything(part); part = part[side])
          if (shown(part)) found = missed.exec(textOf(part));
    return found?.[1] || '';
  };

  const isSubmit = (/** @type {any} */ button) => button.type === 'submit' && nearest(button, 'form') !== null;
  /** @type {{box: Element, [told: string]: any}[]} */
  const open = [];
  for (const button of buttons) {
    const words = wordsOn(button);
    if (!saves.test(words)) continue;
    const own = named_(words.replace(saves, ' ').replace(takesWritten, ' ').replace(/(^|\W)(this|the|and close|changes)\b/gi, ' '));
    // the button's text says that it saves one entry: "Save job"
    const keepsOne = own !== '' && keeps.test(words) && buttons.some(other => precedes(button, other) && isSubmit(other));
    // A step may consist of nothing but one entry after the other.
    const box = isEntry ? root : boxOf(button, asksAnything) || (takesWritten.test(words) || keepsOne || saysHow(root, words) ? root : null);
    const way = (/** @type {RegExp} */ out) => (box ? buttons.find(other => around(box, other) && out.test(wordsOn(other))) : undefined);
    const cancel = way(GIVES_UP) || (isEntry ? way(CLOSES) : undefined);
    const isTold = box && (cancel || isEntry || takesWritten.test(words) || isTaughtAt(box, words));
    if (!box || !(isTold || keepsOne)) continue;
    // the button leads to the next step
    if (box === root && !isEntry && TURNS.test(own.replace(/^(and|e|y|und|et|en|i|og|och) /i, ''))) continue;
    const apart = isEntry || deepAll(root, FIELDS).some(field => !around(box, field) && usable(field));
    const kind = isEntry ? '' : cancel || !isTold ? own : clean(`${own} ${over(button)}`);
    open.push({box, save: idOf(button), cancel: cancel ? idOf(cancel) : '', fields: fieldsIn(box), all: partsIn(box).map(idOf), kind, own, apart, dialog: isEntry});
  }

  const more = [],
    saved = [];
  /** @type {string | undefined} */
  let lines; // the lines of the page, read once for all buttons
  for (const button of buttons) {
    const words = addingWords(button);
    const own = words.map(text => text.replace(savesFirst, ''));
    if (!own.length) continue;
    const headed = boxOf(button, box => deepAll(box, headings).some(shown)),
      section = headed || plainBox(button);
    // Each row of a table may have such a button. The last one adds a row below all others.
    const calls = (/** @type {HTMLElement} */ other) => wordsOn(other) + clean(other.getAttribute('aria-label'));
    if (buttons.slice(buttons.indexOf(button) + 1).some(other => around(section, other) && calls(other) === calls(button))) continue;
    const kind = own.map(named_).find(Boolean) || over(button);
    const changing = buttons.filter(other => around(section, other) && CHANGES.test(wordsOn(other))),
      changes = changing.map(wordsOn);
    /** The entry that a button belongs to: the largest box without another button of this kind. @param {HTMLElement} its @param {RegExp} like */
    const entryOf = (its, like) => {
      const alone = (/** @type {Element} */ box) =>
        !around(box, button) && buttons.every(other => other === its || !around(box, other) || !like.test(wordsOn(other)));
      let entry = /** @type {Element} */ (its);
      for (let box = up(its); box && box !== section && alone(box); box = up(box)) entry = box;
      return entry;
    };
    // If other entries are only listed, the fields beside them belong to the next one.
    const takes = asksAnything(section) && changing.length > 0 && changing.every(other => !deepAll(entryOf(other, CHANGES), FIELDS).length);
    const there = Math.max(0, ...changes.map(words => changes.filter(other => other === words).length));
    const row = own.some(named_) ? null : boxOf(button, asksAnything);
    more.push({id: idOf(button), kind, missed: missedBeside(button), beside: row ? fieldsIn(row) : [], text: headed ? told(headed) : told(root, nextPart(button)), around: (lines ??= isEntry ? '' : linesAround(root)), wanted: isWanted(textOf(section).slice(0, 400)), there, takes, saves: words.some(text => savesFirst.test(text)), submits: isSubmit(button)});
    for (const edit of buttons) {
      const label = clean(edit.getAttribute('aria-label') || edit.title);
      if (!around(section, edit) || !(edits.test(wordsOn(edit)) || edits.test(label))) continue;
      saved.push({id: idOf(edit), kind, missed: '', text: textOf(entryOf(edit, edits)), around: '', wanted: false, there: 0, takes: false, saves: false, submits: false});
    }
  }
  // A button that is closer to the fields is the one that saves them.
  const isOuter = (/** @type {Element} */ box) => open.some(other => other.box !== box && around(box, other.box));
  return {open: open.filter(({box}) => !isOuter(box)).map(({box, ...told_}) => told_), saved, more};
}
