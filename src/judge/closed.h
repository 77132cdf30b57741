#pragma once
#include "jobs/jobs.h"

namespace quillon::judge {

// The posting itself says that it is too late: the job is filled, it takes no applications any more, or the last day
// for them has passed.
bool SaysItIsOver(const jobs::Job& job, const Time& now);

}  // namespace quillon::judge
