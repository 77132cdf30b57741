#pragma once
// Gupy: one account for all employers, and an application of several steps. The first ones are the candidate's own
// curriculum, which the site keeps; then come the employer's questions, and the button that ends the application. The
// candidate signs in himself, once, in the program's browser.
#include "adapters/recipe.h"
#include "forms/run.h"

namespace quillon::flows {

forms::Outcome FillGupy(forms::Run& run, const adapters::Recipe& recipe, bool confined);

}  // namespace quillon::flows
