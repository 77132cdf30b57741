#pragma once
// One profile from its layers: what the user typed, what a résumé said, what LinkedIn said.
#include "profile/seen.h"

namespace quillon::profile {

// The profile that the program works with. The user's layer wins field by field; the résumé's layer and then LinkedIn's
// fill what is empty and add what is missing. When there is a user layer, items named by `seen` are not brought back.
// Preferences, answers and automation settings come from the user's layer alone. The same layers and the same record
// always give the same profile. No layer at all gives New().
Profile Merge(const Layers& layers, const Seen& seen);

}  // namespace quillon::profile
