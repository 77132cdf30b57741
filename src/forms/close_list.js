// Closes an open list as a person does, with a click beside it: on the layer that the list has put over the page, or
// within the form. A click anywhere else could close the dialog that contains the form.
(
  /**
   * @this {HTMLElement}
   * @param {string} choice one that the list shows
   */
  function (choice) {
    const option = byId(choice), {innerWidth, innerHeight} = window;
    const isOverAll = (/** @type {Element} */ part) => {
      const {left, top, right, bottom} = part.getBoundingClientRect();
      return /absolute|fixed/.test(styleOf(part).position) && left <= 0 && top <= 0 && right >= innerWidth - 20 && bottom >= innerHeight - 20;
    };
    const boxes = option ? [...drawnAround(option)] : [];
    const own = boxes.slice(0, boxes.findIndex(box => around(box, this)));
    // The list may cover the control itself; then only a click on the layer behind it closes the list. A click behind a
    // form in a dialog would close that dialog.
    let dialog = /** @type {Element | null} */ (this);
    while (dialog && styleOf(dialog).position !== 'fixed' && !dialog.matches(DIALOG)) dialog = up(dialog);
    const over = dialog ? null : this.ownerDocument.elementFromPoint(innerWidth / 2, 4);
    const curtain = over && !around(over, this) && textOf(over) === '' && isOverAll(over) ? over : undefined;
    const cover = own.flatMap(box => [...box.children]).find(part => !boxes.includes(part) && !part.childElementCount && isOverAll(part)) || curtain;
    const active = /** @type {HTMLElement | null} */ (this.ownerDocument.activeElement);
    if (!cover) active?.blur();
    const beside = cover || nearest(this, `form, [role=form], main, ${DIALOG}`) || this.ownerDocument.body;
    for (const type of ['pointerdown', 'mousedown', 'pointerup', 'mouseup'])
      beside.dispatchEvent(new MouseEvent(type, {bubbles: true, composed: true}));
    // Some lists wait for the complete click. On the dialog itself it would count as a click outside of the form.
    if (!beside.matches(DIALOG)) beside.dispatchEvent(new MouseEvent('click', {bubbles: true, composed: true}));
  }
)
