#pragma once
// By which words a subject is known. They stand in words/*.txt, one block for each list, and are packed into the
// program: the block "over_18.own" is words::over18.own in "answers/words/age_internal.h". words/README.md tells how to
// tend them.
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

#include "answers/shared_words_internal.h"

namespace quillon::answers {

// Lists of words apart by white space, written as Normalize leaves texts: lower case, no accents, no punctuation.
// "in_the_future" is a phrase whose words are taken only together.
struct Vocabulary {
  // The subject is guessed from a text that holds a phrase of `guess`, one of `guessWith` unless that is empty, and
  // none of `guessUnless`. Here "=x" is the whole text, and "a+b" wants both.
  std::string_view guess = {}, guessWith = {}, guessUnless = {};

  // Which words a question may hold and still ask for nothing else.
  std::string_view around = {};     // what may stand there and tells nothing of the subject
  std::string_view own = {};        // its own words
  std::string_view names = {};      // one of them is enough to read a question for the subject that nobody guessed
  std::string_view turns = {};      // words that turn its question round, beside the known ways to do it: "under 18"
  std::string_view needs = {};      // one of them must be there: "What did you hear about us?" doesn't ask where
  std::string_view alsoNeeds = {};  // and one of these, too: "employment" alone asks for no years
  std::string_view other = {};      // none of them may, although each of their words may stand there
  uint32_t also = 0;                // the shared lists that go with them, see `shared`

  // These lists, each with the words of another's.
  Vocabulary more(const Vocabulary& others) const;
};

// Keeps a list that is put together from several: Vocabulary only point to theirs.
std::string_view keptForever(std::string words);
// Several lists as one.
std::string_view together(std::initializer_list<std::string_view> lists);
// Every phrase of the one list before every phrase of the other: "on_your passport".
std::string_view pairsOf(std::string_view before, std::string_view after);

}  // namespace quillon::answers
