#pragma once
// What an answer holds for: read from the question's label, the job and the profile.
#include <string>
#include <string_view>

#include "answers/scopes.h"
#include "answers/tongues_internal.h"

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

// Whether the permission to work is at stake: its answers hold for a country, or for one job.
bool aboutPermission(std::string_view intent);

// The country that a label speaks of; "where you live" is the home country.
std::string labelCountry(std::string_view label, std::string_view homeCountry);
std::string countryTitle(std::string_view country);  // "United States"

// The one language that a question is about: a yes to English is none to "English and Spanish".
std::string_view onlyLanguage(std::string_view label);

// What an amount of money is paid for, as keys name it: "month", "week", "day", "hour"; empty for a year.
struct PayPeriod {
  std::string_view unit;
  bool stated = false;  // the question says so; else it is what one means where that currency is paid
};
PayPeriod payPeriod(std::string_view question, std::string_view currency);
// Whether one names pay by the month where this currency is used.
bool paidMonthly(std::string_view currency);

// An amount for a year with its currency and period, as people write it.
std::string yearlyPay(int64_t amount, std::string_view currency, Tongue tongue);

// An amount that names its currency.
std::string withCurrency(std::string_view amount, std::string_view currency);

std::string companyCore(std::string_view name);  // normalised, without legal forms
// By which of its names a text calls a company, normalised: all of it or the first word of "Acme Health". Or empty.
std::string companyIn(std::string_view text, std::string_view company);
bool sameCompany(std::string_view a, std::string_view b);
// Whether a text holds a telling word of a company's name: "Rede Santa Clara" of "Hospital Santa Clara".
bool sharesName(std::string_view company, std::string_view text);
// Whether a question speaks of the employer. With `staff`, words such as "employee" tell it too.
bool aboutCompany(std::string_view label, std::string_view company, bool staff);

// The key of the pay that one wants in this currency for a month, a week, a day or an hour.
std::string payKey(std::string_view currency, std::string_view unit);

// The key of an answer that was given for one job.
std::string jobScopedKey(std::string_view intent, std::string_view jobID);

// The kind of control that a stored field's type stands for.
std::string_view kindOfField(std::string_view fieldType);
// The stored intent when it is one, else what the label tells: nothing unless the whole label is understood.
std::string intentOf(std::string_view intent, std::string_view fieldType, std::string_view label);

}  // namespace quillon::answers
