#include "answers/scopes.h"

#include <algorithm>
#include <set>

#include "answers/amounts.h"
#include "answers/companies_internal.h"
#include "answers/hours_internal.h"
#include "answers/intents.h"
#include "answers/names_and_places.h"
#include "answers/pay_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/scopes_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/places_internal.h"
#include "answers/words/sentences_internal.h"
#include "base/digest.h"
#include "judge/countries.h"
#include "judge/currencies.h"
#include "judge/places.h"
#include "profile/answer_keys.h"
#include "profile/languages.h"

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

std::string JobCountry(const jobs::Job& job, const profile::Profile& profile) {
  std::string country = judge::PostingCountry(job);
  const auto parts = PlaceParts(job.Location);
  if (!country.empty() || parts.empty()) return country;
  // "Selah, WA" may lie in Washington or in Western Australia: for who lives in one of the countries it is that one.
  if (std::string home = HomeCountry(profile); parts.size() == 2 && judge::StateOf(home, parts[1])) return home;
  if (!NamesSomewhere(job.Location) || judge::NamesPlace(job.Location)) return "";
  // And "Cork" is the one in Ireland for who lives, has worked or looks for work there.
  std::vector<std::string_view> his{profile.Basics.Location};
  his.insert(his.end(), profile.Preferences.Locations.begin(), profile.Preferences.Locations.end());
  for (const profile::Experience& role : profile.Experience) his.push_back(role.Location);
  for (const std::string_view place : his)
    if (std::string there = judge::CountryOf(place); !there.empty() && Normalize(CityOf(place)) == Normalize(parts[0]))
      return there;
  return "";
}

std::string JobCurrency(const jobs::Job& job, std::string_view country) {
  if (job.Pay)
    if (const std::string_view stated = text::trim(job.Pay->Currency); !stated.empty()) return text::upper(stated);
  return std::string(judge::CountryCurrency(country));
}

std::string InLanguageOf(const jobs::Job& job, std::string_view answer) {
  const std::string text = fmt::format("{} {}", job.Title, text::firstCharacters(job.DescriptionText, 1000));
  const Tongue tongue = tongueOf(text, judge::PostingCountry(job));
  const std::string country = judge::CountryNamed(answer);
  return country.empty() ? inTongue(answer, tongue) : countryIn(country, tongue);
}

std::string labelCountry(std::string_view label, std::string_view homeCountry) {
  if (std::string named = judge::TextCountry(withoutCodes(label)); !named.empty()) return named;
  return std::string(mentions<words::hisHome>(Normalize(label)) ? homeCountry : std::string_view());
}

// The one language that a question is about: a yes to English is none to "English and Spanish".
static std::string_view onlyLanguage(std::string_view label) {
  const std::string_view first = profile::LanguageOf(label);
  if (first.empty()) return {};
  const std::string normal = Normalize(label);
  for (const std::string_view name : profile::LanguageNames())
    if (HasPhrase(normal, name) && profile::LanguageOf(name) != first) return {};
  return first;
}

// ---- keys ---------------------------------------------------------------------------------------------------------

static constexpr std::string_view toEmployer = "to";  // before an employer's name

std::string scopedKey(std::string_view base, const Held& held) {
  if (!held.job.empty()) return profile::ScopedKey(base, held.job);
  if (!held.country.empty()) return profile::ScopedKey(base, held.country);
  if (!held.currency.empty())
    return profile::ScopedKey(base, text::trim(fmt::format("{} {} {}", held.currency, held.unit, held.about)));
  if (!held.about.empty()) return profile::ScopedKey(base, held.about);
  if (!held.to.empty()) return profile::ScopedKey(base, fmt::format("{} {}", toEmployer, companyCore(held.to)));
  return held.company.empty() ? std::string(base) : profile::ScopedKey(base, companyCore(held.company));
}

std::string answerKey(std::string_view intent, std::string_view label, const Held& held) {
  const Subject* const subject = subjectNamed(intent);
  if (!subject) return scopedKey(profile::QuestionKey(label), held);
  const std::string_view base = subject->key.empty() ? intent : subject->key;
  return scopedKey(held.job.empty() ? std::string(base) : fmt::format("{}_job", base), held);
}

bool isSaidToOne(std::string_view scope) {
  return scope.starts_with(toEmployer) && scope.substr(toEmployer.size()).starts_with('_');
}

std::string optionsScope(const std::vector<std::string>& options) {
  std::set<std::string> distinct;
  for (const std::string& option : options) distinct.insert(Normalize(option));
  return "of " + sha256Hex(text::join(distinct, "\n")).substr(0, 12);
}

// Whether pay is asked for who sends invoices, and not for an employee: "Pretensão salarial PJ".
static bool asksAsContractor(std::string_view question) {
  const std::string normal = Normalize(question);
  return mentions<words::asContractor>(normal) && !mentions<words::asEmployee>(normal);
}

std::string OwnKey(std::string_view label) { return text::isBlank(label) ? std::string() : answerKey("", label, {}); }

