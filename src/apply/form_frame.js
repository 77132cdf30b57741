/**
 * The address of the frame of another site that holds the form, as far as its looks tell; empty when there is none.
 * @param {boolean} whole whether to look for the largest frame of a page that consists of frames alone instead
 */
whole => {
  if (whole) {
    const sizeOf = (/** @type {Element} */ frame) => frame.clientWidth * frame.clientHeight;
    const [largest] = document.body?.localName === 'frameset' ? [...document.querySelectorAll('frame')].sort((a, b) => sizeOf(b) - sizeOf(a)) : [];
    const shows = largest?.contentDocument?.URL || largest?.src || '';
    return /^https?:/.test(shows) ? shows : '';
  }
  const forms = /appl|job|career|recruit|candidat|form|hiring|talent|vaga|emprego|empleo|bewerb/i;
  const never =
    /captcha|challenges\.cloudflare|youtube|vimeo|maps|doubleclick|facebook|twitter|instagram|googletagmanager|calendly|intercom/i;
  const frame = deepAll(document, 'iframe[src]').find(element => {
    const size = element.getBoundingClientRect();
    const names = ['src', 'id', 'title', 'name', 'class'].map(name => element.getAttribute(name) || '').join(' ');
    return (
      seen(element) &&
      size.width >= 250 &&
      size.height >= 150 &&
      !insideOf(element) &&
      forms.test(names) &&
      !never.test(names)
    );
  });
  const source = frame ? /** @type {HTMLIFrameElement} */ (frame).src : '';
  return /^https?:/.test(source) ? source : '';
};
