#pragma once
// The words of all subjects, looked up together.
#include <bitset>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "answers/tongues_internal.h"
#include "base/phrases.h"

namespace quillon::answers {

// What a phrase does in the questions of each subject.
class Lexicon {
 public:
  using Subjects = std::bitset<192>;  // a bit for each row of subjects()
  struct Uses {
    Subjects accounted, turns, needed, alsoNeeded, other, denies, named;
    Subjects own;     // whose own word it is
    Subjects wanted;  // that need it as the whole question: "=vacancy"
    Subjects plain;   // for which it counts only where he is addressed, see `addressed`
  };

  Lexicon();

  // What the other forms of a word do where it isn't listed itself. Null when there are none.
  const Uses* otherForms(std::string_view word, Tongue tongue) const;

  // Calls found(uses, from) for every phrase that ends with the word from..to.
  template <class Found>
  void endingAt(std::string_view normal, size_t from, size_t to, Found&& found) const {
    index_.endingAt(normal, from, to, [&](uint32_t i) { found(uses_[i], to - index_.phrases()[i].size()); });
  }

 private:
  PhraseIndex index_;
  std::vector<Uses> uses_;
  std::map<std::string, Uses, std::less<>> stems_[2];
};

const Lexicon& lexicon();

// The subject's row and its bit. -1 when there is none, or no words are known of it.
int rowOf(std::string_view intent);

// The subjects that a text names.
Lexicon::Subjects namedBy(std::string_view text);

}  // namespace quillon::answers
