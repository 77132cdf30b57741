/*
 * Checks the reading and ordering of versions and the bounds of ranges, mostly by comparing whole
 * error texts, so a changed message fails here as well as a changed rule. Versions come from
 * parsed, which reports an unexpected refusal, and refusals from whyNoVersion; ranges are read
 * from JSON, which takes the field names and readJson along.
 */
#include "adapters/versions.h"

#include <gmock/gmock.h>

namespace quillon::adapters {
namespace {

// A refused text fails the test but doesn't end it: the caller goes on with an unparsed version.
// The error is only asked for on failure, as the macro skips what is streamed to it otherwise.
Version parsed(std::string_view text) {
  auto result = ParseVersion(text);
  EXPECT_TRUE(result) << result.error().text();
  return result.value_or(Version());
}
// Accepted texts give a word of their own, so a case that should have been refused shows up as a
// plain mismatch.
std::string whyNoVersion(std::string_view text) {
  const auto result = ParseVersion(text);
  return result ? "accepted" : result.error().text();
}

TEST(Version, ReadsStrictly) {
  const Version full = parsed("1.22.333-rc.1+build.007");
  EXPECT_EQ(fmt::format("{} {} {}", full.Major(), full.Minor(), full.Patch()), "1 22 333");
  EXPECT_THAT(full.Prerelease(), ::testing::ElementsAre("rc", "1"));
  EXPECT_THAT(full.Build(), ::testing::ElementsAre("build", "007"));
  // The hyphen behind the plus must not start a prerelease.
  EXPECT_THAT(parsed("1.0.0+a-b").Prerelease(), ::testing::IsEmpty());
  EXPECT_EQ(parsed("18446744073709551615.0.0").Major(), UINT64_MAX);

  const std::string prefix = "adapters: invalid semantic version: ";
  // The reason names the smallest piece at fault: "01" for a bad number, but the whole "1.0" where
  // the count of numbers is wrong.
  const std::pair<std::string, std::string_view> cases[] = {
      {"", "length must be 1 to 256 bytes"},
      {" 1.2.3", R"(" 1.2.3" is not printable ASCII)"},
      {"1.2.3\n", R"("1.2.3\n" is not printable ASCII)"},
      {"01.2.3", R"("01" has a leading zero)"},
      {"v1.2.3", R"("v1" is not a numeric identifier)"},
      {"1.0", R"("1.0" is not major.minor.patch)"},
      {"18446744073709551616.0.0", R"("18446744073709551616" does not fit in 64 bits)"},
      {"1.2.3-01", R"(prerelease: "01" has a leading zero)"},
      {"1.2.3-", "prerelease: an identifier is required"},
      {"1.0.0-a..b", "prerelease: identifier length must be 1 to 64 bytes"},
      {"1.0.0+a_b", R"(build metadata: "a_b" is not alphanumeric or a hyphen)"},
      {"1.0.0-" + std::string(65, 'a'), "prerelease: identifier length must be 1 to 64 bytes"},
  };
  for (const auto& [text, why] : cases) EXPECT_EQ(whyNoVersion(text), prefix + std::string(why));
}

TEST(Version, OrdersByPrecedence) {
  const std::string_view ascending[] = {"1.0.0-alpha",  "1.0.0-alpha.1", "1.0.0-alpha.beta", "1.0.0-beta",
                                        "1.0.0-beta.2", "1.0.0-beta.11", "1.0.0-rc.1",       "1.0.0",
                                        "1.0.1",        "1.10.0"};
  // Each pair is compared in both directions and each version with itself, 100 comparisons for ten
  // versions, so an order that holds one way only is noticed.
  for (size_t i = 0; i < std::size(ascending); ++i)
    for (size_t j = 0; j < std::size(ascending); ++j) {
      const int order = parsed(ascending[i]).Compare(parsed(ascending[j]));
      EXPECT_TRUE(i < j ? order < 0 : i > j ? order > 0 : order == 0) << ascending[i] << " " << ascending[j];
    }
  // 0.0.0-0 is the lowest version that can be written, and no version at all is lower still.
  EXPECT_LT(Version().Compare(parsed("0.0.0-0")), 0);
  EXPECT_TRUE(parsed("1.0.0+a").Equal(parsed("1.0.0+b")) && !parsed("1.0.0+a").ExactEqual(parsed("1.0.0+b")));
}

TEST(VersionRange, HoldsItsFirstVersionAndNotItsLast) {
  // JSON that can't be read gives a range without bounds, which the expected texts below don't
  // match.
  const auto range = [](std::string_view json) { return json::read<VersionRange>(json).value_or(VersionRange()); };
  const VersionRange one = range(R"({"minInclusive":"1.0.0","maxExclusive":"2.0.0"})");
  EXPECT_EQ(one.String(), "[1.0.0,2.0.0)");
  EXPECT_TRUE(one.Contains(parsed("1.0.0")) && one.Contains(parsed("2.0.0-rc.1")));
  EXPECT_FALSE(one.Contains(parsed("2.0.0")) || one.Contains(parsed("1.0.0-rc.1")) || one.Contains(Version()));

  const auto judged = [&](const VersionRange& of, bool both) {
    const auto done = of.ValidateBounds(both, "desktop");
    return done ? "fine" : done.error().text();
  };
  // Ends without a separator, since the message goes on with either a space or a dot and the
  // bound's name.
  const std::string prefix = "adapters: invalid version range: desktop";
  EXPECT_EQ(judged(range(R"({"minInclusive":"1.0.0"})"), false), "fine");
  EXPECT_EQ(judged(range(R"({"minInclusive":"1.0.0"})"), true), prefix + " requires minInclusive and maxExclusive");
  EXPECT_EQ(judged(range(R"({"minInclusive":"1.0.0","maxExclusive":"1.0.0"})"), true),
            prefix + ".minInclusive must be lower than maxExclusive");
  EXPECT_EQ(judged(range(R"({"minInclusive":"1.0.0+a"})"), false),
            prefix + ".minInclusive must not carry build metadata");
  // ValidateBounds would let this pass without requireBoth; Validate is what refuses it.
  EXPECT_FALSE(VersionRange().Validate());
}

}  // namespace
}  // namespace quillon::adapters
