/*
 * Checks the snapshot document, the lineage of uploads, and the combining of two snapshots that
 * come from a common one. The tests start from the profile that ana() builds, change copies of it
 * in small lambdas and wrap them with of(), so a case shows just what differs from the common
 * version. combined() sends two such changes through Combine and also checks that combining the
 * result once more alters nothing.
 */
#include "sync/snapshot.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "i18n/i18n.h"
#include "sync/combine.h"
#include "sync/lineage_internal.h"

namespace quillon::sync {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The change runs last, on the filled-in profile, so it can alter single values or put another
// profile in its place.
profile::Profile ana(const std::function<void(profile::Profile&)>& change = nullptr) {
  profile::Profile profile = profile::New();
  profile.Basics = {.Name = "Ana Souza", .Phone = "111", .Headline = "Engineer"};
  profile.Skills = {"Go", "SQL"};
  profile.Experience = {{.Company = "Acme",
                         .Title = "Engineer",
                         .Start = "2020-01",
                         .Current = true,
                         .Highlights = {"Cut the response time of the search by 40%", "Led three people"}},
                        {.Company = "Old Inc", .Title = "Developer", .Start = "2016", .End = "2019"}};
  profile.Preferences.SalaryMin = 60000;
  profile.Preferences.SalaryCurrency = "EUR";
  if (change) change(profile);
  return profile;
}

// The profile becomes the user's layer, the one layer there is, which is why the tests look for
// the result under "user".
Snapshot of(const profile::Profile& profile, std::map<std::string, std::string> state = {}) {
  return Snapshot::Of({.Sources = {{"user", profile}}, .State = std::move(state)});
}

TEST(SnapshotTest, IsTheSameOnEveryComputer) {
  store::SyncData data{.Sources = {{"user", ana()}}, .Achievements = {{.ID = "a", .Title = "Cut costs"}}};
  // Three cases in one map: the step travels, the lease belongs to this computer, and the synced
  // "bank.deleted" is empty. Just the first is expected in the copy.
  data.State = {{"onboarding.step", "done"}, {"lease.run", "mine"}, {"bank.deleted", ""}};
  Snapshot snapshot = Snapshot::Of(data);
  // ParseSnapshot doesn't merge by itself, so the name expected in Merged below has to be written
  // into the text by this call.
  ASSERT_TRUE(snapshot.Complete());
  const auto read = ParseSnapshot(json::write(snapshot));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->Hash(), snapshot.Hash());
  EXPECT_EQ(read->Merged.Basics.Name, "Ana Souza");
  EXPECT_EQ(read->State, (std::map<std::string, std::string>{{"onboarding.step", "done"}}));

  // The hash leaves the snapshot's own time out, but takes in the achievements, so the new title
  // two lines on must change it.
  data.UpdatedAt = Time::now();
  EXPECT_EQ(Snapshot::Of(data).Hash(), snapshot.Hash());
  data.Achievements[0].Title = "Cut many costs";
  EXPECT_NE(Snapshot::Of(data).Hash(), snapshot.Hash());
  // State alone doesn't count: Empty() looks at layers and achievements.
  EXPECT_TRUE(Snapshot::Of({.State = {{"onboarding.step", "done"}}}).Empty());
  // A null state and absent achievements read as empty containers, and so give the hash of a
  // snapshot of nothing.
  EXPECT_EQ(ParseSnapshot(R"({"format":1,"sources":{},"state":null})")->Hash(), Snapshot::Of({}).Hash());
}

TEST(SnapshotTest, RefusesWhatItCantRead) {
  EXPECT_THAT(ParseSnapshot("{").error().text(), testing::StartsWith("the synced profile is unreadable: "));
  EXPECT_EQ(ParseSnapshot(R"({"format":2})").error().text(),
            "the synced profile was saved by a newer version of Quillon (format 2): update the app");
  // A document that names no format keeps the 0 of the field's initial value, which is refused
  // because it isn't 1.
  EXPECT_THAT(ParseSnapshot("{}").error().text(), testing::HasSubstr("(format 0)"));
}

