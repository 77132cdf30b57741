/**
 * What a page of the site shows.
 * @param {string[]} nextTexts
 * @param {string[]} finishTexts
 * @param {string} doneText
 */
(nextTexts, finishTexts, doneText) => {
  const path = location.pathname;
  const body = textOf(document.body);
  const buttons = deepAll(document, 'button, [role=button]').filter(shown);
  const enabled = buttons.filter(
    button => !button.matches(':disabled') && button.getAttribute('aria-disabled') !== 'true',
  );
  /** The first button that the first fitting pattern finds. @param {HTMLElement[]} among @param {string[]} texts */
  const reading = (among, texts) => {
    for (const text of texts) {
      const fits = new RegExp(text, 'i');
      const found = among.find(button => fits.test(textOf(button)));
      if (found) return found;
    }
    return null;
  };
  /** @param {Element | null} button */
  const id = button => (button ? idOf(button) : '');

  const signIn =
    location.hostname.startsWith('auth.') ||
    /\/(sign-in|sign-up|login|entrar)(\/|$)/.test(path) ||
    deepAll(document, 'input[type=password]').some(shown);
  const tab = /\/curriculo\/?$/.test(path) ? new URLSearchParams(location.search).get('aba') || 'sobre' : '';

  // A question about what the posting demands.
  let notice = '';
  const go = reading(enabled, ['^Continuar$']);
  for (let at = go && up(go), climbed = 0; at && climbed < 8 && !notice; at = up(at), ++climbed)
    if (textOf(at).includes('Deseja continuar?')) notice = textOf(at).slice(0, 400);

  // What the page was made from tells whether the candidate has taken the behavioural test.
  const profile = () => {
    const streamed = /** @type {any} */ (window).__next_f;
    const pieces = Array.isArray(streamed) ? streamed.map(piece => String(piece?.[1] ?? '')) : [];
    for (const script of document.scripts) if (script.text.includes('__next_f')) pieces.push(script.text);
    const entry = /\\?"profiler\\?"\s*:\s*(?:(null)|\{[^{}]*?\\?"hasExpired\\?"\s*:\s*(true|false))/.exec(pieces.join(''));
    if (!entry) return '';
    if (entry[1]) return 'missing';
    return entry[2] === 'true' ? 'expired' : 'ok';
  };

  const finish = reading(buttons, finishTexts);
  return {
    url: location.href,
    signIn,
    home: path === '/' || path === '',
    profiler: /^\/(pre-)?profiler(\/|$)/.test(path) || reading(buttons, ['^Preencher Profiler$']) !== null,
    tab,
    next: id(reading(enabled, nextTexts)),
    save: id(reading(enabled, ['^Salvar e revisar$'])),
    finish: id(finish),
    finishText: textOf(finish),
    notice,
    noticeGo: notice ? id(go) : '',
    done: new RegExp(doneText).exec(body)?.[0] ?? '',
    alert:
      deepAll(document, '[role=alert]')
        .filter(shown)
        .map(textOf)
        .find(text => /ainda possui campos obrigat/i.test(text))
        ?.slice(0, 200) ?? '',
    toast:
      /Houve uma falha ao salvar os dados|Falha ao salvar o curr[ií]culo|N[aã]o foi poss[ií]vel salvar o curr[ií]culo|O campo CPF est[aá] vazio!?|Falha ao finalizar a candidatura|Falha ao se aplicar a vaga!?|O CPF .{0,40}? est[aá] vinculado ao e-mail/.exec(
        body,
      )?.[0] ?? '',
    profile: profile(),
  };
};
