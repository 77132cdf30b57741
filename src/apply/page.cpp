#include "apply/page.h"

#include "apply/page_internal.h"
#include "base/text.h"
#include "forms/filler.h"
#include "sites/hosts.h"
#include "sites/postings.h"

namespace quillon::apply {

namespace {

// A button that sends an application says so by one word, and puts others around it, in any order: "Meine Bewerbung
// jetzt verbindlich absenden". One that ends it sends nothing else.
struct Sends {
  std::string_view Word, Ends, Around;
};
constexpr Sends sends[] = {
    {"submit|send", "finish",
     "i|my|your|the|this|a|job|application|form|resume|r[ée]sum[ée]|cv|details|now|online|final(ly|ize)?|"
     "and|review|check|confirm|certify|complete|finish|it|them|all|everything|off|over|in|away|to|us"},
    {"env[ií](ar?|e)|submeter|entregar|presentar?", "finalizar|concluir|confirmar",
     "a|as|o|os|el|la|las|los|mi|mis|tu|sus?|minha|meus?|sua|seus?|esta|este|candidatura|inscri[cç][aã]o|inscripci[oó]"
     "n|"
     "solicitud|postulaci[oó]n|curr[ií]cul(o|um)|cv|hoja de "
     "vida|formul[aá]rio|da(dos|tos)|agora|ahora|j[aá]|"
     "definitivamente|online|e|y|rever|revisar|confirmar|finalizar|concluir|tudo|todo"},
    {"absenden|abschicken|senden|einreichen|[üu]bermitteln|versenden|einsenden", "abschlie(ß|ss)en",
     "meine|deine|ihre|die|das|diese|online|bewerbung(en|sunterlagen|sformular)?|online-bewerbung|formular|"
     "daten|angaben|jetzt|nun|hier|endg[üu]ltig|verbindlich|final|und|pr[üu]fen|best[äa]tigen|alles|an uns"},
    {"envoyer|soumettre|transmettre|d[ée]poser", "valider",
     "je|ma|mon|mes|votre|vos|la|le|cette|candidature|dossier|formulaire|cv|maintenant|d[ée]finitivement|en "
     "ligne|et|v[ée]rifier|confirmer|le tout|tout"},
    {"invia(re)?|spedisci|trasmetti|presenta(re)?", "",
     "la|il|i|mia|tua|questa|candidatura|domanda|curriculum|cv|modulo|dati|ora|subito|definitivamente|e|conferma"},
    {"versturen|verzenden|verstuur|verzend|indienen|insturen", "",
     "je|jouw|mijn|uw|de|het|deze|sollicitatie(formulier)?|formulier|gegevens|nu|direct|definitief|en|controleren|"
     "bevestigen"},
    {"skicka|send|s[äa]nd|indsend", "",
     "inn?|min|din|ans[öo]kan|s[øo]knad(en)?|ans[øo]gning(en)?|nu|n[åa]|och|og|slutf[öo]r"},
    {"wy[śs]lij|prze[śs]lij|z[łl][óo][żz]", "",
     "swoje|swoj[ąa]|moje|moj[ąa]|zg[łl]oszenie|aplikacj[ęe]|podanie|formularz|cv|teraz|i"},
};

std::string textsThatSend() {
  std::string texts =
      R"(complete (my |your |the )?application|apply|apply now|apply for (this|the) (job|position|role)|)"
      R"(solicitar( (el |este )?(empleo|puesto|trabajo))?( ahora)?|candidatar(-se|-me)?|)"
      R"((postular|inscribir)(me|se)?( (a|en) (la|esta|el|este) (oferta|vacante|puesto|proceso))?|aplicar|)"
      R"(jetzt bewerben|postuler|solliciteer( nu| direct)?|aplikuj( teraz)?|candidati( ora| subito)?|)"
      R"((odeslat|poslat)( ([žz][áa]dost|p[řr]ihl[áa][šs]ku))?|l[äa]het[äa]( hakemus)?)";
  for (const Sends& one : sends)
    texts += fmt::format(R"(|(({0})[ ,&+]+)*({1})([ ,&+]+({0}|{1}))*)", one.Around, AnyOf({one.Word, one.Ends}));
  return fmt::format(R"(^\W*({})\W*$)", texts);
}
std::string wordsThatSend() {
  std::vector<std::string_view> words;
  for (const Sends& one : sends) words.push_back(one.Word);
  return AnyOf(words);
}

// One that shows his answers once more says so, and names them: "Check your application", "Angaben nochmals prüfen". A
// few words say it alone.
struct Reviews {
  std::string_view Word, What, Around;
};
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

std::string textsThatReview() {
  std::string texts =
      R"((save (and|&) )?p?review|revisar|revis[aã]o|vista previa|previsualizar|(pr[eé]-?)visuali[sz]a([cç][aã]o|r)|)"
      R"(vorschau( anzeigen)?|zur (vorschau|pr[üu]fung|kontrolle|zusammenfassung)|aper[cç]u|pr[ée]visualis(er|ation)|)"
      R"(r[ée]capitulatif|voorbeeld|anteprima|riepilogo|podgl[ąa]d|f[öo]rhandsgranska|granska|forh[åa]ndsvis(ning)?)";
  for (const Reviews& one : reviews)
    texts += fmt::format("|(({2}) )*(({0})( ({2}))* ({1})|({1})( ({2}))* ({0}))( ({2}|{1}))*", one.Word, one.What,
                         one.Around);
  return fmt::format(R"(^\W*({})\W*$)", texts);
}
const std::string submitText = textsThatSend(), sendWords = wordsThatSend(), reviewText = textsThatReview();

}  // namespace

const std::string_view SubmitText = submitText, SendWords = sendWords, ReviewText = reviewText;
const std::string_view NextText =
    R"(^\W*(next|next step|next page|continue|continue to next step|let.?s go|(let.?s )?(get started|begin|start)( now)?|)"
    R"((start|begin|continue) ((with |to )?(my |your |the )?)(job )?application|)"
    R"((iniciar|come[cç]ar|continuar) (a |minha |sua |la |mi |tu )*(candidatura|inscri[cç][aã]o|inscripci[oó]n|postulaci[oó]n|solicitud)|)"
    R"(save (and|&) continue|save (and|&) next|proceed|)"
    R"((vamos )?(come[cç]ar|iniciar|l[áa])|vamos|empezar|comenzar|empecemos|los geht.?s|(jetzt )?starten|commencer|c.est parti|)"
    R"(pr[oó]ximo|pr[oó]xima|pr[oó]xima etapa|pr[oó]ximo passo|avan[cç]ar|continuar|seguinte|salvar e continuar|)"
    R"(salvar e avan[cç]ar|guardar e continuar|siguiente( paso)?|guardar y (continuar|seguir)|(n[äa]chste(r)? (schritt|seite)|zum n[äa]chsten schritt|weiter( zu\w* [a-zäöüß ]+)?|fortfahren)|)"
    R"(speichern (und|&) (weiter|fortfahren)|((sauvegarder|enregistrer|valider) et )?(suivant|continuer|poursuivre|[ée]tape suivante)|(salva e )?(avanti|continua|prosegui)|(opslaan en )?(volgende( stap)?|ga verder|verder|doorgaan)|)"
    R"((zapisz i )?(dalej|nast[ęe]pn[ya]( krok| strona)?|kontynuuj|przejd[źz] dalej)|dal[šs][íi]( krok)?|pokra[čc]ovat|seuraava|jatka|)"
    R"((n[äæa]sta|neste|n[æa]ste)( (steg|trin|side|sida))?|(spara och |lagre og |gem og )?(forts[äæa]tt?|fortsett|g[åa] vidare|g[åa] videre))\W*$)";
const std::string_view AvoidText =
    "linkedin|indeed|glassdoor|google|facebook|seek|xing|apple|github|sign ?in|log ?in|entrar|iniciar sess|acessar";

std::string AnyOf(const std::vector<std::string_view>& patterns) {
  std::vector<std::string> alternatives;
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
  return {};
}

std::optional<browser::Element> ElementOf(const forms::Run& run, std::string_view id) {
  static const std::string script = browser::PageScript("id => byId(id)");
  if (auto found = run.Tab.CallElement(run.Life.withTimeout(PageLimit), script, id)) return std::move(*found);
  return std::nullopt;
}

static bool shows(const forms::Run& run, std::string_view selector, bool text) {
  static const std::string script = browser::PageScript(scripts::shows);
  return LookAt<bool>(run, script, selector, text).value_or(false);
}
bool Shows(const forms::Run& run, std::string_view selector) { return shows(run, selector, false); }
bool ShowsText(const forms::Run& run, std::string_view selector) { return shows(run, selector, true); }

bool WaitVisible(const forms::Run& run, std::string_view selector, Duration limit) {
  const Time until = run.Clock->now() + limit;
  while (!Shows(run, selector))
    if (run.Clock->now() >= until || !run.AwaitChange()) return false;
  return true;
}

void WaitLoad(const forms::Run& run, Duration limit) {
  // Some pages begin only once they have all their pictures, so these get a moment.
  constexpr std::string_view state = R"js(() => {
    const read = performance.getEntriesByType('navigation')[0]?.domContentLoadedEventEnd;
    return document.readyState === 'complete' ? 'complete' : read && performance.now() - read > 2000 ? 'read' : '';
  })js";
  (void)forms::ComesTrue(run, limit, [&] {
    const auto now = LookAt<std::string>(run, state).value_or("");
    return now == "complete" || (now == "read" && run.Activity && !run.Activity->Ahead(run.Life, 0s));
  });
}

