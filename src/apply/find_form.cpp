#include "apply/find_form.h"

#include <set>

#include "answers/names_and_places.h"
#include "answers/wording.h"
#include "apply/page_internal.h"
#include "apply/proof.h"
#include "base/text.h"
#include "forms/filler.h"
#include "forms/form_maps.h"
#include "forms/passwords.h"
#include "i18n/i18n.h"

namespace quillon::apply {

namespace {

// Words of buttons that offer to apply. find_openers.js knows further words that may stand with them.
constexpr std::string_view applyText =
    R"(\b(apply(ing)?\b|application (form|for employment)|(job|employment) application\b|(start|begin|continue|create|open|online|your|my|our|the|an) (\w+ )?application\b|)"
    R"(candidat(ar|er|e-|ur|i\b)|inscrev|inscr[ií]b|inscri[cç][aã]o\b|inscripci[oó]n\b|post[uú]l(?!ante)|aplic(ar|a)\b|)"
    R"(\bsolicit(ar|a|e|o)( (ahora|empleo|trabajo|(el|este|un) (puesto|empleo|trabajo)|(la|esta) (vacante|posici[oó]n|plaza|oferta))\b|\W*$)|)"
    R"(\b(present|env[ií]|realiz|rellen|cumpliment|tramit|inici|hac)\w* ((la|una|mi|tu|su) )?solicitud\b|\bsolicitud de (empleo|trabajo)\b|)"
    R"(\b(presenta|invia|compila)(re)? ((la|una|tua) )?domanda\b|)"
    R"(ap[uú]nta(r|te)|bewerb(en|ung(sformular|sbogen)?)\b|bewirb|sollicit(eer|eren|atieformulier)\b|aplikuj|)"
    R"(\bans[öo]k(an|nings\w*)?\b|\bans[øo]g(ning(s\w*)?)?\b|\bs[öøo]k (p[åa] )?(tj[äa]nst|jobb|stilling)\w*|\bs[øo]knad(s\w*)?\b|)"
    R"(\bformularz (aplikacyjny|rekrutacyjny|zg[łl]oszeniowy)\b|\b(wy[śs]lij|z[łl][óo][żz]) (swoje |swoj[ąa] )?(zg[łl]oszenie|aplikacj[ęe]|podanie|cv|dokumenty)(?!\w)|)"
    R"(^(?!.*conta[ck]t).*\b(fill (in|out)|complete|preench\w*|rellen\w*|complet[ae]\w*|rempli\w*|compila\w*|wype[łl]nij|udfyld|fyll (i|ut)|vul)\b.{0,25}form|)"
    R"(^(?!.*konta[ck]t).*form\w* (ausf[üu]llen|invullen)|)"
    R"((szybka|[łl]atwa) aplikacja|^\W*(za)?aplikuj|aplikowani[ea]|)"
    R"(\bconcorr(er|a|o) (a |à |ao )|\b(invia|spedisci|carica)(re)? ((il|un|tuo|il tuo) )?(curriculum|cv)\b|)"
    R"(\bpartecipa(re)? (alla selezione|al concorso|al bando)|)"
    // "Reply to this advert", "Auf diese Anzeige antworten"
    R"(\b(reply|respond|answer|r[ée]pond|beantwort|rispond|reage(er|ren)|odpowied|svara?\b|besvar|vastaa)\S*( \S+){0,3} )"
    R"(\S*(advert|\bad\b|vacanc|posting|an[úu]nci|annunci|annon[cs]|anzeige|inserat|ausschreibung|oferta|vaga\b|vacante|)"
    R"(offre|offerta|vacature|og[łl]oszeni|opslag|utlysning|ilmoituks)|)"
    R"(\bauf \S+ (\S*anzeige|inserat|\S*ausschreibung) (antwort|reagier)|)"
    R"(\breageer (direct|nu)\b|\b(ik wil|i want) (deze|this) (baan|job)\b|)"
    // "In 60 seconds to your new job": on a posting's page nothing else is said to be that quick
    R"(\b(in|en|em|p[åa]|binnen|w) (just |only |nur |solo |s[óo] |slechts |kun |bare )?\d+ ?(sec|sek|min)|)"
    // In Danish and Norwegian, "søk" also means "search", so it must stand with other words.
    R"(\bs[öøo]k (h[äe]r|nu|n[åa]|via|online|p[åa] (nett|arbe|v[åa]r|f[öo]re))|\b(og|och) s[öøo]k\W*$|)"
    R"(\bs[øo]g (p[åa] )?(jobbet|stillingen|job (p[åa]|hos|her|via)|her|nu|online|via)(?!\w)|\b(vil|at) s[øo]ge\b|\b(vill|att) s[öo]ka\b|\b(vil|[åa]) s[øo]ke\b|)"
    R"((p[řr]ihl[áa]sit se|odpov[ěe]d[ěe]t) na (tuto )?(pozici|nab[íi]dku|inzer[áa]t)|\bhae (paikkaa|t[äa]t[äa]|nyt|ty[öo]paikkaa)|l[äa]het[äa] hakemus)|)"
    R"((cadastr|envi|anex|deix|registr)\w* ((o|a|el|seu|meu|tu|su) )?(curr[ií]cul|cv\b)|(send|submit|leave) (us )?(your|my) (cv|r[ée]sum[ée])\b|)"
    R"(^\W*application\W*$|\b(i.?m|i am|estou|estoy|bin|sono|ben|jestem|je suis|jag .r|jeg er) (ge|za)?[iï]nt[ée]?res|\bexpressions? of interest\b|)"
    R"(tenho interesse|\b(m[ie] |m.)int[ée]ress?[ae]\b|\bm[áa]m(e)? z[áa]u?jem|int[ée]ress[ée]\(?e?\)?\W*$|)"
    // "I want to be part of it"
    R"(^\W*((i want|i.?d like) (in|to (join( (you|us|the team))?|take part|be part of (it|this)|work (here|with you)))|quero (participar|fazer parte|trabalhar (aqui|com voc[êe]s)|ess[ae] vaga)|)"
    R"(quiero (participar|formar parte|unirme|trabajar (aqu[íi]|con vosotros|con ustedes)|este (puesto|empleo|trabajo))|je (veux|souhaite) (participer|vous rejoindre|en [êe]tre)|)"
    R"(ich (will|m[öo]chte) (mitmachen|dabei sein|zu euch)|voglio (partecipare|far(ne)? parte|lavorare con voi)|ik (wil|doe) (graag )?mee(doen)?|)"
    R"(chci (se p[řr]idat|k v[áa]m|tuhle pr[áa]ci)|chc[ęe] do[łl][ąa]czy[ćc]|jag vill (vara med|jobba hos er)|jeg vil (v[æa]re med|jobbe hos dere|arbejde hos jer))\W*$)";
constexpr std::string_view otherSites = "linkedin|indeed|glassdoor|google|facebook|seek|xing|apple|github";
constexpr Duration look = 100ms;  // each one looks through the whole page

// One posting in a list of several, each with a button of its own.
struct Entry {
  std::vector<std::string> Titles;  // one of them is the posting's title
  std::string Text;
  static void fields(auto& self, auto&& field) {
    field("titles", self.Titles);
    field("text", self.Text);
  }
};
struct Candidate {
  std::string ID, Text, Href;
  apply::Entry Entry;
  bool Offers = false;  // it offers to apply; otherwise it only leads on from a page without questions
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("text", self.Text);
    field("href", self.Href);
    field("entry", self.Entry);
    field("offers", self.Offers);
  }
};

bool leadsToBoard(std::string_view link) {
  const auto address = Url::parse(link);
  const auto may = address ? OffLimits(*address) : Result<void>();
  return !may && (may.error().is(adapters::ErrIndeed) || may.error().is(adapters::ErrJobBoard));
}

// Whether this entry is the job. Another entry may have the same title in another place.
bool isOurs(const Entry& entry, const jobs::Job& job) {
  if (entry.Text.empty()) return true;
  const std::string city = answers::Normalize(answers::CityOf(job.Location));
  const std::string title = answers::Normalize(job.Title);
  return std::ranges::any_of(entry.Titles, [&](const auto& one) { return answers::Normalize(one) == title; }) &&
         (city.empty() || answers::HasPhrase(answers::Normalize(entry.Text), city));
}

// The buttons that were clicked already, each once. Several pages of text may have a button with the same words.
using Tried = std::set<std::string>;
std::string keyOf(const Candidate& candidate, std::string_view heading) {
  return fmt::format("{}\n{}\n{}", candidate.Text, candidate.Href, candidate.Offers ? "" : heading);
}

// The button that most likely leads to this job's application and wasn't clicked yet. For a guest it is one by which he
// needs no account: beside a sign-in, "Start your application" leads on too.
std::optional<Candidate> nextOpener(const forms::Run& run, const Url& posting, const Tried& tried,
                                    const std::optional<FoundForm>& form, bool guest = false) {
  static const std::string script = browser::PageScript(scripts::findOpeners);
  static const std::string goesOn = AnyOf({NextText, applyText}),
                           newcomers = AnyOf({forms::NewcomerText, forms::GuestText});
  const bool asksNothing = form && form->Fields == 0 && form->Begins.empty();
  using Candidates = std::vector<Candidate>;
  const auto found = guest ? LookAt<Candidates>(run, script, forms::GuestText, goesOn, SendWords, otherSites,
                                                otherSites, false, newcomers)
                           : LookAt<Candidates>(run, script, applyText, NextText, SendWords, AvoidText, otherSites,
                                                asksNothing, "", run.Applicant.Job.Title);
  for (const Candidate& candidate : found.value_or(Candidates()))
    if (!leadsToBoard(candidate.Href) && isOurs(candidate.Entry, run.Applicant.Job) &&
        !NamesAnotherPosting(posting, Url::parse(candidate.Href).value_or(Url())) &&
        !tried.contains(keyOf(candidate, form ? form->Heading : "")))
      return candidate;
  return std::nullopt;
}

// Clicks a button. If it would open a new tab, the page opens in this one.
bool clickOpener(const forms::Run& run, std::string_view id) {
  static const std::string script = browser::PageScript(R"js(id => {
    const element = /** @type {any} */ (byId(id));
    for (const one of [element, element?.form, document.querySelector('base')]) one?.removeAttribute('target');
    // A page may use the name `open` for something else, and the button may stand in a frame.
    for (const view of new Set([window, element?.ownerDocument.defaultView || window]))
      if (/\[native code\]/.test(Function.prototype.toString.call(view.open)))
        view.open = (/** @type {any} */ address) => {
          if (address) location.href = new URL(String(address), view.document.baseURI).href;
          return window;
        };
    return element;
  })js");
  // Some buttons are forms without a question that only lead to an address.
  static const std::string leads = browser::PageScript(R"js(function () {
    const form = /** @type {any} */ (this).form;
    const asks = () => deepAll(form, FIELDS).some(field => !/^(submit|button|image|reset)$/.test(field.type));
    return !!form && (form.getAttribute('method') || 'get').toLowerCase() === 'get' && !asks();
  })js");
  if (!forms::CheckDestination(run)) return false;
  const Context limit = run.Life.withTimeout(PageLimit);
  const auto element = run.Tab.CallElement(limit, script, id);
  if (!element || !*element) return false;
  if (run.Guard && (*element)->Call<bool>(limit, leads).value_or(false))
    (void)run.Guard->AllowForm(limit, **element);
  else if (run.Guard)
    (void)run.Guard->LetStep(limit, **element);
  if (!forms::Click(run.Life, **element)) return false;
  if (forms::AwaitReaction(run, 400ms)) WaitLoad(run);
  return true;
}

