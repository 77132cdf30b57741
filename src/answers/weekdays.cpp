#include <algorithm>

#include "answers/weekdays_internal.h"
#include "answers/words/tables_internal.h"
#include "judge/form_texts.h"

namespace quillon::answers {

const std::vector<Week>& weeks() {
  static const std::vector<Week> all = rowsOf(words::daysOfTheWeek);
  return all;
}

std::optional<size_t> dayIn(std::string_view normal, const Week& week, bool whole) {
  normal = text::withoutSuffix(normal, " feira");
  const auto is = [&](std::string_view day) { return text::withoutSuffix(normal, "s") == day || normal == day; };
  const auto begins = [&](std::string_view day) { return normal.size() > 1 && day.starts_with(normal); };
  auto found = std::ranges::find_if(week, is);
  if (found == week.end() && !whole && std::ranges::count_if(week, begins) == 1)
    found = std::ranges::find_if(week, begins);
  return found == week.end() ? std::nullopt : std::optional(size_t(found - week.begin()));
}

bool isWeekday(std::string_view normal) {
  return std::ranges::any_of(weeks(), [&](const Week& week) { return dayIn(normal, week, false).has_value(); });
}

int chooseWeekday(std::string_view said, const std::vector<std::string>& options) {
  const auto daysOf = [&](const Week& week) {
    std::vector<std::optional<size_t>> days;
    for (const std::string& option : options) days.push_back(dayIn(judge::Normalize(option), week, false));
    return days;
  };
  const auto known = [&](const Week& week) {
    return std::ranges::count_if(daysOf(week), [](const auto& day) { return day.has_value(); });
  };
  const Week& offered = std::ranges::max(weeks(), {}, known);
  if (known(offered) < 2 || 2 * size_t(known(offered)) <= options.size()) return -1;  // "Sun" may be a star
  const std::string normal = judge::Normalize(said);
  std::optional<size_t> day = dayIn(normal, offered, false);
  for (const Week& week : weeks())
    if (!day) day = dayIn(normal, week, true);
  if (!day) day = dayIn(normal, weeks()[0], false);
  const auto days = daysOf(offered);
  return day && std::ranges::count(days, day) == 1 ? int(std::ranges::find(days, day) - days.begin()) : -1;
}

}  // namespace quillon::answers
