#pragma once
// Countries that texts are about, as ISO 3166-1 codes in lower case ("br", "us", "gb").
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "jobs/jobs.h"
#include "profile/profile.h"

namespace quillon::judge {

// The country's canonical name ("united kingdom") for a two-letter code in any case, or empty.
std::string_view CountryName(std::string_view code);
// The same for display ("United Kingdom").
std::string CountryDisplayName(std::string_view code);
// Every name of every country, in any language and written like NormText, with its code.
std::vector<std::pair<std::string, std::string>> CountryNames();

// The country that a location text ("São Paulo, SP") implies; empty when it implies none or several.
std::string CountryOf(std::string_view location);
// The country that a posting is for. If its location names no place ("Remote"), it is taken from what only one country
// has: a job board, a currency, a way of writing Portuguese. Empty when it isn't certain.
std::string PostingCountry(const jobs::Job& job);
// The country whose name, in any language, is the whole text. Empty for "Georgia", which is also a state.
std::string CountryNamed(std::string_view name);
// The country in which a county or a region lies: "Co. Kildare", "West Yorkshire". Empty for one that isn't known.
std::string_view PartCountry(std::string_view name);
// The same as CountryOf for free text, such as a title or a question. There "US" is a country, but "us" isn't.
std::string TextCountry(std::string_view text);
// Every country that a place text covers, sorted; regions count with their members.
std::vector<std::string> CountryCodes(std::string_view text);

// Whether somebody who lives in `home` lives in the place that a text names. Nothing when the text names none or
// several, or when `home` isn't precise enough.
std::optional<bool> LivesIn(std::string_view home, std::string_view text);

// Whether a text names a town or a region of which the program only knows the country: "Olinda", "Scotland".
bool NamesPartOfCountry(std::string_view text);

struct Within {
  bool Found = false;   // the text names a place
  bool Inside = false;  // all places that it names lie within one of the given places, or contain one
  bool Near = false;    // the same with the areas around large cities
};
Within PlacesWithin(std::string_view text, const std::vector<std::string>& places);

// Where a board's postings are: at most 8 countries, the most frequent first.
std::vector<std::string> BoardCountries(const std::vector<std::string>& locations);

// The countries of the candidate's preferred locations, else those of where he lives.
std::vector<std::string> ProfileCountries(const profile::Profile& profile);
// True when the candidate asks for remote work, as work mode or among his locations.
bool ProfileRemote(const profile::Profile& profile);

}  // namespace quillon::judge
