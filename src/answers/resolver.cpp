#include "answers/resolver.h"

#include <algorithm>

#include "answers/amounts.h"
#include "answers/candidate_internal.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/options_internal.h"
#include "answers/scopes_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "profile/answer_keys.h"
#include "profile/qualifications.h"

namespace quillon::answers {
namespace {

constexpr std::string_view fromBank = "answer_bank", fromProfile = "profile", fromDefaults = "default";

Value answer(std::string_view text, std::string_view source) {
  text = text::trim(text);
  return text.empty() ? Value() : Value{std::string(text), std::string(source)};
}
Value answer(const std::string* saved) { return saved ? answer(*saved, fromBank) : Value(); }

Polarity polarityOf(const Value& value) { return PolarityOf(Normalize(value.Text)); }

// Whether a question asks for all years of work: not for those with one tool or in one trade, nor for the candidate's
// age.
bool asksForAllYears(std::string_view label) {
  static const WordIndex work({"experience", "experiencia", "professional", "profissional", "profesional", "work",
                               "worked", "working", "trabalho", "trabajo", "laboral", "career", "yoe"});
  static const WordIndex beside(
      {"how",      "many",   "much", "year",      "number", "total",  "overall", "relevant", "related", "role",   "job",
       "position", "field",  "full", "time",      "ano",    "quanto", "cuanto",  "tempo",    "tiempo",  "possui", "tem",
       "tiene",    "tienes", "area", "relevante", "cargo",  "vaga",   "funcao",  "puesto",   "geral",   "general"});
  const Words words = questionWords(Normalize(label));
  const auto aboutWork = [](const std::string& word) { return work.find(word) >= 0; };
  return std::ranges::any_of(words, aboutWork) &&
         std::ranges::all_of(words, [&](const std::string& word) { return aboutWork(word) || beside.find(word) >= 0; });
}

}  // namespace

struct Resolver::Salary {
  Value value;
  bool fits = false;  // the amount is in the currency that the question is about
};

Resolver::Resolver(const Applicant& applicant)
    : Resolver(Prepare(applicant.Profile), applicant.Job, applicant.CoverLetterText) {}

Resolver::Resolver(std::shared_ptr<const Candidate> candidate, jobs::Job job, std::string coverLetterText)
    : candidate_(std::move(candidate)),
      job_(std::move(job)),
      coverLetterText_(std::move(coverLetterText)),
      country_(JobCountry(job_)),
      currency_(JobCurrency(job_)) {}

const profile::Profile& Resolver::Profile() const { return candidate_->profile; }

// ---- by intent ----------------------------------------------------------------------------------------------------

Value Resolver::ValueOf(std::string_view intent, std::string_view label) const {
  if (intent == IntentSalary) return salary(label).value;
  if (intent == IntentHybridOK || intent == IntentOnsiteOK || intent == IntentRemoteOK) return workMode(intent, label);
  if (intent == IntentSponsorship || intent == IntentWorkAuthorization) return byCountry(intent, label);
  if (intent == IntentAuthorizedWithoutSponsorship) return withoutSponsorship(label);
  if (intent == IntentLanguageLevel) return language(label);
  if (intent == IntentPreviouslyWorkedHere) return workedHere(label);
  if (intent == IntentRelatedToEmployee && !aboutCompany(label, job_.Company, true)) return {};
  if (intent == IntentYearsExperience && !asksForAllYears(label)) return {};
  if (intent == IntentTravel) {
    Value value = saved(ValueSpecOf(intent).Key);
    if (const auto fits = travelFits(value.Text, label)) value.Text = *fits;
    return value;
  }
  return general(intent);
}

Value Resolver::general(std::string_view intent) const {
  const auto& [key, fixed, noLLM] = ValueSpecOf(intent);
  if (Value value = answer(candidate_->under(key))) return value;
  if (Value value = answer(ofProfile(intent), fromProfile)) return value;
  if (Value value = answer(candidate_->suggested(key), fromProfile)) return value;
  return answer(candidate_->byDefault(key), fixed ? fromDefaults : fromProfile);
}

std::string Resolver::ofProfile(std::string_view intent) const {
  const profile::Basics& basics = Profile().Basics;
  if (intent == IntentFirstName) return SplitName(basics.Name).First;
  if (intent == IntentLastName) return SplitName(basics.Name).Rest;
  if (intent == IntentFullName) return basics.Name;
  if (intent == IntentEmail) return basics.Email;
  if (intent == IntentPhone) return basics.Phone;
  if (intent == IntentLocation) return basics.Location;
  if (intent == IntentCity) return CityOf(basics.Location);
  if (intent == IntentCountry) return CountryPartOf(basics.Location);
  if (intent == IntentCoverLetterText) return coverLetterText_;
  if (intent == IntentCurrentCompany || intent == IntentCurrentTitle) {
    const auto& roles = Profile().Experience;
    if (roles.empty()) return "";
    const auto current = std::ranges::find(roles, true, &profile::Experience::Current);
    const profile::Experience& role = current == roles.end() ? roles.front() : *current;
    return intent == IntentCurrentCompany ? role.Company : role.Title;
  }
  return "";
}

Value Resolver::saved(std::string_view key) const {
  if (Value value = answer(candidate_->under(key))) return value;
  return answer(candidate_->suggested(key), fromProfile);
}

Value Resolver::underScope(std::string_view key, std::string_view scope) const {
  return answer(candidate_->under(profile::ScopedKey(key, scope)));
}

Value Resolver::workMode(std::string_view intent, std::string_view label) const {
  Value value = saved(ValueSpecOf(intent).Key);
  if (!value && intent == IntentOnsiteOK) {
    // A few days a week in the office is hybrid work.
    static const Phrases someDays{"days a week",      "day a week",     "days per week",    "times a week",
                                  "twice a week",     "once a week",    "of the time",      "dias por semana",
                                  "vezes por semana", "dias na semana", "dias a la semana", "veces por semana",
                                  "percent",          "hybrid",         "hibrido"};
    if (someDays.in(Normalize(label))) value = saved(ValueSpecOf(IntentHybridOK).Key);
  }
  if (!value || intent == IntentRemoteOK || polarityOf(value) != Polarity::Yes) return value;
  // A yes to the office holds for the places where he would work, not for any other that the question names.
  const judge::Within places = judge::PlacesWithin(label, candidate_->places);
  return !places.Found || places.Inside ? value : Value();
}

std::string Resolver::countryFor(std::string_view label) const {
  std::string named = labelCountry(label, candidate_->homeCountry);
  return named.empty() ? country_ : named;
}

Value Resolver::byCountry(std::string_view intent, std::string_view label) const {
  const std::string country = countryFor(label);
  if (country.empty()) return forJob(intent);
  const std::string_view key = ValueSpecOf(intent).Key;
  if (Value value = underScope(key, country)) return value;
  // What the profile says of this holds where the candidate lives.
  return country == candidate_->homeCountry ? answer(candidate_->byDefault(key), fromProfile) : Value();
}

Value Resolver::forJob(std::string_view intent) const {
  const std::string_view id = text::trim(job_.ID);
  return id.empty() ? Value() : answer(candidate_->under(jobScopedKey(intent, id)));
}

Value Resolver::withoutSponsorship(std::string_view label) const {
  if (countryFor(label).empty())
    if (Value value = forJob(IntentAuthorizedWithoutSponsorship)) return value;
  const Value authorized = byCountry(IntentWorkAuthorization, label), sponsored = byCountry(IntentSponsorship, label);
  if (polarityOf(sponsored) == Polarity::Yes) return answer("No", sponsored.Source);
  if (polarityOf(authorized) == Polarity::Yes && polarityOf(sponsored) == Polarity::No)
    return answer("Yes", authorized.Source);
  return {};
}

std::string Resolver::currencyFor(std::string_view label) const {
  const std::string_view named = CurrencyIn(label);
  return named.empty() ? currency_ : std::string(named);
}

Resolver::Salary Resolver::salary(std::string_view label) const {
  const std::string currency = currencyFor(label);
  const std::string_view key = ValueSpecOf(IntentSalary).Key;
  const std::string own = text::upper(text::trim(Profile().Preferences.SalaryCurrency));
  if (!currency.empty())
    if (const Value value = underScope(key, currency))
      return {answer(withCurrency(value.Text, currency), fromBank), true};
  return {answer(candidate_->byDefault(key), fromProfile), currency.empty() || currency == own};
}

Value Resolver::language(std::string_view label) const {
  const std::string_view language = onlyLanguage(label);
  if (language.empty()) return {};
  if (Value value = underScope(ValueSpecOf(IntentLanguageLevel).Key, language)) return value;
  const profile::Language* const known = Profile().FindLanguage(language);
  return known ? answer(known->Level, fromProfile) : Value();
}

Value Resolver::workedHere(std::string_view label) const {
  const std::string_view company = text::trim(job_.Company);
  if (company.empty() || !aboutCompany(label, company, false)) return {};
  if (Value value = underScope(ValueSpecOf(IntentPreviouslyWorkedHere).Key, companyCore(company))) return value;
  for (const profile::Experience& role : Profile().Experience)
    if (sameCompany(role.Company, company)) return {};  // the candidate knows what to say
  return answer("No", fromProfile);
}

// ---- for a control ------------------------------------------------------------------------------------------------

Value Resolver::Want(std::string_view intent, std::string_view label, const Control& control) const {
  if (intent == IntentIgnore) return {};
  const std::string normal = Normalize(label);

  // The answer to this very question. Where another country or company may hide behind the same words, only one that
  // was given for this one.
  const bool permission = aboutPermission(intent);
  const bool elsewhere = permission || (intent == IntentPreviouslyWorkedHere && !text::trim(job_.Company).empty());
  const std::string scope = wordingScope(intent, label);
  if (intent == IntentCoverLetterText) {
    // The user's own letter for this job, then the tailored one. What he once wrote for want of a letter comes last.
    if (Value value = answer(candidate_->forLabel(label, text::trim(job_.ID)))) return value;
    if (Value value = general(intent)) return value;
  }
  if (!normal.empty() && scope.empty() && candidate_->hasScoped())
    if (Value value = answer(candidate_->forLabel(label, companyCore(job_.Company)))) return value;
  if (!normal.empty() && (!permission || !scope.empty()))
    if (Value value = answer(candidate_->forLabel(label, scope))) return value;
  if (!elsewhere)
    if (Value value = answer(candidate_->forQuestion(normal))) return value;

  if (intent == IntentSalary) {
    Salary known = salary(label);
    const bool freeText = control.Kind == "text" || control.Kind == "textarea";
    if (known.value && !known.fits && (!freeText || control.Type == "number" || NumericOnly(label))) return {};
    if (known.value) return std::move(known.value);
  } else if (Value value = ValueOf(intent, label)) {
    // "I do not need a visa": what is known about the visa is turned round.
    const std::string& statement = control.LoneCheckbox() ? control.Options[0].Label : std::string();
    if (denies(statement.empty() ? normal : Normalize(statement))) {
      const Polarity polarity = polarityOf(value);
      if (polarity == Polarity::Yes) value.Text = "No";
      if (polarity == Polarity::No) value.Text = "Yes";
    }
    return value;
  }

  if (elsewhere || ValueSpecOf(intent).NoLLM || control.LoneCheckbox()) return {};
  Value alike = answer(candidate_->forWording(wordingKey(normal)));
  alike.Loose = bool(alike);
  return alike;
}

std::string Resolver::wordingScope(std::string_view intent, std::string_view label) const {
  if (intent == IntentSalary) return currencyFor(label);
  if (intent == IntentPreviouslyWorkedHere || intent == IntentRelatedToEmployee) return companyCore(job_.Company);
  return aboutPermission(intent) ? countryFor(label) : std::string();
}

std::string_view Resolver::JobPart(std::string_view intent) const {
  if (aboutPermission(intent)) return country_.empty() ? job_.ID : country_;
  if (intent == IntentSalary) return currency_;
  if (intent == IntentPreviouslyWorkedHere || intent == IntentRelatedToEmployee) return job_.Company;
  return candidate_->hasScoped() ? std::string_view(job_.Company) : std::string_view();
}

Scope Resolver::ScopeOf(std::string_view intent, std::string_view label) const {
  return scopeOf(intent, label,
                 {.homeCountry = candidate_->homeCountry,
                  .salaryCurrency = Profile().Preferences.SalaryCurrency,
                  .jobID = job_.ID,
                  .company = job_.Company,
                  .jobCountry = country_,
                  .jobCurrency = currency_});
}

store::FieldResult Resolver::Describe(const Control& control, std::string_view mapped) const {
  store::FieldResult field;
  field.Label = CleanLabel(control.Label);
  if (field.Label.empty()) field.Label = CleanLabel(control.Placeholder);
  field.FieldType = FieldTypeOf(control.Kind);
  field.Required = control.Required;

  const std::string name = Humanize(control.Name);
  std::vector<std::string_view> texts{control.Label, control.Placeholder, name,
                                      AutocompleteLabel(control.Autocomplete)};
  std::string together;
  if (control.LoneCheckbox()) {
    const std::string& option = control.Options[0].Label;
    together = fmt::format("{} {}", control.Label, option);
    texts.insert(texts.end(), {option, together});
  }
  field.Intent = Classify(control.Kind, texts);
  // A consent is recognised by its own words or not at all: the service doesn't decide what the candidate agreed to.
  if (field.Intent.empty() && KnownIntent(mapped) && mapped != IntentRecruitmentDataConsent) field.Intent = mapped;

  Scope scope = ScopeOf(field.Intent, field.Label);
  field.Key = std::move(scope.Key);
  field.Country = std::move(scope.Country);
  field.Currency = std::move(scope.Currency);
  field.Company = std::move(scope.Company);
  if (control.Kind != "combobox") field.Options = OptionLabels(control.Options);
  return field;
}

}  // namespace quillon::answers
