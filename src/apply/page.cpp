/*
 * Tells the code that fills forms what the page in the run's tab shows: which texts mark a button
 * that submits, reviews or leads on, where the form is, and why there is none. The button texts
 * are assembled once at start-up into patterns, which go to scripts in the page. When a look at
 * the page fails, the helpers for it mostly fall back to false, an empty text or no value instead
 * of an error. WhyNoForm joins the later parts: it asks for walls first, then for sentences that
 * close a posting, and last for the status with which the site answered.
 */
#include "apply/page.h"

#include "apply/page_internal.h"
#include "base/text.h"
#include "browser/sending.h"
#include "forms/breakage.h"
#include "forms/filler.h"
#include "forms/passwords.h"
#include "sites/hosts.h"
#include "sites/postings.h"

namespace quillon::apply {

namespace {

// Words of buttons that show all answers once more: "Check your application", "Angaben nochmals prüfen". A few words
// are enough by themselves.
struct Reviews {
  // Bare alternations, which textsThatReview puts in brackets. A text needs both Word, the verb,
  // and What, the thing looked over; Around holds the small words allowed before, between and
  // behind them.
  std::string_view Word, What, Around;
};
// Words combine only within a row, so each row must be complete for its languages: a verb from one
// row with a noun from another makes no match.
constexpr Reviews reviews[] = {
    {"p?review|check|verify|look over",
     "application|answers?|responses?|details|data|information|entries|inputs?|summary|form|submission",
     "my|your|the|all|and|of|save|again|once more|now|before (sending|submitting|you (send|submit))"},
    {"rev(isar?|er)|reveja|conferir|confira|verificar|verifique|comprobar|comprueb[ae]|revis[ae]",
     "candidatura|inscri[cç][aã]o|inscripci[oó]n|solicitud|postulaci[oó]n|da[dt]os|resp(ostas|uestas)|"
     "informa([cç][oõ]es|ci[oó]n)|formul[aá]rio|resum(o|en)",
     "a|as|o|os|e|y|el|la|las|los|mis?|tus?|sus?|minhas?|meus?|suas?|seus?|tod[oa]s?|antes de enviar"},
    {"([üu]ber)?pr[üu]fen?|kontrollieren?", "angaben|eingaben|daten|bewerbung|antworten|zusammenfassung",
     "sie|meine|deine|ihre|die|alle|jetzt|nun|noch ?mals?|noch einmal|und"},
    {"v[ée]rifie[rz]|reli(re|sez)|revoir|contr[ôo]le[rz]",
     "candidature|dossier|r[ée]ponses|informations|donn[ée]es|coordonn[ée]es|formulaire|saisie|r[ée]capitulatif",
     "ma|mon|mes|votre|vos|la|le|les|et|toutes|avant (l.)?envoi"},
    {"controlla(re)?|verifica(re)?|rivedi|rivedere|rileggi",
     "candidatura|domanda|dati|risposte|informazioni|modulo|riepilogo",
     "la|i|le|il|e|mi[ao]|miei|mie|tu[ao]|tuoi|tue|tutt[ei]"},
    {"controleren?|controleer|nakijken|check(en)?", "gegevens|sollicitatie|antwoorden|formulier|aanmelding|invoer",
     "je|jouw|mijn|uw|de|het|alle|en|nu|eerst|nog eens"},
    {"sprawd[źz]|przejrzyj|zweryfikuj",
     "dane|zg[łl]oszenie|aplikacj[ęe]|podanie|odpowiedzi|formularz|informacje|podsumowanie",
     "swoje|swoj[ąa]|moje|moj[ąa]|i|wszystkie"},
    {"granska|kontroll[eé]ra?|f[öo]rhandsgranska|se "
     "[öo]ver|sjekke?|tjek|gjennomg[åa]|gennemg[åa]|gennemse|forh[åa]ndsvis",
     "ans[öo]kan|s[øo]knad(en)?|ans[øo]gning(en)?|uppgifter(na)?|opp?lysning(er|ene|erne)|svar(en|ene)?|information(en)"
     "?",
     "min|mina|mine|din|dina|dine|alla|alle|och|og"},
};

// Builds a pattern for the whole text of a button. The fixed texts at the front need no noun, so
// "review" matches alone, while "check" alone doesn't, as it stands only in the rows below.
std::string textsThatReview() {
  std::string texts =
      R"((save (and|&) )?p?review|revisar|revis[aã]o|vista previa|previsualizar|(pr[eé]-?)visuali[sz]a([cç][aã]o|r)|)"
      R"(vorschau( anzeigen)?|zur (vorschau|pr[üu]fung|kontrolle|zusammenfassung)|aper[cç]u|pr[ée]visualis(er|ation)|)"
      R"(r[ée]capitulatif|voorbeeld|anteprima|riepilogo|podgl[ąa]d|f[öo]rhandsgranska|granska|forh[åa]ndsvis(ning)?)";
  // Verb and noun may come in either order. In "check your application" the verb is first and
  // "your" fills the gap; in "angaben nochmals prüfen" the noun is first and "nochmals" stands
  // between.
  for (const Reviews& one : reviews)
    texts += fmt::format("|(({2}) )*(({0})( ({2}))* ({1})|({1})( ({2}))* ({0}))( ({2}|{1}))*", one.Word, one.What,
                         one.Around);
  // The brackets around the alternatives are needed, or else ^ would bind only to the first of
  // them and $ only to the last. \W* lets arrows and punctuation through at both ends.
  return fmt::format(R"(^\W*({})\W*$)", texts);
}

// Words of buttons that lead on. Another action may come first: "Save and continue", "Use this CV and go on".
struct LeadsOn {
  // Here Word is enough by itself. First is an action that may precede it and must bring its own
  // word for "and", because the pattern adds only a space; Behind may follow, also repeatedly.
  std::string_view Word, First, Behind;
};
// As with the reviewing texts, First, Word and Behind combine only within a row.
constexpr LeadsOn leadsOn[] = {
    {"next|continue|proceed|go on|move on|let.?s go|(let.?s )?(get started|begin|start)",
     "(save|confirm)( (and|&))?|answer and",
     "now|to next step|step|page|section|question|(with |to )?(my |your |the )?(job )?application"},
    {"pr[oó]xim[oa]|avan[cçz]ar|continuar|seguinte|seguir|prosseguir|siguiente|(vamos "
     ")?(come[cç]ar|iniciar|l[áa])|vamos|"
     "empezar|comenzar|empecemos|adelante",
     "(salvar|guardar|gravar|grabar|confirmar|responder|(usar|utilizar) (este|meu|mi) (cv|curr[ií]cul(o|um))) (e|y)",
     "etapa|passo|paso|p[áa]gina|pergunta|pregunta|tr[áa]mite|"
     "(a |minha |sua |la |mi |tu )*(candidatura|inscri[cç][aã]o|inscripci[oó]n|postulaci[oó]n|solicitud)"},
    {"weiter|fortfahren|n[äa]chste[rs]?|zum n[äa]chsten|los geht.?s|(jetzt )?starten|vorw[äa]rts",
     "(speichern|sichern|best[äa]tigen|[üu]bernehmen) (und|&)", "schritt|seite|frage|abschnitt"},
    {"suivante?|continuer|poursuivre|suite|[ée]tape suivante|page suivante|avancer|commencer|c.est parti",
     "(sauvegarder|enregistrer|valider|confirmer|r[ée]pondre) et", "(la |ma )?candidature"},
    {"avanti|continua(re)?|prosegui(re)?|procedi|procedere|successiv[oa]|(passo|pagina|passaggio) successiv[oa]|"
     "prossim[oa]|inizia(mo)?|cominciamo",
     "(salva(re)?|conferma|rispondi) e", "(la |con la )?(tua )?candidatura|passo|pagina|passaggio|ora"},
    {"volgende|(ga )?verder|doorgaan|laten we beginnen|beginnen|starten?|aan de slag",
     "(opslaan|bewaren|bevestigen|beantwoorden) en", "stap|pagina|vraag|(met )?(je |de )?sollicitatie"},
    {"dalej|nast[ęe]pn[yae]|kontynuuj|przejd[źz] dalej|zaczynamy|rozpocznij|zacznij",
     "(zapisz|potwierd[źz]|odpowiedz) i", "krok|strona|pytanie|dalej|aplikowanie"},
    {"dal[šs][íi]|pokra[čc]ovat|seuraava|jatka|eteenp[äa]in", "(ulo[žz]it a|tallenna ja)", "krok|strana|sivu|vaihe"},
    {"n[äæ]sta|neste|n[æa]ste|forts[äæe]tt?|fram[åa]t|frem|g[åa] (vidare|videre)|vidare|videre|(d[åa] "
     ")?(kj[øo]r|k[öo]r) vi|"
     "(kom |s[äæe]tt? )?i ?g[åa]ng|start|b[öo]rja",
     "(spara|lagre|gem|bekr[äæe]fta?|svara?) (och|og)",
     "steg|trinn?|sid[ea]n?|fr[åa]ga|sp[øo]rsm[åa]l|(min |din )?(ans[öo]kan|s[øo]knad(en)?|ans[øo]gning(en)?)"},
};

// These nouns count only behind words such as "to the" or "fill in", where textsThatLeadOn inserts
// them. A button that just says "attachments" doesn't match.
constexpr std::string_view partsOfForms =
    R"((online )?application( form)?|questions?|attachments?|documents?|(online-?)?bewerbung(sformular)?|fragen|unterlagen|)"
    R"(anlagen|sollicitatie(formulier)?|vragen|bijlagen|controleren|fr[åa]gorna|bilagorna|ans[öo]kan|ans[öo]kningsformul[äa]r(et)?|)"
    R"(sp[øo]rsm[åa]l(ene)?|vedlegg|s[øo]knad(en|sskjema(et)?)?|sp[øo]rgsm[åa]l(ene)?|bilag|ans[øo]gning(en|sskema(et)?)?|)"
    R"(formul(ario|[áa]rio|aire|arza)( de (candidature|inscripci[óo]n|candidatura|inscri[çc][ãa]o)| aplikacyjnego| rekrutacyjnego)?|)"
    R"(pyta[ńn]|za[łl][ąa]cznik[óo]w|candidatur[ae]|solicitud|preguntas|perguntas|pi[èe]ces jointes|domand[ae]|allegati|modulo)";

// Texts of buttons that lead on. On a page with one question, an answer leads on too.
std::string textsThatLeadOn() {
  // "formularparts" is a marker in this text, not a word to look for. It stands in brackets at
  // both places, so that the alternatives put there stay together.
  std::string texts =
      R"((save |submit )?answer|(guardar |salvar |enviar )?respo(nder|sta)|antworten|antwort speichern|r[ée]pondre|)"
      R"(rispondi|antwoord (opslaan|geven)|beantwoorden|odpowiedz|svara?|(gem|spara|lagre) svar(et)?|)"
      R"((usar|utilizar) (este|mi|meu) (cv|curr[ií]cul(o|um))|weiter zu\w* [a-zäöüß ]+|)"
      R"(mark (this )?(section|step|part) (as )?(complete|done|finished)|(abschnitt|schritt) abschlie(ß|ss)en|)"
      // "To the questions", "Fill in the application"
      R"(((go|weiter|ga|g[åa]|ir|vai|aller|acc[ée]der|przejd[źz]) )?)"
      R"((to|zu[rmn]?|naar|till?|al|alla|agli|alle|aux?|[àa]( la| las| los)?|para( as?| os?)?|do) (the |het |de |den |les? |la )?)"
      R"((formularparts)|)"
      R"((fill (in|out)|udfyld|fyll (i|ut)|wype[łl]nij|compila|remplir|rellenar|preencher) (the |la |le |il |el |o |a )?(formularparts))";
  // Fills both places at once: "to the questions" then matches as "to", "the " and "questions?".
  // It must happen before the pattern is used, or else only the marker itself would match.
  texts = text::replaceAll(texts, "formularparts", partsOfForms);
  // "save and continue to next step" is taken apart as First "save and", Word "continue" and
  // Behind "to next step". "save" alone fails, because Word is required.
  for (const LeadsOn& one : leadsOn) texts += fmt::format("|(({1}) )?({0})( ({2}))*", one.Word, one.First, one.Behind);
  return fmt::format(R"(^\W*({})\W*$)", texts);
}
// These are built during static initialisation, so a static initialiser in another file must not
// read them: the order between files isn't fixed. sendWords is taken as it comes; the others are
// anchored to the whole text of a button.
const std::string submitText = fmt::format(R"(^\W*({})\W*$)", browser::SendingTexts()),
                  sendWords = browser::SendingWords(), reviewText = textsThatReview(), nextText = textsThatLeadOn(),
                  offerText = fmt::format(R"(^\W*({})\W*$)", browser::OfferingTexts());

}  // namespace

// Views into the strings above, which own the characters. They must stay below them, since
// initialisation within a file follows the order of definition.
const std::string_view SubmitText = submitText, SendWords = sendWords, ReviewText = reviewText, NextText = nextText,
                       OfferText = offerText;
// Has no anchors, unlike the patterns for whole buttons, so a piece such as "iniciar sess" is also
// found inside a longer text.
const std::string_view AvoidText =
    "linkedin|indeed|glassdoor|google|facebook|seek|xing|apple|github|sign ?in|log ?in|entrar|iniciar sess|acessar";

// Joins patterns into one that matches where any of them does: "a|b", "" and "c" give
// (?:a|b)|(?:c). Without a pattern that has content the result is empty.
std::string AnyOf(const std::vector<std::string_view>& patterns) {
  std::vector<std::string> alternatives;
  // An empty pattern is left out, because as an alternative it would match every text.
  for (const std::string_view pattern : patterns)
    if (!pattern.empty()) alternatives.push_back(fmt::format("(?:{})", pattern));
  return text::join(alternatives, "|");
}

std::string Worded(FoundBy by) {
  switch (by) {
    case FoundBy::Nobody: return "none";
    case FoundBy::Looks: return "generic finder";
    case FoundBy::Service: return "AI mapping";
  }
  // The switch has no default, so compilers that warn about unhandled enumerators can point out a
  // new one. A value without a case ends here as an empty text.
  return {};
}

// Host and outline are read during this call, so it belongs before any step that changes or leaves
// the page that is being reported.
void Report(forms::Run& run, std::string_view root, std::string what, std::string tried, std::string fallback,
            int step) {
  forms::Report(run, {.Host = forms::PageHost(run),
                      .Step = step,
                      .What = std::move(what),
                      .Tried = std::move(tried),
                      .Fallback = std::move(fallback),
                      .Outline = forms::OutlineOf(run, root)});
}

// A failed call, also one that runs out of time, becomes nullopt, so the caller can't tell from
// the result why it got no element.
std::optional<browser::Element> ElementOf(const forms::Run& run, std::string_view id) {
  // The script is put together at the first call and kept for later ones, as in the other
  // functions here that ask the page.
  static const std::string script = browser::PageScript("id => byId(id)");
  if (auto found = run.Tab.CallElement(run.Life.withTimeout(PageLimit), script, id)) return std::move(*found);
  return std::nullopt;
}

// A look that fails counts as "not shown". WaitVisible then tries again, whereas WallOf takes it
// to mean that this wall isn't there.
static bool shows(const forms::Run& run, std::string_view selector, bool text) {
  static const std::string script = browser::PageScript(scripts::shows);
  return LookAt<bool>(run, script, selector, text).value_or(false);
}
bool Shows(const forms::Run& run, std::string_view selector) { return shows(run, selector, false); }
bool ShowsText(const forms::Run& run, std::string_view selector) { return shows(run, selector, true); }

// Looks before it checks the time, so something already visible gives true even with a limit of
// zero. The limit is tested only between waits; the last wait may exceed it and is still followed
// by one more look.
bool WaitVisible(const forms::Run& run, std::string_view selector, Duration limit) {
  const Time until = run.Clock->now() + limit;
  while (!Shows(run, selector))
    if (run.Clock->now() >= until || !run.AwaitChange()) return false;
  return true;
}

// Reports no failure: when the limit has passed, the caller goes on with the page as it is.
void WaitLoad(const forms::Run& run, Duration limit) {
  // Some pages start only when all their pictures are loaded, so they get a moment.
  constexpr std::string_view state = R"js(() => {
    const read = performance.getEntriesByType('navigation')[0]?.domContentLoadedEventEnd;
    return document.readyState === 'complete' ? 'complete' : read && performance.now() - read > 2000 ? 'read' : '';
  })js";
  (void)forms::ComesTrue(run, limit, [&] {
    // A failed look, for instance while the tab changes pages, gives an empty state and so counts
    // as still loading.
    const auto now = LookAt<std::string>(run, state).value_or("");
    // "read" means that the content event ended more than 2000 ms ago: if it ended at 800 ms, that
    // holds after 2800 ms. It is enough only when run.Activity exists and has nothing ahead;
    // otherwise the page must be complete.
    return now == "complete" || (now == "read" && run.Activity && !run.Activity->Ahead(run.Life, 0s));
  });
}

