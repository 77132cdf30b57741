// The element that gets what is typed, also in a shadow root or a frame.
() => {
  /** @type {any} */
  let element = document.activeElement;
  for (let inside; element && (inside = insideOf(element)) && inside.activeElement; ) element = inside.activeElement;
  return element === document.body ? null : element;
};
