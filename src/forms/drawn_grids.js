/**
 * Tables in which one clicks all cells that apply, such as the times at which one can work. Each table is one question.
 * @param {Element} root
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {(element: Element) => boolean} foreign whether an element is no part of the form, or read in another way
 * @param {(at: Element, control: object, members?: Element[]) => void} add
 * @returns {Element[]} what can be pressed there
 */
function addDrawnGrids(root, {ownLabel, gridWords, tableLabel, isRequired}, foreign, add) {
  return deepAll(root, 'table').flatMap(table => {
    const options = deepAll(table, TOGGLES).filter(seen);
    const named = options.map(option => gridWords(option));
    // A calendar only has texts above its columns.
    if (options.length < 4 || foreign(table) || areCalendar(options.flatMap(option => [option, ...deepAll(option, '*')]).filter(part => !part.firstElementChild)) || named.some(words => words?.from.length !== 2)) return [];
    const texts = options.map((option, i) => [ownLabel(option).text, named[i]?.text || ''].find(text => /\p{L}/u.test(text)) || '');
    if (new Set(texts).size < texts.length) return [];
    const label = tableLabel(table);
    if (!label.text) return [];
    add(table, {
      id: idOf(table),
      kind: 'checkbox',
      type: 'checkbox',
      label: label.text,
      name: table.id,
      placeholder: '',
      autocomplete: '',
      required: isRequired([table, ...options], label),
      maxLength: 0,
      multiple: true,
      options: options.map((option, i) => drawnChoice(option, texts[i] || '')),
    }, options);
    return options;
  });
}
