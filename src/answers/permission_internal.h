#pragma once
// Where the candidate may work, by what he says of his citizenship.
#include <string>
#include <string_view>
#include <vector>

#include "profile/profile.h"

namespace quillon::answers {

class Candidate;

struct Citizenship {
  std::vector<std::string> countries;  // as two small letters; he may have several
  bool european = false;               // of the European Union, whichever country's
  bool onlyThere = false;              // and he says that he needs a visa everywhere else
  bool more = false;                   // he names another country, and nobody knows what for
  bool unknown() const { return countries.empty() && !european; }
};
// "Brazilian citizen", "Brasileira", "Cidadão brasileiro e italiano". Unknown when he speaks of another status too.
Citizenship citizenshipOf(std::string_view said);
Citizenship citizenshipOf(const Candidate& candidate);  // by his profile and his answers

// The one country whose people a text names: "Brazilian", "citizen of Brazil".
std::string countryOfPeople(std::string_view text);

}  // namespace quillon::answers
