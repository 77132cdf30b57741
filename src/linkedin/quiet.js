// Whether saving the form that a box stands in would tell all connections about it. Asked to, it first switches that off.
// What can't be told counts as on.
(/** @type {string} */ id, /** @type {boolean} */ off) => {
  const box = byId(id);
  const form = box && liAround(box);
  if (!form) return true;
  const switches = (/** @type {Element} */ root) =>
    deepAll(root, 'input[type=checkbox], [role=switch], [role=checkbox], [aria-pressed]');
  let own = switches(form).filter(each => liNames(each).some(name => liIs(name, liWords.notifyNetwork)));
  const words = deepAll(form, '*').find(each => liIs(each.textContent, liWords.notifyNetwork));
  for (let at = words && !own.length ? up(words) : null; at && !own.length; at = at === form ? null : up(at)) own = switches(at);
  if (!own.length) return !!words;
  const on = (/** @type {any} */ each) =>
    each.localName === 'input' ? each.checked : [each.ariaChecked, each.ariaPressed].includes('true');
  if (off && own.length === 1 && own[0] && on(own[0])) own[0].click();
  return own.length > 1 || on(own[0]);
};
