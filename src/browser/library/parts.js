// Finds the parts of a form that shows them in a list with their progress, or folded under their headings.

/**
 * For forms that list their parts with the state of each ("Not yet started", "0 of 4 complete"): the link to the first
 * part that isn't complete. Null if all are complete, and on other pages.
 */
function openPart() {
  const open =
    /^\W*((status|state|estado|situa[cç][aã]o|statut)\W+)?(not (yet )?(started|completed?|filled( (in|out))?|provided|answered)|(to|still to) (do|complete)|((still|information|details|some \w+) )?missing( (information|details|data))?|incomplete|unfinished|started|in progress|(needs|requires) (your )?(attention|input)|action (needed|required)|n[ãa]o (iniciad|preenchid|conclu[íi]d)[ao]|pendente|faltando|por preencher|em (andamento|aberto)|incomplet[ao]|sin (empezar|iniciar|completar|rellenar)|pendiente|faltan? (datos|informaci[óo]n)|por (hacer|completar)|en (curso|progreso)|offen|fehlt|fehlende angaben|(noch )?nicht (begonnen|ausgef[üu]llt|vollst[äa]ndig)|unvollst[äa]ndig|in bearbeitung|[àa] (faire|compl[ée]ter)|manquant[es]*|non commenc[ée]e?|en cours|ontbreekt|(nog )?niet (gestart|ingevuld|compleet)|onvolledig|nie rozpocz[ęe]to|niekompletn[eya]|mancante|da completare)\W*$/i;
  const complete =
    /^\W*((status|state|estado|situa[cç][aã]o|statut)\W+)?(completed?|done|finished|conclu[ií]d[ao]|preenchid[ao]|complet(ad)?[ao]|list[ao]|erledigt|vollst[äa]ndig|abgeschlossen|termin[ée]e?|compl[eè]te?|compleet|ingevuld|uko[ńn]czon[eya]|completat[ao])\W*$/i;
  const counted =
    /^\W*(\d+) ?(?:%|(?:\/|of|out of|de|von|sur|van|di) ?(\d+)) (\p{L}+ )?(complet|done|finished|answered|filled|preench|conclu|respond|ausgef|erledigt|beantwortet|abgeschl|vollst|rempli|ingevuld|wype[łl]n|compilat)\p{L}*\W*$/iu;
  const WAYS = 'a[href], button, [role=button], [role=link], [role=tab]';
  const own = (/** @type {Element} */ part) => [...part.childNodes].map(node => (node.nodeType === 3 ? node.nodeValue : '')).join(' ');
  const states = deepAll(document, '*').flatMap(part => {
    const whole = part.childElementCount < 4 ? part.textContent || '' : '';
    const icon = whole.trim() ? '' : part.getAttribute('aria-label') || part.getAttribute('alt') || part.getAttribute('title');
    const says = [own(part), whole, icon].filter(text => (text || '').length < 200).map(clean).find(text => text.length < 50 && (open.test(text) || complete.test(text) || counted.test(text)));
    if (!says || !shown(part)) return [];
    const [, done, all = 100] = counted.exec(says) || [];
    let row = nearest(part, WAYS) || part;
    for (let outer = up(row); outer && !row.matches(WAYS) && !deepAll(row, WAYS).some(shown); outer = up(row)) row = outer;
    return [{part, row, isOpen: done ? Number(done) < Number(all) : open.test(says)}];
  });
  // A button below the list belongs to none of its parts.
  const isRow = (/** @type {Element} */ row) => states.every(other => other.row === row || !around(row, other.part));
  const removes = new RegExp(`^\\W*(${REMOVES})(?!\\p{L})`, 'iu');
  for (const {part, row, isOpen} of states) {
    if (!isOpen || !isRow(row) || states.every(other => around(row, other.part) || other.part.localName !== part.localName)) continue;
    const ways = [row, ...deepAll(row, WAYS)].filter(way => way.matches(WAYS) && shown(way) && !(/** @type {any} */ (way).disabled) && !removes.test(wordsOn(way)));
    if (ways[0]) return ways[0];
  }
  return null;
}

/** What may open a part of a form. */
const HEADS = 'summary, [aria-expanded=false], div, h2, h3, h4, button, a[href="#"]';

/** Whether a page says itself that this opens something. @param {Element} head */
const saysItOpens = head => head.matches('summary, [aria-expanded=false]');

/** The part of a form that can be opened by this; null where it is open, or there is none. @param {Element} head */
function foldedBy(head) {
  if (head.matches('[aria-haspopup], [role=combobox], input, select, :disabled') || nearest(head, '[data-ql-list]') || !rendered(head)) return null;
  if (deepAll(head, `${FIELDS}, [role=combobox]`).length) return null;
  const id = head.getAttribute('aria-controls');
  let whole = head; // the heading may be the only element around its button
  for (let outer = up(head); outer && !whole.nextElementSibling && textOf(outer) === textOf(head); outer = up(outer)) whole = outer;
  const summary = head.localName === 'summary';
  const part = (id && named(head, id)) || (summary ? up(head) : whole.nextElementSibling);
  // this is a list or a menu that opens over the form
  if (part && /absolute|fixed/.test(styleOf(part).position)) return null;
  const shut = part && (summary ? !part.hasAttribute('open') : !rendered(part));
  return shut && (saysItOpens(head) || styleOf(head).cursor === 'pointer') && textOf(head) ? part : null;
}

/** Whether a field is only hidden because its part of the form was closed again. @param {Element} field */
const isFoldedAway = field =>
  !rendered(field) && deepAll(nearest(field, 'form') || document, HEADS).some(head => {
    const part = foldedBy(head);
    return part !== null && around(part, field);
  });