namespace {

// Many pages have a captcha that works invisibly and asks nobody for anything.
constexpr std::string_view asksSomebody = R"(:not([src*="size=invisible"]):not([src*="checkbox-invisible"]))";

// The exclusion is added to each selector separately, because behind a list with commas it would
// apply only to the last one.
std::string captchaFrames() {
  std::vector<std::string> selectors;
  for (const std::string_view frame :
       {R"(iframe[src*="hcaptcha"])", R"(iframe[src*="recaptcha"])", R"(iframe[title*="captcha" i])",
        R"(iframe[src*="captcha-delivery.com"])", R"(iframe[src*="challenges.cloudflare.com"])"})
    selectors.push_back(fmt::format("{}{}", frame, asksSomebody));
  return text::join(selectors, ", ");
}

}  // namespace

// Also finds frames without a checkbox, as long as they are shown and their address isn't marked
// as invisible. WallOf needs this wider test.
bool ShowsCaptchaFrame(const forms::Run& run) {
  static const std::string selector = captchaFrames();
  return Shows(run, selector);
}
// Narrower than ShowsCaptchaFrame: the address must also contain /anchor or frame=checkbox, which
// mark the frame with the box to tick.
bool ShowsCaptchaChallenge(const forms::Run& run) {
  return Shows(run, R"(iframe[src*="recaptcha"][src*="/anchor"]:not([src*="size=invisible"]), )"
                    R"(iframe[src*="hcaptcha"][src*="frame=checkbox"]:not([src*="checkbox-invisible"]))");
}

