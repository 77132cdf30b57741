#pragma once
// Levels of languages as the program writes them.
#include <array>
#include <string>
#include <string_view>

namespace quillon::answers {

inline constexpr std::array<std::string_view, 5> languageLevels{"Basic", "Intermediate", "Advanced", "Fluent",
                                                                "Native"};
// The highest of them that a text names, or empty.
std::string_view languageLevelOf(std::string_view text);
// "English" for "english".
std::string languageTitle(std::string_view language);

}  // namespace quillon::answers
