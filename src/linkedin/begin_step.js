// Forgets what was pressed in the step before, and notes it from now on. The names are those of the other person.
(/** @type {string[]} */ names) => {
  sessionStorage.removeItem('quillon-pressed');
  liPress({names});
  liWatch();
};
