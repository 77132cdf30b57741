#include <algorithm>
#include <optional>

#include "answers/options_internal.h"
#include "answers/week_names_internal.h"
#include "answers/wording.h"

namespace quillon::answers {

int chooseWeekday(std::string_view said, const OptionTexts& options) {
  const auto days = [&](const Week& week) {
    return std::ranges::count_if(options,
                                 [&](const auto& one) { return dayIn(Normalize(one), week, false).has_value(); });
  };
  const Week& offered = std::ranges::max(weeks(), {}, days);
  if (days(offered) < 2 || 2 * size_t(days(offered)) <= options.size()) return -1;  // "Sun" may be a star
  const std::string normal = Normalize(said);
  std::optional<size_t> day = dayIn(normal, offered, false);
  for (const Week& week : weeks())
    if (!day) day = dayIn(normal, week, true);
  if (!day) day = dayIn(normal, weeks()[0], false);
  return day ? onlyIndex(options, [&](const auto& one, const auto&) { return dayIn(one, offered, false) == day; }) : -1;
}

}  // namespace quillon::answers
