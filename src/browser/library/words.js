// Words on buttons, in the languages of most forms, and the parts of a page that are recognised by them.

/** What buttons say that only lead on, whatever they name behind it: "Proceed to Certify & Submit". */
const LEADS_TO =
  /^\W*(proceed|continue|go on|move on|next|prosseguir|continuar|avan[cç]ar|seguir|weiter|continuer|passer|suivant|avanti|continua|prosegui|procedi|verder|ga verder|doorgaan|volgende|dalej|przejd[źz]|n[äæa]sta|neste|n[æa]ste|forts[äæe]tt?|vidare|videre|g[åa] (vidare|videre))\s*(to|:|para|ao?|al|zu[rm]?|vers|[àa]|alla|naar|do|till?)\s+[„“”"'«»]?\p{L}/iu;

const DENIES = /\b(not|don.t|disagree|n[ãa]o|no|nicht|ne|n.accepte|niet|non|nie|ikke|inte|nej|nei)\b/i;
const AGREES =
  /\b(accept|agree|consent|acknowledge|certify|authori[sz]e|aceit[oae]r?|concord[oae]r?|autorizo|acept[oae]r?|de acuerdo|akzeptiere[n]?|zustimmen|stimme .*\bzu|einverstanden|accepte[rz]?|akkoord|accepteer|accett[oa]|akceptuj[ęe]?|zaakceptuj|accepter[ae]r|samty(?:kk|ck)er?|god(?:ta|kend|kjenn|känn)(?:e?r)?)(?!\p{L})/iu;
/** Whether one agrees to something by a button with these words. @param {string} words */
const agrees = words => !LEADS_TO.test(words) && !DENIES.test(words) && AGREES.test(words);
const REFUSES =
  /\b(disagree|decline|deny|refuse[rz]?|reject|recus[oa]r?|rejeit[oa]r?|discord[oa]r?|rechaz[oa]r?|ablehnen|lehne\b.* ab|weiger(en)?|rifiut[oa]|odrzu(cam|[ćc])|odmawiam|odm[íi]t(nout|[áa]m)|avvisa?|neka|afvis|avsl[åa]r?)(?!\p{L})/iu;
/** Whether one says by it that one doesn't: "Não aceito", "Je refuse". @param {string} words */
const disagrees = words => REFUSES.test(words) || (DENIES.test(words) && AGREES.test(words));

/** What a button or a link says that leads to an account, whoever has one or makes one. */
const ENTERS_ACCOUNT =
  /\b((sign|log) ?(in|up)|accounts?|regist\w*|cadastr\w*|conta|entrar|cuenta|iniciar sesi[oó]n|konto|anmelden|compte|connecter|acceder|accedi|inloggen|zaloguj|zarejestruj|logga in|logge? (inn|ind)|bruker|profil)\b/i;
/** By which words a button leaves something out: a part of a pattern. */
const WITHOUT = 'without|sem|sin|ohne|sans|senza|zonder|bez|utan|uten|uden|ilman';

/** What joins two things in a question or on a button: a part of a pattern. */
const AND = '&|and|und|e|y|et|en|og|och|i|oraz|ja';

const REMOVES =
  'remove|delete|remover|excluir|apagar|eliminar|quitar|borrar|entfernen|l[öo]schen|supprimer|usu[ńn]|verwijder(en)?|rimuovi|elimina';
const EDITS =
  'edit|change|editar|alterar|modificar|bearbeiten|[äa]ndern|modifier|edytuj|zmie[ńn]|bewerk(en)?|wijzig(en)?|modifica';
/** What buttons say that send an application off, also to whom: "Yes, send it now", "Ja, Bewerbung abschicken". */
const SENDS_IT = new RegExp(`^\\W*(${SENDING})( (to|an|para|al?|[àa]|naar|till?|do)( \\S+){1,3})?\\W*$`, 'i');
/** What a button does, before what else it does or leaves out: "Apply and save my details", "Apply without saving". */
const BESIDE = new RegExp(`^(.+?)\\s*(?:\\b(${WITHOUT}|only|just|s[óo]|nur)\\b|&|\\+|,|\\b(?:and|e|y|und|et|och|og)\\b)`, 'i');
/** What buttons say that keep it all for another day. */
const KEEPS_DRAFT =
  /(?<!\p{L})(later|draft|depois|mais tarde|rascunho|m[áa]s tarde|luego|borrador|sp[äa]ter|entwurf|plus tard|brouillon|pi[ùu] tardi|bozza|concept|p[óo][źz]niej|szkic|senare|senere|utkast|kladde?|pozd[ěe]ji|my[öo]hemmin)\W*$/iu;
/** Whether buttons side by side end a form, and are no answers: "Send now" or "Save for later". @param {string[]} all */
const endForm = all =>
  all.some(words => SENDS_IT.test(words) || (KEEPS_DRAFT.test(words) && new RegExp(`^\\W*(${SAVES})`, 'i').test(words))) || all.every(words => SENDS_IT.test(BESIDE.exec(words)?.[1] || ''));
/** What buttons say that change or take away something. */
const CHANGES = new RegExp(`^\\W*(${REMOVES}|${EDITS})(?![\\p{L}])`, 'iu');

/** What buttons say that add something: a part of a pattern. */
const ADDS = 'add|adicionar|incluir|a[ñn]adir|agregar|hinzuf[üu]gen|ajouter|dodaj|toevoegen|aggiungi|l[äa]gg till|legg til|tilf[øo]j|p[řr]idat|lis[äa][äa](?= \\S)';

const ADDS_MORE = new RegExp(`(^|\\W)(${ADDS})(?!\\p{L})|^\\W*\\+`, 'iu');
/** What a button says that adds something, also to those who only hear it: "+" is "Add another row". @param {Element} button */
const addingWords = button => [wordsOn(button), clean(button.getAttribute('aria-label'))].filter(text => ADDS_MORE.test(text));

/** What buttons say that keep what was written: a part of a pattern. */
const SAVES =
  'save|done|ok|update|confirm|salvar|guardar|gravar|confirmar|aceptar|speichern|[üu]bernehmen|enregistrer|opslaan|bewaren|zapisz|salva|conferma|spara|lagre|gem|ulo[žz]it';
/** What buttons say that give it up. */
const GIVES_UP =
  /^\W*(cancel|discard|cancelar|descartar|abbrechen|verwerfen|annuler|annuleren|anuluj|annulla|avbryt|annuller|zru[šs]it)(?!\p{L})/iu;
/** What buttons say that close a dialog, and decide nothing. */
const CLOSES = /^\W*(close|dismiss|fechar|cerrar|schlie(ß|ss)en|fermer|sluiten|zamknij|chiudi|st[äa]ng|lukk?|zav[řr][íi]t)(?!\p{L})|^\s*[x×✕✖✗⨯]\s*$/iu;

/** What buttons say that take one back from a question. */
const GOES_BACK =
  /^\W*(cancel|go back|back|no|not yet|keep editing|cancelar|voltar|n[aã]o|volver|nein|abbrechen|zur[üu]ck|non|annuler|retour|nee|annuleren|terug|nie|anuluj|wstecz|annulla|indietro|nej|nei|avbryt|annuller|tillbaka|tilbake?)\W*$/i;

/** By which buttons an open list or calendar takes what was chosen in it. */
const TAKES_CHOSEN = new RegExp(
  String.raw`^\W*(${SAVES}|${[
    'okay|apply|select|choose|use|set',
    'aplicar|listo|hecho|seleccionar|elegir|pronto|conclu[íi](r|do)|selecionar|escolher',
    'fertig|anwenden|(aus)?w[äa]hlen|best[äa]tigen|appliquer|valider|confirmer|terminer|choisir|s[ée]lectionner',
    'kiezen|kies|selecteren|toepassen|bevestig(en)?|gereed|klaar|applica|scegli|seleziona|fatto',
    'wybierz|zastosuj|potwierd[źz]|gotowe|v[äæe]lj?g?|till[äa]mpa|bekr[äæe]fta?|klar|ferdig|f[æa]rdig|anvend|bruk',
    'vybrat|pou[žz][íi]t|potvrdit|hotovo|valitse|vahvista|valmis',
  ].join('|')})( (selection|selected|filters?|\(?\d+\)?|sele[cç][ãa]o|selecci[óo]n|auswahl))?\W*$`,
  'iu',
);

/** What buttons say that take what was chosen or attached, and ask nothing: a part of the question before them. */
const IS_DONE =
  /^\W*((i.m |i am )?(done|finished)( (with|adding) [\p{L} ]+)?|that.s (all|it)|ok(ay)?|got it|(pronto|feito|listo|hecho)( com [\p{L} ]+)?|entendi(do)?|fertig( mit [\p{L} ]+)?|d.accord|termin[ée]|klaar|gotowe|fatto)\W*$/iu;
/** What buttons say that lead to the next question or back to the one before, whatever it is. */
const TURNS =
  /^\W*(next|continue|back|previous|siguiente|anterior|atr[áa]s|pr[óo]xim[ao]|continuar|voltar|volver|weiter|zur[üu]ck|suivant|continuer|retour|pr[ée]c[ée]dent|volgende|verder|vorige|terug|avanti|indietro|dalej|wstecz|n[äæ]st[ae]|neste|tillbaka|tilba[kg]e|f[öo]reg[åa]ende|forrige|forts[äæe]tt?)\W*$/iu;
/** What buttons say that leave a question out. */
const SKIPS =
  /^\W*(skip|pular|saltar|omitir|[üu]berspringen|passer|ignorer|salta|overslaan|pomi[ńn])( (this|it|for now|question|step|part|esta|este|est[áa]|etapa|passo|paso|schritt|[ée]tape|stap|krok|pergunta|pregunta|por (agora|ahora)|frage|cette|question))*\W*$/iu;
/** How one declines what is offered: an account, say. */
const DECLINES =
  /^\W*(not now|no,? thanks?|maybe later|(i.ll )?do (it|this) later|agora n[ãa]o|n[ãa]o,? obrigad[oa]|ahora no|no,? gracias|nicht jetzt|sp[äa]ter|nein,? danke|pas maintenant|plus tard|non,? merci|niet nu|nee,? (dank|bedankt)|non ora|no,? grazie|nie teraz|inte nu|nej,? tack)(?!\p{L})/iu;

/** What stands before the rest of an address: "linkedin.com/in/", "https://". */
const BEGINS_ADDRESS = /^(https?:\/\/(www\.)?|(https?:\/\/)?[\w-]+(\.[\w-]+)+\/(\S+\/)?)$/i;

/** The sign or the code of a currency, as pages write it before or behind an amount: "R$", "k€", "EUR". */
const CURRENCY =
  /^(\P{L}*\p{Sc}\P{L}*|k\s?\p{Sc}|\p{Sc}\s?k|[a-z]{1,3}\$|usd|eur|gbp|brl|chf|cad|aud|nzd|inr|mxn|ars|clp|cop|pln|sek|nok|dkk|zar|sgd|rs?\.?|kr\.?|z[łl]|k[čc]|ft|lei|rm|dhs?|fr\.?)$/iu;

/** The sign at the end of a choice that opens further ones: "Job boards ›". */
const OPENS_MORE = /\s*[›»❯▸▶►→⟩]\s*$|\s>\s*$/;

/** How one asks where several choices may be the answer, if nothing else tells whether one excludes the others. */
const OFFERS_SEVERAL =
  /\b(all that apply|which of (these|the following|our)|one or more|skills|languages|sprachen|langues|lingue|talen|sprog|spr[åa]k|j[ęe]zyki|que se apli|quais|habilidades|idiomas|l[íi]nguas|cu[aá]les|todas las que|welche[nr]? der|mehrere|lesquel(le)?s)\b/i;
/** "Several answers", as a page says that it takes them: a part of a pattern. */
const SEVERAL_ANSWERS = [
  '(multiple|several|more than one) (answers?|choices?|options?|selections?)',
  '(mehrere|mehr als eine) (antwort(en)?|angaben?|option(en)?)|mehrfach(auswahl|nennung(en)?|antworten)',
  'plusieurs (choix|r[ée]ponses|options|cases)',
  '(varias|m[úu]ltiples|m[áa]s de una) (respuestas?|opci[óo]n(es)?)|(selecci[óo]n|respuesta) m[úu]ltiple',
  '(v[áa]rias|m[úu]ltiplas|mais de uma) (respostas?|op[cç](ão|[õo]es)|alternativas?)',
  '(pi[ùu]|pi[ùu] di una) (rispost[ae]|opzion[ei]|scelt[ae])|(scelta|risposta) multipla',
  'meer(dere)? (antwoorden|opties|keuzes)|meer dan [ée][ée]n (antwoord|optie|keuze)',
  'kilka (odpowiedzi|opcji|p[óo]l)|wi[ęe]cej ni[żz] jedn[ąa] (odpowied[źz]|opcj[ęe])|wielokrotny wyb[óo]r|wyb[óo]r wielokrotny',
  'fler[ae] (svar|alternativ|val|kryss|valg|muligheder|krydser)\\p{L}*',
].join('|');
/** How one is told to choose, and "one or more" behind it: a part of a pattern. */
const CHOOSES_SEVERAL = String.raw`(choose|select|pick|tick|check|mark|w[äa]hl|markier|kreuz|choisi|s[ée]lectionn|coch|escolh|selec|assinal|marc|marqu|elij|elig|se[ñn]al|kies|kiez|vink|kruis|scegli|spunt|indic|wybier|wybra|zaznacz|v[äæe]l[jg]|marker|kryss|kryds|s[æä]t|angi)\p{L}* (\p{L}+ ){0,2}(${[
  'one or more|as many as|more than one|several',
  'eine[ns]? oder mehrere|mehrere',
  '(une? ou )?plusieurs',
  '(un[ao]? o )?(m[áa]s|vari[oa]s)|uma? ou mais|v[áa]ri[oa]s|mais de uma?',
  'un[ao]? o pi[ùu]|pi[ùu] di un[ao]',
  '([ée][ée]n of )?meer(dere)?|meer dan [ée][ée]n',
  '(jedn[ąaeo]\\p{L}* lub )?(wi[ęe]cej|kilka)',
  '((en|ett?) eller )?fler[ae]',
].join('|')})`;
/** What stands beside a question only to lead to more about it. */
const READS_MORE =
  /^\W*((read|learn|find out|see|show|tell me) more|more (info(rmation)?|details)|what.s this|mehr (dazu|erfahren|infos?|informationen|lesen)|was ist das|weiterlesen|en savoir plus|lire (la suite|plus)|plus d.infos?(rmations?)?|(leer|saber|ver) m[áa]s|m[áa]s (info|informaci[óo]n|detalles)|qu[ée] es esto|(ler|saber|saiba|leia|ver) mais|mais (informa[çc][õo]es|detalhes)|(scopri|leggi|saperne|per saperne) (di )?pi[ùu]|maggiori informazioni|(lees|meer) (meer|info(rmatie)?|weten|lezen|uitleg)|wat is dit|(czytaj|dowiedz si[ęe]|zobacz) wi[ęe]cej|wi[ęe]cej( informacji)?|(l[äæe]s|visa|vis|se) mere?|(mer|mere) (info(rmation|rmasjon)?|om \p{L}+)|vad [äa]r det h[äa]r)\W*$/iu;
const CHARACTERS = /(?<!\p{L})(char(acter)?s|caracteres|zeichen|caract[èe]res|caratteri|tekens|znak(i|[óo]w)|tecken|tegn)(?!\p{L})/iu;
/** Whether a text only tells how much is written or may be: "0/500", "Noch 2000 Zeichen". @param {string} text */
const countsLetters = text => text.length < 40 && (/^\W*\d+ ?(\/|of|von|de|di|sur|van|av|af|z) ?\d+\W*$/.test(text) || (/\d/.test(text) && CHARACTERS.test(text)));
/** The same said outright. */
const TAKES_SEVERAL = new RegExp(
  String.raw`(?<!\p{L})(${[
    'all that apply|as many as|one or more|mehrfach\\w*|mehrere|todas las que|todos os que|una o m[áa]s|uma ou mais',
    'autant que|une ou plusieurs',
    SEVERAL_ANSWERS,
    CHOOSES_SEVERAL,
    // "Choose all that you have worked with"
    String.raw`(choose|select|pick|tick|check|mark) (all|every|any)`,
    String.raw`(escolh|selecion|selec[ck]ion|assinal|marc|marqu|elij|elig|se[ñn]al)\p{L}* (tudo|tod[oa]s?)`,
    String.raw`(w[äa]hl|markier|kreuz|klick)\p{L}* (\p{L}+ )?alle[ns]?`,
    String.raw`(choisi|s[ée]lectionn|coch)\p{L}* (tou(te)?s|tout)`,
    String.raw`(kies|selecteer|vink|kruis|klik) (alles?|alle)`,
    String.raw`(scegli|selezion|spunt|indic)\p{L}* (tutt[eoi])`,
    String.raw`(wybierz|zaznacz) wszystk\p{L}+`,
    String.raw`(v[äæe]l[jg]|markera|marker|kryss|kryds)\p{L}* (\p{L}{1,3} )?(allt?|alla|alle)`,
  ].join('|')})(?!\p{L})`,
  'iu',
);
/** "Which shifts", in the plural: whoever asks for one says "which shift", or "which of these". */
const ASKS_FOR_SEVERAL = new RegExp(
  String.raw`(^|[^\p{L}])(${[
    String.raw`(which|what) (\p{L}+ ){0,2}(?!(address|business|class|process|status|access|basis|bus|campus|focus|years|hours|is|was|does)\b)\p{L}+s (of (\p{L}+ ){1,3})?(can|could|do|would|will|have|are|suit|interest)`,
    String.raw`(what|which) have you (already )?(worked|used)`,
    // "Shifts you're open to"
    String.raw`(?<=^\W*(\p{L}+ ){0,2}(?!(address|business|class|process|status|access|basis|years|hours)\b)\p{L}+s )(that |which )?you(['’](re|d|ve|ll))?`,
    String.raw`(?<=^\W*(\p{L}+ ){0,2}\p{L}+s )(em |nos |en los |en las )?que (voc[êe]|puedes?|podr[íi]as?|prefieres?|te|le|pode|prefere)`,
    String.raw`(?<=^\W*(\p{L}+ ){0,2}\p{L}+s )(o[ùu]|que|auxquel(le)?s) vous`,
    String.raw`(?<=^\W*(\p{L}+ )?\p{L}+(en|e|er),? )(an |in |zu )?(denen|welchen) (du|sie)`,
    String.raw`com (o )?qu[ea]i?s? (\p{L}+s )?(voc[êe] )?(j[áa] )?trabalh\p{L}+`,
    String.raw`con qu[ée] (\p{L}+s )?(ya )?(has|ha) trabajado`,
    String.raw`womit (hast du|haben sie|kennst du|kennen sie|arbeite\p{L}+)`,
    String.raw`waarmee (heb|hebt|heeft|werk)`,
    String.raw`quais ([oa]s )?(?!s[ãa]o\b)\p{L}+s`,
    String.raw`que \p{L}+s (fala|domina|conhece|tem|possui|pode|prefere|usa|utiliza)\p{L}*`,
    String.raw`(vilka|hvilke) (?!a[fv]\b)\p{L}+`,
    String.raw`(cu[áa]les|qu[ée]) \p{L}+[oa]s (puedes?|podr[íi]as?|prefieres?|prefiere|tienes?|te|le|est[áa]s?)`,
    String.raw`(quels|quelles) (?!sont)\p{L}+s`,
    String.raw`welche \p{L}+(en|tage|dienste|bereiche|kenntnisse|f[üu]hrerscheine)`,
    String.raw`(jakich|kt[óo]rych) \p{L}+`,
    String.raw`quali (?!sono)\p{L}+`,
    String.raw`welke \p{L}+en`,
  ].join('|')})(?!\p{L})`,
  'iu',
);

/** What a résumé is called, in the languages of most forms. */
const RESUME = /r[ée]sum[ée]|\bcv\b|curr[ií]c|hoja de vida|lebenslauf|[žz]ivotopis/i;
/** The same of a letter that goes with it. "Unterschreiben" and "beschreiben" ask for none. */
const LETTER = /letter|lettre|carta|(an|begleit|bewerbungs)schreiben|mot[iy][vw]a[ct]|(personligt|s[öø]knads|s[öø]knings|f[öø]lge)\s?brev/i;

/** What applying and an application are called, in the languages of most forms: a part of a pattern. */
const APPLYING =
  'appl(y|ication)|r[ée]pon(dre|se) [àa] (une |cette |l.)?offre|candidat|inscri|postul|aplicar|bew[ei]rb|sollicit|ans[öo]k|s[øo]knad|ans[øo]g|aplik|zg[łl]osze|concorr|domand[ae] di|partecip|uchaze[čc]|p[řr]ihl[áa][šs]k|hakem|hakij|hakulom';
/** What speaks of an application, or of what belongs to it. */
const APPLIES = new RegExp(`${APPLYING}|${RESUME.source}`, 'i');

/** What a file is called, in the languages of most forms. */
const FILE = /\b(files?|arquivos?|archivos?|ficheiros?|fichiers?|datei(en)?|bestand(en)?|fil(er)?|pliki?)\b/i;

/** What upload boxes say of themselves, in the languages of most forms. */
const UPLOADS =
  /\b(attach|upload|browse|dropbox|google drive|onedrive|choose (a )?file|select (a )?file|drop|drag|anexar?|anexe|enviar arquivo|escolher|selecionar|carregar|solte|arraste|adjuntar|adjunt[ae]|subir|suba|cargar|examinar|arrastr[ae]|suelt[ae]|joindre|t[ée]l[ée]verser|importer|parcourir|d[ée]posez|glissez|hochladen|durchsuchen|ausw[äa]hlen|ablegen|(hier\w*|hinein) ?ziehen|ziehen (sie|und|oder)|hineinziehen|versleep|sl[äa]pp|dra og slipp|tr[æa]k og slip|ladda upp|last opp|vedh[æa]ft|bifoga|legg ved|v[äæe]l[jg] (en )?fil|wybierz plik|dodaj (plik|za[łl][ąa]cznik)|za[łl][ąa]cz|do[łl][ąa]cz|prze[śs]lij plik|przeci[ąa]gnij|(datei(en)?|dokumente?|unterlagen?|anlagen?|anh[äa]nge?) hinzuf[üu]gen|add (an? )?(files?|documents?|attachments?)|(adicionar|incluir|a[ñn]adir|agregar|ajouter) (une? |uma? )?(arquivo|ficheiro|documento?|archivo|fichero|fichier)s?|bestand (kiezen|uploaden|toevoegen)|kies (een )?bestand|bijvoegen|bladeren|scegli( un)? file|allega|trascina|sfoglia)\b/i;

const SEARCH = '(search|(durch)?suche?n?|busc(ar?|ador)|busque|pesquis(ar?|e)|procurar|recherche[rz]?|cerca|zoek(en)?|s[öø]k|søg|(wy)?szukaj)';
const SEARCHES = new RegExp(`^\\W*${SEARCH}(?!\\p{L})|(?<!\\p{L})${SEARCH}\\W*$`, 'iu');
const SITE = /(?<!\p{L})((web|net)?(sites?|seiten?|platsen|stedet)|sitio|web|sito|strony|stronie|serwisie|sidan|siden|sitet)(?!\p{L})/iu;
/** Whether words invite to search all of a site: "Search this site", "Website durchsuchen". @param {string} words */
const searchesAll = words => words.split(' ').length < 7 && SEARCHES.test(words) && SITE.test(words);

/** What pages call the words by which they say that an answer is wrong. */
const COMPLAINT =
  /error|invalid|not-?valid|validation[-_]?message|(alert|has)-danger|value-?state|fehler|erreur|(^|[\s_-])(fout|feil|fejl)|(^|[\s_-])(erros?|fel|b[lł][aą]d)(?![a-z])/i;
/** Whether a page marks an element as such words. Fields that are looked at by scripts may be called validators, too. @param {Element} element */
const complains = element =>
  element.getAttribute('role') === 'alert' || COMPLAINT.test(classOf(element)) || (element.localName === 'span' && /(^|[\s_-])validator(?![a-z])/i.test(classOf(element))) || once('is objection', element, isObjection);
/** Whether a field names an element as what is said against its answer. @param {Element} element */
const isObjection = element => element.id !== '' && /** @type {ParentNode} */ (element.getRootNode()).querySelector(`[aria-errormessage~="${CSS.escape(element.id)}"]`) !== null;
/** Whether it says nothing else: a page may mark the question itself. @param {Element} element */
const onlyComplains = element => complains(element) && !element.matches('label, legend') && !deepAll(element, `${FIELDS}, label, legend`).length;

/** What stands around the content of each page of a site: what it asks belongs to no form. */
const AROUND = 'header, nav, footer, [role=search], [role=navigation], [role=banner], [role=contentinfo]';

/** What buttons say that take no more cookies than a site needs. */
const NEEDED_ONLY = new RegExp(
  `(?<!\\p{L})(${[
    '(only|just|strictly)( \\p{L}+)? (necessary|essential|required)|(necessary|essential|required)( cookies)? only',
    'nur( \\p{L}+)? (notwendig|erforderlich|essen[tz]iell|n[öo]tig)\\p{L}*',
    '(s[óo]|apenas|solo|s[óo]lo|solamente|soltanto|seulement|uniquement)( \\p{L}+)? (necess[áa]ri|necesari|n[ée]cessair|essen[cz]ia|esencial|essentiel)\\p{L}*',
    'alleen( \\p{L}+)? (noodzakelijk|functione|essenti)\\p{L}*',
    '(bare|kun|endast|enbart)( \\p{L}+)? n[øöo]dv[eäa]ndig\\p{L}*',
    'tylko( \\p{L}+)? niezb[ęe]dn\\p{L}+|(jen|pouze)( \\p{L}+)? nezbytn\\p{L}+|vain v[äa]ltt[äa]m[äa]tt\\p{L}+',
    'without accepting|sem aceitar|sin aceptar|sans accepter|ohne (zustimmung|einwilligung)|senza accettare|zonder (te )?accepteren',
  ].join('|')})(?!\\p{L})`,
  'iu',
);
const ANSWERS_COOKIES =
  /accept|agree|allow|reject|decline|refuse|got it|^\W*ok\W*$|aceit|concord|permit|recus|rejeit|acept|rechaz|zustimm|akzept|ablehn|till[åa]t|tillad|neka\b|povol|p[řr]ijm|odm[íi]t|hyv[äa]ks|zgadzam|toesta/i;
/** Whether a button with these words answers a notice about cookies. @param {string} words */
const answersCookies = words => [ANSWERS_COOKIES, NEEDED_ONLY, AGREES, REFUSES].some(answers => answers.test(words));

const COOKIES =
  /(?<!\p{L})(cookies?|(?<!applica\p{L}+ )track(ing|ers)|rastreamento|rastread?ores|rastreo|traceurs|informasjonskaps\p{L}+|informationskaps\p{L}+|(webb)?kakor(na)?|ciastecz\p{L}+|ev[äa]ste\p{L}*)(?!\p{L})/iu;

/** The outermost box that says no more than this one: it may bring the colour and the edge. @param {HTMLElement} box */
function wholeOf(box) {
  const text = textOf(box);
  for (let at = up(box); at && !/^(html|body|main|form)$/.test(at.localName) && textOf(at) === text; at = up(at)) box = at;
  return box;
}

/**
 * The notice about cookies that an element stands in: it speaks of them, has buttons to answer it, and asks nothing about a
 * person. What it is called says nothing.
 * @param {Element} element
 */
function cookieNotice(element) {
  const asks = 'textarea, select, input:not([type=checkbox], [type=radio], [type=hidden], [type=button], [type=submit])';
  for (let at = /** @type {HTMLElement | null} */ (element); at && !/^(html|body|main|form)$/.test(at.localName); at = up(at)) {
    const text = textOf(at);
    if (text.length > 5000 || deepAll(at, asks).length) return null;
    if (COOKIES.test(text) && deepAll(at, 'button, [role=button], a').some(one => answersCookies(textOf(one))))
      return wholeOf(at);
  }
  return null;
}

/** The notices about cookies that show, and what the page has laid over itself for them. */
function cookieNotices() {
  /** @type {Set<HTMLElement>} */
  const found = new Set();
  for (const button of deepAll(document, 'button, [role=button], a')) {
    const text = textOf(button);
    const notice = text.length < 60 && answersCookies(text) && shown(button) ? cookieNotice(button) : null;
    if (notice) found.add(nearest(notice, DIALOG) || notice);
  }
  const covers = (/** @type {HTMLElement} */ part) =>
    styleOf(part).position === 'fixed' && textOf(part) === '' && part.getBoundingClientRect().height >= innerHeight - 4;
  return found.size ? [...found, ...deepAll(document, 'div').filter(covers)] : [];
}

const DAY_OR_YEAR = 'dd|tt|jj|gg|(?:yy|aa|jj|rr|åå){1,2}';
const DATE_SHAPE = (() => {
  const [part, sign, month] = [`(?:${DAY_OR_YEAR})`, '[^\\p{L}\\d]{1,3}', '(?:mmm?|mon)'];
  const shape = `(?:${part}${sign})?${month}(?:${sign}${part}){1,2}|(?:${part}${sign}){1,2}${month}`;
  /** How a page tells in which form it takes a date: "mm/dd/yyyy", "TT.MM.JJJJ", "gg/mm/aaaa", "RRRR-MM". */
  return new RegExp(`(?<!\\p{L})(?:${shape})(?!\\p{L})`, 'iu');
})();
/** Whether a text tells that and nothing else. @param {string} text */
const isDateShape = text => DATE_SHAPE.test(text) && !/[\p{L}\d]/u.test(text.replace(DATE_SHAPE, ''));
