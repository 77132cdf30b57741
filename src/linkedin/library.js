// What the scripts for LinkedIn's pages share: its words, its dialogs, and its texts without their doubles.

const liDialog = 'dialog[open], [role=dialog], [role=alertdialog]';
const liPressable = 'button, a, [role=button], [role=menuitem]';
const liHeading = 'h1, h2, h3, [role=heading]';

/** A text for comparisons. @param {unknown} text */
function liPlain(text) {
  return clean(text).toLowerCase().replace(/[’‘]/g, "'");
}

/** Whether a text is one of the words of a kind; a mark at its end doesn't count. @param {unknown} text @param {string[]} words */
function liIs(text, words) {
  const bare = (/** @type {unknown} */ word) => liPlain(word).replace(/[…*:\s]+$/, '');
  return words.some(word => bare(word) === bare(text));
}

/** Whether a text holds one of the phrases. @param {unknown} text @param {string[]} phrases */
function liHolds(text, phrases) {
  const plain = liPlain(text);
  return phrases.some(phrase => !!phrase.trim() && plain.includes(phrase.toLowerCase().replace(/[’‘]/g, "'")));
}

/** Whether a text begins with one of the phrases. @param {unknown} text @param {string[]} phrases */
function liBegins(text, phrases) {
  return phrases.some(phrase => clean(text).startsWith(phrase));
}

/** Two texts with the same letters and digits; accents and case don't count. @param {unknown} a @param {unknown} b */
function liSame(a, b) {
  const bare = (/** @type {unknown} */ text) =>
    clean(text)
      .normalize('NFKD')
      .replace(/[^\p{L}\p{N}]+/gu, ' ')
      .trim()
      .toLowerCase();
  return bare(a) === bare(b) && bare(a) !== '';
}

function liMain() {
  return first('main') || first('[role=main]') || document.body;
}

/** Whether an element is drawn; also when it is kept from screen readers. @param {Element} element @returns {boolean} */
function liDrawn(element) {
  const style = styleOf(element);
  if (style.display === 'none' || style.visibility === 'hidden' || !element.getClientRects().length) return false;
  const frame = element.ownerDocument.defaultView?.frameElement;
  return element.ownerDocument === document || !frame || liDrawn(frame);
}

/** Whether an element holds words for screen readers only. @param {Element} element @param {CSSStyleDeclaration} style */
function liUnseen(element, style) {
  const box = element.getBoundingClientRect();
  return (style.overflow !== 'visible' && (box.width < 4 || box.height < 4)) || isCutAway(style, box);
}

/**
 * The text in it as lines, without what buttons say. LinkedIn writes most texts twice, once for screen readers: one of the
 * two counts. Where they say different things, `eyes` keeps to what is seen.
 * @param {Element} root
 * @param {boolean} eyes
 */
function liLines(root, eyes = false) {
  let text = '';
  let breaks = 0;
  const add = (/** @type {string} */ piece) => {
    if (!piece || (piece === ' ' && (breaks || !text))) return;
    text += '\n'.repeat(text ? Math.min(breaks, 2) : 0) + piece;
    breaks = 0;
  };
  const walk = (/** @type {Node} */ node, /** @type {boolean} */ kept) => {
    if (node.nodeType === 3) {
      const value = node.nodeValue || '';
      if (!kept) return add(value.replace(/\s+/g, ' '));
      value.split('\n').forEach((line, i) => {
        if (i) ++breaks;
        if (line.trim()) add(line);
      });
      return;
    }
    if (node.nodeType !== 1) return;
    const element = /** @type {HTMLElement} */ (node);
    if (/^(button|select|textarea|input|script|style|template|noscript|code|svg|img)$/.test(element.localName)) return;
    if (element.localName === 'br') return void ++breaks;
    const style = styleOf(element);
    if (style.display === 'none' || style.visibility === 'hidden') return;
    if (eyes && liUnseen(element, style)) return;
    if (!eyes && element.getAttribute('aria-hidden') === 'true' && element.parentElement) {
      const own = clean(element.textContent);
      if (!own || [...element.parentElement.children].some(other => other !== element && clean(other.textContent) === own))
        return;
    }
    const line = !style.display.startsWith('inline') && style.display !== 'contents';
    const apart = element.localName === 'p' ? 2 : 1;
    if (line) breaks = Math.max(breaks, apart);
    for (const child of (element.shadowRoot || element).childNodes) walk(child, style.whiteSpace.startsWith('pre'));
    if (line) breaks = Math.max(breaks, apart);
  };
  walk(root, styleOf(root).whiteSpace.startsWith('pre'));
  return text.split('\n').map(line => line.replace(/\s+/g, ' ').trim());
}

