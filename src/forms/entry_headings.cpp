// Recognises questions about jobs and schools that stand below no clear heading.
#include <span>

#include "answers/entry_kinds.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "forms/history_internal.h"

namespace quillon::forms {

using answers::EntryKind;

namespace {

// How a question would be understood if it stood below a heading for jobs, or for schools.
answers::OfHistory askedBelow(const Filler& filler, Control control, EntryKind kind) {
  control.Heading = answers::HeadingOf(kind);
  return filler.Known().AskedOfHistory(control).value_or(answers::OfHistory());
}

// Questions for the name of an employer or a school that are repeated. Each repetition belongs to another entry.
std::set<std::string> askedAgain(const Filler& filler, const std::vector<Control>& controls, EntryKind kind) {
  std::set<std::string> once, again;
  for (const Control& control : controls)
    if (askedBelow(filler, control, kind).Identifies)
      if (const std::string label = answers::Normalize(control.Label); !once.insert(label).second) again.insert(label);
  return again;
}

// Gives a heading to the questions between the first and the last that belong to an entry. They must ask for its name
// and its end, or for several entries, so that they can't mean anything else.
void nameEntries(const Filler& filler, std::span<Control> controls, EntryKind kind,
                 const std::set<std::string>& again) {
  std::set<std::string_view> names;
  bool ends = false, several = false;
  size_t first = controls.size(), last = 0;
  for (size_t i = 0; i < controls.size(); ++i) {
    const answers::OfHistory asked = askedBelow(filler, controls[i], kind);
    // An end can't come before its beginning. A year that comes first belongs to a school.
    if (asked.Part.empty() || (asked.Ends && first == controls.size())) continue;
    if (asked.Identifies) names.insert(asked.Part);
    several = several || again.contains(answers::Normalize(controls[i].Label));
    ends = ends || asked.Ends;
    first = std::min(first, i);
    last = i;
  }
  if ((ends && names.size() == (kind == EntryKind::Job ? 2 : 1)) || (several && first < last))
    for (Control& control : controls.subspan(first, last - first + 1)) {
      if (control.Over.empty()) control.Over = control.Heading;  // "High School"
      control.Heading = answers::HeadingOf(kind);
    }
}

// "Centre" and "Year" behind his highest degree, and "Since when?" behind his employer, belong to that entry, unless
// they have a meaning of their own.
void nameParts(const Filler& filler, std::vector<Control>& controls) {
  const answers::Resolver& known = filler.Known();
  std::optional<EntryKind> kind;
  for (Control& control : controls) {
    if (answers::HistoryNamed(control.Heading)) {
      kind.reset();
      continue;
    }
    const FieldResult field = known.Describe(control);
    const bool school = field.Intent == answers::IntentEducationLevel,
               job = field.Intent == answers::IntentCurrentCompany || field.Intent == answers::IntentCurrentTitle;
    if (!kind && !school && !job) continue;
    const answers::Value value = known.Want(field.Intent, field.Label, control);
    const bool answered = value && (control.Options.empty() || answers::PickOptions(field.Intent, value.Text, control));
    if (answered && (school || job)) kind = school ? EntryKind::School : EntryKind::Job;
    // Of several degrees, the first one counts as the highest.
    else if (kind && !answered && field.Intent != answers::IntentNoticePeriod &&
             (kind == EntryKind::Job || control.Degree.value_or(0) == 0) && askedBelow(filler, control, *kind).Told)
      control.Heading = answers::HeadingOf(*kind);
  }
}

}  // namespace

void nameEntries(const Filler& filler, std::vector<Control>& controls) {
  const auto isNamed = [](const Control& control) { return answers::HistoryNamed(control.Heading).has_value(); };
  for (const EntryKind kind : answers::ofHistory) {
    const std::set<std::string> again = askedAgain(filler, controls, kind);
    for (auto from = controls.begin(); from != controls.end();) {
      const auto to = std::find_if(from, controls.end(), [&](const auto& one) { return one.Heading != from->Heading; });
      if (!isNamed(*from)) nameEntries(filler, {from, to}, kind, again);
      from = to;
    }
  }
  nameParts(filler, controls);
}

}  // namespace quillon::forms
