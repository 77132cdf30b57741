#pragma once
// Reduces a saved job search to its meaning, so that two searches for the same role are equal.
#include <string>
#include <string_view>
#include <vector>

namespace quillon::judge {

struct CanonicalSearch {
  std::string RoleWords;            // for display, in the query's order: "c# engineer"
  std::vector<std::string> Tokens;  // the role's distinct words, sorted
  std::string City;                 // or a state, if the location names nothing smaller
  std::string State;
  std::string Region;   // set if the location names only a region: "latam"
  std::string Country;  // two letters
  bool Remote = false;
  std::string Lang;
  bool operator==(const CanonicalSearch&) const = default;
};

// `country` and `language` are the search's own settings ("br", "pt-BR"); any text may be empty.
CanonicalSearch CanonicalizeSearch(std::string_view query, std::string_view location, std::string_view country,
                                   std::string_view language);

}  // namespace quillon::judge
