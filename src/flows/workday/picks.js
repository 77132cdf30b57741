/**
 * What was picked in a field with a search.
 * @param {string} id of the search
 */
(id) => {
  const search = byId(id);
  return search ? wdPicks(wdField(search)) : [];
}
