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

// The words of whoever offers to apply; find_openers.js knows what else may be said with them.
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
    // "In 60 seconds to your new job": nothing else on a posting's page is as quick.
    R"(\b(in|en|em|p[åa]|binnen|w) (just |only |nur |solo |s[óo] |slechts |kun |bare )?\d+ ?(sec|sek|min)|)"
    // Many a menu leads to a search by the same word.
    R"(\bs[öøo]k (h[äe]r|nu|n[åa]|via|online|p[åa] (nett|arbe|v[åa]r|f[öo]re))|\b(og|och) s[öøo]k\W*$|)"
    R"(\bs[øo]g (p[åa] )?(jobbet|stillingen|job (p[åa]|hos|her|via)|her|nu|online|via)(?!\w)|\b(vil|at) s[øo]ge\b|\b(vill|att) s[öo]ka\b|\b(vil|[åa]) s[øo]ke\b|)"
    R"((p[řr]ihl[áa]sit se|odpov[ěe]d[ěe]t) na (tuto )?(pozici|nab[íi]dku|inzer[áa]t)|\bhae (paikkaa|t[äa]t[äa]|nyt|ty[öo]paikkaa)|l[äa]het[äa] hakemus)|)"
    R"((cadastr|envi|anex|deix|registr)\w* ((o|a|el|seu|meu|tu|su) )?(curr[ií]cul|cv\b)|(send|submit|leave) (us )?(your|my) (cv|r[ée]sum[ée])\b|)"
    R"(^\W*application\W*$|\b(i.?m|i am|estou|estoy|bin|sono|ben|jestem|je suis|jag .r|jeg er) (ge|za)?[iï]nt[ée]?res|\bexpressions? of interest\b|)"
    R"(tenho interesse|\b(m[ie] |m.)int[ée]ress?[ae]\b|\bm[áa]m(e)? z[áa]u?jem|int[ée]ress[ée]\(?e?\)?\W*$|)"
    // "I want to be part of it": of what, such a button leaves to the posting.
    R"(^\W*((i want|i.?d like) (in|to (join( (you|us|the team))?|take part|be part of (it|this)|work (here|with you)))|quero (participar|fazer parte|trabalhar (aqui|com voc[êe]s)|ess[ae] vaga)|)"
    R"(quiero (participar|formar parte|unirme|trabajar (aqu[íi]|con vosotros|con ustedes)|este (puesto|empleo|trabajo))|je (veux|souhaite) (participer|vous rejoindre|en [êe]tre)|)"
    R"(ich (will|m[öo]chte) (mitmachen|dabei sein|zu euch)|voglio (partecipare|far(ne)? parte|lavorare con voi)|ik (wil|doe) (graag )?mee(doen)?|)"
    R"(chci (se p[řr]idat|k v[áa]m|tuhle pr[áa]ci)|chc[ęe] do[łl][ąa]czy[ćc]|jag vill (vara med|jobba hos er)|jeg vil (v[æa]re med|jobbe hos dere|arbejde hos jer))\W*$)";
constexpr std::string_view otherSites = "linkedin|indeed|glassdoor|google|facebook|seek|xing|apple|github";
constexpr Duration look = 100ms;  // each is a look at the whole page