namespace {

// Many pages carry a captcha that watches silently and asks nobody for anything.
constexpr std::string_view asksSomebody = R"(:not([src*="size=invisible"]):not([src*="checkbox-invisible"]))";

std::string captchaFrames() {
  std::vector<std::string> selectors;
  for (const std::string_view frame :
       {R"(iframe[src*="hcaptcha"])", R"(iframe[src*="recaptcha"])", R"(iframe[title*="captcha" i])",
        R"(iframe[src*="captcha-delivery.com"])", R"(iframe[src*="challenges.cloudflare.com"])"})
    selectors.push_back(fmt::format("{}{}", frame, asksSomebody));
  return text::join(selectors, ", ");
}

}  // namespace

bool ShowsCaptchaFrame(const forms::Run& run) {
  static const std::string selector = captchaFrames();
  return Shows(run, selector);
}
bool ShowsCaptchaChallenge(const forms::Run& run) {
  return Shows(run, R"(iframe[src*="recaptcha"][src*="/anchor"]:not([src*="size=invisible"]), )"
                    R"(iframe[src*="hcaptcha"][src*="frame=checkbox"]:not([src*="checkbox-invisible"]))");
}

Error WallOf(const forms::Run& run) {
  if (Shows(run, "input[type=password]")) return adapters::ErrLoginWall;
  if (ShowsCaptchaFrame(run)) return adapters::ErrCaptchaWall;
  return adapters::ErrFormNotFound;
}

