#pragma once
// The languages that a text names, and what a form calls them.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "answers/tongues_internal.h"
#include "profile/language_names.h"

namespace quillon::answers {

using profile::LanguageName;

// Every word for a language, normalised, also the one beside "língua".
const std::map<std::string, const LanguageName*, std::less<>>& languageWords();
std::vector<const LanguageName*> languagesIn(std::string_view text);
// A language's name on a form; as the profile writes it where another isn't known.
std::string languageIn(std::string_view language, Tongue tongue);

}  // namespace quillon::answers
