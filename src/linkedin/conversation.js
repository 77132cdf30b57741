// How far a message is. The text may be typed into the person's conversation, if nothing stands there yet. One that was open
// before the step may be with somebody of the same name: only its address proves it.
(/** @type {string} */ text, /** @type {boolean} */ type, /** @type {boolean} */ trusting) => {
  liWatch();
  const {slug, name, talks, talksOf, opened, box: typed} = liPressed();
  const state = {Box: '', Send: '', Value: '', Typed: false, Said: false, Sent: 0, Opened: opened, Unsure: false};
  const isNew = (/** @type {HTMLElement} */ box) => talksOf === performance.timeOrigin && !talks.includes(idOf(box));
  const own = liTalkBoxes().filter(box => {
    if (typed && idOf(box) === typed) return true;
    const around = liAround(box);
    const head = deepAll(around, 'header a, h1 a, h2 a, h3 a');
    if (head.some(link => liSlug(link, '/in/') === slug)) return true;
    const titles = liTitles(around).slice(0, 3);
    return isNew(box) && [...titles, ...head.map(textOf)].some(title => liSame(title, name));
  });
  if (own.length === 1) {
    const box = own[0];
    const talk = liAround(box);
    state.Box = idOf(box);
    state.Send = idOf(liButton(talk, liWords.send) || box);
    // Opened by somebody, but not by this person's button.
    state.Unsure = !typed && !opened;
    if (type && !liValue(box).trim() && (!state.Unsure || trusting) && liAtPerson()) {
      liPress({box: state.Box});
      liType(box, text);
      state.Typed = true;
    }
    state.Value = liValue(box);
    state.Said = deepAll(talk, 'li, [role=listitem]').some(each => liHolds(textOf(each), [clean(text).slice(0, 80)]));
  }
  return {...state, Sent: liPressed().send};
};
