/*
 * Reads semantic versions from text, orders them by precedence, and checks, prints and searches
 * half-open ranges of them. ParseVersion cuts a text into core, prerelease and build and marks the
 * version valid only after each part has passed, so Compare can rely on numeric prerelease
 * identifiers without leading zeros. Build metadata is kept for ExactEqual and for writing, but
 * has no say in Compare. Contains doesn't check the bounds of its range: that is left to Validate
 * and ValidateBounds.
 */
#include "adapters/versions.h"

#include <charconv>

#include "base/text.h"

namespace quillon::adapters {
namespace {

constexpr size_t maxLength = 256, maxIdentifiers = 32, maxIdentifierLength = 64;

bool allDigits(std::string_view text) {
  return !text.empty() && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}
bool leadingZero(std::string_view digits) { return digits.size() > 1 && digits.front() == '0'; }

// Splits a dotted list and copies its parts, so the result outlives the text. With leadingZeros
// false, as for a prerelease, "01" is refused while "0" and "01a" pass; build metadata is read
// with true and keeps "007" as it stands. An empty part, as in "a..b", fails the length check.
Result<std::vector<std::string>> identifiers(std::string_view text, bool leadingZeros) {
  if (text.empty()) return fail("an identifier is required");
  const auto parts = text::split(text, ".");
  if (parts.size() > maxIdentifiers) return fail("at most {} identifiers are allowed", maxIdentifiers);
  std::vector<std::string> out;
  for (const auto part : parts) {
    if (part.empty() || part.size() > maxIdentifierLength)
      return fail("identifier length must be 1 to {} bytes", maxIdentifierLength);
    const bool plain = std::ranges::all_of(part, [](char c) {
      return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-';
    });
    if (!plain) return fail("{} is not alphanumeric or a hyphen", text::quoted(part));
    if (!leadingZeros && allDigits(part) && leadingZero(part)) return fail("{} has a leading zero", text::quoted(part));
    out.emplace_back(part);
  }
  return out;
}

Result<uint64_t> number(std::string_view text) {
  if (!allDigits(text)) return fail("{}: {} is not a numeric identifier", ErrInvalidVersion, text::quoted(text));
  if (leadingZero(text)) return fail("{}: {} has a leading zero", ErrInvalidVersion, text::quoted(text));
  uint64_t value = 0;
  // Only digits get here, so overflow is all that can fail: 18446744073709551615 still fits, one
  // more doesn't.
  if (std::from_chars(text.data(), text.data() + text.size(), value).ec != std::errc())
    return fail("{}: {} does not fit in 64 bits", ErrInvalidVersion, text::quoted(text));
  return value;
}

int sign(std::strong_ordering order) { return order < 0 ? -1 : order > 0 ? 1 : 0; }

// Digits alone rank below anything with a letter or hyphen. Two numbers are compared by length
// first, which puts "2" below "11" although its first byte is higher. Nothing is converted, as an
// identifier may have 64 digits and fit no integer.
int compareIdentifiers(std::string_view a, std::string_view b) {
  const bool numberA = allDigits(a), numberB = allDigits(b);
  if (numberA != numberB) return numberA ? -1 : 1;
  if (numberA && a.size() != b.size()) return a.size() < b.size() ? -1 : 1;  // neither has leading zeros
  return sign(a <=> b);
}

}  // namespace

Result<Version> ParseVersion(std::string_view text) {
  if (text.empty() || text.size() > maxLength)
    return fail("{}: length must be 1 to {} bytes", ErrInvalidVersion, maxLength);
  if (!std::ranges::all_of(text, [](char c) { return c >= 0x21 && c <= 0x7e; }))
    return fail("{}: {} is not printable ASCII", ErrInvalidVersion, text::quoted(text));

  Version version;
  // The plus has to be cut before the dash: in "1.0.0+a-b" the hyphen belongs to the build, and
  // cutting there first would turn "b" into a prerelease.
  const auto aroundPlus = text::cut(text, "+");
  if (aroundPlus.found) {
    auto build = identifiers(aroundPlus.after, true);
    if (!build) return fail("{}: build metadata: {}", ErrInvalidVersion, build.error());
    version.build_ = std::move(*build);
  }
  const auto aroundDash = text::cut(aroundPlus.before, "-");
  if (aroundDash.found) {
    auto prerelease = identifiers(aroundDash.after, false);
    if (!prerelease) return fail("{}: prerelease: {}", ErrInvalidVersion, prerelease.error());
    version.prerelease_ = std::move(*prerelease);
  }
  const auto core = text::split(aroundDash.before, ".");
  if (core.size() != 3) return fail("{}: {} is not major.minor.patch", ErrInvalidVersion, text::quoted(text));
  version.major_ = TRY(number(core[0]));
  version.minor_ = TRY(number(core[1]));
  version.patch_ = TRY(number(core[2]));
  version.raw_ = text;
  version.valid_ = true;
  return version;
}

int Version::Compare(const Version& other) const {
  // An unparsed version against a parsed one gives 0 - 1 = -1, and two unparsed ones are equal.
  if (!valid_ || !other.valid_) return int(valid_) - int(other.valid_);
  if (major_ != other.major_) return sign(major_ <=> other.major_);
  if (minor_ != other.minor_) return sign(minor_ <=> other.minor_);
  if (patch_ != other.patch_) return sign(patch_ <=> other.patch_);
  // 1.0.0-rc.1 comes before 1.0.0. Left to the size comparison at the end, the release would come
  // first, as its list is empty.
  if (IsPrerelease() != other.IsPrerelease()) return IsPrerelease() ? -1 : 1;
  for (size_t i = 0; i < prerelease_.size() && i < other.prerelease_.size(); ++i)
    if (const int order = compareIdentifiers(prerelease_[i], other.prerelease_[i])) return order;
  // The shared identifiers are equal here, so the shorter list is lower: alpha before alpha.1.
  return sign(prerelease_.size() <=> other.prerelease_.size());
}

// The raw text needs no comparison: the strict reading leaves one spelling for each set of parts.
bool Version::ExactEqual(const Version& other) const {
  return valid_ == other.valid_ && major_ == other.major_ && minor_ == other.minor_ && patch_ == other.patch_ &&
         prerelease_ == other.prerelease_ && build_ == other.build_;
}

// Null leaves the value as the caller passed it. A failed read returns before parsing, and a text
// that is no version is refused with the reason ParseVersion gave.
void Version::readJson(json::Reader& reader, Version& value) {
  if (reader.readNull()) return;
  if (reader.kind() != json::Kind::string) return reader.mismatch("a version");
  std::string text;
  reader.readString(text);
  if (reader.failed()) return;
  if (auto version = ParseVersion(text))
    value = *std::move(version);
  else
    reader.refuse(version.error());
}

void Version::writeJson(json::Writer& writer, const Version& value) {
  if (value.valid_)
    writer.string(value.raw_);
  else
    writer.null();
}

// ---- ranges -------------------------------------------------------------------------------------------------------

Result<void> VersionRange::Validate() const {
  if (IsEmpty()) return fail("{}: at least one bound is required", ErrInvalidVersionRange);
  return ValidateBounds(false, "range");
}

// Compare ignores build metadata and ranks an unparsed version lowest, so both are ruled out
// before the bounds are compared. Without requireBoth even two missing bounds pass here; Validate
// refuses them beforehand. Equal bounds are refused because [1.0.0,1.0.0) holds nothing.
Result<void> VersionRange::ValidateBounds(bool requireBoth, std::string_view label) const {
  if (requireBoth && (!MinInclusive || !MaxExclusive))
    return fail("{}: {} requires minInclusive and maxExclusive", ErrInvalidVersionRange, label);
  for (const auto& [name, bound] :
       {std::pair("minInclusive", &MinInclusive), std::pair("maxExclusive", &MaxExclusive)}) {
    if (!*bound) continue;
    if (!(*bound)->Valid()) return fail("{}: {}.{} is not a parsed version", ErrInvalidVersionRange, label, name);
    if ((*bound)->HasBuild())
      return fail("{}: {}.{} must not carry build metadata", ErrInvalidVersionRange, label, name);
  }
  if (MinInclusive && MaxExclusive && MinInclusive->Compare(*MaxExclusive) >= 0)
    return fail("{}: {}.minInclusive must be lower than maxExclusive", ErrInvalidVersionRange, label);
  return {};
}

// An unparsed version needs its own check: it compares below a parsed bound and would slip into a
// range that has only an upper one.
bool VersionRange::Contains(const Version& version) const {
  return version.Valid() && (!MinInclusive || version.Compare(*MinInclusive) >= 0) &&
         (!MaxExclusive || version.Compare(*MaxExclusive) < 0);
}

bool VersionRange::Equal(const VersionRange& other) const {
  auto same = [](const std::optional<Version>& a, const std::optional<Version>& b) {
    return a && b ? a->ExactEqual(*b) : !a && !b;
  };
  return same(MinInclusive, other.MinInclusive) && same(MaxExclusive, other.MaxExclusive);
}

// A missing bound leaves its side blank: from 1.0.0 on is "[1.0.0,)".
std::string VersionRange::String() const {
  auto bound = [](const std::optional<Version>& version) { return version ? version->String() : std::string(); };
  return "[" + bound(MinInclusive) + "," + bound(MaxExclusive) + ")";
}

}  // namespace quillon::adapters
