#pragma once
// The days of the week, by their names in the languages of most forms (words/tables.txt) or the first letters of these.
#include <string>
#include <string_view>
#include <vector>

namespace quillon::answers {

bool isWeekday(std::string_view normal);

// Among options that are days, in whichever language, the one that this means: "Tuesday" for "Tue". Or -1.
int chooseWeekday(std::string_view said, const std::vector<std::string>& options);

}  // namespace quillon::answers
