// Finds questions that are answered by a click on a card, a tile or a suggestion, without any field.

/** @typedef {{box: Element, choices: HTMLElement[], words: string[], over: Element | null}} Clicked the box of the choices, these with what they are called, and what asks for one */

/** What a link or a button is that leads to no other page. */
const PRESSED = 'button, [role=button], input[type=button], input[type=submit], a:not([href]), a[href=""], a[href^="#"], a[href^="javascript:"]';

/** Whether a page lets all of an element be clicked as one. @param {Element} part */
function isTile(part) {
  const isClicked = (/** @type {Element | null} */ one) => one !== null && styleOf(one).cursor === 'pointer';
  return isClicked(part) && !isClicked(up(part));
}

/**
 * The last lines of the other side in a chat. Empty if the element isn't a chat: its lines must stand in bubbles one
 * below the other and scroll.
 * @param {Element} part
 * @param {Element | null} [answer] what stands in it for the next answer
 */
function saidLast(part, answer = null) {
  const isLog = part.matches('[role=log]'), rolls = part.matches('[aria-live]:not([aria-live=off])') || /auto|scroll/.test(styleOf(part).overflowY);
  if (!(rolls || isLog) || (!answer && deepAll(part, FIELDS).length)) return [];
  const flows = (/** @type {Element} */ inner) => styleOf(inner).display.startsWith('inline');
  const isLine = (/** @type {HTMLElement} */ line) =>
    !flows(line) && /\p{L}{2}/u.test(textOf(line)) && [...line.children].every(flows) && seen(line) && !line.matches(PRESSED) && styleOf(line).cursor !== 'pointer';
  const lines = once('lines', part, () => deepAll(part, '*').filter(isLine)).filter(line => !answer || (precedes(line, answer) && !around(line, answer)));
  /** The bubble around a line. Scrolling terms have none, and cards fill their list. @param {Element} line */
  const bubbleOf = line => {
    for (let at = /** @type {Element | null} */ (line); at && at !== part; at = up(at)) {
      const style = styleOf(at), isDrawn = parseFloat(style.borderTopLeftRadius) + parseFloat(style.borderTopRightRadius) > 8;
      if (isDrawn) return at.getBoundingClientRect().width < 0.95 * part.clientWidth && !(answer && around(at, answer)) ? at : null;
    }
    return null;
  };
  /**
   * Lines on the right of a chat are his own. Until one is answered, the question before still counts.
   * @param {Element} line
   */
  const isHis = line => {
    const {left, right} = (bubbleOf(line) || line).getBoundingClientRect(), box = part.getBoundingClientRect();
    return left - box.left > box.right - right + 24;
  };
  const end = lines.findLastIndex(line => !isHis(line)) + 1 || lines.length;
  const last = lines[end - 1];
  if (!last || !(isLog || bubbleOf(last))) return [];
  /** Who has said it: his own lines stand on the other side, or have another colour. @param {Element} line */
  const whoSays = line => {
    const bubble = bubbleOf(line) || line, outer = up(bubble) || bubble;
    return [bubble, outer].map(box => `${classOf(box)} ${styleOf(box).backgroundColor} ${styleOf(box).justifyContent}`).join();
  };
  const his = lines.slice(0, end).findLastIndex(line => whoSays(line) !== whoSays(last));
  return lines.slice(his + 1, end);
}

/** The talk in which an element stands, or null. @param {Element} element */
function talkAround(element) {
  for (let at = up(element); at; at = up(at)) if (saidLast(at, element).length) return at;
  return null;
}

/** The talk in which one answers here: over this element, or around it; or null. @param {Element} element */
function talkOver(element) {
  for (let at = /** @type {Element | null} */ (element); at && at.localName !== 'body'; at = up(at))
    for (let before = at.previousElementSibling; before; before = before.previousElementSibling) if (saidLast(before).length) return before;
  return talkAround(element);
}

/** What was said there last. @param {Element} element */
function saidBefore(element) {
  const talk = talkOver(element);
  return talk ? saidLast(talk, around(talk, element) ? element : null) : [];
}

/** Whether the only field is the line of a chat, which stays there all the time. @param {Element} box */
function isOnlyLine(box) {
  const fields = deepAll(box, FIELDS).filter(field => !field.matches('[type=submit], [type=button]') && usable(field));
  return fields.length === 1 && fields[0] !== undefined && fields[0].matches('textarea, input:not([type=radio], [type=checkbox], [type=file])') && talkOver(fields[0]) !== null;
}

/** The words that stand right over an element, up to whatever else is clicked or filled in. @param {Element} element @param {(part: Element) => boolean} isOther */
function saidOver(element, isOther) {
  for (let at = /** @type {Element | null} */ (element), level = 0; at && level < 6 && !at.matches('body, main'); at = up(at), ++level)
    for (let before = at.previousElementSibling; before; before = before.previousElementSibling) {
      if (isOther(before)) return null;
      if (/\p{L}/u.test(textOf(before)) && seen(before)) return saidLast(before).at(-1) || (talkAround(before) && saidBefore(element).at(-1)) || before;
    }
  return null;
}

