/*
 * Derives from a profile the preferences by which jobs are screened and rated. Screening and
 * relevance both take their target roles from filterPrefs, which builds on screenPrefs, so they
 * judge by the same roles.
 */
#include "base/digest.h"
#include "base/text.h"
#include "judge/titles.h"
#include "judge/work_mode.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

profile::Preferences screenPrefs(const profile::Profile& profile) {
  profile::Preferences preferences = profile.Preferences;
  // Blank entries and those that only mean remote work don't name a place.
  const bool namesPlace = std::ranges::any_of(preferences.Locations, [](const std::string& location) {
    return !text::isBlank(location) && judge::NormalizeWorkMode(location) != judge::Remote;
  });
  // Added to the list, not put in its place: Remote with a home in Lisbon gives both.
  if (const auto home = text::trim(profile.Basics.Location); !namesPlace && !home.empty())
    preferences.Locations.emplace_back(home);
  return preferences;
}

profile::Profile screeningProfile(profile::Profile profile) {
  profile.Preferences = screenPrefs(profile);
  return profile;
}

std::string wishesOf(const profile::Profile& profile) {
  profile::Preferences wishes = screenPrefs(profile);
  // These two are left out, so changing them doesn't change the digest.
  wishes.WorkAuthorization.clear();
  wishes.NoticePeriod.clear();
  return sha256Hex(json::write(wishes)).substr(0, 16);
}

profile::Preferences Rules::filterPrefs(const profile::Profile& profile) const {
  profile::Preferences preferences = screenPrefs(profile);
  // This is also true for an empty list.
  if (std::ranges::all_of(preferences.TargetRoles, text::isBlank))
    preferences.TargetRoles = judge::ProfileRoles(&titles_, profile);
  return preferences;
}

judge::Screening Rules::newScreening(const profile::Profile& profile) const {
  return judge::Screening(screeningProfile(profile), filterPrefs(profile), &titles_);
}

judge::Relevance Rules::newRelevance(const profile::Profile& profile) const {
  return judge::Relevance(&titles_, profile, filterPrefs(profile));
}

int64_t rate(const jobs::Job& job, const judge::Relevance& relevance, const Time& now) {
  return job.Source == "manual" ? 100 : relevance.Score(job, now);
}

Result<void> Rules::storeRelevance(const std::vector<jobs::Job>& jobs, const judge::Relevance& relevance) const {
  std::map<std::string, int64_t> rates;
  // One moment for the whole list, so that its jobs are rated alike.
  const Time now = common_.now();
  for (const jobs::Job& job : jobs) rates[job.ID] = rate(job, relevance, now);
  return common_.store.SetRelevance(rates);
}

}  // namespace quillon::pipeline
