/**
 * What a page of the site shows.
 * @param {string} rootSelector
 * @param {string} doneText
 * @param {string} errorSelector
 * @param {string} reminderText
 */
(rootSelector, doneText, errorSelector, reminderText) => {
  const path = location.pathname;
  /** @param {string} selector */
  const visible = selector => deepAll(document, selector).filter(shown);
  /** @param {HTMLElement} element */
  const words = element => textOf(element) || clean(/** @type {HTMLInputElement} */ (element).value);

  const signIn =
    location.hostname.startsWith('login.') ||
    /\/candidates\/(signin|auth|passwordless-signin|signin-magic-link|magic-link-validation|forgot-password|account-recovery)(\/|$)/.test(path) ||
    visible('input[type=password]').length > 0;

  // No saved page has shown what is around the steps. Without the known mark the address tells where one is, and what
  // can be clicked or filled in there that there is a step.
  const area = !signIn && path.startsWith('/candidates/') ? first('main') || document.body : null;
  const root = first(rootSelector) || area;
  const asksSomething = () =>
    visible('button, [role=button], input, textarea').some(part => !nearest(part, 'header, nav, footer'));

  const apply = /** @type {HTMLAnchorElement | undefined} */ (
    visible(
      'a[data-testid=apply-link], a[data-testid=job-cta-link], a#fixed-applyButton, a[href*="/candidates/jobs/"][href*="/apply"]',
    )[0]
  );

  const asksForContact = new RegExp(reminderText, 'i');
  const contactReminder = visible('[role=dialog], dialog, .MuiDialog-paper').some(dialog =>
    deepAll(dialog, 'h1, h2, h3, [role=heading]').some(heading => asksForContact.test(textOf(heading))),
  );

  // What only the candidate can do.
  const tests = ['test', 'profile', 'logic', 'logic_es', 'advanced_logic', 'advanced_logic_es', 'english', 'advanced_english'];
  const videos = ['video', 'record_video', 'video-interview'];
  const startsTest =
    /^(iniciar|começar|comecar|fazer|responder) (o |ao )?(teste|quiz|questionário)|^(start|begin|take|answer) (the )?(test|quiz|questionnaire)|^(comenzar|empezar|hacer|responder) (la |el )?(prueba|test|cuestionario)/i;
  const startsVideo =
    /^(gravar|enviar) (o |seu )?v[ií]deo|^(record|send|upload) (a |your |the )?video|^(grabar|enviar) (el |tu |un )?video/i;
  const needsYou = () => {
    const kind = /\/steps\/\d+\/([A-Za-z_-]+)/.exec(path)?.[1] ?? (/\/applications\/\d+\/test(\/|$)/.test(path) ? 'test' : '');
    if (tests.includes(kind)) return 'test';
    if (videos.includes(kind)) return 'video';
    if (kind === 'pre-interview') return kind;
    if (visible('button, [role=button], a').some(button => startsTest.test(words(button)))) return 'test';
    return visible('button, [role=button]').some(button => startsVideo.test(words(button))) ? 'video' : '';
  };

  const headings = visible('label, legend, h1, h2, h3, [role=dialog]').map(textOf);
  const asks = root ? deepAll(root, 'label, legend').filter(shown).map(textOf).filter(Boolean) : [];
  return {
    url: location.href,
    apply: apply ? apply.href : '',
    signIn,
    app: root !== null && textOf(root) !== '' && (root !== area || asksSomething()),
    busy: visible('[data-testid=spinner], [role=progressbar], [aria-busy=true]').length > 0,
    contactReminder,
    done: new RegExp(doneText, 'i').exec(textOf(document.body))?.[0] ?? '',
    needsYou: needsYou(),
    sig: `${path}#${headings.join('|')}`.slice(0, 2000),
    asks,
    errors: visible(`${errorSelector}, [role=alert]`).map(textOf).find(Boolean) ?? '',
  };
};
