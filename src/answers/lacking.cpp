#include <algorithm>

#include "answers/fact_names_internal.h"
#include "answers/known_internal.h"
#include "answers/lacking_internal.h"
#include "answers/manner_internal.h"
#include "answers/numbers_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/permission_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/statements.h"
#include "answers/wording_internal.h"
#include "answers/words/citizenship_internal.h"
#include "answers/words/labels_internal.h"
#include "judge/countries.h"

namespace quillon::answers {
namespace {

// What a box says that he hasn't got: "cpf" of "Não tenho CPF (moro fora do Brasil)", "" of "I don't have one".
std::optional<std::string> deniedBy(const Control& box) {
  if (!box.LoneCheckbox() || StatementIn(box).Whole) return std::nullopt;
  static const Pattern denial(words::hasNone);
  const std::string said = Normalize(inEnglish(text::cut(box.Options[0].Label, "(").before));
  const auto found = denial.find(said);
  return found ? std::optional(said.substr(found->end)) : std::nullopt;
}

// Numbers that one country gives its people, by what they are called.
std::string_view giverOf(std::string_view label) {
  static const Meanings givers(words::numbersOfCountries);
  const std::string normal = Normalize(label);
  for (const auto& [name, country] : givers.all())
    if (HasPhrase(normal, name)) return country;
  return {};
}

// By whom it is known that he hasn't got what a field asks for; empty where he has it, or may have it.
std::string_view lacks(const Resolver& known, const Control& field) {
  Control having = field;  // a no is never typed
  having.Kind = "radio";
  having.Options = {{.Label = "Yes"}, {.Label = "No"}};
  const store::FieldResult asked = known.Describe(field);
  if (const Value value = known.Want(asked.Intent, asked.Label, having)) {
    const std::string normal = Normalize(value.Text);
    const bool none = PolarityOf(normal) == Polarity::No || negates(value.Text, tongueOf(value.Text, ""));
    return none && !hasDigit(value.Text) ? fromBank : std::string_view();
  }
  const std::string_view subject = soleSubject(field.Label, known.Job().Company, tongueOf(field.Label, "")).intent;
  if (subject == FactNamePart)  // two words are a given name and a surname
    return text::fields(known.Profile().Basics.Name).size() == 2 ? fromProfile : std::string_view();
  // He has no number of another country, unless he has worked there or is its citizen. That is only assumed.
  const std::string_view giver = giverOf(field.Label);
  const std::string home = HomeCountry(known.Profile());
  if (giver.empty() || home.empty() || home == giver) return {};
  const Citizenship own = citizenshipOf(known.Profile().Preferences.WorkAuthorization);
  const bool worked = std::ranges::any_of(known.Profile().Experience, [&](const profile::Experience& role) {
    return judge::CountryOf(role.Location) == giver;
  });
  return worked || std::ranges::find(own.countries, giver) != own.countries.end() ? std::string_view() : fromDefaults;
}

// "I don't have a CPF" speaks of the field called "CPF", "I don't have one" of any.
bool speaksOf(std::string_view denied, const Control& field) {
  const std::string label = Normalize(inEnglish(CleanLabel(field.Label)));
  const auto words = text::fields(denied);
  return words.empty() ||
         std::ranges::any_of(words, [&](std::string_view word) { return word.size() > 2 && HasPhrase(label, word); });
}

// "If yes, which one? [A visa; A work permit; Not applicable]": by whom it is known that all that this hangs on gets a
// no.
std::string unasked(const Resolver& known, const std::vector<Control>& controls, const Control& control) {
  std::string source;
  if (notApplicable(control).empty()) return source;
  for (const std::string& id : control.MoreOfYes) {
    const auto before = std::ranges::find(controls, id, &Control::ID);
    if (before == controls.end()) return {};
    const Value value = known.Ask(*before);
    if (PolarityOf(Normalize(value.Text)) != Polarity::No) return {};
    source = value.Source;
  }
  return source;
}

}  // namespace

void tellWhatHeLacks(const Resolver& known, std::vector<Control>& controls) {
  for (Control& control : controls) control.Lacked = unasked(known, controls, control);
  constexpr size_t near = 2;
  for (size_t i = 1; i < controls.size(); ++i) {
    const auto denied = deniedBy(controls[i]);
    for (size_t back = 1; denied && back <= std::min(near, i); ++back) {
      Control& field = controls[i - back];
      if (field.Kind != "text" || !speaksOf(*denied, field)) continue;
      field.Lacked = controls[i].Lacked = lacks(known, field);
      if (!field.Lacked.empty()) field.Required = false;
      break;
    }
  }
}

}  // namespace quillon::answers
