// How far an invitation is. The text may be typed into the note of the dialog, if that one is about the person and empty.
(/** @type {string} */ text, /** @type {boolean} */ type) => {
  liWatch();
  const state = {Here: liAtPerson(), Open: false, Box: '', Next: '', Value: '', Typed: false};
  const invites = (/** @type {HTMLElement} */ dialog) =>
    !liTalks(dialog) &&
    (liButton(dialog, liWords.withoutNote) || (liButton(dialog, liWords.send) && deepAll(dialog, 'textarea').some(liDrawn)));
  const dialog = liDialogs().find(each => invites(each) && liAbout(each));
  if (dialog) {
    state.Open = true;
    const notes = deepAll(dialog, 'textarea').filter(liDrawn);
    const box = notes.length === 1 ? notes[0] : null;
    const next = box ? liWords.send : text ? liWords.addNote : liWords.withoutNote;
    state.Next = idOf(liButton(dialog, next) || dialog);
    if (box) {
      state.Box = idOf(box);
      liPress({box: state.Box});
      if (type && !liValue(box).trim()) {
        liType(box, text);
        state.Typed = true;
      }
      state.Value = liValue(box);
    }
  }
  const {last, noted} = liPressed();
  return {...state, Sent: last === 'send' || last === 'bare', Noted: last === 'send' && noted};
};
