/**
 * Finds the buttons and links that lead to this posting's application, the most likely one first. The order is: those
 * that offer to apply, those that only lead on from a page without questions, and the only button of such a page.
 * Buttons come before links, the page's content before its menu, and short texts before long ones. In a list of
 * postings, each button belongs to its posting.
 * @param {string} offerText
 * @param {string} nextText
 * @param {string} sendWords
 * @param {string} avoidText
 * @param {string} otherSites
 * @param {boolean} asksNothing whether the page has no question
 * @param {string} newcomerText what stands over the way for who has no account; nothing where nobody asks for it
 * @param {string} [title] the posting's, by which a list of them leads to it
 */
(offerText, nextText, sendWords, avoidText, otherSites, asksNothing, newcomerText, title = '') => {
  const applies = new RegExp(offerText, 'i'),
    leadsOn = new RegExp(nextText, 'i'),
    avoids = new RegExp(avoidText, 'i'),
    others = new RegExp(otherSites, 'i');
  const elsewhere =
    /\b(similar|related|other|more|recommended|latest|recent)\b.*\b(jobs?|roles?|positions?|openings?|opportunit|vacanc)|you (may|might)( also)? (like|be interested)|jobs? (for you|near you|like this)|(outras?|mais|novas) (vagas|oportunidades)|(vagas|oportunidades) (semelhantes|similares|relacionadas|recomendadas)|(otras|m[áa]s) (ofertas|vacantes|empleos)|(ofertas|vacantes|empleos) (similares|relacionad)|([äa]hnliche|weitere|andere) (stellen|jobs)|(autres|offres) (offres|similaires)/i;
  /** What else links and buttons that speak of applications may be about. */
  const another =
    /\b(how|why|status|track\w*|history|(my|saved|view) (job )?applications|alerts?|filtros?|refer\w*|tips|guide|help|faq|process|filters?|withdraw|cancel\w*|feedback|survey|privacy|policy|notice|terms|pdf|print|download|speculative|unsolicited|voucher|coupon|code|c[oó]mo|dicas|ajuda|ayuda|processo|proceso|(minhas|mis|meus) \w+|acompanh\w*|consult\w*|privacidad\w*|aviso|edital|bases|imprimir|baixar|descargar|espont[âa]ne\w*|initiativ\w*|tipps|hinweise|ablauf|datenschutz\w*|spontan\w*|conseils|uopfordret|open sollicitatie|autocandidatura|informativa|klauzula|regulamin)\b|[åa]pen s[øo]knad|[öo]ppen ans[öo]kan/i;
  const notOn =
    /\b(back|close|cancel|share|save|print|search|more|menu|home|login|voltar|fechar|compartilh\w*|salvar|imprimir|buscar|pesquisar|mais|volver|cerrar|compartir|guardar|m[áa]s|zur[üu]ck|schlie(ß|ss)en|teilen|merken|drucken|suchen?|mehr|retour|fermer|partager|imprimer|enregistrer|accessibilit\w*|partilh\w*|gravar|condividi|stampa|salva|indietro|chiudi|cerca|altr[ioe]|accessibilit[àa]|delen|deel|afdrukken|print|bewaren|bewaar|terug|sluiten|zoeken|meer|udost[ęe]pnij|drukuj|zapisz|wr[óo][ćc]|zamknij|szukaj|wi[ęe]cej|dela|del|skriv|spara|tillbaka|st[äa]ng|mer|lagre|lukk|tilbake|gem|luk|tilbage|udskriv|mere|startsida|hjem|accueil|startseite)(?!\w)/i;
  /** @param {Element} element */
  const hrefOf = element => (element.localName === 'a' ? /** @type {HTMLAnchorElement} */ (element).href : '');
  const buttons = 'a, button, [role=button], input[type=button], input[type=submit], input[type=image], area';
  const drawn = drawnButtons(document, new RegExp(`${offerText}|${nextText}`, 'i'));
  const controls = [...new Set([...deepAll(document, `${buttons}, [onclick], [class*="btn" i], [class*="button" i]`), ...drawn])].filter(
    element =>
      shown(element) &&
      !(/** @type {HTMLButtonElement} */ (element).disabled) &&
      // A box that looks like a button but contains a real one doesn't count.
      (element.matches(buttons) || (!nearest(up(element), buttons) && !deepAll(element, buttons).length)) &&
      !avoids.test(wordsOn(element)) &&
      // A button that offers to apply may lead to "/login" without requiring an account.
      !(applies.test(wordsOn(element)) ? others : avoids).test(element.getAttribute('href') || ''),
  );
  const newcomer = new RegExp(newcomerText, 'i');
  /**
   * Whether a box without questions beside the sign-in is for people who are there for the first time.
   * @param {Element} element
   */
  const isForNewcomers = element => {
    let box = /** @type {Element | null} */ (null);
    for (let at = up(element); at && at !== document.body && !deepAll(at, 'input[type=password]').length; at = up(at)) box = at;
    return !!box && !asksAnything(box) && textOf(box).length < 1000 && newcomer.test(textOf(box)) && (leadsOn.test(wordsOn(element)) || APPLIES.test(wordsOn(element))) && !ENTERS_ACCOUNT.test(wordsOn(element));
  };
  /** "Continue without" an account, under whatever name the site gives it. @param {Element} element */
  const goesWithout = element => {
    const [way = '', less] = wordsOn(element).split(new RegExp(`\\s+(?:${WITHOUT})\\s`, 'i'));
    return !!less && leadsOn.test(way) && !agrees(wordsOn(element)) && !cookieNotice(element);
  };
  const sends = new RegExp(String.raw`^\W*(${sendWords})(?!\p{L})`, 'iu');
  /**
   * Whether a button would send the questions that the page has shown meanwhile, instead of leading to them.
   * @param {HTMLElement} element
   */
  const isTheirs = element =>
    sends.test(wordsOn(element)) && !/^(?!#|javascript:)./i.test(element.getAttribute('href') || '') &&
    deepAll(/** @type {any} */ (element).form || document, FIELDS).filter(field => !nearest(field, AROUND) && usable(field)).length > 1;
  const headings = deepAll(document, 'h1, h2, h3, h4, h5, h6, [role=heading]').filter(shown);
  /** The sentence in which a link stands, with the words of the link. @param {Element} link */
  const sentenceOf = link => {
    let box = up(link);
    while (box && (styleOf(box).display.startsWith('inline') || textOf(box) === textOf(link)) && up(box)) box = up(box);
    const buttons = box ? deepAll(box, 'button, input') : []; // the text beside it doesn't belong to it
    const [before, after] = [0, 1].map(end => {
      const range = link.ownerDocument.createRange();
      if (box) range.selectNodeContents(box);
      const last = buttons.filter(button => precedes(button, link)).at(-1), next = buttons.find(button => precedes(link, button));
      if (last) range.setStartAfter(last);
      if (next) range.setEndBefore(next);
      if (end) range.setStartAfter(link);
      else range.setEndBefore(link);
      return range.toString().split(/(?<=[.!?])\s+(?=\P{Ll})/u);
    });
    return clean(`${before?.at(-1)} ${textOf(link)} ${after?.[0]}`);
  };
  const form = /(?<!con|in|per|trans|uni|re)form(?!at)|skjema|skema|blankett|modulo|lomake|question(nair|[áa]rio)|cuestionari|fragebogen|vragenlijst|dotazn[íi]k|kwestionariusz|ankiet|portal|online/i,
    fills = /preench|fill (in|out)|complete|rellen|cumpliment|llen[ae]|dilig[ei]nci|complet[ae]|ausf[üu]ll|f[üu]llen|rempli|compila|vul\b|wype[łl]ni|fyll|udfyld|vypl[ňn]|t[äa]yt[äa]/i,
    joins = /trabalh\p{L}+ conosco|trabaj\p{L}+ con nosotros|work (with|for) us|join (us|our team)|lavora con noi|rejoi\p{L}+|karriere|career/iu,
    there = /(?<!\p{L})(here|links?|(web)?(site|page|seite)|hier|aqu[ií]|ac[áa]|sitio|p[áa]gina|ici|lien|qui|tutaj|stron\p{L}+|h[äe]r)(?!\p{L})/iu;
  // "Answer a few questions" begins a form, but "Answers to frequent questions" doesn't.
  const some = 'a few|some|two|three|four|five|ten|\\d+|quelques|trois|ein paar|einige|wenige|drei|unas|algunas|tres|umas|algumas|alcune|qualche|enkele|een paar|kilka|n[åa]gra|noen|nogle|p[áa]r|muutam\\p{L}*',
    answers = new RegExp(`(?<!\\p{L})(answer|r[ée]pond|beantwort|respond|contest|rispond|beantwoord|odpowied|svar|besvar|odpov|vasta)\\p{L}*\\P{L}+(\\p{L}+\\P{L}+){0,2}(${some})\\P{L}+(\\p{L}+\\P{L}+)?(questions?|fragen|pregunt|pergunt|domand|vragen|vraag|pyta[ńn]|fr[åa]g|sp[øo]r|ot[áa]z|kysymy)`, 'iu');
  /**
   * For links whose text alone says nothing: their sentence, or the text above them, offers to apply. "To apply, click
   * here".
   * @param {Element} link
   */
  const isOfferedAround = link => {
    const words = wordsOn(link);
    if (link.localName !== 'a' || !/^http/.test(hrefOf(link)) || words.split(' ').length > 9 || /conta[ck]t/i.test(words)) return false;
    if (![form, there, joins, answers, APPLIES].some(means => means.test(words))) return false;
    const sentence = sentenceOf(link), heading = headings.filter(one => precedes(one, link)).at(-1);
    const asksToFill = fills.test(sentence.replace(words, '')) && form.test(sentence);
    if (joins.test(words) && !asksToFill) return false; // the menu has such a link, too
    if ((fills.test(words) && form.test(words)) || answers.test(words)) return !another.test(sentence); // "Fill in the form"
    return sentence !== words && !another.test(sentence) && (APPLIES.test(sentence) || asksToFill || (form.test(words) && APPLIES.test(textOf(heading))));
  };
  const otherPages = /conta[ck]t|kontakt|about(?! you)|jobs|careers|vacanc|openings|home|vagas|vacantes|empleos|stellen|offres|map|direction|news|blog|instagram|facebook|www\.|@/i;
  const isFile = (/** @type {Element} */ element) => /\.(pdf|docx?|odt|rtf)($|[?#])/i.test(hrefOf(element));
  const offers = controls.filter(element => {
    const words = wordsOn(element);
    if (words.length > 79 || another.test(words) || isTheirs(element) || isFile(element)) return false;
    return applies.test(words) || (newcomerText ? goesWithout(element) || isForNewcomers(element) : isOfferedAround(element));
  });

  /** The headings that an element stands under, the last of each section around it. A dialog stands under none of the page's. @param {Element} element */
  const over = element => {
    const last = new Map(), dialog = nearest(element, 'dialog, [role=dialog], [aria-modal=true]');
    for (const heading of headings)
      if (
        (!dialog || around(dialog, heading)) &&
        precedes(heading, element) &&
        around(up(heading) || document.body, element)
      )
        last.set(up(heading), textOf(heading));
    return [...last.values()];
  };
  /** The entry of a list in which several postings each have their own button. @param {Element} element */
  const entryOf = element => {
    for (let at = /** @type {Element | null} */ (element); at && at !== document.body; at = up(at)) {
      const parent = up(at),
        kind = `${at.localName} ${at.classList[0] || ''}`;
      const alike = [...(parent?.children || [])].filter(
        other =>
          other !== at &&
          `${other.localName} ${other.classList[0] || ''}` === kind &&
          offers.some(offer => around(other, offer) && hrefOf(offer) !== hrefOf(element) && !(plain && takesResume(offer))),
      );
      if (!alike.length || textOf(at) === wordsOn(element)) continue;
      const names = deepAll(at, 'h1, h2, h3, h4, h5, h6, [role=heading], a, b, strong').filter(
        part => !offers.includes(part),
      );
      const title = names.map(textOf).find(Boolean);
      return {titles: title ? [title] : deepAll(at, 'td, th').map(textOf), text: textOf(at).slice(0, 400)};
    }
    return {titles: [], text: ''};
  };

  /** @param {HTMLElement} element */
  const rank = element =>
    (element.localName === 'a' ? 1 : 0) +
    (nearest(element, 'main, article, [role=main]') ? 0 : 2) +
    4 * Math.max(0, wordsOn(element).split(' ').length - 6) +
    (applies.test(wordsOn(element)) ? 0 : 8);
  /**
   * "Send us your résumé" beside the button for applying, or in the menu, is for future jobs.
   * @param {HTMLElement} element
   */
  const takesResume = element =>
    /^(?!.*(appl|aplic|candidat|postul|inscr|solicit|bewerb)).*(curr[ií]cul|\bcv\b|r[ée]sum[ée])/i.test(wordsOn(element));
  const plain = offers.some(element => !takesResume(element));
  const ways = offers
    .filter(element => !takesResume(element) || (!plain && !nearest(element, AROUND)))
    .filter(element => !over(element).some(text => elsewhere.test(text)))
    .sort((a, b) => rank(a) - rank(b))
    .map(element => ({element, offers: true}));
  const isCalledSo = (/** @type {HTMLElement} */ element) =>
    title !== '' && textOf(element).toLowerCase() === clean(title).toLowerCase() && /^http/.test(hrefOf(element)) && hrefOf(element).split('#')[0] !== element.ownerDocument.URL.split('#')[0];
  const listed = ways.length ? [] : controls.filter(element => isCalledSo(element) && !nearest(element, AROUND) && !over(element).some(text => elsewhere.test(text)));
  for (const element of listed) ways.push({element, offers: true});
  /** What shows a folded part of the page. @param {Element} inner what lies in it */
  const unfolds = inner => {
    for (let at = up(inner); at && at !== document.body && !shown(inner); at = up(at)) {
      if (deepAll(at, FIELDS).length) return null;
      const head = at.matches('details:not([open])')
        ? at.querySelector('summary')
        : controls.find(button => at && at.id !== '' && (button.getAttribute('aria-controls') || '').split(' ').includes(at.id)) ||
          [at.previousElementSibling].find(before => before?.matches('[aria-expanded=false], [aria-haspopup]'));
      if (head && shown(head)) return /** @type {HTMLElement} */ (head);
    }
    return null;
  };
  // "Apply" may stand in a closed menu of the posting.
  const isFolded = (/** @type {HTMLElement} */ element) =>
    !shown(element) && applies.test(wordsOn(element)) && wordsOn(element).length < 80 && !another.test(wordsOn(element)) && !isFile(element) && !nearest(element, AROUND) && !over(element).some(text => elsewhere.test(text));
  const menu = ways.length || newcomerText ? null : deepAll(document, buttons).filter(isFolded).map(unfolds).find(Boolean);
  if (menu) ways.push({element: menu, offers: true});
  /**
   * The text of a posting's entry in a list besides its title. Empty if the title stands alone and only once.
   * @param {Element} element
   */
  const entryText = element => {
    const text = textOf(nearest(element, 'tr, li, article, p') || up(element));
    return listed.length === 1 && text === textOf(element) ? '' : text.slice(0, 400);
  };
  if (asksNothing) {
    /** Whether a button belongs to a form of another kind: for messages, for news. @param {Element} element */
    const sends = element => {
      for (let box = up(element); box && !box.matches('body, main, article, [role=main]'); box = up(box))
        if (asksAnything(box)) return true;
      return false;
    };
    // While a dialog is open, nothing behind it can be clicked.
    const notices = cookieNotices();
    const dialog = deepAll(document, 'dialog[open], [role=dialog], [role=alertdialog], [aria-modal=true]')
      .filter(box => shown(box) && ![...notices].some(notice => around(box, notice) || around(notice, box)))
      .at(-1);
    const content = controls.filter(
      element =>
        (!dialog || around(dialog, element)) &&
        !offers.includes(element) &&
        !sends(element) && !agrees(wordsOn(element)) && !nearest(element, AROUND) && !cookieNotice(element),
    );
    /** "Start" in a row of links leads to the site's first page. @param {Element} element */
    const isInMenu = element => {
      const row = up(element), links = row ? deepAll(row, 'a') : [];
      return element.localName === 'a' && links.length > 3 && !/\p{L}/u.test(rawText(/** @type {Element} */ (row), 'a'));
    };
    const on = content.filter(element => leadsOn.test(wordsOn(element)) && !isInMenu(element));
    const drawn = (/** @type {Element} */ element) => dialog || !element.matches('a, area') || looksPressed(element);
    const says = content.filter(element => /\p{L}/u.test(wordsOn(element)) && !notOn.test(wordsOn(element)));
    /**
     * Whether a link stands alone on its line, and so is meant as a button: "Chuck your hat in the ring".
     * @param {HTMLElement} element
     */
    const standsAlone = element =>
      /^http/.test(hrefOf(element)) && !isFile(element) && !otherPages.test(wordsOn(element)) && !another.test(wordsOn(element)) &&
      hrefOf(element).split('#')[0] !== element.ownerDocument.URL.split('#')[0] &&
      (styleOf(element).display === 'block' || (!styleOf(up(element) || element).display.startsWith('inline') && textOf(up(element)) === textOf(element)));
    const pressed = says.filter(drawn), left = pressed.length ? pressed : says.filter(standsAlone);
    const part = openPart();
    for (const element of part ? [part] : on.length ? on : left.length === 1 ? left : []) ways.push({element, offers: false});
  }
  return ways.slice(0, 20).map(({element, offers}) => ({
    id: idOf(element),
    text: wordsOn(element).slice(0, 80),
    href: hrefOf(element),
    entry: listed.includes(element)
      ? {titles: [title], text: entryText(element)}
      : offers ? entryOf(element) : {titles: [], text: ''},
    offers,
  }));
};
