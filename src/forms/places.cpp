/*
 * Finds which of a form's towns or addresses is his, with postal codes to settle doubts.
 * choosePlace first strips the codes and matches the names alone, then partOfTown uses the code to
 * tell parts of one town apart. That code comes from the place, else from the profile, else from
 * what he has answered in a form. Results are positions in the caller's list, or -1 if the choice
 * stays open.
 */
#include "answers/intents.h"
#include "answers/names_and_places.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/places_internal.h"
#include "forms/run.h"

namespace quillon::forms {

bool isPlace(std::string_view intent) { return intent == answers::IntentLocation || intent == answers::IntentCity; }

namespace {

const Pattern& postal() {
  // The separators before the code belong to the match, so that withoutCode removes them too:
  // "GEELONG, VIC 3220" becomes "GEELONG, VIC".
  static const Pattern pattern(R"((?:^|[ ,]+)(\d{4,5}(-\d{3,4})?)\b)");
  return pattern;
}
std::string codeIn(std::string_view text) {
  const auto found = postal().find(text);
  return found ? std::string((*found)[1]) : std::string();
}
std::string withoutCode(std::string_view text) {
  const std::string rest = postal().replaceAll(text, "");
  return std::string(text::trimLeftOf(rest, " ,"));
}
// The postal code that he has entered in a form as that of his home.
std::string toldCode(const answers::Resolver& known) {
  // Asks the resolver as if a form had this field, so that his answers are looked up in the usual
  // way.
  const Control asks{.Kind = "text", .Type = "text", .Label = "Postal code"};
  const FieldResult field = known.Describe(asks);
  return codeIn(known.Want(field.Intent, field.Label, asks).Text);
}

// A town may be listed once for each of its parts, which may have names of their own: "Geelong West, VIC 3218". Returns
// the one with his postal code. `named` is the option that was found by the town's name.
int partOfTown(std::string_view town, std::string_view code, size_t named, const std::vector<std::string>& places) {
  const std::string name = answers::Normalize(answers::CityOf(withoutCode(town)));
  std::vector<int> his;
  bool alike = false, others = false;
  for (size_t i = 0; i < places.size(); ++i) {
    const std::string place = withoutCode(places[i]);
    if (places[i] == places[named] || !answers::HasPhrase(answers::Normalize(place), name)) continue;
    others = true, alike |= place == withoutCode(places[named]);
    if (codeIn(places[i]) == code) his.push_back(int(i));
  }
  // Without a code, "Denver, CO 80202" beside "Denver, CO 80211" can't be decided, but "Denver, NC
  // 28037" beside it is no obstacle.
  if (code.empty()) return alike ? -1 : int(named);
  if (!others || codeIn(places[named]) == code) return int(named);
  // The option found by name has another code here. A single other one with his code replaces it;
  // none or several leave the place unchosen.
  return his.size() == 1 ? his.front() : -1;
}

}  // namespace

bool hasPostcode(std::string_view place) { return !codeIn(place).empty(); }

bool tellsPostcode(const answers::Resolver& known, std::string_view place) {
  const std::string code = codeIn(place);
  return !code.empty() && code != codeIn(known.Profile().Basics.Location) && code == toldCode(known);
}

int choosePlace(const answers::Resolver& known, std::string_view place, const std::vector<std::string>& options) {
  const std::string home = known.Profile().Basics.Location;
  std::vector<std::string> towns;
  std::ranges::transform(options, std::back_inserter(towns), withoutCode);
  const int pick = answers::ChoosePlace(withoutCode(place), withoutCode(home), towns);
  // An option without a code has nothing to compare, so the match by name is final.
  if (pick < 0 || !hasPostcode(options[size_t(pick)])) return pick;
  std::string code = codeIn(hasPostcode(place) ? place : std::string_view(home));
  if (code.empty()) code = toldCode(known);
  return partOfTown(place, code, size_t(pick), options);
}

int homeAmong(const answers::Resolver& known, std::string_view street, const std::vector<std::string>& addresses) {
  const std::string town = answers::Normalize(answers::CityOf(known.Profile().Basics.Location));
  int found = -1;
  for (size_t i = 0; i < addresses.size(); ++i) {
    const std::string address = answers::Normalize(addresses[i]);
    if (town.empty() || !answers::HasPhrase(address, town) || !answers::HasPhrase(address, answers::Normalize(street)))
      continue;
    // A second address that fits makes the choice doubtful.
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

}  // namespace quillon::forms
