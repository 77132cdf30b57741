#pragma once
// What the parts of the resolver share.
#include <string_view>

#include "answers/form.h"
#include "answers/sentences_internal.h"
#include "answers/value.h"

namespace quillon::answers {

// The answer to the opposite question. Who would travel "up to 25%" has no problem with travelling.
Value turned(Value value);

// "Salary", and beside it "What your employer pays you": what he said to the label alone answers something else.
bool turnedByHelp(std::string_view label, const Control& control, const Said& said, std::string_view company,
                  std::string_view country);

}  // namespace quillon::answers
