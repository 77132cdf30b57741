#pragma once
// Pairing two lists, each entry once at most. Results have one index into the first list for each entry of the second,
// or -1 for none.
#include <string>
#include <string_view>
#include <vector>

#include "profile/profile.h"

namespace quillon::profile {

double roleScore(const Experience& a, const Experience& b);      // 0 when they aren't the same role
double titleSimilarity(std::string_view x, std::string_view y);  // from 0 to 1
std::vector<int> matchEducation(const std::vector<Education>& first, const std::vector<Education>& second);
std::vector<int> matchTexts(const std::vector<std::string>& first, const std::vector<std::string>& second);

}  // namespace quillon::profile
