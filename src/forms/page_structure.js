/**
 * How the page is built around its fields and buttons, one line for each element: names, ids, roles, states. No text and no
 * value: those may be the candidate's.
 * @param {number} most how many lines
 */
most => {
  const parts = deepAll(document, `${FIELDS}, form, button, iframe, [role], ${EDITORS}`).filter(
    part => !/^(script|style|svg)$/.test(part.localName) && nearest(part, 'svg, header, footer, nav') === null,
  );
  /** @type {Set<Element>} */
  const kept = new Set();
  for (const part of parts) for (let at = /** @type {Element | null} */ (part); at && !kept.has(at); at = up(at)) kept.add(at);

  const telling = /^(id|name|type|role|for|class|required|disabled|multiple|slot|part|action|src|data-(test|testid|qa|ui|automation-id|field-path)|aria-(required|expanded|haspopup|controls|checked|pressed|hidden|invalid))$/;
  // Long numbers and codes belong to his draft or session, so they are removed.
  const plain = (/** @type {string} */ text) => text.replace(/[?#].*$/, '').replace(/\d{5,}|[\w-]{30,}/g, '…').slice(0, 80);
  /** @param {Element} element */
  const describe = element =>
    element.localName +
    [...element.attributes]
      .filter(({name}) => telling.test(name))
      .map(({name, value}) => ` ${name}${value && !/^(required|disabled|multiple)$/.test(name) ? `=${plain(value)}` : ''}`)
      .join('');

  /** @type {string[]} */
  const lines = [];
  for (const element of [document.documentElement, ...deepAll(document.documentElement, '*')]) {
    if (!kept.has(element) || lines.length >= most) continue;
    // An element that only contains another one is left out, unless it has a name.
    const told = describe(element);
    if (told === element.localName && !element.localName.includes('-') && !parts.includes(/** @type {any} */ (element))) continue;
    let depth = 0;
    for (let at = up(element); at; at = up(at)) ++depth;
    const line = `${'.'.repeat(Math.min(depth, 30))}${told}${element.shadowRoot ? ' #shadow' : ''}${shown(element) ? '' : ' (hidden)'}`;
    if (lines[lines.length - 1] !== line) lines.push(line);
  }
  return lines.join('\n');
}
