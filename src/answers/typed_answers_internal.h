#pragma once
// How an answer is written into a form: in its language, and in the shape that the question wants.
#include <string_view>

#include "answers/known_internal.h"

namespace quillon::answers {

// "18 lakhs per annum" is 18 where the question says "in lakhs per annum".
std::string withoutUnit(std::string text, std::string_view question);

// Whether a text field takes a day, as its type or its words tell.
bool typesDay(const Control& control);

// Empty when the answer can't be put like that.
Value typedAnswer(const Asked& asked, std::string_view intent, Value value);

// Whether a yes or a no may be typed: not into "Website of the company you work for".
bool typesYesOrNo(std::string_view question);

// Where a number is asked for, that alone: "RN-204418" of "RN-204418, Montana".
std::string numberAsked(std::string_view question, std::string text);
// A number of years with the form's word for them; alone where the program can't type in its language.
std::string yearsTyped(const Asked& asked, std::string_view years);

}  // namespace quillon::answers