// Of a list of postings, in which each has a button of its own.
struct Entry {
  std::vector<std::string> Titles;  // one of them is the posting's
  std::string Text;
  static void fields(auto& self, auto&& field) {
    field("titles", self.Titles);
    field("text", self.Text);
  }
};
struct Candidate {
  std::string ID, Text, Href;
  apply::Entry Entry;
  bool Offers = false;  // to apply; else it only leads on from a page that asks nothing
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

// Whether an entry is this job's: another one may have the same title in another place.
bool isOurs(const Entry& entry, const jobs::Job& job) {
  if (entry.Text.empty()) return true;
  const std::string city = answers::Normalize(answers::CityOf(job.Location));
  const std::string title = answers::Normalize(job.Title);
  return std::ranges::any_of(entry.Titles, [&](const auto& one) { return answers::Normalize(one) == title; }) &&
         (city.empty() || answers::HasPhrase(answers::Normalize(entry.Text), city));
}

// What was clicked already, each once. Pages of words may all lead on by the same one.
using Tried = std::set<std::string>;
std::string keyOf(const Candidate& candidate, std::string_view heading) {
  return fmt::format("{}\n{}\n{}", candidate.Text, candidate.Href, candidate.Offers ? "" : heading);
}

// The likeliest control that leads on to this job's application and hasn't been tried.
std::optional<Candidate> nextOpener(const forms::Run& run, const Url& posting, const Tried& tried,
                                    const std::optional<FoundForm>& form, std::string_view text = applyText,
                                    std::string_view avoid = AvoidText) {
  static const std::string script = browser::PageScript(scripts::findOpeners);
  const bool asksNothing = text == applyText && form && form->Fields == 0 && form->Begins.empty();
  const bool guest = text == forms::GuestText;
  // Beside a sign-in "Start your application" leads on, too.
  static const std::string goesOn = AnyOf({NextText, applyText}),
                           newcomers = AnyOf({forms::NewcomerText, forms::GuestText});
  const std::string_view title = text == applyText ? std::string_view(run.Applicant.Job.Title) : "";
  for (auto& candidate :
       LookAt<std::vector<Candidate>>(run, script, text, guest ? std::string_view(goesOn) : NextText, SendWords, avoid,
                                      otherSites, asksNothing, guest ? std::string_view(newcomers) : "", title)
           .value_or(std::vector<Candidate>()))
    if (!leadsToBoard(candidate.Href) && isOurs(candidate.Entry, run.Applicant.Job) &&
        !NamesAnotherPosting(posting, Url::parse(candidate.Href).value_or(Url())) &&
        !tried.contains(keyOf(candidate, form ? form->Heading : "")))
      return candidate;
  return std::nullopt;
}

// What would open another tab opens in this one.
bool clickOpener(const forms::Run& run, std::string_view id) {
  static const std::string script = browser::PageScript(R"js(id => {
    const element = /** @type {any} */ (byId(id));
    for (const one of [element, element?.form, document.querySelector('base')]) one?.removeAttribute('target');
    // A page may have an `open` of its own, for its lists. The button may stand in a frame.
    for (const view of new Set([window, element?.ownerDocument.defaultView || window]))
      if (/\[native code\]/.test(Function.prototype.toString.call(view.open)))
        view.open = (/** @type {any} */ address) => {
          if (address) location.href = new URL(String(address), view.document.baseURI).href;
          return window;
        };
    return element;
  })js");
  // Some openers are forms without a question, which only lead to an address.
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

// What the page would have sent so far: forms that it left to the browser, and requests of its own.
std::pair<int, size_t> heldBack(const forms::Run& run) {
  return {forms::FormsHeldBack(run), run.Guard ? run.Guard->Blocked().size() : 0};
}
// The box of a button that has to tell the site that somebody applies: it is the application's first step, which only a
// submit hands in.
std::string stepOf(const forms::Run& run, std::string_view id) {
  static const std::string script = browser::PageScript(R"js(id => {
    const box = plainBox(byId(id) || document.body);
    box.setAttribute('data-ql-root', idOf(box));
    return `[data-ql-root="${idOf(box)}"]`;
  })js");
  return LookAt<std::string>(run, script, id).value_or("");
}

// The form to which a button belongs, when it asks something.
std::string askedWith(const forms::Run& run, std::string_view id) {
  static const std::string script = browser::PageScript(R"js(id => {
    const form = /** @type {any} */ (byId(id))?.form;
    const asks = form && deepAll(form, FIELDS).some(field => shown(field) && !/^(submit|button|image|reset)$/.test(field.type) && !field.value);
    if (asks) form.setAttribute('data-ql-root', idOf(form));
    return asks ? `[data-ql-root="${idOf(form)}"]` : '';
  })js");
  return LookAt<std::string>(run, script, id).value_or("");
}

// A form in a frame of another site can't be reached from the page around it: the tab goes there. Old sites have their
// menu in one frame, and the page in another (`whole`).
bool enterFrame(const forms::Run& run, bool whole) {
  static const std::string script = browser::PageScript(scripts::formFrame);
  const auto source = LookAt<std::string>(run, script, whole).value_or("");
  if (source.empty() || leadsToBoard(source) || !forms::CheckDestination(run)) return false;
  if (!run.Tab.Navigate(run.Life, source)) return false;
  if (run.Guard) run.Guard->Enter(source);
  WaitLoad(run);
  return true;
}

// Which control opens the application, as the service sees it.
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
  // "cook-4471" and "4471" are one.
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

// Looks and clicks until the form shows.
class Finder {
 public:
  Finder(forms::Run& run, Duration limit, const Accepts& accepts) : run(run), limit(limit), accepts(accepts) {}

  Finding Find() {
    for (;;) {
      const auto found = next();
      if (!found) {
        finding.Err = found.error();
        return finding;
      }
      if (*found) return finding;
    }
  }

 private:
  static constexpr size_t mostOffers = 3, mostPages = 6, mostMenus = 3;

