#pragma once
// What an answer holds for: read from the question's label, the job and the profile.
#include <string>
#include <string_view>

#include "answers/companies_internal.h"
#include "answers/pay_internal.h"
#include "answers/scopes.h"

namespace quillon::answers {

// What of a job and a profile decides about scopes. All may be empty.
struct Setting {
  std::string_view homeCountry, salaryCurrency;  // of the profile
  std::string_view jobID, company, jobCountry, jobCurrency;
};
Scope scopeOf(std::string_view intent, std::string_view label, const Setting& setting);

// The key of an answer that is saved for this very wording. The scope is a currency, company or country where the same
// words may want another answer elsewhere, else empty.
std::string wordingKeyFor(std::string_view label, std::string_view scope);

// The scope of an answer that was chosen among these options, where the same question offers others elsewhere.
std::string optionsScope(const std::vector<std::string>& options);

// Whether the permission to work is at stake: its answers hold for a country, or for one job.
bool aboutPermission(std::string_view intent);

// The country that a label speaks of; "where you live" is the home country.
std::string labelCountry(std::string_view label, std::string_view homeCountry);
std::string countryTitle(std::string_view country);  // "United States"

// The one language that a question is about: a yes to English is none to "English and Spanish".
std::string_view onlyLanguage(std::string_view label);

// The key of an answer that was given for one job.
std::string jobScopedKey(std::string_view intent, std::string_view jobID);

// The kind of control that a stored field's type stands for.
std::string_view kindOfField(std::string_view fieldType);
// The stored intent when it is one, else what the label tells: nothing unless the whole label is understood.
std::string intentOf(std::string_view intent, std::string_view fieldType, std::string_view label);

}  // namespace quillon::answers
