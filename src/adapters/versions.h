#pragma once
// Semantic versions, read strictly, and the half-open ranges in which a release works.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"

namespace quillon::adapters {

inline const Error ErrInvalidVersion{"adapters: invalid semantic version"};
inline const Error ErrInvalidVersionRange{"adapters: invalid version range"};

class Version {
 public:
  Version() = default;  // none: below every real one

  const std::string& String() const { return raw_; }  // as it was written
  bool Valid() const { return valid_; }
  uint64_t Major() const { return major_; }
  uint64_t Minor() const { return minor_; }
  uint64_t Patch() const { return patch_; }
  const std::vector<std::string>& Prerelease() const { return prerelease_; }
  const std::vector<std::string>& Build() const { return build_; }
  bool IsPrerelease() const { return !prerelease_.empty(); }
  bool HasBuild() const { return !build_.empty(); }

  // Below zero, zero or above it, by precedence: what stands behind a "+" doesn't count.
  int Compare(const Version& other) const;
  bool Equal(const Version& other) const { return Compare(other) == 0; }
  bool ExactEqual(const Version& other) const;  // what stands behind a "+" counts too

  // A JSON text; one that is none is refused. No version is null.
  static void readJson(json::Reader& reader, Version& value);
  static void writeJson(json::Writer& writer, const Version& value);
  bool isEmptyJson() const { return !valid_; }

 private:
  friend Result<Version> ParseVersion(std::string_view text);
  std::string raw_;
  uint64_t major_ = 0, minor_ = 0, patch_ = 0;
  std::vector<std::string> prerelease_, build_;
  bool valid_ = false;
};
Result<Version> ParseVersion(std::string_view text);

// From one version on, up to but not including another.
struct VersionRange {
  std::optional<Version> MinInclusive, MaxExclusive;
  static void fields(auto& self, auto&& field) {
    field("minInclusive", self.MinInclusive, json::omitEmpty);
    field("maxExclusive", self.MaxExclusive, json::omitEmpty);
  }

  bool IsEmpty() const { return !MinInclusive && !MaxExclusive; }
  Result<void> Validate() const;  // one bound is enough
  Result<void> ValidateBounds(bool requireBoth, std::string_view label) const;
  bool Contains(const Version& version) const;
  bool Equal(const VersionRange& other) const;
  std::string String() const;  // [1.0.0,2.0.0)
};

}  // namespace quillon::adapters
