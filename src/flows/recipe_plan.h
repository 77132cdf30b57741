#pragma once
// What a site's description says of the form that a page shows: which of its variants it is, and how that one is filled
// and sent. The sites with a flow of their own take what they need of it.
#include "adapters/recipe.h"
#include "apply/run_form.h"

namespace quillon::flows {

inline const Error ErrNoRecipeForm{"apply: no recipe form variant matches this page"};
inline const Error ErrAmbiguousRecipeForm{"apply: more than one recipe form variant matches this page"};

struct RecipePlan {
  std::string Name;  // of the variant
  adapters::RecipeForm Form;
  adapters::RecipeSubmit Submit;
  bool Strict = false;    // the run is confined to the description's hosts
  bool Fallback = false;  // no variant fits: the form is looked for by its looks, and both records are empty
};

// The variant that the page shows. Pages draw themselves late, so it is looked for up to 3 seconds. When none fits, the
// site has changed: that is reported, and the plan is the fallback.
Result<RecipePlan> PlanOrFallback(forms::Run& run, const adapters::Recipe& recipe, bool strict);
// When several hold, or none and there is no default, it is an error. `present` tells whether a selector finds
// anything.
Result<size_t> RouteVariant(const List<adapters::RecipeVariant>& variants, std::string_view path,
                            const std::function<bool(const std::string& selector)>& present);
// Whether the path ends so; slashes at its end don't count.
bool PathHasSuffix(std::string_view path, std::string_view suffix);
// The page below another one: "/apply" of a posting.
Url Beneath(Url page, std::string_view suffix);
// A submit must use the variant that the user reviewed.
Result<void> CheckReviewedVariant(const forms::Run& run, const adapters::Recipe& recipe, std::string_view selected);

// The plan of a run, noted in it and in its outcome. A submit needs the one that the user reviewed.
Result<RecipePlan> ChoosePlan(forms::Run& run, const adapters::Recipe& recipe, bool strict, forms::Outcome& outcome);

// Adds what isn't empty and not in the list yet.
void AddNew(std::vector<std::string>& list, const std::vector<std::string>& more);

forms::FormSpec RecipeFormSpec(const RecipePlan& plan);  // without the root
std::optional<apply::WizardSpec> RecipeWizardSpec(const RecipePlan& plan);
apply::SubmitSpec RecipeSubmitSpec(const RecipePlan& plan);
// A flow's own specification, widened by the plan's.
apply::SubmitSpec ExtendSubmitSpec(apply::SubmitSpec base, const RecipePlan& plan);

}  // namespace quillon::flows
