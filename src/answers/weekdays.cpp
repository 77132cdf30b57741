#include <algorithm>
#include <array>
#include <optional>

#include "answers/options_internal.h"
#include "answers/wording.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

using Week = std::array<std::string_view, 7>;

constexpr Week weeks[]{{"monday", "tuesday", "wednesday", "thursday", "friday", "saturday", "sunday"},
                       {"segunda", "terca", "quarta", "quinta", "sexta", "sabado", "domingo"},
                       {"lunes", "martes", "miercoles", "jueves", "viernes", "sabado", "domingo"},
                       {"montag", "dienstag", "mittwoch", "donnerstag", "freitag", "samstag", "sonntag"},
                       {"lundi", "mardi", "mercredi", "jeudi", "vendredi", "samedi", "dimanche"},
                       {"maandag", "dinsdag", "woensdag", "donderdag", "vrijdag", "zaterdag", "zondag"},
                       {"lunedi", "martedi", "mercoledi", "giovedi", "venerdi", "sabato", "domenica"},
                       {"poniedzialek", "wtorek", "sroda", "czwartek", "piatek", "sobota", "niedziela"},
                       {"mandag", "tirsdag", "onsdag", "torsdag", "fredag", "lordag", "sondag"},
                       {"mandag", "tisdag", "onsdag", "torsdag", "fredag", "lordag", "sondag"}};

// "Tuesday", "Tuesdays", "terça-feira", or its first letters where no other day begins with them.
std::optional<size_t> dayIn(std::string_view normal, const Week& week, bool whole) {
  if (normal.ends_with(" feira")) normal.remove_suffix(6);
  const auto is = [&](std::string_view day) {
    return normal == day || (normal.ends_with('s') && normal.substr(0, normal.size() - 1) == day);
  };
  const auto begins = [&](std::string_view day) { return normal.size() > 1 && day.starts_with(normal); };
  const auto found = std::ranges::find_if(week, is);
  if (found != week.end()) return size_t(found - week.begin());
  if (whole || std::ranges::count_if(week, begins) != 1) return std::nullopt;
  return size_t(std::ranges::find_if(week, begins) - week.begin());
}

}  // namespace

bool isWeekday(std::string_view normal) {
  return std::ranges::any_of(weeks, [&](const Week& week) { return dayIn(normal, week, false).has_value(); });
}

int chooseWeekday(std::string_view said, const OptionTexts& options) {
  const auto days = [&](const Week& week) {
    return std::ranges::count_if(options,
                                 [&](const auto& one) { return dayIn(Normalize(one), week, false).has_value(); });
  };
  const Week& offered = std::ranges::max(weeks, {}, days);
  if (days(offered) < 2 || 2 * size_t(days(offered)) <= options.size()) return -1;  // "Sun" may be a star
  const std::string normal = Normalize(said);
  std::optional<size_t> day = dayIn(normal, offered, false);
  for (const Week& week : weeks)
    if (!day) day = dayIn(normal, week, true);
  if (!day) day = dayIn(normal, weeks[0], false);
  return day ? onlyIndex(options, [&](const auto& one, const auto&) { return dayIn(one, offered, false) == day; }) : -1;
}

}  // namespace quillon::answers
