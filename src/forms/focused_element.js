// The element with the focus, also inside a shadow root or a frame.
() => {
  /** @type {any} */
  let element = document.activeElement;
  for (let inside; element && (inside = insideOf(element)) && inside.activeElement; ) element = inside.activeElement;
  return element === document.body ? null : element;
};
