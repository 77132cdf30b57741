// Forgets what was pressed in the step before, and notes it from now on. Slug and name are those of the other person, for whom
// the step is; empty where it is about the member himself.
(/** @type {string} */ slug, /** @type {string} */ name) => {
  sessionStorage.removeItem('quillon-pressed');
  liPress({slug, name, ...liTalksBefore()});
  liWatch();
};