// Gives nullopt when the look itself fails. The arguments reach the script by position, so their
// order must agree with its parameters.
std::optional<FoundForm> FindForm(const forms::Run& run, bool came) {
  static const std::string script = browser::PageScript(browser::Looking(scripts::findForm));
  auto form = LookAt<FoundForm>(run, script, SubmitText, NextText, run.Applicant.Job.Title, run.Beside, came);
  // A login may stand beside an application form without being needed for it. The wall is dropped
  // only if the form is an application and asks for no password itself.
  if (form && form->Application && !form->Wall.empty() && !forms::NeedsPassword(run, form->Root)) form->Wall.clear();
  return form;
}

// A password field goes before a captcha, so a login page with both is reported as a login wall.
// ErrFormNotFound means here that no wall was seen, which WhyNoForm relies on.
Error WallOf(const forms::Run& run) {
  if (Shows(run, "input[type=password]")) return adapters::ErrLoginWall;
  if (ShowsCaptchaFrame(run)) return adapters::ErrCaptchaWall;
  return adapters::ErrFormNotFound;
}

namespace {

// Whether a sentence contains words for a closed posting. Whether it is about a posting must be checked too: "open
// until the position is filled" closes none, and neither does "Rua Augusta, 404".
bool closes(std::string_view sentence) {
  // The bounded gaps, such as .{0,30}, let a few words stand between subject and verb without
  // joining distant parts of a sentence. A bare 404 must begin the sentence, with at most 40
  // characters behind it, so a house number after a street name fails.
  static const Pattern gone(
      R"((?i)no longer (available|accepting|open|active|taking)|not accepting (any )?(new |more )?applications|)"
      R"(might have closed|(has|have) been (removed|withdrawn)|couldn.t find anything here|)"
      R"((position|job|role|vacancy|posting|opening) (has |is |was )?(already |now |since )?(been )?(filled|closed|expired|not found)|)"
      R"((applications?|recruitment) (is|are|has|have) (now )?(been )?closed|applications? closed (on|at|since)\b|)"
      R"((application|applying)\b.{0,30}\b(deadline|period|window) (has |is )?(now )?(passed|over|ended|expired)|page not found|)"
      R"(page\b.{0,30}(doesn.t|does not|no longer) exists?|p[áa]gina\b.{0,40}n[ãa]o existe|^\W*(http |error |erro )?404\b.{0,40}$|)"
      R"((vaga|oportunidade|p[áa]gina) (j[áa] )?(foi |est[áa] )?(encerrada|fechada|expirada|preenchida|indispon[ií]vel|)"
      R"(n[aã]o (est[aá] mais dispon[ií]vel|encontrada))|n[aã]o (est[áa] mais )?aceita(ndo)? (mais )?(novas )?candidaturas|)"
      R"(processo seletivo (foi )?(encerrado|finalizado)|(inscri[cç][oõ]es|candidaturas) encerradas|)"
      R"((oferta|vacante|proceso|puesto) (ya )?(est[áa] |ha sido )?(cerrad[oa]|cubiert[oa]|caducad[oa]|expirad[oa]|no (est[áa] )?disponible)|)"
      R"((inscripciones|postulaciones|candidaturas|convocatoria|plazo)\b.{0,25}\b(cerrad|vencid|expirad)[oa]s?\b|)"
      R"(bewerbungsfrist\b.{0,20}\babgelaufen|candidatures (sont )?(closes|cl[ôo]tur[ée]es)|)"
      R"(ya no (est[áa] disponible|acepta)|(stelle|position|anzeige)\b.{0,40}(bereits besetzt|nicht mehr (verf[üu]gbar|online|aktiv))|)"
      R"((offre|poste)\b.{0,40}(n.est plus disponible|pourvue?|expir[ée]e|ferm[ée]e)|)"
      R"((candidaturas|inscri[cç][oõ]es|inscripciones|postulaciones)\b.{0,50}\b(encerrad|fechad|terminad|cerrad|finalizad)[oa]s?\b|)"
      R"((annuncio|offerta|posizione|selezione|candidature)\b.{0,40}\b(scadut[oa]|chius[oae]|copert[oa]|non (è )?pi[ùu] (disponibile|attiv[oa]))|)"
      R"((vacature|functie)\b.{0,30}\b(vervuld|gesloten|ingevuld|verlopen|niet (meer|langer) (beschikbaar|actief|open))|)"
      R"((reageren|solliciteren)\b.{0,20}niet (meer|langer) mogelijk|)"
      R"((og[łl]oszenie|oferta|rekrutacja|nab[óo]r)\b.{0,30}(wygas[łl][oa]|nieaktualn[ea]|zako[ńn]czon[aey]|zamkni[ęe]t[aey])|)"
      R"((tj[äa]nsten|annonsen|jobbet|ans[öo]kningstiden|rekryteringen)\b.{0,30}(tillsatt|st[äa]ngd|avslutad|g[åa]tt ut|inte l[äa]ngre)|)"
      R"((stillingen?|annonsen|opslaget|jobopslaget|jobbet|s[øo]knadsfristen|ans[øo]gningsfristen)\b.{0,30})"
      R"((besatt?|lukket|utl[øo]pt|udl[øo]bet|g[åa]tt ut|ikke l[æe]ngere? (ledig|tilgj?[æe]nge?lig|aktiv))|)"
      R"((pozice|nab[íi]dka|inzer[áa]t)\b.{0,30}(obsazen|uzav[řr]en|neaktu[áa]ln)|(haku|ty[öo]paikka)\b.{0,30}(p[äa][äa]ttynyt|t[äa]ytetty|sulkeutunut))");
  // Words that turn a closing into a condition. In "open until the position is filled", `gone`
  // finds "position is filled", but "until" is found here and the sentence doesn't count.
  static const Pattern notYet(
      R"((?i)\b(until|till|once|when|whenever|if|unless|after|as soon as|before|at[ée]|quando|caso|assim que|hasta|cuando|una vez|)"
      R"(bis|sobald|wenn|falls|jusqu|lorsqu|d[èe]s|si|finch[ée]|quando|tot|totdat|zodra|als|indien|dopóki|gdy|je[śs]li|do czasu|)"
      R"(tills|innan|n[äa]r|om|før|n[åa]r|hvis|indtil|efter att?|etter at|nachdem|apr[èe]s que|despu[ée]s de|depois d?[eao]|dopo che|nadat)\b)");
  // Needed because some phrases in `gone` have no subject: "This size is no longer available"
  // matches there, but contains none of these words.
  static const Pattern about(
      R"((?i)job|position|role|posting|vacanc|opening|opportunit|application|requisition|listing|\bad\b|page|recruit|)"
      R"(anything here|closed|404|vaga|oportunidade|p[áa]gina|processo|candidatura|inscri|oferta|vacante|proceso|puesto|postula|convocatoria|plazo|bewerbung|)"
      R"(stelle|anzeige|offre|poste|annuncio|offerta|posizione|selezione|vacature|functie|reageren|solliciteren|og[łl]oszenie|oferta|)"
      R"(rekrutacja|nab[óo]r|tj[äa]nsten|annonsen|jobbet|ans[öo]kning|rekrytering|stilling|opslag|s[øo]knad|ans[øo]gning|pozice|)"
      R"(nab[íi]dka|inzer[áa]t|haku|ty[öo]paikka)");
  return gone.matches(sentence) && about.matches(sentence) && !notYet.matches(sentence);
}

// Whether such a sentence is only about a page that is missing.
bool isAboutPage(std::string_view sentence) {
  // Meant for sentences that `closes` has accepted. "Page not found" is about the page; "This job
  // has expired" isn't, and so speaks of the posting itself.
  static const Pattern page(R"((?i)\bpages?\b|p[áa]gina|404|anything here)");
  return page.matches(sentence);
}

// The sentences which say that a posting is closed or gone, be it this one or another.
std::vector<std::string> closingSentences(std::string_view text) {
  // Works sentence by sentence, so that an "until" or "if" in one sentence can't cancel a closing
  // in the next.
  std::vector<std::string> sentences;
  for (const std::string_view line : text::split(text, "\n"))
    for (size_t start = 0; start < line.size();) {
      // Without a further mark, find_first_of gives npos and the line's end is taken. In "We are
      // hiring. This job has expired!" the first piece ends at 13, the next starts at 14, and only
      // that one is kept, trimmed.
      const size_t end = std::min(line.find_first_of(".!?;", start), line.size());
      if (const auto sentence = line.substr(start, end - start); closes(sentence))
        sentences.emplace_back(text::trim(sentence));
      start = end + 1;
    }
  return sentences;
}

}  // namespace

