/**
 * The button that takes a pick out of a field with a search, by element id; empty when there is none.
 * @param {string} id of the search
 * @param {string} text of the pick
 */
(id, text) => {
  const search = byId(id);
  const pick =
    search && deepAll(wdField(search), wd('selectedItem')).find(each => shown(each) && clean(rawText(each, 'button')) === text);
  const button = pick && (deepAll(pick, wd('DELETE_charm'))[0] || deepAll(pick, 'button, [role=button]')[0]);
  return button ? idOf(button) : '';
}
