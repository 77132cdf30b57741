// Decides what isn't typed into pages of unknown sites in a dry run.
#include "adapters/authority.h"
#include "answers/for_service.h"
#include "answers/intents.h"
#include "base/text.h"
#include "base/written.h"
#include "forms/filler_internal.h"
#include "forms/places_internal.h"
#include "i18n/i18n.h"
#include "jobs/companies.h"
#include "sites/hosts.h"

namespace quillon::forms {
namespace {

// Whether the page belongs to the posting's company. A posting can name any company, so its page's address must confirm
// it.
bool isOwnPage(const Run& run) {
  const auto domain = sites::RegistrableDomain(PageHost(run));
  return domain && jobs::OwnsDomain(run.Applicant.Job.Company, *domain);
}

// Whether an answer contains something that only one company was told, or a number that identifies him. It may also
// occur in answers to other questions. Such answers aren't even sent to the service.
bool tellsWithheld(const Filler& filler, std::string_view value) {
  constexpr size_t number = 7, sentence = 24;
  const std::string digits = text::digitsOf(value);
  if (digits.size() < number && value.size() < sentence) return false;
  const profile::Profile& profile = filler.Known().Profile();
  const auto shared =
      answers::ForService(profile, isOwnPage(filler.Run) ? filler.Run.Applicant.Job : jobs::Job()).Answers;
  return std::ranges::any_of(profile.Answers, [&](const profile::Answer& answer) {
    const std::string own = text::digitsOf(answer.Text);
    const bool told = (own.size() >= number && digits.contains(own)) ||
                      (answer.Text.size() >= sentence && text::contains(value, answer.Text));
    return told && std::ranges::none_of(shared, [&](const auto& other) { return other.Key == answer.Key; });
  });
}

}  // namespace

void leaveHidden(const Run& run, FillerState& state, std::vector<Found>& controls) {
  static const std::string script = browser::PageScript(scripts::inSight);
  const auto isTested = [](const Control& control) {
    return control.Kind == "text" || control.Kind == "textarea" || control.Kind == "select";
  };
  std::vector<std::string> unknown;
  for (const Control& control : controls)
    if (isTested(control) && !state.InSight.contains(control.ID)) unknown.push_back(control.ID);
  if (unknown.empty()) return;
  const auto inSight = run.Tab.Call<std::vector<std::string>>(run.Life, script, unknown);
  if (!inSight) return;
  state.InSight.insert(inSight->begin(), inSight->end());
  // If all fields are covered, something has come up that will go away.
  if (std::ranges::none_of(controls, [&](const auto& control) { return state.InSight.contains(control.ID); })) return;
  std::erase_if(controls,
                [&](const Control& control) { return isTested(control) && !state.InSight.contains(control.ID); });
}

bool isStrangers(const Run& run) {
  const auto* site = adapters::FirstPartyAuthority(run.Adapter.AdapterID);
  if (!site) return false;
  const std::string host = PageHost(run);
  return std::ranges::none_of(site->Hosts, [&](const std::string& own) { return sites::IsHostOf(host, own); });
}

bool triedToSend(const Run& run, size_t since) {
  const std::string host = PageHost(run);
  const auto isOwn = [&](const std::string& send) {
    const auto address = Url::parse(text::cut(send, " ").after);
    return address && guard::KeepsFilesOf(address->hostName(), host);
  };
  const auto blocked = run.Guard ? run.Guard->Blocked() : std::vector<std::string>();
  return std::any_of(blocked.begin() + ptrdiff_t(std::min(since, blocked.size())), blocked.end(), isOwn);
}

bool optionsCome(const Filler& filler) {
  const auto isPlanned = [](const FieldResult& other) {
    return other.ErrKind == adapters::FieldKind("typed_when_sent");
  };
  return !filler.Run.Permit && (std::ranges::any_of(filler.Fields, isPlanned) || triedToSend(filler.Run, 0));
}

bool keepsToItself(const Filler& filler, const FieldResult& field, std::string_view value) {
  if (filler.Run.Permit || !filler.Spec.ByLooks || text::isBlank(value)) return false;
  return answers::IsDelicate(field.Intent, field.Label) || tellsWithheld(filler, value) ||
         (isPlace(field.Intent) && tellsPostcode(filler.Known(), value));
}

FieldResult planned(FieldResult field, std::string_view value, std::string_view source) {
  field = Filler::Filled(std::move(field), value, source);
  field.Fail(adapters::FieldError(adapters::FieldKind("typed_when_sent"),
                                  i18n::T("typed when you send", "preenchido quando você enviar")));
  return field;
}

}  // namespace quillon::forms
