#pragma once
// The plain form in which titles, names and texts are compared, and the walk behind it, for judgements that look at
// each word of a long description while it is being written.
#include <array>
#include <string>
#include <string_view>

#include "base/phrases.h"

namespace quillon::jobs {

// Lower case, accents folded, only letters and digits, single blanks: "Ação – São Paulo!" is "acao sao paulo". Only
// precomposed letters are folded; a combining accent separates words like any other sign. Stored keys are made of it,
// so it never changes.
std::string NormText(std::string_view text);

// What a byte is to the walk: its plain letter or digit, or one of these.
inline constexpr unsigned char separates = 0, mayEndSentence = 1, beyondAscii = 2;
extern const std::array<unsigned char, 256> plainBytes;

// Writes the plain form of the character at the start of `text` (not ASCII) and moves `out` behind it; nothing when the
// character separates words. Answers the character's size.
size_t appendPlain(std::string_view text, char*& out);

// The same for the accented letters of western languages, which have two bytes: 0xc3 and these. 0 is none of them.
extern const std::array<unsigned char, 256> plainLatin;

// Room for the normalised form of any text of this size: a few letters grow when they become lower case.
inline size_t normalSize(size_t bytes) { return bytes + bytes / 2 + 2; }

// Writes the words of a text, each followed by a blank, and answers the end. `out` has room for normalSize(). Calls
// word(from, to, tail) after each word, with its wordTail(), and stops when it answers false; calls mark(at) for each
// of . ; ! ? • and line feed, after the word before it.
template <class Word, class Mark>
char* normalise(std::string_view text, char* out, Word&& word, Mark&& mark) {
  const char* at = text.data();
  const char* const end = at + text.size();
  char* from = out;
  uint64_t tail = 0;
  const auto finish = [&] {
    if (out == from) return true;
    const bool goOn = word(from, out, tail);
    *out++ = ' ';
    from = out;
    tail = 0;
    return goOn;
  };
  while (at != end) {
    const unsigned char plain = plainBytes[static_cast<unsigned char>(*at)];
    if (plain > beyondAscii) {
      *out++ = char(plain);
      tail = wordTail(tail, char(plain));
      ++at;
    } else if (unsigned char letter;
               *at == '\xc3' && end - at > 1 && (letter = plainLatin[static_cast<unsigned char>(at[1])]) != 0) {
      *out++ = char(letter);
      tail = wordTail(tail, char(letter));
      at += 2;
    } else if (plain == beyondAscii) {
      char* const before = out;
      const std::string_view rest(at, size_t(end - at));
      const size_t size = appendPlain(rest, out);
      for (const char* added = before; added != out; ++added) tail = wordTail(tail, *added);
      if (out == before) {
        if (!finish()) return out;
        if (*at == '\xe2' && rest.starts_with("•")) mark(at);
      }
      at += size;
    } else {
      if (!finish()) return out;
      if (plain == mayEndSentence) mark(at);
      ++at;
    }
  }
  finish();
  return out;
}

}  // namespace quillon::jobs
