/*
 * Drives Platforms from outside, as the program and the integrations' screen would, against the
 * faked server, clock and folder of the Outside fixture. A test publishes a catalog, lets the
 * server fail or moves the clock, and then reads the view, the sites or the error text that comes
 * back. Two Platforms made one after the other from the same options share a folder, so the second
 * meets what the first has stored. Tests of the background work start Run on a thread of their own
 * and poll with becomes, because its progress shows only in later answers.
 */
#include "integrations/platforms.h"

#include "adapters/application_sites.h"
#include "integrations/test_outside.h"

namespace quillon::integrations {
namespace {

using ::testing::HasSubstr;

class PlatformsTest : public Outside {
 protected:
  std::shared_ptr<api::Client> client = std::make_shared<api::Client>(
      api::Client::Options{.BaseURL = fmt::format("https://{}", ServiceHost), .Token = "good"});
  // Gate, HTTP client and clock are passed as plain pointers into the fixture, which therefore has
  // to outlive every Platforms made from these options.
  Platforms::Options options() {
    return {.Dir = dir,
            .Client = client,
            .Recipes = recipes,
            .ReleaseKeys = publisher.ReleaseKeys(),
            .TimestampKeys = publisher.TimestampKeys(),
            .Version = "0.1.0",
            .InstallID = "test",
            .Applying = &applying,
            .HTTP = http.get(),
            .Clock = &clock};
  }
};

// No check comes before the first ForApplication, so the sites must be complete without one. The
// included versions aren't confined; the downloaded 1.1.0 is, which is how the two are told apart
// below.
TEST_F(PlatformsTest, AnApplicationGetsWhatItNeeds) {
  Platforms platforms(options());
  const auto sites = platforms.ForApplication(run);
  ASSERT_TRUE(sites);
  ASSERT_EQ(sites->Recipes.size(), adapters::ApplicationSites().size());
  EXPECT_TRUE(sites->Errors.empty());
  EXPECT_FALSE(sites->Recipes.front().Confined());

  publish(newLever("1.1.0"));
  ASSERT_TRUE(platforms.CheckPlatformIntegrationUpdates(run));
  const auto newer = platforms.ForApplication(run);
  const auto found = std::ranges::find(newer->Recipes, lever, [](const auto& bound) { return bound.Recipe->ID(); });
  EXPECT_TRUE(found->Recipe->Version() == "1.1.0" && found->Confined());
  adapters::Identity identity{std::string(lever), "1.1.0", found->Recipe->Digest(), "default",
                              adapters::RecipePolicy(found->Authority)};
  EXPECT_TRUE(platforms.IsActive(identity));
  // Only the digest changes here. Id, version and policy still fit, and yet the identity must stop
  // being active.
  identity.AdapterDigest = sites->Recipes.front().Recipe->Digest();
  EXPECT_FALSE(platforms.IsActive(identity));
}

TEST_F(PlatformsTest, SaysInPlainWordsWhatWentWrong) {
  Platforms platforms(options());
  EXPECT_EQ(why(platforms.UpdateAllPlatformIntegrations(run)), "check for updates first");
  ASSERT_TRUE(platforms.CheckPlatformIntegrationUpdates(run));
  EXPECT_EQ(why(platforms.RetryPlatformIntegration(run, std::string(lever))), "there's no newer version to install");
  EXPECT_EQ(why(platforms.UpdatePlatformIntegration(run, "", "", "")), "no platform was given");
  // Consent is bound to the digest and policy that the screen showed; with "x" and "y" in their
  // place nothing may be installed.
  EXPECT_EQ(why(platforms.UpdatePlatformIntegration(run, std::string(lever), "x", "y")),
            "this update changed since it was shown: review it again");
  // A retry can't stand in for the user's review when a release asks for site access that nobody
  // has granted yet.
  publish(Recipe("1.0.0"));
  ASSERT_TRUE(platforms.CheckPlatformIntegrationUpdates(run));
  EXPECT_EQ(why(platforms.RetryPlatformIntegration(run, std::string(acme))),
            "this version asks for new site access: review it before installing");
  // Only the timestamp fails, so the catalog is still fetched and the check passes. What remains
  // is a freshness that nobody has confirmed yet.
  prescribe("timestamp.json", {.Status = 503}, 1);
  EXPECT_EQ(platforms.CheckPlatformIntegrationUpdates(run)->Freshness, "pending");
  prescribe("*", {.Drop = true});
  EXPECT_EQ(why(platforms.CheckPlatformIntegrationUpdates(run)),
            "couldn't reach the update server: check your connection and try again");
  EXPECT_EQ(platforms.GetPlatformIntegrations(run)->Notice, "check_failed");
  // Eight days outlast the seven that a timestamp may live at most, so the failed check turns into
  // "offline". Going back nine then puts the clock one day before the start of the test, earlier
  // than the signed dates already seen.
  clock.advance(24h * 8);
  EXPECT_EQ(platforms.GetPlatformIntegrations(run)->Notice, "offline");
  clock.advance(-24h * 9);
  EXPECT_EQ(platforms.GetPlatformIntegrations(run)->Notice, "clock");
}

TEST_F(PlatformsTest, DamagedUpdateDataCanBeReset) {
  {
    Platforms platforms(options());
    ASSERT_TRUE(platforms.CheckPlatformIntegrationUpdates(run));
  }
  // The first Platforms is gone by now, so it can't write over the damaged state. A lone brace is
  // JSON that never ends.
  files::writeAtomic(dir / "state.json", "{").value();
  Platforms platforms(options());
  PlatformIntegrations view = *platforms.GetPlatformIntegrations(run);
  EXPECT_TRUE(view.Notice == "reset_needed" && view.CanReset && !view.Enabled);
  EXPECT_THAT(view.Error, HasSubstr("refusing to reset trust history"));
  EXPECT_EQ(platforms.ForApplication(run)->Recipes.size(),
            adapters::ApplicationSites().size());  // the included versions keep working

  // The reset works on the same object that reported the damage, and the check after it shows that
  // updates really run again.
  const auto reset = platforms.ResetPlatformIntegrationCache(run);
  ASSERT_TRUE(reset) << reset.error().text();
  EXPECT_TRUE(reset->Notice.empty() && reset->Enabled);
  ASSERT_TRUE(platforms.CheckPlatformIntegrationUpdates(run));
}

TEST_F(PlatformsTest, KeepsItselfGoing) {
  client->SetCredentials(client->Credentials().BaseURL, "");
  Platforms* all = nullptr;
  std::atomic<size_t> told = 0;
  Platforms::Options telling = options();
  // The callback runs on the thread of Run and calls back into Platforms, hence the atomic
  // counter. It goes through a pointer because the object doesn't exist yet when the options are
  // filled; the pointer is set before the thread starts.
  telling.Changed = [&] { told = all->Installed()->Recipes.size(); };
  Platforms platforms(std::move(telling));
  all = &platforms;
  const Context life;
  std::thread background([&] { platforms.Run(life); });
  EXPECT_TRUE(becomes([&] { return platforms.GetPlatformIntegrations(run)->Recipes == "sign_in"; }));
  client->SetCredentials(client->Credentials().BaseURL, "good");
  platforms.SignedIn();
  EXPECT_TRUE(becomes([&] { return platforms.GetPlatformIntegrations(run)->Recipes.empty(); }));
  EXPECT_TRUE(becomes([&] { return told > 0; })) << "jobs may wait for a site";
  // Run returns only when its context ends, so without the cancel the join would wait forever.
  life.cancel();
  background.join();
}

// The computer slept for eight days, or the program started before the network was there.
TEST_F(PlatformsTest, ASiteIsRefusedNoLongerThanItMust) {
  Platforms platforms(options());
  publish(newLever("1.1.0"));
  ASSERT_TRUE(platforms.CheckPlatformIntegrationUpdates(run));
  // Gives the version if the site is installed and otherwise the reason why not, so one string
  // covers both outcomes. A site found in neither list throws.
  const auto version = [&](const InstalledSites& sites) {
    const auto found = std::ranges::find(sites.Recipes, lever, [](const auto& bound) { return bound.Recipe->ID(); });
    return found == sites.Recipes.end() ? sites.Errors.at(std::string(lever)).text() : found->Recipe->Version();
  };
  clock.advance(24h * 8);
  prescribe("*", {.Drop = true});
  EXPECT_THAT(version(*platforms.ForApplication(run)), HasSubstr("metadata expired"));
  server->forget();
  EXPECT_EQ(version(*platforms.ForApplication(run)), "1.1.0");

  // The same outage again, but this time Run has to end it and not a waiting application.
  clock.advance(24h * 8);
  prescribe("*", {.Drop = true});
  const Context life;
  std::thread background([&] { platforms.Run(life); });
  const auto asked = [&] { return server->count("service.quillon/adapters/timestamp.json"); };
  EXPECT_TRUE(becomes([&] { return asked() > 0 && !platforms.Current()->State().Checking; }));
  server->forget();
  clock.advance(2min);
  // Installed only reads, unlike ForApplication, so 1.1.0 can come back only through the
  // background thread.
  EXPECT_TRUE(becomes([&] {
    platforms.SignedIn();  // a minute has passed
    return version(*platforms.Installed()) == "1.1.0";
  }));
  life.cancel();
  background.join();
}

// Settings arrive as base64 around a JSON object, which the helper adds. The third argument holds
// the program's own update key, 32 times "u".
TEST(Keys, AreReadFromTheBuildsSettings) {
  const auto read = [](std::string_view json, std::string_view timestamps = "") -> std::string {
    const auto keys = ReadKeys(text::base64(json), text::base64(timestamps), {std::string(32, 'u')});
    return keys ? fmt::format("{} keys", keys->Release.size()) : keys.error().text();
  };
  const std::string a = text::base64(std::string(32, 'a')), u = text::base64(std::string(32, 'u'));
  // An entry is either the key itself or an object with a "retired" mark. Retired ones are counted
  // too, and the same key under two names makes two entries.
  EXPECT_EQ(read(fmt::format(R"({{"one":"{}","two":{{"key":"{}","retired":true}}}})", a, a)), "2 keys");
  EXPECT_EQ(read(R"({"one":"YQ=="})"), "invalid adapter signing public key");
  EXPECT_EQ(read(R"({"one":7})"), R"(invalid adapter trust keyring entry "one")");
  EXPECT_EQ(read(fmt::format(R"({{"one":"{}"}})", u)),
            R"(adapter key "one" is an app-update key; adapter roles need their own keys)");
  // The names differ, but the key is the same: roles are kept apart by key and not by name.
  EXPECT_THAT(read(fmt::format(R"({{"one":"{}"}})", a), fmt::format(R"({{"two":"{}"}})", a)),
              HasSubstr("trusted for more than one role"));
  EXPECT_EQ(ReadKeys("", "", {})->Release.size(), 0u);
}

}  // namespace
}  // namespace quillon::integrations
