/**
 * The tools beside an editor for formatted text: boxes that contain only buttons. Buttons with texts don't count if
 * they may be the options of another question.
 * @param {Element} editor
 */
function toolsBeside(editor) {
  const buttons = 'button, [role=button]';
  const isBar = (/** @type {Element | null} */ part) => {
    const all = part ? [part, ...deepAll(part, buttons)].filter(one => one.matches(buttons)) : [];
    return part !== null && all.length > 0 && !deepAll(part, FIELDS).some(usable) && textOf(part) === clean(all.map(textOf).join(' '));
  };
  const told = editor.getAttribute('aria-label') || textOf(named(editor, editor.getAttribute('aria-labelledby') || ''));
  for (let at = /** @type {Element | null} */ (editor); at && at.localName !== 'form'; at = up(at)) {
    /** @type {Element[]} */
    const found = [];
    const sides = /** @type {const} */ (['previousElementSibling', 'nextElementSibling']);
    for (const side of sides) for (let part = at[side]; part && isBar(part); part = part[side]) found.push(part);
    const asked = found.length ? textOf(found.reduce((one, other) => (precedes(one, other) ? one : other)).previousElementSibling) : '';
    if (found.length) return found.every(part => textOf(part).split(' ').every(word => word.length < 3)) || !told || !asked || told === asked ? found : [];
    if (sides.some(side => at?.[side] && (textOf(at[side]) !== '' || asksAnything(/** @type {Element} */ (at[side]))))) return [];
  }
  return [];
}

/** Finds the fields of a form and the boxes around them. @param {Element} root @param {Marks} marked */
function fieldsBelow(root, marked) {
  /** The number of fields in each element, without hidden ones that only store the value of a drawn one. @type {Map<Element, number>} */
  const held = new Map();
  const count = (/** @type {Element} */ field) => {
    for (let at = /** @type {Element | null} */ (field); at; at = up(at)) held.set(at, (held.get(at) || 0) + 1);
  };
  const drawnField = `[role=radio], [role=checkbox], [role=switch], [role=slider], ${EDITORS}`;
  for (const field of deepAll(root, `${FIELD}, ${drawnField}`)) {
    const writes = field.matches('textarea, input:not([type=file], [type=radio], [type=checkbox])');
    const inner = nearest(up(field), `${FIELD}, ${drawnField}`);
    const replaced = field.localName === 'select' && !rendered(field) && deepAll(up(field) || field, FIELD).some(rendered);
    const choice = nearest(field, '[role=option], [role=treeitem]'); // a tick box in a closed list
    // a part of a list
    const tool = isTextTool(field) || field.matches('input[role=button]') || (choice !== null && !rendered(choice));
    const presses = field.matches('[type=submit], [type=button], [type=image], [type=reset]');
    if (tool || presses || field.getAttribute('aria-hidden') === 'true' || (writes && !rendered(field)) || replaced || (inner && around(root, inner)))
      continue;
    count(field);
  }
  // A drawn list without a name beside a select belongs to that.
  for (const select of deepAll(root, 'select')) {
    const drawn = rendered(select) || held.has(select) ? null : once('stand-in', /** @type {HTMLElement} */ (select), standIn);
    if (drawn && !held.has(drawn) && !around(drawn, select)) count(drawn);
  }
  const fieldsIn = (/** @type {Element} */ element) => held.get(element) || 0;
  const holdsField = (/** @type {Element} */ element) => held.has(element);

  // The buttons right beside a formatted text are its tools, whatever their texts are.
  const bars = deepAll(root, '*').flatMap(bar => {
    if (!isToolbar(bar) && !bar.matches('[class*="toolbar" i]')) return [];
    let part = /** @type {Element} */ (bar);
    for (let outer = up(part); outer && outer !== root && !holdsField(outer); outer = up(outer)) part = outer;
    const beside = [part.previousElementSibling, part.nextElementSibling].some(
      next => next && [next, ...deepAll(next, '*')].some(text => text.matches(`${EDITORS}, textarea`) && readIn(text) === readIn(next)),
    );
    return beside && !holdsField(part) && readIn(part) === readIn(bar) ? [part] : [];
  });
  const tools = [...bars, ...deepAll(root, EDITORS).filter(rendered).flatMap(toolsBeside)];
  /** Whether an element is a tool of an editor. @param {Element} element */
  const isTool = element => tools.some(part => around(part, element));
  /** The largest box around a field without another field. @param {Element} field */
  const ownBox = field => {
    let box = field;
    for (let outer = up(box); outer && outer !== root && fieldsIn(outer) === 1; outer = up(outer)) box = outer;
    return box;
  };

  return {root, marked, says: askingWords(marked), tellsWhose: othersMeant(marked), fieldsIn, holdsField, isTool, ownBox};
}
