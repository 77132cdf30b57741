#pragma once
// Answers that count something, as they are typed where the unit is said already.
#include <string>
#include <string_view>

namespace quillon::answers {

// So many days in the unit of time that words name: "2" in weeks for 14. Empty where they name none, or several, or it
// isn't a whole number of them.
std::string DaysIn(std::string_view unit, int days);

// "2 weeks" is "2" where "weeks" stands beside the field, and "14" where "days" does; "30 km" is "30" before "km". What
// can't be put like that stays whole.
std::string WithoutUnitBeside(std::string text, std::string_view affix);

}  // namespace quillon::answers
