/*
 * Gives a job a score from 0 to 100 as the sum of four parts: up to 45 points for the role, 30 for
 * skills, 15 for work mode and place, and 10 for age. The constructor turns profile and
 * preferences into Terms, and Score then just reads them together with the job. An unknown date,
 * work mode or place earns a few points, more than one that doesn't fit.
 */
#include "judge/relevance.h"

#include "jobs/plain_text.h"
#include "judge/locations_internal.h"
#include "judge/normalise.h"
#include "judge/roles_internal.h"
#include "judge/work_mode.h"
#include "judge/work_mode_internal.h"

namespace quillon::judge {
namespace {

// skillScore keeps one bit per skill in a 64-bit mask, so this can't go above 64.
constexpr size_t mostSkills = 60;

// The skills of the profile in their plain form, without repeats.
std::vector<std::string> skillsOf(const profile::Profile& profile) {
  std::vector<std::string> out;
  const auto add = [&](const std::vector<std::string>& skills) {
    for (const std::string& skill : skills) {
      std::string plain = NormText(skill);
      if (plain.size() < 2 || out.size() == mostSkills || roleVocabulary().of(plain) & roleFiller) continue;
      if (std::find(out.begin(), out.end(), plain) == out.end()) out.push_back(std::move(plain));
    }
  };
  // The profile's own skills come first, so they win when the limit is reached.
  add(profile.Skills);
  for (const profile::Experience& experience : profile.Experience) add(experience.Skills);
  return out;
}

// Up to 3 whole days give 10 points; one point is lost on day 4 and another every six days after
// that. Day 10 gives 10 - 12 / 6 = 8, and from day 58 on it is 0.
int recencyScore(const Time& posted, const Time& now) {
  if (posted.isZero() || now.isZero()) return 3;
  const auto days = (now - posted) / std::chrono::hours(24);
  return days <= 3 ? 10 : int(std::max<int64_t>(0, 10 - (days + 2) / 6));
}

}  // namespace

struct Relevance::Terms {
  TargetRoles roles;
  PhraseIndex skills;
  std::string_view mode;
  LocationFilter locations;

  int roleScore(std::string_view title) const {
    if (roles.empty()) return 0;
    return int(roles.share(canonicalRole(title)) * 35) + (roles.ownJob(title) ? 10 : 0);
  }

  // 8 points for each skill in the title and 3 for each other one in the description, at most 30.
  int skillScore(const jobs::Job& job) const {
    constexpr int most = 30;
    if (skills.phrases().empty()) return 0;
    uint64_t found = 0;
    int score = 0;
    const auto walk = [&](std::string_view text, int worth) {
      const auto plain = std::make_unique_for_overwrite<char[]>(jobs::normalSize(text.size()));
      jobs::normalise(
          text, plain.get(),
          [&](const char* from, const char* to, uint64_t tail) {
            // The view starts at the beginning of the text, not at this word, so that skills of
            // several words can end here.
            const std::string_view before(plain.get(), size_t(to - plain.get()));
            skills.endingAt(before, size_t(from - plain.get()), before.size(), tail, [&](uint32_t skill) {
              const uint64_t bit = uint64_t(1) << skill;
              // The mask is shared by both walks, so a skill from the title earns nothing more in
              // the description. Two in the title and three others below it give 16 + 9 = 25.
              if (!(found & bit)) score += worth;
              found |= bit;
            });
            return score < most;
          },
          [](const char*) {});
    };
    walk(job.Title, 8);
    if (score < most) walk(job.DescriptionText, 3);
    return std::min(score, most);
  }

  int fitScore(const jobs::Job& job) const {
    int score = 5;
    if (mode != UnknownMode) {
      const std::string_view stated = InferWorkMode(job.WorkMode, {job.Location, job.Title});
      score = stated == mode ? 10 : stated == UnknownMode ? 4 : workModeFits(mode, stated) ? 6 : 0;
    }
    if (locations.off()) return score + 2;
    const auto verdict = locations.judge(job.Location);
    return score + (!verdict.decided ? 2 : verdict.ok ? 5 : 0);
  }
};

Relevance::Relevance(const Classifier* classifier, const profile::Profile& profile,
                     const profile::Preferences& preferences)
    : terms_(new Terms{TargetRoles(preferences.TargetRoles, classifier), PhraseIndex(skillsOf(profile)),
                       NormalizeWorkMode(preferences.WorkMode), LocationFilter(preferences.Locations)}) {}
// Defined here because deleting Terms needs its complete type, which the header doesn't have.
Relevance::~Relevance() = default;
Relevance::Relevance(Relevance&&) noexcept = default;

int Relevance::Score(const jobs::Job& job, const Time& now) const {
  return std::min(100, terms_->roleScore(job.Title) + terms_->skillScore(job) + terms_->fitScore(job) +
                           recencyScore(job.PostedAt, now));
}

}  // namespace quillon::judge
