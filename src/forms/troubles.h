#pragma once
// The errors in the records of fields: why a field stays blank, or what the user should know about it.
#include <string>
#include <string_view>

#include "adapters/field_errors.h"

namespace quillon::forms {

// About the answer.
Error NotDate(std::string_view answer);
Error NotNumber(std::string_view answer);
Error TooLong(std::string_view answer);
// About the page.
Error NotKept(std::string_view shown);  // the page shows a different answer
Error NotChosen(std::string_view choice);
Error NotCleared(std::string_view shown);
Error AskedOnlyNow();                   // the user hasn't reviewed this question yet
Error ToldOnTheWay();                   // a step was handed in with an answer that he hasn't reviewed
Error Refused(std::string_view words);  // the page objects to the answer, with these words
Error NoUpload(std::string text, std::string_view words = {});  // the site doesn't take the file
// Something that only the user can do, in the language of the interface.
Error OnlyYours(std::string text);

}  // namespace quillon::forms
