/**
 * Reads the page after a click on the button that sends.
 * @param {string[]} success
 * @param {string} root
 * @param {string} errors
 * @param {string} waysOn what buttons say that lead on to sending
 * @param {string} sendWords
 * @param {string} offerText what offers to apply
 * @param {string} email the candidate's, which the filled form holds
 * @param {boolean} before whether the click is still to come
 * @param {string} final the button that sends
 */
(success, root, errors, waysOn, sendWords, offerText, email, before, final) => {
  /** @param {string} selector */
  const textAt = selector =>
    (selector && deepAll(document, selector).filter(shown).map(textOf).find(Boolean)) || '';
  // For a form in a frame of the same site, the answer is shown in that frame.
  const frames = deepAll(document, 'iframe').filter(shown).map(insideOf).filter(Boolean);
  const pages = [document, .../** @type {Document[]} */ (frames)];
  const saidIn = (/** @type {Document} */ page) => /** @type {any} */ (page.defaultView)?.__qlSaid || '';
  const body = pages.map(page => linesOn(page) + saidIn(page)).join('\n');

  const asksForCode =
    /\b(security|verification|confirmation|one[- ]time)\s+code\b|c[oó]digo de (seguran[cç]a|verifica[cç][aã]o|confirma[cç][aã]o|verificaci[oó]n|confirmaci[oó]n|seguridad)|(enter|type in|digite|insira|introdu(za|ce|zca)|ingres[ae]|saisi(r|ssez)|entrez|inserisci|vul|voer|wpisz|podaj|wprowad[źz]|ange|skriv inn?|indtast|tast inn?|zadejte|sy[öo]t[äa]) (the |your |o |el |le |il |de |den )?(c[oó]digo|code|codice|kode?n?|koodi)(?![a-z])|geben sie den code|(best[äa]tigungs|sicherheits|verifizierungs|bevestigings|verificatie|bekr[äæe]ftelses|verifierings|verifiserings|eng[åa]ngs|engangs)(code|kode?n?)(?![a-z])|code de (v[ée]rification|confirmation|s[ée]curit[ée])|codice di (verifica|conferma|sicurezza)|kod (weryfikacyjny|potwierdzaj|z sms)|jednorazowy kod/i;
  const takesCode = () =>
    deepAll(document, 'input').some(
      input =>
        !/^(hidden|checkbox|radio|file|submit|button)$/i.test(input.getAttribute('type') || '') &&
        shown(input) &&
        /code|otp|security|verif|one-?time|c[oó]digo|codice|kode?n?\b|koodi/i.test(
          [...['id', 'name', 'autocomplete', 'aria-label', 'placeholder'].map(name => input.getAttribute(name) || ''), ...[...(/** @type {any} */ (input).labels || [])].map(textOf)].join(' '),
        ),
    );

  // ---- whether the application could go on from here

  const fields = 'input:not([type=hidden]):not([type=submit]):not([type=button]), select, textarea';
  // An element that covers a form replaces it, for example a confirmation or a question.
  /**
   * Whether something outside of `whole` lies over the element; null when it is out of sight.
   * @param {Element} element
   * @param {Element} whole
   */
  const hidden = (element, whole) => {
    const box = element.getBoundingClientRect();
    const tree = /** @type {Document | ShadowRoot} */ (element.getRootNode());
    const top = tree.elementFromPoint(box.x + box.width / 2, box.y + box.height / 2);
    return top && !around(whole, top) && !around(top, whole);
  };
  /** @param {Element} form */
  const covered = form => {
    // A message may belong to the form and cover all its questions.
    if (isOnlyLine(form)) return true;
    const isMessage = (/** @type {Element} */ part) => around(form, part) && shown(part) && !cookieNotice(part) && !deepAll(part, fields).some(shown);
    if (deepAll(form, 'dialog:modal, [aria-modal=true]').some(isMessage)) return true;
    const met = deepAll(form, `${fields}, button`).filter(shown).map(element => hidden(element, form));
    return met.includes(true) && !met.includes(false);
  };
  /** Whether a talk takes no more lines. @param {Element} form */
  const isOver = form => isOnlyLine(form) && !deepAll(form, fields).some(field => usable(field) && !(/** @type {any} */ (field).disabled));
  const roots = root === '' ? [] : deepAll(document, root).filter(form => shown(form) && deepAll(form, fields).some(usable) && !(!before && isOver(form)));

  // ---- what stays or comes when an application was taken

  /** The form around a button, also where the page has made none of it. @param {Element} button */
  const formOf = button => {
    let at = nearest(button, 'form') || up(button);
    while (at && at.localName !== 'form' && !deepAll(at, fields).length) at = up(at);
    return at;
  };
  const page = /** @type {any} */ (window);
  /** @param {Element} form */
  const namesIn = form =>
    deepAll(form, fields).map(field =>
      // Many ids contain a number that grows each time the field is drawn.
      (field.getAttribute('name') || field.id || field.getAttribute('placeholder') || '').replace(/\d+/g, ''),
    );
  /** @param {Element} form */
  const holdsHim = form =>
    email !== '' && deepAll(form, 'input').some(field => /** @type {HTMLInputElement} */ (field).value.includes(email));
  /** With the steps that aren't shown. @param {Element} form */
  const whole = form => nearest(form, 'form') || form;
  if (before) page.__qlFilled = roots.map(whole).filter(holdsHim).flatMap(namesIn);
  // Many pages leave the sent form in place, with their thanks on its button or in place of it.
  const askedIn = (/** @type {Element[]} */ forms) => forms.flatMap(form => deepAll(form, fields)).filter(usable).map(field => field.getAttribute('name') || field.id);
  const canPress = (/** @type {Element} */ button) => shown(button) && !button.matches(':disabled, [aria-disabled=true]');
  const pressable = () => deepAll(document, final || 'x').filter(canPress);
  if (before) Object.assign(page, {__qlAsked: askedIn(roots), __qlFinal: pressable().map(wordsOn)});
  const isSpent = () => {
    const words = page.__qlFinal || [], asked = page.__qlAsked || [];
    const stands = (/** @type {HTMLElement} */ button) => words.includes(wordsOn(button)) && canPress(button);
    return words.length > 0 && askedIn(roots).every(name => asked.includes(name)) && !pressable().length && !deepAll(document, 'button, input[type=submit], [role=button], a').some(stands);
  };
  const pressedNow = before ? undefined : deepAll(document, final || 'x').filter(shown).map(wordsOn).find(words => !(page.__qlFinal || []).includes(words));
  /** Whether this is the form that was sent, emptied for the next application. @param {Element} part */
  const emptied = part => {
    const form = whole(part),
      names = namesIn(form);
    // A drawn list may have a different field while it is blank.
    const others = names.filter(name => !(page.__qlFilled || []).includes(name)).length;
    return !before && names.length > 1 && !holdsHim(form) && 4 * others <= names.length;
  };
  const unfinished = new RegExp(
    `(?<!\\p{L})(${[
      'almost (there|done)|(one|a) (more|last|final) (step|thing(?!\\W+(if you|optional)))|last step|final step|to (complete|finish) your application',
      '(mais|falta) (um|uma|s[óo]) (passo|etapa)|[úu]ltim[ao] (passo|etapa|paso)|quase l[áa]|casi (listo|est[áa])|para (concluir|completar|finalizar) (a |sua |tu )',
      'fast (fertig|geschafft)|noch ein(en)? (letzte[rn]? )?schritt|letzte[rn]? schritt|um (deine|ihre|die) bewerbung (abzuschl|zu )',
      'presque (fini|termin)|(derni[èe]re|encore une) [ée]tape|pour (terminer|compl[ée]ter|finaliser) (ta|votre)|quasi (fatto|finito)|(ultimo|ancora un) pass|per (completare|concludere) la',
      'bijna klaar|(nog ([ée]{2}n)|laatste) stap|om je sollicitatie|prawie gotow|ostatni krok|jeszcze jeden krok|(aby|[żz]eby) (doko[ńn]|zako[ńn])',
      '(n[äæ]stan|nesten|n[æa]sten) (klar|f[äæ]rdig|ferdig|i m[åa]l)|(sist[ae]|sidste|ett|et) (steg|trin|skritt)|f[öo]r att slutf[öo]ra|for [åa] fullf[øo]re|for at (gennem|fuld)f[øo]re|posledn[íi] krok|viimeinen vaihe',
      '(step|schritt|[ée]tape|etapa|passo|paso|stap|krok|steg|trin|vaihe) \\d',
    ].join('|')})`,
    'iu',
  );
  /**
   * Whether a button belongs to optional questions, such as how it went, or where one has heard of the job.
   * @param {Element} button
   */
  const asksAside = button => {
    const form = formOf(button);
    const needed = 'input[type=email], input[type=tel], input[type=file], input[type=password], [required], [aria-required=true]';
    return (
      !!form &&
      deepAll(form, fields).some(shown) &&
      !deepAll(form, needed).length &&
      !unfinished.test(textOf(up(form) || form)) &&
      !roots.some(one => around(one, button))
    );
  };
  const beside =
    'header, nav, footer, aside, [role=search], [role=banner], [role=navigation], [role=contentinfo], ' +
    '[role=complementary]';
  const dialogs = 'dialog[open], [role=dialog], [role=alertdialog], [aria-modal=true]';
  if (before) page.__qlDialogs = deepAll(document, dialogs).filter(shown).map(textOf);
  const goesOn = new RegExp(waysOn, 'i');
  const answers =
    'answers?|responses?|feedback|survey|resp(ostas?|uestas?)|encuesta|antwort(en)?|umfrage|r[ée]ponses?|avis|sondage|rispost[ae]|sondaggio|antwoord(en)?|enqu[êe]te|odpowied[źz]i?|ankiet[ęe]|svar(en|et)?|enk[äa]t(en)?|odpov[ěe][dď]i?|vastau\\p{L}+';
  const plain = new RegExp(`^\\P{L}*((${answers}) )?(${sendWords})( (\\p{L}{1,5} )?(${answers}))?\\P{L}*$`, 'iu');
  const applies = new RegExp(offerText, 'i');
  /** Whether it leads to a form, for this job or another, and ends none. @param {Element} button @param {string} says */
  const opensForm = (button, says) => {
    const own = nearest(button, 'form'), form = formOf(button);
    return applies.test(says) && !(form && deepAll(form, fields).some(field => nearest(field, 'form') === own && !nearest(field, beside) && shown(field)));
  };
  /** A box for one's address, as for news of other jobs. @param {Element} button */
  const subscribes = button => {
    const form = nearest(button, 'form');
    return !!form && deepAll(form, fields).filter(shown).length === 1 && !!deepAll(form, 'input[type=email]').length;
  };
  const sends = new RegExp(String.raw`(?<!\p{L})(${sendWords}|finish|complete|finalizar|concluir)(?!\p{L})`, 'iu');
  const lettersOf = (/** @type {Element} */ part) => textOf(part).replace(/\P{L}+/gu, ' ').trim();
  /** What stands side by side there, whatever number or tick it has. @param {HTMLElement} button */
  const rowOf = button => {
    let part = /** @type {HTMLElement} */ (button), row = up(part);
    while (row && lettersOf(row) === lettersOf(part)) row = up((part = row));
    return childrenOf(row).filter(lettersOf);
  };
  /**
   * Whether a button is the name of a step. Those stand in a row above the button that sends, and stay there.
   * @param {HTMLElement} button
   */
  const namesStep = button => {
    const row = rowOf(button).map(lettersOf);
    return (page.__qlRows || []).some((/** @type {string[]} */ old) => old.length === row.length && old.some(name => row.includes(name)));
  };
  const wordsOf = (/** @type {HTMLElement} */ button) =>
    textOf(button) || /** @type {any} */ (button).value || button.getAttribute('aria-label') || '';
  const pressed = deepAll(document, 'button, input[type=submit], input[type=button], [role=button]'), buttons = [...pressed, ...drawnButtons(document, goesOn)];
  if (before)
    page.__qlBeside = [...buttons, ...deepAll(document, 'a')]
      .filter(button => roots.length > 0 && shown(button) && !roots.some(form => around(form, button)))
      .map(wordsOf);
  /** Whether it stood beside the form before that was sent, and still does. @param {Element} button @param {string} says */
  const stoodBeside = (button, says) => {
    const form = nearest(button, 'form');
    return (page.__qlBeside || []).includes(says) && !(form && deepAll(form, fields).some(shown));
  };
  // A dialog without questions. The page behind it doesn't go on, and waits for nobody.
  const message = deepAll(document, 'dialog[open], [aria-modal=true]').find(part => shown(part) && !cookieNotice(part) && !deepAll(part, fields).some(shown));
  const isBehind = (/** @type {Element} */ button) => message !== undefined && !around(message, button);
  let aside = false;
  const wayOn = () => {
    if (before) {
      const ends = pressable(), isOver = (/** @type {Element} */ part) => ends.length > 0 && ends.every(end => precedes(part, end) && !around(part, end));
      page.__qlRows = buttons.map(rowOf).filter(row => row.length > 1 && row.every(isOver)).map(row => row.map(lettersOf));
    }
    for (const button of buttons) {
      if (/** @type {HTMLButtonElement} */ (button).disabled || !shown(button) || nearest(button, beside) || cookieNotice(button)) continue;
      if (hidden(button, button) || isBehind(button)) continue;
      const says = wordsOf(button);
      // A question such as "Are you of legal age?" may cover the page all the time.
      const dialog = GOES_BACK.test(says) ? nearest(button, dialogs) : null;
      const asks = dialog !== null && !(page.__qlDialogs || []).includes(textOf(dialog));
      if (!asks && (!goesOn.test(says) || opensForm(button, says) || (!sends.test(says) && stoodBeside(button, says)) || subscribes(button) || namesStep(button))) continue;
      const form = formOf(button);
      if (form && !asks && isOnlyLine(form)) continue;
      if (form && !asks && emptied(form)) continue;
      if (asks || !plain.test(says) || !asksAside(button)) return clean(says);
      aside = true;
    }
    return '';
  };
  /** Whether the page offers to apply, as postings do. Somebody who has applied also sees links to other postings. */
  const offersToApply = () => {
    const offers = deepAll(document, 'button, [role=button], a').filter(
      button => applies.test(wordsOn(button)) && shown(button) && !nearest(button, beside) && !stoodBeside(button, wordsOf(button)),
    );
    const isListed = (/** @type {any} */ one) => offers.some((/** @type {any} */ other) => one.href && other.href && other.href !== one.href && wordsOn(other) === wordsOn(one));
    return !offers.every(isListed);
  };
  /** A button that no page has by chance once all is done: "Sign", "Start test". It may wait for him. */
  const waitsForHim = () => {
    const shops = /(?<!\p{L})(cart|basket|carrinho|carrito|warenkorb|panier|carrello|winkelwagen|koszyka?|varukorg\p{L}*|kurv\p{L}*)(?!\p{L})/iu;
    const idle = [CLOSES, GOES_BACK, IS_DONE, TURNS, DECLINES, SKIPS, shops];
    const said = pressed
      .filter(button => shown(button) && !isBehind(button) && !nearest(button, beside) && !cookieNotice(button) && !subscribes(button))
      .map(button => ({button, says: clean(wordsOf(button))}))
      .filter(({button, says}) => /\p{L}{2}/u.test(says) && !opensForm(button, says) && !stoodBeside(button, says));
    if (said.some(({says}) => DECLINES.test(says) || SKIPS.test(says))) return '';
    return said.find(({says}) => !idle.some(words => words.test(says)))?.says || '';
  };
  const part = openPart();
  return {
    url: location.href,
    ready: pages.some(page => page.readyState === 'loading') ? 'loading' : document.readyState,
    title: document.title,
    body,
    around: pages.flatMap(page => deepAll(page, 'a, button, nav, footer, [role=button], [role=navigation], [role=contentinfo]')).filter(shown).map(part => part.innerText || '').join('\n'),
    heading: textAt('h1, h2'),
    success: success.map(textAt),
    root: roots.some(form => !emptied(form)),
    covered: roots.length > 0 && roots.every(covered),
    spent: !before && roots.length > 0 && isSpent(),
    button: pressedNow || '',
    errors: textAt(errors),
    code: asksForCode.test(body) && takesCode(),
    wayOn: part ? wordsOn(part) : wayOn(),
    part: part !== null,
    aside,
    awaits: before ? '' : waitsForHim(),
    offers: offersToApply(),
  };
}
