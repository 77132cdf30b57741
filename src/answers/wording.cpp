#include "answers/wording.h"

#include <algorithm>
#include <optional>

#include "answers/intent_names.h"
#include "answers/wording_internal.h"
#include "answers/words/shared_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "base/written.h"

namespace quillon::answers {
namespace {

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
  const std::string plain = text::replaceAll(label, "✱", "*");
  return text::squash(text::replaceAll(text::replaceAll(plain, "(*)", " "), "*", " "));
}

std::string Humanize(std::string_view name) {
  std::string out;
  for (size_t i = 0; i < name.size(); ++i) {
    const char c = name[i];
    const bool upper = c >= 'A' && c <= 'Z', last = i + 1 == name.size();  // "PcD" is one word
    if (upper && !last && !out.empty() && out.back() >= 'a' && out.back() <= 'z') out += ' ';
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

bool SameNumber(std::string_view intent, std::string_view a, std::string_view b) {
  if (intent == IntentSalary) {
    const auto amount = brazilianAmount(a);
    return amount && amount == brazilianAmount(b);
  }
  const std::string x = text::digitsOf(a), y = text::digitsOf(b);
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
  static const WordIndex fillers(phrasesIn(words::fillers));
  static const Meanings spellings(words::americanSpellings);
  std::vector<std::string_view> words;
  eachWord(normal, [&](size_t from, size_t to) {
    std::string_view word = normal.substr(from, to - from);
    if (fillers.find(word) >= 0) return;
    if (const std::string_view american = spellings.of(word); !american.empty()) word = american;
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

Meanings::Meanings(std::string_view list) {
  for (const std::string_view entry : text::fields(list)) {
    const auto [meaning, phrases, apart] = text::cut(entry, "=");
    for (const std::string_view phrase : text::split(phrases, ","))
      meanings_.emplace(text::replaceAll(phrase, "_", " "), text::replaceAll(meaning, "_", " "));
  }
}

std::string_view Meanings::of(std::string_view phrase) const {
  const auto found = meanings_.find(phrase);
  return found == meanings_.end() ? std::string_view() : found->second;
}

Rewording::Rewording(std::string_view written, std::string_view means)
    : written(written), means([means](const Match& match) {
        std::string whole;
        for (size_t i = 0; i < means.size(); ++i)
          whole += means[i] == '\\' ? match[size_t(means[++i] - '0')] : means.substr(i, 1);
        return whole;
      }) {}

std::string reworded(std::string_view text, std::span<const Rewording> ways) {
  std::string plain(text);
  for (const Rewording& way : ways) plain = way.written.replaceAll(plain, way.means);
  return plain;
}

std::vector<Rewording> rewordingsOf(std::string_view table) {
  std::vector<Rewording> ways;
  for (const std::string_view row : text::split(table, "\n"))
    if (const auto [written, means, both] = text::cut(row, " =>"); both)
      ways.emplace_back(written, text::withoutPrefix(means, " "));
  return ways;
}

std::string withoutCodes(std::string_view text) {
  bool coded = false, small = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char next = i + 1 < text.size() ? text[i + 1] : ' ';
    coded |= (text[i] == 'U' || text[i] == 'E') && std::string_view("SKEAU.").find(next) != std::string_view::npos;
    small |= text[i] >= 'a' && text[i] <= 'z';
  }
  // In capitals every word looks like a code, unless it stands alone: "US".
  if (!coded || (!small && text::fields(text).size() > 1)) return std::string(text);
  static const Rewording codes[]{
      {R"((?i)\bU\.?S\.? dollars?\b)", "USD"},  // no place
      {R"(\bU\.\s?S\.\s?A\b\.?|\bU\.\s?S\.?|\bUSA?\b|\bEE\.?\s?UU\.?|\bEUA\b)", "United States "},
      {R"(\bU\.\s?K\.?|\bUK\b)", "United Kingdom "},
      {R"(\bE\.\s?U\.?|\bEU\b|\bU\.\s?E\.?|\bUE\b)", "European Union "},
      {R"(\bUAE\b)", "United Arab Emirates "}};
  return reworded(text, codes);
}

std::string wordingOf(std::string_view label) { return wordingKey(Normalize(withoutCodes(label))); }

}  // namespace quillon::answers
