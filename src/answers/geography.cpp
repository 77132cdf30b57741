// Where towns lie on the earth: how far from each other, and what time it is there.
#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>
#include <vector>

#include "answers/fact_names_internal.h"
#include "answers/known_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/residence_internal.h"
#include "answers/words/options_internal.h"
#include "answers/words/places_internal.h"
#include "answers/words/tables_internal.h"
#include "judge/brazil.h"
#include "judge/countries.h"
#include "judge/places.h"

namespace quillon::answers {

namespace {

struct City {
  std::string_view name;
  double north, east;  // in degrees
};
const std::vector<City>& cities() {
  static const std::vector<City> all = [] {
    std::vector<City> read;
    for (const Row& row : rowsOf(words::cities))
      read.push_back({row[0], text::number(row[1]).value(), text::number(row[2]).value()});
    return read;
  }();
  return all;
}

// "Vancouver, WA" isn't the one in Canada, nor "Portland, ME" the one in Oregon. "CO" is a country, too.
bool isElsewhere(const City& city, std::string_view text) {
  const std::string_view code = stateCodeIn(text);
  if (code.empty()) return false;
  const std::string country = judge::CountryOf(city.name);
  return text::lower(code) != country && (country != "br" || judge::BrazilStateName(code).empty()) &&
         judge::LivesIn(city.name, judge::UnitedStatesStateName(code)) != true;
}

const City* cityIn(std::string_view text) {
  const City* found = nullptr;
  for (const std::string_view place : judge::NamedPlaces(text)) {
    const auto city = std::ranges::find(cities(), place, &City::name);
    if (city == cities().end()) continue;
    if (found) return nullptr;
    found = &*city;
  }
  return found && !isElsewhere(*found, text) ? found : nullptr;
}

}  // namespace

std::optional<double> distanceBetween(std::string_view from, std::string_view to) {
  const City* const a = cityIn(from);
  const City* const b = a ? cityIn(to) : nullptr;
  if (!b) return std::nullopt;
  const auto radians = [](double degrees) { return degrees * std::numbers::pi / 180; };
  const double across =
      std::cos(radians(a->north)) * std::cos(radians(b->north)) * std::pow(std::sin(radians(b->east - a->east) / 2), 2);
  const double up = std::pow(std::sin(radians(b->north - a->north) / 2), 2);
  return 2 * 6371 * std::asin(std::sqrt(up + across));
}

namespace {

struct Zone {
  std::string_view name, said;  // as one writes it, and as people there do
  double hours;                 // after Greenwich, in winter
  bool summer;                  // an hour more in summer
  std::string_view places;  // countries by their codes; states of Brazil and of the United States behind "br" and "us"
  std::string_view others;  // what else it is called, normalised, apart by commas
};
const std::vector<Zone>& zones() {
  static const std::vector<Zone> all = [] {
    std::vector<Zone> read;
    for (const Row& row : rowsOf(words::timeZones))
      read.push_back({row[0], row[1], text::number(row[2]).value(), row[3] == "summer", row[4], row[5]});
    return read;
  }();
  return all;
}

const Zone* zoneOf(const Home& home) {
  const bool parted = home.country == "us" || home.country == "br";
  const std::string place = parted ? fmt::format("{}-{}", home.country, home.state.Code) : home.country;
  for (const Zone& zone : zones())
    for (const std::string_view other : text::fields(zone.places))
      if (other == place) return &zone;
  return nullptr;
}

// "UTC-8 to UTC-5", "(GMT+01:00) Paris", "UTC+5 or later"
std::optional<Range> hoursIn(std::string_view option) {
  static const Pattern offset(R"((?i)\b(?:UTC|GMT|Z)\s*(?:([+−–-])\s*(\d{1,2})(?:[:.]?(\d\d))?)?)");
  std::vector<double> hours;
  for (const Match& match : offset.findAll(option)) {
    const double amount =
        match.has(2) ? text::number(match[2]).value_or(0) + (match.has(3) ? text::number(match[3]).value_or(0) / 60 : 0)
                     : 0;
    hours.push_back(match.has(1) && match[1] != "+" ? -amount : amount);
  }
  if (hours.empty() || hours.size() > 2) return std::nullopt;
  Range range{std::min(hours.front(), hours.back()), std::max(hours.front(), hours.back())};
  if (matches<words::orLaterZones>(option)) range.high = 14;
  if (matches<words::orEarlierZones>(option)) range.low = -12;
  return range;
}

// "Eastern" alone is the American one, "Central European Time" another than "Central Time".
bool isCalled(const Zone& zone, std::string_view normal) {
  return fmt::format("{} time", normal) == Normalize(zone.name) ||
         std::ranges::any_of(text::split(zone.others, ", "),
                             [&](std::string_view name) { return HasPhrase(normal, name); });
}

// "Are you between UTC-3 and UTC+2?" Nothing for other questions.
std::optional<bool> isNear(const Zone& zone, std::string_view question) {
  const auto range = hoursIn(question);
  if (!range || range->low == range->high) return std::nullopt;
  return range->low <= zone.hours && zone.hours <= range->high;
}

}  // namespace

std::string timeZone(const Asked& asked) {
  const Home home(asked.profile().Basics.Location, asked.candidate().homeCountry);
  const OptionTexts options = Labels(asked.control.Options);
  const Zone* const zone = zoneOf(home);
  if (!zone && options.empty()) return "";
  if (zone && (options.empty() || isYesOrNo(options)))
    if (const auto near = isNear(*zone, asked.question)) return yesOrNo(asked, FactTimeZone, *near);
  if (options.empty()) return std::string(typesText(asked.control) ? zone->said : zone->name);
  std::vector<size_t> named, timed;
  static const Pattern letters(R"(\s*\(\p{Lu}{2,4}\)\s*$)");  // "Central (CT)"
  for (size_t i = 0; i < options.size() && zone; ++i) {
    const std::string normal = Normalize(letters.replaceAll(options[i], ""));
    if (isCalled(*zone, normal)) named.push_back(i);
    const auto hours = hoursIn(options[i]);
    if (hours && hours->low <= zone->hours &&
        hours->high >= zone->hours + (zone->summer && hours->low < hours->high ? 1 : 0))
      timed.push_back(i);
  }
  std::erase_if(named, [&](size_t i) {  // "Central Time (Mexico)" has the hours, not the name
    const auto hours = hoursIn(options[i]);
    return hours && std::ranges::find(timed, i) == timed.end();
  });
  if (named.size() == 1) return options[named[0]];
  if (named.empty() && timed.size() == 1) return options[timed[0]];
  // "Eastern; Central; Pacific; None of these"
  std::vector<size_t> rest;
  bool all = zone && named.empty() && timed.empty();
  for (size_t i = 0; i < options.size() && all; ++i) {
    const std::string normal = Normalize(options[i]);
    if (isOther(normal) || mentions<words::noneOfTheAreas>(normal))
      rest.push_back(i);
    else
      all = hoursIn(options[i]) || std::ranges::any_of(zones(), [&](const Zone& one) {
              return isCalled(one, normal) && one.hours != zone->hours;
            });
  }
  if (all && rest.size() == 1) return options[rest[0]];
  const int there = chooseHome(home, options, {});  // "Europe or Africa"
  return there < 0 || !timed.empty() || !named.empty() ? "" : options[size_t(there)];
}

}  // namespace quillon::answers
