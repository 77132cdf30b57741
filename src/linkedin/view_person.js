// What the top of a profile offers: ids of its buttons, empty where there is none.
() => {
  const {card, name} = liCard();
  liWatch();
  const id = (/** @type {HTMLElement | null | undefined} */ button) => (button ? idOf(button) : '');
  const invites = (/** @type {HTMLElement} */ button) => {
    const said = button.getAttribute('aria-label') || '';
    return liDrawn(button) && liBegins(said, liPhrases.invite) && liHolds(said, [name]);
  };
  const connect = liButton(card, liWords.connect) || (name && deepAll(document, liPressable).find(invites)) || null;
  return {
    Name: name,
    Degree: liDegree(liFull(card).slice(0, 8).join('\n')),
    Pending: !!liButton(card, liWords.pending),
    Connect: id(connect),
    Message: id(liButton(card, liWords.message)),
    More: id(liButton(card, liWords.more)),
  };
};
