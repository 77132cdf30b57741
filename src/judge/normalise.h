#pragma once
// The plain forms in which names, places and texts are compared. All of them are pure, take any bytes, and are safe
// from any thread.
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"
#include "jobs/plain_text.h"

namespace quillon::judge {

using jobs::NormText;

// What tells that two postings are the same job: company, title, location and department in their plain forms. Kept
// with every stored job, so it never changes.
std::string DedupeKey(const jobs::Job& job);

// Lower case, without the dot that may end a full host name.
std::string NormHost(std::string_view host);

// The parts of a place for display: "São Paulo, Brazil". Empty parts go, and parts that repeat the one before.
std::string JoinPlace(const std::vector<std::string_view>& parts);

// Every word with its first letter in upper case, the rest unchanged.
std::string TitleWords(std::string_view text);

}  // namespace quillon::judge
