#pragma once
// The same opening stands on several boards, and is a job of its own for each.
#include <map>
#include <string>
#include <vector>

#include "pipeline/common_internal.h"

namespace quillon::pipeline {

// Whether a stored job on another board is this opening: the same title, employer and town, however each board writes
// them.
bool sameOpening(const jobs::Job& stored, const jobs::Job& job);

// Names the opening by its form; empty when the posting doesn't say where it is. Search engines list one opening for
// each of its places, but all of them lead to the same form. The address alone isn't enough: some employers have one
// for all.
std::string formOf(const jobs::Job& job);

// The stored jobs that are the same opening on another board, or were applied to in the same form, by the id of each of
// these jobs; those without are absent.
Result<std::map<std::string, std::vector<store::JobRecord>, std::less<>>> twinsOf(
    store::Store& store, const std::vector<const jobs::Job*>& jobs);

}  // namespace quillon::pipeline
