/**
 * The lines of text that belong to a button: on it, in its form or box, right before that and behind it; and all lines
 * of the page. Text beside a tick box that is off commits nobody to anything.
 * @param {string} id the button's
 */
id => {
  const button = byId(id);
  const page = linesOn(document).slice(0, 100000);
  if (!button) return {beside: '', page};
  const around_ = nearest(button, 'form, dialog, [role=dialog], [role=alertdialog], [aria-modal=true]') || plainBox(button);
  const box = around_ === button ? up(button) || button : around_;
  // Elements at which another part of the page begins.
  const begins = `h1, h2, h3, h4, form, section, article, aside, [role=heading], ${AROUND}`;
  const beside = (/** @type {'previousElementSibling' | 'nextElementSibling'} */ next, /** @type {Element | null} */ from) => {
    const texts = [];
    for (let at = from && from[next]; at && !at.matches(begins) && !deepAll(at, begins).length; at = at[next])
      if (shown(at)) texts.push(/** @type {HTMLElement} */ (at).innerText);
    return texts;
  };
  const behind = [];
  for (let at = /** @type {Element | null} */ (box); at && at !== document.body; at = up(at)) {
    behind.push(...beside('nextElementSibling', at));
    if (at.nextElementSibling) break;
  }
  const boxOf = (/** @type {Element} */ tick) => {
    let own = tick;
    for (let at = up(own); at && at !== box && deepAll(at, `${FIELDS}, button, [role=button]`).length < 2; at = up(at)) own = at;
    return /** @type {HTMLElement} */ (own).innerText || '';
  };
  const unticked = deepAll(box, 'input[type=checkbox]').filter(tick => !(/** @type {HTMLInputElement} */ (tick).checked)).map(boxOf);
  const own = unticked.filter(Boolean).reduce((text, left) => text.replace(left, ''), box.innerText);
  const text = [...beside('previousElementSibling', box).reverse(), own, wordsOn(button), ...behind].join('\n');
  return {beside: text.slice(0, 100000), page};
}
