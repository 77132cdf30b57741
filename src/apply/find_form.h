#pragma once
// Finds the way to the application form of a site that nobody has described, and opens it.
#include "apply/page.h"

namespace quillon::apply {

// Whether an address names another posting of the same list by its number: /jobs/4471 and /jobs/4480/apply.
bool NamesAnotherPosting(const Url& posting, const Url& address);

// Where the search for a form has ended.
struct Finding {
  std::string Root;
  // the element id of the button that starts the form, where the site shows more only after it was told
  std::string First;
  FoundBy By = FoundBy::Looks;
  // The page shows nothing before it has told its site that somebody begins an application. Only a submit lets it do
  // so.
  bool Unseen = false;
  // the way to the form costs the candidate something or commits him, and he hasn't accepted that yet
  bool Waits = false;
  std::optional<Error> Err;
};
// Asks whether the candidate accepts what a button on the way would cost him or commit him to. `offers` tells that a
// posting offers to apply by this button. Without such a function, no button is checked.
using Accepts = std::function<bool(const std::string& button, bool offers)>;
// Looks for the form until it shows. On the way it clicks buttons that offer to apply (three at most), and asks the
// service once which button that is. After such a click even a small form counts as the first step of the application,
// if it asks about a person or leads on from a question or two. It fails with a wall (sign-in, captcha), with a site
// that is never automated, or with ErrFormNotFound itself.
Finding FindGeneric(forms::Run& run, Duration limit, const Accepts& accepts = nullptr);

}  // namespace quillon::apply
