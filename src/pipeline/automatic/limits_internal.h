#pragma once
// What the profile allows, with the defaults in place of what isn't set.
#include "profile/profile.h"

namespace quillon::pipeline {

// For whatever sends applications, the user himself too.
profile::Automation automation(const profile::Profile& profile);
// The same within the limits of automatic mode.
profile::Automation autoSettings(const profile::Profile& profile);

}  // namespace quillon::pipeline
