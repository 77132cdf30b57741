#pragma once
// Some answers hold only for a country, a currency, a language, a company or one job. Their keys say so:
// "work_authorization:br", "desired_salary:eur", "needs_sponsorship_job:greenhouse_acme_4012".
// Countries are two small letters, currencies three capitals; empty: not known.
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"
#include "profile/profile.h"

namespace quillon::answers {

// Where the candidate lives.
std::string HomeCountry(const profile::Profile& profile);
// The other countries where he looks for work, at most four.
std::vector<std::string> TargetCountries(const profile::Profile& profile);
// The one country that the job is in; see judge::PostingCountry. Where only its town is told, his own places may tell
// it.
std::string JobCountry(const jobs::Job& job, const profile::Profile& profile);
std::string JobCurrency(const jobs::Job& job, std::string_view country);  // as JobCountry told it

// A saved answer in the language of the posting: "Yes" is "Sim" to an employer who writes Portuguese.
std::string InLanguageOf(const jobs::Job& job, std::string_view answer);

// Under which key the answer to a question is kept, and what it holds for. It travels with the field and comes back
// with the reviewed answer.
struct Scope {
  std::string Key, Country, Currency, Company;
  bool operator==(const Scope&) const = default;
};
// For a stored field. An unknown or empty intent is found from the label. Job and profile may be empty.
Scope ScopeOf(std::string_view fieldType, std::string_view label, std::string_view intent, const jobs::Job& job,
              const profile::Profile& profile);

// The key of an answer to the question with these very words, wherever it is asked. Empty for a blank one.
std::string OwnKey(std::string_view label);

// Intent and key of a stored field.
struct Description {
  std::string Intent, Key;
  bool operator==(const Description&) const = default;
};
Description Describe(std::string_view fieldType, std::string_view label);

}  // namespace quillon::answers
