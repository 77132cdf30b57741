#pragma once
// Who fills in which form.
#include "adapters/authority.h"
#include "apply/adapter.h"

namespace quillon::flows {

// By an installed site description: this build's own, or one from outside.
std::shared_ptr<const apply::Adapter> RecipeAdapter(adapters::BoundRecipe recipe);

// For a page that nobody has described.
std::shared_ptr<const apply::Adapter> GenericAdapter();

}  // namespace quillon::flows