/** What a choice is called: by a sign alone it says no more than to those who hear its name. @param {Element} choice */
function choiceWords(choice) {
  const words = wordsOn(choice);
  return /[\p{L}\p{N}]/u.test(words) || ARROWS.test(words) ? words : clean(choice.getAttribute('aria-label') || choice.getAttribute('title')) || words;
}

/** Whether an element stands among the names of tabs, and not on one of them: many a page calls both together a list of tabs. @param {Element} element */
const isAmongTabs = element => nearest(element, '[role=tablist], [role=tabpanel]')?.matches('[role=tablist]') === true;

/**
 * Whether a row shows the steps of the form: later ones have a number, and finished ones a tick.
 * @param {Element[]} row
 */
function areSteps(row) {
  const numbers = row.map(step => deepAll(step, '*').find(part => /^\d+$/.test(textOf(part))));
  return numbers.includes(undefined) && numbers.some(Boolean) && numbers.every((number, i) => !number || textOf(number) === String(i + 1));
}

/** All questions that are answered by a click, in the order of the page. @param {Element} scope */
function askedByClicks(scope) {
  const leads = `a[href]:not(${PRESSED})`;
  const pressed = deepAll(scope, PRESSED),
    tiles = deepAll(scope, 'div, li, span, label, article, section, figure, p, td').filter(
      part => (part.textContent || '').length < 300 && isTile(part) && !nearest(part, `${PRESSED}, ${leads}`) && !deepAll(part, `${PRESSED}, ${leads}`).length,
    );
  const turns = (/** @type {string} */ words) => [TURNS, ARROWS, SKIPS, IS_DONE, CHANGES, CLOSES].some(says => says.test(words.replace(/^[^\p{L}]+(?=\p{L})/u, '')));
  const all = [...pressed, ...tiles].filter(
    part =>
      wordsOn(part) !== '' &&
      seen(part) &&
      !(/** @type {any} */ (part).disabled) &&
      !part.matches('[aria-haspopup], [aria-expanded], [role=tab]') &&
      !nearest(part, `${AROUND}, summary, [role=menu], [role=toolbar], [role=listbox]`) &&
      !isAmongTabs(part) &&
      !(/** @type {any} */ (part).control) && // it is the label of a field
      !deepAll(part, FIELDS).length &&
      !cookieNotice(part),
  );
  /** Each may stand in a box of its own, which says no more. @param {Element} part */
  const rowOf = part => {
    let row = part;
    for (let outer = up(row); outer && outer !== scope && textOf(outer) === textOf(part); outer = up(row)) row = outer;
    return row;
  };
  /** @type {Map<Element, HTMLElement[]>} */
  const boxes = new Map();
  for (const part of all) {
    const box = turns(choiceWords(part)) ? null : up(rowOf(part));
    if (box) boxes.set(box, [...(boxes.get(box) || []), part]);
  }
  // On cards that all have the same button, the card is the option: "Warehouse [Select]".
  const cardOf = (/** @type {HTMLElement} */ part) => {
    let card = /** @type {HTMLElement} */ (part);
    for (let outer = up(card); outer && outer !== scope && all.every(other => other === part || !around(/** @type {Element} */ (outer), other)); outer = up(card)) card = outer;
    return card;
  };
  for (const part of all) {
    const card = boxes.get(up(rowOf(part)) || part)?.length === 1 ? cardOf(part) : part, box = up(card);
    const alike = all.filter(other => other !== part && wordsOn(other) === wordsOn(part));
    if (card === part || !box || !alike.length || !alike.every(other => up(cardOf(other)) === box)) continue;
    boxes.delete(up(rowOf(part)) || part);
    boxes.set(box, [...(boxes.get(box) || []), part]);
  }
  const inOrder = [...boxes].map(([box, choices]) => ({box, choices: choices.sort((a, b) => (precedes(a, b) ? -1 : 1))}));
  return inOrder.flatMap(({box, choices}) => {
    const [start] = choices, said = choices.map(choiceWords), same = new Set(said).size === 1;
    const words = same ? choices.map(choice => clean(textOf(cardOf(choice)).replace(wordsOn(choice), ''))) : said;
    // this text is the heading of a list
    const alike = choices.every(part => part.localName === start?.localName && !(same && deepAll(cardOf(part), 'label').length));
    // the buttons open something instead
    const answers = words.every(text => text !== '' && text.length < 80 && !(text.split(' ').length < 4 && isPromptText(text)) && !/\?\W*$/.test(text)) && new Set(words).size === words.length;
    // A button that agrees to terms when it sends the form is handled elsewhere, see agreement.js.
    const binds = choices.some(part => part.matches('[type=submit]') && agrees(wordsOn(part)));
    if (binds || !start || choices.length < 2 || choices.length > 30 || !alike || !answers || endForm(said) || areSteps(choices)) return [];
    const isOther = (/** @type {Element} */ part) => deepAll(part, FIELDS).some(usable) || all.some(other => !turns(choiceWords(other)) && around(part, other));
    return [{box, choices, words, over: saidOver(same ? cardOf(start) : rowOf(start), isOther)}];
  });
}
