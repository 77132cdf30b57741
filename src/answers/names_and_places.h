#pragma once
// The parts of names and places as people write them.
#include <string>
#include <string_view>
#include <vector>

namespace quillon::answers {

// A name's first word, and the words after it.
struct NameParts {
  std::string First, Rest;
  bool operator==(const NameParts&) const = default;
};
NameParts SplitName(std::string_view name);

// "São Paulo - SP, Brazil" is in the city "São Paulo" and the country "Brazil". A place of one part names no country.
std::string CityOf(std::string_view location);
std::vector<std::string> PlaceParts(std::string_view location);  // the city first
std::string CountryPartOf(std::string_view location);

// Whether a text speaks of a place.
bool SpeaksOfPlace(std::string_view text);
// Whether a job's location is somewhere: "Remote" isn't.
bool NamesSomewhere(std::string_view location);

}  // namespace quillon::answers
