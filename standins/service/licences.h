#pragma once
// What postings demand that the profile must show: licences, registrations, certificates and degrees.
#include <string>

#include "jobs/jobs.h"
#include "profile/profile.h"
#include "service/speech.h"

namespace quillon::standins {

// The first of these that a posting demands and nothing in the profile shows, as the posting names it, or empty. What
// it only wishes for, teaches or pays for is none.
std::string UnshownDemand(const jobs::Job& job, const profile::Profile& profile, const Speech& say, const Time& now);

}  // namespace quillon::standins
