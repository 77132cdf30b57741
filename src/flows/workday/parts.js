/**
 * All repeated parts of the step, by the buttons that add to them: how the items of each are called ("workExperience"), and
 * the last one's panel. Both are empty while there is none.
 */
() => {
  const item = /^([a-z]+)-\d+(--|$)/i;
  const nameOf = (/** @type {Element} */ element) => item.exec(element.getAttribute('data-fkit-id') || '')?.[1] || '';
  return deepAll(document, wd('add-button'))
    .filter(shown)
    .map(add => {
      const box = nearest(add, '[role=group], section, fieldset') || up(add) || add;
      const last = deepAll(box, '[data-fkit-id]').filter(nameOf).pop();
      const panel = last && nearest(last, '[role=group]');
      return {add: idOf(add), name: last ? nameOf(last) : '', panel: panel && panel !== box ? idOf(panel) : ''};
    });
}
