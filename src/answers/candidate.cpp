#include <map>

#include "answers/candidate_internal.h"
#include "answers/intents.h"
#include "answers/scopes_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"
#include "base/text.h"
#include "judge/countries.h"
#include "profile/answer_keys.h"
#include "profile/answer_sheet.h"
#include "profile/qualifications.h"

namespace quillon::answers {

std::shared_ptr<const Candidate> Prepare(const profile::Profile& profile, const Time& now) {
  return std::make_shared<const Candidate>(profile, now);
}

namespace {

const profile::Education* highest(const std::vector<profile::Education>& education, const Time& now) {
  const profile::Education* found = nullptr;
  int rank = -1;
  const std::string today = now.utc().rfc3339().substr(0, 7);
  for (const profile::Education& entry : education) {
    if (entry.End.empty() || entry.End > today) continue;
    const std::set<int> ranks = profile::EducationRanks(entry.Degree);
    const int own = ranks.empty() ? 0 : *ranks.rbegin();
    if (own <= rank) continue;
    rank = own;
    found = &entry;
  }
  return found;
}

// "Kafka (Streams)" is " kafka ".
std::vector<std::string> names(const std::vector<std::string>& list) {
  std::vector<std::string> names;
  for (const std::string& name : list) names.push_back(fmt::format(" {} ", Normalize(text::cut(name, "(").before)));
  return names;
}

}  // namespace

Candidate::Candidate(const profile::Profile& given, const Time& now)
    : profile(given), now(now), homeCountry(HomeCountry(given)) {
  places.push_back(profile.Basics.Location);
  places.insert(places.end(), profile.Preferences.Locations.begin(), profile.Preferences.Locations.end());

  highestEducation = highest(profile.Education, now);
  skills = names(profile.Skills);
  certificates = names(profile.Certs);

  // Of several answers under one key the last one counts.
  std::map<std::string_view, const profile::Answer*> last;
  for (const profile::Answer& answer : profile.Answers)
    if (!answer.Key.empty() && !profile::IsDerivedKey(answer.Key) && !text::isBlank(answer.Text))
      last[answer.Key] = &answer;
  for (const profile::Answer& answer : profile.Answers) {
    const auto kept = last.find(answer.Key);
    if (kept == last.end() || kept->second != &answer) continue;
    const std::string text(text::trim(answer.Text));
    byKey_[answer.Key] = text;
    if (answer.Key.starts_with("q_")) {
      const auto [base, scope] = profile::SplitScopedKey(answer.Key);
      scopedKeys_ |= !scope.empty();
      strayKeys_ |= scope.empty() && base != profile::QuestionKey(answer.Question);
    }
    // What holds for one country, currency, company or job is found by its key alone, and the consent by its intent.
    const std::string question = Normalize(answer.Question);
    if (question.empty() || answer.Key == ValueSpecOf(IntentRecruitmentDataConsent).Key ||
        !profile::SplitScopedKey(answer.Key).Qualifier.empty())
      continue;
    byQuestion_.try_emplace(question, text);
    std::string wording = wordingKey(question);
    if (!hasWords(wording)) continue;
    const auto [alike, fresh] = byWording_.try_emplace(std::move(wording), text);
    if (!fresh && alike->second && !text::equalFold(*alike->second, text)) alike->second.reset();
  }

  for (const profile::Answer& row : profile::DefaultAnswers(profile, now)) defaults_[row.Key] = text::trim(row.Text);

  for (const std::string_view mode : {"remote", "hybrid", "onsite"})
    if (profile.Preferences.WorkMode == mode) suggested_[fmt::format("ok_{}", mode)] = "Yes";
  suggested_["home_country"] = countryTitle(judge::CountryOf(profile.Basics.Location));
  suggested_["education_level"] = profile::HighestEducation(profile.Education, now);
}

const std::string* Candidate::forWording(std::string_view wordingKey) const {
  const auto found = byWording_.find(wordingKey);
  return found != byWording_.end() && found->second ? &*found->second : nullptr;
}

}  // namespace quillon::answers
