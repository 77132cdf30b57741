#pragma once
// Finds jobs that are the same opening: one that stands on several boards is stored once for each.
#include <map>
#include <string>
#include <vector>

#include "pipeline/common_internal.h"

namespace quillon::pipeline {

// Whether a stored job from another board is the same opening as this job. Title, employer and town must be equal,
// apart from how each board writes them.
bool sameOpening(const jobs::Job& stored, const jobs::Job& job);

// A key for the form of an opening, or empty if the posting names no form. Search engines list an opening once for each
// of its places, and all these lead to the same form. Company and title are included, because some employers use one
// address for all openings.
std::string formOf(const jobs::Job& job);

// For each of these jobs, the stored jobs that are the same opening on another board or were applied to in the same
// form. Jobs without any are left out.
Result<std::map<std::string, std::vector<store::JobRecord>, std::less<>>> twinsOf(
    store::Store& store, const std::vector<const jobs::Job*>& jobs);

}  // namespace quillon::pipeline
