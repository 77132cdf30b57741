// Stands at the head of each document: one question of the page can't be answered, as with a widget that is broken, or
// whatever is answered there is refused, as by a site that wants it otherwise.
/** @param {string} question in the words of a review @param {boolean} refuses */
(question, refuses) => {
  const CONTROLS = `input:not([type=hidden]), select, textarea, button, [contenteditable=true],
    ${['combobox', 'listbox', 'radio', 'checkbox', 'switch', 'textbox', 'spinbutton', 'button'].map(role => `[role=${role}]`)}`;
  const ONWARD =
    /^\W*(submit|send|next|continue|proceed|review|apply|save (and|&) (continue|next)|finish|complete|confirm|enviar|submeter|finalizar|concluir|registrar|siguiente|seguinte|próxim|avançar|continuar|revisar|candidatar|postular|inscribir|weiter|absenden|senden|bewerb|suivant|envoyer|postuler|continuer|verstu|volgende|verder|solliciteer)/i;
  const plain = (/** @type {string?} */ text) => (text || '').toLowerCase().replace(/[^\p{L}\p{N}]+/gu, ' ').trim();
  const all = (/** @type {any} */ root, /** @type {string} */ css) =>
    [...root.querySelectorAll('*')].flatMap(element => [...(element.matches(css) ? [element] : []), ...(element.shadowRoot ? all(element.shadowRoot, css) : [])]);
  const shows = (/** @type {Element} */ element) => element.getClientRects().length > 0;
  const up = (/** @type {any} */ element) => element.parentElement || element.getRootNode().host;

  /** Where the question is written: the innermost element that says it and hardly more. */
  const wordsOf = () => {
    const texts = [question, question.slice(question.lastIndexOf(': ') + 1), question.replace(/ \(.*/, '')].map(plain);
    const written = all(document, ':not(script, style, option, html, body)');
    for (const text of texts.filter(Boolean)) {
      const says = written.filter(element => {
        const own = element.textContent.length < text.length * 3 + 60 ? plain(element.textContent) : '';
        return own === text || (own.startsWith(`${text} `) && own.length < text.length + 14);
      });
      if (says.some(shows)) return says.filter(shows).pop();
      const named = all(document, '[aria-label], [placeholder]').find(element => [element.ariaLabel, element.placeholder].some(name => plain(name) === text));
      if (named) return named;
    }
    return null;
  };

  /** The control that is asked for, with all that belongs to it alone. */
  const fieldOf = () => {
    const words = wordsOf();
    if (!words) return null;
    const label = words.closest('label');
    const order = all(document, '*');
    const behind = order.slice(order.indexOf(words) + 1);
    const named = order.find(element => label?.htmlFor === element.id && element.id || words.id && (element.getAttribute('aria-labelledby') || '').split(/\s+/).includes(words.id));
    const isControl = (/** @type {Element} */ element) => element.matches(CONTROLS);
    const first = [words, label?.control, named, ...all(named?.shadowRoot || words, '*'), ...behind].find(element => element && isControl(element));
    if (!first) return null;
    const belongs = (/** @type {any} */ control) =>
      first.contains(control) || control.contains(first) || (control.localName === 'button' && !plain(control.textContent)) || (first.name && first.name === control.name) || /radio/.test(`${first.type} ${first.role}`) && control.role === first.role && control.type === first.type && up(up(control)) === up(up(first));
    let box = first;
    while (up(box) && up(box) !== document.body && all(up(box), CONTROLS).every(belongs)) box = up(box);
    return {first, box};
  };
  const isTyped = (/** @type {any} */ control) =>
    control.matches('select, textarea, input:not([type=radio], [type=checkbox], [type=file], [type=button], [role=combobox], [aria-haspopup], [aria-autocomplete], [readonly])');

  const empty = (/** @type {any} */ control) => {
    const blank = control.localName === 'select' && ![...control.options].some(option => !option.value) ? control.options[0]?.value : '';
    if (/radio|checkbox/.test(control.type)) control.checked = false;
    else if (control.value === blank) return;
    else Object.getOwnPropertyDescriptor(Object.getPrototypeOf(control), 'value')?.set?.call(control, blank);
    for (const type of ['input', 'change']) control.dispatchEvent(new Event(type, {bubbles: true}));
  };
  const breaks = (/** @type {any} */ event) => {
    const field = event.isTrusted || event.type === 'input' || event.type === 'change' ? fieldOf() : null;
    const [target] = event.composedPath();
    if (!field || !event.composedPath().includes(field.box)) return;
    if (isTyped(field.first)) {
      if (target === field.first && event.type === 'change' || event.type === 'input') setTimeout(() => empty(target), 60);
      return;
    }
    event.stopImmediatePropagation();
    if (event.cancelable) event.preventDefault();
    if (/input|change/.test(event.type) && target.value !== undefined) {
      if (/radio|checkbox/.test(target.type)) target.checked = false;
      else target.value = '';
    }
  };
  const refusesIt = (/** @type {any} */ event) => {
    const button = event.composedPath().find((/** @type {any} */ part) => part.matches?.('button, a, [role=button], input[type=submit], input[type=button]'));
    if (event.type === 'click' && !(button && ONWARD.test(button.value || button.textContent.trim()))) return;
    const field = fieldOf();
    if (!field || !shows(field.box) || field.box.contains(button)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    if (field.box.querySelector('.field-error')) return;
    const objection = Object.assign(document.createElement('div'), {className: 'field-error', textContent: 'Please enter a valid value.'});
    objection.style.color = '#b3261e';
    (field.box.matches(CONTROLS) ? field.box : field.box.lastElementChild).after(objection);
  };
  const events = refuses
    ? ['click', 'submit']
    : ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click', 'focus', 'focusin', 'keydown', 'keypress', 'keyup', 'beforeinput', 'input', 'change', 'drop'];
  for (const type of events) window.addEventListener(type, refuses ? refusesIt : breaks, true);
}
