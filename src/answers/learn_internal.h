#pragma once
// An answer on its way into the profile.
#include <optional>
#include <string>
#include <string_view>

#include "answers/learn.h"
#include "answers/scopes_internal.h"

namespace quillon::answers {

struct Given {
  profile::Profile& profile;
  const LearnedAnswer& answer;
  const std::string label, value;  // clean
  const bool choice;               // among options
  std::string_view intent;         // empty: nobody knows
  Held held;                       // what the answer holds for
  bool reversed = false;           // the question asks for the opposite
  bool saysAll = false;            // it holds whatever this question meant: "84.000 por ano"

  // The value as the answer to what the subject asks: a yes to "I do not need a visa" is a no to the visa.
  std::string direct() const;
  // Saves it for a subject, in place of the last one.
  std::string_view save(std::string_view subject, const Held& holds, std::string text, std::string_view question = {});
  // For all questions of its subject, unless it is no answer to them.
  std::optional<std::string_view> forAll();
  void forget(std::string_view key);
  // Puts it into a part of the profile that is blank. What stands there is corrected for this form only: whoever wants
  // it for all changes the profile.
  std::optional<std::string_view> intoBlank(std::string& member);
  std::string_view forThisForm();
  // With the question's own words.
  std::string_view asQuestion(const Held& holds);
};

}  // namespace quillon::answers
