/*
 * Brings texts into comparable forms and judges how alike they are. The folding gets stronger by
 * steps: norm evens out case and blanks, foldQuestion also drops accents and punctuation once
 * signs are spelled out, and wordsOf leaves only stems and numbers. Repeats in lists are found by
 * norm, while highlights are compared by the stems they share.
 */
#include "base/accents.h"
#include "profile/signs.h"
#include "profile/text_internal.h"

namespace quillon::profile {

std::string norm(std::string_view text) { return text::squash(text::lower(text)); }

// A letter without a plain form comes back as it is; otherwise the first byte of its plain form
// stands for it.
char32_t withoutAccent(char32_t letter) {
  const std::string_view plain = text::withoutAccent(letter, text::Accents::ofQuestionKeys);
  return plain.empty() ? letter : char32_t(plain[0]);
}

std::string foldQuestion(std::string_view text) {
  const std::string plain = SpellOutSigns(text::lower(text));
  std::string out;
  out.reserve(plain.size());
  // A blank is owed here and paid only before the next letter or digit, so none lands at the ends
  // or twice in a row: "C++ / Go?" becomes "cplusplus go".
  bool gap = false;
  for (std::string_view rest = plain; !rest.empty();) {
    const size_t word = plainWord(rest);
    if (word > 0) {
      if (gap && !out.empty()) out += ' ';
      gap = false;
      out += rest.substr(0, word);
      rest.remove_prefix(word);
      continue;
    }
    const text::Decoded next = text::decode(rest);
    rest.remove_prefix(size_t(next.size));
    if (!text::isLetter(next.rune) && !text::isDigit(next.rune)) {
      gap = true;
      continue;
    }
    if (gap && !out.empty()) out += ' ';
    gap = false;
    if (next.rune < 0x80)
      out += char(next.rune);
    else
      text::append(out, withoutAccent(next.rune));
  }
  return out;
}

bool containsNorm(const std::vector<std::string>& list, std::string_view text) {
  const std::string wanted = norm(text);
  return !wanted.empty() &&
         std::any_of(list.begin(), list.end(), [&](const std::string& entry) { return norm(entry) == wanted; });
}

bool saysSomething(std::string_view text) {
  while (!text.empty()) {
    const text::Decoded next = text::decode(text);
    if (text::isLetter(next.rune) || text::isDigit(next.rune)) return true;
    text.remove_prefix(size_t(next.size));
  }
  return false;
}

List<std::string> cleaned(const List<std::string>& list) {
  List<std::string> out;
  if (list.present()) out.makePresent();
  // Holds the normed keys, while the list gets the entry in its own spelling: "Go" followed by
  // "go" leaves "Go".
  std::set<std::string> known;
  for (const std::string& entry : list)
    if (std::string key = norm(entry); saysSomething(key) && known.insert(std::move(key)).second)
      out.push_back(trimmed(entry));
  return out;
}

size_t sharedWords(const WordSet& a, const WordSet& b) {
  return size_t(std::count_if(a.begin(), a.end(), [&](const std::string& word) { return b.contains(word); }));
}

double jaccard(const WordSet& a, const WordSet& b) {
  if (a.empty() || b.empty()) return 0;
  const size_t shared = sharedWords(a, b);
  // Shared words are in both sizes, so they are taken off once: 3 and 3 words with 2 in common
  // give 2 / 4 = 0.5.
  return double(shared) / double(a.size() + b.size() - shared);
}

std::string padded(std::string_view text) { return fmt::format(" {} ", text); }

// The text is a copy because found words are cut from it. Order matters for that reason: a phrase
// must come before any shorter one it contains, in its own rank or a later one.
std::set<int> ranksIn(std::string text, const std::vector<RankedWords>& ranks) {
  std::set<int> found;
  for (const RankedWords& rank : ranks)
    for (const std::string_view word : rank.Words)
      if (const std::string whole = padded(word); text::contains(text, whole)) {
        found.insert(rank.Rank);
        text = text::replaceAll(text, whole, "  ");
      }
  return found;
}

bool isStopWord(std::string_view word) {
  static const WordSet words{"the",  "and", "of", "to", "in", "a",   "an",  "for", "with",
                             "on",   "by",  "de", "da", "do", "das", "dos", "e",   "em",
                             "para", "com", "o",  "os", "as", "um",  "uma", "no",  "na"};
  return words.contains(word);
}

HighlightWords wordsOf(std::string_view highlight) {
  const std::u32string runes = text::runes(text::lower(highlight));
  HighlightWords out;
  std::set<std::string> numbers;
  std::u32string token;
  // The first rune speaks for the whole token, since a change between digits and letters ends it.
  const auto isNumber = [&] { return !token.empty() && text::isDigit(token.front()); };
  const auto finish = [&] {
    if (isNumber()) {
      numbers.insert(text::fromRunes(token));
    } else if (token.size() >= 2 && !isStopWord(text::fromRunes(token))) {
      // "managed" and "managing" both become "manag".
      out.words.insert(text::fromRunes(std::u32string_view(token).substr(0, 5)));
    }
    token.clear();
  };
  for (size_t i = 0; i < runes.size(); ++i) {
    const char32_t rune = withoutAccent(runes[i]);
    const bool digit = text::isDigit(rune);
    if (digit || text::isLetter(rune)) {
      // "40k" splits into the number 40 and a "k", which is too short to count.
      if (!token.empty() && isNumber() != digit) finish();
      token += rune;
    } else if ((rune == '.' || rune == ',') && isNumber() && i + 1 < runes.size() && text::isDigit(runes[i + 1])) {
      continue;  // inside a number: 1,500 is 1500
    } else {
      finish();
    }
  }
  finish();
  // The set sorts them as text, so 40 and 1500 give "1500,40" in whatever order the highlight
  // names them.
  out.nums = text::join(numbers, ",");
  return out;
}

bool sameHighlight(const HighlightWords& a, const HighlightWords& b) {
  const size_t fewer = std::min(a.words.size(), b.words.size());
  // Of 3 words all must be shared (2 is below 2.1), of 4 words 3 are enough.
  return a.nums == b.nums && fewer >= 3 && double(sharedWords(a.words, b.words)) >= 0.7 * double(fewer);
}

bool similarHighlight(const HighlightWords& a, const HighlightWords& b) {
  const size_t fewer = std::min(a.words.size(), b.words.size());
  // Of 3 words 2 are enough, of 5 words 3. The size is checked first, which also keeps the
  // division from meeting zero.
  return fewer > 2 && double(sharedWords(a.words, b.words)) / double(fewer) >= 0.6;
}

bool hasHighlight(const std::vector<std::string>& list, std::string_view text,
                  bool (*same)(const HighlightWords&, const HighlightWords&)) {
  const HighlightWords wanted = wordsOf(text);
  return std::any_of(list.begin(), list.end(), [&](const std::string& entry) { return same(wordsOf(entry), wanted); });
}

}  // namespace quillon::profile
