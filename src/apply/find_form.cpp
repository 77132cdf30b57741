#include "apply/find_form.h"

#include <set>

#include "answers/names_and_places.h"
#include "answers/wording.h"
#include "apply/page_internal.h"
#include "base/text.h"
#include "forms/filler.h"
#include "forms/form_maps.h"
#include "sites/hosts.h"

namespace quillon::apply {

namespace {

constexpr std::string_view applyText =
    R"(^\W*(apply( now| here| online| today)*( (for|to) (this|the) (job|position|role|vacancy|opening|post|opportunity))?( now| here| online)?|)"
    R"((start|begin|continue) (your |my |the )?application|i'?m interested|)"
    R"((quero )?(me )?candidatar(-se|-me| me)?( agora| a esta vaga| [àa] vaga)?|candidate-se( agora| a esta vaga)?|)"
    R"((quero )?(me )?inscrever(-se|-me)?( na vaga| nesta vaga)?|inscreva-se( agora| nesta vaga)?|)"
    R"(enviar (a )?(minha )?candidatura|aplicar( agora| a esta oferta| a la oferta)?|)"
    R"((inscribir|postular|apuntar)(me|se)?( ahora| (a|en) (esta|la) (oferta|vacante))?|(inscr[ií]be|post[uú]la|ap[uú]nta)te( ahora)?|)"
    R"((jetzt |online |hier |direkt |sofort |(auf )?diese stelle )*bewerben|(zur|zum) (online-?)?bewerbung(sformular)?|)"
    R"(bewirb dich( jetzt| online)*|bewerben sie sich( jetzt| online)*|(je )?postuler?( maintenant| en ligne| [àa] (cette|l.)\s?offre)?|je postule|)"
    R"(candidati( ora)?|(direct |nu )?solliciteren|solliciteer( nu| direct)?|aplikuj( teraz)?)\W*$)";
constexpr std::string_view otherSites = "linkedin|indeed|glassdoor|google|facebook|seek|xing|apple|github";
constexpr size_t mostOpeners = 3;
constexpr Duration look = 100ms;  // each is a look at the whole page

// Of a list of postings, in which each has a button of its own.
struct Entry {
  std::string Title, Text;
  static void fields(auto& self, auto&& field) {
    field("title", self.Title);
    field("text", self.Text);
  }
};
struct Candidate {
  std::string ID, Text, Href;
  apply::Entry Entry;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("text", self.Text);
    field("href", self.Href);
    field("entry", self.Entry);
  }
};

bool leadsToBoard(std::string_view link) {
  const auto address = Url::parse(link);
  return address && (sites::IsIndeedHost(address->hostName()) || sites::IsAggregatorHost(address->hostName()));
}

// Whether an entry is this job's: another one may have the same title in another place.
bool isOurs(const Entry& entry, const jobs::Job& job) {
  if (entry.Text.empty()) return true;
  const std::string city = answers::Normalize(answers::CityOf(job.Location));
  return answers::Normalize(entry.Title) == answers::Normalize(job.Title) &&
         (city.empty() || answers::HasPhrase(answers::Normalize(entry.Text), city));
}

// The likeliest control with such a text that leads on to this job's application and hasn't been tried.
std::optional<Candidate> nextOpener(const forms::Run& run, const Url& posting, std::set<std::string>& tried,
                                    std::string_view text = applyText, std::string_view avoid = AvoidText) {
  static const std::string script = browser::PageScript(scripts::findOpeners);
  for (auto& candidate : LookAt<std::vector<Candidate>>(run, script, text, avoid).value_or(std::vector<Candidate>()))
    if (!leadsToBoard(candidate.Href) && isOurs(candidate.Entry, run.Applicant.Job) &&
        !NamesAnotherPosting(posting, Url::parse(candidate.Href).value_or(Url())) &&
        tried.insert(candidate.Text + '\0' + candidate.Href).second)
      return candidate;
  return std::nullopt;
}

// A link that would open another tab opens in this one.
bool clickOpener(const forms::Run& run, std::string_view id) {
  static const std::string script = browser::PageScript(R"js(id => {
    const element = byId(id);
    if (element) element.removeAttribute('target');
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

// A form in a frame of another site can't be reached from the page around it: the tab goes there.
bool enterFrame(const forms::Run& run) {
  static const std::string script = browser::PageScript(scripts::formFrame);
  const auto source = LookAt<std::string>(run, script).value_or("");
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
  for (size_t i = 0; i < std::min(ours.size(), theirs.size()); ++i)
    if (ours[i] != theirs[i]) return i > 1 && isNumber(ours[i]) && isNumber(theirs[i]);
  return false;
}

std::optional<FoundForm> FindForm(const forms::Run& run) {
  static const std::string script = browser::PageScript(scripts::findForm);
  return LookAt<FoundForm>(run, script, SubmitText, NextText);
}

Finding FindGeneric(forms::Run& run, Duration limit) {
  const Time start = run.Clock->now(), until = start + limit;
  const Url posting = Url::parse(run.Tab.Address(run.Life.withTimeout(PageLimit)).value_or("")).value_or(Url());
  std::set<std::string> tried;
  bool asked = false, framed = false, clicked = false;
  std::string before;                  // the form that showed before the last click
  forms::Stillness small(run, 700ms);  // one that may be a first step
  Finding finding;
  const auto failed = [&](Error error) {
    finding.Err = std::move(error);
    return finding;
  };
  for (;;) {
    const auto form = FindForm(run);
    // What a click on this posting's own button has brought. A page may still be drawing the rest.
    if (clicked && form && !form->Begins.empty() && form->Root != before) {
      if (ClosedPosting(run)) return failed(adapters::ErrPostingClosed);
      if (small.Shows(fmt::format("{} {}", form->Fields, form->Root))) {
        finding.Root = form->Root;
        return finding;
      }
      if (auto waited = run.Sleep(look); !waited) return failed(waited.error());
      continue;
    }
    // A sign-in beside it is none for who needs no account.
    const bool walled = form && (!form->Wall.empty() || !form->Application);
    const auto held = heldBack(run);
    const auto posted = [&](const std::string& id, bool guest) {
      const auto now = heldBack(run);
      if (now.first <= held.first && !(guest && now.second > held.second)) return false;
      finding.Root = stepOf(run, finding.First = id);
      return true;
    };
    if (const auto guest = walled ? nextOpener(run, posting, tried, GuestText, otherSites) : std::nullopt;
        guest && clickOpener(run, guest->ID)) {
      if (posted(guest->ID, true)) return finding;
      if (auto allowed = OffLimits(run); !allowed) return failed(allowed.error());
      clicked = true;
      before = form->Root;
      continue;
    }
    if (form && form->Wall == "login") return failed(adapters::ErrLoginWall);
    if (form && form->Wall == "account") return failed(adapters::ErrAccountWall);
    // Before anything else: a closed posting shows other jobs, and their buttons.
    if (ClosedPosting(run)) return failed(adapters::ErrPostingClosed);
    if (form && form->Application) {
      finding.Root = form->Root;
      return finding;
    }
    if (Error wall = WallOf(run); !isBareNotFound(wall)) return failed(std::move(wall));

    bool opened = false;
    if (tried.size() < mostOpeners) {
      auto opener = nextOpener(run, posting, tried);
      // "Before you begin": between the button and the form stands a page of words that only leads on.
      if (!opener && clicked && (!form || form->Fields == 0)) opener = nextOpener(run, posting, tried, NextText);
      if (opener) opened = clickOpener(run, opener->ID);
      if (opened && posted(opener->ID, false)) return finding;
    }
    if (!opened && !std::exchange(framed, true)) opened = enterFrame(run);
    if (!opened && !asked && run.Offers.MapForm && run.Clock->now() - start > 3s) {
      asked = true;
      if (const auto id = mappedOpener(run, form ? form->Heading : ""); id && clickOpener(run, *id)) {
        opened = true;
        finding.By = FoundBy::Service;
      }
    }
    if (opened) {
      clicked = true;
      before = form ? form->Root : "";
      if (auto allowed = OffLimits(run); !allowed) return failed(allowed.error());
      continue;
    }
    // Nothing else offers to apply: the address led to the first step itself, or the button only scrolled to it.
    if (form && (form->Begins == "asks" || form->Begins == "agrees") && form->Applies &&
        run.Clock->now() - start > 3s) {
      finding.Root = form->Root;
      return finding;
    }
    if (run.Clock->now() >= until) return failed(adapters::ErrFormNotFound);
    if (auto waited = run.Sleep(look); !waited) return failed(waited.error());
  }
}

}  // namespace quillon::apply
