/*
 * Rewrites signs as words so that they survive once punctuation is dropped. The loop walks the
 * text rune by rune and tries both rewrites before it copies a rune; they share the unread rest,
 * the output and the length of the current word.
 */
#include "profile/signs.h"

#include "base/text.h"

namespace quillon::profile {

std::string SpellOutSigns(std::string lowerCase) {
  std::string_view text = lowerCase;
  // Longer signs stand first: "<" would match the start of "<= 5", find "=" where a digit must be
  // and give up.
  static constexpr std::pair<std::string_view, std::string_view> comparisons[]{{"<=", "at most"},  {">=", "at least"},
                                                                               {"≤", "at most"},   {"≥", "at least"},
                                                                               {"<", "less than"}, {">", "more than"}};
  if (!MayHoldSigns(text)) return lowerCase;
  std::string out;
  size_t length = 0;  // of the word that ends here
  bool letter = false;
  const auto replace = [&](std::string_view sign, std::string_view spelled) {
    // In "c++" the length is 1 at "++", so it fits; "abc#" has 3 and "1#" ends in a digit, so both
    // stay.
    if (length != 1 || !letter || !text.starts_with(sign)) return false;
    out += spelled;
    text.remove_prefix(sign.size());
    length = 0;
    return true;
  };
  const auto compare = [&] {
    for (const auto& [sign, words] : comparisons) {
      // Arrows such as "-> 5" and "=> 5" aren't comparisons.
      if (!text.starts_with(sign) || out.ends_with('-') || out.ends_with('=')) continue;
      const std::string_view rest = text::trimLeft(text.substr(sign.size()));
      if (rest.empty() || rest[0] < '0' || rest[0] > '9') return false;
      out += fmt::format(" {} ", words);
      text = rest;
      length = 0;
      return true;
    }
    return false;
  };
  while (!text.empty()) {
    if (MayHoldSigns(text.substr(0, 1)) && (replace("++", "plusplus ") || replace("#", "sharp ") || compare()))
      continue;
    const text::Decoded next = text::decode(text);
    letter = text::isLetter(next.rune);
    length = letter || text::isDigit(next.rune) ? length + 1 : 0;
    out += text.substr(0, size_t(next.size));
    text.remove_prefix(size_t(next.size));
  }
  return out;
}

}  // namespace quillon::profile
