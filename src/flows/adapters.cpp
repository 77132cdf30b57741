/*
 * Joins site descriptions to the interface by which applications are filled in. One adapter wraps
 * a bound recipe and answers from three sources: the recipe for matching and filling, its
 * authority for hosts and endpoints, and an optional site entry for extras such as timeouts. The
 * other takes any web page and runs the generic plan. Where a recipe is confined, the same host
 * check decides which destinations are authorized and how far a run may navigate and fill.
 */
#include "flows/adapters.h"

#include <algorithm>

#include "adapters/application_sites.h"
#include "base/text.h"
#include "flows/recipe_flow.h"
#include "sites/hosts.h"

namespace quillon::flows {

namespace {

using apply::AdapterInfo;

// An address without a host is treated like a job board, so the check for embedding pages turns it
// down.
bool isBoard(std::string_view host) {
  return host.empty() || sites::IsIndeedHost(host) || sites::IsAggregatorHost(host);
}

template <class Keys>
bool hasOneOf(const Query& query, const Keys& keys) {
  // A key that is present with an empty value doesn't count: "?gh_jid=" carries no mark.
  return std::ranges::any_of(keys, [&](const std::string& key) { return !query.get(key).empty(); });
}

AdapterInfo infoOf(const adapters::BoundRecipe& bound) {
  const auto& recipe = *bound.Recipe;
  AdapterInfo info;
  info.AdapterID = recipe.ID();
  info.AdapterVersion = recipe.Version();
  info.AdapterDigest = recipe.Digest();
  info.VariantDeferred = recipe.RequiresVariantRouting();
  // With routing deferred, the variant is known only once the page is seen, so the field stays
  // empty here.
  if (!info.VariantDeferred) info.AdapterVariant = recipe.Variant();
  info.AdapterPolicy = adapters::RecipePolicy(bound.Authority);
  info.AutoSubmit = bound.AutoSubmit();
  return info;
}

std::vector<std::string> copied(const List<std::string>& list) { return {list.begin(), list.end()}; }

class ByRecipe final : public apply::Adapter {
 public:
  explicit ByRecipe(adapters::BoundRecipe recipe)
      : bound(std::move(recipe)), site(adapters::FindApplicationSite(bound.Recipe->ID())) {}

  std::string Source() const override { return bound.Authority.Source; }
  std::vector<std::string> Hosts() const override { return copied(bound.Authority.Hosts); }
  std::vector<std::string> FillEndpoints() const override { return copied(bound.Authority.FillEndpoints); }
  std::vector<std::string> UploadEndpoints() const override { return copied(bound.Authority.UploadEndpoints); }
  std::vector<std::string> StepEndpoints() const override { return copied(bound.Authority.StepEndpoints); }
  std::vector<std::string> SaveEndpoints() const override { return copied(bound.Authority.SaveEndpoints); }
  bool Match(const Url& address) const override {
    // The site's own check can only narrow what the recipe matches; without a site entry or a
    // check the recipe decides alone.
    return bound.Recipe->Match(address) && (!site || !site->Serves || site->Serves(address));
  }
  Url Entry(const Url& posting) const override { return FormAddress(*bound.Recipe, posting).value_or(posting); }
  forms::Outcome Fill(forms::Run& run) const override { return FillByRecipe(run, bound); }
  AdapterInfo Info() const override {
    AdapterInfo info = infoOf(bound);
    info.Origin = adapters::OriginText(bound.Origin);
    return info;
  }
  Duration MinTimeout() const override { return site ? site->MinTimeout : 0s; }
  bool Beta() const override { return !bound.AutoSubmit(); }
  bool MakesAccounts() const override { return site && site->MakesAccounts; }

  bool AuthorizesDestination(const Url& address) const override {
    return !bound.Confined() || bound.Recipe->Authorizes(address) || embeds(address);
  }
  std::optional<apply::Reach> Reach(const Url& start, bool alone) const override {
    // No value means no limit. An unconfined recipe gets one only when the run is alone.
    if (!bound.Confined() && !alone) return std::nullopt;
    // The checks hold copies instead of `this`, because they are handed out and called later.
    const auto covered = [recipe = bound.Recipe](const Url* address) {
      return address && recipe->Authorizes(*address);
    };
    if (!embeds(start)) {
      // The closing slash ends the prefix, so that a longer host name with the same beginning
      // doesn't pass.
      const std::string sendsTo = site && !site->SendsTo.empty() ? fmt::format("{}/", site->SendsTo) : "";
      const auto sends = [covered, sendsTo](const Url* address) {
        return covered(address) || (address && !sendsTo.empty() && address->text().starts_with(sendsTo));
      };
      return apply::Reach{.Navigate = sends, .Fill = covered};
    }
    // The employer's page may load, too, until the site's own takes the tab over.
    const auto navigate = [covered, start](const Url* address) {
      // The query is left out of the comparison, so the page may reload itself with other
      // parameters. Filling stays limited to the recipe's hosts even while this page is shown.
      return covered(address) ||
             (address && address->Scheme == start.Scheme && address->Host == start.Host && address->Path == start.Path);
    };
    return apply::Reach{.Navigate = navigate, .Fill = covered};
  }

 private:
  // An employer's page that holds the site's form in a frame: its address carries the site's mark.
  bool embeds(const Url& address) const {
    const auto& document = bound.Recipe->Document();
    if (address.Scheme != "https" || address.HasUser || document.Navigation.Iframe.empty()) return false;
    if (isBoard(address.hostName())) return false;
    // Only parameters that both the recipe and its authority name are marks, whatever their case.
    // A recipe therefore can't claim strange pages by listing a parameter of its own.
    std::vector<std::string> keys;
    for (const auto& key : document.Match.QueryParams)
      if (std::ranges::any_of(bound.Authority.QueryParams,
                              [&](const auto& known) { return text::equalFold(known, key); }))
        keys.push_back(key);
    return hasOneOf(address.query(), keys);
  }
  const adapters::BoundRecipe bound;
  // Null for a recipe without a site entry; each use has to check.
  const adapters::ApplicationSite* const site;
};

// Takes every http and https address, so in a list searched for the first match it has to stand
// last. Its empty source tells it apart from the recipes.
class Generic final : public apply::Adapter {
 public:
  std::string Source() const override { return ""; }
  bool Match(const Url& address) const override { return address.Scheme == "https" || address.Scheme == "http"; }
  forms::Outcome Fill(forms::Run& run) const override { return apply::RunForm(run, GenericPlan()); }
};

}  // namespace

std::shared_ptr<const apply::Adapter> RecipeAdapter(adapters::BoundRecipe recipe) {
  return std::make_shared<ByRecipe>(std::move(recipe));
}

std::shared_ptr<const apply::Adapter> GenericAdapter() { return std::make_shared<Generic>(); }

}  // namespace quillon::flows
