/**
 * Whether a form can't be sent without a password: it marks the password as required, or marks nothing at all. Many
 * forms offer an account, and some have ticked that offer already.
 * @param {string} rootSelector
 */
rootSelector => {
  const root = formBox(rootSelector);
  if (!root) return true;
  const {fieldLabel, isOneOfAll, isRequired, ownLabel} = questionsBelow(root);
  const needed = (/** @type {Element} */ field) => {
    const label = fieldLabel(field);
    return isRequired([field], label) || isOneOfAll(label.text);
  };
  const fields = /** @type {HTMLInputElement[]} */ (deepAll(root, FIELDS).filter(usable));
  const isPassword = (/** @type {Element} */ field) => field.matches('[type=password]');
  /** Whether the form marks other fields as required. @param {HTMLInputElement} password */
  const marksOthers = password => fields.some(field => !isPassword(field) && field.form === password.form && needed(field));

  const free = new RegExp(MARKS.optional, 'i');
  const account = /account|profile?\b|konto|cuenta|\bconta\b|compte|cadastr|regist|passwor|\bsenha|contrase|mot de passe|wachtwoord|has[łl]o/i;
  /** Whether the offer of an account is ticked and can be unticked. @param {HTMLInputElement} choice */
  const isChosen = choice => choice.matches('[type=checkbox]') && choice.checked && !choice.required && account.test(ownLabel(choice).text);
  const isOffered = (/** @type {Element} */ password) => {
    let box = /** @type {Element} */ (password);
    const isAlone = (/** @type {Element} */ part) => part !== root && fields.every(field => isPassword(field) || !around(part, field));
    for (let outer = up(box); outer && isAlone(outer); outer = up(outer)) box = outer;
    return free.test(textOf(box));
  };
  return !fields.some(isChosen) && fields.filter(isPassword).some(field => needed(field) || !(marksOthers(field) || isOffered(field)));
}
