#pragma once
// An application on a site that a recipe describes: from the posting to the form, the right variant of it, and through.
#include "adapters/authority.h"
#include "apply/run_form.h"

namespace quillon::flows {

// Where the form of this posting stands; nothing when its site has no address for that, or this is it.
std::optional<Url> FormAddress(const adapters::Recipe& recipe, const Url& posting);

// By the site's own flow when it has one.
forms::Outcome FillByRecipe(forms::Run& run, const adapters::BoundRecipe& recipe);

// A form that nobody has described: it is looked for, and so are its steps and its button.
apply::FormPlan GenericPlan();

}  // namespace quillon::flows
