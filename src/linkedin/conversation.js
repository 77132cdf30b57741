// How far a message is. The text may be typed into the person's conversation, if nothing stands there yet.
(/** @type {string} */ slug, /** @type {string} */ text, /** @type {boolean} */ type) => {
  liWatch();
  const {names} = liPressed();
  const state = {Box: '', Send: '', Value: '', Typed: false, Said: false, Sent: 0};
  const boxes = deepAll(document, '[contenteditable=true], textarea').filter(
    box => liDrawn(box) && liNames(box).some(name => liHolds(name, liWords.writeMessage)),
  );
  // Several conversations may be open. Its title, or a link in its head, must name the person.
  const own = boxes.filter(box => {
    const around = liAround(box);
    const titles = liTitles(around).slice(0, 3);
    const head = deepAll(around, 'header a, h1 a, h2 a, h3 a');
    return (
      head.some(link => liSlug(link, '/in/') === slug) ||
      names.some(
        name => (name && titles.some(title => liSame(title, name))) || head.some(link => liSame(textOf(link), name)),
      )
    );
  });
  if (own.length === 1) {
    const box = own[0];
    const talk = liAround(box);
    state.Box = idOf(box);
    liPress({box: state.Box});
    state.Send = idOf(liButton(talk, liWords.send) || box);
    if (type && !liValue(box).trim()) {
      liType(box, text);
      state.Typed = true;
    }
    state.Value = liValue(box);
    state.Said = deepAll(talk, 'li, [role=listitem]').some(each => liHolds(textOf(each), [clean(text).slice(0, 80)]));
  }
  return {...state, Sent: liPressed().send};
};
