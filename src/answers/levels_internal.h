#pragma once
// Levels of languages as the program writes them.
#include <array>
#include <string_view>

namespace quillon::answers {

inline constexpr std::array<std::string_view, 5> languageLevels{"Basic", "Intermediate", "Advanced", "Fluent",
                                                                "Native"};

}  // namespace quillon::answers
