#pragma once
// The catalog: one signed document that lists every published site description, which ones were taken back, and below
// which version each is no longer safe. trust.h tells whether one may be believed.
//
//   const Catalog catalog = TRY(ParseCatalog(bytes));
//   const Release release = TRY(CatalogIndex(catalog).Select({.ID = "firstparty.lever", .Runtime = runtime, .Channel =
//   "stable"}));
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "adapters/versions.h"
#include "base/json.h"

namespace quillon::adapters {

inline const Error ErrInvalidCatalog{"adapters: invalid catalog"};
inline const Error ErrInvalidRelease{"adapters: invalid release"};
inline const Error ErrInvalidChannel{"adapters: invalid adapter channel"};
inline const Error ErrCatalogExpired{"adapters: catalog metadata has expired"};
inline const Error ErrCatalogNotYetValid{"adapters: catalog metadata is not yet valid"};
inline const Error ErrCatalogLifetime{"adapters: catalog lifetime is too long"};

// Why a release can't be used.
inline const Error ErrNoEligibleRelease{"adapters: no eligible adapter release"};
inline const Error ErrReleaseRevoked{"adapters: adapter release is revoked"};
inline const Error ErrIncompatibleRuntime{"adapters: adapter requires an incompatible runtime"};
inline const Error ErrMissingCapability{"adapters: adapter requires an unavailable capability"};
inline const Error ErrIncompatibleDesktop{"adapters: adapter requires an incompatible desktop version"};
inline const Error ErrUnsupportedPackageSchema{"adapters: adapter package schema is not supported"};
inline const Error ErrCohortRequired{"adapters: a stable cohort is required for staged rollout"};
inline const Error ErrOutsideRollout{"adapters: adapter release is outside the rollout cohort"};

inline constexpr size_t MaxCatalogSize = 4194304;          // bytes
inline constexpr uint64_t MaxSequence = 9007199254740991;  // what every JSON reader holds exactly

// ---- the document -------------------------------------------------------------------------------------------------

struct CapabilityRequirement {
  std::string Name;
  Version Min;  // or newer
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("min", self.Min);
  }
};

// What the package may touch, named by a digest: see authority.h.
struct PermissionBinding {
  int64_t Revision = 0;
  std::string Digest;
  static void fields(auto& self, auto&& field) {
    field("revision", self.Revision);
    field("digest", self.Digest);
  }
  bool operator==(const PermissionBinding&) const = default;
};

// To which share of all installations a release goes. 0 pauses it.
struct Rollout {
  std::optional<int64_t> Percent;
  static void fields(auto& self, auto&& field) { field("percent", self.Percent, json::omitEmpty); }
  int64_t PercentOrFull() const { return Percent.value_or(100); }
};

struct Release {
  std::string ID, Name, Source;
  std::vector<std::string> Variants;
  adapters::Version Version;
  std::string URL, SHA256;  // of the package
  int64_t Size = 0;
  std::string Channel;  // "stable" or "beta"
  std::string Notes;
  int64_t PackageSchema = 0;
  VersionRange RuntimeAPI;
  std::vector<CapabilityRequirement> Capabilities;
  std::optional<VersionRange> Desktop;
  PermissionBinding Permissions;
  std::vector<std::string> Hosts;
  bool AutoReady = false;
  std::optional<adapters::Rollout> Rollout;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("name", self.Name, json::omitEmpty);
    field("source", self.Source, json::omitEmpty);
    field("variants", self.Variants, json::omitEmpty);
    field("version", self.Version);
    field("url", self.URL);
    field("sha256", self.SHA256);
    field("size", self.Size);
    field("channel", self.Channel);
    field("notes", self.Notes, json::omitEmpty);
    field("packageSchema", self.PackageSchema);
    field("runtimeApi", self.RuntimeAPI);
    field("capabilities", self.Capabilities, json::omitEmpty);
    field("desktop", self.Desktop, json::omitEmpty);
    field("permissions", self.Permissions);
    field("hosts", self.Hosts, json::omitEmpty);
    field("autoReady", self.AutoReady, json::omitEmpty);
    field("rollout", self.Rollout, json::omitEmpty);
  }

  Result<void> Validate() const;
  Result<void> Compatible(const struct Runtime& runtime) const;
  std::string Label() const { return ID + "@" + Version.String(); }
};

struct Revocation {
  std::string ID;
  std::optional<adapters::Version> Version;  // absent: every one
  std::string Reason;
  Time At;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("version", self.Version, json::omitEmpty);
    field("reason", self.Reason);
    field("at", self.At);
  }
};

struct Policy {
  std::string ID;
  Version MinimumSafe;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("minimumSafe", self.MinimumSafe);
  }
};

// ---- choosing a release -------------------------------------------------------------------------------------------

// What the running program offers.
struct Runtime {
  Version API;
  std::vector<int64_t> PackageSchemas{1};
  std::map<std::string, Version, std::less<>> Capabilities;
  std::optional<Version> Desktop;  // its own version
};

struct Selection {
  std::string ID;
  adapters::Runtime Runtime;
  std::string Channel;  // that the user wants
  std::string Cohort;   // names this installation, always the same; may be empty
};

// A zero limit is the usual one.
struct CatalogOptions {
  Duration MaxClockSkew{};  // 10 minutes
  Duration MaxLifetime{};   // 7 days
  bool AllowExpired = false;
};

struct Catalog {
  int64_t Schema = 0;
  uint64_t Sequence = 0;  // of catalogs: it only ever grows
  Time IssuedAt, ExpiresAt;
  std::vector<Release> Releases;
  std::vector<Revocation> Revocations;
  std::vector<Policy> Policies;
  static void fields(auto& self, auto&& field) {
    field("schema", self.Schema);
    field("sequence", self.Sequence);
    field("issuedAt", self.IssuedAt);
    field("expiresAt", self.ExpiresAt);
    field("releases", self.Releases);
    field("revocations", self.Revocations, json::omitEmpty);
    field("policies", self.Policies, json::omitEmpty);
  }

  Result<void> ValidateShape() const;  // everything that the time has no part in
  Result<void> Validate(const Time& now, const CatalogOptions& options = {}) const;
  bool Expired(const Time& now) const { return ExpiresAt <= now; }
};

Result<Catalog> ParseCatalog(std::string_view document);

// Answers questions about a catalog of thousands of releases quickly. The catalog must outlive it.
class CatalogIndex {
 public:
  explicit CatalogIndex(const Catalog& catalog);
  // The newest release of this site that suits the program, the user's channel and the share of the rollout.
  Result<Release> Select(const Selection& selection) const;
  Result<void> Eligible(const Release& release, const Selection& selection) const;
  // What takes this version back: a revocation, or a newer version that is the oldest safe one.
  const adapters::Revocation* Revocation(std::string_view id, const Version& version) const;  // or null
  const Version* MinimumSafe(std::string_view id) const;                                      // or null

 private:
  struct Entry {
    std::vector<const Release*> releases;
    std::vector<const adapters::Revocation*> revocations;
    const Version* minimumSafe = nullptr;
  };
  const Entry& of(std::string_view id) const;
  std::unordered_map<std::string_view, Entry> entries_;
};

// Where an installation stands in the rollout of a release: 0 to 99, always the same.
int64_t CohortBucket(std::string_view id, std::string_view cohort, const Version& version);

}  // namespace quillon::adapters
