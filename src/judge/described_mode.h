#pragma once
// What a posting's description says about where the job is done.
#include <string_view>

#include "jobs/jobs.h"

namespace quillon::judge {

// The mode that a description states; unknown when it states none or contradicts itself.
std::string_view DescriptionWorkMode(std::string_view description);
// Whether a posting speaks of remote work at all, be it as a choice or under conditions.
bool MentionsRemoteWork(std::string_view title, std::string_view description);
// The job with its work mode taken from its description, when it had none and the description states one.
jobs::Job WithDescribedWorkMode(jobs::Job job);

}  // namespace quillon::judge