namespace {

// What a sentence says about the posting. Whether it is about one at all is another question: "open until the position
// is filled" closes none, and neither does "Rua Augusta, 404".
bool closes(std::string_view sentence) {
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
      R"((offre|poste)\b.{0,40}(n.est plus disponible|pourvue?|expir[ée]e|ferm[ée]e))");
  static const Pattern notYet(
      R"((?i)\b(until|till|once|when|whenever|if|unless|after|as soon as|before|at[ée]|quando|caso|assim que|hasta|cuando|una vez|)"
      R"(bis|sobald|wenn|falls|jusqu|lorsqu|d[èe]s|si)\b)");
  static const Pattern about(
      R"((?i)job|position|role|posting|vacanc|opening|opportunit|application|requisition|listing|\bad\b|page|recruit|)"
      R"(anything here|closed|404|vaga|oportunidade|p[áa]gina|processo|candidatura|inscri|oferta|vacante|proceso|puesto|postula|convocatoria|plazo|bewerbung|)"
      R"(stelle|anzeige|offre|poste)");
  return gone.matches(sentence) && about.matches(sentence) && !notYet.matches(sentence);
}

// Whether such a sentence speaks of a page alone.
bool isAboutPage(std::string_view sentence) {
  static const Pattern page(R"((?i)\bpages?\b|p[áa]gina|404|anything here)");
  return page.matches(sentence);
}

}  // namespace

std::vector<std::string> ClosingSentences(std::string_view text) {
  std::vector<std::string> sentences;
  for (const std::string_view line : text::split(text, "\n"))
    for (size_t start = 0; start < line.size();) {
      const size_t end = std::min(line.find_first_of(".!?;", start), line.size());
      if (const auto sentence = line.substr(start, end - start); closes(sentence))
        sentences.emplace_back(text::trim(sentence));
      start = end + 1;
    }
  return sentences;
}

