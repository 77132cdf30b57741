#pragma once
// The tables that the places index is built from, as texts: "name: one, two" on each line, or "code name, code name".
#include <string>
#include <string_view>

#include "base/text.h"

namespace quillon::judge {

extern const std::string_view placeAliases, regionCountries, regionParents, metroAreas, suburbs, countryCities,
    countryParts;
extern const std::string_view usStates, caProvinces, auStates, itProvinces;  // by their codes
extern const std::string_view stateCities;
extern const std::string_view brazilCities, brazilTowns;     // by two-letter codes
extern const std::string_view townRegions;                   // by their country's code and their own name
extern const std::string_view countryCodes2, countryCodes3;  // ISO 3166-1

// Calls entry(name, members) for each line of a table.
template <class Entry>
void eachEntry(std::string_view table, Entry&& entry) {
  const std::string joined = text::replaceAll(table, "\n  ", " ");
  for (const std::string_view line : text::split(joined, "\n")) {
    const auto [name, members, found] = text::cut(line, ": ");
    if (found) entry(name, text::split(members, ", "));
  }
}

// Calls entry(code, name) for each item of a list of codes, with views into the table itself.
template <class Entry>
void eachCode(std::string_view table, Entry&& entry) {
  for (const std::string_view item : text::split(table, ",")) {
    const auto [code, name, found] = text::cut(text::trim(item), " ");
    entry(code, name);
  }
}

// The name beside a code in any case, or empty.
std::string_view nameIn(std::string_view codes, std::string_view code);

}  // namespace quillon::judge
