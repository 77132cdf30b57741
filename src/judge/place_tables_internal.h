#pragma once
// The tables that the places index is built from, as texts: "name: one, two" on each line, or "code name, code name".
#include <string_view>

namespace quillon::judge {

extern const std::string_view placeAliases, regionCountries, regionParents, metroAreas, suburbs, countryCities;
extern const std::string_view usStates, caProvinces;  // two-letter codes
extern const std::string_view stateCities;
extern const std::string_view brazilCities, brazilTowns;     // by two-letter codes
extern const std::string_view countryCodes2, countryCodes3;  // ISO 3166-1

}  // namespace quillon::judge