// The page is asked only when its text contains a closing sentence. The script gets the job's
// title, because a page may also speak of other postings that are closed.
std::vector<std::string> SaysClosed(const forms::Run& run, std::string_view text, bool applied) {
  std::vector<std::string> said = closingSentences(text);
  if (said.empty()) return said;
  static const std::string ofThis = browser::PageScript(browser::Looking(scripts::saidOfThis));
  // If this look fails, all sentences found stay, so in doubt the posting counts as closed.
  return LookAt<std::vector<std::string>>(run, ofThis, said, run.Applicant.Job.Title, applied).value_or(said);
}

// Succeeds when nothing on the page says that the posting is closed, which includes a page whose
// text couldn't be read.
Result<void> StillThere(const forms::Run& run) {
  static const std::string script = browser::PageScript(scripts::pageText);
  const auto said = SaysClosed(run, LookAt<std::string>(run, script, 20000).value_or(""), false);
  if (said.empty()) return {};
  // If the posting was seen before and the page only says that a page is missing, the way to the
  // form is broken, not the posting gone. A single sentence about the posting itself, such as
  // "This job has expired", makes it ErrPostingClosed.
  return fail(run.PostingSeen && std::ranges::all_of(said, isAboutPage) ? ErrWayMissing : adapters::ErrPostingClosed);
}

