/*
 * Pins down which catalogs are refused, which release is chosen, and the exact words in which each
 * refusal is told, so rewording an error breaks these tests. They start from the valid catalog of
 * TestCatalog and spoil it step by step. The first group sends it through json::write and
 * ParseCatalog, the second asks Validate at a given moment, and the Choice fixture builds a
 * CatalogIndex and calls Select. The last test needs no catalog and puts addresses to
 * CheckArtifactURL.
 */
#include "adapters/catalog.h"

#include <gtest/gtest.h>

#include "adapters/field_checks_internal.h"
#include "adapters/test_catalog.h"
#include "base/text.h"

namespace quillon::adapters {
namespace {

// A fixed moment from which the issue and expiry times below are reckoned, so the results don't
// depend on the day of the run.
const Time now = *Time::parse("2026-12-25T12:00:00Z");

// Writes the catalog out and reads it back, so a rule counts only if ParseCatalog finds it in the
// document itself. "accepted" stands for success, which lets one comparison cover both outcomes.
// The check of the error's class doesn't end the test, so the text is still returned and compared.
std::string refusal(const Catalog& catalog) {
  const auto parsed = ParseCatalog(json::write(catalog));
  if (parsed) return "accepted";
  EXPECT_TRUE(parsed.error().is(ErrInvalidCatalog));
  return std::string(text::withoutPrefix(parsed.error().text(), "adapters: invalid catalog: "));
}
// What is said of a catalog that the change spoils.
template <class Change>
std::string changed(const Change& change) {
  // A new catalog for each call: one change can't hide or cause the refusal of the next.
  Catalog catalog = TestCatalog(now);
  change(catalog);
  return refusal(catalog);
}
template <class Change>
std::string changedRelease(const Change& change) {
  // The spoiled release is the first, so its message begins with "release 0: ". That outer prefix
  // has to go before the inner one can be found at the start.
  std::string why = changed([&](Catalog& catalog) { change(catalog.Releases.front()); });
  return std::string(text::withoutPrefix(text::withoutPrefix(why, "release 0: "), "adapters: invalid release: "));
}
Version version(std::string_view text) { return ParseVersion(text).value(); }

TEST(Catalog, SaysWhichRuleIsBroken) {
  // The untouched catalog has to pass, or the refusals below might come from the sample and not
  // from the change.
  EXPECT_EQ(refusal(TestCatalog(now)), "accepted");
  EXPECT_EQ(changed([](Catalog& c) { c.Schema = 2; }), "schema 2 is not supported (expected 1)");
  // The upper limit itself is still allowed and one more is not. 9007199254740991 is 2^53 - 1, up
  // to which a double holds every whole number exactly.
  EXPECT_EQ(changed([](Catalog& c) { c.Sequence = MaxSequence; }), "accepted");
  EXPECT_EQ(changed([](Catalog& c) { c.Sequence = MaxSequence + 1; }), "sequence must be 1 to 9007199254740991");
  // Equal times are refused too: a catalog must be valid for some time at least.
  EXPECT_EQ(changed([](Catalog& c) { c.ExpiresAt = c.IssuedAt; }), "expiresAt must be after issuedAt");
  // The added releases are blank, yet the answer is about their number, so the count is judged
  // before the single releases.
  EXPECT_EQ(changed([](Catalog& c) { c.Releases.resize(4097); }), "4097 releases; the maximum is 4096");
  EXPECT_EQ(changed([](Catalog& c) { c.Releases.push_back(c.Releases.front()); }),
            "firstparty.acme@1.0.0 is listed more than once; publish a new version instead");
  EXPECT_EQ(changed([](Catalog& c) {
              // The copy gets a version of its own, or it would be refused as listed twice before
              // its source mattered. An empty source counts as different from "acme".
              c.Releases.push_back(c.Releases.front());
              c.Releases.back().Version = version("1.0.1");
              c.Releases.back().Source = "";
            }),
            R"(firstparty.acme has conflicting source associations "acme" and "")");
  EXPECT_EQ(changed([](Catalog& c) {
              c.Revocations = {{"firstparty.acme", {}, "", c.IssuedAt + 1s}};
            }),
            "revocation 0: at is later than the catalog issuedAt");
  EXPECT_EQ(changed([](Catalog& c) {
              // Both revocations are dated exactly at issuedAt, which is allowed, so only the
              // repetition is left to refuse. Without a version a revocation is shown as @*.
              c.Revocations = {{"firstparty.acme", {}, "", c.IssuedAt}, {"firstparty.acme", {}, "", c.IssuedAt}};
            }),
            "duplicate revocation firstparty.acme@*");
  EXPECT_EQ(changed([](Catalog& c) {
              c.Policies = {{"firstparty.acme", Version()}};
            }),
            "policy 0: minimumSafe is required and must not carry build metadata");

  EXPECT_EQ(changedRelease([](Release& r) { r.ID = "acme"; }),
            R"(adapter id "acme" must be a lower-case namespaced identity such as firstparty.greenhouse)");
  EXPECT_EQ(changedRelease([](Release& r) { r.Version = version("1.0.0-beta.1"); }),
            "adapters: invalid adapter channel: prerelease versions require the beta channel");
  EXPECT_EQ(changedRelease([](Release& r) { r.URL = "http://cdn.acme.com/a.json"; }),
            R"(url: only https URLs are allowed, not "http")");
  // This works only while the sample digest contains a letter from a to f: digits alone would be
  // the same in upper case and pass.
  EXPECT_EQ(changedRelease([](Release& r) { r.SHA256 = text::upper(r.SHA256); }),
            "sha256 must be 64 lower-case hex characters");
  EXPECT_EQ(changedRelease([](Release& r) { r.Size = 0; }), "size must be 1 to 16777216 bytes");
  // One bound is not enough: the range still has its lower end and is refused all the same.
  EXPECT_EQ(changedRelease([](Release& r) { r.RuntimeAPI.MaxExclusive.reset(); }),
            "adapters: invalid version range: runtimeApi requires minInclusive and maxExclusive");
  EXPECT_EQ(changedRelease([](Release& r) { r.Permissions.Revision = 0; }), "permission revision must be at least 1");
  EXPECT_EQ(changedRelease([](Release& r) { r.Hosts = {"a.com", "a.com"}; }), R"(hosts repeats "a.com")");
  EXPECT_EQ(changedRelease([](Release& r) { r.Rollout = Rollout{101}; }), "rollout percent must be 0 to 100");
  // The three bytes are U+202E in UTF-8, which lies in the range 0x202a to 0x202e that
  // CheckBoundedText refuses.
  EXPECT_EQ(changedRelease([](Release& r) { r.Notes = "a\xe2\x80\xae"; }),
            "notes contains a bidirectional override character");
  EXPECT_EQ(changedRelease([](Release& r) { r.Name = "  "; }), "name must not start or end with space");
}

TEST(Catalog, IsValidForAWhile) {
  // Returns the error, or nothing when the catalog is valid. EXPECT_FALSE therefore means
  // accepted. The lifetime is counted from issuedAt, not from now.
  const auto judged = [](Duration issued, Duration lifetime,
                         const CatalogOptions& options = {}) -> std::optional<Error> {
    Catalog catalog = TestCatalog(now);
    catalog.IssuedAt = now + issued;
    catalog.ExpiresAt = catalog.IssuedAt + lifetime;
    const auto valid = catalog.Validate(now, options);
    if (valid) return {};
    return valid.error();
  };
  // A catalog may come from slightly ahead of the local clock: 9 minutes pass and 11 do not, with
  // the default options.
  EXPECT_FALSE(judged(9min, 24h));
  EXPECT_TRUE(judged(11min, 24h)->is(ErrCatalogNotYetValid));
  // Seven days are exactly 168 hours, the longest window allowed; one second more is refused,
  // although the catalog is current at that moment.
  EXPECT_FALSE(judged(-24h, 24h * 7));
  EXPECT_EQ(judged(-24h, 24h * 7 + 1s)->text(),
            "adapters: catalog lifetime is too long: validity window is 168h0m1s; the maximum is 168h0m0s");
  // Issued 24 hours ago for 24 hours, it expires exactly now, and that instant already counts as
  // expired. AllowExpired lifts only this refusal.
  EXPECT_TRUE(judged(-24h, 24h)->is(ErrCatalogExpired));
  EXPECT_FALSE(judged(-24h, 24h, {.AllowExpired = true}));
  // The catalog is fine here; the option itself is out of range and is refused.
  EXPECT_EQ(judged(0s, 24h, {.MaxClockSkew = 2h})->text(), "adapters: invalid catalog: clock skew must be 0 to 1h0m0s");
}

// ---- choosing a release -------------------------------------------------------------------------------------------

class Choice : public testing::Test {
 protected:
  Catalog catalog = TestCatalog(now);
  // Desktop and Cohort are left unset on purpose for the tests below, which expect to be told that
  // they are missing.
  Selection wanted{.ID = "firstparty.acme",
                   .Runtime = {.API = version("1.0.0"), .Capabilities = {{"browser.recipe.acme", version("1.0.0")}}},
                   .Channel = "stable"};

