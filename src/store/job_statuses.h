#pragma once
#include <string>
#include <string_view>

namespace quillon::store {

using JobStatus = std::string;
inline constexpr std::string_view StatusNew = "new";  // stored, not yet scored
inline constexpr std::string_view StatusScored = "scored";
inline constexpr std::string_view StatusTailored = "tailored";  // has its documents, not yet queued
inline constexpr std::string_view StatusQueued = "queued";      // ready to be applied to
inline constexpr std::string_view StatusApplying = "applying";
inline constexpr std::string_view StatusApplied = "applied";
inline constexpr std::string_view StatusFailed = "failed";  // the last attempt failed
inline constexpr std::string_view StatusTailorFailed = "tailor_failed";
inline constexpr std::string_view StatusFiltered = "filtered";  // set aside by a filter
inline constexpr std::string_view StatusSkipped = "skipped";    // set aside as a dealbreaker or by the user
inline constexpr std::string_view JobStatuses[] = {StatusNew,      StatusScored,  StatusTailored, StatusQueued,
                                                   StatusApplying, StatusApplied, StatusFailed,   StatusTailorFailed,
                                                   StatusFiltered, StatusSkipped};

}  // namespace quillon::store
