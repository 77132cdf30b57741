/**
 * The box for the résumé, and the files in it. Null when the step has none.
 * @param {string} words a pattern for its heading
 */
words => {
  const about = new RegExp(words, 'i');
  const headings = 'h2, h3, h4, legend';
  const box =
    deepAll(document, wd('resumeUpload'))[0] ||
    deepAll(document, '[role=group]').find(
      group => about.test(textOf(deepAll(group, headings)[0])) && deepAll(group, 'input[type=file]').length > 0,
    );
  if (!box) return null;
  const input = deepAll(box, 'input[type=file]')[0];
  const aside = `button, ${wd('file-upload-successful', 'file-upload-failed')}`;
  const all = (/** @type {string} */ name) => deepAll(box, wd(name)).filter(shown);
  return {
    input: input ? idOf(input) : '',
    items: all('file-upload-item').map(item => ({id: idOf(item), text: clean(rawText(item, aside)) || textOf(item)})),
    successful: all('file-upload-successful').length,
    failed: all('file-upload-failed').map(textOf),
    required: wdLabel(deepAll(box, `${headings}, label`)[0]).required,
  };
}
