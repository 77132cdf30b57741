#pragma once
// What is known when a form asks: the candidate's answers and profile, and the job that the form is for.
#include <string>
#include <string_view>

#include "answers/candidate_internal.h"
#include "answers/options.h"
#include "answers/scopes_internal.h"
#include "answers/sentences_internal.h"
#include "answers/tongues_internal.h"
#include "answers/value.h"

namespace quillon::answers {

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
  Held held = {};                 // what its answer holds for
  const Said* written = nullptr;  // all that the form says

  const Candidate& candidate() const { return known.candidate; }
  const profile::Profile& profile() const { return known.profile(); }
  const Said& said() const { return *written; }
};

}  // namespace quillon::answers
