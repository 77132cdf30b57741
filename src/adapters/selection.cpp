/*
 * Picks the release of an adapter that a given installation may use. CatalogIndex groups a catalog
 * by id once; Select then walks the releases of one id, asks Eligible about each and keeps the
 * highest version that passed. Eligible goes from the channel and the runtime to revocations and
 * last to the rollout, and the first failure is the answer. The index holds pointers into the
 * catalog, so the catalog must outlive it and stay unchanged.
 */
#include "adapters/catalog.h"
#include "adapters/field_checks_internal.h"
#include "base/digest.h"
#include "base/text.h"

namespace quillon::adapters {

Result<void> Release::Compatible(const Runtime& runtime) const {
  if (!runtime.API.Valid()) return fail("{}: runtime API version is missing", ErrIncompatibleRuntime);
  if (std::ranges::find(runtime.PackageSchemas, PackageSchema) == runtime.PackageSchemas.end())
    return fail("{}: package schema {} is not supported", ErrUnsupportedPackageSchema, PackageSchema);
  if (!RuntimeAPI.Contains(runtime.API))
    return fail("{}: runtime API {} is outside {}", ErrIncompatibleRuntime, runtime.API.String(), RuntimeAPI.String());
  for (const auto& needed : Capabilities) {
    const auto offered = runtime.Capabilities.find(needed.Name);
    if (offered == runtime.Capabilities.end() || !offered->second.Valid() || offered->second.Compare(needed.Min) < 0)
      return fail("{}: {} {} or newer is required", ErrMissingCapability, needed.Name, needed.Min.String());
  }
  // Only a release that names a desktop range needs the desktop version to be known.
  if (!Desktop) return {};
  if (!runtime.Desktop) return fail("{}: desktop version is unknown", ErrIncompatibleDesktop);
  if (!Desktop->Contains(*runtime.Desktop))
    return fail("{}: desktop {} is outside {}", ErrIncompatibleDesktop, runtime.Desktop->String(), Desktop->String());
  return {};
}

Result<void> CatalogIndex::Eligible(const Release& release, const Selection& selection) const {
  if (selection.Channel != "stable" && selection.Channel != "beta")
    return fail("{}: channel must be \"stable\" or \"beta\"", ErrInvalidChannel);
  if (selection.Channel == "stable" && release.Channel != "stable")
    return fail("{}: {} is a beta release", ErrInvalidChannel, release.Label());
  TRY(release.Compatible(selection.Runtime));
  if (const auto* revocation = Revocation(release.ID, release.Version))
    return fail("{}: {}: {}", ErrReleaseRevoked, release.Label(), revocation->Reason);
  if (const Version* minimum = MinimumSafe(release.ID); minimum && release.Version.Compare(*minimum) < 0)
    return fail("{}: {} is below minimum safe version {}", ErrReleaseRevoked, release.Label(), minimum->String());

  const int64_t percent = release.Rollout ? release.Rollout->PercentOrFull() : 100;
  if (percent <= 0) return fail("{}: rollout is paused", ErrOutsideRollout);
  if (percent >= 100) return {};
  if (selection.Cohort.empty()) return fail("{}: {} is at {}% rollout", ErrCohortRequired, release.Label(), percent);
  // Buckets run from 0 to 99: at 25 percent, bucket 24 is in and 25 is out. Raising the percentage
  // keeps the cohorts that were in.
  if (CohortBucket(release.ID, selection.Cohort, release.Version) >= percent)
    return fail("{}: {} is at {}% rollout", ErrOutsideRollout, release.Label(), percent);
  return {};
}

Result<Release> CatalogIndex::Select(const Selection& selection) const {
  TRY(CheckAdapterID(selection.ID));
  // Eligible checks this too, but there the error would end up inside "no eligible release", and
  // for an id without releases it would not show at all.
  if (selection.Channel != "stable" && selection.Channel != "beta")
    return fail("{}: channel must be \"stable\" or \"beta\"", ErrInvalidChannel);
  const Release* best = nullptr;
  // Holds the last refusal, which is told only if no release passed.
  std::optional<Error> refusal;
  for (const Release* release : of(selection.ID).releases) {
    if (const auto eligible = Eligible(*release, selection); !eligible)
      refusal = eligible.error();
    else if (!best || release->Version.Compare(best->Version) > 0)
      best = release;
  }
  if (best) return *best;
  if (refusal) return fail("{}: {}", ErrNoEligibleRelease, refusal->text());
  return fail("{}: no release for {}", ErrNoEligibleRelease, selection.ID);
}

CatalogIndex::CatalogIndex(const Catalog& catalog) {
  for (const auto& release : catalog.Releases) entries_[release.ID].releases.push_back(&release);
  for (const auto& revocation : catalog.Revocations) entries_[revocation.ID].revocations.push_back(&revocation);
  for (const auto& policy : catalog.Policies) entries_[policy.ID].minimumSafe = &policy.MinimumSafe;
}

const CatalogIndex::Entry& CatalogIndex::of(std::string_view id) const {
  // A shared empty entry lets callers ask for an unknown id without a special case.
  static const Entry none;
  const auto found = entries_.find(id);
  return found == entries_.end() ? none : found->second;
}

const Revocation* CatalogIndex::Revocation(std::string_view id, const Version& version) const {
  // A revocation of exactly this version wins over one without a version, whatever their order, so
  // that its own reason is reported.
  const adapters::Revocation* ofAll = nullptr;
  for (const adapters::Revocation* revocation : of(id).revocations) {
    if (!revocation->Version)
      ofAll = revocation;
    else if (revocation->Version->ExactEqual(version))
      return revocation;
  }
  return ofAll;
}

const Version* CatalogIndex::MinimumSafe(std::string_view id) const { return of(id).minimumSafe; }

int64_t CohortBucket(std::string_view id, std::string_view cohort, const Version& version) {
  // The version is part of the hash, so a cohort draws a new bucket for each version. Changing
  // this text would move cohorts to other buckets in running rollouts.
  const std::string digest = sha256(fmt::format("{}{}{}{}{}", id, '\0', version.String(), '\0', cohort));
  uint64_t number = 0;
  // Reads the first 8 bytes as one number, highest byte first. A number of 342 would give bucket
  // 42.
  for (int i = 0; i < 8; ++i) number = number << 8 | static_cast<unsigned char>(digest[size_t(i)]);
  return int64_t(number % 100);
}

}  // namespace quillon::adapters
