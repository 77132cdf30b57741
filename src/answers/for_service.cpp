#include "answers/for_service.h"

#include <algorithm>

#include "answers/accounts_internal.h"
#include "answers/amounts.h"
#include "answers/companies_internal.h"
#include "answers/dates.h"
#include "answers/hours_internal.h"
#include "answers/intents.h"
#include "answers/numbers_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/scopes_internal.h"
#include "answers/subjects_internal.h"
#include "answers/trades_internal.h"
#include "answers/vocabulary_internal.h"
#include "answers/words/identity_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/skills_internal.h"
#include "answers/words/years_internal.h"
#include "base/written.h"
#include "judge/countries.h"
#include "profile/answer_keys.h"
#include "profile/answer_sheet.h"

namespace quillon::answers {
namespace {

// The subject whose saved answers have this key, or null.
const Subject* subjectOf(std::string_view key) {
  const auto subject = std::ranges::find(subjects(), key, &Subject::key);
  return key.empty() || subject == subjects().end() ? nullptr : &*subject;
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
  return isHeldAgainst(normal) || subjects.matches(normal) || age.matches(normal) ||
         mentions<words::numbersOfHis>(normal);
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

static std::string told(const profile::Experience& position) {
  return fmt::format("{} {} {} {} {}", position.Company, position.Title, position.Location,
                     text::join(position.Highlights, " "), text::join(position.Skills, " "));
}

static std::string told(const profile::Profile& profile) {
  std::string all = fmt::format("{} {} {} {}", profile.Basics.Headline, profile.Basics.Location,
                                text::join(profile.Skills, " "), text::join(profile.Certs, " "));
  for (const profile::Experience& position : profile.Experience) all += " " + told(position);
  for (const profile::Education& school : profile.Education)
    all += fmt::format(" {} {} {}", school.School, school.Degree, school.Field);
  for (const profile::Language& language : profile.Languages)
    all += fmt::format(" {} {}", language.Name, language.Level);
  return all;
}

bool BorneOut(const store::FieldResult& field, const profile::Profile& profile, const Time& now) {
  const std::string question = Normalize(CleanLabel(field.Label));
  // A career doesn't tell what he wants, would do, owns or needs, nor when he can work.
  static const Phrases wishes = phrasesOf(together({words::wantsOrOwns, words::wouldHe}));
  if (wishes.in(question) || hoursNamed(question)) return false;
  const auto covers = [&](const std::string& text) {
    const std::string normal = Normalize(text);
    return saysNoMore(IntentYearsExperience, question, normal) &&
           !(tradesIn(question) & ~withBroader(tradesIn(normal)));
  };
  if (!covers(told(profile))) return false;
  const auto amount = rangeOf(field.Value);
  if (!amount || !mentions<words::countsYears>(question + " " + Normalize(field.Value))) return true;
  profile::Profile those;
  for (const profile::Experience& position : profile.Experience)
    if (covers(told(position))) those.Experience.push_back(position);
  for (const profile::Answer& answer : profile::DefaultAnswers(those, now))
    if (answer.Key == "years_of_experience") return amount->low <= double(text::integer(answer.Text).value_or(0));
  return amount->low <= 0;
}

}  // namespace quillon::answers
