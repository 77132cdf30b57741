// Tells which texts around a form's fields ask something, and which only explain how to use them.

/** What forms call the documents that they take. */
const DOCUMENTS = new RegExp(`${RESUME.source}|${LETTER.source}|portf|transcript|photo|foto`, 'i');
/** @param {string} text */
const namesDocument = text => DOCUMENTS.test(text);

/** What tells whether words ask something. @param {Marks} marked @returns {(text: string) => boolean} */
function askingWords(marked) {
  // Texts of upload boxes and empty fields aren't questions, and neither is the number of answers that one may give.
  const hint =
    /^((attach|upload|browse|choose|select|anexar|anexe|enviar|escolher|selecionar|carregar|procurar|adjuntar|subir|examinar|seleccionar|joindre|parcourir|hochladen|durchsuchen)( (a |an |um |un )?(file|resume|cv|arquivo|ficheiro|archivo|fichier|datei))?|hidden file upload|enter manually|dropbox|google drive|((combo(box)?|list[ae]?|listbox|options?|op[cç](ões|iones)|select(box)?|drop[- ]?down|menu|box|of|de|activate)(?!\p{L})[ -]*)+|search|suche[n]?|buscar|pesquisar|rechercher|type here|start typing|digite( aqui)?|escriba|selecione|seleccione|activate|choose a file( or drop it here)?|escolha um (arquivo|ficheiro)( ou (solte|arraste)(-o)? aqui)?|(drag and )?drop (it|a file|files|your file) here|please (input|enter|fill in|type)|((toggle|switch|check-?box)(?!\p{L})[ -]*)+|(check-?box|radio|segmented|toggle|button|chip|tag|tree)(es|s)?[ -]?(group|control|input|picker|select|list|buttons?)|segmented|cascader|((star|range|value|number)s?[ -]?)?(slider|rating|stepper|spinner|scale|handle|thumb|knob)( (slider|handle|thumb|input))?|(input|text|tags?|current|value)( (input|value|field|box))+|(drop-?down|multi|combo|single|auto|list|tree)[ -]?(select|list|tree|box|complete|menu))\W*$/iu;
  // Some fields are only labelled with what one does there: "Your answer", "Enter text here".
  const writes = new RegExp(
    `^\\W*(${[
      '((please )?(enter|type|write|add|insert|give)( in)?( here)?( (your|an?|the))?|your|my|short|long) ?(answer|response|reply|text)( text)?( here)?',
      '((bitte )?(geben|gib|schreiben?|tragen|trage)( sie)?( hier)? )?((ihre|deine|meine|kurze|lange|die) )?(antwort|text)(text)?( hier)?( (ein|eingeben|schreiben))?|hier (tippen|schreiben|eingeben)',
      '((saisi(r|ssez|s)|[ée]cri(re|vez|s)|tape[rz]|entre[rz])( ici)? )?((votre|ta|ma|une|la|du) )?(r[ée]ponse|texte)( ici)?',
      '((escrib[ae]|introdu(ce|zca)|ingres[ae]|teclea)( aqu[íi])? )?((tu|su|mi|la|una|el) )?(respuesta|texto)( aqu[íi])?|escrib[ae] aqu[íi]',
      '((digite|escreva|insira|introduza|informe)( aqui)? )?((a )?(sua|tua|minha|uma) |[ao] )?(resposta|texto)( aqui)?|escreva aqui',
      '((scriv[ia]|inserisc[ia]|digit[ai])( qui)? )?((la )?(tua|sua|vostra|una|mia) |la |il )?(risposta|testo)( qui)?|scriv[ia] qui',
      '((typ|schrijf|vul|geef)( hier)? )?((je|jouw|uw|mijn|een) )?(antwoord|tekst)( hier)?( in)?|typ hier',
      '((wpisz|podaj|napisz|wprowad[źz])( tu(taj)?)? )?((swoj[ąa]|twoj[ąa]|twoja|moja) )?(odpowied[źz]|tekst)( tu(taj)?)?|(wpisz|napisz) tu(taj)?',
      '((skriv|ange|angi|angiv|indtast|fyll i)( (h[äe]r|inn))? )?((ditt?|mitt|ert|dit|et|ett|en) )?(svar(et)?|text|tekst)( h[äe]r)?|skriv h[äe]r',
    ].join('|')})\\W*$`,
    'iu',
  );
  // Nor are texts that explain how to reach the options.
  const handles =
    /^\W*(((type|click|press|start typing)( here)? to (search|filter|select|open|choose))|((open|show|toggle|expand|abrir|mostrar|exibir|desplegar|[öo]ffnen|ouvrir|afficher)( the| os| as| los| las| o| la| les?)? (drop|popup|popover|menu|men[uú]|list|lista?e?|options?|op[cç][oõ]es|opciones|optionen|suggestions?|sugest[oõ]es|sugerencias|choices|drop-?down( menu)?))|(menu|drop-?down|list) toggle)\W*$/i;
  const howMany = new RegExp(
    `^\\W*((please|bitte|veuillez|por favor|si prega di) )?(${[
      '(select|choose|check|tick|mark) (one|any|all)( that apply| options?| answers?| of the following)?',
      '(selecione|escolha|marque|seleccione|elija|selecciona|elige|marca) (uma?|todas?|todos?|una?|as|los|las)( (as |las |los |os )?(que se apli(cam|quen)|op[cç](ão|ões|ión|iones)|alternativas?|respostas?|respuestas?|correspondentes))*',
      '(w[äa]hlen?|kreuzen?|markieren?)( sie)?([ ,]+(alles?|eine[ns]?|mehrere|oder|zutreffende[ns]?|passende[ns]?|antwort(en)?|option(en)?|was|(auf (dich|sie) )?zutrifft|passt|an|aus))+',
      `(\\p{L}+ ){0,3}(${SEVERAL_ANSWERS})( \\p{L}+){0,2}`,
      `(\\p{L}+ ){0,2}${CHOOSES_SEVERAL}( \\p{L}+)?`,
      '(wybierz|zaznacz)( prosz[ęe])? wszystk\\p{L}+( \\p{L}+){0,2}',
      '(v[äæe]l[jg]|marker\\p{L}*|kryss|kryds|s[äæe]tt? kryd?s)( \\p{L}{1,3}){0,2} (alla?|allt|alle)( (det|dem|de))?(,? (som|der) \\p{L}+( \\p{L}+)?)?',
      '(s[ée]lectionne[rz]|choisi(r|ssez)|coche[rz])( (tout(es)?|tous|ce qui|s.applique(nt)?|une?|ou|plusieurs|les?|la|r[ée]ponses?|options?|cases?|qui|correspondante?s?))+',
      '(kies|selecteer|vink|kruis)( (alles|alle|wat|van toepassing( is| zijn)?|[ée][ée]n|of|meer|meerdere|antwoord(en)?|opties?|die|aan))+',
      '(seleziona(re)?|scegli(ere)?|spunta(re)?)( (tutt[eio]|le|una|o|pi[ùu]|opzion[ie]|rispost[ae]|che|si applicano|pertinenti))+',
    ].join('|')})\\W*$`,
    'iu',
  );
  // Nor is the kind of answer that the page accepts: "Please enter a valid phone number."
  const wantsValid =
    /^\W*((please|bitte|veuillez|por favor|si prega di)\W+)?((enter|provide|type|fill in|use|insert) an? valid|(geben|tragen) sie (bitte )?ein\w* (korrekte|g[üu]ltige)|(saisi\w*|entrez|indiquez) une? .{0,40}\bvalide|(introdu\w+|ingres\w+|escrib\w+|insir\w+|digit\w+|inform\w+|indi\w+|inseri\w+) (um|una?) .{0,40}\bv[áa]lid[oa])(?!\p{L})/iu;
  // Nor is what a list contains now: "Selected English, Polish."
  const tellsAnswer = /^\W*(selected|selecionad[oa]s?|seleccionad[oa]s?|ausgew[äa]hlt|s[ée]lectionn[ée]e?s?|geselecteerd|selezionat[oaie]|wybran[oe])(?!\p{L})[^?]*\.(\s|$)/iu;
  // Nor is the explanation of a star: "Fields marked with * must be completed", "* Required fields".
  const fieldsMeant = `(fields?|questions?|items?|campos|perguntas|preguntas|felder|fragen|angaben|champs|velden|campi|pola|${marked.required})`;
  const marksThem =
    '(marked|indicate[sd]?|denote[sd]?|means?|shown|gekennzeichnet\\w*|markiert\\w*|kennzeichnet|marcad[oa]s?|indicad[oa]s?|indicam?|marqu[ée]\\w*|indiqu\\w*|gemarkeerd\\w*|contrassegnat\\w*|oznacz\\w*|=)';
  const tellsOfStar = new RegExp(
    `^(?=.{0,200}$)(?=.*${fieldsMeant})[^?]*(${marksThem}( (with|by|an?|the|red|asteris\\w+|com|con|um|un[ea]?|mit|einem|stern\\w*|par|met|een|da|gwiazdk\\w+))* ?\\(?[*✱]|[*✱]\\W*${marksThem}(?!\\p{L}))|^\\W*[*✱]\\W*${fieldsMeant}( ${fieldsMeant})\\W*$`,
    'iu',
  );
  // Nor is the kind of field: "Rich Text Area. Press ALT-0 for help."
  const isKind =
    /^\W*((rich[- ]?text|wysiwyg|html|markdown|text)[- ]?(area|editor|field|box|input)|rich[- ]?text|editor editing area|([ée]diteur|zone) de texte( enrichi| riche)?|([áa]rea|editor|campo) de texto( enriquecido| rico| formatado| con formato)?|(rich-?)?text(editor|bereich|feld)|editor di testo|teksteditor|tekstvak|edytor tekstu)\W*([.:,].*)?$/iu;
  // Nor is a mark for required questions that stands alone.
  const isMark = new RegExp(`^\\W*(${marked.required}|${marked.optional})\\W*$`, 'i');
  // Nor is the country whose code stands before a number: "Germany (+49) ⌄".
  const dials = /^(?!.*(phone|fone|t[ée]l|mobil|cell|handy|n[uú]m|numm|nr\b))\P{L}*[\p{L} .'-]{0,40}\(?\+\d{1,4}\)?\P{L}*$/iu;
  return text =>
    /[\p{L}\p{N}]/u.test(text) && !(/[*✱]/.test(text) && tellsOfStar.test(text)) && !BEGINS_ADDRESS.test(text) && !CURRENCY.test(text) && !dials.test(text) && !hint.test(text) && !writes.test(text) && !isKind.test(text) && !isMark.test(text) && !handles.test(text) && !howMany.test(text) && !wantsValid.test(text) && !tellsAnswer.test(text) && !(text.split(' ').length < 3 && isPromptText(text));
}
