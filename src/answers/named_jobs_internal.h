#pragma once
// Questions that name one of his jobs and ask for a part of it: "Town of your present employer".
#include <optional>
#include <string>
#include <string_view>

#include "answers/form.h"
#include "profile/profile.h"

namespace quillon::answers {

struct NamedJob {
  bool before = false;  // the one that he had before the present one
  std::string thing;    // by what it is named: "employer", "role"; may be empty
  std::string rest;     // the question without it, in plain words
};
std::optional<NamedJob> jobNamedIn(std::string_view question);

bool speaksOfEmployer(std::string_view question);
bool speaksOfJob(std::string_view question);  // an employer or a position
// Whether a question names an employer and no position: who has had several positions there came with the first.
bool namesEmployer(std::string_view question);
// The same, or it speaks of the day on which he was taken on.
bool asksOfEmployment(std::string_view question);

// Nobody is employed where he helps without pay.
bool isPaid(const profile::Experience& role);
// The job that he left last; null where that isn't clear. `elsewhere`: for another employer than the present one.
const profile::Experience* jobBefore(const profile::Profile& profile, bool elsewhere);
// "Year completed" wants no month.
bool wantsYear(std::string_view asked);
// A month of his career ("2021-04") as a field takes it that asks so: "04/2021" for "MM/YYYY", the year for a number.
std::string monthTyped(const Control& control, std::string_view asked, const std::string& month);
// The position with which he began at the employer of this one.
const profile::Experience* firstThere(const profile::Profile& profile, const profile::Experience& role);

}  // namespace quillon::answers
