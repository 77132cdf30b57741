#pragma once
// The titles of positions, as forms and candidates write them.
#include <set>
#include <string>
#include <string_view>

#include "answers/tongues_internal.h"
#include "profile/profile.h"

namespace quillon::answers {

// A position's title without the order of its words and the language that it is written in: "Engenheiro de Dados" is a
// "Data Engineer".
std::set<std::string> titleWords(std::string_view title);
std::set<std::string> withoutRanks(std::set<std::string> title);  // "senior"

// Whether two titles tell the same trade, however high they are: "Nurse" and "Enfermeira-chefe", but no two analysts.
bool shareTrade(std::string_view one, std::string_view other);

// The title that a question names, of which a part is known: "systems analyst" for "analyst" in "as a systems analyst".
std::set<std::string> titleAround(std::string_view question, std::string_view part, Tongue tongue);

// Whether who has this title works as what is wanted: a "Senior Data Engineer" is a data engineer.
bool holdsTitle(std::string_view title, const std::set<std::string>& wanted);

bool isInManyTitles(std::string_view word);  // "engineering", "data"
bool namesPerson(std::string_view word);     // "electrician", and not "electricity"

// Whether a word of his tells of what another one names: "welder" of "welding", "cocinero" of "cocina".
bool isKin(std::string_view own, std::string_view named);

// Whether a title tells of this work: "Cocinero" of "cocina", "Structural Welder" of "welding".
bool tellsOf(std::string_view title, std::string_view work);

// Whether what he tells of a position speaks of this work, in two words at least: "cocina de hotel" of a cook at "Hotel
// Patio".
bool tellsOf(const profile::Experience& role, std::string_view work);

}  // namespace quillon::answers
