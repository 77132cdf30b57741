#pragma once
// How an answer is written into a form: in its language, and in the shape that the question wants.
#include <string_view>

#include "answers/known_internal.h"

namespace quillon::answers {

bool typesText(const Control& control);
// Empty when the answer can't be put like that.
Value typedAnswer(const Known& known, std::string_view intent, std::string_view question, Value value,
                  const Control& control);

}  // namespace quillon::answers
