#pragma once
// Questions are put in many forms: to a friend or politely, to men and women at once, with endings and small words that
// a dictionary lacks. Here they get the one that it has.
#include <string>
#include <string_view>

namespace quillon::answers {

// "Mitarbeiter:in", "Mitarbeiter/-in", "autorisé(e)", "autorisé·e", "cittadino/a", "pracoval(a)"; the words of
// "d'études" stand apart.
std::string inWholeWords(std::string_view text);

}  // namespace quillon::answers
