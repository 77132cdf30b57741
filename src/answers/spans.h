#pragma once
// Answers that name both ends of something: "15 March to 26 March 2027", "$54,000 – $60,000".
#include <optional>
#include <string>
#include <utility>

#include "answers/dates.h"

namespace quillon::answers {

// Both ends as they were written; nothing where a text names one thing, or more than two.
std::optional<std::pair<std::string, std::string>> SpanIn(std::string_view text);

// Two days, of which the first may leave out what the second one tells: "15 to 26 March 2027". `dayFirst`: see
// ReadDate.
std::optional<std::pair<Date, Date>> DaysIn(std::string_view text, const Time& now, bool dayFirst = false);

}  // namespace quillon::answers
