#pragma once
// How an answer is written into a form: in its language, and in the shape that the question wants.
#include <string_view>

#include "answers/known_internal.h"

namespace quillon::answers {

// Empty when the answer can't be put like that.
Value typedAnswer(const Asked& asked, std::string_view intent, Value value);

// "Did you go to university?" wants a yes or a no, and no name. Nothing else may be typed as one: "Website of the
// company you work for".
bool opensWithVerb(std::string_view question);
bool typesYesOrNo(std::string_view question);

}  // namespace quillon::answers
