#include "answers/common.h"

#include <algorithm>

#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/known_internal.h"
#include "answers/language_levels_internal.h"
#include "answers/resolver.h"
#include "answers/scopes_internal.h"
#include "answers/subjects_internal.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "judge/countries.h"
#include "judge/currencies.h"
#include "judge/normalise.h"
#include "judge/wishes.h"
#include "profile/answer_keys.h"
#include "profile/languages.h"

namespace quillon::answers {
namespace {

using Texts = std::vector<std::string>;

// The highest of the program's levels that a text names, or empty.
std::string_view languageLevelOf(std::string_view text) {
  const std::set<int> ranks = profile::LanguageRanks(text);
  return ranks.empty() ? std::string_view() : languageLevels.at(size_t(*ranks.rbegin() - 1));
}

void addOnce(Texts& list, std::string text) {
  if (!text.empty() && std::ranges::find(list, text) == list.end()) list.push_back(std::move(text));
}

// The list in the order in which it is shown.
class List {
 public:
  List(const profile::Profile& profile, const Time& now)
      : profile_(profile), candidate_(Prepare(profile, now)), countries_(countries()) {}

  CommonQuestions all() {
    const profile::Preferences& wishes = profile_.Preferences;
    bound("current_location",
          i18n::T("City you live in (city, state, country)", "Cidade onde você mora (cidade, estado, país)"), "text",
          "location", profile_.Basics.Location);
    saved("home_country", "Country you live in", "text");
    for (const std::string& country : countries_) permission(country);
    saved("over_18", "18 or older?", "yesno", yesNo);
    if (candidate_->saved.told(IntentSalary, {.currency = salaryCurrency_, .unit = "year"}))
      salary(salaryCurrency_ + "_YEAR");  // he searches by another amount than he tells
    else
      bound("desired_salary", "Salary expectation by the year", "amount", "salary",
            wishes.SalaryMin > 0 ? std::to_string(wishes.SalaryMin) : "")
          .Currency = salaryCurrency_;
    for (const std::string& currency : otherCurrencies()) salary(currency);
    saved("current_salary", "Current salary", "text");
    bound("notice_period", "Notice period / earliest start", "text", "noticePeriod", wishes.NoticePeriod);
    saved("willing_to_relocate", "Willing to relocate?", "yesno", yesNo);
    saved("willing_to_travel", "Willing to travel?", "choice", {"No", "Up to 25%", "Up to 50%", "Yes"});
    saved("ok_remote", "Remote work OK?", "yesno", yesNo);
    saved("ok_hybrid", "Hybrid work OK?", "yesno", yesNo);
    saved("ok_onsite", "On-site work OK?", "yesno", yesNo);
    for (const std::string& language : languages()) level(language);
    saved("education_level", "Highest education", "choice",
          {"High school", "Vocational qualification", "Associate degree", "Bachelor's degree",
           "Postgraduate specialization", "Master's degree", "Doctorate (PhD)"});
    saved("drivers_license", "Driver's license?", "yesno", yesNo);
    saved("referral_source", "How did you hear about the job?", "choice",
          {"Company website", "LinkedIn", "Job board", "Referral", "Other"});
    saved("related_to_employee", "Related to someone at the company?", "yesno", yesNo);
    saved("recruitment_data_consent", "Tick recruitment data-consent boxes?", "yesno", yesNo);
    out_.Left = std::ranges::count(out_.Questions, "", &CommonQuestion::Value);
    return std::move(out_);
  }

 private:
  CommonQuestion& add(std::string key, std::string question, std::string_view input, Texts options = {}) {
    return out_.Questions.emplace_back(CommonQuestion{.Key = std::move(key),
                                                      .Question = std::move(question),
                                                      .Input = std::string(input),
                                                      .Options = std::move(options)});
  }
  // Answered by a part of the profile.
  CommonQuestion& bound(std::string key, std::string question, std::string_view input, std::string_view part,
                        std::string_view value) {
    CommonQuestion& added = add(std::move(key), std::move(question), input);
    added.Bind = part;
    added.Value = text::trim(value);
    return added;
  }
  // Answered by the candidate, or by what the profile implies.
  void saved(std::string key, std::string question, std::string_view input, Texts options = {}) {
    CommonQuestion& added = add(std::move(key), std::move(question), input, std::move(options));
    const std::string_view implied = candidate_->suggested(added.Key);
    suggest(added, implied.empty() ? candidate_->byDefault(added.Key) : implied);
  }
  void suggest(CommonQuestion& question, std::string_view suggested) {
    question.Suggested = suggested;
    const std::string* const answer = candidate_->saved.under(question.Key);
    question.Value = answer ? *answer : question.Suggested;
  }

