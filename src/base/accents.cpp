/*
 * Copies runs of ASCII whole and looks up only the other characters, one at a time, in the table
 * of folds.
 */
#include "base/accents.h"

#include <algorithm>

#include "base/text.h"

namespace quillon::text {

std::string withoutAccents(std::string_view lowerCase, Accents folded) {
  std::string out;
  out.reserve(lowerCase.size());
  while (!lowerCase.empty()) {
    if (const auto ascii =
            size_t(std::ranges::find_if(lowerCase, [](unsigned char c) { return c >= 0x80; }) - lowerCase.begin())) {
      out += lowerCase.substr(0, ascii);
      lowerCase.remove_prefix(ascii);
      continue;
    }
    const Decoded decoded = decode(lowerCase);
    const std::string_view plain = withoutAccent(decoded.rune, folded);
    // Empty means not folded here, so the bytes stay: under ofQuestionKeys 'ã' becomes "a" but 'ß'
    // is kept.
    out += plain.empty() ? lowerCase.substr(0, size_t(decoded.size)) : plain;
    lowerCase.remove_prefix(size_t(decoded.size));
  }
  return out;
}

}  // namespace quillon::text
