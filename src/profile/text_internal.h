#pragma once
// How the texts of profiles are compared.
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/list.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::profile {

inline std::string trimmed(std::string_view text) { return std::string(text::trim(text)); }

// In lower case, with single blanks between the words and none at the ends. Accents and punctuation stay.
std::string norm(std::string_view text);

// In lower case, letters and digits only, without accents, words joined by single blanks. Answer keys are made of it.
std::string foldQuestion(std::string_view text);
char32_t withoutAccent(char32_t lowerCaseLetter);

// Whether the list holds the text, compared by norm; never for a blank one.
bool containsNorm(const std::vector<std::string>& list, std::string_view text);

// The entries trimmed, without blank ones and without repeats (by norm; the first stays). A given list stays given.
// A page's icons come along with its words: "✎" is no achievement.
bool saysSomething(std::string_view text);
List<std::string> cleaned(const List<std::string>& list);

using WordSet = std::set<std::string, std::less<>>;
size_t sharedWords(const WordSet& a, const WordSet& b);
// What two sets share of all their words; 0 when either is empty.
double jaccard(const WordSet& a, const WordSet& b);

// The text between two blanks: whole words of a folded text are found by theirs.
std::string padded(std::string_view text);
// The words for one of several levels, as foldQuestion leaves them: "master_s msc" are "master's" and "MSc".
struct RankedWords {
  RankedWords(int rank, std::string_view list) : Rank(rank), Words(phrasesIn(list)) {}
  int Rank;
  std::vector<std::string> Words;
};
// The ranks whose words a padded text holds, which must be whole ones. A word found is taken out, so that "limited
// working" isn't "limited" too; the two blanks it leaves keep its neighbours whole, and apart.
std::set<int> ranksIn(std::string text, const std::vector<RankedWords>& ranks);

bool isStopWord(std::string_view word);

// What a highlight says, apart from its wording.
struct HighlightWords {
  WordSet words;     // stems: five characters at most
  std::string nums;  // the distinct numbers, sorted, joined by ","
};
HighlightWords wordsOf(std::string_view highlight);
// The same achievement in other words.
bool sameHighlight(const HighlightWords& a, const HighlightWords& b);
// Probably a rewording: some fewer shared words are enough, and the numbers may differ.
bool similarHighlight(const HighlightWords& a, const HighlightWords& b);
bool hasHighlight(const std::vector<std::string>& list, std::string_view text,
                  bool (*same)(const HighlightWords&, const HighlightWords&));

}  // namespace quillon::profile