namespace {

// Whether the site has led from a posting to the list that contains it.
bool isAbove(const Url& page, const Url& posting) {
  // "/jobs/" becomes "/jobs" and is above "/jobs/123", but not above "/jobs-old/1", because the
  // slash is added again for the comparison. The root has an empty path and is left out, or it
  // would be above every posting of the host.
  const std::string_view path = text::trimRightOf(page.Path, "/");
  return page.hostName() == posting.hostName() && !path.empty() && posting.Path.starts_with(fmt::format("{}/", path));
}

// The keys in `fields` must be the same as those that the script in answeredWith returns. Status 0
// means that the browser told none.
struct PageAnswer {
  int Status = 0;
  bool NamesJob = false;
  static void fields(auto& self, auto&& field) {
    field("status", self.Status);
    field("namesJob", self.NamesJob);
  }
};
// The error that follows from the site's answer to the request for the page, whatever the page says.
Error answeredWith(const forms::Run& run) {
  // The status comes from the browser's record of the navigation. Page text and title are both
  // cleaned and put in small letters, so that spelling in capitals makes no difference.
  static const std::string script = browser::PageScript(R"js(title => {
    const [page] = /** @type {any[]} */ (performance.getEntriesByType('navigation'));
    return {status: page?.responseStatus || 0, namesJob: clean(linesOn(document)).toLowerCase().includes(clean(title).toLowerCase())};
  })js");
  const auto& job = run.Applicant.Job;
  // After a failed look the status is 0, which fits none of the checks below, and the job counts
  // as not named.
  const PageAnswer answer = LookAt<PageAnswer>(run, script, job.Title).value_or(PageAnswer());
  const auto isAnswer = [&](std::initializer_list<int> all) {
    return std::ranges::find(all, answer.Status) != all.end();
  };
  // A server error is judged first, because what such a page shows tells nothing about the
  // posting.
  if (answer.Status >= 500) return adapters::ErrPageNotLoaded;
  if (isAnswer({401})) return adapters::ErrLoginWall;
  if (isAnswer({403, 429, 451})) return ErrTurnedAway;
  const Url page = pageAddress(run);
  // An address that can't be parsed becomes an empty Url. Its host differs from that of any loaded
  // page, so `led` is then false.
  const bool led = isAbove(page, Url::parse(job.ApplyURL.empty() ? job.URL : job.ApplyURL).value_or(Url()));
  // A page that names the job isn't missing, even if the site sent it with status 404.
  const bool missing = !answer.NamesJob && isAnswer({404, 410});
  // With 404 and no job title, a posting seen before gives ErrWayMissing, an unseen one
  // ErrPostingClosed. A redirect to the list above the posting closes it only if it was never seen
  // and the list doesn't name it, whatever the status.
  if (run.PostingSeen && missing) return ErrWayMissing;
  if (!run.PostingSeen && (missing || (led && !answer.NamesJob))) return adapters::ErrPostingClosed;
  static const std::string stillLoads = browser::PageScript(scripts::stillLoads);
  // A page that is still loading may yet show a form, so it isn't reported as one without.
  return LookAt<bool>(run, stillLoads).value_or(false) ? adapters::ErrPageNotLoaded : adapters::ErrFormNotFound;
}

}  // namespace