Result<void> StillThere(const forms::Run& run) {
  static const std::string script = browser::PageScript(scripts::pageText);
  const auto said = ClosingSentences(LookAt<std::string>(run, script, 20000).value_or(""));
  if (said.empty()) return {};
  return fail(run.PostingSeen && std::ranges::all_of(said, isAboutPage) ? ErrWayMissing : adapters::ErrPostingClosed);
}

namespace {

// Whether a site that was asked for a posting has led to the list above it.
bool isAbove(const Url& page, const Url& posting) {
  const std::string_view path = text::trimRightOf(page.Path, "/");
  return page.hostName() == posting.hostName() && !path.empty() && posting.Path.starts_with(fmt::format("{}/", path));
}

struct PageAnswer {
  int Status = 0;
  bool NamesJob = false;
  static void fields(auto& self, auto&& field) {
    field("status", self.Status);
    field("namesJob", self.NamesJob);
  }
};
// What the site made of the program's asking for the page, which needs no words.
Error answeredWith(const forms::Run& run) {
  static const std::string script = browser::PageScript(R"js(title => {
    const [page] = /** @type {any[]} */ (performance.getEntriesByType('navigation'));
    return {status: page?.responseStatus || 0, namesJob: clean(linesOn(document)).toLowerCase().includes(clean(title).toLowerCase())};
  })js");
  const auto& job = run.Applicant.Job;
  const PageAnswer answer = LookAt<PageAnswer>(run, script, job.Title).value_or(PageAnswer());
  const auto isAnswer = [&](std::initializer_list<int> all) {
    return std::ranges::find(all, answer.Status) != all.end();
  };
  if (answer.Status >= 500) return adapters::ErrPageNotLoaded;
  if (isAnswer({401})) return adapters::ErrLoginWall;
  if (isAnswer({403, 429, 451})) return ErrTurnedAway;
  const Url page = Url::parse(run.Tab.Address(run.Life.withTimeout(PageLimit)).value_or("")).value_or(Url());
  const bool led = isAbove(page, Url::parse(job.ApplyURL.empty() ? job.URL : job.ApplyURL).value_or(Url()));
  const bool missing = !answer.NamesJob && isAnswer({404, 410});
  if (run.PostingSeen && missing) return ErrWayMissing;
  if (!run.PostingSeen && (missing || (led && !answer.NamesJob))) return adapters::ErrPostingClosed;
  static const std::string stillLoads = browser::PageScript(scripts::stillLoads);
  return LookAt<bool>(run, stillLoads).value_or(false) ? adapters::ErrPageNotLoaded : adapters::ErrFormNotFound;
}

}  // namespace

Error WhyNoForm(const forms::Run& run) {
  if (Error wall = WallOf(run); !isBareNotFound(wall)) return wall;
  if (forms::PageHost(run).empty()) return adapters::ErrPageNotLoaded;
  const auto there = StillThere(run);
  return there ? answeredWith(run) : there.error();
}

Result<void> OffLimits(const Url& start) {
  using namespace sites;
  const std::string host = start.hostName();
  if (IsIndeedHost(host)) return fail(adapters::ErrIndeed);
  if (IsAggregatorHost(host)) return fail(adapters::ErrJobBoard);
  if (IsRHGestorHost(host) || (IsSolidesPortal(host) && SolidesNumber(start.Path).empty()))
    return fail(adapters::ErrSolidesElsewhere);
  if (IsRecruteiHost(host)) return fail(adapters::ErrRecrutei);
  return {};
}
Result<void> OffLimits(const forms::Run& run) {
  const Url page = Url::parse(run.Tab.Address(run.Life.withTimeout(PageLimit)).value_or("")).value_or(Url());
  // Its forms are filled in by a way of their own, which begins at the posting.
  if (sites::IsSolidesHost(page.hostName()) || sites::IsSolidesPortal(page.hostName()))
    return fail(adapters::ErrSolidesElsewhere);
  return OffLimits(page);
}

void PassBanners(const forms::Run& run, std::string_view form, bool on) {
  static const std::string script = browser::PageScript(scripts::passBanners);
  (void)run.Tab.Call(run.Life.withTimeout(PageLimit), script, form, on);
}

void DisableSending(const forms::Run& run, const std::vector<std::string>& selectors, std::string_view pattern) {
  static const std::string script = browser::PageScript(scripts::disableSending);
  (void)LookAt<int>(run, script, selectors, pattern,
                    "Disabled by Quillon: this tab is a dry run and can't send anything. Use Submit in the app.");
}

}  // namespace quillon::apply
