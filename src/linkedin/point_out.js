// Outlines what the user is to click, and shows him a hint. What was shown before goes.
(/** @type {string} */ id, /** @type {string} */ hint) => {
  liTidy();
  const button = byId(id);
  if (button) {
    button.setAttribute('data-ql-outlined', '');
    button.style.outline = '3px solid #e8590c';
    button.style.outlineOffset = '2px';
    button.scrollIntoView({block: 'nearest', behavior: 'instant'});
  }
  if (!hint) return;
  const note = document.createElement('div');
  note.id = 'quillon-hint';
  note.setAttribute('role', 'status');
  note.textContent = `Quillon: ${hint}`;
  note.style.cssText =
    'position:fixed;left:16px;bottom:80px;z-index:2147483647;max-width:340px;padding:10px 14px;background:#fff;color:#222;border:3px solid #e8590c;border-radius:8px;font:15px/1.4 sans-serif';
  document.body.append(note);
};
