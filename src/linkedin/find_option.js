// The suggestions that are open: how many, and the id of the one that says just this text.
(/** @type {string} */ text) => {
  const options = deepAll(document, '[role=option]').filter(liDrawn);
  const same = options.find(option => liPlain(option.textContent) === liPlain(text));
  return {Shown: options.length, ID: same ? idOf(same) : ''};
};
