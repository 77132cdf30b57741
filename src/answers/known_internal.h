#pragma once
// What is known when a form asks: the candidate's answers and profile, and the job that the form is for.
#include <string>
#include <string_view>

#include "answers/candidate_internal.h"
#include "answers/options.h"
#include "answers/resolver.h"

namespace quillon::answers {

inline constexpr std::string_view fromBank = "answer_bank", fromProfile = "profile", fromDefaults = "default";

// Empty for a blank text.
Value answer(std::string_view text, std::string_view source);
// A saved one, or empty.
Value answer(const std::string* saved);
Polarity polarityOf(const Value& value);

struct Known {
  const Candidate& candidate;
  const jobs::Job& job;
  std::string_view coverLetterText, country, currency;  // the job's

  const profile::Profile& profile() const { return candidate.profile; }

  // Under an answer's key: what he saved, else what the profile implies.
  Value saved(std::string_view key) const;
  Value underScope(std::string_view key, std::string_view scope) const;
  // By the intent alone, whatever else the question says: saved, from the profile, or a default.
  Value general(std::string_view intent) const;

  // Those that a question names, else the job's; or empty.
  std::string countryFor(std::string_view question) const;
  std::string currencyFor(std::string_view question) const;
};

}  // namespace quillon::answers