  Time now() const { return run.Clock->now(); }
  Url here() const { return Url::parse(run.Tab.Address(run.Life.withTimeout(PageLimit)).value_or("")).value_or(Url()); }
  static bool isOfApplication(const Url& page) {
    static const Pattern applies("(?i)appl(?:y|ic)|candidat|bewerb|soll?icit|postul|inscri");
    return applies.matches(page.Path);
  }
  bool is(std::string root) {
    finding.Root = std::move(root);
    return true;
  }

  // One look; true once the form was found.
  Result<bool> next() {
    form = FindForm(run, clicked);
    if (std::exchange(arrived, false)) TRY(hasntApplied());
    if ((!form || form->Fields == 0) && menus < mostMenus && enterFrame(run, true)) {
      ++menus;
      return false;
    }
    // What a click on this posting's own button has brought. A page may still be drawing the rest.
    if (clicked && form && !form->Begins.empty() && form->Root != before) {
      TRY(StillThere(run));
      if (small.Shows(fmt::format("{} {}", form->Fields, form->Root))) return is(form->Root);
      TRY(run.Sleep(look));
      return false;
    }
    // A sign-in beside it is none for who needs no account, and a place that only takes a file is none for who types.
    if (form && (!form->Wall.empty() || !form->Application || (form->File && form->Fields < 2)))
      if (const auto guest = nextOpener(run, posting, tried, form, forms::GuestText, otherSites)) {
        // "Continue as a guest" may want an e-mail address first.
        if (std::string asking = askedWith(run, guest->ID); !asking.empty()) {
          finding.First = guest->ID;
          return is(std::move(asking));
        }
        if (const auto done = TRY(follow(*guest, true))) return *done;
      }
    // Beside a posting stands many a sign-in that isn't for those who apply.
    if (form && !form->Wall.empty() && !form->Application && !clicked && offers < mostOffers)
      if (const auto opener = nextOpener(run, posting, tried, form); opener && opener->Offers) {
        ++offers;
        if (const auto done = TRY(follow(*opener))) return *done;
      }
    if (form && form->Wall == "login") return fail(adapters::ErrLoginWall);
    if (form && form->Wall == "account") return fail(adapters::ErrAccountWall);
    // Before anything else: a closed posting shows other jobs, and their buttons.
    TRY(StillThere(run));
    if (form && form->Application) return is(form->Root);
    if (Error wall = WallOf(run); !isBareNotFound(wall)) return fail(std::move(wall));

    const auto opener = nextOpener(run, posting, tried, form);
    if (opener && opener->Offers && offers < mostOffers) {
      ++offers;
      if (const auto done = TRY(follow(*opener))) return *done;
    }
    if (!framed && (framed = enterFrame(run, false))) return went();  // it may be drawn late
    // "Before you begin": between the button and the form stands a page of words that only leads on. It may still be
    // drawing the form.
    const bool stands = bare.Shows(opener ? opener->ID : "");
    if (opener && !opener->Offers && stands && pages < mostPages) {
      ++pages;
      if (const auto done = TRY(follow(*opener))) return *done;
    }
    if (!asked && run.Offers.MapForm && now() - start > 3s) {
      asked = true;
      if (const auto id = mappedOpener(run, form ? form->Heading : ""); id && clickOpener(run, *id)) {
        finding.By = FoundBy::Service;
        return went();
      }
    }
    // Nothing else offers to apply: the address led to the first step itself, or the button only scrolled to it. One
    // that asks nothing about him, such as a box to tick before it goes on, is known by its address.
    if (form && form->Applies && (form->Begins != "leads" || isOfApplication(here())) && now() - start > 3s)
      return is(form->Root);
    if (stands && !opener && form && form->Fields == 0 && now() - start > 3s)
      if (const auto begins = toldFirst(); !begins.empty()) {
        if (run.Permit) return begin(begins);
        finding.Unseen = true;
        return true;
      }
    if (now() >= until) {
      TRY(OffLimits(run));  // it may have led there late
      TRY(hasntApplied());
      return fail(adapters::ErrFormNotFound);
    }
    TRY(run.Sleep(look));
    return false;
  }

  // Some sites take their own "Apply now" for an application, from whom they know.
  Result<void> hasntApplied() const {
    const auto view = clicked && (!form || form->Fields == 0) ? ViewPage(run, {.Generic = true}) : std::nullopt;
    if (!view || !Thanks(*view, PageBefore())) return {};
    return i18n::Errorf("{}: the site took the way to its form for an application, and its page says: {}",
                        "{}: o site tomou o caminho até o formulário por uma candidatura, e a página diz: {}",
                        adapters::ErrNoConfirmation, NewsIn(*view, PageBefore()));
  }

