#pragma once
// Options that stand for steps of a scale: levels of a language, degrees.
#include <initializer_list>
#include <set>
#include <string>
#include <string_view>

#include "answers/options.h"

namespace quillon::answers {

// What a text says before it denies the rest: "High school, no degree", "Fluent, non-native".
std::string claimed(std::string_view text);

// Whether a text names a level that isn't reached, or the least one: "Below B2", "Master's or higher".
enum class Bound { None, Less, More };
Bound boundOf(std::string_view text);

// All ranks of a scale that such a text stands for.
std::set<int> withBounds(std::string_view text, const std::set<int>& ranks, std::initializer_list<int> scale);

// The option that says this rank and the fewest others, or the highest one when all are below it. Between two others
// nobody knows, nor when an option isn't understood: it may be the right one.
int chooseRank(int wanted, std::set<int> (*ranksOf)(std::string_view), const OptionTexts& options);

}  // namespace quillon::answers
