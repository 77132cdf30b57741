#pragma once
// An application on a site that a recipe describes: from the posting to the form, the right variant of it, and through.
#include "adapters/authority.h"
#include "apply/run_form.h"

namespace quillon::flows {

// By the site's own flow when it has one.
forms::Outcome FillByRecipe(forms::Run& run, const adapters::BoundRecipe& recipe);

// A form that nobody has described: it is looked for, and so are its steps and its button.
apply::FormPlan GenericPlan();

}  // namespace quillon::flows
