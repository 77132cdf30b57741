#pragma once
// Questions that name one of his jobs and ask for a part of it: "Town of your present employer".
#include <optional>
#include <string>
#include <string_view>

#include "profile/profile.h"

namespace quillon::answers {

struct NamedJob {
  bool before = false;  // the one that he had before the present one
  std::string thing;    // by what it is named: "employer", "role"; may be empty
  std::string rest;     // the question without it, in plain words
};
std::optional<NamedJob> jobNamedIn(std::string_view question);

bool speaksOfEmployer(std::string_view question);
// Whether a question names an employer and no position: who has had several positions there came with the first.
bool namesEmployer(std::string_view question);

// Nobody is employed where he helps without pay.
bool isPaid(const profile::Experience& role);
// The job that he left last; null where that isn't clear. `elsewhere`: for another employer than the present one.
const profile::Experience* jobBefore(const profile::Profile& profile, bool elsewhere);
// The position with which he began at the employer of this one.
const profile::Experience* firstThere(const profile::Profile& profile, const profile::Experience& role);

}  // namespace quillon::answers
