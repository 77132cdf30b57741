#pragma once
// What a question about his studies is about: which of his schools and degrees.
#include <optional>
#include <string_view>

#include "answers/courses_internal.h"
#include "answers/known_internal.h"
#include "profile/profile.h"

namespace quillon::answers {

// What ends after this month isn't finished yet, nor what has no end.
bool isFinished(const Candidate& candidate, const profile::Education& entry);
// The finished education that a question is about: one of the level that it names, else the one that the form is told
// beside it, else the highest. Null without one. `atSchool`: only those for which the profile names a school.
const profile::Education* educationFor(const Asked& asked, bool atSchool = false);
// The course that a degree is in, or its field where that has no name of its own: "Business Administration" for one in
// supply chains. Null without either.
const Course* courseOf(const profile::Education& entry);
// Which of his finished educations an answer tells that names a degree: the highest of those that it fits. Nothing
// where it fits none.
std::optional<size_t> degreeTold(const Candidate& candidate, std::string_view answer);
// "Where did you graduate?", but not "Where are you?"
bool aboutStudies(const Asked& asked);
// Where he studied the course that a question names, or when he finished it (subjects/schools.cpp).
std::string toldOfCourse(const Asked& asked);
// Of options such as "Completed; In progress; Left before finishing" the one for finished studies.
std::string finishedStudies(const Control& control);

}  // namespace quillon::answers