// How many forms and requests the page has tried to send so far.
std::pair<int, size_t> heldBack(const forms::Run& run) { return {forms::FormsHeldBack(run), HeldBackSoFar(run)}; }
// The box around a button that tells the site that somebody applies. It counts as the first step of the application,
// which only a submit may hand in.
std::string stepOf(const forms::Run& run, std::string_view id) {
  static const std::string script = browser::PageScript(R"js(id => {
    const box = plainBox(byId(id) || document.body);
    box.setAttribute('data-ql-root', idOf(box));
    return `[data-ql-root="${idOf(box)}"]`;
  })js");
  return LookAt<std::string>(run, script, id).value_or("");
}

// The form to which a button belongs, if that has questions.
std::string askedWith(const forms::Run& run, std::string_view id) {
  static const std::string script = browser::PageScript(R"js(id => {
    const form = /** @type {any} */ (byId(id))?.form;
    const asks = form && deepAll(form, FIELDS).some(field => shown(field) && !/^(submit|button|image|reset)$/.test(field.type) && !field.value);
    if (asks) form.setAttribute('data-ql-root', idOf(form));
    return asks ? `[data-ql-root="${idOf(form)}"]` : '';
  })js");
  return LookAt<std::string>(run, script, id).value_or("");
}

// Opens a frame of another site in the tab, because a form in it can't be reached from the page around it. Old sites
// have their menu in one frame and the page in another one (`whole`).
bool enterFrame(const forms::Run& run, bool whole) {
  static const std::string script = browser::PageScript(scripts::formFrame);
  const auto source = LookAt<std::string>(run, script, whole).value_or("");
  if (source.empty() || leadsToBoard(source) || !forms::CheckDestination(run)) return false;
  if (!run.Tab.Navigate(run.Life, source)) return false;
  if (run.Guard) run.Guard->Enter(source);
  WaitLoad(run);
  return true;
}

