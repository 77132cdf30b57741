/*
 * Turns a verified catalog into the form that the manager works with, and judges what is
 * downloaded because of it. ReadCatalog copies the releases, adds the packages of this build,
 * marks what was revoked, and picks one digest for each integration and channel where something
 * fits. KnownCatalog then answers lookups from an index that points into its own list, so that
 * list must not change once it is built. ValidatePackage later holds the bytes of a package
 * against the release chosen there, and VerifierOf supplies the rules by which documents are
 * accepted in the first place.
 */
#include "adapters/authority.h"
#include "integrations/releases_internal.h"

namespace quillon::integrations {

// The span points into the index and is valid only as long as this catalog lives. An unknown id
// gives an empty one, so callers can loop without asking first.
std::span<const Release* const> KnownCatalog::of(std::string_view id) const {
  const auto found = byID_.find(id);
  if (found == byID_.end()) return {};
  return found->second;
}

const Release* KnownCatalog::find(std::string_view id, std::string_view digest) const {
  for (const Release* release : of(id))
    if (release->Digest == digest) return release;
  return nullptr;
}

Result<std::shared_ptr<const KnownCatalog>> ReadCatalog(const adapters::Catalog& catalog, const Config& config) {
  const adapters::CatalogIndex index(catalog);
  // A version is taken back by name or by a minimum: with a minimum of 1.2.0, 1.1.9 is revoked and
  // 1.2.0 is not, unless it is named itself.
  const auto revoked = [&](std::string_view id, const adapters::Version& version) {
    const adapters::Version* minimum = index.MinimumSafe(id);
    return index.Revocation(id, version) || (minimum && version.Compare(*minimum) < 0);
  };
  auto known = std::make_shared<KnownCatalog>();
  known->Sequence = catalog.Sequence;
  known->IssuedAt = catalog.IssuedAt;
  known->Expires = catalog.ExpiresAt;
  known->Releases.reserve(catalog.Releases.size() + config.Bundled.size() + config.Baseline.size());
  // Views into the catalog passed in, which outlives this set. A package of this build that the
  // catalog lists as well is thereby not entered a second time.
  std::set<std::pair<std::string_view, std::string_view>> listed;
  // Incompatible and revoked releases are kept and only marked, so that a lookup can still tell
  // what is wrong with an installed digest. One release without source or variants refuses the
  // whole catalog.
  for (const auto& release : catalog.Releases) {
    if (release.Source.empty() || release.Variants.empty())
      return fail("recipe releases require a source and at least one selected variant");
    listed.emplace(release.ID, release.SHA256);
    known->Releases.push_back({.ID = release.ID,
                               .Name = release.Name,
                               .Version = release.Version.String(),
                               .Digest = release.SHA256,
                               .URL = release.URL,
                               .Size = release.Size,
                               .Notes = release.Notes,
                               .Channel = release.Channel,
                               .Compatible = release.Compatible(config.Runtime).has_value(),
                               .Revoked = revoked(release.ID, release.Version),
                               .Policy = fmt::format("{}:{}", release.Permissions.Revision, release.Permissions.Digest),
                               .Source = release.Source,
                               .Variants = release.Variants,
                               .Hosts = release.Hosts,
                               .AutoReady = release.AutoReady,
                               .Prerelease = release.Version.IsPrerelease()});
  }
  // What belongs to this build can be taken back too, though no release lists it.
  for (const auto* packages : {&config.Bundled, &config.Baseline})
    for (const Package& package : *packages)
      if (!listed.contains({package.ID, package.Digest}))
        known->Releases.push_back({.ID = package.ID,
                                   .Version = package.Version,
                                   .Digest = package.Digest,
                                   .Channel = "stable",
                                   .Compatible = true,
                                   .Revoked = revoked(package.ID, TRY(adapters::ParseVersion(package.Version))),
                                   .Policy = package.Policy});
  // The index holds pointers to the releases and views of their ids. It may be filled only now
  // that the list is complete, since a reallocation would leave them dangling.
  for (const Release& release : known->Releases) known->byID_[release.ID].push_back(&release);

  // Nothing older than what this build has brought is chosen, unless that was taken back.
  const auto outdated = [&](const adapters::Release& chosen) {
    // If this build brings a usable 1.3.0 and the catalog chooses 1.2.0, the choice is dropped;
    // once 1.3.0 is revoked, 1.2.0 may stand. An equal version isn't outdated.
    const auto isNewer = [&](const Package& own) {
      const Release* release = own.ID == chosen.ID ? known->find(own.ID, own.Digest) : nullptr;
      return release && release->Usable() && IsOlder(chosen.Version.String(), own.Version);
    };
    return std::ranges::any_of(config.Bundled, isNewer) || std::ranges::any_of(config.Baseline, isNewer);
  };
  // Where nothing is chosen, the id has no entry in the map at all, and each channel is decided
  // separately.
  for (const auto& [id, releases] : known->byID_)
    for (auto [channel, selected] : {std::pair("stable", &known->Selected), std::pair("beta", &known->BetaSelected)})
      if (const auto chosen = index.Select(
              {.ID = std::string(id), .Runtime = config.Runtime, .Channel = channel, .Cohort = config.Cohort});
          chosen && !outdated(*chosen))
        selected->emplace(id, chosen->SHA256);
  return known;
}

// A version that can't be parsed makes this false in both directions, so false doesn't prove that
// the first is as new as the second.
bool IsOlder(std::string_view version, std::string_view than) {
  const auto a = adapters::ParseVersion(version), b = adapters::ParseVersion(than);
  return a && b && a->Compare(*b) < 0;
}

// Recomputes from the bytes what the release claims and demands equality everywhere. Binding as
// Downloaded comes first, because the policy compared at the end follows from the authority that
// this origin gets.
Result<void> ValidatePackage(const Release& release, std::string_view data) {
  const auto bound = TRY(adapters::BindRecipe(TRY(adapters::LoadRecipe(data)), adapters::Origin::Downloaded));
  const adapters::Recipe& recipe = *bound.Recipe;
  if (recipe.ID() != release.ID || recipe.Version() != release.Version || recipe.Digest() != release.Digest ||
      recipe.Source() != release.Source)
    return fail("signed package metadata does not match the recipe identity");
  if (recipe.Variants() != release.Variants) return fail("signed package metadata does not match the recipe variants");
  if (recipe.Document().Match.Hosts != release.Hosts) return fail("signed site scope does not match recipe hosts");
  if (recipe.AutoReady() != release.AutoReady)
    return fail("signed autonomous-submission capability does not match recipe");
  // The expected text is the "revision:digest" that ReadCatalog put together from the signed
  // permissions.
  if (adapters::RecipePolicy(bound.Authority) != release.Policy)
    return fail("recipe requests a different permission policy than its signed release");
  return {};
}

// The time is read once, here, so a verifier shouldn't be kept: all it judges is measured against
// the moment it was made.
adapters::Verifier VerifierOf(const Config& config) {
  return {.ReleaseKeys = config.ReleaseKeys,
          .TimestampKeys = config.TimestampKeys,
          .Now = config.Clock->now(),
          // With timestamps a catalog may live long: they tell every few days whether it is still the newest.
          .MaxLifetime = config.TimestampKeys.empty() ? 24h * 7 : 24h * 365,
          .MaxTimestampLifetime = 24h * 7};
}

}  // namespace quillon::integrations
