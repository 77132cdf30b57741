#pragma once
// Sólides: an application is the candidate's curriculum, on a site of its own, tab by tab. Saving it sends nothing to
// the employer; only the button of the review does. The candidate signs in himself, once, in the program's browser.
#include "adapters/recipe.h"
#include "forms/run.h"

namespace quillon::flows {

forms::Outcome FillSolides(forms::Run& run, const adapters::Recipe& recipe, bool confined);

}  // namespace quillon::flows
