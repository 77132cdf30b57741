#pragma once
// Where the candidate may work, by what he says of his citizenship.
#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "answers/options.h"
#include "answers/tongues_internal.h"
#include "profile/profile.h"

namespace quillon::answers {

class Candidate;
struct Asked;
struct Value;

struct Citizenship {
  std::vector<std::string> countries;  // as two small letters; he may have several
  std::vector<std::string> settled;    // where he may stay and work for good as a citizen of another one
  bool european = false;               // of the European Union, whichever country's
  bool onlyThere = false;              // and he says that he needs a visa everywhere else
  bool more = false;                   // he names another country, and nobody knows what for
  bool unknown() const { return countries.empty() && !european; }
};
// "Brazilian citizen", "Brasileira", "Cidadão brasileiro e italiano". Unknown when he speaks of another status too.
Citizenship citizenshipOf(std::string_view said);
Citizenship citizenshipOf(const Candidate& candidate);  // by his profile and his answers

// Whether a normalised text says that somebody may stay for good, though he is no citizen: "US permanent resident".
bool isSettled(std::string_view normal);

// The European Union stands for a country where a form asks for the right to work in it.
inline constexpr std::string_view europeanUnion = "eu";
bool namesUnion(std::string_view text);

// Those of his citizenships that allow him to work in a country. None when it isn't a citizenship that does.
std::vector<std::string> citizenshipsFor(const Citizenship& citizen, std::string_view country);
// Whether a citizen may work in a country; nothing when nobody but he can tell.
std::optional<bool> mayWork(const Citizenship& citizen, std::string_view country);

// The one country whose people a text names: "Brazilian", "citizen of Brazil".
std::string countryOfPeople(std::string_view text);

// The countries that an option speaks of: "Brazilian", "Another EU country", "Outside the EU", "Other".
struct Nations {
  std::vector<std::string> countries;
  bool others = false;   // all but these
  bool another = false;  // one that the form hasn't named yet
  bool has(std::string_view country) const;
};
Nations nationsIn(std::string_view option);

// By which right somebody works in a country, as far as options tell it apart.
struct Right {
  bool may = false;
  std::string country = {};
  std::vector<std::string> citizenOf = {};  // what allows it; empty when that isn't known
  bool sponsored = false;                   // an employer did
  bool onVisa = false;                      // and he has said that he has a visa there
  // As a citizen of the country itself, and not of a neighbour that lets him work there too.
  bool ofThere() const { return std::ranges::find(citizenOf, country) != citizenOf.end(); }
};
// The answers of who may work there thanks to a sponsor.
inline constexpr std::string_view withSponsor = "Yes, with a sponsor", onVisa = "Yes, on a sponsored visa";
// As an answer to a question for which a yes or a no says the same: "Yes, as a citizen of Italy (in Ireland)".
std::string inWords(const Right& right, bool yes);
// The same for a question that is put the other way round. Empty when the answer says no right.
std::string inWordsTurned(std::string_view value);
// "Are you authorised to work there?", "nesse outro país": a place that only the form knows.
bool pointsAway(std::string_view question);
// By which right he works in the job's country: the option that says it, or words that tell such options apart.
Value workStatus(const Asked& asked);
// A yes or a no for one of the intents of permission, or what tells options apart.
Value permission(const Asked& asked, std::string_view intent);
Value withoutSponsorship(const Asked& asked);
// Of the places that are offered, those where he needs nobody's permission.
std::string mayWorkIn(const Asked& asked);
// The option of whom a question isn't meant for: "Não se aplica". Empty when there is none.
std::string notApplicable(const Control& control);
// Whether some option is about the right to work, and not only a yes or a no.
bool speaksOfRights(const OptionTexts& options);
// The option that is true of him, or -1.
int chooseRight(std::string_view intent, std::string_view value, const OptionTexts& options, std::string_view question);

}  // namespace quillon::answers
