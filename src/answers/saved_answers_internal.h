#pragma once
// What he has answered before, folded so that the fields of a thousand forms can be looked up in it.
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "answers/hours_internal.h"
#include "answers/polarity.h"
#include "answers/scopes_internal.h"
#include "base/text.h"

namespace quillon::answers {

// How far a question reaches: "in the last 5 years", "up to 20 kg" (extents.cpp).
struct Extent {
  enum Of { Nothing, Past, Weight } of = Nothing;
  double amount = 0;  // in months, or in kilograms
};
struct Extended {
  std::string asks;  // the question without it
  Extent extent;
};
Extended extentIn(std::string_view question);

// Whether an answer to a question that reaches so far is one to the same question that reaches elsewhere. Who never did
// it didn't do it last year, and who lifts 20 kg lifts 15.
// Without a time they ask for all his life.
bool reaches(const Extent& said, Polarity answer, const Extent& asked);

// The answer to the opposite question; empty for what is neither a yes nor a no.
std::string opposite(std::string_view answer);

// Whether a text can be an answer to the subject at all.
bool mayAnswer(std::string_view intent, std::string_view text);

// Whether a saved answer was given to a question that asks for this and nothing else.
bool asksFor(const profile::Answer& answer, std::string_view intent, const Held& held, std::string_view home,
             std::string_view currency);

// Whether he said to such a question that he would work at hours at which he wouldn't now, or the other way round.
bool deniesHours(const profile::Answer& answer, std::string_view question, std::string_view now, std::string_view home);

// Texts by their names.
using Texts = std::unordered_map<std::string, std::string, text::Hash, std::equal_to<>>;
inline const std::string* textIn(const Texts& texts, std::string_view name) {  // null when there is none
  const auto found = texts.find(name);
  return found == texts.end() ? nullptr : &found->second;
}

class SavedAnswers {
 public:
  SavedAnswers(const profile::Profile& profile, std::string_view homeCountry);

  HoursTold hours;
  std::string startDay;  // when he could begin, where he named a day, whatever his notice is

  // Each trimmed; null when there is none.
  const std::string* under(std::string_view key) const { return textIn(byKey_, key); }
  const std::string* forQuestion(std::string_view normal) const { return textIn(byQuestion_, normal); }
  // The answer that is kept with a question's own words (OwnKey), as far as it holds (see heldForWords).
  const std::string* forWords(std::string_view ownKey, const Held& held) const {
    return under(ownKey.empty() ? std::string() : scopedKey(ownKey, held));
  }
  // Whether some of them don't hold everywhere.
  bool hasScoped(std::string_view ownKey) const { return scoped_.contains(ownKey); }
  // What he said to a subject: under its key, or to a question that asks for it and nothing else.
  const std::string* told(std::string_view intent, const Held& held) const;
  // Whether he said no to a subject for any company, country or job at all.
  bool everDenied(std::string_view intent) const;
  // For a question that asks the same in other words. None when two such have different answers. `exactly`: with the
  // same words but for those that only ask.
  const std::string* inOtherWords(std::string_view question, bool exactly) const;
  // For a question with options that one of his questions named, too: "Are you a citizen, a permanent resident or on a
  // work permit?" None when two such have different answers.
  const std::string* amongThese(const std::vector<std::string>& options) const;
  // For one of which several options may hold: what he said to a question about the same that names some of them.
  const std::string* naming(std::string_view question, const std::vector<std::string>& options) const;

 private:
  void readOwn(const profile::Answer& answer, const std::string& text, bool everywhere);  // to a question of its own
  void readQuestion(const profile::Answer& answer, const std::string& text, bool own);
  void tellSubject(const profile::Answer& answer);                 // what its question asks for, if that is one thing
  void offer(std::string_view question, const std::string& text);  // to the same in other words

  const std::string homeCountry_, currency_;
  Texts byKey_, byQuestion_, bySubject_;
  std::unordered_set<std::string, text::Hash, std::equal_to<>> scoped_;
  struct Saved {
    std::vector<std::string> words;  // see toldWords
    std::string over;                // what stands before it, of one below a heading: "Employer 2: Town"
    std::vector<std::string> below;  // the words behind that
    uint32_t papers, owners;         // see papersIn, ownersIn
    std::vector<std::string> names;  // see namesIn
    uint32_t manner;                 // see mannerOf
    Extent extent;
    std::string text;
  };
  std::vector<Saved> saved_;
  std::vector<std::pair<std::string, std::string>> own_;  // normalised questions of his own, with their answers
};

}  // namespace quillon::answers
