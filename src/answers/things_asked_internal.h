#pragma once
// Questions that ask for more than one thing, or for a part of something that they name. Rows of the table in
// who_answers.cpp; each part is put to the resolver as a question of its own.
#include <optional>

#include "answers/question_internal.h"

namespace quillon::answers {

std::optional<Value> severalThings(const Question& question);  // things_asked.cpp
std::optional<Value> thatJob(const Question& question);
std::optional<Value> oneOfSeveral(const Question& question);  // halves_asked.cpp
std::optional<Value> bothHalves(const Question& question);
std::optional<Value> twoLanguages(const Question& question);
// "Yes, up to 2 years; Yes, longer; No" to "Have you worked in a hotel?": the one for as long as he did.
std::optional<Value> yesForYears(const Question& question);
// Of "Yes, and a car; Yes, but no car; No" the one that is true of him who said yes.
Value whichYes(const Question& question);

std::optional<Value> underItsName(const Question& question);
// What it asks of the job that he had at a time which it names; empty where it asks for anything else.
Value ofThatTime(const Question& question);  // past_jobs.cpp

// "Employer name and town", below a heading over his jobs.
std::optional<OfHistory> severalOfEntry(const Resolver& resolver, const Control& control);

}  // namespace quillon::answers
