#pragma once
// Agencies that post jobs for other companies.
#include <string_view>

#include "jobs/companies.h"
#include "jobs/jobs.h"

namespace quillon::judge {

// Whether the posting says that its company is an agency, or that it recruits for a client.
bool IsAgency(const jobs::Job& job);

// The excluded company that would employ the candidate: the posting's own company, the one to which it says that it
// belongs, or the one for which it recruits. Empty when there is none. Companies that are only mentioned, as customers
// or tools, don't count.
std::string_view ExcludedEmployer(const jobs::Job& job, const jobs::ExcludedCompanies& excluded);

}  // namespace quillon::judge
