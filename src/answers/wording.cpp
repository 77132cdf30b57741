#include "answers/wording.h"

#include <algorithm>
#include <array>
#include <optional>

#include "answers/intent_names.h"
#include "answers/wording_internal.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/answer_keys.h"

namespace quillon::answers {
namespace {

char32_t withoutAccent(char32_t letter) {
  static constexpr std::pair<char32_t, std::u32string_view> folds[]{
      {U'a', U"àáâãäåā"}, {U'c', U"çć"},    {U'e', U"èéêëē"}, {U'i', U"ìíîïī"}, {U'n', U"ñ"},
      {U'o', U"òóôõöøō"}, {U'u', U"ùúûüū"}, {U'y', U"ýÿ"},    {U's', U"š"},     {U'z', U"ž"}};
  for (const auto& [base, accented] : folds)
    if (accented.find(letter) != accented.npos) return base;
  return letter;
}

bool isRequirement(std::string_view word) {
  if (word.size() != 8 && word.size() != 11) return false;
  return word == "optional" || word == "required" || word == "opcional" || word == "obrigatorio";
}

bool isAsciiDigit(char c) { return c >= '0' && c <= '9'; }

// "R$ 5.000,5" in hundredths: 500050.
std::optional<int64_t> brazilianAmount(std::string_view text) {
  std::string plain = text::replaceAll(text::replaceAll(text, "R$", ""), " ", "");
  plain = text::trim(text::replaceAll(plain, "\u00a0", ""));
  const auto [whole, decimals, comma] = text::cut(plain, ",");
  const std::string digits = text::replaceAll(whole, ".", "");
  const auto allDigits = [](std::string_view part) { return !part.empty() && std::ranges::all_of(part, isAsciiDigit); };
  if (!allDigits(digits) || digits.size() > 16 || (comma && (!allDigits(decimals) || decimals.size() > 2))) return {};
  int64_t cents = 0;
  if (comma) cents = *text::integer(decimals) * (decimals.size() == 1 ? 10 : 1);
  return *text::integer(digits) * 100 + cents;
}

}  // namespace

std::string Normalize(std::string_view text) {
  // What becomes of an ASCII character.
  constexpr char endsWord = 0, leftOut = 1;
  static constexpr auto ascii = [] {
    std::array<char, 128> table{};
    for (char c = '0'; c <= '9'; ++c) table[size_t(c)] = c;
    for (char c = 'a'; c <= 'z'; ++c) table[size_t(c)] = table[size_t(c ^ 0x20)] = c;
    table['\''] = table['`'] = leftOut;
    return table;
  }();
  std::string spelled;
  if (profile::MayHoldSigns(text)) text = spelled = profile::SpellOutSigns(text::lower(text));
  std::string out;
  // In lower case a letter of two bytes may have three.
  out.resize_and_overwrite(text.size() + text.size() / 2 + 1, [&](char* const to, size_t) {
    size_t size = 0, word = 0;  // where the last word begins
    const auto endWord = [&] {
      if (size == word) return;
      if (isRequirement({to + word, size - word}))
        size = word;
      else
        to[size++] = ' ';
      word = size;
    };
    for (size_t at = 0; at < text.size();) {
      if (const auto byte = static_cast<unsigned char>(text[at]); byte < 0x80) {
        ++at;
        if (const char c = ascii[byte]; c > leftOut)
          to[size++] = c;
        else if (c == endsWord)
          endWord();
        continue;
      }
      const text::Decoded next = text::decode(text.substr(at));
      at += size_t(next.size);
      if (next.rune == U'’') continue;
      if (text::isLetter(next.rune) || text::isDigit(next.rune)) {
        std::string letter;
        text::append(letter, withoutAccent(text::lower(next.rune)));
        size += letter.copy(to + size, letter.size());
      } else {
        endWord();
      }
    }
    endWord();
    return size ? size - 1 : 0;
  });
  return out;
}

bool HasPhrase(std::string_view normal, std::string_view phrase) {
  if (phrase.starts_with('=')) return normal == phrase.substr(1);
  if (const auto [first, rest, sum] = text::cut(phrase, "+"); sum)
    return HasPhrase(normal, first) && HasPhrase(normal, rest);
  for (size_t at = normal.find(phrase); at != normal.npos; at = normal.find(phrase, at + 1)) {
    const size_t end = at + phrase.size();
    if ((at == 0 || normal[at - 1] == ' ') && (end == normal.size() || normal[end] == ' ')) return true;
  }
  return false;
}

namespace {

// Plain text with single blanks between its words: most labels are.
bool isClean(std::string_view label) {
  char before = ' ';
  for (const char c : label) {
    // The last four begin every other white space, and the other asterisk.
    if (c == '*' || (c >= 0 && c < ' ') || (c == ' ' && before == ' ') || c == '\xc2' || c == '\xe1' || c == '\xe2' ||
        c == '\xe3')
      return false;
    before = c;
  }
  return before != ' ';
}

}  // namespace

std::string CleanLabel(std::string_view label) {
  if (isClean(label)) return std::string(label);
  return text::squash(text::replaceAll(text::replaceAll(label, "✱", " "), "*", " "));
}

std::string Humanize(std::string_view name) {
  std::string out;
  for (const char c : name) {
    const bool upper = c >= 'A' && c <= 'Z';
    if (upper && !out.empty() && out.back() >= 'a' && out.back() <= 'z') out += ' ';
    out += std::string_view("-.[]_").find(c) == std::string_view::npos ? c : ' ';
  }
  return out;
}

std::string Truncate(std::string_view text, int64_t most) {
  if (most <= 0 || text::characters(text) <= size_t(most)) return std::string(text);
  std::string_view kept = text::firstCharacters(text, size_t(most));
  if (const size_t blank = kept.find_last_of(" \n\t"); blank != kept.npos && blank > kept.size() * 3 / 4)
    kept = kept.substr(0, blank);
  return std::string(text::trimRight(kept));
}

std::string DigitsOf(std::string_view text) {
  std::string digits;
  std::ranges::copy_if(text, std::back_inserter(digits), isAsciiDigit);
  return digits;
}

bool SameNumber(std::string_view intent, std::string_view a, std::string_view b) {
  if (intent == IntentSalary) {
    const auto amount = brazilianAmount(a);
    return amount && amount == brazilianAmount(b);
  }
  const std::string x = DigitsOf(a), y = DigitsOf(b);
  if (x.empty() || y.empty()) return false;
  return x == y || (intent == IntentPhone && (x.ends_with(y) || y.ends_with(x)));
}

// ---- the same question in other words -----------------------------------------------------------------------------

namespace {

template <class Words>
Words sorted(Words words) {
  std::ranges::sort(words);
  words.erase(std::unique(words.begin(), words.end()), words.end());
  return words;
}

const WordIndex& fillers() {
  static const WordIndex words = [] {
    constexpr std::string_view all =
        "a an the of to in for and or you your are do is what which ever please on with "
        "currently legally kindly hereby also does did be been have has had i me my we our us it this that at by as "
        "any "
        "voce o os de da das dos em na nas um uma e ou para com sua seu suas seus que qual "
        "usted tu el la los las en y con su sus del al cual";
    Words list;
    for (const std::string_view word : text::fields(all)) list.emplace_back(word);
    return WordIndex(std::move(list));
  }();
  return words;
}

std::string_view american(std::string_view word) {
  static constexpr std::pair<std::string_view, std::string_view> spellings[]{{"authorised", "authorized"},
                                                                             {"authorisation", "authorization"},
                                                                             {"organisation", "organization"},
                                                                             {"organisations", "organization"},
                                                                             {"licence", "license"},
                                                                             {"licences", "license"},
                                                                             {"programme", "program"},
                                                                             {"programmes", "program"},
                                                                             {"yrs", "years"},
                                                                             {"preference", "prefer"},
                                                                             {"preferred", "prefer"},
                                                                             {"yr", "year"},
                                                                             {"behaviour", "behavior"},
                                                                             {"centre", "center"},
                                                                             {"favourite", "favorite"},
                                                                             {"travelling", "traveling"},
                                                                             {"labour", "labor"},
                                                                             {"utilise", "utilize"}};
  for (const auto& [british, spelled] : spellings)
    if (british == word) return spelled;
  return word;
}

}  // namespace

Words wordsOf(std::string_view normal) {
  Words words;
  eachWord(normal, [&](size_t from, size_t to) { words.emplace_back(normal.substr(from, to - from)); });
  return sorted(std::move(words));
}

size_t sharedWords(const Words& a, const Words& b) {
  size_t shared = 0;
  for (auto x = a.begin(), y = b.begin(); x != a.end() && y != b.end();) {
    const int order = x->compare(*y);
    shared += order == 0;
    if (order <= 0) ++x;
    if (order >= 0) ++y;
  }
  return shared;
}

namespace {

std::vector<std::string_view> meaningfulWords(std::string_view normal) {
  std::vector<std::string_view> words;
  eachWord(normal, [&](size_t from, size_t to) {
    std::string_view word = normal.substr(from, to - from);
    if (fillers().find(word) >= 0) return;
    word = american(word);
    if (word.size() >= 4 && word.ends_with('s') && !word.ends_with("ss")) word.remove_suffix(1);
    words.push_back(word);
  });
  return sorted(std::move(words));
}

}  // namespace

Words questionWords(std::string_view normal) {
  const std::vector<std::string_view> words = meaningfulWords(normal);
  return {words.begin(), words.end()};
}

std::string wordingKey(std::string_view normal) {
  const std::vector<std::string_view> words = meaningfulWords(normal);
  return words.empty() ? std::string(normal) : "+" + text::join(words, " ");
}

}  // namespace quillon::answers
