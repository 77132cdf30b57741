#pragma once
#include <string_view>

namespace quillon::answers {

struct Asked;

// Whether a choice is a driving licence that he has: "B", "Klasse C", "Driver licence" (subjects/skills.cpp).
enum class Licence { None, His, NotHis, Unknown };
Licence licenceCalled(const Asked& asked, std::string_view choice);

}  // namespace quillon::answers
