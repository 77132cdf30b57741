#pragma once
// What stands over his jobs and schools, and asks for a part of one, in the languages that are put into English. These
// are bare words: "Do" and "Bis" mean "until" there, and elsewhere anything.
#include <string>
#include <string_view>

#include "answers/form.h"

namespace quillon::answers {

// The English heading of the same meaning, or nothing for any other text.
std::string headingInEnglish(std::string_view heading);
// The same of a question below a heading over entries of this kind.
std::string partInEnglish(EntryKind kind, std::string_view label);

// "Nom de l'entreprise *" as "nom de l entreprise".
std::string plainWords(std::string_view label);

}  // namespace quillon::answers
