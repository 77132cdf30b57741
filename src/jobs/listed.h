#pragma once
#include "jobs/jobs.h"

namespace quillon::jobs {

// Read in its board's own list, which knows its postings. Of any other one somebody has told: a link, a search engine,
// an employer's page.
bool IsListed(const Job& job);

}  // namespace quillon::jobs
