/*
 * Decodes a catalog and checks it in two layers. ParseCatalog decodes under a size limit and runs
 * ValidateShape, which needs no clock: it goes through releases, revocations and policies in turn
 * and refuses duplicates within each list. Catalog::Validate runs the same shape check again and
 * adds what depends on the time, so a parsed catalog isn't yet a current one. The first fault ends
 * a check, and its error names the kind of fault before the details.
 */
#include "adapters/catalog.h"

#include "adapters/field_checks_internal.h"
#include "adapters/strict_json.h"
#include "adapters/times_internal.h"
#include "base/text.h"

namespace quillon::adapters {
namespace {

// The last three limit the length of a text, the others the number of entries in a list.
constexpr size_t maxReleases = 4096, maxRevocations = 4096, maxPolicies = 1024, maxCapabilities = 64, maxVariants = 64,
                 maxHosts = 16, maxNotes = 16384, maxName = 128, maxReason = 1024;
constexpr int64_t maxPackageSize = 16777216, maxPackageSchema = 65536;

// Lets success through and puts ErrInvalidRelease in front of any other result, so that
// Release::Validate can wrap the shared checks, whose errors don't say that a release was at
// fault.
Result<void> invalidRelease(const Result<void>& checked) {
  return checked ? checked : fail("{}: {}", ErrInvalidRelease, checked.error());
}

// The name is optional, so an empty one passes before the other rules apply.
Result<void> checkName(std::string_view name) {
  if (name.empty()) return {};
  TRY(CheckBoundedText("name", name, maxName, false));
  if (text::trim(name) != name) return fail("name must not start or end with space");
  return {};
}

// Valid is asked first, so a minimum that never parsed is reported as such.
Result<void> checkCapability(const CapabilityRequirement& capability) {
  TRY(CheckCapabilityName(capability.Name));
  if (!capability.Min.Valid()) return fail("capability {} has no parsed minimum", capability.Name);
  if (capability.Min.HasBuild()) return fail("capability {} minimum must not carry build metadata", capability.Name);
  return {};
}

// Takes the catalog for its issuedAt: a catalog can't list a revocation from after its own issue,
// though the same moment passes. A missing version means all of them, so there is nothing to check
// in it.
Result<void> checkRevocation(const Revocation& revocation, const Catalog& catalog) {
  TRY(CheckAdapterID(revocation.ID));
  if (revocation.At.isZero()) return fail("at is required");
  if (revocation.At > catalog.IssuedAt) return fail("at is later than the catalog issuedAt");
  if (revocation.Reason.size() > maxReason) return fail("reason exceeds {} bytes", maxReason);
  TRY(CheckBoundedText("revocation reason", revocation.Reason, maxReason, true));
  if (revocation.Version && (!revocation.Version->Valid() || revocation.Version->HasBuild()))
    return fail("invalid version");
  return {};
}

}  // namespace

// Checks this release alone; whether it clashes with others is for ValidateShape to find out.
// Errors about the channel begin with ErrInvalidChannel, the rest with ErrInvalidRelease.
Result<void> Release::Validate() const {
  TRY(invalidRelease(CheckAdapterID(ID)));
  TRY(invalidRelease(CheckSource(Source)));
  TRY(invalidRelease(CheckUniqueStrings("variants", Variants, maxVariants, CheckVariantID)));
  if (!Version.Valid()) return fail("{}: version is required", ErrInvalidRelease);
  // A release is known by its id and version, so changed bytes need a new version and not just
  // another build suffix.
  if (Version.HasBuild())
    return fail("{}: version must not carry build metadata; publish a new version for new bytes", ErrInvalidRelease);
  if (Channel != "stable" && Channel != "beta")
    return fail("{}: channel must be \"stable\" or \"beta\"", ErrInvalidChannel);
  // Works in one direction only: 1.2.0-beta.1 on "stable" is refused, but a plain 1.2.0 may go out
  // on "beta".
  if (Version.IsPrerelease() && Channel != "beta")
    return fail("{}: prerelease versions require the beta channel", ErrInvalidChannel);
  if (const auto checked = CheckArtifactURL(URL); !checked)
    return fail("{}: url: {}", ErrInvalidRelease, checked.error());
  TRY(invalidRelease(CheckSHA256(SHA256)));
  if (Size < 1 || Size > maxPackageSize)
    return fail("{}: size must be 1 to {} bytes", ErrInvalidRelease, maxPackageSize);
  if (PackageSchema < 1 || PackageSchema > maxPackageSchema)
    return fail("{}: packageSchema is required and must be positive", ErrInvalidRelease);
  TRY(invalidRelease(RuntimeAPI.ValidateBounds(true, "runtimeApi")));
  if (Capabilities.size() > maxCapabilities)
    return fail("{}: {} capabilities; the maximum is {}", ErrInvalidRelease, Capabilities.size(), maxCapabilities);
  // Holds views of the names in Capabilities, which can't change during this const method.
  std::set<std::string_view> capabilities;
  for (const auto& capability : Capabilities) {
    TRY(invalidRelease(checkCapability(capability)));
    if (!capabilities.insert(capability.Name).second)
      return fail("{}: duplicate capability {}", ErrInvalidRelease, capability.Name);
  }
  if (Desktop) TRY(invalidRelease(Desktop->ValidateBounds(true, "desktop")));
  if (Permissions.Revision < 1) return fail("{}: permission revision must be at least 1", ErrInvalidRelease);
  if (const auto checked = CheckSHA256(Permissions.Digest); !checked)
    return fail("{}: permission digest: {}", ErrInvalidRelease, checked.error());
  TRY(invalidRelease(CheckUniqueStrings("hosts", Hosts, maxHosts, CheckHost)));
  // A missing rollout passes, and a rollout without a percent counts as 100. Both ends are
  // allowed: 0 passes, -1 and 101 fail.
  if (Rollout && (Rollout->PercentOrFull() < 0 || Rollout->PercentOrFull() > 100))
    return fail("{}: rollout percent must be 0 to 100", ErrInvalidRelease);
  TRY(invalidRelease(CheckBoundedText("notes", Notes, maxNotes, true)));
  return invalidRelease(checkName(Name));
}

Result<Catalog> ParseCatalog(std::string_view document) {
  auto catalog = DecodeStrictJSON<Catalog>(document, MaxCatalogSize);
  if (!catalog) return fail("{}: {}", ErrInvalidCatalog, catalog.error());
  // Nothing has looked at the clock yet: the caller must still run Validate before it relies on
  // the dates.
  TRY(catalog->ValidateShape());
  return catalog;
}

Result<void> Catalog::ValidateShape() const {
  if (Schema != 1) return fail("{}: schema {} is not supported (expected {})", ErrInvalidCatalog, Schema, 1);
  // Sequence is unsigned, so the lower bound catches only 0, which is also what a catalog has
  // before it is filled in.
  if (Sequence < 1 || Sequence > MaxSequence)
    return fail("{}: sequence must be 1 to {}", ErrInvalidCatalog, MaxSequence);
  if (IssuedAt.isZero() || ExpiresAt.isZero())
    return fail("{}: issuedAt and expiresAt are required", ErrInvalidCatalog);
  if (ExpiresAt <= IssuedAt) return fail("{}: expiresAt must be after issuedAt", ErrInvalidCatalog);
  // The lists are measured before the loops below, so an oversized one is refused without a look
  // at its entries.
  for (const auto& [count, most, what] : {std::tuple(Releases.size(), maxReleases, "releases"),
                                          std::tuple(Revocations.size(), maxRevocations, "revocations"),
                                          std::tuple(Policies.size(), maxPolicies, "policies")})
    if (count > most) return fail("{}: {} {}; the maximum is {}", ErrInvalidCatalog, count, what, most);

  std::unordered_set<std::string> seen;
  std::unordered_map<std::string_view, std::string_view> sources;
  for (size_t i = 0; i < Releases.size(); ++i) {
    const Release& release = Releases[i];
    if (const auto checked = release.Validate(); !checked)
      return fail("{}: release {}: {}", ErrInvalidCatalog, i, checked.error());
    if (!seen.insert(release.Label()).second)
      return fail("{}: {} is listed more than once; publish a new version instead", ErrInvalidCatalog, release.Label());
    // All versions of an id must name the same source. The first one seen sets it, and try_emplace
    // leaves that entry alone when a later version comes along.
    const auto [source, fresh] = sources.try_emplace(release.ID, release.Source);
    if (!fresh && source->second != release.Source)
      return fail("{}: {} has conflicting source associations {} and {}", ErrInvalidCatalog, release.ID,
                  text::quoted(source->second), text::quoted(release.Source));
  }

  seen.clear();
  for (size_t i = 0; i < Revocations.size(); ++i) {
    const Revocation& revocation = Revocations[i];
    if (const auto checked = checkRevocation(revocation, *this); !checked)
      return fail("{}: revocation {}: {}", ErrInvalidCatalog, i, checked.error());
    // "*" stands for all versions, so a revocation of every version and one of 1.2.0 may both be
    // listed for an id, but not two of either.
    const std::string key = revocation.ID + "@" + (revocation.Version ? revocation.Version->String() : "*");
    if (!seen.insert(key).second) return fail("{}: duplicate revocation {}", ErrInvalidCatalog, key);
  }

  seen.clear();
  for (size_t i = 0; i < Policies.size(); ++i) {
    const Policy& policy = Policies[i];
    if (const auto checked = CheckAdapterID(policy.ID); !checked)
      return fail("{}: policy {}: {}", ErrInvalidCatalog, i, checked.error());
    // A policy is keyed by its id alone, so each id has at most one oldest safe version.
    if (!policy.MinimumSafe.Valid() || policy.MinimumSafe.HasBuild())
      return fail("{}: policy {}: minimumSafe is required and must not carry build metadata", ErrInvalidCatalog, i);
    if (!seen.insert(policy.ID).second) return fail("{}: duplicate policy for {}", ErrInvalidCatalog, policy.ID);
  }
  return {};
}

Result<void> Catalog::Validate(const Time& now, const CatalogOptions& options) const {
  if (now.isZero()) return fail("{}: validation time is required", ErrInvalidCatalog);
  // Repeated because a Catalog can also be filled in without ParseCatalog. The steps below build
  // on it: both dates are set, and the expiry lies after the issue.
  TRY(ValidateShape());
  const Duration skew =
      TRY(LimitOr(options.MaxClockSkew, DefaultClockSkew, MaxClockSkew, ErrInvalidCatalog, "clock skew"));
  const Duration lifetime =
      TRY(LimitOr(options.MaxLifetime, 24h * 7, 24h * 365, ErrInvalidCatalog, "maximum lifetime"));
  // The skew forgives a local clock that runs slow: with 10 minutes and a clock at 12:00, a
  // catalog issued at 12:10 passes and one issued at 12:11 doesn't.
  if (IssuedAt > now + skew)
    return fail("{}: issuedAt {} is more than {} in the future", ErrCatalogNotYetValid, WholeSeconds(IssuedAt),
                durationText(skew));
  // No skew is granted here: the catalog counts as expired from the very moment of expiresAt.
  if (!options.AllowExpired && Expired(now))
    return fail("{}: expired at {}", ErrCatalogExpired, WholeSeconds(ExpiresAt));
  // Measures the whole span from issue to expiry, not what is left of it. With the usual limit,
  // exactly 7 days pass and 8 are refused, even when AllowExpired is set.
  if (const Duration window = ExpiresAt - IssuedAt; window > lifetime)
    return fail("{}: validity window is {}; the maximum is {}", ErrCatalogLifetime, durationText(window),
                durationText(lifetime));
  for (const auto& revocation : Revocations)
    if (revocation.At > now + skew)
      return fail("{}: revocation for {} has an invalid timestamp", ErrInvalidCatalog, revocation.ID);
  return {};
}

}  // namespace quillon::adapters
