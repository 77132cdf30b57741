#pragma once
// How this folder looks for words in texts: by lists, tables and patterns from words/*.txt. It brings all that nearly
// every file needs for that (wording.h, and the texts, phrases and patterns of base), so that none has to name them
// again.
#include <bitset>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {

// Phrases as HasPhrase takes them, apart by ", ".
using PhraseList = std::string;
// Made of words apart by white space, "in_the_future" for a phrase.
PhraseList phraseList(std::string_view words);

// Tells in one walk over a text which of its lists have a phrase in it.
class PhraseLists {
 public:
  using Found = std::bitset<256>;  // by the position of the list
  explicit PhraseLists(const std::vector<PhraseList>& lists);
  Found in(std::string_view normal) const;

 private:
  struct Sum {  // "a+b+c", kept with "a"
    std::string rest;
    size_t list;
  };
  struct Use {
    Found lists;
    std::vector<Sum> sums;
  };
  PhraseIndex index_;
  std::vector<Use> uses_;                                                      // of each phrase in the index
  std::unordered_map<std::string, Found, text::Hash, std::equal_to<>> whole_;  // "=x"
};

// The same words as one table.
WordIndex wordList(std::string_view words);

// A pattern from words/*.txt.
template <const std::string_view& pattern>
const Pattern& compiled() {
  static const Pattern one(pattern);
  return one;
}
// Whether a text fits it: matches<words::asksLeave>(sentence).
template <const std::string_view& pattern>
bool matches(std::string_view text) {
  return compiled<pattern>().matches(text);
}
// The text with something else in place of all that fits it.
template <const std::string_view& pattern>
std::string replaced(std::string_view text, const auto& means) {
  return compiled<pattern>().replaceAll(text, means);
}

// The rows of a table as words/*.txt hold it, "| Yes | Sim | Sí", each with its cells.
using Row = std::vector<std::string_view>;
std::vector<Row> rowsOf(std::string_view table);

}  // namespace quillon::answers
