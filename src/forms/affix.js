/**
 * The text in one line with a field that belongs to its answer, so that nobody types it again: "€", "+54 9", "per
 * month". Or the notation of a date: "DD-MON-YYYY".
 * @param {Element} field
 * @param {(element: Element) => number} fieldsIn
 */
function affixOf(field, fieldsIn) {
  if (!field.matches('input') || field.matches('[type=file], [type=radio], [type=checkbox], [type=range]')) return '';
  const telling =
    /^(\+\d{1,3}|%|km|kms|miles?|mi|kg|days?|hours?|weeks?|months?|years?|yrs?|annum|d[ií]as?|horas?|semanas?|m[eê]s|meses|a[nñ]os?|yen|tage?n?|stunden?|wochen?|monate?n?|jahre?n?|jours?|heures?|semaines?|mois|ans|ann[ée]es?|dagen|weken|maanden|jaar|giorni|gg|settimane|mesi|anni|dni|tygodni(e|ach)?|miesi[ęe]c(y|e|ach)|miesiące|lat|dag(ar|e|er)|veck(or|a)|uger|uker|m[åa]n(ad|ed)(er)?|mdr|år|dn[yůí]|týdn[yů]|měsíc[eů]|let|päivää|viikkoa|kuukautta|kk|vuotta|hrs?|wks?|mths?|lakhs?|lacs?|lpa|crores?|k|thousands?|[kt](eur|kr)|t€|tsd\.?|tys\.?)$/iu;
  const between = /^(\d|0{0,3}([.,]?0{3})+|por|per|an?|al|ao|pro|par|im|in|en|em|w|v|i|gross|net|brut[oa]?|brutto|netto|\P{L})$/iu;
  const line = field.getBoundingClientRect(),
    near = 24;
  let end = line.right; // the button that opens the field's calendar stands there, too
  for (let next = field.nextElementSibling; next?.matches('button, [role=button]'); next = next.nextElementSibling) end = next.getBoundingClientRect().right;
  const touches = (/** @type {Node} */ part) => {
    const range = field.ownerDocument.createRange();
    range.selectNodeContents(part);
    const {left, right, top, bottom, width} = range.getBoundingClientRect();
    const middle = (top + bottom) / 2;
    return width > 0 && middle > line.top && middle < line.bottom && left < end + near && right > line.left - near;
  };
  const tells = (/** @type {string} */ word) => CURRENCY.test(word) || telling.test(word);
  const isAffix = (/** @type {string} */ text) => {
    if (BEGINS_ADDRESS.test(text) || isDateShape(text)) return true;
    const words = text.split(/[\s/]+/).filter(Boolean);
    return words.length < 5 && words.some(tells) && words.every(word => tells(word) || between.test(word));
  };
  const found = [];
  for (let at = field, box = up(field), level = 0; box && level < 4 && fieldsIn(box) === 1; at = box, box = up(box), ++level)
    for (const part of box.childNodes) {
      const text = part === at ? '' : clean(part.textContent);
      if (isAffix(text) && touches(part)) found.push(text);
    }
  return found.join(' ');
}