  void permission(const std::string& country) {
    std::string name = judge::CountryDisplayName(country);
    if (name.empty()) name = text::upper(country);
    const auto ask = [&](std::string_view intent, std::string question) {
      const std::string_view key = subjectNamed(intent)->key;
      suggest(add(answerKey(intent, "", {.country = country}), std::move(question), "yesno", yesNo),
              country == candidate_->homeCountry ? candidate_->byDefault(key) : std::string_view());
    };
    ask(IntentWorkAuthorization, fmt::format("Authorized to work in {}?", name));
    ask(IntentSponsorship, fmt::format("Need visa sponsorship in {}?", name));
  }
  // In this currency, or as "BRL_MONTH" for a time of its own.
  void salary(const std::string& scope) {
    const auto [currency, unit, named] = text::cut(scope, "_");
    std::string time = named ? text::lower(unit) : judge::PaidMonthly(currency) ? "month" : "year";
    if (const std::string_view times = text::withoutPrefix(time, "month"); !times.empty() && times.size() < time.size())
      time = fmt::format("month, paid {} times a year", times);  // "month14"
    const std::string question = fmt::format("Salary expectation by the {}", time);
    CommonQuestion& added =
        add(answerKey(IntentSalary, "", {.currency = std::string(currency), .unit = std::string(unit)}), question,
            "amount");
    added.Currency = currency;
    if (const std::string* const answer = candidate_->saved.under(added.Key)) added.Value = AmountText(*answer);
  }
  void level(const std::string& language) {
    const std::string title = judge::TitleWords(language);
    CommonQuestion& added = add(answerKey(IntentLanguageLevel, "", {.about = language}), title + " level", "choice",
                                {languageLevels.begin(), languageLevels.end()});
    added.Bind = "language";
    added.Language = title;
    if (const profile::Language* const known = profile_.FindLanguage(language)) {
      added.Language = known->Name;
      const std::string_view option = languageLevelOf(known->Level);
      added.Value = option.empty() ? text::trim(known->Level) : option;
    }
  }

  // The scopes in which an answer is saved under one of these keys.
  Texts savedScopes(std::initializer_list<std::string_view> keys) const {
    Texts scopes;
    for (const profile::Answer& answer : profile_.Answers)
      if (const auto [base, scope] = profile::SplitScopedKey(answer.Key);
          std::ranges::find(keys, base) != keys.end() && !text::isBlank(answer.Text))
        scopes.emplace_back(scope);
    return scopes;
  }
  Texts countries() const {
    Texts list;
    addOnce(list, candidate_->homeCountry);
    for (std::string& country : TargetCountries(profile_)) addOnce(list, std::move(country));
    for (std::string& country : savedScopes({"work_authorization", "needs_sponsorship"}))
      addOnce(list, std::move(country));
    return list;
  }
  Texts otherCurrencies() const {
    Texts list{salaryCurrency_};
    const Texts saved = savedScopes({"desired_salary"});
    for (const std::string& country : countries_) {
      const std::string currency(judge::CountryCurrency(country));
      // Where one is paid by the month, one names pay so.
      const bool month = judge::PaidMonthly(currency) && currency != salaryCurrency_ &&
                         std::ranges::find(saved, text::lower(currency)) == saved.end();
      addOnce(list, month ? currency + "_MONTH" : currency);
    }
    for (const std::string& scope : saved) addOnce(list, text::upper(scope));
    std::erase(list, salaryCurrency_ + "_YEAR");  // it stands before them
    list.erase(list.begin());
    return list;
  }
  Texts languages() const {
    Texts list{"english"};
    for (const profile::Language& language : profile_.Languages)
      addOnce(list, std::string(profile::LanguageOf(language.Name)));
    return list;
  }

  const Texts yesNo{"Yes", "No"};
  const profile::Profile& profile_;
  const std::shared_ptr<const Candidate> candidate_;
  const std::string salaryCurrency_ = text::upper(text::trim(profile_.Preferences.SalaryCurrency));
  const Texts countries_;
  CommonQuestions out_;
};

}  // namespace

CommonQuestions Common(const profile::Profile& profile, const Time& now) { return List(profile, now).all(); }

}  // namespace quillon::answers
