#include "apply/find_form.h"

#include <set>

#include "apply/page_internal.h"
#include "forms/filler.h"
#include "sites/hosts.h"

namespace quillon::apply {

namespace {

constexpr std::string_view applyText =
    R"(^\W*(apply|apply now|apply here|apply online|apply for (this|the) (job|position|role|vacancy)|)"
    R"(apply to (this|the) (job|position|role)|start (your |my )?application|i'?m interested|candidatar(-se| me)?|)"
    R"(candidate-se|candidatar-me|quero me candidatar|quero me inscrever|me candidatar|inscreva-se|inscrever(-se)?|)"
    R"(aplicar( agora)?|postular(me|se)?( ahora| a esta oferta)?|inscr[ií]bete)\W*$)";
constexpr size_t mostOpeners = 3;

struct Candidate {
  std::string ID, Text, Href;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("text", self.Text);
    field("href", self.Href);
  }
};

bool leadsToBoard(std::string_view link) {
  const auto address = Url::parse(link);
  return address && (sites::IsIndeedHost(address->hostName()) || sites::IsAggregatorHost(address->hostName()));
}

// The likeliest control that offers to apply and hasn't been tried.
std::optional<Candidate> nextOpener(const forms::Run& run, std::set<std::string>& tried) {
  static const std::string script = browser::PageScript(scripts::findOpeners);
  for (auto& candidate :
       LookAt<std::vector<Candidate>>(run, script, applyText, AvoidText).value_or(std::vector<Candidate>()))
    if (!leadsToBoard(candidate.Href) && tried.insert(candidate.Text + '\0' + candidate.Href).second) return candidate;
  return std::nullopt;
}

// A link that would open another tab opens in this one.
bool clickOpener(const forms::Run& run, std::string_view id) {
  static const std::string script = browser::PageScript(R"js(id => {
    const element = byId(id);
    if (element) element.removeAttribute('target');
    return element;
  })js");
  if (!forms::CheckDestination(run)) return false;
  const auto element = run.Tab.CallElement(run.Life.withTimeout(PageLimit), script, id);
  if (!element || !*element || !forms::Click(run.Life, **element)) return false;
  if (run.Sleep(400ms)) WaitLoad(run);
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

std::optional<FoundForm> FindForm(const forms::Run& run) {
  static const std::string script = browser::PageScript(scripts::findForm);
  return LookAt<FoundForm>(run, script, SubmitText);
}

Finding FindGeneric(forms::Run& run, Duration limit) {
  const Time start = run.Clock->now(), until = start + limit;
  std::set<std::string> tried;
  bool asked = false;
  Finding finding;
  const auto failed = [&](Error error) {
    finding.Err = std::move(error);
    return finding;
  };
  for (;;) {
    const auto form = FindForm(run);
    if (form && form->Wall == "login") return failed(adapters::ErrLoginWall);
    if (form && form->Wall == "account") return failed(adapters::ErrAccountWall);
    if (form && form->Application) {
      finding.Root = form->Root;
      return finding;
    }
    if (Error wall = WallOf(run); !isPlain(wall)) return failed(std::move(wall));

    bool opened = false;
    if (tried.size() < mostOpeners)
      if (const auto opener = nextOpener(run, tried)) opened = clickOpener(run, opener->ID);
    if (!opened && !asked && run.Offers.MapForm && run.Clock->now() - start > 3s) {
      asked = true;
      if (const auto id = mappedOpener(run, form ? form->Heading : ""); id && clickOpener(run, *id)) {
        opened = true;
        finding.How = "AI mapping";
      }
    }
    if (opened) {
      if (auto allowed = OffLimits(run); !allowed) return failed(allowed.error());
      continue;
    }
    if (run.Clock->now() >= until) return failed(adapters::ErrFormNotFound);
    if (auto waited = run.Sleep(300ms); !waited) return failed(waited.error());
  }
}

}  // namespace quillon::apply
