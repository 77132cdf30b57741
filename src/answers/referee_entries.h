#pragma once
// Those who speak for him, as forms ask about them one by one.
#include <string>
#include <string_view>

namespace quillon::answers {

// Whether words name them, as headings and buttons do: "Add referee", "References".
bool NamesReferees(std::string_view words);
// "Relationship": a name beside it is that of somebody else.
bool AsksForRelation(std::string_view label);
// How many a page asks for: 2 of "Please enter two referees". 0 when it names no number.
size_t RefereesWanted(std::string_view text);
// What is asked about one of several: "Reference 2: Name" of "References: Name". What names the one stays as it is.
std::string AskedOfReferee(std::string_view label, size_t number);

}  // namespace quillon::answers
