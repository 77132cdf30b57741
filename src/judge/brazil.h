#pragma once
// The states of Brazil, and its towns as postings write them.
#include <string>
#include <string_view>

namespace quillon::judge {

// A Brazilian city that is written in capitals, in display case: "São José dos Campos".
std::string SolidesCityName(std::string_view name);
// The full name of a Brazilian state by its two letters (any case), or empty.
std::string_view BrazilStateName(std::string_view code);
std::string_view BrazilStateCode(std::string_view name);  // the other way round, without regard to case and accents
bool IsBrazilState(std::string_view name);                // by its full name, in any case and without accents, too
// "Curitiba, Paraná, Brazil". The state may be a code or a name.
std::string BrazilPlace(std::string_view city, std::string_view state);

}  // namespace quillon::judge
