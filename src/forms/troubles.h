#pragma once
// Why a field of a form stays blank, or what the user should know of it, as its record says it.
#include <string>
#include <string_view>

#include "adapters/field_errors.h"

namespace quillon::forms {

// The answer.
Error NotDate(std::string_view answer);
Error NotNumber(std::string_view answer);
Error TooLong(std::string_view answer);
// The page.
Error NotKept(std::string_view shown);  // it shows something else
Error NotChosen(std::string_view choice);
Error NotCleared(std::string_view shown);
Error AskedOnlyNow();                                           // it wants to know what he hasn't reviewed
Error ToldOnTheWay();                                           // a step has got what he hasn't reviewed
Error Refused(std::string_view words);                          // it objects to the answer, in its own words
Error NoUpload(std::string text, std::string_view words = {});  // of the site, against the file
// In the language of the interface: what only the user can do there.
Error OnlyYours(std::string text);

}  // namespace quillon::forms
