#pragma once
// What the people of each country are called: "Irish", "brasileira".
#include <string>
#include <string_view>
#include <vector>

#include "answers/tongues_internal.h"

namespace quillon::answers {

// The countries whose people a normalised text names.
std::vector<std::string> peoplesIn(std::string_view normal);
// "Brasileira", "Sou brasileira e italiana": a normalised text that names peoples and says nothing else.
bool isNationality(std::string_view normal);

// "Irish", "Brasileira e italiana", or the countries' names.
std::string peopleNames(const std::vector<std::string>& countries, bool asCountry, Tongue tongue);
// What stands behind "nationality" in a tongue of which only the men's names are known: "espagnole" for "Spanish".
std::string ofNationality(std::string_view people, Tongue tongue);
// "Irish citizen", "Cidadania irlandesa"
std::string citizenOf(const std::vector<std::string>& countries, Tongue tongue);
// As they call themselves in Portuguese and Spanish: "brasileiro". Empty where that isn't known.
std::string manOf(std::string_view country, Tongue tongue);
// Whether he wrote his nationality as one does in this language: "Brasileiro" stays so in Portuguese.
bool inWordsOf(Tongue tongue, std::string_view said);

// The names of all peoples, as a list of words.
std::string_view allPeoples();

}  // namespace quillon::answers
