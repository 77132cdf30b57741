#include "answers/for_service.h"

#include <algorithm>

#include "answers/amounts.h"
#include "answers/companies_internal.h"
#include "answers/dates.h"
#include "answers/intents.h"
#include "answers/reading_internal.h"
#include "answers/scopes_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "answers/words/identity_internal.h"
#include "answers/words/labels_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/written.h"
#include "judge/countries.h"
#include "profile/answer_keys.h"

namespace quillon::answers {
namespace {

// The subject whose saved answers have this key, or null.
const Subject* subjectOf(std::string_view key) {
  const auto subject = std::ranges::find(subjects(), key, &Subject::key);
  return key.empty() || subject == subjects().end() ? nullptr : &*subject;
}

// "Passport number", "National Insurance number": what identifies him.
bool namesNumberOfHis(std::string_view normal) {
  static const Phrases numbers = phrasesOf(words::numbersOfHis);
  return numbers.in(normal);
}

// "12 March 2027, 17:30" has many digits, and is no number. "12-3456" is one, and no month.
bool isDay(std::string_view text) {
  const auto day = ReadDate(text, Time());
  return day && day->Year >= 1900 && day->Year < 2100 && day->Month > 0;
}

// Whether an answer may tell who he is. So may any longer number, whatever it is called, unless the question is
// understood: an amount.
bool identifies(const profile::Answer& answer) {
  constexpr size_t shortNumber = 4;
  const Subject* const saved = subjectOf(profile::SplitScopedKey(answer.Key).Base);
  const Subject* const asked = subjectNamed(soleSubject(answer.Question, "", tongueOf(answer.Question, "")).intent);
  const auto tells = [](const Subject* subject) { return subject && subject->is(trait::identifies); };
  return tells(saved) || tells(asked) ||
         std::ranges::any_of(Guesses("text", {answer.Question}),
                             [&](auto intent) { return tells(subjectNamed(intent)); }) ||
         (!saved && !asked && text::digitsOf(answer.Text).size() > shortNumber && !isDay(answer.Text));
}

// What no employer learns unless he tells it himself: it could be held against him.
bool isHeldAgainst(std::string_view normal) {
  static const Pattern subjects(patternOf(words::heldAgainstHim));
  return subjects.matches(normal);
}

// What data protection laws set apart, and what else no employer has to know. These have no subjects: he may have said
// it once, in some other form.
bool isPrivate(std::string_view label) {
  static const Pattern subjects(patternOf(words::nobodysBusiness)), age("^(age|idade|edad)$");
  const std::string normal = Normalize(label);
  return isHeldAgainst(normal) || subjects.matches(normal) || age.matches(normal) || namesNumberOfHis(normal);
}

bool isDelicate(const profile::Answer& answer) {
  const Subject* const subject = subjectOf(profile::SplitScopedKey(answer.Key).Base);
  return IsDelicate(subject ? subject->intent : Classify("text", {answer.Question}), answer.Question);
}

}  // namespace

bool IsForOneEmployer(std::string_view intent, std::string_view label) {
  return intent == IntentDisability || isHeldAgainst(Normalize(label));
}

bool IsDelicate(std::string_view intent, std::string_view label) {
  // Documents and the street where he lives are personal data; his town and country are not.
  static constexpr std::string_view always[] = {IntentCPF,           IntentDateOfBirth, IntentPersonalData,
                                                IntentCurrentSalary, IntentGender,      IntentRace,
                                                IntentDisability,    IntentVeteran,     IntentPronouns};
  if (!intent.empty()) return std::ranges::find(always, intent) != std::end(always);
  const Subject* const subject = subjectNamed(soleSubject(label, "", tongueOf(label, "")).intent);
  return isPrivate(label) || (subject && subject->is(trait::identifies));
}

bool IsForOthers(const profile::Answer& answer, const profile::Profile& profile, const jobs::Job& job) {
  const auto [base, scope] = profile::SplitScopedKey(answer.Key);
  const auto ends = [&](const Held& held) {
    return profile::SplitScopedKey(answerKey("", "", held)).Qualifier == scope;
  };
  if (isForAnother(answer.Text, job.Company, profile)) return true;
  if (scope.empty()) return false;
  const Subject* const subject = subjectOf(base);
  const bool own = base.starts_with("q_"), forJob = base.ends_with("_job");
  if (!own && !forJob && (!subject || subject->holds != Holds::Company)) return false;
  // An own answer may hold for a country or a currency, too.
  if (own && (!judge::CountryName(scope).empty() || !CurrencyIn(scope).empty())) return false;
  if (isSaidToOne(scope)) return job.Company.empty() || !ends({.to = job.Company});
  return !(!job.ID.empty() && ends({.job = job.ID})) && !(!job.Company.empty() && ends({.company = job.Company}));
}

profile::Profile ForService(profile::Profile profile, const jobs::Job& job) {
  const profile::Profile all = profile;
  profile.Preferences.PCD.clear();
  std::erase_if(profile.Answers, [&](const profile::Answer& answer) {
    return identifies(answer) || isDelicate(answer) || IsForOthers(answer, all, job);
  });
  return profile;
}

}  // namespace quillon::answers
