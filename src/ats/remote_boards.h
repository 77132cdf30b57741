#pragma once
// The boards that list remote jobs of many employers, and which of their searches suit a candidate.
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"

namespace quillon::ats {

// The searches worth reading for these roles, home countries (two-letter codes) and job families. What can't be used is
// dropped; Remote OK is always there.
std::vector<jobs::Board> RemoteBoards(const std::vector<std::string>& roles, const std::vector<std::string>& countries,
                                      const std::vector<std::string>& families);

// The label of a We Work Remotely category ("programming"), or empty when it has none of that name.
std::string_view WeWorkRemotelyCategory(std::string_view slug);

}  // namespace quillon::ats
