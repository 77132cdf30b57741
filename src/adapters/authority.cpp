/*
 * Joins a site description with the authority under which it may run, and refuses one that asks
 * for more. BindRecipe takes the authority from the built-in table when the id is listed there;
 * otherwise newIntegration makes a narrow one out of the description's own hosts. Source,
 * automatic submission, hosts and query markers are then held against it, and the result carries
 * its own copy of the authority.
 */
#include "adapters/authority.h"

#include "adapters/application_sites.h"
#include "base/digest.h"
#include "base/text.h"
#include "sites/hosts.h"

namespace quillon::adapters {
namespace {

// Of a site that the program doesn't know: the recipe's own hosts and nothing else.
Result<HostAuthority> newIntegration(const Recipe& recipe) {
  const auto& match = recipe.Document().Match;
  // Asks by source, because only an unlisted id gets here: "firstparty.lever2" with the source
  // "lever" would otherwise pass as a new site beside the known one.
  const bool known = std::ranges::any_of(
      ApplicationSites(), [&](const ApplicationSite& site) { return site.Authority.Source == recipe.Source(); });
  if (known || recipe.Source() == "generic" || recipe.Source() == "recrutei")
    return fail("{}: this source still requires its installed native adapter", ErrRecipeNotAuthorized);
  if (recipe.ID() != "firstparty." + recipe.Source())
    return fail("{}: new integrations must use firstparty.<source>", ErrRecipeNotAuthorized);
  if (!match.QueryParams.empty() || !recipe.Document().Navigation.Iframe.empty())
    return fail("{}: generic recipes cannot authorize query markers or embedded origins", ErrRecipeNotAuthorized);
  for (const auto& host : match.Hosts)
    if (!sites::RegistrableDomain(host) || sites::IsAggregatorHost(host) || sites::IsIndeedHost(host))
      return fail("{}: restricted recipe host", ErrRecipeNotAuthorized);
  // The hosts are the recipe's own, so its match.hosts will pass the later subset test, but the
  // hosts of an application path must still be among them.
  return HostAuthority{.Source = recipe.Source(), .Hosts = match.Hosts, .AutoSubmit = recipe.AutoReady()};
}

Result<void> requireSubset(std::string_view field, const std::vector<std::string>& items,
                           const std::vector<std::string>& allowed) {
  // Entries must be equal but for capitals: "Lever.co" passes against "lever.co", "jobs.lever.co"
  // doesn't. An empty list asks for nothing and passes.
  for (const auto& item : items)
    if (std::ranges::none_of(allowed, [&](const std::string& entry) { return text::equalFold(entry, item); }))
      return fail("{}: {} entry {} is outside the installed host authority", ErrRecipeNotAuthorized, field,
                  text::quoted(item));
  return {};
}

}  // namespace

const HostAuthority* FirstPartyAuthority(std::string_view id) {
  const ApplicationSite* site = FindApplicationSite(id);
  return site ? &site->Authority : nullptr;
}

std::string RecipePolicy(const HostAuthority& authority) { return "1:" + sha256Hex(json::write(authority)); }

std::string_view OriginText(Origin origin) {
  switch (origin) {
    case Origin::Bundled: return "bundled";
    case Origin::Verified: return "verified";
    case Origin::Downloaded: break;
  }
  // Downloaded ends up here, and so would a value outside the enum, which thus gets the least
  // trusted name.
  return "downloaded";
}

Result<BoundRecipe> BindRecipe(std::shared_ptr<const Recipe> recipe, Origin origin) {
  if (!recipe) return fail("{}: nil recipe", ErrBundledRecipeUnavailable);
  const HostAuthority* known = FirstPartyAuthority(recipe->ID());
  HostAuthority authority = known ? *known : TRY(newIntegration(*recipe));
  if (recipe->Source() != authority.Source)
    return fail("{}: adapter {} source {} is not {}", ErrRecipeNotAuthorized, text::quoted(recipe->ID()),
                text::quoted(recipe->Source()), text::quoted(authority.Source));
  if (recipe->AutoReady() && !authority.AutoSubmit)
    return fail("{}: native authority does not permit autonomous submission", ErrRecipeNotAuthorized);
  const RecipeFile& document = recipe->Document();
  TRY(requireSubset("match.hosts", document.Match.Hosts, authority.Hosts));
  TRY(requireSubset("match.queryParams", document.Match.QueryParams, authority.QueryParams));
  if (const auto& path = document.Navigation.ApplicationPath)
    TRY(requireSubset("navigation.applicationPath.hosts", path->Hosts, authority.Hosts));
  return BoundRecipe{std::move(recipe), std::move(authority), origin};
}

}  // namespace quillon::adapters
