/**
 * One look for the application form. Every form of the page is weighed, and so is the smallest element around all fields,
 * because many sites draw their forms without a form element.
 * @param {string} submitText
 */
submitText => {
  const submits = new RegExp(submitText, 'i');
  const applies = /appl(y|ication)|candidat|inscri|postul|aplicar|curr[ií]culo|resume|\bcv\b/i;
  const makesAccount = /create (an |your )?account|sign up|register|criar (uma |sua )?conta|crie sua conta|cadastr|registr/i;
  const searches = /\b(search|busca|buscar|pesquisa|pesquisar|procurar|keywords?)\b/i;
  const beside =
    'header, nav, footer, [role=search], [role=navigation], [role=banner], [role=contentinfo], ' +
    '[id*=cookie i], [class*=cookie i], [id*=onetrust i]';

  /** @param {Element} element @param {string} name */
  const attribute = (element, name) => element.getAttribute(name) || '';
  /** @param {Element} element */
  const typeOf = element =>
    element.localName === 'input' ? (attribute(element, 'type') || 'text').toLowerCase() : element.localName;
  /** @param {HTMLElement} element */
  const seen = element => {
    if (shown(element)) return true;
    const type = typeOf(element);
    if (type !== 'file' && type !== 'radio' && type !== 'checkbox') return false;
    if (shown(up(element))) return true;
    return type !== 'file' && [.../** @type {HTMLInputElement} */ (element).labels || []].some(shown);
  };
  /** @param {Element} element */
  const isSearch = element => {
    const form = element.closest('form');
    return (
      typeOf(element) === 'search' ||
      attribute(element, 'role') === 'searchbox' ||
      /^(q|query|search|s|keywords?)$/i.test(attribute(element, 'name')) ||
      searches.test(attribute(element, 'placeholder')) ||
      searches.test(attribute(element, 'aria-label')) ||
      (form !== null && (attribute(form, 'role') === 'search' || /search|busca/i.test(attribute(form, 'action'))))
    );
  };
  const fillable = deepAll(document, 'input, select, textarea, [role=combobox]').filter(
    element =>
      !/^(hidden|submit|button|image|reset)$/.test(typeOf(element)) &&
      !(/** @type {HTMLInputElement} */ (element).disabled) &&
      seen(element) &&
      !nearest(element, beside) &&
      !isSearch(element),
  );
  const passwords = deepAll(document, 'input[type=password]').filter(shown);
  const heading = (deepAll(document, 'h1, h2, h3, legend, [role=heading]').filter(shown).map(textOf).find(Boolean) || '').slice(0, 160);

  /** @param {number} count @param {Element | null} scope */
  const wallOf = (count, scope) => {
    if (!count) return '';
    return count > 1 || makesAccount.test(textOf(scope).slice(0, 3000)) ? 'account' : 'login';
  };
  const none = {root: '', fields: 0, file: false, application: false, wall: '', heading};
  const nothing = () => ({...none, wall: wallOf(passwords.length, document.body)});
  if (!fillable.length) return nothing();

  const candidates = deepAll(document, 'form, [role=form]');
  let common = up(fillable[0]);
  while (common && !fillable.every(field => around(/** @type {Element} */ (common), field))) common = up(common);
  if (common && !candidates.includes(common)) candidates.push(common);

  const weighed = candidates
    .map(element => {
      const fields = fillable.filter(field => around(element, field));
      const has = /** @param {string} type */ type => fields.some(field => typeOf(field) === type);
      const buttons = deepAll(element, 'button, input[type=submit], input[type=button], [role=button]').filter(
        button =>
          shown(button) &&
          [textOf(button), /** @type {HTMLInputElement} */ (button).value, attribute(button, 'aria-label')].some(
            text => Boolean(text) && submits.test(text),
          ),
      ).length;
      const names = ['id', 'class', 'action'].map(name => attribute(element, name)).join(' ');
      const score =
        fields.length +
        (has('file') ? 6 : 0) +
        (has('email') ? 2 : 0) +
        (has('textarea') ? 1 : 0) +
        2 * Math.min(buttons, 2) +
        (applies.test(names) ? 3 : 0) -
        (fields.length < 2 && !has('file') ? 5 : 0);
      return {element, score, names, buttons, fields: fields.length, file: has('file'), size: deepAll(element, '*').length};
    })
    .filter(candidate => candidate.fields > 0)
    .sort((a, b) => b.score - a.score);
  const top = weighed[0];
  if (!top) return nothing();
  let best = top;
  for (const candidate of weighed)
    if (candidate.score >= 0.8 * top.score && candidate.fields >= Math.ceil(0.8 * top.fields) && candidate.size < best.size)
      best = candidate;

  const application =
    best.file ||
    (best.fields >= 3 &&
      (best.buttons > 0 || [textOf(best.element).slice(0, 4000), heading, document.title, best.names].some(text => applies.test(text))));
  const own = passwords.filter(password => around(best.element, password)).length;
  const wall = wallOf(own, best.element) || (application ? '' : wallOf(passwords.length, document.body));
  const stamp = attribute(best.element, 'data-ql-root') || nextId();
  best.element.setAttribute('data-ql-root', stamp);
  return {root: `[data-ql-root="${CSS.escape(stamp)}"]`, fields: best.fields, file: best.file, application, wall, heading};
}
