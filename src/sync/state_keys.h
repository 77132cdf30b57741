#pragma once
// Where the database keeps what belongs to the profile besides its layers. All of it follows the account
// (store/state_keys.h).
#include <string_view>

namespace quillon::sync {

inline constexpr std::string_view SeenKey = "profile.seen";  // profile::Seen
// "true" once the user had a list of excluded companies.
inline constexpr std::string_view ExclusionsPrefilledKey = "exclusions_prefilled";
inline constexpr std::string_view KeptYes = "true", KeptNo = "false";  // what such a key says
// Lists of what he doesn't want to hear of again, by their ids: weaknesses of the profile, changes by a new résumé.
inline constexpr std::string_view DismissedGapsKey = "review.dismissedGaps";
inline constexpr std::string_view RejectedChangesKey = "profile.resumeRejected";

// The first run.
inline constexpr std::string_view SkippedKey = "onboarding.skipped.";  // and the source
inline constexpr std::string_view CompletedKey = "onboarding.completed";
inline constexpr std::string_view StepKey = "onboarding.step";
inline constexpr std::string_view FurthestStepKey = "onboarding.furthestStep";

}  // namespace quillon::sync
