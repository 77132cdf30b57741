#pragma once
// Questions that ask for two things at once.
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace quillon::answers {

// "Do you have a licence and your own car?" as two questions.
std::optional<std::pair<std::string, std::string>> halvesOf(std::string_view question);

// "Suburb / Town": the names by which a question asks for one thing, or for several.
std::vector<std::string_view> namesOf(std::string_view question);

// Whether a label wants more than one thing in its field; and "University and degree", which. None where it may be
// about one of them, like the "Date and place of birth".
bool wantsSeveral(std::string_view label);
std::vector<std::string_view> thingsIn(std::string_view label);
// Whether a subject is a part of his studies or of a job, such as the university: with another part it makes a new
// question.
bool isPartOfEntry(std::string_view subject);

// "HACCP / Food safety", of what he may hold: the two names, normalised, of which either is enough. Otherwise none.
std::vector<std::string> eitherOf(std::string_view option);
// The other name in brackets, by its initials: "PLC" of "Autómatos (PLC)". Empty where there is none.
std::string_view shortNameIn(std::string_view name);

// What an option adds to its yes, as a question of its own: "¿Tienes vehículo propio?" for "Sí, pero sin vehículo
// propio" to "¿Tienes carnet?" Empty where it adds nothing, or where the question doesn't say what it would be.
struct Added {
  std::string question;
  bool denied = false;  // the option says that it isn't so
};
Added addedBy(std::string_view option, std::string_view question);

}  // namespace quillon::answers
