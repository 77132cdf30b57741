#pragma once
// What postings demand that the profile must show: licences, without which nobody may take up a profession, degrees and
// qualifications.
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

// A degree or a qualification with letters of its own ("CEng") that a posting demands and nothing in the profile shows,
// or empty. What it only wishes for is none.
std::string UnshownDemand(const jobs::Job& job, const profile::Profile& profile, const Speech& say, const Time& now);

}  // namespace quillon::standins
