/*
 * Works out the limits for sending: automation() fills in defaults, and autoSettings() narrows its
 * result.
 */
#include <algorithm>

#include "pipeline/automatic/limits_internal.h"

namespace quillon::pipeline {

profile::Automation automation(const profile::Profile& profile) {
  if (profile.Automation == profile::Automation()) return profile::New().Automation;
  profile::Automation automation = profile.Automation;
  if (automation.DailyApplyCap <= 0) automation.DailyApplyCap = 10;
  return automation;
}

profile::Automation autoSettings(const profile::Profile& profile) {
  profile::Automation settings = automation(profile);
  if (settings.Mode != "auto") settings.Mode = "companion";
  // 0 gives 75, and 150 gives 100.
  settings.AutoThreshold = settings.AutoThreshold <= 0 ? 75 : std::min<int64_t>(settings.AutoThreshold, 100);
  // 0 gives 1, and 5 gives 2.
  settings.CompanyLimit = std::clamp<int64_t>(settings.CompanyLimit, 1, 2);
  return settings;
}

}  // namespace quillon::pipeline