/** The lines with something in them. @param {Element} root */
function liFull(root) {
  return liLines(root).filter(Boolean);
}

/**
 * The lines that a person sees. The hidden words of a picture may be a name, or whether somebody is online.
 * @param {Element} root
 */
function liSeen(root) {
  return liLines(root, true).filter(Boolean);
}

/** What a control is called: by its label, by what screen readers say, or by what it shows. @param {HTMLElement} control */
function liNames(control) {
  const element = /** @type {any} */ (control);
  const names = [
    control.getAttribute('aria-label'),
    control.getAttribute('placeholder'),
    control.getAttribute('data-placeholder'),
  ];
  for (const id of (control.getAttribute('aria-labelledby') || '').split(/\s+/))
    names.push((id && named(control, id)?.textContent) || '');
  for (const label of element.labels || []) names.push(label.textContent);
  return names.map(clean).filter(Boolean);
}

/**
 * Whether a button is of a kind, by its words or by how it is read out. One that says much more is no button of that kind,
 * but a card with such a word on it.
 * @param {HTMLElement} button
 * @param {string[]} words
 */
function liPresses(button, words) {
  if (liIs(button.textContent, words) || liIs(button.getAttribute('aria-label'), words)) return true;
  const lines = liFull(button);
  return lines.length < 3 && lines.some(line => liIs(line, words));
}

/** The first visible button of a kind. @param {Element | Document} root @param {string[]} words */
function liButton(root, words) {
  return deepAll(root, liPressable).find(button => liDrawn(button) && liPresses(button, words)) || null;
}

/** What a dialog or a page calls itself. @param {Element} box */
function liTitles(box) {
  const own = /** @type {HTMLElement} */ (box);
  return [...liNames(own), ...deepAll(box, liHeading).map(textOf)].filter(Boolean);
}

function liDialogs() {
  return deepAll(document, liDialog).filter(liDrawn);
}

/** Where people write to each other. @param {Element} dialog */
function liTalks(dialog) {
  return deepAll(dialog, '[contenteditable=true], [role=textbox]').some(box =>
    liNames(box).some(name => liHolds(name, liWords.writeMessage)),
  );
}

/**
 * What LinkedIn itself says on this page: notices, the titles and sentences of its dialogs, and the page's first heading.
 * Posts, messages and profiles may hold the same words.
 * @returns {{text: string, where: string}[]}
 */
function liVoice() {
  // What warns of a limit beforehand stops nobody, and may explain what will be once it is reached.
  const early = (/** @type {string} */ text) => liHolds(text, liPhrases.nearly) && liHolds(text, liPhrases.limit);
  const heard = deepAll(document, '[role=alert]')
    .filter(element => liDrawn(element) && !early(textOf(element)))
    .map(element => ({text: textOf(element), where: 'alert'}));
  for (const dialog of liDialogs()) {
    if (liTalks(dialog)) continue;
    const lines = deepAll(dialog, 'p').filter(line => !nearest(line, 'li, [role=listitem], [role=article], article'));
    const said = [...liTitles(dialog), ...lines.map(textOf)];
    if (said.some(early)) continue;
    for (const text of said) heard.push({text, where: 'dialog'});
  }
  const title = deepAll(liMain(), liHeading)[0];
  if (title && !nearest(title, '[role=article], article')) heard.push({text: textOf(title), where: 'heading'});
  return heard;
}

/** The name that a link to a profile or a company ends in. @param {Element | null | undefined} link @param {string} place */
function liSlug(link, place) {
  const path = String(/** @type {any} */ (link)?.pathname || '');
  if (!path.startsWith(place)) return '';
  try {
    return decodeURIComponent(path.slice(place.length).split('/')[0]);
  } catch {
    return '';
  }
}

/** A person's address. @param {string} slug */
function liAddress(slug) {
  return `${location.origin}/in/${encodeURIComponent(slug)}`;
}

/** The entries of the page's lists that lead to such a place, each with its first such link that has words. @param {string} place */
function liEntries(place) {
  const main = liMain();
  /** @type {Map<HTMLElement, HTMLElement>} */
  const found = new Map();
  for (const link of deepAll(main, `a[href*="${place}"]`)) {
    if (!liSlug(link, place)) continue;
    let entry = null;
    for (let at = up(link); at && at !== main; at = up(at)) if (at.matches('li, [role=listitem]')) entry = at;
    if (!entry) continue;
    const before = found.get(entry);
    if (!before || (liSlug(before, place) === liSlug(link, place) && !liSeen(before).length)) found.set(entry, link);
  }
  return [...found].map(([entry, link]) => ({entry, link, slug: liSlug(link, place)}));
}