// The order matters: a wall explains a missing form whatever else the page says, and only a result
// without one leads on to the other checks.
Error WhyNoForm(const forms::Run& run) {
  if (Error wall = WallOf(run); !isBareNotFound(wall)) return wall;
  if (forms::PageHost(run).empty()) return adapters::ErrPageNotLoaded;
  const auto there = StillThere(run);
  // A closing sentence goes before the status, because sites also send such pages with status 200.
  return there ? answeredWith(run) : there.error();
}

Result<void> OffLimits(const Url& start) {
  using namespace sites;
  const std::string host = start.hostName();
  // Comes before the test for aggregators, so that these hosts get their own error in any case.
  if (IsIndeedHost(host)) return fail(adapters::ErrIndeed);
  // Anybody can make a form there, also an employer.
  const bool isForm = host == "docs.google.com" && start.Path.starts_with("/forms/");
  // The exception lifts only this test; the ones below still apply. The slash behind "/forms"
  // belongs to it, so other documents on that host stay refused.
  if (IsAggregatorHost(host) && !isForm) return fail(adapters::ErrJobBoard);
  // A portal address passes only if its path contains the number of a posting.
  if (IsRHGestorHost(host) || (IsSolidesPortal(host) && SolidesNumber(start.Path).empty()))
    return fail(adapters::ErrSolidesElsewhere);
  if (IsRecruteiHost(host)) return fail(adapters::ErrRecrutei);
  return {};
}
// Judges the page where the tab is now. It is stricter than the test of a start address, which
// lets a portal address with a number pass; here it is refused too.
Result<void> OffLimits(const forms::Run& run) {
  const Url page = pageAddress(run);
  // Its forms have an adapter of their own, which begins at the posting.
  if (sites::IsSolidesHost(page.hostName()) || sites::IsSolidesPortal(page.hostName()))
    return fail(adapters::ErrSolidesElsewhere);
  return OffLimits(page);
}

// A failed call is ignored, so filling isn't stopped by it and the caller learns nothing of it.
void PassBanners(const forms::Run& run, std::string_view form, bool on) {
  static const std::string script = browser::PageScript(scripts::passBanners);
  (void)run.Tab.Call(run.Life.withTimeout(PageLimit), script, form, on);
}

// Acts on the document now in the tab, so a newly loaded page needs another call. The result is
// dropped, and a failure with it.
void DisableSending(const forms::Run& run, const std::vector<std::string>& selectors, std::string_view pattern) {
  static const std::string script = browser::PageScript(scripts::disableSending);
  (void)LookAt<int>(run, script, selectors, pattern,
                    "Disabled by Quillon: this tab is a dry run and can't send anything. Use Submit in the app.");
}

}  // namespace quillon::apply
