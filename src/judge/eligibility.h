#pragma once
// Postings for people with disabilities (PCD), and postings that don't say where they are open.
#include <string_view>

#include "jobs/jobs.h"
#include "profile/profile.h"

namespace quillon::judge {

inline constexpr std::string_view Exclusive = "exclusive";  // reserved for people with disabilities
inline constexpr std::string_view Inclusive = "inclusive";  // mentions them as welcome
// Exclusive or Inclusive, or empty when the posting says nothing about disabilities.
std::string_view PCDPosting(const jobs::Job& job);

// reserved, and the candidate hasn't said whether he has a disability
inline constexpr std::string_view DoubtPCD = "pcd";
// the candidate prefers certain places, and the posting names none
inline constexpr std::string_view DoubtWhere = "where";
// Why it isn't sure that the job is open to the candidate, or empty.
std::string_view EligibilityDoubt(const jobs::Job& job, const profile::Preferences& preferences);

// True when a location text means anywhere in the world.
bool Worldwide(std::string_view location);

}  // namespace quillon::judge
