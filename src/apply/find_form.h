#pragma once
// Finds the way to the application form of a site that nobody has described, and opens it.
#include "apply/page.h"

namespace quillon::apply {

// Whether an address names another posting of the same list by its number: /jobs/4471 and /jobs/4480/apply.
bool NamesAnotherPosting(const Url& posting, const Url& address);

// Looks until the form shows. What offers to apply is clicked on the way, three times at most, and once the service is
// asked which button it is. What appears after such a click and asks about a person, or leads on from a question or
// two, is the application's first step, however small. The error is a wall, a site that is never automated, or
// ErrFormNotFound itself.
struct Finding {
  std::string Root;
  std::string First;  // the element id of the control that begins it, where the site must be told before it shows more
  FoundBy By = FoundBy::Looks;
  // Nothing shows before the page has told its site that somebody begins, which only a submit lets it do.
  bool Unseen = false;
  bool Waits = false;  // the way there costs or binds him, and he hasn't accepted that
  std::optional<Error> Err;
};
// Whether he accepts what a button on the way would cost him or bind him to; `offers`: one by which a posting offers to
// apply. Absent: nobody asks.
using Accepts = std::function<bool(const std::string& button, bool offers)>;
Finding FindGeneric(forms::Run& run, Duration limit, const Accepts& accepts = nullptr);

}  // namespace quillon::apply
