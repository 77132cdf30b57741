/**
 * In a menu that hangs over the page: the entry that takes a file from this computer. Others fetch it from somewhere else.
 */
() => {
  const own =
    /^\W*(files?|(upload |browse |choose |select )?(it |a file )?(from )?(my |your |this )?(computer|device|desktop)|(upload|browse|attach|choose|select)( (a |your )?(local )?(files?|resume|cv|document))?|local files?|(do |meu |del |mi |desde )*(computador|ordenador|dispositivo)|arquivos?|ficheiros?|archivos?|(vom |eigener |mein )*computer|datei( hochladen)?|fichiers?|(mon |de )*ordinateur)\W*$/i;
  const hangs = (/** @type {Element} */ part) => {
    for (let at = /** @type {Element | null} */ (part); at; at = up(at))
      if (/absolute|fixed/.test(styleOf(at).position) || at.matches(`[role=menu], ${DIALOG}`)) return true;
    return false;
  };
  const fits = deepAll(document, 'label, button, a, li, div, span').filter(
    part => own.test(textOf(part)) && seen(part) && hangs(part),
  );
  return fits.find(part => !fits.some(inner => inner !== part && around(part, inner))) || null;
}
