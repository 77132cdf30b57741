#pragma once
// How well he speaks a language: the levels as the program writes them, and those that forms offer.
#include <array>
#include <string_view>

#include "answers/options.h"

namespace quillon::answers {

inline constexpr std::array<std::string_view, 5> languageLevels{"Basic", "Intermediate", "Advanced", "Fluent",
                                                                "Native"};
// The answer of who doesn't speak it at all.
inline constexpr std::string_view noLanguageLevel = "None";

// "No knowledge", "Não falo": more than a no to "Are you fluent?"
bool saysNone(std::string_view text);
// The level of the common European scale that a text names: "B2" for "Vantage". Empty unless it is a single one.
std::string levelCodeIn(std::string_view text);
int chooseLanguageLevel(std::string_view said, const OptionTexts& offered, std::string_view question);

}  // namespace quillon::answers
