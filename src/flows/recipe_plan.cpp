/*
 * Finds out which variant of a recipe the page shows and turns it into the specifications that
 * fill and send the form. ChoosePlan() is the whole way: PlanOrFallback() has the page observed
 * until RouteVariant() gives a settled answer, then the variant's name is noted and held against
 * the permit. The spec functions read nothing but the finished plan. The kind of error steers the
 * way: no fitting variant leads to the fallback, while an ambiguous or unobservable page ends the
 * choice.
 */
#include "flows/recipe_plan.h"

#include <algorithm>
#include <map>

#include "base/text.h"
#include "flows/scripts_internal.h"
#include "forms/breakage.h"

namespace quillon::flows {

namespace {

constexpr Duration drawing = 3s;
// Put inside an ErrNoRecipeForm error, so that PlanOrFallback() can tell a page that couldn't be
// looked at from one where no variant fits.
const Error errCannotObserveVariants{"cannot observe variant conditions"};

// Path and selectors come from one script call, so they tell of the same document.
struct Observation {
  std::string path;
  std::map<std::string, bool> present;
  static void fields(auto& self, auto&& field) {
    field("path", self.path);
    field("present", self.present);
  }
};

// Nothing, rather than an error, when the tab navigated during the call: the caller then looks
// again.
Result<std::optional<Observation>> observe(const forms::Run& run, const std::vector<std::string>& selectors) {
  auto seen = run.Tab.Call<Observation>(run.Life.withTimeout(5s), scripts::observeVariants, selectors);
  if (seen) return std::move(*seen);
  if (seen.error().is(browser::ErrNavigated)) return std::nullopt;  // the next document tells
  return fail("{}: {}: {}", ErrNoRecipeForm, errCannotObserveVariants, seen.error());
}

Result<size_t> selectVariant(const forms::Run& run, const List<adapters::RecipeVariant>& variants) {
  std::vector<std::string> selectors;
  for (const auto& variant : variants)
    for (const auto& selector : variant.When.Selectors)
      if (std::ranges::find(selectors, selector) == selectors.end()) selectors.push_back(selector);
  const Time until = run.Clock->now() + drawing;
  for (;;) {
    TRY(run.Life.check());
    // A round that saw nothing counts as no match, and this is what the caller gets if time runs
    // out on it.
    Result<size_t> index = fail(ErrNoRecipeForm);
    const auto seen = TRY(observe(run, selectors));
    if (seen) {
      index = RouteVariant(variants, seen->path, [&](const std::string& selector) {
        const auto found = seen->present.find(selector);
        return found != seen->present.end() && found->second;
      });
      // Several fitting variants are an error at once, without waiting for the rest of the page.
      if (!index && !index.error().is(ErrNoRecipeForm)) return index;
      // A default has to wait, because a variant with conditions may still be drawn. If the others
      // never show, it is returned after the 3 seconds.
      if (index && !variants[*index].Default) return index;
    }
    // Only what is still to be drawn can change the answer.
    if ((seen && selectors.empty()) || run.Clock->now() >= until) return index;
    TRY(run.AwaitChange());
  }
}

Result<RecipePlan> planOf(const forms::Run& run, const adapters::Recipe& recipe) {
  const auto& document = recipe.Document();
  if (!recipe.RequiresVariantRouting())
    return RecipePlan{.Name = document.Variant, .Form = document.Form, .Submit = document.Submit};
  const auto& variant = document.Variants[TRY(selectVariant(run, document.Variants))];
  return RecipePlan{.Name = variant.Name, .Form = variant.Form, .Submit = variant.Submit};
}

// "/jobs/1//" becomes "/jobs/1", and "/" becomes empty.
std::string_view withoutEndSlashes(std::string_view path) {
  while (path.ends_with('/')) path.remove_suffix(1);
  return path;
}

// One pattern that fits what either of them fits.
std::string either(const std::string& base, const std::string& more) {
  // "Send" and "Apply" give "(?:Send)|(?:Apply)"; an empty or equal one adds nothing.
  if (more.empty() || more == base) return base;
  return base.empty() ? more : fmt::format("(?:{})|(?:{})", base, more);
}

}  // namespace

void AddNew(std::vector<std::string>& list, const std::vector<std::string>& more) {
  for (const auto& entry : more)
    if (!entry.empty() && std::ranges::find(list, entry) == list.end()) list.push_back(entry);
}

// Only the path loses its end slashes. A suffix that itself ends in a slash therefore never fits.
bool PathHasSuffix(std::string_view path, std::string_view suffix) { return withoutEndSlashes(path).ends_with(suffix); }
Url Beneath(Url page, std::string_view suffix) {
  // "/jobs/1/" with "/apply" gives "/jobs/1/apply", without a double slash.
  page.setPath(std::string(withoutEndSlashes(page.Path)) + std::string(suffix));
  return page;
}

Result<size_t> RouteVariant(const List<adapters::RecipeVariant>& variants, std::string_view path,
                            const std::function<bool(const std::string& selector)>& present) {
  std::optional<size_t> usual;
  std::vector<size_t> fitting;
  for (size_t i = 0; i < variants.size(); ++i) {
    const auto& when = variants[i].When;
    // The conditions of a default aren't looked at. For the others an empty condition holds, so a
    // variant that states none fits every page.
    if (variants[i].Default)
      usual = i;
    else if (path.starts_with(when.PathPrefix) && (when.PathSuffix.empty() || PathHasSuffix(path, when.PathSuffix)) &&
             std::ranges::all_of(when.Selectors, present))
      fitting.push_back(i);
  }
  // Neither the order in the recipe nor a default settles a tie: sending by the wrong variant is
  // worse than stopping.
  if (fitting.size() > 1) {
    std::vector<std::string> names;
    for (const size_t i : fitting) names.push_back(variants[i].Name);
    return fail("{}: {}", ErrAmbiguousRecipeForm, text::join(names, ", "));
  }
  if (!fitting.empty()) return fitting.front();
  if (usual) return *usual;
  return fail("{}: no declared variant matches", ErrNoRecipeForm);
}

Result<RecipePlan> PlanOrFallback(forms::Run& run, const adapters::Recipe& recipe, bool strict) {
  auto plan = planOf(run, recipe);
  if (!plan) {
    const Error& error = plan.error();
    // The fallback is for a page that was really looked at and fits no variant. Ambiguity, a
    // failed look and a run that has ended go back as they are.
    if (!error.is(ErrNoRecipeForm) || error.is(errCannotObserveVariants) || run.Life.ended()) return plan;
    forms::Report(run, {.Host = forms::PageHost(run),
                        .What = "form root",
                        .Tried = fmt::format("recipe variants {}: {}", text::join(recipe.Variants(), ", "), error),
                        .Fallback = apply::Worded(apply::FoundBy::Looks)});
    // This replaces the error that `error` refers to, so the report has to come first.
    plan = RecipePlan{.Name = "generic:fallback", .Fallback = true};
  }
  plan->Strict = strict;
  return plan;
}

Result<void> CheckReviewedVariant(const forms::Run& run, const adapters::Recipe& recipe, std::string_view selected) {
  if (!run.Permit || (*run.Permit)->ReviewedAdapter.IsZero()) return {};
  const std::string& reviewed = (*run.Permit)->ReviewedAdapter.AdapterVariant;
  // A permit without a variant is enough only for a recipe that has no variants to choose from.
  if (reviewed.empty() && recipe.RequiresVariantRouting())
    return fail("{}: preview this application again to record its form variant", adapters::ErrReviewedAdapterMismatch);
  if (!reviewed.empty() && reviewed != selected)
    return fail("{}: reviewed variant {} (selected {})", adapters::ErrReviewedAdapterMismatch, text::quoted(reviewed),
                text::quoted(selected));
  return {};
}

Result<RecipePlan> ChoosePlan(forms::Run& run, const adapters::Recipe& recipe, bool strict, forms::Outcome& outcome) {
  auto plan = TRY(PlanOrFallback(run, recipe, strict));
  // Noted before the check, so that a refused run still tells which variant was selected.
  outcome.AdapterVariant = plan.Name;
  if (run.Adapter.AdapterVariant.empty()) run.Adapter.AdapterVariant = plan.Name;
  TRY(CheckReviewedVariant(run, recipe, plan.Name));
  return plan;
}

forms::FormSpec RecipeFormSpec(const RecipePlan& plan) {
  forms::FormSpec spec{.ChoiceButtons = plan.Form.ChoiceButtons, .KeepFilled = plan.Form.KeepFilled};
  for (const auto& [input, options] : plan.Form.Autocomplete) spec.Autocomplete.push_back({input, options});
  // The record is copied into the function, which may run after the plan is gone.
  if (plan.Form.AfterFiles)
    spec.AfterFiles = [after = *plan.Form.AfterFiles](forms::Run& run) {
      // Zero or less means 10 seconds. Each selector gets the whole limit in turn, so two of them
      // can take 20, and one that never shows doesn't stop the run.
      const Duration limit = after.TimeoutMs > 0 ? Duration(std::chrono::milliseconds(after.TimeoutMs)) : 10s;
      for (const auto& selector : after.WaitSelectors) (void)apply::WaitVisible(run, selector, limit);
    };
  return spec;
}

std::optional<apply::WizardSpec> RecipeWizardSpec(const RecipePlan& plan) {
  if (!plan.Form.Wizard) return std::nullopt;
  const auto& wizard = *plan.Form.Wizard;
  return apply::WizardSpec{.Next = wizard.Next,
                           .NextText = wizard.NextText,
                           .ReviewText = wizard.ReviewText,
                           .MaxSteps = int(wizard.MaxSteps),
                           .StepTimeout = std::chrono::milliseconds(wizard.StepTimeoutMs)};
}

apply::SubmitSpec RecipeSubmitSpec(const RecipePlan& plan) {
  const auto& submit = plan.Submit;
  return {.Buttons = submit.Buttons,
          .ButtonText = submit.ButtonText,
          .Success = submit.Success,
          .SuccessURL = submit.SuccessURL,
          .SuccessText = submit.SuccessText,
          .Errors = submit.Errors,
          .Timeout = std::chrono::milliseconds(submit.TimeoutMs)};
}

apply::SubmitSpec ExtendSubmitSpec(apply::SubmitSpec base, const RecipePlan& plan) {
  const auto& more = plan.Submit;
  AddNew(base.Buttons, more.Buttons);
  AddNew(base.Success, more.Success);
  AddNew(base.SuccessURL, more.SuccessURL);
  base.ButtonText = either(base.ButtonText, more.ButtonText);
  // Two patterns can fail to parse once joined; the flow's own one is then kept alone.
  if (auto text = either(base.SuccessText, more.SuccessText); Pattern::parse(text)) base.SuccessText = std::move(text);
  std::vector<std::string> errors;
  if (!text::isBlank(base.Errors)) errors.push_back(base.Errors);
  if (!text::isBlank(more.Errors)) AddNew(errors, {more.Errors});
  // Both are selectors, and a comma makes one list that finds what either finds.
  base.Errors = text::join(errors, ", ");
  // The longer wait wins: 30 seconds against 45000 ms gives 45 seconds.
  base.Timeout = std::max<Duration>(base.Timeout, std::chrono::milliseconds(more.TimeoutMs));
  return base;
}

}  // namespace quillon::flows
