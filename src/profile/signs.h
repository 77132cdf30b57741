#pragma once
// Signs that tell words apart, for whoever compares texts without punctuation.
#include <string>
#include <string_view>

namespace quillon::profile {

// In a lower-case text, a word of one letter with "++" or "#" behind it becomes a
// word of its own ("c++" reads "cplusplus ", "c#" reads "csharp "), so that C, C++ and C# stay apart. Comparisons with
// a number become words too ("< 1 month" reads " less than 1 month"). The rest is unchanged.
std::string SpellOutSigns(std::string lowerCaseText);
// Whether a text holds the first byte of any such sign; most don't.
inline bool MayHoldSigns(std::string_view text) {
  for (const char c : text)
    if (c == '#' || c == '+' || c == '<' || c == '>' || c == '\xe2') return true;  // the last one begins "≤" and "≥"
  return false;
}

}  // namespace quillon::profile
