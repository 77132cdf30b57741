#pragma once
// How a letter tells what a résumé notes.
#include <string>
#include <string_view>

#include "service/speech.h"

namespace quillon::standins {

// "Owns the dashboard" as "own the dashboard", "Reduziu as faltas" as "reduzi as faltas": what follows "I" or stands
// for it. Empty where a note doesn't begin with what somebody did.
std::string InFirstPerson(std::string_view note, const Speech& say);

// "na Caju Tech", "do Colégio Ponte Nova": `em` or `de` with the article that a company's name takes.
std::string WithArticle(std::string_view preposition, std::string_view company);

// A skill as the posting writes it within a sentence: "project management".
std::string AsSpelledIn(std::string_view posting, std::string_view skill);

}  // namespace quillon::standins
