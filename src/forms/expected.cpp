// Tells the guard which answers the page is about to get.
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "forms/filler_internal.h"
#include "forms/places_internal.h"

namespace quillon::forms {

Control withPicks(Control control, const std::vector<int>& picks) {
  for (size_t i = 0; i < control.Options.size(); ++i)
    control.Options[i].Checked = std::ranges::find(picks, int(i)) != picks.end();
  return control;
}

// Whether the page may look up an address by this answer. Many do so as soon as they have the postal code; where one
// only covers a part of a street, they also use the house number.
static bool findsAddress(const FieldResult& field) {
  static const Pattern names(R"(\b(cep|zip|postal|post ?code|plz|postleitzahl|eircode|pin ?code|postnummer|postcodes?|)"
                             R"(house (number|no|nr)|(huis|haus|hus) ?n(umme)?r)\b)");
  return field.Intent == answers::IntentPersonalData && names.matches(answers::Normalize(field.Label));
}

void Filler::Expect(const Control& control, const FieldResult& field, std::string_view value, bool day) const {
  if (!Run.Guard || (day && value.empty())) return;  // "spring" could be any day, so there is nothing to compare
  guard::Answer answer{.ID = control.ID, .Label = field.Label, .Value = std::string(value)};
  if (const auto names = state_->Names.find(control.ID); names != state_->Names.end()) answer.Names = names->second;
  answer.Names.push_back(control.Name);
  answer.Several = control.Multiple && control.Options.size() > 1;
  for (const Option& option : control.Options) {
    const answers::Polarity says = answers::PolarityOf(answers::Normalize(option.Label));
    answer.Options.push_back({option.Label, option.Value, option.Checked});
    if (says == answers::Polarity::Yes || says == answers::Polarity::No)
      answer.Options.back().Yes = says == answers::Polarity::Yes;
  }
  if (control.Kind == "file")
    answer.Kind = guard::Answer::File;
  else if (day)
    answer.Kind = guard::Answer::Day;
  else if (field.Intent == answers::IntentPhone && control.Options.empty())
    answer.Kind = guard::Answer::Phone;
  else if (isPlace(field.Intent) && answers::PolarityOf(answers::Normalize(value)) == answers::Polarity::None)
    answer.Kind = guard::Answer::Place;
  else if (control.Kind != "text" && control.Kind != "textarea")
    answer.Kind = guard::Answer::Choice;
  if (findsAddress(field)) Run.Guard->LooksUp(value);
  Run.Guard->Expect(std::move(answer));
}

}  // namespace quillon::forms
