#pragma once
// What the choice of an option rests on.
#include <optional>
#include <string>
#include <string_view>

#include "answers/options.h"

namespace quillon::answers {

// How alike two normalised texts are, from 0 to 1.
double similarity(std::string_view a, std::string_view b);

struct Range {
  double low, high;  // both included
  bool operator==(const Range&) const = default;
};
// The numbers that a text allows: "3-5 years", "5+", "less than 2", or one number alone.
std::optional<Range> rangeOf(std::string_view text);

// The only option that reads like this, or -1.
int choosePolarity(Polarity polarity, const OptionTexts& options);

// Whether a candidate who travels so much can travel as much as the question says: "Yes" or "No". Nothing when one of
// them names no percentage.
std::optional<std::string> travelFits(std::string_view answer, std::string_view question);

}  // namespace quillon::answers
