#pragma once
// What forms ask of a phone number besides the number itself.
#include <string>
#include <string_view>

namespace quillon::answers {

// "Vorwahl (ohne führende 0)": the zero that one dials first at home is left out.
bool asksWithoutZero(std::string_view question);
// Whether a question about a country wants its dialling code.
bool asksDialCode(std::string_view question);
// A phone from another country isn't dialled like one from home. Who has one there picks its code himself.
bool dialsLikeHome(std::string_view phone, std::string_view home);
// "+55": the code of the country that the number names, or else of his own, where people dial it like that.
std::string dialCodeOf(std::string_view phone, std::string_view home);

// The number as the question wants it, with its country's code or without; or empty.
std::string phoneFor(std::string_view question, std::string_view phone);

}  // namespace quillon::answers