// Asks the service which button opens the application.
std::optional<std::string> mappedOpener(const forms::Run& run, std::string_view heading) {
  const auto controls = forms::PageControls(run, "");
  for (const auto& [id, role] : forms::MapStep(run, heading, {}, {}, controls).Roles)
    if (role == "apply") return id;
  return std::nullopt;
}

}  // namespace

bool NamesAnotherPosting(const Url& posting, const Url& address) {
  if (posting.hostName() != address.hostName()) return false;
  const auto ours = text::split(posting.Path, "/"), theirs = text::split(address.Path, "/");
  const auto isNumber = [](std::string_view part) {
    return std::ranges::count_if(part, [](unsigned char letter) { return std::isdigit(letter) != 0; }) >= 3;
  };
  // "cook-4471" and "4471" are the same posting
  const auto holds = [](std::string_view part, std::string_view number) {
    return answers::HasPhrase(answers::Normalize(part), answers::Normalize(number));
  };
  for (size_t i = 0; i < std::min(ours.size(), theirs.size()); ++i)
    if (ours[i] != theirs[i])
      return i > 1 && isNumber(ours[i]) && isNumber(theirs[i]) && !holds(ours[i], theirs[i]) &&
             !holds(theirs[i], ours[i]);
  return false;
}

namespace {

// Where a way to the form has led.
enum class Led : uint8_t {
  Nowhere,  // it isn't there, or can't be taken: the next one is tried
  On,       // the page changes: it is looked at again
  ToForm,   // the finding says how it ends
};

// Looks and clicks until the form is visible.
class Finder {
 public:
  Finder(forms::Run& run, Duration limit, const Accepts& accepts) : run(run), limit(limit), accepts(accepts) {}

