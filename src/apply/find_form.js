/**
 * Looks for the application form once. It compares all forms of the page, and the smallest element around all fields,
 * because many sites have forms without a form element.
 * @param {string} submitText
 * @param {string} nextText
 * @param {string} title of the job: "Registered Nurse" registers nobody
 * @param {string[]} beside what stood beside the application's steps, as `signOfForm` names it
 * @param {boolean} [came] by a button of the posting: such a page needs no word of what it is for
 */
(submitText, nextText, title, beside, came = false) => {
  const submits = new RegExp(submitText, 'i'),
    leads = new RegExp(nextText, 'i');
  const leadsOn = {test: (/** @type {string} */ words) => leads.test(words) || LEADS_TO.test(words)};
  const makesAccount =
    /create (an |your )?account|sign up|\bregister\b|criar (uma |sua )?conta|crie sua conta|cadastr|registr/i;
  const searches = /\b(search|busca|buscar|pesquisa|pesquisar|procurar|keywords?)\b/i;
  // Other forms on employers' pages, recognised by their heading or button.
  const another =
    /\b(job|career) ?(alerts?|notices|notifications)\b|\b(create|set up|activate) (an? |my |your )?alert\b|\b(e-?mail|notify|tell) me (when|about|of)\b|\balerts?\b.*\b(jobs?|email)|newsletter|subscri(be|ption)|(refer|recommend) (a|this|some)|e?mail (this|to) (job|a friend)|contact us|get in touch|(leave|post) a (comment|reply)|post comment|send (us )?(a )?message|feedback|not ready|remind me|keep me (posted|updated)|stay (in touch|connected|informed)|(join|talent) (our )?(community|network|pool)|notify me|(alertas?|avisos?) de (vagas?|empleos?|trabajo|emprego)|avise-me|me avise|assin(e|ar)|subscrev|suscr[ií]b|indi(que|car) (um|uma|a) (amig|colega|pessoa)|recom(i|e)enda a|fale conosco|contate-nos|cont[aá]ctanos|deixe (a )?sua mensagem|kontaktieren sie|kontaktformular|stellenalarm|job ?abo|alerte emploi|contactez-nous|parrain/i;
  /** Texts of forms in which one asks to be called back. These aren't applications. */
  const callsBack = /call ?(me )?back|r[üu]ckruf|zur[üu]ckrufen|rappele|[êe]tre rappel|terugbel|bel (me|mij)|ll[áa]m(a|e|en)me|me llamen|lig(ue|a|uem)-me|richiam|oppring|ring mi?g|oddzwo/i;
  /** Texts for people who already have an account or an application. */
  const returns =
    /\b(sign|log)[ -]?(in|on)\b|\blogin\b|welcome back|returning|forgot|(track|check|view) (your|my) application|application status|^\W*(entrar|acessar|anmelden)\b|(entre|acesse|acessar|entrar) (com|na|em|a) |j[áa] (tenho|tem|possui) (conta|cadastro)|inici(ar|a|e) sesi[óo]n|ya tienes (una )?cuenta|einloggen|se connecter|esquec(i|eu)|olvidaste/i;
  const aboutPerson =
    /e-?mail|correo|\b(first|last|full|given|family|legal|your)?[-_ ]?name\b|surname|\b(sobre)?nome\b|\bnombres?\b|apellido|phone|mobile|telefon|tel[eé]fono|celular|\b(vor|nach)name\b|pr[ée]nom|\bnom\b|\bcpf\b/i;
  const offers = /^\W*(jetzt )?(apply|aplicar|bewerb|candidat|inscri|postul|solicit|sollicit)/i;
  /** @param {Element} element @param {string} name */
  const attribute = (element, name) => element.getAttribute(name) || '';
  /** @param {Element} element */
  const typeOf = element =>
    element.localName === 'input' ? (attribute(element, 'type') || 'text').toLowerCase() : element.localName;
  /** A list of choices that has a question of its own. @param {any} element */
  const asksByList = element => isListField(element) && [...(element.labels || [])].some(label => textOf(label) !== '' && !searches.test(textOf(label)));
  /** @param {Element} element */
  const isSearch = element => {
    const form = element.closest('form');
    return (
      (typeOf(element) === 'search' && !asksByList(element)) ||
      attribute(element, 'role') === 'searchbox' ||
      /^(q|query|search|s|keywords?)$/i.test(attribute(element, 'name')) ||
      searches.test(attribute(element, 'placeholder')) ||
      searches.test(attribute(element, 'aria-label')) ||
      (form !== null && (attribute(form, 'role') === 'search' || (/(?<!re)search|busca/i.test(attribute(form, 'action')) && !APPLIES.test(attribute(form, 'action')) && !/^post$/i.test(attribute(form, 'method')))))
    );
  };
  /** @param {Element} element */
  const controlsOf = element => [
    ...deepAll(element, 'button, input[type=submit], input[type=button], [role=button]').filter(shown),
    ...drawn.filter(button => around(element, button)),
  ];
  const drawn = drawnButtons(document, new RegExp(`${submitText}|${nextText}`, 'i'));
  /** @param {Element} heading */
  const besideTitle = heading => clean(textOf(heading).toLowerCase().replace(clean(title).toLowerCase(), ' '));
  const headings = 'h1, h2, h3, h4, h5, h6, legend, [role=heading]';
  /** The heading in a form, or the nearest one before it. @param {Element} form */
  const headingOf = form => {
    const own = deepAll(form, headings).find(shown);
    if (own) return besideTitle(own);
    for (let at = /** @type {Element | null} */ (form), level = 0; at && level < 4; at = up(at), ++level)
      for (let before = at.previousElementSibling; before; before = before.previousElementSibling) {
        const found = before.matches(headings) ? before : [...before.querySelectorAll(headings)].at(-1);
        if (found && shown(found)) return besideTitle(found);
      }
    return '';
  };
  /** @param {Element} element */
  const namesOf = element => ['id', 'class', 'action'].map(name => attribute(element, name)).join(' ');
  const forms = deepAll(document, 'form, [role=form]');
  /** What is said right around a form, in a box that holds no other question. @param {Element} form */
  const saidAround = form => {
    let box = up(form);
    while (box && textOf(box) === textOf(form)) box = up(box);
    return box && deepAll(box, `${FIELDS}, iframe`).every(part => around(form, part)) ? besideTitle(box).slice(0, 300) : '';
  };
  const others = forms.filter(form => {
    if (beside.includes(signOfForm(form))) {
      form.setAttribute('data-ql-skip', ''); // it isn't even read if the page has no form for applying
      return true;
    }
    // A form that only asks for an e-mail address often says in or around itself what it is for.
    const isAlone = deepAll(form, FIELDS).filter(usable).length < 2;
    const alone = isAlone ? textOf(form).slice(0, 300) : '', near = isAlone ? saidAround(form) : '';
    if (isAlone && controlsOf(form).map(wordsOn).some(text => callsBack.test(text) && !APPLIES.test(text))) return true;
    if (another.test(near) && !APPLIES.test(near)) return true;
    const words = [headingOf(form), alone, ...controlsOf(form).map(wordsOn)];
    const applying = words.some(text => APPLIES.test(text) && !another.test(text));
    return !applying && another.test([...words, namesOf(form).replace(/[-_/]/g, ' ')].join(' | '));
  });

  // Beside many forms there is a sign-in for people with an account.
  const askedIn = (/** @type {HTMLElement} */ form) => deepAll(form, FIELDS).filter(field => shown(field) && !/^(submit|button|reset|image)$/.test(typeOf(field)));
  const signIns = forms.filter(form => {
    const fields = askedIn(form);
    return fields.length < 4 && fields.filter(field => typeOf(field) === 'password').length === 1;
  });
  const asksMore = (/** @type {HTMLElement} */ form) => {
    const fields = others.includes(form) ? [] : askedIn(form);
    return fields.length > 2 && fields.every(field => typeOf(field) !== 'password') && (fields.length > 5 || deepAll(form, 'input[type=file]').length > 0);
  };
  if (signIns.length && forms.some(asksMore)) others.push(...signIns);

  // Nobody can fill in what lies behind a dialog with questions, unless that only offers a newsletter.
  const dialog = deepAll(document, 'dialog:modal, [aria-modal=true]').find(
    part => shown(part) && !cookieNotice(part) && deepAll(part, FIELDS).some(usable) && !another.test(textOf(part).slice(0, 300)),
  );
  const fillableBy = (/** @type {string} */ kinds) =>
    deepAll(document, kinds).filter(
      element =>
        (!dialog || around(dialog, element)) &&
        (element.matches('button[role=radio], button[role=checkbox], button[role=switch]') || !/^(hidden|submit|button|image|reset)$/.test(typeOf(element))) &&
        !(/** @type {HTMLInputElement} */ (element).disabled) &&
        usable(element) &&
        !nearest(element, AROUND) &&
        !cookieNotice(element) &&
        !others.some(form => around(form, element)) &&
        !isSearch(element),
    );
  const real = fillableBy('input, select, textarea, [role=combobox]');
  // a step may only have drawn fields
  const fillable = real.length ? real : fillableBy('[role=radio], [role=checkbox], [role=switch]');
  const passwords = deepAll(document, 'input[type=password]').filter(shown);
  const heading = (
    deepAll(document, 'h1, h2, h3, legend, [role=heading]').filter(shown).map(textOf).find(Boolean) || largestWords()
  ).slice(0, 160);

  /** @param {number} count @param {Element | null} scope */
  const wallOf = (count, scope) => {
    if (!count) return '';
    return count > 1 || makesAccount.test(textOf(scope).slice(0, 3000)) ? 'account' : 'login';
  };
  const none = {root: '', fields: 0, file: false, application: false, begins: '', applies: false, wall: '', heading};
  const stampOf = (/** @type {Element} */ element) => {
    const stamp = attribute(element, 'data-ql-root') || nextId();
    element.setAttribute('data-ql-root', stamp);
    return `[data-ql-root="${CSS.escape(stamp)}"]`;
  };
  const speaksOfIt = () => APPLIES.test(`${document.title} ${textOf(document.body).slice(0, 4000)}`);
  // Some forms begin with a question that is answered by a click, and each answer leads on to the next one. But similar
  // buttons ask how one wants to apply, or whether the page was helpful.
  const leadsElsewhere = (/** @type {string} */ words) =>
    [makesAccount, returns, another, /helpful|useful|hilfreich|[úu]til|account|konto|\bconta\b|cuenta|compte/i].some(other => other.test(words));
  const howTo = new RegExp(`^\\W*(how|wie|comment|c[óo]mo|come|hoe|jak|hur|hvordan|miten)\\b.*(${APPLIES.source})`, 'i');
  const aboutPage = /privac|datenschutz|impressum|imprint|mentions|legal|terms|\bagb\b|cookie/i;
  /** Whether these options are the only things on the page that can be clicked. @param {HTMLElement[]} choices */
  const isAll = choices =>
    [...controlsOf(document.body), ...deepAll(document.body, 'a[href]').filter(shown)].every(
      way => choices.some(choice => around(choice, way)) || nearest(way, AROUND) || cookieNotice(way) || TURNS.test(wordsOn(way)) || aboutPage.test(wordsOn(way)),
    );
  // The page speaks to the candidate: "Your location", "I am …". "More about us" doesn't.
  const speaksToHim =
    /(…|\.\.\.|[:*✱])\s*$|(?<!\p{L})(i|i['’]m|my|your?|ich|mein\p{L}*|du|dein\p{L}*|sie|ihre?|je|mon|ma|mes|tu|ton|ta|tes|votre|vos|eu|meus?|minhas?|seus?|suas?|yo|mis?|tus?|sus?|mio|mia|tuo|tua|mijn|jouw|uw|jag|min|mitt|ditt?|jeg|mit|m[óo]j|moja|tw[óo]j|twoja)(?!\p{L})/iu;
  /** @param {Clicked} clicked */
  const isQuestion = ({choices, words, over}) =>
    over !== null && !howTo.test(textOf(over)) && !leadsElsewhere(textOf(over)) &&
    !words.some(text => [APPLIES, submits, leads].some(other => other.test(text)) || leadsElsewhere(text)) &&
    (/\?\W*$/.test(textOf(over)) || ((speaksToHim.test(textOf(over)) || isPromptText(textOf(over))) && isAll(choices)));
  const clicked = askedByClicks(document.body).filter(isQuestion);
  const nothing = () => {
    const asked = passwords.length ? undefined : clicked[0]?.box;
    const page = asked && nearest(asked, 'main, body');
    if (page && (came || speaksOfIt())) return {...none, root: stampOf(asksAnything(page) ? boxAround(/** @type {HTMLElement} */ (asked)) : page), begins: 'asks', applies: true};
    // Some applications begin with a page that only asks for his agreement.
    const ways = [...controlsOf(document.body), ...deepAll(document.body, 'a[href]').filter(shown)];
    const agreeing = passwords.length ? [] : ways.filter(button => agrees(wordsOn(button)) && !nearest(button, AROUND) && !cookieNotice(button));
    if (agreeing.length !== 1 || !agreeing[0]) return {...none, wall: wallOf(passwords.length, document.body)};
    return {...none, root: stampOf(plainBox(agreeing[0])), begins: 'agrees', applies: speaksOfIt()};
  };
  if (!fillable.length) return nothing();

  const candidates = forms.slice();
  let common = up(fillable[0]);
  // Lists that are drawn as buttons belong to the form, and so do buttons that add a job or a school.
  const addsEntry = new RegExp(
    `^\\W*(${ADDS})( (another|more|new|an?|work|job|employ\\w*|experience|education|position|school|degree|history|outr[oa]|otr[oa]|experi[eê]ncia|forma[cç][aã]o|experiencia|educaci[oó]n))*\\W*$`,
    'i',
  );
  const lists = controlsOf(document.body).filter(
    button => (button.matches('[aria-haspopup=listbox]') || addsEntry.test(wordsOn(button))) && seen(button) && !nearest(button, AROUND),
  );
  const drawnOnes = clicked.flatMap(({choices}) => choices);
  while (common && ![...fillable, ...lists, ...drawnOnes].every(field => around(/** @type {Element} */ (common), field))) common = up(common);
  // The button that ends a form stands behind its fields. If none has such words, any button counts, because the last
  // question may contain a button too.
  const end = fillable.at(-1);
  const adds = new RegExp(`^\\W*(${ADDS})(?!\\p{L})`, 'iu'); // a button that adds the typed text to a list
  const leadsAway = (/** @type {Element} */ button) => submits.test(wordsOn(button)) || leadsOn.test(wordsOn(button));
  const behind = controlsOf(document.body).filter(
    button => end && precedes(end, button) && !nearest(button, AROUND) && (leadsAway(button) || !(adds.test(wordsOn(button)) || UPLOADS.test(wordsOn(button)))),
  );
  /**
   * The buttons of a form, without those that belong to its fields, such as the one that opens a calendar.
   * @param {Element} form
   */
  const waysFrom = form => {
    const last = fillable.filter(field => around(form, field)).at(-1);
    return controlsOf(form).filter(
      button =>
        leadsAway(button) ||
        (!button.matches('[aria-haspopup=dialog], [aria-haspopup=grid], [aria-haspopup=listbox]') &&
          (!last || precedes(last, button))),
    );
  };
  const boxWith = (/** @type {Element[]} */ buttons, /** @type {string} */ whole) => {
    // If a form has no button, the one behind it belongs to it.
    const ends = (/** @type {Element} */ box) => box.matches(whole) || (box.localName === 'form' && waysFrom(box).length > 0);
    let box = common;
    while (box && !ends(box) && !buttons.some(button => around(/** @type {Element} */ (box), button))) box = up(box);
    return box && !ends(box) ? box : null;
  };
  const ending = behind.filter(leadsAway);
  const ended = boxWith(behind, 'body, main');
  // In a form with a button of its own, no part is a form by itself, even if the other parts ask nothing.
  const whole = common && nearest(common, 'form, [role=form]');
  common = boxWith(ending, 'body') || ended || (whole && waysFrom(whole).length ? whole : common);
  // Without any button, the form goes on by itself and shows the next questions in the same place.
  const exits = behind.length ? behind : controlsOf(document.body);
  if (common && !nearest(common, 'form, [role=form]') && !exits.some(way => around(/** @type {Element} */ (common), way)))
    common = nearest(common, 'main, body');
  /** The words by which a field is judged. @param {Element} field @param {Element} form */
  const wordsFor = (field, form) => {
    const {labels} = /** @type {HTMLInputElement} */ (field);
    const names = ['type', 'name', 'id', 'placeholder', 'aria-label', 'autocomplete'].map(name => attribute(field, name));
    let near = up(field); // older pages have the label in the next cell of a table
    for (let level = 0; near && near !== form && !textOf(near) && level < 3; ++level) near = up(near);
    const alone = fillable.every(other => other === field || !around(form, other));
    const label = textOf(labels && labels[0]) || (near === form && !alone ? '' : textOf(near).slice(0, 80));
    return [label, ...names].join(' | ');
  };
  // Forms with their own address and button aren't parts of one form. Neither is a calculator beside them, which has a
  // button but asks nothing about a person.
  const holders = [...new Set(fillable.map(field => nearest(field, 'form')))];
  const ownForms = holders.filter(form => form !== null);
  const ends = (/** @type {Element} */ form) => deepAll(form, '[type=submit], button:not([type])').length > 0;
  const goesTo = (/** @type {Element} */ form) => ends(form) && form.getAttribute('action');
  const isOfTool = (/** @type {Element} */ field) => {
    const pressed = (/** @type {Element} */ box) => controlsOf(box).filter(button => !button.matches('[aria-haspopup]'));
    let box = up(field);
    while (box && !pressed(box).length) box = up(box);
    return (
      box !== null && !ownForms.some(form => around(/** @type {Element} */ (box), form)) && !pressed(box).some(leadsAway) &&
      !fillable.some(other => around(/** @type {Element} */ (box), other) && (/^(email|tel|file|textarea)$/.test(typeOf(other)) || aboutPerson.test(wordsFor(other, /** @type {Element} */ (box)))))
    );
  };
  const areApart =
    holders.length > 1 && ending.every(button => nearest(button, 'form')) &&
    (ownForms.length > 1 ? ownForms.every(goesTo) && new Set(ownForms.map(goesTo)).size === ownForms.length : ownForms.every(ends)) &&
    fillable.every(field => nearest(field, 'form') || isOfTool(field));
  if (common && !candidates.includes(common) && !areApart) candidates.push(common);

  const weighed = candidates
    .map(element => {
      const fields = fillable.filter(field => around(element, field));
      const zone = deepAll(element, '[class*="dropzone" i], [class*="drop-zone" i], [class*="upload" i]').some(
        part => seen(part) && UPLOADS.test(textOf(part)), // the file input itself may stand elsewhere
      );
      const has = /** @param {string} type */ type =>
        fields.some(field => typeOf(field) === type) || (type === 'file' && zone);
      const buttons = controlsOf(element).filter(button => submits.test(wordsOn(button))).length;
      const names = namesOf(element);
      const score =
        fields.length +
        (has('file') ? 6 : 0) +
        (has('email') ? 2 : 0) +
        (has('textarea') ? 1 : 0) +
        2 * Math.min(buttons, 2) +
        (APPLIES.test(names) ? 3 : 0) -
        (fields.length < 2 && !has('file') ? 5 : 0);
      return {
        element,
        score,
        names,
        buttons,
        fields: fields.length,
        file: has('file'),
        size: deepAll(element, '*').length,
      };
    })
    .filter(candidate => candidate.fields > 0)
    .sort((a, b) => b.score - a.score);
  const top = weighed[0];
  if (!top) return nothing();
  let best = top;
  // The parts that a heading unfolds belong to the form. So do folded parts before the button that sends everything.
  const folded = deepAll(top.element, FIELDS).filter(field => !rendered(field) && !/^(hidden|submit|button)$/.test(typeOf(field)));
  const opened = folded.length ? deepAll(top.element, HEADS).flatMap(head => foldedBy(head) || []) : [];
  const leavesParts = (/** @type {typeof top} */ candidate) =>
    folded.some(field => {
      const part = up(field);
      const before = top.buttons > 0 && !candidate.buttons && part !== null && !rendered(part);
      return !around(candidate.element, field) && (before || opened.some(one => around(one, field)));
    });
  for (const candidate of weighed)
    if (
      !leavesParts(candidate) &&
      candidate.score >= 0.8 * top.score &&
      candidate.fields >= Math.ceil(0.8 * top.fields) &&
      candidate.size < best.size
    )
      best = candidate;

  // Forms that are saved one by one, some of them still folded, belong to the button that sends them all.
  const sending = controlsOf(document.body).find(button => /** @type {any} */ (button).disabled && submits.test(wordsOn(button)) && !asksAnything(nearest(button, 'form') || button));
  const parts = sending ? forms.filter(form => !others.includes(form) && deepAll(form, FIELDS).length > 0 && !nearest(form, AROUND)) : [];
  if (parts.includes(/** @type {any} */ (top.element)) && !parts.every(asksAnything)) {
    let whole = up(sending || top.element);
    while (whole && !parts.every(part => around(/** @type {Element} */ (whole), part))) whole = up(whole);
    if (whole) best = {...top, element: whole};
  }

  // A form for something else on the same page, such as a booking: "Arriving, leaving, guests: check availability".
  const tool =
    ended !== common &&
    ending.every(button => offers.test(wordsOn(button))) &&
    !fillable.some(field => /^(email|tel|file|textarea)$/.test(typeOf(field)) || aboutPerson.test(wordsFor(field, best.element)));
  // A later step that is already in the page may ask for the résumé.
  const ours = nearest(best.element, 'form');
  const wantsResume = ours !== null && best.fields > 1 && deepAll(ours, 'input[type=file]').length > 0 && RESUME.test(ours.textContent || '');
  let application =
    best.file ||
    wantsResume ||
    (best.fields >= 3 &&
      !tool &&
      (best.buttons > 0 ||
        [textOf(best.element).slice(0, 4000), heading, document.title, best.names].some(text => APPLIES.test(text))));
  const own = passwords.filter(password => around(best.element, password)).length;
  // If the résumé is asked for too, the form creates an account and doesn't sign in.
  const wall = own && best.file ? 'account' : wallOf(own, best.element) || (application ? '' : wallOf(passwords.length, document.body));

  /** @param {Element} element */
  const waysOf = element =>
    [...waysFrom(element), ...deepAll(element, 'input[type=image], a[href^="javascript:"]').filter(shown)].map(wordsOn);
  /**
   * Whether an element may be the first step of an application: it "asks" about a person, or only "leads" on.
   * @param {Element} element
   */
  const beginningOf = element => {
    const all = waysOf(element),
      ways = all.filter(text => leadsOn.test(text) || submits.test(text) || returns.test(text));
    const words = [headingOf(element), ...ways];
    const asks = fillable.some(field => around(element, field) && aboutPerson.test(wordsFor(field, element)));
    // "Do you have a professional registration?" isn't about an account.
    if (words.some(text => returns.test(text) || (asks && makesAccount.test(text) && !APPLIES.test(text)))) return '';
    if (passwords.some(password => around(element, password))) return '';
    if (asks && all.length) return 'asks';
    const only = all.length === 1 && ![...words, ...all].some(text => searches.test(text));
    // Without any button, answering the question leads on.
    if (!all.length && /\?\W*$/.test(headingOf(element)) && fillable.every(field => !around(element, field) || field.matches('[type=radio], [role=radio]'))) return 'leads';
    return only || ways.some(text => leadsOn.test(text)) ? 'leads' : '';
  };
  let begins = '';
  // Many pages ask new candidates for little, and show a sign-in for others beside it.
  if (!application || (own && wall === 'login' && !best.file)) {
    // "Submit application" ends an application even if its last page has few questions.
    const sends = (/** @type {typeof top} */ {element}) => Number(waysOf(element).some(text => submits.test(text) && APPLIES.test(text)));
    for (const candidate of weighed.slice().sort((a, b) => sends(b) - sends(a) || a.size - b.size)) {
      const kind = beginningOf(candidate.element);
      if (!kind || (begins && kind !== 'asks')) continue;
      best = candidate;
      begins = kind;
      if (kind === 'asks') break;
    }
    if (begins) application = false;
  }

  const ways = waysOf(best.element);
  // Below a posting, only an application asks for all this, especially if the page names the job.
  const titled = title !== '' && [heading, document.title].some(text => clean(text).toLowerCase().includes(clean(title).toLowerCase()));
  const wanted = fillable.filter(field => around(best.element, field)).map(field => wordsFor(field, best.element));
  const asksFor = (/** @type {RegExp} */ words) => wanted.some(text => words.test(text));
  const asksMuch =
    best.fields >= (titled ? 3 : 5) &&
    asksFor(/e-?mail|correo/i) &&
    (asksFor(/\btel\b|phone|mobile|telefoo?n|tel[eé]fono|celular|m[oó]vil|handy/i) || (titled && wanted.filter(text => aboutPerson.test(text)).length > 1));
  // A later step that is already in the page may ask for a file.
  const wantsFile = deepAll(best.element, 'input[type=file]').length > 0;
  const speaks =
    (!ways.length || ways.some(text => leadsOn.test(text))) &&
    (asksMuch ||
      wantsFile || [headingOf(best.element) || heading, best.names, location.pathname, ...ways].some(text => APPLIES.test(text)));
  // In a chat, the field for the answer is sometimes in its own line and sometimes beside the text.
  const line = fillable.filter(field => around(best.element, field)), talk = line.length === 1 && line[0] ? talkOver(line[0]) : null;
  let root = /** @type {Element | null} */ (best.element);
  while (root && talk && !around(root, talk)) root = up(root);
  return {
    root: stampOf(root || best.element),
    fields: best.fields,
    file: best.file,
    application,
    begins,
    applies: speaks,
    wall,
    heading,
  };
};
