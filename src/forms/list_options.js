/**
 * The visible options of a drawn list: those that the selector finds, or those of the list that the control names, or
 * else all visible ones. Lists without roles are recognised because they hang over the page beside their control.
 * @param {string} id
 * @param {string} selector
 */
(id, selector) => {
  const control = byId(id);
  const list = control && (control.getAttribute('aria-controls') || control.getAttribute('aria-owns'));
  const big = (/** @type {Element} */ option) => {
    const size = option.getBoundingClientRect();
    return size.width >= 4 && size.height >= 4;
  };
  // "No results" isn't an option, but "None" alone is. The way back to the first list isn't one either.
  const says =
    /^((no|nenhum[ao]?|ning[úu]na?|sem|sin|keine?|aucune?|nessuna?|geen) (data|dad|dat|items?|results?|r[ée]sult|resultad|risultat|ergebnis|options?|op[çc]|opzion|matches|coinciden|correspond|regist|treffer)|(no|nenhum[ao]?|keine?|aucune?) .{1,30} (found|encontrad[ao]s?|gefunden|trouv[ée]e?s?)\W*$|(the |a |la |die )?list[ea]? (is|est[áa]|ist|est) (empty|vaz|vac|leer|vide)|nothing (found|to show)|loading|searching|carregando|buscando|cargando|please enter|digite|[‹«←❮◂])/i;
  // "Enter at least two characters" isn't an option
  const asksForMore = /(at least|or more|more|min(imum)?|pelo menos|no m[íi]nimo|al menos|mindestens|au moins|minstens|almeno|\d) (\p{L}+ |\d+ )?(characters?|letters?|caracteres|letras|zeichen|buchstaben|caract[èe]res|lettres|tekens|caratteri|lettere)(?!\p{L})/iu;
  const isSaid = (/** @type {string} */ text) => says.test(text) || (text.length < 80 && asksForMore.test(text));
  const taken = control && !selector ? chosenPieces(control) : [];
  /** Whether an option belongs to a question in the form that is always visible. @param {Element} option */
  const isOthers = option => {
    const question = nearest(option, '[data-ql-of]');
    return question !== null && question.getAttribute('data-ql-of') !== id && !(control && around(question, control));
  };
  const usual = (/** @type {Element | null} */ box) =>
    deepAll(document, selector || (box?.matches('[role=grid]') ? '[role=row]' : '[role=option]')).filter(
      option =>
        !isOthers(option) &&
        (!box || drawnAround(option).has(box)) &&
        !taken.includes(option) &&
        !nearest(option, '[role=listbox][aria-expanded=false]') &&
        shown(option) &&
        big(option) &&
        option.getAttribute('aria-disabled') !== 'true' &&
        textOf(option) !== '' &&
        !isSaid(textOf(option)),
    );
  const named_ = !selector && control && list ? named(control, list) : null;
  let options = usual(named_);
  if (!options.length && named_ && !named_.querySelector('[role=option], [role=row]')) options = usual(null);

  if (!options.length && !selector && control) {
    // Many lists open a dialog or a menu, whose tick boxes and entries are the options. The form's own questions
    // aren't.
    const kinds = '[role=radio], [role=checkbox], [role^=menuitem], [role=treeitem], label';
    const boxes = deepAll(document, `${DIALOG}, [role=menu], [role=tree], [popover]`)
      .filter(box => seen(box) && !cookieNotice(box))
      // the options may be passed into it (slots)
      .map(box => (deepAll(box, kinds).length ? box : /** @type {any} */ (box.getRootNode()).host || box))
      .filter(box => !around(box, control));
    // Lists that open one another stand side by side in the same box.
    const last = boxes.at(-1), others = boxes.filter(box => last && !around(box, last));
    let row = last ? up(last) : null;
    while (row && !others.some(box => around(/** @type {Element} */ (row), box))) row = up(row);
    options = deepAll((row && !around(row, control) ? row : last) || control, kinds).filter(
      part =>
        seen(part) &&
        textOf(part) !== '' &&
        !part.hasAttribute('data-ql-of') &&
        (!part.matches('label') || /** @type {any} */ (part).control?.matches('[type=radio], [type=checkbox]')),
    );
  }
  /** Whether a box is a pop-up beside the control. @param {HTMLElement} part */
  const hangs = part => {
    if (!control || around(part, control) || !seen(part)) return false;
    if (cameUp(control, part)) return true; // the list opens in the control's place or right there
    if (!/absolute|fixed/.test(styleOf(part).position)) return false;
    if (cookieNotice(part)) return false;
    if (named_) return around(part, named_); // the options stand beside the list that the control names
    const field = (nearest(control, '[class*="select" i], [class*="combo" i]') || control).getBoundingClientRect();
    const box = part.getBoundingClientRect();
    const near = box.top <= field.bottom + 60 && box.bottom >= field.top - 60;
    return near && box.left < field.right && box.right > field.left && box.height < 900;
  };
  if (!options.length && !selector && control) {
    const kinds = 'li, [class*="option" i], [class*="item" i], [class*="result" i], [class*="suggestion" i]';
    options = deepAll(document, 'div, ul, ol, dl')
      .filter(hangs)
      .flatMap(part => deepAll(part, kinds))
      .filter(
        (option, i, all) =>
          all.indexOf(option) === i &&
          seen(option) &&
          textOf(option) !== '' &&
          textOf(option).length < 200 &&
          !isSaid(textOf(option)),
      )
      .filter(option => {
        const inner = deepAll(option, kinds);
        // a part of the list
        const holdsSeveral = inner.some((part, i) => inner.some((other, j) => i < j && part.classList[0] === other.classList[0]));
        return !holdsSeveral && !inner.some(part => textOf(part) === textOf(option)) && !option.querySelector('input');
      });
  }
  // An element whose name says "option" or "result" may contain several of them.
  if (!selector) options = options.flatMap(option => (option.matches('ul, ol') ? /** @type {HTMLElement[]} */ ([...option.children]).filter(part => seen(part) && textOf(part) !== '') : [option]));
  const lines = /** @type {HTMLElement[]} */ ([...(options.length === 1 && options[0] ? options[0].children : [])]).filter(part => seen(part) && textOf(part) !== '');
  const isBelow = (/** @type {Element} */ part, /** @type {Element | undefined} */ before) =>
    !before || (part.className === before.className && part.getBoundingClientRect().top >= before.getBoundingClientRect().bottom - 2);
  if (!selector && lines.length > 1 && lines.every((line, i) => isBelow(line, lines[i - 1]))) options = lines;
  if (!options.length && !selector && control) {
    // The options are only recognisable because each can be clicked, and their box is attached to the control.
    const field = ((control.matches('input') && frameAround(control)) || control).getBoundingClientRect(), own = up(up(control) || control);
    const isAt = (/** @type {Element} */ part) => {
      const {left, top, bottom} = part.getBoundingClientRect();
      return (own !== null && around(own, part)) || (Math.abs(left - field.left) < 24 && Math.min(Math.abs(top - field.bottom), Math.abs(bottom - field.top)) < 24);
    };
    const isBox = (/** @type {any} */ part) => part.localName === 'label' && part.control?.matches('[type=radio], [type=checkbox]');
    const isClicked = (/** @type {Element} */ part) => part.matches('a, button, [onclick]') || isBox(part) || styleOf(part).cursor === 'pointer';
    /** @type {(box: Element) => HTMLElement[]} */
    const rowsIn = box => {
      const parts = /** @type {HTMLElement[]} */ ([...box.children]).filter(part => textOf(part) !== '' && seen(part));
      return parts.length && parts.every(isClicked) ? parts : parts.flatMap(rowsIn);
    };
    // Buttons inside the field open the list, or empty the field.
    const liesIn = (/** @type {Element} */ part) => {
      const {top, bottom} = part.getBoundingClientRect();
      return top > field.top - 4 && bottom < field.bottom + 4;
    };
    const rows = deepAll(document, 'div, ul, ol, dl').filter(part => hangs(part) && isAt(part) && !liesIn(part)).flatMap(rowsIn);
    const isDay = (/** @type {Element} */ part) => /^\d{1,2}$/.test(textOf(part));
    const ends = /^\W*(ok|apply|close|clear|reset|cancel|done)\W*$/i;
    if (rows.filter(isDay).length < 28) options = rows.filter((row, i) => rows.indexOf(row) === i && textOf(row).length < 200 && !isSaid(textOf(row)) && !ends.test(textOf(row)));
  }
  // Parts of a calendar aren't options.
  const isInCalendar = (/** @type {Element} */ option) => {
    let box = up(option);
    while (box && !/absolute|fixed/.test(styleOf(box).position)) box = up(box);
    return box !== null && !(control && around(box, control)) && areCalendar(deepAll(box, '*').filter(part => !part.firstElementChild && seen(part)));
  };
  if (!selector && options[0] && !options[0].matches('[role=option]') && isInCalendar(options[0])) options = [];
  // the others were already visible while this list was closed
  const own = options.filter(option => option.getAttribute('data-ql-before') !== id);
  if (own.length) options = own;
  // A row of a tree may contain the rows below it. Only the text before these is its own.
  const holding = options.filter(option => options.some(other => other !== option && around(option, other)));
  const ownRow = (/** @type {HTMLElement} */ option) => deepAll(option, '*').find(part => textOf(part) !== '' && !options.some(other => other !== part && around(part, other))) || option;
  if (!selector && holding.length) options = [...new Set(options.map(option => (holding.includes(option) ? ownRow(option) : option)))];
  // The heading of a group can't be clicked, whatever its role is.
  const points = (/** @type {Element} */ option) => [option, ...deepAll(option, '*')].some(part => styleOf(part).cursor === 'pointer');
  const pointed = selector ? [] : options.filter(points); // a single one may only be under the mouse
  if (pointed.length > 1) options = options.filter(option => pointed.includes(option) || isMarked(option));
  // If nothing else tells, a heading stands further to the left and is drawn differently.
  const drawnAs = (/** @type {HTMLElement} */ option) => {
    const part = deepAll(option, '*').find(inner => !inner.firstElementChild && textOf(inner) !== '') || option, text = part.ownerDocument.createRange();
    text.selectNodeContents(part);
    const {fontWeight, fontSize, textTransform} = styleOf(part);
    return {left: text.getBoundingClientRect().left, letters: [fontWeight, fontSize, textTransform].join(' ')};
  };
  const plain = !selector && !pointed.length && options.every(option => !option.matches('[role=option], [role^=menuitem], [role=treeitem]')) ? options.map(drawnAs) : [];
  const isGroup = (/** @type {number} */ i) => {
    const own = plain[i], next = plain[i + 1];
    return own !== undefined && next !== undefined && own.left < next.left - 4 && own.letters !== next.letters;
  };
  options = options.filter((_, i) => !isGroup(i));
  // a drawn tick box before the text, which changes
  const tick = /^[\u2610-\u2612\u2713-\u2717\u25a0\u25a1\u25cb\u25cf\u25c9\u25ef]\s*/;
  // The text of a list without a choice isn't an option: "Select One".
  const isBlank = (/** @type {string} */ text) => !/[\p{L}\p{N}]/u.test(text) || (text.length < 40 && isPromptText(text));
  if (options[0] && isBlank(textOf(options[0]))) options = options.slice(1);
  // The typed letters may be highlighted within a word: "<b>Lee</b>ds, England".
  const spelled = (/** @type {HTMLElement} */ option) => {
    const words = wordsIn(option), bare = (/** @type {string} */ text) => text.replace(/\s/g, '');
    const parts = deepAll(option, 'b, strong, mark, em, [class*="highlight" i], [class*="match" i]').flatMap(part => [part.previousSibling, part.nextSibling]);
    const within = parts.some((text, i) => text?.nodeType === 3 && (i % 2 ? /^[^\s]/ : /\S$/).test(text.nodeValue || ''));
    const read = within ? clean(option.innerText) : words;
    return bare(read) === bare(words) ? read : words;
  };
  return options.map(option => ({
    id: idOf(option),
    click: idOf(underMouse(option)),
    // without texts for screen readers, such as "not selected"
    label: spelled(option).replace(tick, '').replace(OPENS_MORE, ''),
    value: '',
    checked: false,
  }));
};
