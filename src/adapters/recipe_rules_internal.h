#pragma once
// Every rule that a site description must keep: names are short and safe, hosts are bare, selectors carry no scripts,
// patterns demand words, evidence is specific, and every list, length and time is limited.
#include "adapters/recipe_file.h"
#include "base/pattern.h"

namespace quillon::adapters {

Result<void> ValidateRecipe(const RecipeFile& recipe);  // the first rule that is broken

// A pattern from a recipe; nothing for an empty text.
Result<std::optional<Pattern>> CompileTextPattern(std::string_view field, std::string_view pattern);

}  // namespace quillon::adapters
