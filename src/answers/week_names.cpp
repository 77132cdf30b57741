/*
 * Finds a day's place in the week from its name, its plural or its first letters. dayIn searches
 * one language's row of the table, and isWeekday tries it on each row in turn.
 */
#include <algorithm>

#include "answers/week_names_internal.h"

namespace quillon::answers {

std::span<const Week> weeks() {
  // Each row starts with Monday, so an index means the same day in every language. Names stand
  // without accents or capitals, as they are compared with normalized text.
  static constexpr Week all[]{{"monday", "tuesday", "wednesday", "thursday", "friday", "saturday", "sunday"},
                              {"segunda", "terca", "quarta", "quinta", "sexta", "sabado", "domingo"},
                              {"lunes", "martes", "miercoles", "jueves", "viernes", "sabado", "domingo"},
                              {"montag", "dienstag", "mittwoch", "donnerstag", "freitag", "samstag", "sonntag"},
                              {"lundi", "mardi", "mercredi", "jeudi", "vendredi", "samedi", "dimanche"},
                              {"maandag", "dinsdag", "woensdag", "donderdag", "vrijdag", "zaterdag", "zondag"},
                              {"lunedi", "martedi", "mercoledi", "giovedi", "venerdi", "sabato", "domenica"},
                              {"poniedzialek", "wtorek", "sroda", "czwartek", "piatek", "sobota", "niedziela"},
                              {"mandag", "tirsdag", "onsdag", "torsdag", "fredag", "lordag", "sondag"},
                              {"mandag", "tisdag", "onsdag", "torsdag", "fredag", "lordag", "sondag"}};
  return all;
}

std::optional<size_t> dayIn(std::string_view normal, const Week& week, bool whole) {
  // "terca feira" is looked up as "terca"; the suffix has six characters with its space.
  if (normal.ends_with(" feira")) normal.remove_suffix(6);
  const auto is = [&](std::string_view day) {
    return normal == day || (normal.ends_with('s') && normal.substr(0, normal.size() - 1) == day);
  };
  const auto begins = [&](std::string_view day) { return normal.size() > 1 && day.starts_with(normal); };
  const auto found = std::ranges::find_if(week, is);
  if (found != week.end()) return size_t(found - week.begin());
  // First letters must fit one day only: "seg" is "segunda", but "se" could also be "sexta" and
  // gives nothing.
  if (whole || std::ranges::count_if(week, begins) != 1) return std::nullopt;
  return size_t(std::ranges::find_if(week, begins) - week.begin());
}

bool isWeekday(std::string_view normal) {
  // First letters are enough here: "mar" counts, by "martes".
  return std::ranges::any_of(weeks(), [&](const Week& week) { return dayIn(normal, week, false).has_value(); });
}

}  // namespace quillon::answers
