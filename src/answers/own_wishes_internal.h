#pragma once
// What he said of the work that he looks for, where a form asks.
#include <string>

namespace quillon::answers {

struct Asked;

// "This is a permanent nights role. Are you happy with that?" A no, where that is what he won't do.
std::string refusedByWishes(const Asked& asked);

// "Which shift do you prefer?", where he says of himself that he looks for one: the only option that says so.
std::string toldByWishes(const Asked& asked);

}  // namespace quillon::answers
