/**
 * Runs first in every document of a guarded tab and stops what a page sends by itself: forms, beacons, messages on
 * sockets. Requests wait for the program in the browser; this is about what never becomes one, or outlives the tab.
 * Workers have it too, for their sockets.
 *
 * The page may replace any built-in afterwards, so only the copies taken here are used. The tokens stay in here.
 * @param {string} token opens the document for sending; empty in a dry run: nothing opens it
 * @param {string} formToken lets single forms be sent
 * @param {boolean} dryRun
 * @param {string[]} known hosts of the site that somebody has described
 * @param {string[]} saves patterns of addresses that keep single answers, which a dry run never tells
 * @param {string} sending the words of a question that asks nothing but whether to send
 * @param {string[]} names of the job and the company, which may stand there too
 * @param {string} notice stands at the top of the page in a dry run
 */
(token, formToken, dryRun, known, saves, sending, names, notice) => {
  'use strict';
  const page = /** @type {any} */ (self);
  if (page.__qlGuardInstalled) return;
  const call = Reflect.apply, defineOn = Object.defineProperty, propertyOf = Object.getOwnPropertyDescriptor;
  /** @param {string} name @param {PropertyDescriptor} property */
  // can't be changed, and doesn't show in a list of properties
  const define = (name, property) => defineOn(page, name, property);
  define('__qlGuardInstalled', {value: true});

  /**
   * Puts something else in place of a built-in method, where there is one.
   * @param {any} owner
   * @param {string} name
   * @param {(own: Function) => Function} make
   */
  const replace = (owner, name, make) => {
    try {
      if (owner && owner[name]) owner[name] = make(owner[name]);
    } catch {}
  };

  let allowed = false;
  const {has, add, delete: remove} = WeakSet.prototype;
  const forms = new WeakSet();
  /** Whether this form may be sent. @param {unknown} form */
  const ok = form => allowed || call(has, forms, [form]);

  const Refusal = DOMException, construct = Reflect.construct;
  replace(page.WebSocket?.prototype, 'send', own => /** @this {any} */ function send(/** @type {any[]} */ ...given) {
    if (allowed) call(own, this, given);
  });
  // A web socket's address can contain data, and the browser lets it open without asking the guard. The page is told
  // that there is no connection, as when the network is down.
  replace(page, 'WebSocket', own => {
    const shut = new Proxy(own, {
      construct: (_, given, target) => {
        if (allowed) return construct(own, given, target);
        const socket = construct(own, ['wss://blocked.invalid'], target);
        call(shutDown, socket, []);
        return socket;
      },
    });
    const shutDown = own.prototype.close;
    own.prototype.constructor = shut;
    return shut;
  });
  // nothing reports what is sent through these
  for (const name of ['WebSocketStream', 'WebTransport', 'RTCPeerConnection', 'webkitRTCPeerConnection'])
    replace(page, name, () => function () {
      throw new Refusal('blocked by Quillon', 'SecurityError');
    });

  // ---- what a page keeps for its next visit

  // On unknown sites, a page can't store anything before the final click that outlasts its tab. It can read what was
  // stored earlier.
  const refuse = Promise.reject.bind(Promise), owner = '.' + String(page.origin).replace(/^\w+:\/\/|:\d+$/g, '');
  const strange = !known.some(site => owner.endsWith('.' + site));
  let still = false; // set with the candidate's first answer
  define('__qlStill', {set: value => void (still ||= value === formToken)});
  if (strange) {
    try {
      const {localStorage: kept, sessionStorage: session} = page, mark = '__qlKept';
      if (!session.getItem(mark)) for (const name of Object.keys(kept)) session.setItem(name, kept.getItem(name));
      session.setItem(mark, '1');
      defineOn(page, 'localStorage', {get: () => session});
    } catch {} // a frame that has none
    /** @type {[string, string[], boolean][]} */
    const stores = [
      ['IDBFactory', ['open', 'deleteDatabase'], false],
      ['IDBObjectStore', ['add', 'put', 'delete', 'clear'], false],
      ['IDBCursor', ['update', 'delete'], false],
      ['CacheStorage', ['open', 'delete'], true],
      ['Cache', ['add', 'addAll', 'put', 'delete'], true],
      ['CookieStore', ['set', 'delete'], true],
      ['StorageBucketManager', ['open', 'delete'], true],
      ['StorageManager', ['getDirectory'], true],
      ['FileSystemDirectoryHandle', ['getFileHandle', 'getDirectoryHandle', 'removeEntry'], true],
      ['FileSystemFileHandle', ['createWritable', 'createSyncAccessHandle'], true],
    ];
    for (const [type, names, promises] of stores)
      for (const name of names)
        replace(page[type]?.prototype, name, own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
          if (!still || allowed) return call(own, this, given);
          const full = new Refusal('blocked by Quillon', 'QuotaExceededError');
          if (promises) return refuse(full);
          throw full;
        });
    // Other tabs of the site, which the user has open himself, could receive messages and pass them on.
    for (const type of ['BroadcastChannel', 'ServiceWorker'])
      replace(page[type]?.prototype, 'postMessage', own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
        if (!still || allowed) call(own, this, given);
      });
    const tab = String(Math.random());
    replace(page, 'SharedWorker', own => new Proxy(own, {
      construct: (_, [address, options], target) => {
        const more = typeof options === 'object' ? options : {name: options ?? ''};
        return construct(own, [address, {...more, name: more?.name + tab}], target);
      },
    }));
    let locks = 0;
    replace(page.LockManager?.prototype, 'request', own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
      if (still && !allowed) given[0] = tab + ++locks; // other tabs can read the names of locks
      return call(own, this, given);
    });
    const cookie = page.document && propertyOf(Document.prototype, 'cookie');
    if (cookie)
      defineOn(Document.prototype, 'cookie', {
        get: cookie.get,
        set(text) {
          if (!still || allowed) call(/** @type {any} */ (cookie.set), this, [text]);
        },
      });
  }

  // These make the browser itself load an address, without a request that the guard could decide about.
  for (const name of ['PaymentRequest', 'IdentityCredential', 'IdentityProvider'])
    replace(page, name, () => function () {
      throw new Refusal('blocked by Quillon', 'SecurityError');
    });
  // To find out whether one site may use the passkeys of another, the browser asks that other site.
  const {endsWith} = String.prototype;
  const ownName = (/** @type {any} */ id) => {
    const name = '' + id;
    return call(endsWith, owner, ['.' + name]) ? name : undefined;
  };
  for (const name of ['get', 'create'])
    replace(page.CredentialsContainer?.prototype, name, own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
      const {password, publicKey, signal, mediation} = given[0] || {};
      const key = publicKey && {...publicKey};
      if (key && name === 'get') key.rpId = ownName(key.rpId);
      if (key && name === 'create') key.rp = {...key.rp, id: ownName(key.rp?.id)};
      return call(own, this, [{password, publicKey: key, signal, mediation}]);
    });
  for (const name of ['signalUnknownCredential', 'signalAllAcceptedCredentialIds', 'signalCurrentUserDetails'])
    replace(page.PublicKeyCredential, name, () => () => refuse(new Refusal('blocked by Quillon', 'SecurityError')));
  // A name and a password in an address are only sent when the site asks for them, so a request could carry data there.
  replace(page.XMLHttpRequest?.prototype, 'open', own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
    if (given.length > 3) given.length = 3;
    return call(own, this, given);
  });

  /** @param {unknown} value */
  const lift = value => token !== '' && value === token && (allowed = true);
  if (!page.document) {
    define('__qlAllowSubmit', {set: lift});
    return;
  }

  // ---- what a page sends

  const {preventDefault, stopImmediatePropagation, composedPath} = Event.prototype;
  const targetOf = /** @type {any} */ (Object.getOwnPropertyDescriptor(Event.prototype, 'target')).get;
  const listen = EventTarget.prototype.addEventListener;
  const Root = ShadowRoot, isRoot = Object.prototype.isPrototypeOf, rootType = Root.prototype;

  // Many pages show their next step when their form is submitted. Some forms may therefore report that they were
  // submitted, though the browser sends nothing.
  const stepping = new WeakSet(), later = page.setTimeout;
  let held = 0; // how often the page has left the sending to the browser
  /** @type {unknown} */
  let heldForm = null; // the last such form
  /** @param {unknown} form */
  const hold = form => {
    ++held;
    heldForm = form;
  };
  define('__qlHeld', {get: () => held});
  define('__qlHeldForm', {get: () => heldForm});
  /** @param {Event} event */
  const onSubmit = event => {
    const form = call(targetOf, event, []);
    if (ok(form)) return;
    call(preventDefault, event, []);
    if (call(has, stepping, [form])) {
      // whether the page has stopped the browser from sending; other code of the page may check that
      let handled = false;
      for (const [name, property] of /** @type {[string, PropertyDescriptor][]} */ ([
        ['preventDefault', {value: () => void (handled = true)}],
        ['defaultPrevented', {get: () => handled}],
        ['returnValue', {get: () => !handled, set: value => void (handled ||= !value)}],
      ]))
        defineOn(event, name, property);
      call(later, page, [() => void (handled || hold(form)), 0]);
      return;
    }
    call(stopImmediatePropagation, event, []);
  };
  // Forms inside a shadow root aren't visible from outside. Some roots come with the page's HTML; they are found when
  // the user clicks or presses a key in them, which always happens before their form is sent.
  /** @param {Event} event */
  const onTouch = event => {
    const path = call(composedPath, event, []);
    for (let i = 0; path[i]; ++i) if (call(isRoot, rootType, [path[i]])) call(listen, path[i], ['submit', onSubmit, true]);
  };
  // Requests that a page makes while it is being left are decided like all others. But frames of other sites, and tabs
  // that the user closes, end together with their requests, and on a busy computer the decision may come too late for
  // any page. So in a dry run pages aren't told that they are being left.
  const visibility = /** @type {any} */ (Object.getOwnPropertyDescriptor(Document.prototype, 'visibilityState')).get;
  let kept = false, left = false, his = false;
  const silent = dryRun || (() => {
    try {
      return !page.top.document;
    } catch {
      return true;
    }
  })();
  /** @param {Event} event */
  const onLeave = event => {
    left = true;
    if (kept || (silent && !allowed)) call(stopImmediatePropagation, event, []);
  };
  /** @param {Event} event */
  const onHide = event => {
    if (call(visibility, page.document, []) === 'visible') return;
    if (kept || (silent && left && !allowed)) call(stopImmediatePropagation, event, []);
  };
  const listenAll = () => {
    call(listen, page, ['submit', onSubmit, true]);
    call(listen, page, ['click', onTouch, true]);
    call(listen, page, ['keydown', onTouch, true]);
    call(listen, page, ['pagehide', onLeave, true]);
    call(listen, page, ['unload', onLeave, true]);
    call(listen, page, ['visibilitychange', onHide, true]);
  };
  listenAll();
  for (const name of ['open', 'write', 'writeln']) // these can replace the document and remove all listeners
    replace(Document.prototype, name, own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
      const result = call(own, this, given);
      listenAll();
      return result;
    });

  const attachShadow = Element.prototype.attachShadow;
  replace(Element.prototype, 'attachShadow', own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
    const root = call(own, this, given);
    call(listen, root, ['submit', onSubmit, true]);
    return root;
  });
  for (const name of ['submit', 'requestSubmit'])
    replace(HTMLFormElement.prototype, name, own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
      if (ok(this) || (name === 'requestSubmit' && call(has, stepping, [this]))) call(own, this, given);
      else hold(this);
    });
  replace(Navigator.prototype, 'sendBeacon', own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
    return allowed && call(own, this, given);
  });
  replace(page, 'fetchLater', own => function (/** @type {any[]} */ ...given) { // sends when the tab is closed
    return allowed ? call(own, page, given) : {activated: false};
  });
  replace(page.ServiceWorkerContainer?.prototype, 'register', () => function () {
    return refuse(new Refusal('blocked by Quillon', 'SecurityError'));
  });

  // ---- single answers that the site would keep

  // A page takes an answer back when its request was refused, and the user couldn't check the form then. So the request
  // waits for ever. Those that get past this are refused in the browser.
  if (saves.length) {
    const patterns = saves.map(text => new RegExp(text)), Address = URL, matches = RegExp.prototype.test;
    /** @param {any} target */
    const isSave = target => {
      const {href} = new Address(typeof target === 'object' && 'url' in target ? target.url : target, document.baseURI);
      return patterns.some(pattern => call(matches, pattern, [href]));
    };
    const never = new Promise(() => {}), saving = new WeakSet();
    replace(page, 'fetch', own => function (/** @type {any[]} */ ...given) {
      return isSave(given[0]) ? never : call(own, page, given);
    });
    replace(XMLHttpRequest.prototype, 'open', own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
      call(isSave(given[1]) ? add : remove, saving, [this]);
      return call(own, this, given);
    });
    replace(XMLHttpRequest.prototype, 'send', own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
      if (!call(has, saving, [this])) call(own, this, given);
    });
  }

  // ---- what only the user may allow

  // The program's click counts as the user's, and would allow the page to use the clipboard.
  for (const name of ['write', 'writeText'])
    replace(page.Clipboard?.prototype, name, own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
      return his ? call(own, this, given) : refuse(new Refusal('blocked by Quillon', 'NotAllowedError'));
    });
  const isCopy = /copy|cut/i, test = RegExp.prototype.test;
  replace(Document.prototype, 'execCommand', own => /** @this {any} */ function (/** @type {any[]} */ ...given) {
    return (his || !call(test, isCopy, ['' + given[0]])) && call(own, this, given);
  });
  // In a dialog of the browser nobody may be there to answer. Only "Send it now?" after the final click is answered
  // with yes, once. Any other question is written into the page, where the user finds it.
  let confirms = 1;
  const {normalize, toLowerCase, split, replace: replaceText} = String.prototype, {join} = Array.prototype;
  const plain = (/** @type {any} */ text) => call(toLowerCase, call(replaceText, call(normalize, '' + text, ['NFD']), [/\p{M}|['’]/gu, '']), []);
  const onlySends = new RegExp(`^[^\\w\\p{L}\\p{Sc}%]*(?:${sending}[^\\w\\p{L}\\p{Sc}%]*)+$`, 'u');
  const asksToSend = (/** @type {any} */ question) => {
    let text = plain(question);
    for (let i = 0; i < names.length; ++i) if (names[i]) text = call(join, call(split, text, [plain(names[i])]), [' ']);
    return call(test, onlySends, [text]);
  };
  replace(page, 'confirm', own => function confirm(/** @type {any[]} */ ...given) {
    if (his) return call(own, page, given);
    if (allowed && confirms > 0 && asksToSend(given[0])) return confirms-- > 0;
    if (allowed) say(given[0]);
    return false;
  });
  // Messages of such dialogs are written into the page too, and into the next one if the page is left right after them.
  const saidBefore = '__qlSaidBefore', keep = page.Storage?.prototype.setItem;
  try {
    const words = page.sessionStorage.getItem(saidBefore);
    if (words) page.__qlSaid = words;
    page.sessionStorage.removeItem(saidBefore);
  } catch {} // a frame that has none
  const say = (/** @type {any} */ text) => {
    page.__qlSaid = `${page.__qlSaid || ''}\n${text}`;
    try {
      call(keep, page.sessionStorage, [saidBefore, `\n${text}`]);
    } catch {}
  };
  replace(page, 'alert', own => function alert(/** @type {any[]} */ ...given) {
    if (his) return call(own, page, given);
    say(given[0]);
  });
  replace(page, 'prompt', own => function prompt(/** @type {any[]} */ ...given) {
    return his ? call(own, page, given) : null;
  });
  replace(page, 'print', own => function print() {
    if (his) call(own, page, []);
  });

  // ---- how the program opens it

  const {startsWith, slice} = String.prototype;
  const query = Document.prototype.querySelector, queryRoot = DocumentFragment.prototype.querySelector;
  const queryAll = Document.prototype.querySelectorAll, queryAllRoot = DocumentFragment.prototype.querySelectorAll;
  const rootOf = /** @type {any} */ (Object.getOwnPropertyDescriptor(Element.prototype, 'shadowRoot')).get;
  // page.document is read each time: a frame starts with an empty document, which is then replaced by another one.
  // Pages can't replace this property.
  /** @param {Document | ShadowRoot} root @param {string} selector @returns {unknown} */
  const find = (root, selector) => {
    const found = call(root === page.document ? query : queryRoot, root, [selector]);
    if (found) return found;
    const all = call(root === page.document ? queryAll : queryAllRoot, root, ['*']);
    for (let i = 0; all[i]; ++i) {
      const inner = call(rootOf, all[i], []);
      const inside = inner && find(inner, selector);
      if (inside) return inside;
    }
    return null;
  };
  /** The element that "TOKEN:ID" names. @param {unknown} value */
  const named = value => {
    if (!formToken || typeof value !== 'string' || !call(startsWith, value, [formToken + ':'])) return null;
    const given = call(slice, value, [formToken.length + 1]);
    let id = '';
    for (let i = 0; i < given.length; ++i) if (given[i] !== '"') id += given[i];
    try {
      return find(page.document, '[data-ql-id="' + id + '"]');
    } catch {
      return null;
    }
  };
  const isForm = HTMLFormElement.prototype;
  /** Takes one value, and hands it on to the frames of the same site. @param {string} name @param {(value: any) => boolean} take */
  const listenFor = (name, take) =>
    define(name, {
      get: () => name === '__qlAllowSubmit' && allowed,
      set: value => {
        if (!take(value)) return;
        for (let i = 0; ; ++i) {
          const frame = propertyOf(page, i); // not a value that the page itself has stored under this number
          if (!frame) return;
          try {
            frame.value[name] = value;
          } catch {} // a frame of another site
        }
      },
    });
  const isOurs = (/** @type {unknown} */ value) =>
    formToken !== '' && typeof value === 'string' && call(startsWith, value, [formToken]);
  /** @param {(form: any) => void} change */
  const withForm = change => (/** @type {unknown} */ value) => {
    const form = named(value);
    if (form && call(isRoot, isForm, [form])) change(form);
    return isOurs(value);
  };
  listenFor('__qlAllowSubmit', lift);
  listenFor('__qlAllowForm', withForm(form => call(add, forms, [form])));
  listenFor('__qlStepForm', withForm(form => call(add, stepping, [form])));
  listenFor('__qlRevokeForm', withForm(form => {
    call(remove, forms, [form]);
    call(remove, stepping, [form]);
  }));
  // The tab is left to the user: from now on the page isn't told when it is closed, so that it can't send anything
  // then.
  listenFor('__qlKeep', value => value === formToken && (kept = true));
  // The user has opened the tab: from now on its questions are shown to him.
  listenFor('__qlOpened', value => value === formToken && (his = true));

  // ---- the notice

  if (!dryRun || page.top !== page) return;
  const own = page.document;
  const show = () => {
    const id = '__ql-dry-run-banner';
    if (!own.documentElement || own.getElementById(id)) return;
    const host = own.createElement('div'), bar = own.createElement('div');
    host.id = id;
    host.style.cssText = 'all:initial;position:fixed;top:0;left:0;right:0;z-index:2147483647;pointer-events:none;';
    bar.style.cssText =
      'font:600 13px/1.4 system-ui,sans-serif;background:#b91c1c;color:#fff;padding:6px 12px;text-align:center;' +
      'box-shadow:0 1px 4px rgba(0,0,0,.3);';
    bar.textContent = notice;
    (attachShadow ? call(attachShadow, host, [{mode: 'closed'}]) : host).append(bar);
    own.documentElement.append(host);
  };
  if (own.readyState === 'loading') own.addEventListener('DOMContentLoaded', show);
  else show();
  new MutationObserver(show).observe(own, {childList: true});
}
