#pragma once
// The days of the week, by their names in the languages of most forms (words/tables.txt) or the first letters of these.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "answers/phrases_internal.h"

namespace quillon::answers {

// The names of the days from Monday on, in the languages of most forms.
using Week = Row;
const std::vector<Week>& weeks();
// "Tuesday", "Tuesdays", "terça-feira"; unless it must be the `whole` name, also its first letters where no other day
// begins with them.
std::optional<size_t> dayIn(std::string_view normal, const Week& week, bool whole);

bool isWeekday(std::string_view normal);

// Among options that are days, in whichever language, the one that this means: "Tuesday" for "Tue". Or -1.
int chooseWeekday(std::string_view said, const std::vector<std::string>& options);

}  // namespace quillon::answers
