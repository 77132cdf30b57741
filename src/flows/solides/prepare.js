/**
 * Writes into the curriculum's controls what its page only shows beside them: labels, groups, names. Each attribute only
 * when it is missing, because the page hears of every change.
 */
() => {
  /** @param {Element} element @param {string} name @param {string} value */
  const set = (element, name, value) => {
    if (element.getAttribute(name) !== value) element.setAttribute(name, value);
  };
  /** What stands in an element itself, not in another one. @param {Element} element */
  const bareText = element =>
    clean([...element.childNodes].map(node => (node.nodeType === 3 ? node.nodeValue : '')).join(' '));
  const unlabelled = (/** @type {any} */ control) => !control.labels?.length;
  const FIELD = 'input, select, textarea';

  const title = '[data-testid=test-component-textfield-label';
  for (const box of deepAll(document, `${title}-container]`)) {
    const label = box.querySelector(`${title}]`);
    const field = box.parentElement?.querySelector('input, textarea');
    if (label && field && unlabelled(field))
      set(field, 'aria-label', (bareText(label) || textOf(label)) + (box.querySelector(`${title}-required]`) ? ' *' : ''));
  }

  for (const list of deepAll(document, 'select[name]').filter(unlabelled)) {
    for (let at = /** @type {Element | null} */ (list), climbed = 0; at && climbed < 3; at = up(at), ++climbed) {
      const label = at.previousElementSibling;
      if (label?.localName !== 'label') continue;
      const text = textOf(label.querySelector('p')) || textOf(label);
      set(list, 'aria-label', text + (textOf(label).includes('*') && !text.includes('*') ? ' *' : ''));
      break;
    }
  }

  // Asks for a level by the name of the skill alone.
  /** @param {Element} box */
  const subjectOf = box => {
    for (let at = /** @type {Element | null} */ (box), climbed = 0; at && climbed < 5; at = up(at), ++climbed)
      for (let before = at.previousElementSibling; before; before = before.previousElementSibling) {
        if (before.matches(FIELD) || before.querySelector(FIELD)) break;
        const text = textOf(before);
        if (text) return text;
      }
    return '';
  };
  /** @type {Map<string, HTMLElement[]>} */
  const levels = new Map();
  for (const radio of deepAll(document, 'input[type=radio][name$=".level"]')) {
    const name = radio.getAttribute('name') || '';
    if (/^(skills|languages)\.\d+\.level$/.test(name)) levels.set(name, [...(levels.get(name) || []), radio]);
  }
  for (const [name, radios] of levels) {
    let box = up(/** @type {HTMLElement} */ (radios[0]));
    while (box && !radios.every(radio => around(/** @type {Element} */ (box), radio))) box = up(box);
    const subject = box && (box.getAttribute('data-ql-what') || subjectOf(box));
    if (!box || !subject) continue;
    const skill = name.startsWith('skills');
    set(box, 'data-ql-what', subject);
    set(box, 'role', 'radiogroup');
    set(box, 'aria-label', skill ? `Seu nível em ${subject} (habilidade exigida pela vaga)` : `Nível de ${subject}`);
    if (skill) for (const radio of radios) set(radio, 'aria-required', 'true');
  }

  // The employer's own questions: his form isn't taken without them. Their words may stand bare in the list.
  const asked = ['textarea[name^="other.killerQuestions."]', 'input[id^=killerQuestionSingle_]', 'input[id^=killerQuestionMultiple_]'];
  for (const field of deepAll(document, asked.join(', '))) {
    set(field, 'aria-required', 'true');
    const item = nearest(field, 'ol > li');
    const words = item ? bareText(item) : '';
    if (item && words && field.localName === 'textarea') set(field, 'aria-label', words);
    if (item && words && field.localName === 'input') {
      set(item, 'role', 'group');
      set(item, 'aria-label', words);
    }
    if (field.getAttribute('name')) continue;
    const place = item?.parentElement ? [...item.parentElement.children].indexOf(item) : field.id;
    set(field, 'name', `ql-killer-${place}`);
  }
  for (const radio of deepAll(document, 'input[type=radio][id^=hasRecommendation]'))
    if (!radio.getAttribute('name')) set(radio, 'name', 'ql-recommendation');

  // What no employer needs, files that would only be read into the fields, and the site's own search boxes.
  const needless = ['about.secondaryEmail', 'other.instagram', 'other.facebook', 'other.videoUrl'];
  for (const field of /** @type {HTMLInputElement[]} */ (deepAll(document, 'input'))) {
    const name = field.getAttribute('name') || '';
    if (needless.includes(name) || field.type === 'file' || (!name && !/^(radio|checkbox|hidden)$/.test(field.type)))
      set(field, 'data-ql-skip', '');
  }
};
