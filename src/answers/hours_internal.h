#pragma once
// When a job may want him beside ordinary working hours.
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "answers/tongues_internal.h"

namespace quillon::answers {

// A bit for each of Saturdays, Sundays, holidays, nights, evenings and the like that a question names.
uint32_t hoursNamed(std::string_view question);

// What he said he would do, and what he wouldn't: a yes to weekends and holidays is one to each of them, a no to both
// may be one to either.
class HoursTold {
 public:
  void tell(std::string_view question, bool yes, Tongue tongue);
  std::optional<bool> works(std::string_view question, Tongue tongue) const;
  // Whether he refuses every one of them.
  bool refusesAll(std::string_view question) const;

 private:
  uint32_t yes_ = 0;
  std::vector<uint32_t> no_;  // he won't do all of these
};

}  // namespace quillon::answers
