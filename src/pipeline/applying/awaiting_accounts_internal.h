#pragma once
// Jobs whose site shows its form only to candidates who have an account there.
#include <set>
#include <string>
#include <vector>

#include "adapters/outcomes.h"
#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class FillableForms;

inline constexpr std::string_view needsAccount = adapters::Kind("needs_account");

// The ids of those jobs whose last dry run failed only because an account was missing. A submit creates it.
std::set<std::string, std::less<>> awaitingAccounts(const Common& common, const FillableForms& forms,
                                                    const std::vector<store::JobRecord>& jobs);

}  // namespace quillon::pipeline
