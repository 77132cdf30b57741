#include "flows/recipe_flow.h"

#include <algorithm>

#include "base/text.h"
#include "flows/gupy/gupy.h"
#include "flows/site_flow.h"
#include "flows/smartrecruiters/smartrecruiters.h"
#include "flows/solides/solides.h"
#include "flows/workday/workday.h"
#include "forms/breakage.h"
#include "forms/filler.h"
#include "sites/hosts.h"

namespace quillon::flows {

namespace {

constexpr Duration frameWait = 5s;

// The sites with a way of their own: it fills in an application from the posting that the run's tab shows, and sends it
// when the run has a permit. A confined run never leaves the description's hosts.
constexpr std::pair<std::string_view, forms::Outcome (*)(forms::Run&, const adapters::Recipe&, bool confined)> flows[] =
    {{"firstparty.smartrecruiters", FillSmartRecruiters},
     {"firstparty.gupy", FillGupy},
     {"firstparty.solides", FillSolides},
     {"firstparty.workday", FillWorkday}};

Url parsed(std::string_view address) { return Url::parse(address).value_or(Url()); }

// Whether the tab shows another site's page that embeds the form: its address carries the mark of it.
bool embeds(const forms::Run& run, const adapters::Recipe& recipe) {
  const auto page = run.Tab.Address(run.Life.withTimeout(PageLimit));
  if (!page || recipe.Document().Navigation.Iframe.empty()) return false;
  const Url address = parsed(*page);
  const auto query = address.query();
  return !recipe.Authorizes(address) && std::ranges::any_of(recipe.Document().Match.QueryParams,
                                                            [&](const auto& key) { return !query.get(key).empty(); });
}

Result<void> enterFrame(const forms::Run& run, const adapters::Recipe& recipe, bool confined, bool patient) {
  const std::string& selector = recipe.Document().Navigation.Iframe;
  if (selector.empty()) return {};
  // A site's script puts its frame into an employer's page some time after that has loaded. A foreign description
  // takes the page as it is.
  const Time until = run.Clock->now() + (patient && embeds(run, recipe) ? frameWait : 0s);
  const Context limit = run.Life.withTimeout(frameWait + PageLimit);
  auto frame = run.Tab.Find(limit, selector);
  while ((!frame || !*frame) && run.Clock->now() < until) {
    TRY(run.AwaitChange());
    frame = run.Tab.Find(limit, selector);
  }
  if (!frame || !*frame) return {};
  const auto source = (*frame)->Attribute(limit, "src");
  if (!source || !*source || (*source)->empty()) return {};
  const Url address = TRY(Destination(run, **source));
  const bool web = address.Scheme == "https" || address.Scheme == "http";
  if (!web || (confined && !recipe.Authorizes(address)))
    return fail("{}: iframe destination {}", adapters::ErrRecipeNotAuthorized, WithoutQuery(address.text()));
  return Go(run, address);
}

// From the posting's own page to that of its form, where another page has led to the posting.
Result<void> enterApplication(const forms::Run& run, const adapters::Recipe& recipe, bool confined) {
  const auto page = run.Tab.Address(run.Life.withTimeout(PageLimit));
  const auto address = page ? FormAddress(recipe, parsed(*page)) : std::nullopt;
  if (!address) return {};
  if (confined && !recipe.Authorizes(*address))
    return fail("{}: navigation destination {}", adapters::ErrRecipeNotAuthorized, WithoutQuery(address->text()));
  return Go(run, *address);
}

// Nothing of the site took the tab over: the application can't be reached.
Result<void> checkEntered(forms::Run& run, const adapters::Recipe& recipe) {
  if (!embeds(run, recipe)) return {};
  const std::string& frame = recipe.Document().Navigation.Iframe;
  forms::Report(run, {.Host = forms::PageHost(run), .What = "form root", .Tried = frame, .Fallback = "none"});
  return fail("{}: the embedded application ({}) was not found on this page", adapters::ErrFormNotFound, frame);
}

Result<apply::FormPlan> prepare(forms::Run& run, const adapters::BoundRecipe& bound, forms::Outcome& outcome) {
  const auto& recipe = *bound.Recipe;
  const bool confined = bound.Confined() || !run.Watched;
  TRY(enterFrame(run, recipe, confined, !bound.Confined()));
  TRY(enterApplication(run, recipe, confined));
  if (confined) TRY(checkEntered(run, recipe));
  const auto plan = TRY(ChoosePlan(run, recipe, confined, outcome));
  if (plan.Fallback) return GenericPlan();
  apply::FormPlan form{.Roots = plan.Form.Roots,
                       .Form = RecipeFormSpec(plan),
                       .Wizard = RecipeWizardSpec(plan),
                       .Submit = RecipeSubmitSpec(plan)};
  for (const auto& [css, text] : plan.Form.Openers) form.Openers.push_back({css, text});
  return form;
}

}  // namespace

std::optional<Url> FormAddress(const adapters::Recipe& recipe, const Url& posting) {
  const auto& path = recipe.Document().Navigation.ApplicationPath;
  const auto isHere = [&](const std::string& host) { return sites::IsHostOf(posting.hostName(), host); };
  if (!path || std::ranges::none_of(path->Hosts, isHere) || PathHasSuffix(posting.Path, path->Suffix)) return {};
  return Beneath(posting, path->Suffix);
}

forms::Outcome FillByRecipe(forms::Run& run, const adapters::BoundRecipe& bound) {
  for (const auto& [id, flow] : flows)
    if (id == bound.Recipe->ID()) return flow(run, *bound.Recipe, bound.Confined() || !run.Watched);
  forms::Outcome outcome;
  auto plan = prepare(run, bound, outcome);
  if (!plan) {
    outcome.Err = plan.error();
    return outcome;
  }
  const std::string variant = std::move(outcome.AdapterVariant);
  outcome = apply::RunForm(run, std::move(*plan));
  outcome.AdapterVariant = variant;
  return outcome;
}

apply::FormPlan GenericPlan() {
  return {.Form = {.ByLooks = true},
          .Wizard = apply::WizardSpec(),
          .Submit = {.ButtonText = std::string(apply::SubmitText), .Generic = true}};
}

}  // namespace quillon::flows
