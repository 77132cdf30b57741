#pragma once
#include <map>
#include <string>

namespace quillon::judge {

// The names of all languages in NormText form, each with the language's position in profile::AllLanguages.
const std::map<std::string, int, std::less<>>& languageWords();

}  // namespace quillon::judge
