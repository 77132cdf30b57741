#include "answers/for_service.h"

#include <algorithm>

#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/scopes_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "judge/countries.h"
#include "profile/answer_keys.h"

namespace quillon::answers {
namespace {

bool identifies(const profile::Answer& answer) {
  const std::string_view base = profile::SplitScopedKey(answer.Key).Base;
  if (std::ranges::any_of(subjects(), [&](const Subject& subject) {
        return subject.is(trait::identifies) && !subject.key.empty() && subject.key == base;
      }))
    return true;
  for (const std::string_view intent : Guesses("text", {answer.Question}))
    if (subjectNamed(intent)->is(trait::identifies)) return true;
  static const Phrases numbers{"cpf",
                               "rg",
                               "cnh",
                               "ctps",
                               "pis",
                               "nif",
                               "nie",
                               "dni",
                               "nis",
                               "cnpj",
                               "ssn",
                               "social security",
                               "passport",
                               "passaporte",
                               "pasaporte",
                               "tax id",
                               "id number",
                               "identity number",
                               "national insurance",
                               "seguranca social",
                               "cartao de cidadao"};
  static const Pattern written(R"(\b(\d{3}\.\d{3}\.\d{3}-\d{2}|\d{3}-\d{2}-\d{4}|\d{2}\.\d{3}\.\d{3}-[\dXx])\b)");
  const bool digits = std::ranges::count_if(answer.Text, [](char c) { return c >= '0' && c <= '9'; }) > 4;
  return written.matches(answer.Text) || (digits && numbers.in(Normalize(answer.Question)));
}

// Whether an answer was given to another employer, or for another job.
bool isForeign(const profile::Answer& answer, const profile::Profile& profile, const jobs::Job& job) {
  const auto [base, scope] = profile::SplitScopedKey(answer.Key);
  const auto ends = [&](const Held& held) {
    return profile::SplitScopedKey(answerKey("", "", held)).Qualifier == scope;
  };
  if (isForAnother(answer.Text, job.Company, profile)) return true;
  if (scope.empty()) return false;
  const auto subject = std::ranges::find(subjects(), base, &Subject::key);
  const bool own = base.starts_with("q_"), forJob = base.ends_with("_job");
  if (!own && !forJob && (subject == subjects().end() || subject->holds != Holds::Company)) return false;
  // An own answer may hold for a country or a currency, too.
  if (own && (!judge::CountryName(scope).empty() || !CurrencyIn(scope).empty())) return false;
  return !(!job.ID.empty() && ends({.job = job.ID})) && !(!job.Company.empty() && ends({.company = job.Company}));
}

}  // namespace

profile::Profile ForService(profile::Profile profile, const jobs::Job& job) {
  const profile::Profile all = profile;
  std::erase_if(profile.Answers,
                [&](const profile::Answer& answer) { return identifies(answer) || isForeign(answer, all, job); });
  return profile;
}

}  // namespace quillon::answers
