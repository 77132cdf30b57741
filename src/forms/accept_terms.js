/**
 * The button that accepts the terms which have opened over the page; they are read to their end before it counts. Null while
 * nothing of the kind is open.
 */
() => {
  const hangs = (/** @type {Element} */ part) => {
    for (let at = /** @type {Element | null} */ (part); at; at = up(at))
      if (styleOf(at).position === 'fixed' || at.matches('dialog, [role=dialog], [aria-modal=true]')) return at;
    return null;
  };
  const accepting = deepAll(document, 'button, input[type=button], [role=button], a[href="#"]').filter(button => {
    const words = textOf(button) || clean(/** @type {HTMLInputElement} */ (button).value);
    return agrees(words) && seen(button) && hangs(button) && !cookieNotice(button);
  });
  const [button] = accepting;
  if (accepting.length !== 1 || !button) return null;
  for (const part of deepAll(hangs(button) || document, '*'))
    if (part.scrollHeight > part.clientHeight + 4 && /auto|scroll/.test(styleOf(part).overflowY)) part.scrollTop = part.scrollHeight;
  return /** @type {HTMLButtonElement} */ (button).disabled ? null : button;
}
