#pragma once
// Questions that say nothing without the sentence before them.
#include <string>
#include <string_view>

namespace quillon::answers {

// "We only hire people who live in Ireland. Is that you?" asks "Do you live in Ireland?", and "We ask everybody for
// their first language. What is yours?" for his. Empty when the question doesn't point back, or the statement tells
// nothing.
std::string askedBefore(std::string_view question, std::string_view statement);

// "Você tem disponibilidade?", "Are you available?": for what, stands beside it.
bool asksForReadiness(std::string_view question);

}  // namespace quillon::answers
