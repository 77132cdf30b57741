#pragma once
// What somebody hasn't got, where a form has a box to say so: "I don't have a middle name", beside the field for it.
#include <vector>

#include "answers/resolver.h"

namespace quillon::answers {

// Tells the field and the box about each other, where he has nothing to write there.
void tellWhatHeLacks(const Resolver& known, std::vector<Control>& controls);

}  // namespace quillon::answers
