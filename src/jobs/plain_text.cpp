/*
 * Brings text into the plain form for comparisons. Two byte tables serve normalise(), the walk in
 * the header, for ASCII and common accented letters; appendPlain does the rest, through a table
 * below U+0250 and by computing each character above it. NormText runs the walk over a whole text.
 * Stored keys depend on the result, so the fast and slow ways must agree.
 */
#include "jobs/plain_text.h"

#include "base/accents.h"
#include "base/text.h"

namespace quillon::jobs {
namespace {

std::string plainForm(char32_t rune) {
  rune = text::lower(rune);
  if (const auto folded = text::withoutAccent(rune, text::Accents::ofJobKeys); !folded.empty())
    return std::string(folded);
  std::string out;
  if (text::isLetter(rune) || text::isDigit(rune)) text::append(out, rune);
  return out;
}

// The plain forms of the letters that European languages use beside ASCII.
constexpr char32_t latinFrom = 0x80, latinTo = 0x250;
struct Plain {
  char bytes[3];
  unsigned char size;
};
// Takes runes from 0x80 up to, not including, 0x250; others would index outside the table, which
// is built at the first call.
const Plain& latin(char32_t rune) {
  static const auto table = [] {
    std::array<Plain, latinTo - latinFrom> plains{};
    for (char32_t letter = latinFrom; letter < latinTo; ++letter) {
      const std::string form = plainForm(letter);
      Plain& plain = plains[letter - latinFrom];
      plain.size = static_cast<unsigned char>(form.size());
      // A form must fit into three bytes: the copy stops there, but size holds its full length.
      form.copy(plain.bytes, sizeof plain.bytes);
    }
    return plains;
  }();
  return table[rune - latinFrom];
}

}  // namespace

// A letter or digit maps to its own small form, which is above beyondAscii, so one value tells
// both kind and result: 'A' (65) gives 97. Signs not named here stay 0 and separate words.
constexpr std::array<unsigned char, 256> plainBytes = [] {
  std::array<unsigned char, 256> table{};
  for (int c = 0; c < 256; ++c) {
    if (c >= 0x80)
      table[size_t(c)] = beyondAscii;
    else if ((c >= '0' && c <= '9') || (c >= 'a' && c <= 'z'))
      table[size_t(c)] = static_cast<unsigned char>(c);
    else if (c >= 'A' && c <= 'Z')
      table[size_t(c)] = static_cast<unsigned char>(c + 32);
    else if (c == '.' || c == ';' || c == '!' || c == '?' || c == '\n')
      table[size_t(c)] = mayEndSentence;
  }
  return table;
}();

// The index is the second byte after 0xc3: for i = 9, 0x89 is "É" and 0xa9 is "é", and both get
// the same letter.
constexpr std::array<unsigned char, 256> plainLatin = [] {
  std::array<unsigned char, 256> table{};
  // U+00C0 to U+00DF, and the same letters in lower case. What isn't folded to one letter is left to the slow way.
  for (unsigned i = 0; i < 32; ++i)
    if (const auto plain = text::withoutAccent(0xe0 + i, text::Accents::ofJobKeys); plain.size() == 1)
      table[0x80 + i] = table[0xa0 + i] = static_cast<unsigned char>(plain[0]);
  return table;
}();

size_t appendPlain(std::string_view text, char*& out) {
  // Dashes, quotes and bullets: there is no letter among them.
  if (text.starts_with("\xe2\x80") && text.size() > 2 && (text[2] & 0xc0) == 0x80) return 3;
  const text::Decoded decoded = text::decode(text);
  if (decoded.rune < latinTo) {
    const Plain& plain = latin(decoded.rune);
    for (size_t i = 0; i < plain.size; ++i) *out++ = plain.bytes[i];
  } else if (decoded.valid) {
    // An invalid sequence writes nothing and is only stepped over, so it separates words.
    const std::string form = plainForm(decoded.rune);
    out += form.copy(out, form.size());
  }
  return size_t(decoded.size);
}

std::string NormText(std::string_view text) {
  std::string out;
  out.resize_and_overwrite(normalSize(text.size()), [&](char* to, size_t) {
    const char* const end = normalise(
        text, to, [](char*, char*, uint64_t) { return true; }, [](const char*) {});
    // Each word is followed by a blank, so "Ação!" ends after "acao " and 4 is answered. An empty
    // result has no blank to take off.
    return size_t(end - to) - (end != to);  // without the last blank
  });
  return out;
}

}  // namespace quillon::jobs
