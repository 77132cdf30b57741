/**
 * Whether the form says that the site couldn't take the résumé.
 * @param {string} root
 */
root => {
  const form = root ? first(root) : document.body;
  return /we were unable to attach your resume\.\s*please try again\./i.test(form ? form.innerText : '');
};
