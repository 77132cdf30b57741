#pragma once
// A profile with its answers folded, so that the fields of a thousand forms can be looked up in them.
#include <string>
#include <string_view>
#include <vector>

#include "answers/saved_answers_internal.h"

namespace quillon::answers {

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

}  // namespace quillon::answers
