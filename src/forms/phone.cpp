// Phone fields with a list of countries in front. The page's list tells which countries it contains, and what it puts
// before the number.
#include "answers/names_and_places.h"
#include "answers/scopes.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "base/written.h"
#include "forms/filler_internal.h"
#include "forms/phones_internal.h"
#include "judge/countries.h"
#include "profile/phones.h"

namespace quillon::forms {
namespace {

// One reading of the list of countries by the page's script. It is taken again after a pick, since
// `selected` in a new reading tells whether the page has accepted it.
struct Picker {
  bool picker = false;
  std::string selected;
  DialCodes dial;
  static void fields(auto& self, auto&& field) {
    field("picker", self.picker);
    field("selected", self.selected);
    field("dial", self.dial);
  }
};
struct Searched {
  bool handled = false;
  std::string value;
  static void fields(auto& self, auto&& field) {
    field("handled", self.handled);
    field("value", self.value);
  }
};

}  // namespace

// A code with "+" decides alone: "PT +351" gives "351". Only without one is the text looked up as
// a country's name or, if it has two letters, its abbreviation.
std::string dialCodeIn(std::string_view text, bool ofPhone) {
  static const Pattern code(R"(\+\s?(\d{1,4})\b)");
  if (const auto found = code.find(text)) {
    const std::string digits((*found)[1]);
    return profile::ReadPhone("+" + digits).Code.empty() ? std::string() : digits;  // "Bac +3" isn't a dialling code
  }
  if (!ofPhone) return {};
  const std::string name = answers::Normalize(text), country = judge::CountryNamed(name);
  return std::string(profile::DialCode(country.empty() && name.size() == 2 ? name : country));
}

int dialOption(std::string_view number, const std::string& home, const std::vector<Option>& options, bool ofPhone) {
  const profile::Phone phone = profile::ReadPhone(number);
  size_t coded = 0, length = 0;
  int best = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    std::string dial = dialCodeIn(options[i].Label, ofPhone);
    if (dial.empty()) dial = dialCodeIn(options[i].Value, ofPhone);
    if (dial.empty()) continue;
    ++coded;
    // The longest code that begins the number wins. Options that don't fit were still counted
    // above, as they show what kind of list this is.
    if (phone.Code.empty() || !phone.Digits.starts_with(dial) || dial.size() < length) continue;
    // several countries have the code +1
    if (dial.size() == length && judge::CountryOf(options[i].Label) != home) continue;
    length = dial.size();
    best = int(i);
  }
  // At least four fifths of the options need a code: 4 of 5 pass (20 >= 20), 3 of 4 don't (15 <
  // 16). A few stray codes don't make a list of dialling codes.
  return coded >= (ofPhone ? 1 : 3) && coded * 5 >= options.size() * 4 ? best : -1;
}

bool isDialList(const Control& control) {
  static const Pattern shown(
      R"(^\W*([A-Za-z]{2,3}\s*)?\(?\+\d{1,4}\)?(\s*[A-Za-z]{2,3})?\W*$|^[\p{L} .,'-]+\(\+\d{1,4}\)\W*$)");
  // A combobox is judged by its value alone: "PT +351" or "Portugal (+351)" will do, a whole phone
  // number won't.
  if (control.Kind == "combobox") return shown.matches(control.Value) && !dialCodeIn(control.Value, false).empty();
  if (control.Kind != "select" || control.Options.size() < 3) return false;
  const auto coded = std::ranges::count_if(control.Options, [](const Option& option) {
    return !dialCodeIn(option.Label, false).empty() || !dialCodeIn(option.Value, false).empty();
  });
  return size_t(coded) * 5 >= control.Options.size() * 4;
}

bool showsDialCode(std::string_view shown, std::string_view code) {
  // dialCodeIn returns an empty text for what it doesn't recognise, which would equal an empty
  // code. So that is ruled out first.
  return !code.empty() && (answers::HasPhrase(answers::Normalize(shown), code) || dialCodeIn(shown, true) == code);
}

PhoneParts splitPhone(std::string_view number, const DialCodes& dial, const std::vector<std::string>& preferred) {
  std::string whole(text::trim(number));
  if (whole.starts_with("00")) whole.replace(0, 2, "+");
  if (!whole.starts_with("+")) return {"", std::string(number)};
  const std::string digits = text::digitsOf(whole);
  // The place in `preferred`, or its size for a country that isn't in it. If two countries share
  // the code "1", the one named earlier there wins; if neither is named, the alphabetically first
  // stays.
  const auto rank = [&](const std::string& country) {
    return std::ranges::find(preferred, country) - preferred.begin();
  };
  const DialCodes::value_type* best = nullptr;
  for (const auto& entry : dial) {  // in alphabetical order, so that the result is always the same
    const auto& [country, code] = entry;
    if (code.empty() || country.empty() || !digits.starts_with(code)) continue;
    if (!best || code.size() > best->second.size() ||
        (code.size() == best->second.size() && rank(country) < rank(best->first)))
      best = &entry;
  }
  if (!best) return {"", std::string(number)};
  // The digits are counted in `whole`, where "00" has already become "+": "0049 151" has to lose
  // the 49, not the zeros.
  return {best->first, profile::WithoutDigits(whole, best->second.size())};
}

std::string pickPhoneCountry(const Filler& filler, const browser::Element& element, const std::string& number) {
  const Run& run = filler.Run;
  const std::string home = answers::HomeCountry(filler.Known().Profile());
  if (const auto searched = element.Call<Searched>(run.Life, scripts::searchPhoneCountry, number, home);
      searched && searched->handled)
    return searched->value;

  const auto picker = element.Call<Picker>(run.Life, scripts::phoneCountry);
  if (!picker || !picker->picker || picker->dial.empty()) return number;
  PhoneParts parts = splitPhone(number, picker->dial, {home, picker->selected});
  if (parts.country.empty()) {
    // A number with "+" whose code the list lacks must stay whole. One without "+" is taken as a
    // number of his home country, if the list has that.
    if (text::trim(number).starts_with("+") || !picker->dial.contains(home)) return number;
    parts = {home, number};
  }
  if (parts.country == picker->selected) return parts.national;
  if (!element.Call<bool>(run.Life, scripts::pickPhoneCountry, parts.country).value_or(false)) return number;
  // The page may need a moment to show the choice. If it doesn't within a second, the whole number
  // is returned, because its national part would be wrong beside another country.
  for (const Time end = run.Clock->now() + 1s;;) {
    const auto now = element.Call<Picker>(run.Life, scripts::phoneCountry);
    if (now && now->selected == parts.country) return parts.national;
    if (run.Clock->now() >= end || !run.AwaitChange()) return number;
  }
}

}  // namespace quillon::forms
