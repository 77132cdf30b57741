#pragma once
// Places that location texts name. A place is called by its canonical English name in NormText form: "sao paulo",
// "united states", "latam".
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace quillon::judge {

// True when a location text names any place that the program knows, by name or by code.
bool NamesPlace(std::string_view location);
// True when it names this very place: "Berlin" names "berlin", but not "germany".
bool NamesPlace(std::string_view location, std::string_view place);

// All places that it names.
std::vector<std::string_view> NamedPlaces(std::string_view location);

// True when it names a place smaller than a country.
bool NamesTown(std::string_view location);

// True when a region ("latam", "europe", "apac", "emea", …) lists this country as its direct member.
bool RegionHas(std::string_view region, std::string_view country);

// Where the names of places stand in a text that is written like NormText, as the bytes from..to. Codes and other names
// of less than four letters count as words.
std::vector<std::pair<size_t, size_t>> PlaceNames(std::string_view normal);

// The state of Brazil in which this town lies, by its two letters; empty for one that the program doesn't know.
std::string_view BrazilStateOf(std::string_view town);

// The name of a state of the United States by its two letters in any case ("texas"), or empty.
std::string_view UnitedStatesStateName(std::string_view code);

// A part of a country that addresses write by its code: "PE", "Pernambuco".
struct State {
  std::string Code, Name;
};
// The one of this country (by its code) that a text is the code or the name of, in any case.
std::optional<State> StateOf(std::string_view country, std::string_view text);
// The one in which a larger town lies.
std::optional<State> StateAround(std::string_view country, std::string_view town);

}  // namespace quillon::judge