  Finding Find() {
    for (;;) {
      const auto led = next();
      if (!led) finding.Err = led.error();
      if (!led || *led == Led::ToForm) return finding;
    }
  }

 private:
  static constexpr size_t mostOffers = 3, mostPages = 6, mostMenus = 3;

  // Looks at the page once, and takes the first of these ways that leads on.
  Result<Led> next() {
    static constexpr Result<Led> (Finder::*ways[])() = {
        &Finder::pageBesideMenu, &Finder::smallForm, &Finder::asGuest,     &Finder::pastSignIn,
        &Finder::application,    &Finder::offer,     &Finder::formInFrame, &Finder::pageOfText,
        &Finder::asService,      &Finder::firstStep, &Finder::tellSite,    &Finder::giveUp};
    form = FindForm(run, clicked);
    if (std::exchange(arrived, false)) TRY(hasntApplied());
    for (const auto way : ways)
      if (const Led led = TRY((this->*way)()); led != Led::Nowhere) return led;
    return wait();
  }

  // ---- the ways, in their order ----

  // Old sites have their menu in one frame and the page in another one.
  Result<Led> pageBesideMenu() {
    if ((form && form->Fields > 0) || menus == mostMenus || !enterFrame(run, true)) return Led::Nowhere;
    ++menus;
    return Led::On;
  }
  // A small form that has appeared after a click on the posting's own button. The page may still be drawing the rest.
  Result<Led> smallForm() {
    if (!clicked || !form || form->Begins.empty() || form->Root == before) return Led::Nowhere;
    TRY(StillThere(run));
    return small.Shows(fmt::format("{} {}", form->Fields, form->Root)) ? is(form->Root) : wait();
  }
  // A way in without an account is better than a sign-in, and one with questions is better than one that only takes a
  // file.
  Result<Led> asGuest() {
    if (!form || (form->Wall.empty() && form->Application && !(form->File && form->Fields < 2))) return Led::Nowhere;
    const auto guest = nextOpener(run, posting, tried, form, true);
    if (!guest) return Led::Nowhere;
    // "Continue as a guest" may ask for an e-mail address first.
    std::string asking = askedWith(run, guest->ID);
    if (asking.empty()) return follow(*guest, true);
    finding.First = guest->ID;
    return is(std::move(asking));
  }
  // A sign-in beside a posting often isn't meant for those who apply. Anywhere else it stands in the way.
  Result<Led> pastSignIn() {
    if (!form || form->Wall.empty()) return Led::Nowhere;
    if (!form->Application && !clicked)
      if (const Led led = TRY(offer()); led != Led::Nowhere) return led;
    return fail(form->Wall == "login" ? adapters::ErrLoginWall : adapters::ErrAccountWall);
  }
  // The application form itself, or what stands in its place: the notice that the posting is closed, or a captcha.
  Result<Led> application() {
    TRY(StillThere(run));  // this comes before the buttons, because such a page shows those of other jobs
    if (form && form->Application) return is(form->Root);
    if (Error wall = WallOf(run); !isBareNotFound(wall)) return fail(std::move(wall));
    return Led::Nowhere;
  }
  // A button that offers to apply.
  Result<Led> offer() {
    opener = nextOpener(run, posting, tried, form);
    if (!opener || !opener->Offers || offers++ >= mostOffers) return Led::Nowhere;
    return follow(*opener);
  }
  // A frame of another site, which may draw its form late.
  Result<Led> formInFrame() {
    if (framed || !(framed = enterFrame(run, false))) return Led::Nowhere;
    return went();
  }
  // Between the button and the form there may be a page of text that only leads on: "Before you begin". It may still be
  // drawing the form.
  Result<Led> pageOfText() {
    stands = bare.Shows(opener ? opener->ID : "");
    if (!opener || opener->Offers || !stands || pages++ >= mostPages) return Led::Nowhere;
    return follow(*opener);
  }
  // The service is asked once which button opens the application.
  Result<Led> asService() {
    if (asked || !run.Offers.MapForm || !hadTime()) return Led::Nowhere;
    asked = true;
    const auto id = mappedOpener(run, form ? form->Heading : "");
    if (!id || !clickOpener(run, *id)) return Led::Nowhere;
    finding.By = FoundBy::Service;
    return went();
  }
  // No other button offers to apply: the address has led to the form's first step, or the button has only scrolled to
  // it. A step that asks nothing about the candidate, such as a box to tick, is only recognised by its address.
  Result<Led> firstStep() {
    if (!form || !form->Applies || !hadTime()) return Led::Nowhere;
    return form->Begins != "leads" || isOfApplication(pageAddress(run)) ? is(form->Root) : Led::Nowhere;
  }
  // The page of an application may wait for its site to begin one, and show nothing before that.
  Result<Led> tellSite() {
    if (!stands || opener || !form || form->Fields > 0 || !hadTime()) return Led::Nowhere;
    if (!clicked && !isOfApplication(pageAddress(run))) return Led::Nowhere;
    const std::vector<std::string> told = toldSince(0);
    return told.empty() ? Led::Nowhere : begin(told);
  }
  // Nothing has led on for the whole time.
  Result<Led> giveUp() {
    if (now() < until) return Led::Nowhere;
    TRY(OffLimits(run));  // the last click may have led there late
    TRY(hasntApplied());
    return fail(adapters::ErrFormNotFound);
  }

