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

// "Care qualification: Care Certificate; Level 3 Diploma in Adult Care", "Japanese: JLPT N1; JLPT N2": the only option
// that is called exactly like the last course that he finished, or like a certificate where one is asked for.
std::string calledAlike(const Asked& asked);

// "This is a permanent nights role. Are you happy with that?" A no, where that is what he won't do.
std::string refusedByWishes(const Asked& asked);

// "Which shift do you prefer?", where he says of himself that he looks for one: the only option that says so.
std::string toldByWishes(const Asked& asked);

}  // namespace quillon::answers
