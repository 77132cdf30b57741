#pragma once
// The forms of one word: "relocate" and "relocating", "aceita" and "aceitaria".
#include <string>
#include <string_view>

#include "answers/tongues_internal.h"

namespace quillon::answers {

// What all forms of a normalised word have in common, those of the past aside: they say something else. Empty for words
// that are too short to tell.
std::string stemOf(std::string_view word, Tongue tongue);

}  // namespace quillon::answers
