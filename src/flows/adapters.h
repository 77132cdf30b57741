#pragma once
// Who fills in which form.
#include "adapters/registry.h"
#include "apply/adapter.h"

namespace quillon::flows {

// The program's own adapters: one for each site that it knows, filling by this build's description of it, and at the
// end the one for any other page. The first that accepts an address serves it.
apply::Adapters BuiltInAdapters(std::shared_ptr<const adapters::BundledRecipes> recipes);

// By an installed site description.
std::shared_ptr<const apply::Adapter> RecipeAdapter(adapters::BoundRecipe recipe);

// For a page that nobody has described.
std::shared_ptr<const apply::Adapter> GenericAdapter();

}  // namespace quillon::flows