TEST(SnapshotTest, AutomaticModeStaysOnItsComputer) {
  const auto automatic = [](profile::Profile& profile) { profile.Automation = {.DailyApplyCap = 30, .Mode = "auto"}; };
  const auto mode = [](const profile::Layers& layers) { return layers.at("user").Automation.Mode; };
  EXPECT_EQ(mode(of(ana(automatic)).Sources), "companion");
  // This snapshot is put together by hand and not by Of, so "auto" really is in the text and
  // ParseSnapshot has to replace it.
  EXPECT_EQ(mode(ParseSnapshot(json::write(Snapshot{.Format = 1, .Sources = {{"user", ana(automatic)}}}))->Sources),
            "companion");

  // In the calls below the incoming layers come first and the stored ones second: (here, there)
  // restores an automatic copy on a computer that isn't automatic, and (there, here) the reverse.
  const profile::Layers here{{"user", ana(automatic)}}, there{{"user", ana()}};
  EXPECT_EQ(mode(KeepLocalMode(here, there)), "companion");
  const auto kept = KeepLocalMode(there, here);
  EXPECT_EQ(mode(kept), "auto");
  EXPECT_EQ(kept.at("user").Automation.DailyApplyCap, 10) << "the rest comes from the copy";
  // The incoming user's layer has no automation of its own, so it gets that of a new profile, with
  // its threshold of 75, before the mode is set.
  const auto unset = KeepLocalMode({{"user", profile::Profile()}}, here).at("user").Automation;
  EXPECT_EQ(unset.AutoThreshold, 75);
  EXPECT_EQ(unset.Mode, "auto");
  // Without a user's layer in the copy there is nowhere to put the mode back, and the other layer
  // stays at "companion".
  EXPECT_EQ(KeepLocalMode({{"resume", ana()}}, here).at("resume").Automation.Mode, "companion");
}

// A computer that was away for a year of daily starts still finds its own upload, and one that left the road is known.
TEST(LineageTest, TellsWhichCopyContinuesAnother) {
  // 250 runs with 3 uploads each make 750 uploads but 250 entries: a later upload of a run takes
  // the place of the earlier one. With "laptop.1" that is 251. An entry covers the earlier uploads
  // of its run, so "desk7.2" is still found, while "laptop.2" is later than what is known.
  Lineage here{"laptop.1"};
  for (int run = 0; run < 250; ++run)
    for (int upload = 1; upload <= 3; ++upload) here = With(std::move(here), fmt::format("desk{}.{}", run, upload));
  EXPECT_EQ(here.size(), 251u);
  EXPECT_TRUE(Covers(here, {"laptop.1"}) && Covers(here, {"desk7.2"}) && Covers(here, {}));
  EXPECT_FALSE(Covers(here, {"laptop.2"}) || Covers({}, here));

  // Two computers go on from the same lineage, each with an upload that the other lacks. Neither
  // covers the other; the joined lineage covers both, and neither half covers the joined one.
  const Lineage apart = With(here, "laptop.2"), other = With(here, "studio.1"), both = Joined(apart, other);
  EXPECT_FALSE(Covers(apart, other) || Covers(other, apart) || Covers(apart, both) || Covers(other, both));
  EXPECT_TRUE(Covers(both, apart) && Covers(both, other));
}

// ---- putting two versions together --------------------------------------------------------------------------------

profile::Profile combined(const std::function<void(profile::Profile&)>& here,
                          const std::function<void(profile::Profile&)>& account,
                          std::vector<Difference>* differences = nullptr, Side preferred = Side::account) {
  // The untouched profile is the common version, against which Combine tells which side changed
  // what.
  Combined both = Combine(of(ana()), of(ana(here)), of(ana(account)), preferred);
  // A test that passes no list thereby claims that nothing is in dispute.
  if (differences)
    *differences = both.Differences;
  else
    EXPECT_THAT(json::write(both.Differences), "[]");
  // Whoever takes the result over has nothing more to do.
  const Combined again = Combine(of(ana()), both.Snapshot, of(ana(account)), preferred);
  EXPECT_EQ(json::write(again.Snapshot.Sources), json::write(both.Snapshot.Sources));
  return both.Snapshot.Sources.at("user");
}

