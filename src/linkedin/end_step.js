// Leaves nothing of the step behind.
() => {
  liTidy();
  sessionStorage.removeItem('quillon-pressed');
};
