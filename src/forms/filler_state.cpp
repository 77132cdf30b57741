// What a filler remembers of its form.
#include "answers/dates.h"
#include "answers/entry_kinds.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "forms/dates_internal.h"
#include "forms/filler_internal.h"

namespace quillon::forms {

answers::FormAnswers answersFor(const Run& run) {
  return run.Permit ? answers::FormAnswers(run.Applicant, (*run.Permit)->Reviewed)
                    : answers::FormAnswers(run.Applicant);
}

FillerState::FillerState(const forms::Run& run)
    : Answers(answersFor(run)), Service{.Answerer = run.Permit ? nullptr : run.Offers.Answerer} {}

void Records::BeginStep(size_t fields) {
  start_ = fields;
  std::erase_if(places_, [&](const auto& one) { return one.second >= fields; });
  std::erase_if(kept_, [&](const auto& one) { return one.first >= fields; });
}

void Records::Assign(const Control& control, size_t place, Kept kept) {
  places_[control.ID] = place;
  for (const Option& option : control.Options)
    if (!option.ID.empty()) places_[option.ID] = place;
  Keep(place, std::move(kept));
}

void Records::Release(const Control& control) {
  places_.erase(control.ID);
  for (const Option& option : control.Options) places_.erase(option.ID);
}

std::optional<size_t> Records::PlaceOf(std::string_view element) const {
  const auto found = places_.find(element);
  return found == places_.end() ? std::nullopt : std::optional(found->second);
}

std::vector<std::string> Records::Elements() const {
  std::vector<std::string> all;
  for (const auto& [element, place] : places_) all.push_back(element);
  return all;
}

std::optional<size_t> Records::InStep(std::string_view element) const {
  const auto place = PlaceOf(element);
  return place && *place >= start_ ? place : std::nullopt;
}

const Kept& Records::At(size_t place) const {
  static const Kept none;
  const auto found = kept_.find(place);
  return found == kept_.end() ? none : found->second;
}

// Whether a field asks for the month of a date whose month isn't known.
static bool wantsMonth(const Control& control, std::string_view told) {
  const auto date = answers::ReadDate(told, Time());
  return date && date->Month == 0 &&
         (answers::IsDateInput(control.Type) || isCalendarType(control.Type) ||
          !answers::DateShapeIn(control.Placeholder, control.Label, control.Help).empty());
}

bool hasAnswerOfItsOwn(const answers::Resolver& known, const Control& control) {
  if (!control.About) return false;
  const auto asked = known.AskedOfHistory(control).value_or(answers::OfHistory());
  if (asked.IsDate && wantsMonth(control, asked.Told.Text)) return true;
  // The answer in the profile may not be among the options.
  const auto isOffered = [&] {
    return control.Options.empty() ||
           answers::PickOptions(known.Describe(control).Intent, asked.Told.Text, control).has_value();
  };
  return asked.OfEach || (control.About->Place > 0 && !(asked.Told && isOffered()));
}

// The name of an entry: its company, school or language.
static std::string nameOf(const profile::Profile& profile, const answers::Entry& entry) {
  const auto all = answers::EntriesOf(entry.Kind, profile);
  return entry.Place < all.size() ? all[entry.Place].Name : "";
}

// What a question among the fields of an entry asks. Answers about an earlier job or its place aren't about the present
// job or his home. The company's phone number isn't his, and the day on which he began there isn't a notice period.
static FieldResult inEntry(const answers::Resolver& known, const Control& control, FieldResult field) {
  using enum answers::EntryKind;
  const auto [kind, place] = *control.About;
  // His present pay is the same in the block of his present job as anywhere else.
  const bool now = kind == Job && place == 0 && field.Intent == answers::IntentCurrentSalary;
  bool ofEntry = !now && hasAnswerOfItsOwn(known, control);
  if (!now && (kind == Job || kind == Certificate)) {
    const auto asked = known.AskedOfHistory(control);
    const bool his = asked && asked->Kind == Job &&
                     (asked->Part.empty() ? !isAboutContact(field)
                                          : asked->Identifies && (field.Intent == answers::IntentCurrentCompany ||
                                                                  field.Intent == answers::IntentCurrentTitle));
    if (asked && (place > 0 || asked->IsPlace || !his)) {
      ofEntry = ofEntry || !field.Intent.empty();
      field.Intent.clear();
      field.Key = answers::OwnKey(field.Label);
    }
  }
  // An answer without a company belongs to the latest job.
  ofEntry = ofEntry || (place > 0 && (kind == Job || kind == School) && field.Intent.empty());
  if (kind == Language && answers::AskedOfLanguage(control) == answers::OfLanguage::Level) {
    field.Intent = answers::IntentLanguageLevel;
    const auto& spoken = known.Profile().Languages;
    if (place < spoken.size() && text::isBlank(spoken[place].Level))
      field.Label = fmt::format("{}: {}", spoken[place].Name, field.Label);
  }
  const std::string name = ofEntry ? nameOf(known.Profile(), *control.About) : "";
  if (name.empty()) return field;
  const std::string whole = fmt::format("{}: {}", name, field.Label);
  if (field.Statement == field.Label) field.Statement = whole;
  field.Label = whole;
  field.Key = answers::OwnKey(field.Label);
  return field;
}

FieldResult FillerState::describe(const Filler& filler, const Control& control) const {
  // Questions about other people never get the candidate's own data, whatever the field is called.
  if (Neighbours.Others.contains(answers::CleanLabel(control.Label))) {
    FieldResult field = Answers.Describe({.ID = control.ID,
                                          .Kind = control.Kind,
                                          .Type = control.Kind,
                                          .Label = control.Label,
                                          .Required = control.Required,
                                          .Options = control.Options});
    field.Intent.clear();
    field.Key = answers::OwnKey(field.Label);
    return field;
  }
  const auto mapped = filler.Map.Intents.find(control.ID);
  FieldResult field = Answers.Describe(control, mapped == filler.Map.Intents.end() ? "" : mapped->second);
  // Beside "Sobrenome", "Nome" asks for the first name; beside "Vorname", "Name" asks for the last name.
  const bool bare = !text::contains(answers::Normalize(answers::CleanLabel(field.Label)), " ");
  if (bare && field.Intent == answers::IntentFullName && Neighbours.FirstNameApart != Neighbours.LastNameApart)
    field.Intent = Neighbours.LastNameApart ? answers::IntentFirstName : answers::IntentLastName;
  if (Neighbours.PhoneParts.contains(control.ID)) field.Intent = answers::IntentPhone;
  if (control.ID == Neighbours.ResumePlace) field.Intent = answers::IntentResume;
  return control.About ? inEntry(Answers.Known(), control, std::move(field)) : field;
}

}  // namespace quillon::forms
