/**
 * Whether the page tells that its form has steps to come: "step 2 of 4", a list of them.
 * @param {boolean} surely a list that doesn't say where one is may be at its end
 */
surely => {
  const headings = deepAll(document, 'h1, h2, h3, legend, [role=heading]').filter(shown).map(textOf);
  const isCurrent = (/** @type {Element} */ part) =>
    /^(step|page|location|true)$/.test(part.getAttribute('aria-current') || part.getAttribute('aria-selected') || '') ||
    /(^|[\s_-])(active|current|selected)(\s|$)/i.test(classOf(part));
  // In a list of steps, the present one has the same name as the visible part of the form.
  for (const list of deepAll(document, 'ol, ul, nav, [role=tablist], [role=list]')) {
    const items = [...list.children].filter(shown);
    const at = items.findIndex(item => [item, ...deepAll(item, '*')].some(isCurrent));
    const name = at < 0 ? '' : textOf(items[at]).replace(/^[\d\W]+/, '');
    if (items.length > 2 && name && !asksAnything(list) && headings.some(heading => heading.endsWith(name))) return at + 1 < items.length;
  }
  return (
    (!surely && deepAll(document, '[aria-current=step], [class*="stepper" i], :is(ol, ul)[class*="step" i], [class*="progress" i] li').some(shown)) ||
    /\b(step|page|etapa|passo|paso|p[áa]gina|schritt|[ée]tape|stap)\s*(\d+)\s*(of|de|\/|von|sur|van)\s*(?!\2\b)\d+/i.test(
      linesOn(document).slice(0, 20000),
    )
  );
};
