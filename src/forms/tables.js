// Fields in rows and columns, whose names stand at the ends of these.

/** The text above this field, from a row of texts above a row of fields. @param {Element} row @param {Element} field */
const column = (row, field) => {
  const {left, right} = field.getBoundingClientRect();
  const parts = [...row.children];
  const over = parts.filter(part => {
    const box = part.getBoundingClientRect();
    return box.left < right && box.right > left;
  });
  return over.length === 1 && over[0] && parts.every(part => readIn(part) !== '') ? over[0] : row;
};

/**
 * Tick boxes that are laid out in rows and columns without being a table. For each it gives the box around them all
 * with its title, and the texts before its row and above its column.
 * @param {ReturnType<typeof ownLabels>} form
 */
function boxesLaidOut(form) {
  const {root, says, fieldsIn, labelsOf} = form;
  /** @type {Map<Element, {box: Element, title: Words, words: Words}>} */
  const laidOut = new Map();
  const bare = deepAll(root, '[type=checkbox], [type=radio]').filter(
    field => !nearest(field, 'td, th') && !field.matches('[type=checkbox][aria-label], [aria-labelledby]') && rendered(field) && labelsOf(field).every(label => textOf(label) === ''),
  );
  const placeOf = (/** @type {Element} */ part) => {
    const {left, right, top, bottom} = part.getBoundingClientRect();
    return {part, left, right, top, bottom, x: (left + right) / 2, y: (top + bottom) / 2};
  };
  const layOut = (/** @type {Element} */ box, /** @type {Element[]} */ fields) => {
    const cells = fields.map(placeOf);
    const lines = (/** @type {'x' | 'y'} */ way) => {
      const all = cells.map(cell => cell[way]).sort((a, b) => a - b);
      return all.filter((at, i) => !i || at - Number(all[i - 1]) > 6);
    };
    const rows = lines('y'), columns = lines('x');
    if (rows.length < 2 || columns.length < 2 || cells.length !== rows.length * columns.length) return false;
    const top = Math.min(...cells.map(cell => cell.top)), left = Math.min(...cells.map(cell => cell.left));
    const words = deepAll(box, '*').filter(part => rendered(part) && [...part.childNodes].some(node => node.nodeType === 3 && clean(node.nodeValue) !== '')).map(placeOf);
    const named_ = cells.map(cell => ({
      over: words.filter(one => one.bottom <= top + 2 && one.left < cell.x && one.right > cell.x).at(-1)?.part,
      side: words.filter(one => one.right <= left + 2 && one.top < cell.y && one.bottom > cell.y).at(-1)?.part,
    }));
    const apart = (/** @type {(Element | undefined)[]} */ parts) => new Set(parts.map(part => part && readIn(part))).size;
    if (named_.some(({over, side}) => !over || !side) || apart(named_.map(one => one.over)) < columns.length || apart(named_.map(one => one.side)) < rows.length)
      return false;
    const first_ = Math.min(...named_.map(({over}) => /** @type {Element} */ (over).getBoundingClientRect().top));
    const titles = words.filter(one => one.bottom <= first_ + 2 && says(readIn(one.part))).map(one => one.part);
    while (titles.length > 1 && explains(/** @type {Element} */ (titles.at(-1)), /** @type {Element} */ (titles.at(-2)))) titles.pop();
    const asked = titles.at(-1), title = asked ? {text: readIn(asked), from: [asked]} : none;
    named_.forEach(({over, side}, i) => {
      if (over && side && cells[i]) laidOut.set(cells[i].part, {box, title, words: {text: `${readIn(side)}: ${readIn(over)}`, from: [side, over]}});
    });
    return true;
  };
  for (const field of bare.length < 4 ? [] : bare)
    for (let box = up(field); box && box !== root && !laidOut.has(field); box = up(box)) {
      const inside = bare.filter(one => around(/** @type {Element} */ (box), one));
      if (inside.length !== fieldsIn(box) || (inside.length > 3 && layOut(box, inside))) break;
    }

  return {...form, laidOut};
}

/** Finds the names of fields in tables. @param {ReturnType<typeof wordsNear>} form */
function namedByTables(form) {
  const {says, tellsWhose, holdsField, laidOut, ownLabel, context} = form;
  /** Whether a text names a column. Some days of the week look like currencies: "Fr". @param {Element} head */
  const isNamed = head => says(readIn(head)) || CURRENCY.test(readIn(head));
  /** The table around a field, or the box that is laid out like one. @param {Element} field */
  const tableOf = field => laidOut.get(field)?.box || nearest(field, 'table');

  /**
   * The name of a field in a table: the text before its row and the one above its column.
   * @param {Element} element
   * @returns {Words | null}
   */
  const gridWords = element => {
    const laid = laidOut.get(element);
    if (laid) return laid.words;
    const cell = /** @type {HTMLTableCellElement | null} */ (nearest(element, 'td, th'));
    const table = /** @type {HTMLTableElement | null} */ (cell && nearest(cell, 'table'));
    const row = /** @type {HTMLTableRowElement | null} */ (cell && up(cell));
    if (!cell || !row || !table) return null;
    // there may be a title above all columns
    const over = [...table.rows].slice(0, row.rowIndex).findLast(one => !holdsField(one) && !deepAll(one, TOGGLES).length);
    if (!over || over.cells.length !== row.cells.length) return null;
    // A row with a single field is an ordinary line of a form, unless the columns have names: "Machine", "Years".
    const isHeaded = [...over.cells].every(head => head.localName === 'th' && isNamed(head));
    if (!isHeaded && [...row.cells].filter(part => holdsField(part) || deepAll(part, TOGGLES).length > 0).length < 2) return null;
    const top = over.cells[cell.cellIndex],
      side = row.cells[0];
    if (!top || !side || !isNamed(top)) return null;
    if (holdsField(side) || !/\p{L}/u.test(readIn(side))) return {text: readIn(top), from: [top]};
    const [first_, second] = tellsWhose(readIn(top)) ? [top, side] : [side, top];
    return {text: `${readIn(first_)}: ${readIn(second)}`, from: [first_, second]};
  };

  /** The question of a whole table. @param {Element} table @returns {Words} */
  const tableLabel = table => {
    const {caption} = /** @type {HTMLTableElement} */ (table);
    const title = [...laidOut.values()].find(({box}) => box === table)?.title || none;
    return [ownLabel(table), caption ? {text: readIn(caption), from: [caption]} : title, context(table)].find(words => says(words.text)) || none;
  };

  return {...form, tableOf, gridWords, tableLabel};
}
