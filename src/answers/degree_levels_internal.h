#pragma once
// How high degrees count, in what a question says and among the options of a list.
#include <set>
#include <string_view>

#include "answers/options.h"

namespace quillon::answers {

// The degrees that a text names, as `profile::EducationRanks` counts them.
std::set<int> ranksNamed(std::string_view text);
// The degrees that an option stands for: "Less than a bachelor's degree" for those below it.
std::set<int> degreesIn(std::string_view text);
// "Your highest degree"
bool asksForHighest(std::string_view normal);

// "Curso Profissional (12.º ano, nível 4)" is a "Curso profissional", and what stands in parentheses explains it. Or
// -1.
int calledByHead(std::string_view own, const OptionTexts& options);
// The option for the levels that he has, or -1.
int chooseEducation(std::string_view value, const OptionTexts& options, std::string_view said);

}  // namespace quillon::answers
