// Shows the next part of the page, which LinkedIn fills only then. False at its end.
() => {
  const page = document.scrollingElement || document.documentElement;
  const before = page.scrollTop;
  page.scrollBy({top: window.innerHeight * 0.8, behavior: 'instant'});
  return page.scrollTop > before;
};
