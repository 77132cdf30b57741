// What the top of a profile offers: ids of its buttons, empty where there is none.
() => {
  const {card, name} = liCard();
  liWatch();
  const id = (/** @type {HTMLElement | null | undefined} */ button) => (button ? idOf(button) : '');
  const invites = (/** @type {HTMLElement} */ button) => {
    const said = button.getAttribute('aria-label') || '';
    return liDrawn(button) && liBegins(said, liPhrases.invite) && liHolds(said, [name]) && liOwn(button);
  };
  const own = (/** @type {string[]} */ words) => {
    return deepAll(card, liPressable).find(each => liDrawn(each) && liPresses(each, words) && liOwn(each)) || null;
  };
  const withdraws = (/** @type {HTMLElement} */ button) => {
    const said = button.getAttribute('aria-label');
    return liDrawn(button) && liHolds(said, liPhrases.withdraw) && liHolds(said, [name]) && liOwn(button);
  };
  const connect = own(liWords.connect) || (name && deepAll(document, liPressable).find(invites)) || null;
  return {
    Name: name,
    Degree: liDegree(liFull(card).slice(0, 8).join('\n')),
    Pending: !!own(liWords.pending) || (!!name && deepAll(card, liPressable).some(withdraws)),
    Connect: id(connect),
    Message: id(own(liWords.message)),
    More: id(own(liWords.more)),
  };
};
