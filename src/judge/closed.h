#pragma once
#include "jobs/jobs.h"

namespace quillon::judge {

// Whether the posting itself says that it is too late to apply: the job is filled, no applications are accepted any
// more, or the last day has passed.
bool SaysItIsOver(const jobs::Job& job, const Time& now);

}  // namespace quillon::judge