/** A person's name as a link to him says it. @param {HTMLElement} link */
function liPerson(link) {
  const lines = liSeen(link).filter(line => !liBegins(line, liPhrases.openProfile) && !liHolds(line, liPhrases.degree));
  return (lines[0] || '')
    .split(' · ')[0]
    .replace(/\s*[·•].*$/, '')
    .trim();
}

/** What else is said of a person behind his name, without his degree and without what could be done. @param {string[]} lines @param {string} name */
function liRest(lines, name) {
  const actions = [...liWords.connect, ...liWords.pending, ...liWords.message, ...liWords.follow, ...liWords.jobPoster];
  return lines
    .slice(lines.findIndex(line => line.startsWith(name)) + 1)
    .filter(
      line =>
        !liDegree(line.slice(0, 8)) &&
        !liHolds(line, liPhrases.degree) &&
        !liBegins(line, liPhrases.openProfile) &&
        !liIs(line, actions),
    );
}

/** "1st", "2nd", "3rd" or nothing, from "· 2nd", "2º" or "Conexão de 2º grau". @param {string} text */
function liDegree(text) {
  const found = /(?:^|[\s·•(])([123])(?:st|nd|rd|º|°|\.º)(?![\p{L}])/iu.exec(text);
  return found ? ['1st', '2nd', '3rd'][Number(found[1]) - 1] : '';
}

/**
 * The number of the posting that an element is about, by its link or by what the page names it; empty for anything else.
 * @param {Element} element
 */
function liPosting(element) {
  const link = /** @type {any} */ (element);
  if (link.pathname) {
    const own = /^\/jobs\/view\/(?:[^/]*-)?(\d+)\/?$/.exec(link.pathname)?.[1];
    return own || new URL(link.href).searchParams.get('currentJobId') || '';
  }
  for (const {name, value} of element.attributes) {
    const found = /\bjob\b.*?\b(\d{5,})$/i.exec(`${name} ${value}`);
    if (found) return found[1];
  }
  return '';
}

/** The entry of a list of postings that an element stands in. @param {Element} element */
function liJobCard(element) {
  let card = null;
  for (let at = /** @type {HTMLElement | null} */ (element); at && at !== liMain(); at = up(at))
    if (at.matches('li, [role=listitem]') || (at.matches('[role=button]') && liPosting(at) && liFull(at).length > 2))
      card = at;
  return card;
}

/**
 * Whether something else on the page bears out that it is about whoever a heading names: its title, its address, or how a
 * button beside it is read out. A heading alone may be any other after the next change.
 * @param {string} name
 * @param {string} slug
 * @param {Element} beside
 */
function liBorneOut(name, slug, beside) {
  const words = (/** @type {unknown} */ text) =>
    clean(text).normalize('NFKD').replace(/\p{M}/gu, '').toLowerCase().split(/[^\p{L}\p{N}]+/u).filter(Boolean);
  const own = words(name).filter(word => word.length > 1);
  if (!own.length) return false;
  const title = words(document.title);
  if (own.every(word => title.includes(word))) return true;
  const plain = words(slug).join('');
  if (own.some(word => word.length > 2 && plain.includes(word))) return true;
  return deepAll(beside, liPressable).some(button => {
    const label = button.getAttribute('aria-label');
    return liBegins(label, liPhrases.invite) && liHolds(label, [name]);
  });
}

/** A whole number as either language writes it; nothing for "500+" and "1.2K". @param {string} text */
function liNumber(text) {
  return /^\d{1,3}(?:[.,\s]\d{3})*$|^\d+$/.test(text) ? Number(text.replace(/\D/g, '')) : null;
}

/** The data that a page carries for its own scripts, each piece as text. */
function liData() {
  return [...document.querySelectorAll('code, script[type="application/json"]')]
    .map(code => code.textContent || '')
    .filter(text => /^\s*[{[]/.test(text));
}

/** All objects anywhere in a piece of data. @param {unknown} value @param {(object: any) => void} visit */
function liObjects(value, visit) {
  if (!value || typeof value !== 'object') return;
  if (!Array.isArray(value)) visit(value);
  for (const inner of Object.values(value)) liObjects(inner, visit);
}

// ---- a step: the form, and what the user clicks -----------------------------------------------------------------------

/**
 * Whom the step is for, and what the user pressed since it began. It outlives a page that is loaded anew.
 * @returns {{slug: string, name: string, person: string, talks: string[], talksOf: number, opened: boolean, box: string,
 *   save: number, send: number, last: string, noted: boolean}}
 */
function liPressed() {
  const nothing = {
    slug: '',
    name: '',
    person: '', // whose button to connect or to write he pressed last: "this" person's or an "other" one's
    talks: [], // the boxes of conversations that were open before
    talksOf: 0, // the document that these belong to
    opened: false, // he has pressed this person's button to write
    box: '',
    save: 0,
    send: 0,
    last: '',
    noted: false,
  };
  try {
    return {...nothing, ...JSON.parse(sessionStorage.getItem('quillon-pressed') || '{}')};
  } catch {
    return nothing;
  }
}

/** @param {object} change */
function liPress(change) {
  try {
    sessionStorage.setItem('quillon-pressed', JSON.stringify({...liPressed(), ...change}));
  } catch {
    // A page without storage: the step then ends as one that nobody can tell about.
  }
}

/** What a box holds. @param {HTMLElement | null} box */
function liValue(box) {
  return box ? String(/** @type {any} */ (box).value ?? box.innerText ?? '') : '';
}

/** The dialog that a control stands in, or else the page's content. @param {Element} control */
function liAround(control) {
  return nearest(control, liDialog) || nearest(control, 'main, [role=main]') || document.body;
}

/** The name that an address says to invite. @param {string} address */
function liInvited(address) {
  try {
    const url = new URL(address, location.href);
    return url.pathname.includes('custom-invite') ? url.searchParams.get('vanityName') || '' : '';
  } catch {
    return '';
  }
}

/** Whether the page is the profile of the person whom the step is for. He may have gone on to another one. */
function liAtPerson() {
  const {slug, name} = liPressed();
  if (!slug) return false;
  if (liInvited(location.href) === slug) return true;
  return liSlug(/** @type {any} */ (location), '/in/') === slug && liSame(liCard().name, name);
}

/** Whether a dialog is about the person of this step: his own button opened it, or it names him. @param {Element} dialog */
function liAbout(dialog) {
  const {name, person} = liPressed();
  if (person === 'other' || !liAtPerson()) return false;
  return person === 'this' || liHolds(liFull(dialog).concat(liTitles(dialog)).join(' '), [name]);
}

/**
 * Whether a button is about the member whose profile the page is, not about one of the people beside him, who may have the
 * same name.
 * @param {Element} button
 */
function liOwn(button) {
  const slug = liSlug(/** @type {any} */ (location), '/in/');
  const invited = liInvited(String(/** @type {any} */ (button).href || ''));
  if (invited) return invited === slug;
  const {card, name} = liCard();
  const main = liMain();
  if (card !== main && around(card, button)) return true;
  for (let at = up(button); at && at !== main && at !== document.body; at = up(at))
    if (
      at.matches('li, [role=listitem], article, aside, section') &&
      deepAll(at, 'a[href*="/in/"]').some(link => liSlug(link, '/in/') !== slug)
    )
      return false;
  return around(card, button) || liHolds(button.getAttribute('aria-label'), [name]);
}

/** The boxes in which people write to each other. */
function liTalkBoxes() {
  return deepAll(document, '[contenteditable=true], textarea').filter(
    box => liDrawn(box) && liNames(box).some(name => liHolds(name, liWords.writeMessage)),
  );
}

/** The conversations that are open now: none of them was opened for this step. */
function liTalksBefore() {
  return {talks: liTalkBoxes().map(idOf), talksOf: performance.timeOrigin};
}

/** Notes what the user presses, from now on. */
function liWatch() {
  // The dialog with a note stands in a frame of its own.
  for (const frame of deepAll(document, 'iframe')) {
    const inside = /** @type {Document | null} */ (insideOf(frame));
    if (inside) liWatchIn(inside);
  }
  liWatchIn(document);
}

/** @param {Document} page */
function liWatchIn(page) {
  const marked = /** @type {any} */ (page);
  if (marked.__qlWatches) return;
  marked.__qlWatches = true;
  const beside = (/** @type {Element} */ element) => {
    const box = byId(liPressed().box);
    return !!box && around(liAround(box), element);
  };
  page.addEventListener(
    'click',
    event => {
      const button = /** @type {HTMLElement | undefined} */ (
        event.composedPath().find(each => /** @type {any} */ (each).matches?.(liPressable))
      );
      if (!button) return;
      const {save, send, box} = liPressed();
      if (liPresses(button, liWords.withoutNote)) {
        if (liAbout(liAround(button))) liPress({last: 'bare'});
      } else if (beside(button)) {
        if (liPresses(button, liWords.save)) liPress({save: save + 1, last: 'save'});
        else if (liPresses(button, liWords.send))
          liPress({send: send + 1, last: 'send', noted: liValue(byId(box)).trim() !== ''});
        else liPress({last: ''}); // Cancel, for example
      } else if (liPresses(button, liWords.connect) || liBegins(button.getAttribute('aria-label'), liPhrases.invite)) {
        liPress({person: liAtPerson() && liOwn(button) ? 'this' : 'other'});
      } else if (liPresses(button, liWords.message) && liAtPerson() && liOwn(button)) {
        liPress({opened: true, ...liTalksBefore()});
      }
    },
    true,
  );
  // Who goes on writing wasn't done: what he pressed before was refused.
  page.addEventListener(
    'input',
    event => {
      const field = /** @type {Element} */ (event.composedPath()[0]);
      if (liPressed().last && beside(field)) liPress({last: ''});
    },
    true,
  );
}

/** Takes back what the step showed and noted. */
function liTidy() {
  for (const old of deepAll(document, '[data-ql-outlined]')) {
    old.style.outline = '';
    old.removeAttribute('data-ql-outlined');
  }
  document.getElementById('quillon-hint')?.remove();
}

/** The top of a profile: the person's name, and the part of the page around it that has buttons. */
function liCard() {
  const main = liMain();
  const title = deepAll(main, 'h1')[0] || deepAll(main, 'h2')[0] || deepAll(main, liHeading)[0];
  let card = title || main;
  while (card !== main && !liButton(card, [...liWords.connect, ...liWords.pending, ...liWords.message, ...liWords.more]))
    card = up(card) || main;
  const name = textOf(title).replace(/\s*[·•].*$/, '');
  return {card, name: liBorneOut(name, liSlug(/** @type {any} */ (location), '/in/'), card) ? name : ''};
}

/** Whether this is the page of an edit form. @param {{Path: string}} form */
function liAtForm(form) {
  return location.hostname === 'www.linkedin.com' && new RegExp(form.Path).test(decodeURI(location.pathname));
}

/**
 * An edit form by its title: its dialog, or the title itself where the form stands in the page.
 * @param {{Path: string, Titles: string[]}} form
 */
function liForm(form) {
  if (!liAtForm(form)) return null;
  const dialog = liDialogs().find(each => liTitles(each).some(title => liIs(title, form.Titles)));
  return dialog || deepAll(liMain(), liHeading).find(title => liDrawn(title) && liIs(textOf(title), form.Titles)) || null;
}

/**
 * The one box of an edit form: on the right page, under the right heading, with the right label. None when several fit.
 * @param {{Path: string, Titles: string[], Labels: string[], Alone: boolean}} form
 */
function liBox(form) {
  if (!liAtForm(form)) return null;
  const boxes = deepAll(
    document,
    'input:not([type=hidden], [type=checkbox], [type=radio]), textarea, [contenteditable=true]',
  ).filter(box => {
    const control = /** @type {any} */ (box);
    return (
      liDrawn(box) &&
      !control.disabled &&
      !control.readOnly &&
      liTitles(liAround(box)).some(title => liIs(title, form.Titles))
    );
  });
  const labelled = boxes.filter(box => liNames(box).some(name => liIs(name, form.Labels)));
  if (labelled.length) return labelled.length === 1 ? labelled[0] : null;
  // A form about one text often has a box without a label.
  const large = boxes.filter(box => box.localName !== 'input');
  return form.Alone && large.length === 1 ? large[0] : null;
}

/**
 * Puts a text in place of what a box holds, as if it were typed, and answers what it holds then. Nothing can come between
 * the caller's look at the box and this.
 * @param {HTMLElement} box
 * @param {string} text
 */
function liType(box, text) {
  box.scrollIntoView({block: 'center', behavior: 'instant'});
  box.focus({preventScroll: true});
  if (/** @type {any} */ (box.getRootNode()).activeElement !== box) return null;
  if ('select' in box) /** @type {HTMLInputElement} */ (box).select();
  else box.ownerDocument.getSelection()?.selectAllChildren(box);
  box.ownerDocument.execCommand(text ? 'insertText' : 'delete', false, text);
  return liValue(box);
}
