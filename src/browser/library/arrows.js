// Recognises arrows on buttons, whether they are drawn, written or only named so, and tells where they point.

/** What is written where a button or a choice says nothing. */
const ARROWS = /^[<>«»‹›︿﹀⌃⌄❮❯⟨⟩\u2190-\u21ff\u25b2-\u25c5\s]+$/u;

/**
 * Where the corner of an angle or a triangle points, by its points on the screen: "down", "right", "up", or nowhere.
 * @param {{x: number, y: number}[]} points
 */
function cornerOf(points) {
  const pointsAlong = (/** @type {(point: {x: number, y: number}) => [number, number]} */ turned) => {
    const all = points.map(turned);
    const [least, most] = [Math.min, Math.max].map(edge => [0, 1].map(axis => edge(...all.map(point => point[axis] ?? 0))));
    const [long = 0, wide = 0] = [0, 1].map(axis => (most?.[axis] ?? 0) - (least?.[axis] ?? 0));
    if (!(wide > 2 && wide < 30 && long > 0.25 * wide && long < 0.95 * wide)) return false;
    // The arrow's shape, measured from its tail to its tip and from one side to the other.
    const within = all.map(([along, across]) => [(along - (least?.[0] ?? 0)) / long, (across - (least?.[1] ?? 0)) / wide]);
    return within.every(([along = 0, across = 0]) => (along < 0.9 || Math.abs(across - 0.5) < 0.25) && (Math.abs(across - 0.5) < 0.42 || along < 0.45));
  };
  if (points.length < 3) return '';
  return pointsAlong(({x, y}) => [y, x]) ? 'down' : pointsAlong(({x, y}) => [x, y]) ? 'right' : pointsAlong(({x, y}) => [-y, x]) ? 'up' : '';
}

/** Where the arrow points that is drawn in an element, as far as a person sees one there. @param {Element} element */
function arrowIn(element) {
  return once('arrow', element, () => {
    const parts = [element, ...deepAll(element, '*')].filter(rendered);
    const shapes = /** @type {any[]} */ (parts.filter(part => part.matches('path, polyline, polygon'))).filter(shape => {
      const {fill, stroke} = styleOf(shape);
      return fill !== 'none' || stroke !== 'none'; // without a line or a colour it is invisible
    });
    const drawn = shapes.map(shape => {
      const length = shape.getTotalLength(), place = shape.getScreenCTM();
      return cornerOf(length && place ? Array.from({length: 40}, (_, i) => shape.getPointAtLength((length * i) / 39).matrixTransform(place)) : []);
    });
    if (drawn.length) return drawn.find(Boolean) || '';
    const said = /(?:chevron|arrow|caret|angle)s?[\w-]*?(down|right|bottom|forward|next|up|top)(?![a-z])|(?:^|[\s_-])(down|right|forward|up)-(?:chevron|arrow|caret)/i;
    for (const part of parts) {
      const [, behind, before] = said.exec(`${classOf(part)} ${part.getAttribute('data-icon') || ''} ${part.getAttribute('data-testid') || ''}`) || [];
      const way = behind || before || '';
      if (way) return /down|bottom/i.test(way) ? 'down' : /up|top/i.test(way) ? 'up' : 'right';
      for (const pseudo of [undefined, '::before', '::after']) {
        const style = (part.ownerDocument.defaultView || window).getComputedStyle(part, pseudo);
        if (pseudo && /^(none|normal)$/.test(style.content)) continue;
        // Stylesheets draw a triangle as the border of an empty box, and an angle as two borders of a turned box.
        const edge = (/** @type {string} */ side) => parseFloat(style.getPropertyValue(`border-${side}-width`)) > 0 && !/, 0\)$|transparent/.test(style.getPropertyValue(`border-${side}-color`)) && style.getPropertyValue(`border-${side}-style`) !== 'none';
        const [top, right, bottom, left] = ['top', 'right', 'bottom', 'left'].map(edge);
        const inner = (/** @type {string[]} */ [size = '', ...sides]) =>
          parseFloat(style.getPropertyValue(size)) - (style.boxSizing === 'border-box' ? sides.reduce((sum, side) => sum + parseFloat(style.getPropertyValue(`border-${side}-width`)), 0) : 0);
        const isFlat = inner(['width', 'left', 'right']) < 1 && inner(['height', 'top', 'bottom']) < 1;
        if (isFlat && top && !right && !bottom && !left) return 'down';
        if (isFlat && left && !right && !bottom && !top) return 'right';
        if (isFlat && bottom && !right && !top && !left) return 'up';
        const [, cos = 1, sin = 0] = /^matrix\(([\d.-]+), ([\d.-]+)/.exec(style.transform)?.map(Number) || [];
        const turned = Math.round((Math.atan2(sin, cos) * 180) / Math.PI);
        // its direction before it is turned
        const corner = right && bottom && !top && !left ? 45 : left && bottom && !top && !right ? 135 : top && right && !left && !bottom ? -45 : NaN;
        const points = (corner + turned + 360) % 360;
        if (points === 90) return 'down';
        if (points === 0) return 'right';
        if (points === 270) return 'up';
      }
    }
    return '';
  });
}

/**
 * Where a button without a word leads: "on" or "back", by its sign, or by what its picture is called; else nothing.
 * @param {HTMLElement} button
 */
function pointsTo(button) {
  // an icon font draws the arrow for this word
  const words = wordsOn(button), isIcon = /^(arrow|chevron|caret|angle|navigate|keyboard)\w*$/i.test(words);
  if (/\p{L}/u.test(words) && !isIcon) return '';
  const calls = (/** @type {Element} */ part) => [classOf(part), ...['data-icon', 'name', 'href', 'xlink:href', 'src', 'data-testid'].map(name => (part.getAttribute(name) || '').slice(-60))];
  const names = [words, button.textContent, ...[button, ...deepAll(button, '*')].flatMap(calls)].join(' ').replace(/([a-z])([A-Z])/g, '$1 $2');
  if (/[←❮‹«<◀◄]|(^|[^a-z])(left|back|prev(ious)?)([^a-z]|$)/i.test(names)) return 'back';
  return /[→➔➜➝❯›»>▶►]|(^|[^a-z])(right|next|forward)([^a-z]|$)/i.test(names) ? 'on' : '';
}
