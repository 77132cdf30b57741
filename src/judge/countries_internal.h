#pragma once
// How often the locations of postings name each country.
#include <string>
#include <utility>
#include <vector>

namespace quillon::judge {

struct CountryCounts {
  int Located = 0;                                 // the locations that name any
  std::vector<std::pair<int, std::string>> Codes;  // with their counts, the most frequent first, then by code
};
// Each location counts once for every country that its parts (apart by ";" or "|") imply.
CountryCounts countCountries(const std::vector<std::string>& locations);

}  // namespace quillon::judge
