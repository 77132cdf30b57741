#include "answers/times.h"

#include "answers/phrases_internal.h"

namespace quillon::answers {

std::optional<int> ReadTime(std::string_view written) {
  static const Pattern time(
      R"((?i)^(?:at |um |às |as |a las |à |kl\.? )?(\d{1,2})(?:([:.h])(\d\d)?(?::\d\d)?)? ?(a\.? ?m\.?|p\.? ?m\.?)?(?: ?(uhr|hrs?|h|o'?clock|horas|heures))?$)");
  const std::string text = text::squash(written);
  if (text::equalFold(text, "noon")) return 12 * 60;
  const auto found = time.find(text);
  if (!found || !(found->has(2) || found->has(4) || found->has(5))) return std::nullopt;
  int64_t hour = text::integer((*found)[1]).value_or(24);
  const int64_t minute = found->has(3) ? text::integer((*found)[3]).value_or(60) : 0;
  if (found->has(4)) {
    if (hour < 1 || hour > 12) return std::nullopt;
    hour = hour % 12 + (text::lower((*found)[4])[0] == 'p' ? 12 : 0);
  }
  if (hour > 23 || minute > 59) return std::nullopt;
  return int(hour * 60 + minute);
}

std::vector<std::string> TimeWritings(int time) {
  const int hour = time / 60, minute = time % 60, half = (hour + 11) % 12 + 1;
  const std::string_view sign = hour < 12 ? "AM" : "PM";
  return {fmt::format("{:02}:{:02}", hour, minute), fmt::format("{}:{:02} {}", half, minute, sign),
          fmt::format("{:02}:{:02} {}", half, minute, sign)};
}

}  // namespace quillon::answers
