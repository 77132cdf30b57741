#pragma once
// Which uploads a version of the profile comes from. By them a computer knows its own again, to which it got no answer,
// and tells a copy that continues what it knows from one that left the road earlier.
//
// An upload is called "RUN.NUMBER": each run of the program counts its own. A later one holds what the earlier ones
// held, so of each run only the newest stands in a lineage.
#include <string>
#include <string_view>
#include <vector>

namespace quillon::sync {

using Lineage = std::vector<std::string>;  // the newest last

// Whether a version with the lineage `whole` knows all that one with the lineage `part` knew.
bool Covers(const Lineage& whole, const Lineage& part);
// With one more upload, which then stands last.
Lineage With(Lineage lineage, const std::string& upload);
// Of a version that was put together from two.
Lineage Joined(const Lineage& first, const Lineage& second);

}  // namespace quillon::sync