  // ---- what they share ----

  Time now() const { return run.Clock->now(); }
  bool hadTime() const { return now() - start > 3s; }  // the page, to show more than it does
  static bool isOfApplication(const Url& page) {
    static const Pattern applies("(?i)appl(?:y|ic)|candidat|bewerb|soll?icit|postul|inscri");
    return applies.matches(page.Path);
  }
  Led is(std::string root) {
    finding.Root = std::move(root);
    return Led::ToForm;
  }
  Result<Led> wait() const {
    TRY(run.Sleep(look));
    return Led::On;
  }

  // Fails if the site says that the candidate has already applied. Some sites count their own button "Apply now" as an
  // application when they know the visitor.
  Result<void> hasntApplied() const {
    const auto view = clicked && (!form || form->Fields == 0) ? ViewPage(run, {.Generic = true}) : std::nullopt;
    if (!view || !Thanks(*view, PageBefore())) return {};
    return i18n::Errorf("{}: the site took the way to its form for an application, and its page says: {}",
                        "{}: o site tomou o caminho até o formulário por uma candidatura, e a página diz: {}",
                        adapters::ErrNoConfirmation, NewsIn(*view, PageBefore()));
  }

  // Clicks a button. If the site must first be told of the click before it shows more, then the click is the first step
  // of the application.
  Result<Led> follow(Candidate opener, bool guest = false) {
    TRY(hasntApplied());
    tried.insert(keyOf(opener, form ? form->Heading : ""));
    if (accepts && !accepts(opener.ID, opener.Offers)) {
      finding.Waits = true;
      return Led::ToForm;
    }
    const auto held = heldBack(run);
    if (!clickOpener(run, opener.ID)) return Led::Nowhere;
    run.PostingSeen = run.PostingSeen || opener.Offers || guest;
    const auto after = heldBack(run);
    // The button may have gone together with its box, while the page waits for its site to begin the application. Then
    // no other button on the page is the right one.
    if (const auto told = toldSince(held.second); guest && !told.empty() && !stillShows(opener)) return begin(told);
    if (after.first > held.first || (guest && after.second > held.second)) {
      // "Start now" can begin anything, unless it leads to the address of an application.
      if (!opener.Offers && !guest && !clicked && !isOfApplication(receiverOf(opener))) return Led::Nowhere;
      if (!run.Permit && !guest && opener.Offers && TRY(looksBehind(opener))) return went();
      finding.First = opener.ID;
      return is(stepOf(run, opener.ID));
    }
    return went();
  }
  bool stillShows(const Candidate& opener) const {
    const auto control = ElementOf(run, opener.ID);
    return control && control->Visible(run.Life.withTimeout(PageLimit)).value_or(false);
  }
  Url receiverOf(const Candidate& opener) const {
    const auto control = ElementOf(run, opener.ID);
    const std::string address = control ? control->FormAction(run.Life.withTimeout(PageLimit)).value_or("") : "";
    return Url::parse(address).value_or(Url());
  }
  // A dry run doesn't tell the site that somebody applies. But many sites show the form to anybody who opens the
  // address that would be told. This opens it, and returns whether that has worked; otherwise the tab goes back.
  Result<bool> looksBehind(Candidate& opener) {
    const std::string address = receiverOf(opener).text(), page = pageAddress(run).text();
    if (address.empty() || address == page || leadsToBoard(address)) return false;
    if (run.Tab.Navigate(run.Life, address)) {
      WaitLoad(run);
      if (run.Guard) run.Guard->Enter(page);  // the form's page was reached from here
      TRY(OffLimits(run));
      const auto shown = FindForm(run);
      if (shown && (shown->Application || shown->Begins == "asks")) return true;
    }
    TRY(run.Tab.Navigate(run.Life, page));
    WaitLoad(run);
    if (auto again = nextOpener(run, posting, {}, FindForm(run))) opener = std::move(*again);
    return false;
  }
  // What the page has tried to tell its site by itself since then, counted in the requests that were held back.
  std::vector<std::string> toldSince(size_t before) const {
    const Url page = pageAddress(run);
    if (!run.Guard || begun) return {};
    std::vector<std::string> told = run.Guard->Blocked();
    told.erase(told.begin(), told.begin() + ptrdiff_t(std::min(before, told.size())));
    std::erase_if(told, [own = fmt::format("POST {}://{}/", page.Scheme, page.Host)](const std::string& one) {
      return !one.starts_with(own);
    });
    return told;
  }
  // Lets the page tell its site that an application begins. Only a submit does so.
  Result<Led> begin(const std::vector<std::string>& told) {
    if (!run.Permit) {
      finding.Unseen = true;
      return Led::ToForm;
    }
    std::vector<std::string> patterns;
    for (const std::string& one : told) patterns.push_back(fmt::format("^{}(?:[?#]|$)", patternQuoted(one)));
    begun = run.Guard->AddSteps(patterns);
    tried.clear();  // the page's own button may be the one that tells the site
    TRY(run.Tab.Navigate(run.Life, pageAddress(run).text()));
    WaitLoad(run);
    return went();
  }
  // Notes that the page has changed, which gives it its time anew.
  Result<Led> went() {
    clicked = true;
    before = form ? form->Root : "";
    until = now() + limit;
    TRY(OffLimits(run));
    arrived = true;
    return Led::On;
  }

  forms::Run& run;
  const Duration limit;
  const Accepts& accepts;
  const Time start = now();
  Time until = start + limit;
  const Url posting = pageAddress(run);
  Tried tried;
  size_t offers = 0, pages = 0;  // how many buttons were clicked that offer to apply, and how many that only lead on
  size_t menus = 0;              // how many frames were opened in the tab in place of their page
  bool asked = false, framed = false, clicked = false, arrived = false;
  // as of the last look: the form, the button that leads on, and whether a page without questions has come to rest
  std::optional<FoundForm> form;
  std::optional<Candidate> opener;
  bool stands = false;
  std::string before;                        // the root of the form that was visible before the last click
  forms::Stillness small{run, 700ms};        // for a small form that may be a first step
  forms::Stillness bare{run, 700ms};         // for a page without questions
  std::optional<guard::Guard::Steps> begun;  // lets the page tell its site that an application begins
  Finding finding;
};

}  // namespace

Finding FindGeneric(forms::Run& run, Duration limit, const Accepts& accepts) {
  return Finder(run, limit, accepts).Find();
}

}  // namespace quillon::apply
