// Two lists between which options are moved with a button. Both together are one question.

/** @typedef {{whole: HTMLElement, from: HTMLElement, to: HTMLElement, take: HTMLElement, leave: HTMLElement}} Picker */

const PICKER_LISTS = 'select[multiple], select[size], ul, ol, [role=listbox], [role=list]';
const MOVERS = 'button, [role=button], input[type=button], a';
const TAKES = new RegExp(String.raw`^[\s>»›→▶►▸❯⟩⇒]+$|^\W*(${ADDS}|move|assign|include)(?!\p{L})(?!.*\b(left|back|all|alle|tod[oa]s|tout)\b)`, 'iu');
const LEAVES = /^[\s<«‹←◀◄◂❮⟨⇐]+$|^\W*move\b.*\b(left|back)\b/iu;

/** @param {Element} item */
const entryText = item => (item.localName === 'option' ? clean(item.textContent) : textOf(item));

/** The entries of a list that can be moved. @param {HTMLElement} list @returns {HTMLElement[]} */
function movable(list) {
  if (list.localName === 'select') return [.../** @type {HTMLSelectElement} */ (list).options].filter(option => !option.disabled && entryText(option) !== '');
  const told = deepAll(list, '[role=option]'),
    items = told.length ? told : /** @type {HTMLElement[]} */ ([...list.children]);
  const moves = (/** @type {HTMLElement} */ part) => part.matches('[role=option], [tabindex], [draggable=true], [type=checkbox]') || styleOf(part).cursor === 'pointer';
  return items.filter(item => textOf(item) !== '' && rendered(item) && [item, ...deepAll(item, '*')].some(moves));
}

/** The two lists in a box that contains nothing else, with the buttons between them. @param {HTMLElement} whole @returns {Picker | null} */
function pickerIn(whole) {
  // the real field of the answer is hidden
  const found = deepAll(whole, PICKER_LISTS).filter(list => rendered(list) && seen(up(list) || list));
  const [from, to, ...more] = found.filter(list => !found.some(outer => outer !== list && around(outer, list)));
  if (!from || !to || more.length) return null;
  const buttons = deepAll(whole, MOVERS).filter(
    button => ![from, to].some(list => around(list, button)) && rendered(button),
  );
  /** The button that moves a single entry. There may be another one that moves all. @param {(words: string) => boolean} fits */
  const mover = fits =>
    buttons.filter(button => fits(wordsOn(button)) || fits(clean(button.getAttribute('aria-label')))).sort((a, b) => wordsOn(a).length - wordsOn(b).length)[0];
  const take = mover(words => TAKES.test(words)),
    leave = mover(words => LEAVES.test(words) || CHANGES.test(words));
  return take && leave && take !== leave ? {whole, from, to, take, leave} : null;
}

/** All such pairs in a form. @param {Element} root @returns {Picker[]} */
function pickersBelow(root) {
  /** @type {Map<Element, Picker>} */
  const found = new Map();
  const lists = deepAll(root, MOVERS).some(button => TAKES.test(wordsOn(button))) ? deepAll(root, PICKER_LISTS) : [];
  for (const list of lists) {
    const others = lists.filter(other => other !== list && !around(other, list) && !around(list, other));
    let whole = up(list);
    while (whole && whole !== root && !others.some(other => around(/** @type {Element} */ (whole), other))) whole = up(whole);
    if (!whole || whole === root || found.has(whole)) continue;
    const picker = pickerIn(whole);
    const widths = picker ? [picker.from, picker.to].map(part => (up(part) || part).getBoundingClientRect().width) : [];
    const alike = Math.abs((widths[0] || 0) - (widths[1] || 0)) <= 0.3 * Math.max(...widths);
    // Besides the lists there is at most a search field.
    const asks = deepAll(whole, FIELDS).some(field => picker && ![picker.from, picker.to].some(part => around(part, field)) && !field.matches('input:not([type=radio], [type=checkbox], [type=file]), [type=button]'));
    if (picker && alike && !asks && movable(picker.from).length + movable(picker.to).length > 1) found.set(whole, picker);
  }
  return [...found.values()];
}

/**
 * @param {Picker[]} pickers
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {(at: Element, control: object, members?: Element[]) => void} add
 */
function addPickers(pickers, {context, groupLabel, ownLabel, fieldsIn, isRequired}, add) {
  for (const {whole, from, to} of pickers) {
    let own = groupLabel(whole);
    for (let box = up(whole); box && !own.text && fieldsIn(box) === fieldsIn(whole); box = up(box)) own = groupLabel(box);
    const over = own.text ? own : context(whole),
      label = over.text ? over : ownLabel(from);
    const option = (/** @type {HTMLElement} */ item, /** @type {boolean} */ checked) => ({
      id: idOf(item),
      click: idOf(item),
      label: entryText(item),
      value: /** @type {any} */ (item).value || /** @type {any} */ (deepAll(item, 'input')[0])?.value || entryText(item),
      checked,
    });
    add(whole, {
      id: idOf(whole),
      kind: 'checkbox',
      type: 'picker',
      label: label.text,
      name: to.getAttribute('name') || to.id,
      placeholder: '',
      autocomplete: '',
      required: isRequired([whole, from, to], label),
      maxLength: 0,
      multiple: true,
      options: [...movable(from).map(item => option(item, false)), ...movable(to).map(item => option(item, true))],
    }, [whole, from, to]);
  }
}
