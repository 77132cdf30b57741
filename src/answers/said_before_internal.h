#pragma once
// What he has said before, and which questions it answers once more.
#include <optional>

#include "answers/question_internal.h"

namespace quillon::answers {

// The answer to the opposite question. Who would travel "up to 25%" has no problem with travelling.
Value turned(Value value);

// "Salary", and beside it "What your employer pays you": what he said to the label alone answers something else.
bool turnedByHelp(std::string_view label, const Control& control, const Said& said, std::string_view company,
                  std::string_view country);

// His answer to this very question; loose where it was another employer or another job that asked.
Value savedFor(const Question& question);

// Rows of the table in who_answers.cpp.
std::optional<Value> agreement(const Question& question);
std::optional<Value> typedHere(const Question& question);
std::optional<Value> hisWord(const Question& question);
std::optional<Value> hisChoices(const Question& question);
std::optional<Value> hisWordElsewhere(const Question& question);
std::optional<Value> alike(const Question& question);

}  // namespace quillon::answers
