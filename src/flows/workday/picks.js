/**
 * What was picked in a field with a search.
 * @param {string} id of the search
 * @param {string} selector of the field, where no id is known
 */
(id, selector) => {
  const inField = byId(id) || first(selector);
  return inField ? wdPicks(wdField(inField)) : [];
}