Held heldFor(std::string_view intent, const Said& said, const Setting& setting) {
  // What asks names it, else what stands around.
  const auto named = [&](auto&& name) {
    auto found = name(said.asks);
    return found.empty() ? name(said.all) : found;
  };
  const Subject* const subject = subjectNamed(intent);
  Held held;
  switch (subject ? subject->holds : Holds::Everywhere) {
    case Holds::Everywhere: break;
    case Holds::Language:
      held.about = onlyLanguage(profile::LanguageOf(said.asks).empty() ? said.all : said.asks);
      break;
    case Holds::Tool:
      held.about = read(intent, said, setting.company, tongueOf(said.asks, setting.jobCountry)).unknown;
      break;
    case Holds::Hours: held.about = std::to_string(hoursNamed(said.asks)); break;
    case Holds::Company:
      held.company = companyNamed(said.asks, setting.company);
      if (held.company.empty()) held.company = text::trim(setting.company);
      break;
    case Holds::Country:
      held.country = named([&](std::string_view text) { return labelCountry(text, setting.homeCountry); });
      if (held.country.empty()) held.country = setting.jobCountry;
      if (held.country.empty()) held.job = text::trim(setting.jobID);
      break;
    case Holds::Pay: {
      const std::string own = text::upper(text::trim(setting.salaryCurrency));
      held.currency = named(CurrencyIn);
      if (held.currency.empty()) held.currency = LocalMoneyIn(said.all, setting.jobCurrency);
      if (held.currency.empty()) held.currency = setting.jobCurrency;
      held.unit = payPeriod(said, held.currency.empty() ? own : held.currency).unit;
      if (held.currency.empty() && !held.unit.empty()) held.currency = own;
      if (asksAsContractor(said.asks)) held.about = "pj";
    }
  }
  return held;
}

// "In the last 24 hours" isn't true for ever.
static bool isPassing(std::string_view label) { return matches<words::inTheLastDays>(label); }

Means whomMeans(std::string_view label, std::string_view company) {
  constexpr uint32_t job = 1, employer = 2;
  static const Phrases words{{job, phrasesIn(words::ofThisJob)}, {employer, phrasesIn(words::ofThisEmployer)}};
  const uint32_t found = words.in(Normalize(label));
  if ((found & job) || isPassing(label)) return Means::Job;
  return (found & employer) || aboutCompany(label, company, false) ? Means::Employer : Means::Anybody;
}

Held toThisEmployer(std::string_view jobID, std::string_view company) {
  if (!companyCore(company).empty()) return {.company = std::string(company)};
  return {.job = std::string(text::trim(jobID))};
}

Held heldForWords(std::string_view intent, std::string_view label, const Said& said, bool understood,
                  const Setting& setting) {
  const std::string employer(text::trim(setting.company));
  const Held job{.job = std::string(text::trim(setting.jobID))}, here{.company = employer};
  const Means means = understood && !isPassing(label) ? Means::Anybody : whomMeans(label, employer);
  if (means == Means::Job) return job == Held() ? here : job;
  if (means == Means::Employer) return here == Held() ? job : here;
  Held held = heldFor(intent, said, setting);
  held.unit.clear();
  held.about.clear();
  if (held == Held() && !understood) held.to = employer;
  return held;
}

Scope scopeOf(std::string_view intent, std::string_view label, const Said& said, const Setting& setting) {
  const Subject* const subject = subjectNamed(intent);
  Held held = heldFor(intent, said, setting);
  Scope scope{.Country = held.country, .Currency = held.currency, .Company = held.company};
  if (!subject || intent == IntentPersonalData) {
    scope.Key = OwnKey(label);
    return scope;
  }
  // The profile itself holds what he wants for a year in his own currency.
  if (intent == IntentSalary && held.unit.empty() && text::equalFold(held.currency, text::trim(setting.salaryCurrency)))
    held = {};
  if (!subject->key.empty() || !held.job.empty()) scope.Key = answerKey(intent, label, held);
  return scope;
}

// ---- stored fields ------------------------------------------------------------------------------------------------

std::string intentOf(std::string_view intent, std::string_view fieldType, std::string_view label) {
  if (KnownIntent(intent)) return std::string(intent);
  return std::string(recognise(FieldTypeOf(fieldType), {label}, saidBy(label), "", tongueOf(label, "")).intent);
}

Scope ScopeOf(std::string_view fieldType, std::string_view label, std::string_view intent, const jobs::Job& job,
              const profile::Profile& profile) {
  const std::string clean = CleanLabel(label);
  const std::string home = HomeCountry(profile), country = JobCountry(job, profile),
                    currency = JobCurrency(job, country);
  return scopeOf(intentOf(intent, fieldType, clean), clean, saidBy(clean),
                 {.homeCountry = home,
                  .salaryCurrency = profile.Preferences.SalaryCurrency,
                  .jobID = job.ID,
                  .company = job.Company,
                  .jobCountry = country,
                  .jobCurrency = currency});
}

Description Describe(std::string_view fieldType, std::string_view label) {
  const std::string_view intent = Classify(FieldTypeOf(fieldType), {label});
  const std::string clean = CleanLabel(label);
  return {std::string(intent), scopeOf(intent, clean, saidBy(clean), {}).Key};
}

}  // namespace quillon::answers
