#pragma once
// Who stands behind a posting: agencies post for others.
#include <string_view>

#include "jobs/companies.h"
#include "jobs/jobs.h"

namespace quillon::judge {

// The posting says of whoever posts it that it is an agency, or that it recruits for a client.
bool IsAgency(const jobs::Job& job);

// The name of an excluded company that the posting is from, to which its company says that it belongs, or for which it
// recruits; empty when there is none. Customers and tools that it mentions employ nobody.
std::string_view ExcludedEmployer(const jobs::Job& job, const jobs::ExcludedCompanies& excluded);

}  // namespace quillon::judge
