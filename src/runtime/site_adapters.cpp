#include "runtime/site_adapters.h"

#include <algorithm>

#include "base/text.h"
#include "flows/adapters.h"
#include "sites/hosts.h"

namespace quillon::runtime {
namespace {

constexpr Duration lookAgain = 1s;  // the installed sites are asked for under a lock that is held while they are saved

class Blocked final : public apply::Adapter {
 public:
  Blocked(std::string_view id, adapters::HostAuthority authority, Error why)
      : authority_(std::move(authority)), why_(std::move(why)) {
    info_.AdapterID = id;
  }
  std::string Source() const override { return authority_.Source; }
  bool Match(const Url& address) const override {
    const std::string host = address.hostName();
    const Query query = address.query();
    return std::ranges::any_of(authority_.Hosts, [&](const auto& domain) { return sites::IsHostOf(host, domain); }) ||
           std::ranges::any_of(authority_.QueryParams, [&](const auto& key) { return !query.get(key).empty(); });
  }
  bool AuthorizesDestination(const Url& address) const override { return Match(address); }
  forms::Outcome Fill(forms::Run&) const override {
    forms::Outcome outcome;
    outcome.Err = why_;
    return outcome;
  }
  apply::AdapterInfo Info() const override { return info_; }
  bool Beta() const override { return true; }

 private:
  const adapters::HostAuthority authority_;
  const Error why_;
  apply::AdapterInfo info_;
};

// What is known of a site without its description.
adapters::HostAuthority authorityOf(std::string_view id, const integrations::IntegrationState& known) {
  if (const auto* authority = adapters::FirstPartyAuthority(id)) return *authority;
  adapters::HostAuthority authority{.Source = std::string(text::withoutPrefix(id, "firstparty."))};
  if (const auto info = std::ranges::find(known.Integrations, id, &integrations::IntegrationInfo::ID);
      info != known.Integrations.end())
    for (const auto& host : info->Hosts) authority.Hosts.push_back(host);
  return authority;
}

}  // namespace

SiteAdapters AdaptersFor(const integrations::InstalledSites& sites, const integrations::IntegrationState& known) {
  SiteAdapters made;
  made.Blocked = sites.Errors;
  for (const auto& recipe : sites.Recipes) made.All.push_back(flows::RecipeAdapter(recipe));
  for (const auto& site : adapters::BaselineRecipes()) {
    const bool installed =
        std::ranges::any_of(sites.Recipes, [&](const auto& bound) { return bound.Recipe->ID() == site.ID; });
    if (!installed) made.Blocked.try_emplace(std::string(site.ID), integrations::ErrNotDownloaded);
  }
  for (const auto& [id, why] : made.Blocked)
    made.All.push_back(std::make_shared<Blocked>(id, authorityOf(id, known), why));
  made.All.push_back(flows::GenericAdapter());
  return made;
}

std::shared_ptr<const apply::Adapters> PresentAdapters::Now() const {
  std::lock_guard lock(mutex_);
  const auto now = std::chrono::steady_clock::now();
  if (adapters_ && now - looked_ < lookAgain) return adapters_;
  looked_ = now;
  const auto manager = platforms_.Current();
  const uint64_t revision = manager->Revision();
  if (adapters_ && manager == manager_ && revision == revision_) return adapters_;
  const auto sites = platforms_.Installed();
  adapters_ = std::make_shared<const apply::Adapters>(
      AdaptersFor(sites.value_or(integrations::InstalledSites()), manager->State()).All);
  manager_ = manager;
  revision_ = revision;
  return adapters_;
}

}  // namespace quillon::runtime