TEST(CombineTest, TakesOverWhatOnlyOneSideChanged) {
  const profile::Profile both = combined(
      [](profile::Profile& here) {
        here.Basics.Phone = "222";
        here.Skills = {"Go", "SQL", "Rust"};
        here.Experience[0].Highlights[0] = "Cut the response time of the search by 60%";
        // The second role goes here and is untouched in the account, so the removal stands.
        here.Experience.erase(here.Experience.begin() + 1);
        here.Answers = {{.Key = "q_1", .Question = "Why?", .Text = "Because"}};
      },
      [](profile::Profile& account) {
        account.Basics.Headline = "Team lead";
        account.Skills = {"SQL", "Kafka", "Go"};
        account.Experience[0].Title = "Senior engineer";
        account.Experience[0].Highlights.push_back("Hired two people");
        account.Answers = {{.Key = "q_2", .Question = "When?", .Text = "Now"}};
      });
  EXPECT_EQ(both.Basics.Phone + " " + both.Basics.Headline, "222 Team lead");
  // The order is the account's, SQL, Kafka, Go. Rust, added here behind SQL, goes in behind SQL
  // again.
  EXPECT_THAT(both.Skills, ElementsAre("SQL", "Rust", "Kafka", "Go"));
  ASSERT_EQ(both.Experience.size(), 1u) << "removed here, and not touched there";
  EXPECT_EQ(both.Experience[0].Title, "Senior engineer");
  EXPECT_THAT(both.Experience[0].Highlights,
              ElementsAre("Cut the response time of the search by 60%", "Led three people", "Hired two people"));
  EXPECT_EQ(both.Answers.size(), 2u);
}

TEST(CombineTest, WhatOneSideChangedOutlivesItsRemoval) {
  // Both roles are cleared here, but the account gave the first a location. That one stays, and
  // the untouched second one goes.
  const profile::Profile both = combined([](profile::Profile& here) { here.Experience.clear(); },
                                         [](profile::Profile& account) { account.Experience[0].Location = "Recife"; });
  ASSERT_EQ(both.Experience.size(), 1u);
  EXPECT_EQ(both.Experience[0].Location, "Recife");
}

TEST(CombineTest, ReportsWhatBothChanged) {
  std::vector<Difference> differences;
  const auto here = [](profile::Profile& profile) {
    profile.Basics.Headline = "Staff engineer";
    profile.Basics.Name = "Ana  SOUZA ";  // the same name
    // This side changes the end of the role and the account its start. No field is changed twice,
    // yet the dates count as one value and are reported as such, so that no mixed period comes
    // out.
    profile.Experience[0].Current = false;
    profile.Experience[0].End = "2024-05";
    profile.Preferences.SalaryMin = 70000;
    profile.Skills.push_back("Rust");
  };
  const auto account = [](profile::Profile& profile) {
    profile.Basics.Headline = "Team lead";
    profile.Basics.Name = "Ana Souza S.";
    profile.Experience[0].Start = "2019-11";
    profile.Preferences.SalaryCurrency = "USD";
  };
  // Each run overwrites the list of differences, so the one compared below is from the second run,
  // with the account preferred.
  const auto keep = [&](Side side) { return combined(here, account, &differences, side); };
  const profile::Profile mine = keep(Side::here), theirs = keep(Side::account);
  EXPECT_EQ(json::write(differences),
            R"([{"of":"","field":"name","here":"Ana  SOUZA ","account":"Ana Souza S."},)"
            R"({"of":"","field":"headline","here":"Staff engineer","account":"Team lead"},)"
            R"({"of":"Engineer · Acme","field":"dates","here":"2020-01 – 2024-05","account":"2019-11 – today"},)"
            R"({"of":"","field":"salaryMin","here":"70000 EUR","account":"60000 USD"}])");
  EXPECT_EQ(mine.Basics.Headline, "Staff engineer");
  EXPECT_EQ(theirs.Basics.Headline, "Team lead");
  EXPECT_EQ(fmt::format("{}{}", mine.Preferences.SalaryMin, mine.Preferences.SalaryCurrency), "70000EUR");
  EXPECT_EQ(fmt::format("{}{}", theirs.Preferences.SalaryMin, theirs.Preferences.SalaryCurrency), "60000USD")
      << "an amount never gets the other one's currency";
  EXPECT_THAT(theirs.Skills, ElementsAre("Go", "SQL", "Rust")) << "what isn't in question stays in any case";
}

