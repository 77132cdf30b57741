#pragma once
#include <string>

#include "answers/known_internal.h"

namespace quillon::answers {

// The time zone of where he lives, as the control wants it. Empty where his country has several and nothing tells
// which.
std::string timeZone(const Asked& asked);

}  // namespace quillon::answers
