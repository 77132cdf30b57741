#include "answers/resolver.h"

#include <algorithm>

#include "answers/amounts.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/phones_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"
#include "base/phrases.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

// The answer to the opposite question. Who would travel "up to 25%" has no problem with travelling.
Value turned(Value value) {
  const Polarity polarity = polarityOf(value);
  if (polarity == Polarity::No)
    value.Text = "Yes";
  else if (polarity == Polarity::Yes || text::contains(value.Text, "%"))
    value.Text = "No";
  else if (polarity == Polarity::None)
    return {};
  return value;
}

// Whether only digits go into a field.
bool typesNumber(const Control& control, std::string_view question) {
  return control.Type == "number" || NumericOnly(question);
}

// All that the form says of a control: its label, the statement of a lone box, the help text, and a heading that names
// other people: "Emergency contact".
std::string wholeQuestion(std::string_view label, const Control& control) {
  std::string question(label);
  if (control.LoneCheckbox() && Normalize(control.Options[0].Label) != Normalize(label))
    question += ". " + control.Options[0].Label;
  if (const std::string beside = SaidBeside(control); !beside.empty()) question += ". " + beside;
  return question;
}

// What is written about a control, the most telling text first.
struct Written {
  const std::string name, together;
  std::vector<std::string_view> texts;
  Written(const Control& control, std::string_view label)
      : name(Humanize(control.Name)),
        together(control.LoneCheckbox() ? fmt::format("{} {}", label, control.Options[0].Label) : ""),
        texts{label, control.Placeholder, name, AutocompleteLabel(control.Autocomplete)} {
    if (control.LoneCheckbox()) texts.insert(texts.end(), {control.Options[0].Label, together});
  }
  Written(const Written&) = delete;
};

}  // namespace

Resolver::Resolver(const Applicant& applicant)
    : Resolver(Prepare(applicant.Profile), applicant.Job, applicant.CoverLetterText) {}

Resolver::Resolver(std::shared_ptr<const Candidate> candidate, jobs::Job job, std::string coverLetterText)
    : candidate_(std::move(candidate)),
      job_(std::move(job)),
      coverLetterText_(std::move(coverLetterText)),
      country_(JobCountry(job_)),
      currency_(JobCurrency(job_, country_)) {}

const profile::Profile& Resolver::Profile() const { return candidate_->profile; }

Known Resolver::known() const { return {*candidate_, job_, coverLetterText_, country_, currency_}; }

// ---- by intent ----------------------------------------------------------------------------------------------------

Value Resolver::ValueOf(std::string_view intent, std::string_view label) const {
  const Known known = this->known();
  if (intent == IntentSalary) return wishedPay(known, label).value;
  if (intent == IntentHybridOK || intent == IntentOnsiteOK || intent == IntentRemoteOK)
    return workMode(known, intent, label);
  if (intent == IntentSponsorship || intent == IntentWorkAuthorization) return workPermission(known, intent, label);
  if (intent == IntentAuthorizedWithoutSponsorship) return withoutSponsorship(known, label);
  if (intent == IntentLanguageLevel) return languageLevel(known, label);
  if (intent == IntentPreviouslyWorkedHere) return workedHere(known, label);
  if (intent == IntentRelatedToEmployee && !aboutCompany(label, job_.Company, true)) return {};
  if (intent == IntentYearsExperience) return yearsOfExperience(known, label);
  if (intent == IntentTravel) return travel(known, label);
  if (intent == IntentRelocation) return relocation(known, label);
  if ((intent == IntentLocation || intent == IntentCity || intent == IntentCountry) && namesPlace(label))
    return livesThere(known, label);
  if (intent == IntentCountry && asksDialCode(label) && !dialsLikeHome(Profile().Basics.Phone, candidate_->homeCountry))
    return {};
  // What is the surname in Portugal is a nickname in Brazil.
  if (intent == IntentLastName && country_ == "br" && Normalize(label) == "apelido") return {};
  return known.general(intent);
}

// ---- for a control ------------------------------------------------------------------------------------------------

Reading Resolver::readingOf(std::string_view intent, std::string_view label, const Control& control) const {
  const std::string question = wholeQuestion(label, control);
  const Reading reading = read(intent, question, job_.Company, tongueOf(question, country_));
  if (reading.whole) return reading;
  // What the rules don't find in these words was told by the site's own description, or by the service.
  const auto guesses = Guesses(control.Kind, Written(control, label).texts);
  if (std::ranges::find(guesses, intent) != guesses.end()) return reading;
  return {.whole = !intent.empty(), .reversed = denies(Normalize(question))};
}

