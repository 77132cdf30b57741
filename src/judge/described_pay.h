#pragma once
// What a posting says that it pays.
#include <cstdint>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"

namespace quillon::judge {

// The pay of the listing, or else the pay ranges that the description names. One without an end has no Max.
std::vector<jobs::Compensation> NamedPay(const jobs::Job& job);
// Every amount with a currency's sign in a description, whatever it is for, but for what somebody may earn if he sells
// enough.
std::vector<int64_t> NamedAmounts(std::string_view description);

}  // namespace quillon::judge
