#include "answers/scopes.h"

#include <algorithm>
#include <set>

#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/reading_internal.h"
#include "answers/scopes_internal.h"
#include "answers/wording.h"
#include "base/digest.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "profile/answer_keys.h"
#include "profile/qualifications.h"

namespace quillon::answers {

// ---- countries and currencies -------------------------------------------------------------------------------------

std::string HomeCountry(const profile::Profile& profile) {
  for (const profile::Answer& answer : profile.Answers)
    if (answer.Key == "home_country")
      if (std::string country = judge::CountryOf(answer.Text); !country.empty()) return country;
  return judge::CountryOf(profile.Basics.Location);
}

std::vector<std::string> TargetCountries(const profile::Profile& profile) {
  const std::string home = HomeCountry(profile);
  std::vector<std::string> countries;
  for (const std::string& location : profile.Preferences.Locations)
    if (std::string country = judge::CountryOf(location); countries.size() < 4 && !country.empty() && country != home &&
                                                          std::ranges::find(countries, country) == countries.end())
      countries.push_back(std::move(country));
  return countries;
}

std::string JobCountry(const jobs::Job& job) { return judge::PostingCountry(job); }

std::string JobCurrency(const jobs::Job& job, std::string_view country) {
  if (job.Pay)
    if (const std::string_view stated = text::trim(job.Pay->Currency); !stated.empty()) return text::upper(stated);
  return std::string(CountryCurrency(country));
}

std::string InLanguageOf(const jobs::Job& job, std::string_view answer) {
  const std::string text = fmt::format("{} {}", job.Title, text::firstCharacters(job.DescriptionText, 1000));
  const Tongue tongue = tongueOf(text, JobCountry(job));
  const std::string country = judge::CountryNamed(answer);
  return country.empty() ? inTongue(answer, tongue) : countryIn(country, tongue);
}

std::string_view CountryCurrency(std::string_view country) {
  // "us USD": each entry has 7 characters with its blank.
  static constexpr std::string_view currencies =
      "us USD ca CAD mx MXN br BRL ar ARS cl CLP co COP pe PEN uy UYU gb GBP ch CHF pl PLN cz CZK hu HUF ro RON bg BGN "
      "se SEK no NOK dk DKK is ISK il ILS tr TRY ae AED sa SAR za ZAR in INR cn CNY jp JPY kr KRW sg SGD au AUD nz NZD "
      "hk HKD tw TWD ph PHP id IDR my MYR th THB vn VND ua UAH rs RSD eg EGP ng NGN ke KES "
      "ie EUR fr EUR de EUR es EUR pt EUR it EUR nl EUR be EUR lu EUR at EUR fi EUR gr EUR sk EUR si EUR ee EUR lv EUR "
      "lt EUR mt EUR cy EUR hr EUR ";
  const std::string code = text::lower(text::trim(country));
  for (size_t at = 0; code.size() == 2 && at < currencies.size(); at += 7)
    if (currencies.substr(at, 2) == code) return currencies.substr(at + 3, 3);
  return {};
}

std::string labelCountry(std::string_view label, std::string_view homeCountry) {
  if (std::string named = judge::TextCountry(withoutCodes(label)); !named.empty()) return named;
  static const Phrases home{"your location",
                            "your current location",
                            "your country",
                            "where you live",
                            "where you reside",
                            "where you are based",
                            "where you currently live",
                            "country of residence",
                            "country you live in",
                            "sua localizacao",
                            "seu pais",
                            "onde voce mora",
                            "onde voce reside",
                            "pais de residencia",
                            "tu ubicacion",
                            "tu pais",
                            "donde vives",
                            "donde resides"};
  return std::string(home.in(Normalize(label)) ? homeCountry : std::string_view());
}

std::string countryTitle(std::string_view country) {
  std::string title;
  for (const std::string_view word : text::fields(judge::CountryName(country))) {
    if (!title.empty()) title += ' ';
    const text::Decoded first = text::decode(word);
    if (word == "and" || word == "of") {
      title += word;
    } else {
      text::append(title, text::upper(first.rune));
      title += word.substr(size_t(first.size));
    }
  }
  return title;
}

std::string_view onlyLanguage(std::string_view label) {
  const std::string_view first = profile::LanguageOf(label);
  if (first.empty()) return {};
  const std::string normal = Normalize(label);
  for (const std::string_view name : profile::LanguageNames())
    if (HasPhrase(normal, name) && profile::LanguageOf(name) != first) return {};
  return first;
}

// ---- keys ---------------------------------------------------------------------------------------------------------

std::string jobScopedKey(std::string_view intent, std::string_view jobID) {
  const std::string_view key = ValueSpecOf(intent).Key;
  return profile::ScopedKey(fmt::format("{}_job", key.empty() ? intent : key), jobID);
}

std::string wordingKeyFor(std::string_view label, std::string_view scope) {
  std::string key = profile::QuestionKey(label);
  return scope.empty() ? key : profile::ScopedKey(key, scope);
}

std::string optionsScope(const std::vector<std::string>& options) {
  std::set<std::string> distinct;
  for (const std::string& option : options) distinct.insert(Normalize(option));
  return "of " + sha256Hex(text::join(distinct, "\n")).substr(0, 12);
}

bool aboutPermission(std::string_view intent) {
  return intent == IntentWorkAuthorization || intent == IntentSponsorship ||
         intent == IntentAuthorizedWithoutSponsorship;
}

Scope scopeOf(std::string_view intent, std::string_view label, const Setting& setting) {
  Scope scope{.Key = KeyOf(intent, label)};
  if (intent == IntentSalary) {
    scope.Currency = CurrencyIn(label);
    if (scope.Currency.empty()) scope.Currency = setting.jobCurrency;
    const std::string own = text::upper(text::trim(setting.salaryCurrency));
    const PayPeriod period = payPeriod(label, scope.Currency.empty() ? own : scope.Currency);
    if (scope.Currency.empty() && !period.unit.empty()) scope.Currency = own;
    if (!period.unit.empty())
      scope.Key = payKey(scope.Currency, period.unit);
    else if (!scope.Currency.empty() && !text::equalFold(scope.Currency, text::trim(setting.salaryCurrency)))
      scope.Key = profile::ScopedKey(scope.Key, scope.Currency);
  } else if (intent == IntentLanguageLevel) {
    if (const std::string_view language = onlyLanguage(label); !language.empty())
      scope.Key = profile::ScopedKey(scope.Key, language);
  } else if (intent == IntentPreviouslyWorkedHere) {
    scope.Company = text::trim(setting.company);
    if (!scope.Company.empty()) scope.Key = profile::ScopedKey(scope.Key, companyCore(scope.Company));
  } else if (intent == IntentRelatedToEmployee) {
    scope.Company = text::trim(setting.company);
  } else if (aboutPermission(intent)) {
    scope.Country = labelCountry(label, setting.homeCountry);
    if (scope.Country.empty()) scope.Country = setting.jobCountry;
    if (scope.Country.empty()) {
      if (const std::string_view id = text::trim(setting.jobID); !id.empty()) scope.Key = jobScopedKey(intent, id);
    } else if (intent != IntentAuthorizedWithoutSponsorship) {
      scope.Key = profile::ScopedKey(scope.Key, scope.Country);
    }
  }
  return scope;
}

// ---- stored fields ------------------------------------------------------------------------------------------------

std::string_view kindOfField(std::string_view fieldType) {
  for (const std::string_view same : {"file", "radio", "select", "checkbox", "textarea"})
    if (fieldType == same) return same;
  return "text";
}

std::string intentOf(std::string_view intent, std::string_view fieldType, std::string_view label) {
  if (KnownIntent(intent)) return std::string(intent);
  return std::string(subjectOf(kindOfField(fieldType), {label}, label, "", tongueOf(label, "")).intent);
}

Scope ScopeOf(std::string_view fieldType, std::string_view label, std::string_view intent, const jobs::Job& job,
              const profile::Profile& profile) {
  const std::string clean = CleanLabel(label);
  const std::string home = HomeCountry(profile), country = JobCountry(job), currency = JobCurrency(job, country);
  return scopeOf(intentOf(intent, fieldType, clean), clean,
                 {.homeCountry = home,
                  .salaryCurrency = profile.Preferences.SalaryCurrency,
                  .jobID = job.ID,
                  .company = job.Company,
                  .jobCountry = country,
                  .jobCurrency = currency});
}

Description Describe(std::string_view fieldType, std::string_view label) {
  const std::string_view intent = Classify(kindOfField(fieldType), {label});
  return {std::string(intent), scopeOf(intent, CleanLabel(label), {}).Key};
}

}  // namespace quillon::answers
