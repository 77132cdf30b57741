#pragma once
// Places that location texts name. A place is called by its canonical English name in NormText form: "sao paulo",
// "united states", "latam".
#include <string_view>

namespace quillon::judge {

// True when a location text names any place that the program knows, by name or by code.
bool NamesPlace(std::string_view location);
// True when it names this very place: "Berlin" names "berlin", but not "germany".
bool NamesPlace(std::string_view location, std::string_view place);

// True when a region ("latam", "europe", "apac", "emea", …) lists this country as its direct member.
bool RegionHas(std::string_view region, std::string_view country);

}  // namespace quillon::judge
