#pragma once
// What the sites with a way of their own through the application have in common.
#include <algorithm>
#include <set>

#include "apply/page.h"
#include "flows/recipe_plan.h"

namespace quillon::flows {

using apply::LookAt;
using apply::PageLimit;
using apply::WithoutQuery;

// ---- the tab ----

// An address that the page named, whole.
Result<Url> Destination(const forms::Run& run, const std::string& named);
// Takes the tab there, and waits until the page is complete.
Result<void> Go(const forms::Run& run, const Url& address);
// To an address that the page named. A confined run only goes where the description may; the refusal says what for:
// "Gupy form destination".
Result<void> FollowLink(const forms::Run& run, const adapters::Recipe& recipe, bool confined, const std::string& named,
                        std::string_view what);
// Clicks what leads on from a step. The step's own form may leave with it: the site turns it into a request, and that
// is decided on its own.
Result<void> ClickOn(const forms::Run& run, const browser::Element& button);
// The path of the page that the tab shows, as the browser knows it.
Result<std::string> PathOf(const forms::Run& run);

// ---- what stands in the way ----

// A sign-in page that still knows the candidate leads on by itself, also by way of others: only one that stays is a
// wall.
class SignedOut {
 public:
  static constexpr Duration Grace = 10s;
  // Told at each look the address of the sign-in page that shows, or nothing. True: it has stayed. Otherwise whoever
  // waits gives it its time.
  bool Stays(std::string_view page, Time now, Time& until) {
    if (page.empty()) since_.reset();
    if (page.empty()) return false;
    const bool another = seen_.insert(std::string(WithoutQuery(page))).second;  // pages that lead in a circle stay, too
    if (another || !since_) since_ = now;
    if (now - *since_ >= Grace) return true;
    until = std::max(until, *since_ + Grace);
    return false;
  }

 private:
  std::set<std::string> seen_;
  std::optional<Time> since_;
};

// Why no form shows: a wall, a closed posting, a page that didn't load, or a site that has changed, which is reported.
Error MissingForm(forms::Run& run, std::string_view marks = "the site's own marks");
// A step that is the candidate's own, with the reason.
std::unexpected<Error> UserStep(std::string_view why);

}  // namespace quillon::flows
