// What pages that nobody has described don't get.
#include "adapters/outcomes.h"
#include "answers/intents.h"
#include "answers/wording.h"
#include "base/text.h"
#include "forms/filler_internal.h"
#include "i18n/i18n.h"

namespace quillon::forms {
namespace {

// Documents and the street where he lives are personal data; his town and country are not.
bool isDelicate(std::string_view intent) {
  static constexpr std::string_view delicate[] = {
      answers::IntentCPF,           answers::IntentDateOfBirth, answers::IntentPersonalData,
      answers::IntentCurrentSalary, answers::IntentGender,      answers::IntentRace,
      answers::IntentDisability,    answers::IntentVeteran,     answers::IntentPronouns};
  return std::ranges::find(delicate, intent) != std::end(delicate);
}

std::string digitsOf(std::string_view text) {
  std::string digits;
  for (const char letter : text)
    if (letter >= '0' && letter <= '9') digits += letter;
  return digits;
}

// A number that identifies him may also stand in an answer to some other question.
bool tellsNumber(const profile::Profile& profile, std::string_view value) {
  constexpr size_t telling = 7;
  const std::string digits = digitsOf(value);
  return digits.size() >= telling && std::ranges::any_of(profile.Answers, [&](const profile::Answer& answer) {
           const std::string label = answers::CleanLabel(answer.Question);
           const std::string number = digitsOf(answer.Text);
           const bool delicate = answer.Key == answers::IntentCPF || answer.Key == answers::IntentDateOfBirth ||
                                 isDelicate(answers::Classify("text", {label}));
           return delicate && number.size() >= telling && digits.contains(number);
         });
}

}  // namespace

void leaveHidden(const Run& run, FillerState& state, std::vector<Control>& controls) {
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
  // What lies over all of them has come up for a while.
  if (std::ranges::none_of(controls, [&](const auto& control) { return state.InSight.contains(control.ID); })) return;
  std::erase_if(controls,
                [&](const Control& control) { return isTested(control) && !state.InSight.contains(control.ID); });
}

bool keepsToItself(const Filler& filler, const FieldResult& field, std::string_view value) {
  if (!filler.Spec.ByLooks || filler.Run.Permit || text::isBlank(value)) return false;
  return isDelicate(field.Intent) || tellsNumber(filler.Known().Profile(), value);
}

FieldResult planned(FieldResult field, std::string_view value, std::string_view source) {
  field = Filler::Filled(std::move(field), value, source);
  field.Err = i18n::T(adapters::TypedWhenSent[0], adapters::TypedWhenSent[1]);
  return field;
}

}  // namespace quillon::forms
