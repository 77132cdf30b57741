// What is recognised by its looks alone, because the page has no field for it.

/**
 * @param {Element} root
 * @param {ReturnType<typeof questionsBelow>} questions
 * @param {(element: Element) => boolean} foreign whether an element is no part of the form, or read in another way
 * @param {(at: Element, control: object) => void} add
 * @param {boolean} onlyFiles
 */
function addDrawnFields(root, questions, foreign, add, onlyFiles) {
  const {ownLabel, groupLabel, before, context, holdsField, isRequired} = questions;

  // ---- places for files whose field the page makes or keeps elsewhere ----

  const inField = (/** @type {Element} */ element) => {
    for (
      let box = /** @type {Element | null} */ (element), level = 0;
      box && box !== root && level < 3;
      box = up(box), ++level
    )
      if (deepAll(box, 'input[type=file]').some(usable)) return true;
    return false;
  };
  const zones = deepAll(
    root,
    '[class*="dropzone" i], [class*="drop-zone" i], [class*="drop-area" i], [class*="file-drop" i], [class*="upload" i], button, [role=button]',
  ).filter(
    zone =>
      seen(zone) &&
      !zone.matches(':disabled, form') &&
      UPLOADS.test(textOf(zone)) &&
      textOf(zone).length < 200 &&
      (!zone.matches('button, [role=button]') ||
        /\b(file|resume|r[ée]sum[ée]|cv|curr[ií]cul|arquivo|ficheiro|archivo|fichier|datei|lebenslauf|document|anex|attach|upload|adjunt)/i.test(
          textOf(zone),
        )) &&
      deepAll(zone, FIELDS).length === 0 &&
      !inField(zone) &&
      !foreign(zone),
  );
  for (const zone of zones) {
    if (zones.some(outer => outer !== zone && around(outer, zone))) continue;
    const label = context(zone);
    add(zone, {
      id: idOf(zone),
      kind: 'file',
      type: 'zone',
      label: label.text || textOf(zone),
      name: '',
      placeholder: '',
      autocomplete: '',
      required: isRequired([zone], label),
      maxLength: 0,
      multiple: false,
      value: '',
      options: [],
    });
  }

  if (onlyFiles) return;

  // ---- choices that the page draws itself ----

  const acts =
    /^\W*(next|back|previous|submit|send|apply|save|cancel|close|add|remove|delete|edit|clear|sign|log|share|print|continue|show|view|more|enviar|voltar|volver|salvar|guardar|cancelar|fechar|cerrar|adicionar|agregar|a[ñn]adir|remover|eliminar|siguiente|anterior|pr[óo]xim|continuar|candidat|inscri|zur[üu]ck|weiter|retour|suivant|ajouter|annuler)/i;
  // A box is named by what stands beside it, and holds at most a tick.
  const nameOf = (/** @type {HTMLElement} */ option) =>
    (option.matches('[role=checkbox], [role=radio], [role=switch]') && ownLabel(option).text) || textOf(option);
  const drawnBoxes = new Set();
  for (const box of deepAll(root, 'div, ul, ol, fieldset, section, p, span, td')) {
    if (
      drawnBoxes.has(box) ||
      foreign(box) ||
      !seen(box) ||
      nearest(box, '[role=listbox], [role=menu], nav, header, footer, [role=tablist]')
    )
      continue;
    const parts = /** @type {HTMLElement[]} */ ([...box.children])
      .map(part =>
        part.matches('li, div, span') &&
        part.children.length === 1 &&
        part.firstElementChild?.matches('button, [role]')
          ? /** @type {HTMLElement} */ (part.firstElementChild)
          : part,
      )
      .filter(
        part => seen(part) && !holdsField(part) && !part.matches('a[href], label') && !part.querySelector('a[href]'),
      );
    const marked = parts.filter(part => part.matches('[role=checkbox], [role=radio], [role=switch]'));
    const buttons = parts.filter(
      part => part.matches('button, [role=button]') && part.getAttribute('type') !== 'submit',
    );
    const drawn = parts.filter(
      part =>
        part.matches('div, span, li') && !part.querySelector('button, [role]') && styleOf(part).cursor === 'pointer',
    );
    const options = marked.length ? marked : buttons.length > 1 ? buttons : drawn;
    const texts = options.map(nameOf);
    const several = options[0]?.matches('[role=checkbox], [role=switch]') || false;
    const enough = several ? options.length > 0 : options.length > 1;
    if (!enough || options.length > 30 || new Set(texts).size < texts.length) continue;
    if (
      texts.some(
        text => !text || text.length > (several ? 600 : 80) || (!several && (acts.test(text) || UPLOADS.test(text))),
      )
    )
      continue;
    if (zones.some(zone => around(zone, box) || around(box, zone))) continue;
    const start = /** @type {HTMLElement} */ (options[0]);
    const alone = several && options.length === 1;
    let label = groupLabel(box);
    if (!label.text && alone && !textOf(start)) label = ownLabel(start);
    if (!label.text) label = before(start, part => options.includes(/** @type {any} */ (part)));
    if (!label.text && !alone) label = context(box);
    if (!label.text && alone) label = {text: texts[0] || '', from: [start]};
    // Words side by side that answer nothing are tabs, tags or a menu.
    if (!label.text || (!several && !marked.length && !/[?*✱:]|^\W*$/.test(label.text) && !isRequired([box], label)))
      continue;
    drawnBoxes.add(box);
    const list = options.map((option, i) => ({
      id: idOf(option),
      click: idOf(option),
      label: texts[i],
      value: texts[i],
      checked: isMarked(option),
    }));
    add(start, {
      id: idOf(box),
      kind: several ? 'checkbox' : 'buttons',
      type: several ? 'checkbox' : 'buttons',
      label: label.text,
      name: box.getAttribute('id') || '',
      placeholder: '',
      autocomplete: '',
      required: isRequired([box, ...options], label),
      maxLength: 0,
      multiple: several,
      value: list
        .filter(option => option.checked)
        .map(option => option.label)
        .join(', '),
      options: list,
    });
  }

  // Elements of the page's own keep their choices apart from the box that says what they are.
  for (const group of deepAll(root, '[role=radiogroup]')) {
    const holder = /** @type {HTMLElement} */ (/** @type {any} */ (group.getRootNode()).host || group);
    const options = deepAll(holder, '[role=radio]').filter(seen);
    const known = options.some(option => option.localName === 'input' || [...drawnBoxes].some(box => around(box, option)));
    const texts = options.map(nameOf);
    if (options.length < 2 || known || foreign(holder) || new Set(texts).size < texts.length) continue;
    drawnBoxes.add(holder);
    const own = groupLabel(holder),
      label = own.text ? own : context(holder);
    add(holder, {
      id: idOf(holder),
      kind: 'buttons',
      type: 'buttons',
      label: label.text,
      name: holder.getAttribute('name') || '',
      placeholder: '',
      autocomplete: '',
      required: isRequired([holder, group], label),
      maxLength: 0,
      multiple: false,
      value: texts.filter((_, i) => isMarked(/** @type {any} */ (options[i]))).join(', '),
      options: options.map((option, i) => ({
        id: idOf(option),
        click: idOf(option),
        label: texts[i],
        value: texts[i],
        checked: isMarked(option),
      })),
    });
  }
}
