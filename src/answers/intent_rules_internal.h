#pragma once
// By which words a question tells what it asks for.
#include <cstdint>
#include <string_view>
#include <vector>

#include "answers/phrases_internal.h"

namespace quillon::answers {

// Kinds of controls, as a set.
using Kinds = uint16_t;
namespace kind {
inline constexpr Kinds text = 1, textarea = 2, select = 4, combobox = 8, radio = 16, buttons = 32, checkbox = 64,
                       file = 128, other = 256;
inline constexpr Kinds choices = checkbox | radio | select | combobox | buttons;
inline constexpr Kinds typed = text | textarea | select | combobox | radio | buttons;
inline constexpr Kinds anyButFile = 511 & ~file;
}  // namespace kind

// A text has the intent when it holds a phrase of `any`, one of `also` unless that is empty, and none of `unless`.
struct IntentRule {
  std::string_view intent;
  Kinds kinds;
  PhraseList any, also, unless;
};
// The first rule that fits wins: narrow ones stand before broad ones.
const std::vector<IntentRule>& intentRules();

extern const char* const consentWords;        // the candidate agrees to something
extern const char* const attestationPhrases;  // he declares that what he says is true

}  // namespace quillon::answers
