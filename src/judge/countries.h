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

// The one country that a location text ("São Paulo, SP") implies; empty when there is none or more than one.
std::string CountryOf(std::string_view location);
// The one country that a posting is for: that of its location. Where that names no place ("Remote"), what only one
// country has may tell: a job board, a currency, its own kind of Portuguese. Empty when nothing is sure.
std::string PostingCountry(const jobs::Job& job);
// The country whose name, in any language, is the whole text; empty for "Georgia", which is a state too.
std::string CountryNamed(std::string_view name);
// The country in which a county or a region lies: "Co. Kildare", "West Yorkshire". Empty for one that isn't known.
std::string_view PartCountry(std::string_view name);
// The same as CountryOf for free text such as a title or a question, where "us" is no country but "US" is.
std::string TextCountry(std::string_view text);
// Every country that a place text covers, sorted; regions count with their members.
std::vector<std::string> CountryCodes(std::string_view text);

// Whether somebody who lives at the first place is in the one place that a text names. Nothing when it names none or
// several, or when the first is too vague to tell.
std::optional<bool> LivesIn(std::string_view home, std::string_view text);

// Whether a text names a town or a part of a country that the program knows by its country alone: "Olinda", "Scotland".
bool NamesPartOfCountry(std::string_view text);

struct Within {
  bool Found = false;   // the text names a place
  bool Inside = false;  // and every place it names lies within, or contains, one of the given places
  bool Near = false;    // or in the area around the same large city
};
Within PlacesWithin(std::string_view text, const std::vector<std::string>& places);

// Where a board's postings are: at most 8 countries, the most frequent first.
std::vector<std::string> BoardCountries(const std::vector<std::string>& locations);

// The countries of the candidate's preferred locations, else those of where he lives.
std::vector<std::string> ProfileCountries(const profile::Profile& profile);
// True when the candidate asks for remote work, as work mode or among his locations.
bool ProfileRemote(const profile::Profile& profile);

}  // namespace quillon::judge
