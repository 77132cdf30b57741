#pragma once
// Professions that nobody may take up without a licence.
#include <string>

#include "jobs/jobs.h"
#include "profile/profile.h"
#include "service/speech.h"

namespace quillon::standins {

struct LicenceCheck {
  std::string Missing;  // what a posting requires and nothing in the profile shows
  bool Held = false;    // it requires one that the candidate has: so it is work of his profession
};
LicenceCheck CheckLicence(const jobs::Job& job, const profile::Profile& profile, const Speech& say);

}  // namespace quillon::standins
