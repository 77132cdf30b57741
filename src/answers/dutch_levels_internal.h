#pragma once
// "Mbo niveau 3", "hbo", "wo": how the Dutch say how far somebody went.
#include <string>

namespace quillon::answers {

struct Asked;

// "Heb je minimaal mbo niveau 4?", "Hbo werk- en denkniveau?": a yes or a no. Empty for other questions.
std::string dutchLevelHeld(const Asked& asked);

}  // namespace quillon::answers
