#pragma once
// Requirements in a posting about where its candidates must live.
#include <string>
#include <vector>

#include "judge/locations_internal.h"
#include "judge/posting_text_internal.h"

namespace quillon::judge {

// The places named in the description's residence requirements, as written: "the US" gives "US".
std::vector<std::string> residencePlaces(const PostingText& posting);

// The first of these places that is outside the preferred locations, or empty.
std::string foreignResidence(const PostingText& posting, const LocationFilter& preferred);

// Whether the job's own location names a city, a state or a country where the candidate wants to work.
bool namesPreferredPlace(std::string_view location, const LocationFilter& preferred);

}  // namespace quillon::judge
