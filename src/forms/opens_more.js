/**
 * The options of a drawn list that open further ones, and what to click for that. With an arrow before its text, an
 * option unfolds in place; with one behind it, it opens another list.
 * @param {string[]} ids
 * @returns {{id: string, click: string, unfolds: boolean}[]}
 */
ids => {
  /** The whole row of an option. @param {HTMLElement} option */
  const rowOf = option => {
    const {height} = option.getBoundingClientRect();
    let row = option;
    for (let outer = up(row); outer && textOf(outer) === textOf(option) && outer.getBoundingClientRect().height < height + 24; outer = up(row)) row = outer;
    return row;
  };
  const isSmall = (/** @type {Element} */ part) => {
    const {width, height} = part.getBoundingClientRect();
    return width >= 4 && width < 48 && height < 60 && rendered(part) && inReach(part);
  };
  const written = (/** @type {Element} */ part) => styledTexts(part).map(text => clean(text.replace(/"/g, '')));
  const unfolds = /^[+▸▶►›❯]$/;
  const pointsOn = (/** @type {Element} */ part) => (textOf(part) === '' ? /right|down/.test(arrowIn(part)) || written(part).some(text => unfolds.test(text)) : unfolds.test(textOf(part)));
  const hints = (/** @type {Element} */ part) => OPENS_MORE.test(written(part).at(-1) || '');
  const found = ids.flatMap(id => {
    const option = byId(id);
    if (!option) return [];
    const row = rowOf(option), parts = [row, ...deepAll(row, '*')];
    const {left, width} = row.getBoundingClientRect();
    const sign = parts.find(part => part !== row && isSmall(part) && pointsOn(part));
    const place = sign?.getBoundingClientRect();
    const isBefore = place !== undefined && place.left + place.width / 2 < left + width / 2;
    if (sign && isBefore && arrowIn(sign) === 'down') return []; // it is open already
    if (sign && isBefore) return [{id, click: idOf(sign), unfolds: true, shows: true}];
    const shows = sign !== undefined || OPENS_MORE.test(textOf(option)) || parts.some(hints);
    const tells = parts.some(part => part.matches('[aria-haspopup]:not([aria-haspopup=false]), [aria-expanded]:not([role=treeitem])'));
    return shows || tells ? [{id, click: id, unfolds: false, shows}] : [];
  });
  // Some lists say of every option that it could be opened, but only show a sign on those that can.
  const shown_ = found.some(one => one.shows);
  return found.filter(one => one.shows || !shown_).map(({id, click, unfolds}) => ({id, click, unfolds}));
};