Value Resolver::savedFor(std::string_view intent, std::string_view label, std::string_view question,
                         const Control& control) const {
  const std::string normal = Normalize(label);
  const bool scoped = candidate_->hasScoped();
  // Where another country or company may hide behind the same words, only an answer that was given for this one.
  const bool permission = aboutPermission(intent);
  const std::string scope = wordingScope(intent, question);
  if (!normal.empty() && scoped && !text::isBlank(job_.ID))
    if (Value value = answer(candidate_->forLabel(label, text::trim(job_.ID)))) return value;
  if (!normal.empty() && scoped && scope.empty() && !control.Options.empty())
    if (Value value = answer(candidate_->forLabel(label, optionsScope(Labels(control.Options))))) return value;
  // After the user's own letter for this job the tailored one. What he once wrote for want of a letter comes last.
  if (intent == IntentCoverLetterText)
    if (Value value = known().general(intent)) return value;
  if (!normal.empty() && scope.empty() && scoped)
    if (Value value = answer(candidate_->forLabel(label, companyCore(job_.Company)))) return value;
  if (!normal.empty() && (!permission || !scope.empty()))
    if (Value value = answer(candidate_->forLabel(label, scope))) return value;
  return differsElsewhere(intent) ? Value() : answer(candidate_->forQuestion(normal));
}

std::optional<Value> Resolver::understood(const Reading& reading, std::string_view intent, std::string_view question,
                                          const Control& control) const {
  const bool text = typesText(control);
  if (intent == IntentSalary) {
    WishedPay pay = wishedPay(known(), question);
    if (!pay.value) return std::nullopt;
    const bool number = !text || typesNumber(control, question);
    return pay.fits || !number ? std::move(pay.value) : Value();
  }
  Value value = ValueOf(intent, question);
  if (!value) return std::nullopt;
  // "I do not need a visa": what is known about the visa is turned round.
  if (reading.reversed) value = turned(std::move(value));
  if (intent == IntentRelocation && livesHere(control, Profile().Basics.Location, job_.Location)) return Value();
  if (reading.details && text && polarityOf(value) != Polarity::No) return Value();
  if (!text && control.Kind != "combobox") return value;
  return typedAnswer(known(), intent, question, std::move(value), control);
}

Value Resolver::Want(std::string_view intent, std::string_view label, const Control& control) const {
  if (intent == IntentIgnore) return {};
  const std::string question = wholeQuestion(label, control);
  const Tongue tongue = tongueOf(question, country_);
  const auto inForm = [&](Value value) {
    if (typesText(control)) value.Text = inTongue(value.Text, tongue);
    return value;
  };
  if (Value value = savedFor(intent, label, question, control)) return inForm(std::move(value));
  if (const Reading reading = readingOf(intent, label, control); reading.whole)
    if (std::optional<Value> value = understood(reading, intent, question, control)) return *std::move(value);

  if (Value fact = answer(factFor({question, control, *candidate_, job_.Company, currency_, tongue}), fromProfile))
    return inForm(std::move(fact));

  if (differsElsewhere(intent) || ValueSpecOf(intent).NoLLM || control.LoneCheckbox()) return {};
  Value alike = answer(candidate_->forWording(wordingKey(Normalize(label))));
  alike.Loose = bool(alike);
  return inForm(std::move(alike));
}

bool Resolver::Contradicts(std::string_view intent, std::string_view label, const Control& control,
                           std::string_view said) const {
  if (intent != IntentSalary) return false;
  const std::string question = wholeQuestion(label, control);
  return contradictsWish(known(), question, said, typesText(control) && typesNumber(control, question));
}

bool Resolver::differsElsewhere(std::string_view intent) const {
  return aboutPermission(intent) || (intent == IntentPreviouslyWorkedHere && !text::isBlank(job_.Company));
}

std::string Resolver::wordingScope(std::string_view intent, std::string_view label) const {
  if (intent == IntentSalary) return known().currencyFor(label);
  if (intent == IntentPreviouslyWorkedHere || intent == IntentRelatedToEmployee) return companyCore(job_.Company);
  if (!aboutPermission(intent)) return {};
  const std::string country = known().countryFor(label);
  return country.empty() ? std::string(text::trim(job_.ID)) : country;
}

bool Resolver::AsksOnlyFor(std::string_view intent, std::string_view label) const {
  return !intent.empty() && read(intent, label, job_.Company, tongueOf(label, country_)).general;
}

std::string_view Resolver::JobPart(std::string_view intent) const {
  if (intent == IntentOnsiteOK || intent == IntentHybridOK || intent == IntentRelocation) return job_.Location;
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

  const std::string question = wholeQuestion(field.Label, control);
  const Subject subject = subjectOf(control.Kind, Written(control, control.Label).texts, question, job_.Company,
                                    tongueOf(question, country_));
  field.Intent = subject.intent;
  // The service may tell what the words don't. A consent is recognised by its own words or not at all: the service
  // doesn't decide what the candidate agreed to.
  if (!subject.guessed && KnownIntent(mapped) && mapped != IntentRecruitmentDataConsent) field.Intent = mapped;

  Scope scope = ScopeOf(field.Intent, ValueSpecOf(field.Intent).Key.empty() ? field.Label : question);
  field.Key = std::move(scope.Key);
  field.Country = std::move(scope.Country);
  field.Currency = std::move(scope.Currency);
  field.Company = std::move(scope.Company);
  if (control.Kind != "combobox") field.Options = OptionLabels(control.Options);
  return field;
}

}  // namespace quillon::answers