  // Clicks it. Nothing when that couldn't be done; true when the site wants to be told of the click before it shows
  // more: then it is the application's first step.
  Result<std::optional<bool>> follow(Candidate opener, bool guest = false) {
    TRY(hasntApplied());
    tried.insert(keyOf(opener, form ? form->Heading : ""));
    if (accepts && !accepts(opener.ID, opener.Offers)) return finding.Waits = true;
    const auto held = heldBack(run);
    if (!clickOpener(run, opener.ID)) return std::nullopt;
    run.PostingSeen = run.PostingSeen || opener.Offers || guest;
    const auto after = heldBack(run);
    // The way itself may have gone with its box, and the page waits for its site to begin an application: nothing else
    // that it still shows is one.
    if (const auto told = toldSince(held.second); guest && !told.empty() && !stillShows(opener)) {
      if (run.Permit) return TRY(begin(told));
      finding.Unseen = true;
      return true;
    }
    if (after.first > held.first || (guest && after.second > held.second)) {
      // "Start now" may begin whatever it is, unless it goes to an application's address.
      if (!opener.Offers && !guest && !clicked && !isOfApplication(receiverOf(opener))) return std::nullopt;
      if (!run.Permit && !guest && opener.Offers && TRY(looksBehind(opener))) return TRY(went());
      finding.Root = stepOf(run, finding.First = opener.ID);
      return true;
    }
    return TRY(went());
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
  // A dry run doesn't tell the site that somebody applies, but many show their form to whoever reads the address that
  // is told. Whether this one does; else the tab is back where it was.
  Result<bool> looksBehind(Candidate& opener) {
    const std::string address = receiverOf(opener).text(), page = here().text();
    if (address.empty() || address == page || leadsToBoard(address)) return false;
    if (run.Tab.Navigate(run.Life, address)) {
      WaitLoad(run);
      if (run.Guard) run.Guard->Enter(page);  // which has led here
      TRY(OffLimits(run));
      const auto shown = FindForm(run);
      if (shown && (shown->Application || shown->Begins == "asks")) return true;
    }
    TRY(run.Tab.Navigate(run.Life, page));
    WaitLoad(run);
    if (auto again = nextOpener(run, posting, {}, FindForm(run))) opener = std::move(*again);
    return false;
  }
  // What the page of an application wanted to tell its own site by itself, before anything stood in it. Many draw their
  // form only once the site has begun one.
  std::vector<std::string> toldFirst() const {
    return clicked || isOfApplication(here()) ? toldSince(0) : std::vector<std::string>();
  }
  // The same, after as many requests as were held back before.
  std::vector<std::string> toldSince(size_t before) const {
    const Url page = here();
    if (!run.Guard || begun) return {};
    std::vector<std::string> told = run.Guard->Blocked();
    told.erase(told.begin(), told.begin() + ptrdiff_t(std::min(before, told.size())));
    std::erase_if(told, [own = fmt::format("POST {}://{}/", page.Scheme, page.Host)](const std::string& one) {
      return !one.starts_with(own);
    });
    return told;
  }
  Result<bool> begin(const std::vector<std::string>& told) {
    std::vector<std::string> patterns;
    for (const std::string& one : told) patterns.push_back(fmt::format("^{}(?:[?#]|$)", patternQuoted(one)));
    begun = run.Guard->AddSteps(patterns);
    tried.clear();  // its own button may be what tells the site
    TRY(run.Tab.Navigate(run.Life, here().text()));
    WaitLoad(run);
    return went();
  }
  Result<bool> went() {
    clicked = true;
    before = form ? form->Root : "";
    until = now() + limit;
    TRY(OffLimits(run));
    arrived = true;
    return false;
  }

  forms::Run& run;
  const Duration limit;
  const Accepts& accepts;
  const Time start = now();
  Time until = start + limit;
  const Url posting = here();
  Tried tried;
  size_t offers = 0, pages = 0;  // that were followed: those that offer to apply, and those that only lead on
  size_t menus = 0;              // beside which the page stood in a frame
  bool asked = false, framed = false, clicked = false, arrived = false;
  std::optional<FoundForm> form;             // at this look
  std::string before;                        // the form that showed before the last click
  forms::Stillness small{run, 700ms};        // of a form that may be a first step
  forms::Stillness bare{run, 700ms};         // of a page that asks nothing
  std::optional<guard::Guard::Steps> begun;  // lets the page tell its site that somebody begins
  Finding finding;
};

}  // namespace

Finding FindGeneric(forms::Run& run, Duration limit, const Accepts& accepts) {
  return Finder(run, limit, accepts).Find();
}

}  // namespace quillon::apply