  // Copies the first release as it is now, with any change a test has made to it. The returned
  // reference lasts only until the next call, because push_back may move the releases.
  Release& add(std::string_view number, std::string_view channel = "stable") {
    Release release = catalog.Releases.front();
    release.Version = version(number);
    release.Channel = channel;
    catalog.Releases.push_back(std::move(release));
    return catalog.Releases.back();
  }
  // Builds the index anew each time, so changes to the catalog or to `wanted` between two calls
  // take effect.
  std::string chosen() const {
    const auto release = CatalogIndex(catalog).Select(wanted);
    if (release) return release->Version.String();
    return std::string(text::withoutPrefix(release.error().text(), "adapters: no eligible adapter release: "));
  }
};

TEST_F(Choice, TakesTheNewestThatSuits) {
  // Added out of order, so that the place in the list can't decide.
  add("1.2.0");
  add("1.1.0");
  add("1.3.0-rc.1", "beta");
  // The newest of all needs runtime 1.1.0 and the program offers 1.0.0, so it is passed over and
  // the search goes on.
  add("2.0.0").RuntimeAPI.MinInclusive = version("1.1.0");
  EXPECT_EQ(chosen(), "1.2.0");
  wanted.Channel = "beta";
  EXPECT_EQ(chosen(), "1.3.0-rc.1");
  // Whoever wants beta is also given stable releases, and 1.3.0 ranks above its own candidate
  // 1.3.0-rc.1.
  add("1.3.0");
  EXPECT_EQ(chosen(), "1.3.0");

  catalog.Revocations = {{"firstparty.acme", version("1.3.0"), "it failed", now}};
  EXPECT_EQ(chosen(), "1.3.0-rc.1");
  // The minimum of 2.0.0 rules out what was left, and 2.0.0 still doesn't suit the runtime. Of the
  // several reasons, the one told is the revocation of 1.3.0.
  catalog.Policies = {{"firstparty.acme", version("2.0.0")}};
  EXPECT_EQ(chosen(), "adapters: adapter release is revoked: firstparty.acme@1.3.0: it failed");
  wanted.ID = "firstparty.other";
  EXPECT_EQ(chosen(), "no release for firstparty.other");
}

TEST_F(Choice, AsksWhatTheProgramOffers) {
  // Each step below removes the obstacle before it, so the next message can only come from the new
  // one. The reference stays good because nothing is added to the list.
  Release& release = catalog.Releases.front();
  release.Capabilities = {{"browser.recipe.acme", version("1.1.0")}};
  EXPECT_EQ(chosen(),
            "adapters: adapter requires an unavailable capability: browser.recipe.acme 1.1.0 or newer is required");
  release.Capabilities.clear();
  release.PackageSchema = 2;
  EXPECT_EQ(chosen(), "adapters: adapter package schema is not supported: package schema 2 is not supported");
  release.PackageSchema = 1;
  // The upper end is excluded: 1.0.0 is outside and 0.2.0 is inside.
  release.Desktop = VersionRange{version("0.2.0"), version("1.0.0")};
  EXPECT_EQ(chosen(), "adapters: adapter requires an incompatible desktop version: desktop version is unknown");
  wanted.Runtime.Desktop = version("1.0.0");
  EXPECT_EQ(chosen(),
            "adapters: adapter requires an incompatible desktop version: desktop 1.0.0 is outside [0.2.0,1.0.0)");
  wanted.Runtime.Desktop = version("0.2.0");
  EXPECT_EQ(chosen(), "1.0.0");
}

TEST_F(Choice, ReachesEachInstallationInItsTurn) {
  // Pins the bucket of one known installation. Another way of computing it would move
  // installations in and out of a rollout that is under way.
  EXPECT_EQ(CohortBucket("firstparty.greenhouse", "abc", version("1.2.0")), 65);
  catalog.Releases.front().Rollout = Rollout{50};
  EXPECT_EQ(chosen(),
            "adapters: a stable cohort is required for staged rollout: firstparty.acme@1.0.0 is at 50% rollout");
  // The cohorts are the fixed names "0" to "999", so the count is the same in each run. An even
  // spread at 50% gives about 500, and the margin of 100 leaves room for chance.
  int reached = 0;
  for (int i = 0; i < 1000; ++i) {
    wanted.Cohort = std::to_string(i);
    reached += chosen() == "1.0.0";
  }
  EXPECT_NEAR(reached, 500, 100);
  // The cohort "999" is still set from the loop, so the answer speaks of the pause and not of a
  // missing cohort.
  catalog.Releases.front().Rollout = Rollout{0};
  EXPECT_EQ(chosen(), "adapters: adapter release is outside the rollout cohort: rollout is paused");
}

// ---- single fields ------------------------------------------------------------------------------------------------

TEST(FieldChecks, AddressesSayPlainlyWhereTheyLead) {
  // Each address is answered by the first check that fails. The first row shows that the rules for
  // dots apply to the path and not to the query, the second that the scheme may be in capitals and
  // port 443 may be written out.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"https://cdn.acme.com/a/b.json?x=..", "fine"},
      {"HTTPS://cdn.acme.com:443/a", "fine"},
      {"https://cdn.acme.com:8443/a", "only the default HTTPS port is allowed, not 8443"},
      {"https://cdn.acme.com:/a", "URL must not have an empty port"},
      {"https://me@cdn.acme.com/a", "URL must not contain a login"},
      {"https://cdn.acme.com/a#b", "URL must not contain a fragment"},
      {"https:cdn.acme.com", "URL must have a host"},
      {"https://cdn.acme.com", "URL path must be absolute"},
      {"https://cdn.acme.com/", "artifact URL must have a non-root path"},
      {"https://cdn.acme.com/a/", "URL path must not contain empty segments"},
      {"https://cdn.acme.com/a/../b", "URL path must not contain dot segments"},
      {"https://cdn.acme.com/a%2Fb", "URL path must not percent-encode '.', '/', '\\' or NUL"},
      {"https://cdn.acme.com/a b", "URL contains whitespace or non-ASCII bytes"},
      {"https://127.0.0.1/a", R"(host "127.0.0.1" must be a DNS name, not an IP literal)"},
      {"https://[::1]/a", R"(host "::1" must be a DNS name, not an IP literal)"},
      {"https://localhost/a", R"(host "localhost" must be a public DNS name)"},
      {"https://acme.local/a", R"(host "acme.local" is not a public DNS name)"},
      {"https://acme.0x7f/a", R"(host "acme.0x7f" ends in a number and would be parsed as an IP address)"},
      {"https://a_b.com/a", R"(host "a_b.com" contains an invalid character)"},
  };
  for (const auto& [address, answer] : cases) {
    const auto checked = CheckArtifactURL(address);
    EXPECT_EQ(checked ? "fine" : checked.error().text(), answer) << address;
  }
}

}  // namespace
}  // namespace quillon::adapters
