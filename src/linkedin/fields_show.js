// Whether the fields beside a box show what they should, so that the form is the right one. Each is given by its labels and
// its value; one that isn't there says nothing, but one at least must be.
(/** @type {string} */ id, /** @type {{Labels: string[], Value: string}[]} */ expected) => {
  const box = byId(id);
  if (!box) return false;
  const fields = deepAll(liAround(box), 'input, textarea, select, [role=combobox]');
  let fitting = 0;
  for (const {Labels, Value} of expected) {
    const field = fields.find(each => each !== box && liNames(each).some(name => liIs(name, Labels)));
    if (!field || !Value) continue;
    if (!liSame(liValue(field), Value)) return false;
    ++fitting;
  }
  return fitting > 0;
};