TEST(CombineTest, WithoutACommonVersionNothingIsDropped) {
  const auto here = [](profile::Profile& profile) {
    // Starting again from a new profile means that most fields hold their initial values, which
    // must not compete with what the account has.
    profile = profile::New();
    profile.Basics.Name = "Ana Souza";
    profile.Skills = {"Figma", "go"};
  };
  const Combined both = Combine(std::nullopt, of(ana(here)), of(ana()), Side::account);
  EXPECT_THAT(both.Differences, IsEmpty()) << "what a profile begins with is no choice";
  // "go" and "Go" are taken for the same skill, in the account's spelling; SQL joins from the
  // account.
  EXPECT_THAT(both.Snapshot.Sources.at("user").Skills, ElementsAre("Figma", "Go", "SQL"));
  EXPECT_EQ(both.Snapshot.Sources.at("user").Preferences.SalaryMin, 60000);
}

TEST(CombineTest, PutsTheRestOfTheDataTogether) {
  // These snapshots have no layers at all, so achievements and state are tested by themselves.
  const auto side = [](std::vector<profile::Achievement> bank, std::map<std::string, std::string> state) {
    return Snapshot::Of({.Achievements = std::move(bank), .State = std::move(state)});
  };
  const Time then = *Time::parse("2026-01-01T00:00:00Z");
  const profile::Achievement a{
      .ID = "a", .Title = "Cut costs", .Action = "Asked", .CreatedAt = then, .UpdatedAt = then};
  // Each copy changes another field of the same achievement, one and two hours later. The result
  // has to hold both changes and the later time.
  profile::Achievement acted = a, ended = a;
  acted.Action = "Asked everybody";
  acted.UpdatedAt = then + 1h;
  ended.Result = "Half the bill";
  ended.UpdatedAt = then + 2h;
  const Combined both = Combine(
      side({a},
           {{"bank.deleted", R"(["id:x"])"},
            {"bank.lastInterviewAt", "2026-01-01T00:00:00Z"},
            {"pipeline.settings", R"({"runEveryHours":6,"maxTailorPerRun":10,"autoSearchKey":"1","later":true})"}}),
      side({acted},
           {{"bank.deleted", R"(["id:x","id:y"])"},
            {"bank.lastInterviewAt", "2026-02-02T00:00:00Z"},
            {"onboarding.completed", "true"},
            {"pipeline.settings", R"({"runEveryHours":3,"maxTailorPerRun":10,"autoSearchKey":"2","later":true})"}}),
      side({ended},
           {{"bank.deleted", R"(["id:x","id:z"])"},
            {"bank.lastInterviewAt", "2026-03-03T00:00:00Z"},
            {"onboarding.completed", "false"},
            {"pipeline.settings", R"({"runEveryHours":6,"maxTailorPerRun":5,"autoSearchKey":"3","later":true})"}}),
      Side::account);
  EXPECT_THAT(both.Differences, IsEmpty());
  ASSERT_EQ(both.Snapshot.Achievements.size(), 1u);
  EXPECT_EQ(both.Snapshot.Achievements[0].Action + ": " + both.Snapshot.Achievements[0].Result,
            "Asked everybody: Half the bill");
  EXPECT_EQ(both.Snapshot.Achievements[0].UpdatedAt, then + 2h);
  // Each key has its own rule. The deleted ids are united, the account's first and then "id:y".
  // The later interview time wins, and "true" wins over "false". In the settings each side's
  // change is taken: 3 hours from here, 5 per run from the account. "autoSearchKey" was changed on
  // both sides, to 2 and 3, and is left out, while the unknown "later" is kept.
  EXPECT_EQ(both.Snapshot.State,
            (std::map<std::string, std::string>{
                {"bank.deleted", R"(["id:x","id:z","id:y"])"},
                {"bank.lastInterviewAt", "2026-03-03T00:00:00Z"},
                {"onboarding.completed", "true"},
                {"pipeline.settings", R"({"runEveryHours":3,"maxTailorPerRun":5,"later":true})"}}));
}

}  // namespace
}  // namespace quillon::sync
