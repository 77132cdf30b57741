/** Whether the page tells that what belongs there is yet to come: by a turning wheel, by grey bars or by words. */
() => {
  const waits = /^\W*(loading|please wait|one moment|carregando|aguarde|cargando|espere|(wird|werden) geladen|bitte warten|chargement|caricamento|laden)\b.{0,30}$/i;
  const sign = /(^|[\s_-])(spinner|skeleton|loader|loading|shimmer)([\s_-]|$)/i;
  const beside = 'header, nav, footer, aside, [role=banner], [role=navigation], [role=contentinfo], [role=complementary]';
  const isSign = (/** @type {Element} */ part) => {
    if (part.matches('img, [aria-busy=false], [aria-valuenow]') || !shown(part) || nearest(part, beside)) return false;
    const says = textOf(part);
    return part.matches('[aria-busy=true]') || ((part.matches('[role=progressbar]') || sign.test(classOf(part))) && (!says || waits.test(says)));
  };
  return (
    document.readyState === 'loading' ||
    linesOn(document).split('\n').some(line => waits.test(line)) ||
    deepAll(document, '[aria-busy], [role=progressbar], [class]').some(isSign)
  );
}
