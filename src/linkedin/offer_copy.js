// A button that puts a text on the clipboard; the caller presses it and then takes it away. On some desktops only the window
// in front may do so, and that is LinkedIn's.
(/** @type {string} */ text) => {
  const button = document.createElement('button');
  button.hidden = true;
  button.onclick = event => {
    event.stopPropagation();
    const holder = document.createElement('textarea');
    holder.value = text;
    holder.style.cssText = 'position:fixed;left:-999px';
    document.body.append(holder);
    holder.select();
    document.execCommand('copy');
    holder.remove();
    button.remove();
  };
  document.body.append(button);
  return button;
};
