#pragma once
// His languages, as forms ask about them one by one.
#include <string_view>

#include "answers/form.h"

namespace quillon::answers {

// Whether words name them, as buttons do: "Add language".
bool NamesLanguages(std::string_view words);

// What a question asks for where one of them is entered.
enum class OfLanguage { Nothing, Name, Level };
OfLanguage AskedOfLanguage(const Control& control);

}  // namespace quillon::answers
