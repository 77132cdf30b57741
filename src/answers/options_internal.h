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

// The time that a normalised text counts in: 1 days, 2 weeks, 4 months, 8 years; 0 for none.
uint32_t unitOf(std::string_view normal);

// The option that is written like the answer, letter case aside, or -1.
int chooseLabel(std::string_view value, const OptionTexts& options);
// The one that says the same on every form, of normalised texts: "careers page" for "company website". Or -1.
int chooseSynonym(std::string_view normal, const std::vector<std::string>& labels);

// The only option that reads like this, or -1.
int choosePolarity(Polarity polarity, const OptionTexts& options);

// How many days an answer such as "2 weeks" or "immediately" means.
std::optional<int> noticeDays(std::string_view answer);

// The answer of who doesn't speak a language at all.
inline constexpr std::string_view noLanguageLevel = "None";

// Whether a candidate who travels so much can travel as much as the question says: "Yes" or "No". Nothing when one of
// them names no percentage.
std::optional<std::string> travelFits(std::string_view answer, std::string_view question);

}  // namespace quillon::answers
