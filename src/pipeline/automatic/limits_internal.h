#pragma once
// The limits that the profile sets for sending applications, with defaults for those that it doesn't set.
#include "profile/profile.h"

namespace quillon::pipeline {

// For everything that sends applications, including the user's own clicks.
profile::Automation automation(const profile::Profile& profile);
// The same with the stricter limits of automatic mode.
profile::Automation autoSettings(const profile::Profile& profile);

}  // namespace quillon::pipeline
