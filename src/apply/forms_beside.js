/**
 * The small forms beside the application, such as those for news, a search or a sign-in, as `signOfForm` names them. A
 * form that takes a file may be a part of the application, and is left out.
 * @param {string} root
 */
root => {
  const own = first(root);
  const asks = (/** @type {Element} */ form) => deepAll(form, FIELDS).filter(field => usable(field) && !field.matches('[type=submit], [type=button], [type=image]'));
  const isOther = (/** @type {Element} */ form) =>
    own !== null && !around(own, form) && !around(form, own) && asks(form).length > 0 && asks(form).length < 4 && !deepAll(form, 'input[type=file]').length;
  return deepAll(document, 'form').filter(isOther).map(signOfForm);
};
