// The parts of a time that are fields of their own: the element id, its kind, what it is told for this time, and whether it shows
// that.
(
  /** @this {HTMLElement} @param {number} time in minutes after midnight */
  function (time) {
    const clock = clockIn(this);
    if (!clock) return [];
    const {hour, minute, half} = clock, hours = Math.floor(time / 60);
    const part = (/** @type {any} */ field, /** @type {string} */ text) => {
      const shows = shownInClock(field), digits = /\d/.test(text);
      const options = field.localName === 'select' ? [...field.options].map(option => clean(option.textContent)) : [];
      const same = (/** @type {string} */ other) => (digits ? parseInt(other, 10) === Number(text) : other.replace(/\W/g, '').toLowerCase() === text.toLowerCase());
      const kind = {select: 'select', input: 'text', button: 'button'}[/** @type {string} */ (field.localName)] || 'drawn';
      return {id: idOf(field), kind, text: options.length ? options.find(same) || '' : text, right: same(shows)};
    };
    const shown_ = half ? ((hours + 11) % 12) + 1 : hours;
    return [part(hour, String(shown_).padStart(2, '0')), part(minute, String(time % 60).padStart(2, '0')), ...(half ? [part(half, hours < 12 ? 'AM' : 'PM')] : [])];
  }
)
