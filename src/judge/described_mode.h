#pragma once
// What a posting's description says about where the job is done.
#include <string_view>

#include "jobs/jobs.h"

namespace quillon::judge {

// The mode that a description states; unknown when it states none or contradicts itself.
std::string_view DescriptionWorkMode(std::string_view description);
// Whether a posting mentions remote work at all, even as an option or under conditions.
bool MentionsRemoteWork(std::string_view title, std::string_view description);
// The job with the work mode of its description, if the listing didn't have one.
jobs::Job WithDescribedWorkMode(jobs::Job job);

}  // namespace quillon::judge
