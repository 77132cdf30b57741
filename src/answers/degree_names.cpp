/*
 * Decides whether an option in a list and a degree are the same thing when one may be written out
 * and the other shortened. Both are cut down to words, and a short form fits when its letters are
 * beginnings of the other's words, in order. Only when no option fits that way are the first words
 * and the initials of the degree tried. More than one fitting option gives -1, so a list never
 * gets a guess.
 */
#include <algorithm>
#include <span>

#include "answers/degree_levels_internal.h"
#include "answers/phrases_internal.h"

namespace quillon::answers {
namespace {

using Words = std::vector<std::string>;

std::string lettersOf(std::string_view text) { return text::replaceAll(Normalize(text), " ", ""); }

// "Bachelor of Engineering (Hons) in Computing" is "bachelor engineering".
Words wordsOf(std::string_view degree) {
  static const Pattern more(R"((?i)\s+(?:in|em|en)\s.*|\s*[(,].*)");
  static const WordIndex idle({"of", "the", "de", "degree", "s"});
  const std::string normal = Normalize(more.replaceAll(degree, ""));
  Words words;
  for (const std::string_view word : text::fields(normal))
    if (idle.find(word) < 0)  // "Bachelor's" isn't short for "Bachelor of Science"
      words.emplace_back(word == "bachelors" || word == "masters" ? word.substr(0, word.size() - 1) : word);
  return words;
}

// "btech" is made of the beginnings of "bachelor technology".
bool isShortFor(std::string_view letters, std::span<const std::string> words) {
  // Every word must give at least one letter and no letter may be left over: "btech" fits
  // "bachelor technology", but not "bachelor" alone.
  if (words.empty()) return letters.empty();
  // Tries each length for the first word and goes back when the rest fails: in "btech", "b" leaves
  // "tech", which "technology" takes whole at its fourth letter.
  for (size_t size = 1; size <= std::min(letters.size(), words[0].size()); ++size) {
    if (letters[size - 1] != words[0][size - 1]) return false;
    if (isShortFor(letters.substr(size), words.subspan(1))) return true;
  }
  return false;
}

bool isSame(std::string_view one, std::string_view other) {
  const Words a = wordsOf(one), b = wordsOf(other);
  const std::string lettersA = text::join(a, ""), lettersB = text::join(b, "");
  // Only a name of two words or more can be shortened. Otherwise "ba" would pass as the beginning
  // of "bachelor", and a B.A. would be any bachelor's degree.
  return !a.empty() && !b.empty() &&
         (lettersA == lettersB || (b.size() > 1 && isShortFor(lettersA, b)) ||
          (a.size() > 1 && isShortFor(lettersB, a)));
}

// "B.E. / B.Tech" are two names, and "College - Bachelor of Arts" says where it is taken.
std::vector<std::string_view> namesIn(std::string_view option) {
  // A dash parts names only with spaces around it, so a hyphen within a word stays.
  static const Pattern between(R"((?i)\s*/\s*|\s*,\s*|\s+(?:or|-|–)\s+|\s*\(|\)\s*)");
  return between.split(option);
}

}  // namespace

bool isOneDegree(std::string_view option) {
  static const Pattern letters(R"(^[bm](?:a|s|sc|com|tech|e|ed|ca|ba|arch|pharm|eng)$)"),
      words(R"((?i)^(?:bachelor|master) of \p{L}+)");
  return std::ranges::any_of(
      namesIn(option), [](std::string_view name) { return letters.matches(lettersOf(name)) || words.matches(name); });
}

std::string initialsOfDegree(std::string_view degree) {
  static const Pattern elided(R"((?i)\b[dl]['’])"), beside(R"(\(.*)");
  static const WordIndex joints({"a",  "and", "as", "au",  "da", "de", "del", "der", "des", "di", "do",  "du",  "e",
                                 "em", "en",  "et", "für", "in", "la", "las", "le",  "les", "of", "the", "und", "y"});
  const std::string plain = Normalize(elided.replaceAll(beside.replaceAll(degree, ""), " "));
  std::string initials;
  for (const std::string_view word : text::fields(plain))
    if (joints.find(word) < 0) initials += word[0];
  return initials.size() < 3 ? "" : initials;
}

// "B.E. Computer Science" begins with "B.E.".
static bool beginsWith(std::string_view degree, std::string_view name) {
  const std::string letters = lettersOf(name), normal = Normalize(degree);
  std::string begun;
  for (const std::string_view word : text::fields(normal))
    if ((begun += word).size() >= letters.size()) break;
  return begun == letters;
}

// "GCSEs" and "NVQ Level 2" are called by such names in all lists, and "DEES" by its initials.
static bool isKnownAs(std::string_view name, std::string_view degree) {
  static const Pattern letters(R"(^(?:\p{Lu}{3,}|(?:A|AS|O) Level)s?$)"), several(R"(s\b)");
  const auto one = [&](std::string_view text) { return several.replaceAll(Normalize(text), ""); };
  // A short degree name is judged by the first words alone, so the looser rules below don't apply
  // to it.
  if (isOneDegree(name)) return beginsWith(degree, name);
  // Both sides lose their plural "s", and the added spaces make whole words match: "gcse " doesn't
  // begin "gcsex ".
  return letters.matches(text::trim(name)) &&
         (fmt::format("{} ", one(degree)).starts_with(one(name) + " ") || Normalize(name) == initialsOfDegree(degree));
}

int chooseDegree(std::string_view degree, const OptionTexts& options) {
  const auto isCalled = [&](const std::string& option) {
    return isOneDegree(option) &&
           std::ranges::any_of(namesIn(option), [&](std::string_view name) { return isSame(name, degree); });
  };
  // "Bachelor's degree / Business" is one of several.
  if (const auto named = std::ranges::find_if(options, isCalled); named != options.end())
    return std::ranges::count_if(options, isCalled) > 1 ? -1 : int(named - options.begin());
  int known = -1;
  for (size_t i = 0; i < options.size(); ++i)
    if (std::ranges::any_of(namesIn(options[i]), [&](std::string_view name) { return isKnownAs(name, degree); })) {
      if (known >= 0) return -1;
      known = int(i);
    }
  return known;
}

}  // namespace quillon::answers
