#pragma once
// What is known when a form asks: the candidate's answers and profile, and the job that the form is for.
#include <string>
#include <string_view>
#include <vector>

#include "answers/options.h"
#include "answers/reading_internal.h"
#include "answers/saved_answers_internal.h"
#include "answers/sentences_internal.h"
#include "answers/tongues_internal.h"
#include "answers/value.h"
#include "answers/wording.h"
#include "base/phrases.h"

namespace quillon::answers {

// A profile with its answers folded, so that the fields of a thousand forms can be looked up in them.
class Candidate {
 public:
  Candidate(const profile::Profile& profile, const Time& now);

  const profile::Profile profile;
  const Time now;
  const std::string homeCountry;
  const SavedAnswers saved;
  std::vector<std::string> places;                // where he lives and would like to work
  std::vector<std::string> skills, certificates;  // normalised, each between blanks
  // What he learned: his schools as the profile lists them, then papers that count as much and stand only among his
  // certificates, such as a master craftsman's.
  std::vector<profile::Education> educations;

  // What he wrote himself in the language of the question, instead of what it means in English: "1 maand".
  std::string inOwnWords(std::string text, std::string_view question) const;
  // Whether it is his name, or that of an employer or a school of his: "Mann" is in no language a man.
  bool hasName(std::string_view text) const;

  // What the profile implies ("Yes" to remote work when that is what he looks for), and the default answers; or empty.
  std::string_view suggested(std::string_view key) const { return textOf(suggested_, key); }
  std::string_view byDefault(std::string_view key) const { return textOf(defaults_, key); }
  // What may be assumed until he says so himself.
  std::string_view assumed(std::string_view key) const { return textOf(assumed_, key); }

 private:
  static std::string_view textOf(const Texts& texts, std::string_view key) {
    const std::string* const found = textIn(texts, key);
    return found ? std::string_view(*found) : std::string_view();
  }
  void readWishes();

  Texts suggested_, defaults_, assumed_;
  Texts written_;  // his own words, by what they mean in English
};

inline constexpr std::string_view fromBank = "answer_bank", fromProfile = "profile", fromDefaults = "default";

// Empty for a blank text.
Value answer(std::string_view text, std::string_view source);
// A saved one, or empty.
Value answer(const std::string* saved);
Polarity polarityOf(const Value& value);

struct Subject;
struct Known {
  const Candidate& candidate;
  const jobs::Job& job;
  std::string_view coverLetterText, country, currency;  // the job's

  const profile::Profile& profile() const { return candidate.profile; }

  // What he said himself, where that holds: under the subject's key, or to a question that asks the same.
  Value told(std::string_view intent, const Held& held = {}) const;
  // The same, else what the profile implies.
  Value saved(std::string_view intent) const;
  // By the intent alone, whatever else the question says: told, from the profile, or a default.
  Value general(std::string_view intent) const;
  Value implied(const Subject& subject) const;  // the same without what he told
};

// A question on a form.
struct Asked {
  std::string_view question;  // what asks
  std::string_view beside;    // what the form says around it
  std::string_view all;       // both
  const Control& control;
  Known known;
  Tongue tongue;
  Held held = {};                // what its answer holds for
  const Said* texts = nullptr;   // all that the form says
  std::string_view intent = {};  // by which the field is known; may be empty
  Reading reading = {};          // how it asks for the subject, or the fact, that is to tell the answer

  const Candidate& candidate() const { return known.candidate; }
  const profile::Profile& profile() const { return known.profile(); }
  const Said& said() const { return *texts; }
  // The same question, asked by another control.
  Asked by(const Control& other) const {
    return {question, beside, all, other, known, tongue, held, texts, intent, reading};
  }
  // Whether the question holds a phrase of a list from words/*.txt.
  template <const std::string_view& list>
  bool mentions() const {
    return quillon::mentions<list>(Normalize(question));
  }
};

}  // namespace quillon::answers
