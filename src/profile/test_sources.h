#pragma once
// The sources of a profile, as the tests name them.
#include <string>

#include "profile/profile.h"

namespace quillon::profile {

inline const std::string user(SourceUser), resume(SourceResume), linkedIn(SourceLinkedIn);

}  // namespace quillon::profile
