#pragma once
// Months, and when two positions of one career are the same.
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "profile/profile.h"

namespace quillon::profile {

// Year × 12 + month − 1 of "2023-04", or of "2023" as its January; nothing for any other text.
std::optional<int64_t> parseMonth(std::string_view text);
// "2023-04" for what people and résumés make of it, such as "04/2023"; any other text as it stands.
std::string writtenMonth(std::string_view text);
int64_t monthOf(const Time& time);  // on the user's calendar

struct Span {  // of months, both included
  int64_t from, to;
};
// From the start to the end, a bare year's December included; open-ended when the role is current or its end can't be
// read. Nothing when the start can't be read.
std::optional<Span> roleSpan(const Experience& role);
// True also when either has no span.
bool periodsOverlap(const Experience& a, const Experience& b);
bool periodWithin(const Experience& inner, const Experience& outer);

std::string exactRole(const Experience& role);  // equal for roles that are the same beyond doubt
bool sameRole(const Experience& a, const Experience& b);
// The first role that is the given one, or -1: an exact one if there is any. Claimed ones are passed over.
int findRole(std::span<const Experience> roles, const std::vector<bool>& claimed, const Experience& role);

std::string roleSeenKey(const Experience& role);
std::string educationKey(const Education& education);

// Current roles first, then later starts first; otherwise as they stood.
void sortExperience(std::vector<Experience>& roles);

}  // namespace quillon::profile
