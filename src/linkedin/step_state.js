// What became of the box of an edit form. A page that draws its form anew gives the box another id.
(/** @type {any} */ form, /** @type {string} */ id) => {
  liWatch(); // the document may be a new one
  const known = byId(id);
  const box = known && liDrawn(known) ? known : form.Labels.length ? liBox(form) : liForm(form);
  const {save: Saves, last} = liPressed();
  if (!box) return {ID: '', Value: '', Save: '', Saves, Saved: last === 'save'};
  if (liPressed().box !== idOf(box)) liPress({box: idOf(box)});
  const save = liButton(liAround(box), liWords.save);
  return {ID: idOf(box), Value: liValue(box), Save: save ? idOf(save) : '', Saves, Saved: last === 'save'};
};
