#include <set>
#include <span>

#include "answers/entry_kinds.h"
#include "answers/intents.h"
#include "answers/wording.h"
#include "base/text.h"
#include "forms/whom_internal.h"

namespace quillon::forms {
namespace {

// The heading of a form may be the title of the job, such as "Supervisor". Then it doesn't mean that the form asks
// about a supervisor. And nobody asks a referee how he has heard about the job.
void leaveTitle(const jobs::Job& job, Found& control) {
  const auto isTitle = [title = answers::Normalize(job.Title)](std::string_view text) {
    const std::string normal = answers::Normalize(text);
    const bool part = text::contains(normal, " ") && answers::HasPhrase(title, normal);  // a section may be "Education"
    return !title.empty() && (part || answers::HasPhrase(normal, title));
  };
  if (isTitle(control.Heading)) control.Heading.clear();
  const auto [over, label, found] = text::cut(control.Label, ": ");
  const bool his = answers::Classify(control.Kind, {label}) == answers::IntentReferralSource;
  if (!found || !control.Others || !(his || isTitle(over))) return;
  control.Label = std::string(label);
  control.Others = false;
}

// "Name", "Relationship" and "Phone" side by side are about somebody else, even without a heading that says so.
void tellBesideRelation(std::vector<Found>& found) {
  constexpr size_t near = 4;
  const auto asks = [&](size_t at, std::initializer_list<std::string_view> intents) {
    const bool text = at < found.size() && found[at].Kind == "text" && !found[at].Others;
    return text && std::ranges::find(intents, answers::Classify("text", {found[at].Label})) != intents.end();
  };
  for (size_t i = 1; i < found.size(); ++i) {
    if (found[i].Others || !answers::AsksForRelation(found[i].Label)) continue;
    size_t first = i, end = i + 1;
    while (first > 1 && asks(first - 1, {answers::IntentCurrentCompany, answers::IntentCurrentTitle})) --first;
    if (asks(first - 1, {answers::IntentFullName}))
      --first;
    else if (first > 1 && asks(first - 1, {answers::IntentLastName}) && asks(first - 2, {answers::IntentFirstName}))
      first -= 2;
    else
      continue;
    while (end - i < near && asks(end, {answers::IntentPhone, answers::IntentEmail})) ++end;
    const std::string relation = answers::CleanLabel(found[i].Label);
    for (size_t at = first; at < end; ++at) {
      found[at].Others = true;
      if (at != i) found[at].Label = fmt::format("{}: {}", relation, found[at].Label);
    }
  }
}

// If the form asks for a name with a phone number or an address a second time, it is about somebody else.
void tellSecondPerson(std::vector<Found>& found) {
  constexpr size_t longest = 3, most = 8;
  const auto over = [](const Found& control) { return text::isBlank(control.Over) ? control.Heading : control.Over; };
  std::set<std::string_view> his;
  std::set<std::string> before;  // the headings above them
  for (size_t from = 0, to = 0; from < found.size(); from = to) {
    const std::string whose = over(found[from]);
    std::set<std::string_view> asked;
    for (; to < found.size() && over(found[to]) == whose; ++to)
      if (found[to].Kind == "text" && !found[to].Others &&
          text::fields(answers::CleanLabel(found[to].Label)).size() <= longest)
        asked.insert(answers::Classify("text", {found[to].Label}));
    const auto again = [&](std::string_view intent) { return asked.contains(intent) && his.contains(intent); };
    const bool named = (asked.contains(answers::IntentFullName) || asked.contains(answers::IntentFirstName)) &&
                       (his.contains(answers::IntentFullName) || his.contains(answers::IntentFirstName));
    const bool other = named && (again(answers::IntentPhone) || again(answers::IntentEmail)) && to - from <= most &&
                       !text::isBlank(whose) && !before.contains(whose);
    if (!other) {
      his.merge(asked);
      before.insert(whose);
      continue;
    }
    for (Found& control : std::span(found).subspan(from, to - from))
      if (control.Kind == "text" && !control.Others) {
        control.Others = true;
        control.Label = fmt::format("{}: {}", answers::CleanLabel(whose), control.Label);
      }
  }
}

}  // namespace

void tellOthers(const jobs::Job& job, std::vector<Found>& controls) {
  tellBesideRelation(controls);
  tellSecondPerson(controls);
  for (Found& control : controls) leaveTitle(job, control);
}

}  // namespace quillon::forms
