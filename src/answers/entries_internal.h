#pragma once
// What the entries of a profile tell, in whatever trade: certificates, skills, positions, courses.
#include <string>
#include <string_view>

namespace quillon::answers {

struct Asked;

// "Do you hold a current 6G pipe certification?", "Forklift experience: None; Some; Licensed operator": a yes, or the
// only option that an entry bears out with all that the question names. Empty where none does.
std::string toldByEntries(const Asked& asked);

// Those of a list's choices that his certificates, courses or his driving licence bear out.
std::string papersAmong(const Asked& asked);

}  // namespace quillon::answers
