#pragma once
// Text is UTF-8. Nothing here depends on the locale, and broken bytes never fail an operation: they read as
// U+FFFD. Sizes count bytes unless the name says characters (code points).
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::text {

// Code points.
struct Decoded {
  char32_t rune;  // U+FFFD for a broken byte
  int size;       // bytes read: 1 for a broken byte
  bool valid;
};
Decoded decode(std::string_view text);  // the first code point; text must not be empty
Decoded decodeLast(std::string_view text);
void append(std::string& out, char32_t rune);  // surrogates and numbers out of range become U+FFFD
std::u32string runes(std::string_view text);
std::string fromRunes(std::u32string_view runes);
size_t characters(std::string_view text);                              // code points, a broken byte counts as one
std::string_view firstCharacters(std::string_view text, size_t most);  // never cuts one in half
std::string_view firstBytes(std::string_view text, size_t most);       // at most so many bytes, whole code points
bool valid(std::string_view text);
std::string repaired(std::string_view text);  // every broken byte becomes U+FFFD

bool isSpace(char32_t rune);  // Unicode white space, as trimming and splitting use it
bool isLetter(char32_t rune);
bool isDigit(char32_t rune);  // decimal digits of any script
bool isNumber(char32_t rune);
bool isLower(char32_t rune);
bool isMark(char32_t rune);
bool isCurrency(char32_t rune);
bool isPrintable(char32_t rune);

// Letter case changes one code point at a time: stored keys depend on it.
char32_t lower(char32_t rune);
char32_t upper(char32_t rune);
std::string lower(std::string_view text);
std::string upper(std::string_view text);
bool equalFold(std::string_view a, std::string_view b);  // equal without regard to letter case
std::string decomposed(std::string_view text);           // Unicode NFKD

std::string_view trim(std::string_view text);  // Unicode white space at both ends
std::string_view trimLeft(std::string_view text);
std::string_view trimRight(std::string_view text);
std::string_view trimOf(std::string_view text, std::string_view characters);  // ASCII characters, both ends
std::string_view trimLeftOf(std::string_view text, std::string_view characters);
std::string_view trimRightOf(std::string_view text, std::string_view characters);
bool isBlank(std::string_view text);                                             // nothing, or only white space
std::string_view withoutPrefix(std::string_view text, std::string_view prefix);  // unchanged when it isn't there
std::string_view withoutSuffix(std::string_view text, std::string_view suffix);
std::vector<std::string_view> fields(std::string_view text);  // split at runs of white space, no empty pieces
std::vector<std::string_view> split(std::string_view text, std::string_view separator);  // empty pieces stay
std::vector<std::string_view> splitWhere(std::string_view text,
                                         const std::function<bool(char32_t)>& separates);  // no empty pieces
std::string squash(std::string_view text);  // fields joined by single blanks

struct Cut {
  std::string_view before, after;
  bool found;
};
Cut cut(std::string_view text, std::string_view separator);      // around the first separator; not found: all before
Cut cutLast(std::string_view text, std::string_view separator);  // around the last one; not found: all before

template <class Texts>
std::string join(const Texts& texts, std::string_view separator) {
  std::string out;
  bool first = true;
  for (const auto& text : texts) {
    if (!first) out += separator;
    first = false;
    out += std::string_view(text);
  }
  return out;
}
std::string replaceAll(std::string_view text, std::string_view from, std::string_view to);
inline bool contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

// In double quotes, as messages show foreign text: \" \\ \n \t, \x1b, \u200b, \xff; accented letters stay.
std::string quoted(std::string_view text);

// Numbers, the same under every locale. The whole text must be the number; no white space, no leading "+".
std::optional<int64_t> integer(std::string_view text);
std::optional<double> number(std::string_view text);
std::string numberText(double value);  // the shortest text that reads back as the same value

// Bytes as texts.
std::string hex(std::string_view bytes);
std::optional<std::string> fromHex(std::string_view text);
std::string base64(std::string_view bytes);
std::string base64Url(std::string_view bytes);                 // without padding
std::optional<std::string> fromBase64(std::string_view text);  // both alphabets, with or without padding

// For maps that are looked up by text without making a std::string.
struct Hash {
  using is_transparent = void;
  size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

}  // namespace quillon::text
