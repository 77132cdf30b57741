#pragma once
// Which language a text names, and how well somebody speaks it, in English, Portuguese or Spanish.
#include <set>
#include <string_view>
#include <vector>

#include "profile/profile.h"

namespace quillon::profile {

// The levels of a language that a text names, from 1 (basic) to 5 (native).
std::set<int> LanguageRanks(std::string_view text);

// The language that a text names first, by its canonical name ("english", "portuguese"); empty when it names none.
std::string_view LanguageOf(std::string_view text);

// Every written form of every language that LanguageOf knows, folded, in the order of its table.
const std::vector<std::string_view>& LanguageNames();

}  // namespace quillon::profile
