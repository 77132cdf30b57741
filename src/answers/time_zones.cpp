#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "answers/facts_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/residence_internal.h"
#include "answers/time_zones_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

struct Zone {
  std::string_view name;    // as one writes it
  std::string_view others;  // normalised, apart by commas
  double hours;             // after Greenwich, in winter
  bool summer;              // an hour more in summer
  std::string_view places;  // countries by their codes; states of Brazil and of the United States behind "br" and "us"
  std::string_view said = {};  // where people there call it otherwise
};
constexpr Zone zones[]{
    {"Pacific Time", "pacific, pst, pt, pdt", -8, true, "us-CA us-WA us-NV us-OR"},
    {"Mountain Time", "mountain, mst, mt, mdt", -7, true, "us-CO us-UT us-NM us-WY us-MT"},
    {"Mountain Time", "arizona", -7, false, "us-AZ"},
    {"Central Time", "central time, us central, cst, cdt", -6, true,
     "us-TX us-IL us-MN us-WI us-IA us-MO us-AR us-LA us-MS us-AL us-OK us-KS"},
    {"Eastern Time", "eastern time, us eastern, est, edt", -5, true,
     "us-NY us-NJ us-PA us-OH us-GA us-NC us-SC us-VA us-WV us-MD us-DE us-CT us-RI us-MA us-VT us-NH us-ME us-DC "
     "us-MI"},
    {"Acre Time", "acre, rio branco", -5, false, "br-AC"},
    {"Colombia Time", "bogota, lima, quito", -5, false, "co pe ec pa"},
    {"Amazon Time", "amazon, manaus, amt", -4, false, "br-AM br-MT br-MS br-RO br-RR"},
    {"Venezuela Time", "caracas", -4, false, "ve"},
    {"Bolivia Time", "la paz", -4, false, "bo"},
    {"Brasília Time", "brasilia, brt, horario de brasilia, sao paulo", -3, false,
     "br-SP br-RJ br-MG br-ES br-PR br-SC br-RS br-BA br-SE br-AL br-PE br-PB br-RN br-CE br-PI br-MA br-PA br-AP "
     "br-TO br-GO br-DF"},
    {"Argentina Time", "buenos aires, art", -3, false, "ar"},
    {"Uruguay Time", "montevideo", -3, false, "uy"},
    {"Western European Time", "western european, greenwich, wet, gmt, london, lisbon, lisboa, dublin, europa ocidental",
     0, true, "pt ie gb", "GMT"},
    {"Central European Time", "central european, cet, cest, berlin, paris, madrid, rome, amsterdam, europa central", 1,
     true, "es fr de it nl be lu ch at pl cz sk hu si hr rs se no dk mt"},
    {"West Africa Time", "west africa, wat, lagos", 1, false, "ng ao"},
    {"Eastern European Time", "eastern european, eet, eest, athens, helsinki, europa oriental", 2, true,
     "ro bg gr fi ee lv lt ua cy"},
    {"South Africa Time", "johannesburg, sast, maputo", 2, false, "za mz"},
    {"Turkey Time", "istanbul", 3, false, "tr"},
    {"East Africa Time", "nairobi, eat", 3, false, "ke"},
    {"India Time", "india, ist, kolkata, mumbai", 5.5, false, "in"},
    {"China Time", "china, beijing, shanghai", 8, false, "cn"},
    {"Singapore Time", "singapore, manila", 8, false, "sg ph"},
    {"Japan Time", "japan, tokyo, jst", 9, false, "jp"},
};

const Zone* zoneOf(const Home& home) {
  const bool parted = home.country == "us" || home.country == "br";
  const std::string place = parted ? fmt::format("{}-{}", home.country, home.state.Code) : home.country;
  for (const Zone& zone : zones)
    for (const std::string_view other : text::fields(zone.places))
      if (other == place) return &zone;
  return nullptr;
}

// "UTC-8 to UTC-5", "(GMT+01:00) Paris", "UTC+5 or later"
std::optional<Range> hoursIn(std::string_view option) {
  static const Pattern offset(R"((?i)\b(?:UTC|GMT|Z)\s*(?:([+−–-])\s*(\d{1,2})(?:[:.]?(\d\d))?)?)"),
      later(R"((?i)\b(?:or later|and later|or more|or above|ou mais|\+$))"),
      earlier(R"((?i)\b(?:or earlier|and earlier|or less|or below|ou menos))");
  std::vector<double> hours;
  for (const Match& match : offset.findAll(option)) {
    const double amount =
        match.has(2) ? text::number(match[2]).value_or(0) + (match.has(3) ? text::number(match[3]).value_or(0) / 60 : 0)
                     : 0;
    hours.push_back(match.has(1) && match[1] != "+" ? -amount : amount);
  }
  if (hours.empty() || hours.size() > 2) return std::nullopt;
  Range range{std::min(hours.front(), hours.back()), std::max(hours.front(), hours.back())};
  if (later.matches(option)) range.high = 14;
  if (earlier.matches(option)) range.low = -12;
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
  if (options.empty()) {
    return std::string(typesText(asked.control) && !zone->said.empty() ? zone->said : zone->name);
  }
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
  static const Phrases none{"none", "outside", "elsewhere", "nenhum", "nenhuma", "fora", "different"};
  std::vector<size_t> rest;
  bool all = zone && named.empty() && timed.empty();
  for (size_t i = 0; i < options.size() && all; ++i) {
    const std::string normal = Normalize(options[i]);
    if (isOther(normal) || none.in(normal))
      rest.push_back(i);
    else
      all = hoursIn(options[i]) || std::ranges::any_of(zones, [&](const Zone& one) {
              return isCalled(one, normal) && one.hours != zone->hours;
            });
  }
  if (all && rest.size() == 1) return options[rest[0]];
  const int there = chooseHome(home, options, {});  // "Europe or Africa"
  return there < 0 || !timed.empty() || !named.empty() ? "" : options[size_t(there)];
}

}  // namespace quillon::answers
