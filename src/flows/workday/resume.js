/**
 * The box for the résumé, and the files in it. Null when the step has none.
 * @param {string} words a pattern for its heading
 */
words => {
  const box = wdResumeBox(words);
  if (!box) return null;
  const input = deepAll(box, 'input[type=file]')[0];
  const aside = `button, ${wd('ariaLiveMessage', 'file-upload-successful', 'file-upload-failed')}`;
  const all = (/** @type {string} */ name) => deepAll(box, wd(name)).filter(shown);
  const nameOf = (/** @type {Element} */ item) =>
    textOf(deepAll(item, wd('file-upload-item-name'))[0]) || clean(rawText(item, aside)) || textOf(item);
  return {
    input: input ? idOf(input) : '',
    items: all('file-upload-item').map(item => ({id: idOf(item), text: nameOf(item)})),
    successful: all('file-upload-successful').length,
    failed: all('file-upload-failed').map(textOf),
    required: deepAll(box, 'h2, h3, h4, legend, label').some(words_ => wdLabel(words_).required),
  };
}
