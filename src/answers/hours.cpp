#include <algorithm>

#include "answers/hours_internal.h"
#include "answers/phrases_internal.h"
#include "answers/words/demands_internal.h"

namespace quillon::answers {

uint32_t hoursNamed(std::string_view question) {
  static const PhraseLists times({phraseList(words::saturdays), phraseList(words::sundays), phraseList(words::holidays),
                                  phraseList(words::nights), phraseList(words::evenings), phraseList(words::earlyHours),
                                  phraseList(words::overtime), phraseList(words::shifts), phraseList(words::onCall),
                                  phraseList(words::splitShifts)});
  const std::string normal = Normalize(question);
  uint32_t hours = uint32_t(times.in(normal).to_ulong());
  // "Escala 12x36" is another one than "6x1".
  static constexpr std::string_view schedules[]{"6x1", "5x2",   "5x1",   "6x2",   "4x2",
                                                "4x4", "12x36", "12x24", "24x48", "24x72"};
  for (size_t i = 0; i < std::size(schedules); ++i)
    if (HasPhrase(normal, schedules[i])) hours |= 1u << (16 + i);
  return hours;
}

void HoursTold::tell(std::string_view question, bool yes, Tongue tongue) {
  const uint32_t hours = hoursNamed(question);
  const bool either = saysOr(Normalize(question), tongue);
  if (yes && (!either || (hours & (hours - 1)) == 0)) yes_ |= hours;
  if (yes) return;
  if (!either) return no_.push_back(hours);
  for (uint32_t one = 1; one; one <<= 1)  // neither of them
    if (hours & one) no_.push_back(one);
}

std::optional<bool> HoursTold::works(std::string_view question, Tongue tongue) const {
  const uint32_t hours = hoursNamed(question);
  if (!hours) return std::nullopt;
  const bool refuses = std::ranges::any_of(no_, [&](uint32_t all) { return (all & hours) == all; });
  if (refuses && !(saysOr(Normalize(question), tongue) && (hours & yes_))) return false;
  return !refuses && (hours & yes_) == hours ? std::optional(true) : std::nullopt;
}

bool HoursTold::refusesAll(std::string_view question) const {
  uint32_t refused = 0;
  for (const uint32_t all : no_)
    if ((all & (all - 1)) == 0) refused |= all;
  const uint32_t hours = hoursNamed(question);
  return hours && (hours & refused) == hours;
}

}  // namespace quillon::answers
