#include <thread>

#include "app/test_app.h"
#include "base/text.h"
#include "tasks/refusal.h"

namespace quillon::app {
namespace {

using standins::Reply;
using testing::ElementsAre;
using testing::HasSubstr;

std::vector<std::string> textsOf(const json::Value& list) {
  std::vector<std::string> texts;
  for (const json::Value& item : list.items()) texts.emplace_back(item.string());
  return texts;
}

// The roles differ in company and Current alone. formerly() pairs a role with the first earlier
// one of equal title and dates, which among these is the first in the list; a test that needs a
// closer match must set other titles or dates.
profile::Profile worker(std::vector<std::pair<std::string, bool>> employers) {
  profile::Profile profile = profile::New();
  profile.Basics.Name = "Nora Vale";
  for (const auto& [company, current] : employers)
    profile.Experience.push_back({.Company = company, .Title = "Engineer", .Start = "2020-01", .Current = current});
  return profile;
}

TEST(ProfilePageTest, PayStartsInTheCurrencyOfTheHome) {
  TestApp app;
  profile::Profile ana = worker({});
  const auto currency = [&] {
    return std::string(app.call("SaveProfile", ana)["profile"]["preferences"]["salaryCurrency"].string());
  };
  ana.Basics.Location = "Recife, PE";
  // Nothing was chosen before the first save and the home is new, so the home's currency replaces
  // the one from profile::New().
  EXPECT_EQ(currency(), "BRL");
  // The stored currency is BRL by now, so USD differs from it and is taken as a choice.
  ana.Preferences.SalaryCurrency = "USD";  // what he chooses counts
  EXPECT_EQ(currency(), "USD");
  // USD comes back unchanged and the home moves, which alone would bring the new home's currency.
  // A minimum other than 0 holds it.
  ana.Preferences.SalaryMin = 90000;
  ana.Basics.Location = "Madrid, Spain";
  EXPECT_EQ(currency(), "USD");
}

TEST(ProfilePageTest, RemovedItemsStayAwayAndNewOnesArrive) {
  TestApp app;
  profile::Profile resume = worker({});
  resume.Skills = {"Go", "Kubernetes"};
  // Written straight into the store as a layer, as an import would leave it. No user layer exists
  // yet.
  ASSERT_TRUE(app.store()->SaveSource(profile::SourceResume, resume));
  profile::Profile edited = worker({});
  // A profile that was never saved has version 0; saving makes it 1.
  edited.Version = 0;
  edited.Skills = {"Go"};
  const json::Value saved = app.call("SaveProfile", edited);
  // Kubernetes is still in the resume's layer. The save records it as seen, and what is seen but
  // absent from the user's layer counts as removed.
  EXPECT_THAT(textsOf(saved["profile"]["skills"]), ElementsAre("Go"));
  EXPECT_EQ(saved["profile"]["version"].number(), "1");

  resume.Skills.push_back("Kafka");  // a later import
  ASSERT_TRUE(app.store()->SaveSource(profile::SourceResume, resume));
  // Kafka wasn't in the resume when the seen record was written, so it is new and comes in.
  // Kubernetes was, and stays away.
  EXPECT_THAT(textsOf(app.call("GetState")["profile"]["skills"]), ElementsAre("Go", "Kafka"));

  // What can't be read is not taken for "nothing": the next save would bring everything back.
  ASSERT_TRUE(app.store()->Set("profile.seen", "{"));
  // LoadSeen passes the parse error on, and with it neither a merge nor a save goes ahead.
  EXPECT_THAT(app.failure("GetState"), HasSubstr("app_state profile.seen: "));
  EXPECT_THAT(app.failure("SaveProfile", edited), HasSubstr("app_state profile.seen: "));
}

TEST(ProfilePageTest, CurrentEmployersAreExcludedOnce) {
  TestApp app;
  const auto excluded = [&](const json::Value& state) {
    return textsOf(state["profile"]["preferences"]["excludedCompanies"]);
  };
  // With no current employer there is nothing to fill in. The key that marks the list as prefilled
  // stays unset, so a later call can still fill it.
  app.call("SaveProfile", worker({{"Old Inc", false}}));
  EXPECT_THAT(excluded(app.call("PrefillExclusions")), ElementsAre());

  // The blank company is current too, but must not become an entry.
  profile::Profile profile = worker({{"Acme", true}, {"", true}, {"Old Inc", false}});
  app.call("SaveProfile", profile);
  EXPECT_THAT(excluded(app.call("PrefillExclusions")), ElementsAre("Acme"));
  app.call("SaveProfile", profile);  // he wants none
  // The key was set when the list with Acme was saved. The empty list now counts as his wish,
  // though Acme still employs him.
  EXPECT_THAT(excluded(app.call("PrefillExclusions")), ElementsAre());
}

TEST(ProfilePageTest, AnExcludedEmployerFollowsHisCorrectedName) {
  TestApp app;
  // Saves and gives back the excluded companies as they stand afterwards, in their order.
  const auto saved = [&](const profile::Profile& profile) {
    const json::Value state = app.call("SaveProfile", profile);
    return textsOf(state["profile"]["preferences"]["excludedCompanies"]);
  };
  profile::Profile anna = worker({{"Lonestar, Austin, TX", true}, {"Payloop", true}});
  saved(anna);
  app.call("PrefillExclusions");
  // The first two are what PrefillExclusions has just written; Old Boss is the user's own entry
  // and must never be renamed.
  anna.Preferences.ExcludedCompanies = {"Lonestar, Austin, TX", "Payloop", "Old Boss"};
  anna.Experience[0].Company = "";  // emptied first, then written anew
  // A blank name renames nothing, so the old entry waits in the list.
  EXPECT_THAT(saved(anna), ElementsAre("Lonestar, Austin, TX", "Payloop", "Old Boss"));
  anna.Experience[0].Company = "Lonestar";
  // The former name is blank, so the entry to rename is the filled-in one that no earlier role
  // carries: "Lonestar, Austin, TX". Payloop still has its employer. The new name takes the old
  // one's place in the list.
  EXPECT_THAT(saved(anna), ElementsAre("Lonestar", "Payloop", "Old Boss"));

  // What he writes himself stays as he wrote it, also where the program had written the same.
  anna.Preferences.ExcludedCompanies = {"Old Boss"};
  // This save finds both filled-in names gone from the list and forgets them. Without it, Payloop
  // would still count as filled in when it returns below and would follow the new name.
  saved(anna);
  anna.Preferences.ExcludedCompanies = {"Old Boss", "Payloop"};
  saved(anna);
  anna.Experience[1].Company = "Payloop Inc.";
  EXPECT_THAT(saved(anna), ElementsAre("Old Boss", "Payloop"));
}

// The first run shows a currency before anything was saved.
TEST(ProfilePageTest, PayBeginsInTheCurrencyOfTheHomeOrTheLanguage) {
  TestApp app;
  const auto currency = [&] {
    return std::string(app.call("GetState")["profile"]["preferences"]["salaryCurrency"].string());
  };
  // Neither a home nor the language decides here, so the default of profile::New() shows.
  EXPECT_EQ(currency(), "USD");
  app.call("SetLanguage", "pt-BR");
  EXPECT_EQ(currency(), "BRL");
  profile::Profile resume = worker({});
  resume.Basics.Location = "Porto, Portugal";
  // Still no user layer, so the currency is worked out at each reading. A known home goes before
  // the language: EUR, though the program speaks Portuguese.
  ASSERT_TRUE(app.store()->SaveSource(profile::SourceResume, resume));
  EXPECT_EQ(currency(), "EUR");
  // The page sends back just what it was shown. The first save must keep the EUR that until now
  // was only derived.
  json::Value shown = app.call("GetState")["profile"];
  EXPECT_EQ(app.call("SaveProfile", shown)["profile"]["preferences"]["salaryCurrency"].string(), "EUR");
  // Left in Portuguese, later tests in this process would begin with BRL.
  app.call("SetLanguage", "en");
}

TEST(ProfilePageTest, AnswersSavedAtOnceAllStay) {
  // The order of these matters: Core gets a bare pointer to the store, so the store has to outlive
  // it, and the folder has to outlive the store.
  const auto folder = *files::TemporaryFolder::create();
  const auto store = *store::Store::Open(folder.path());
  Preferences preferences(folder.path() / "prefs.json");
  Core core(preferences);
  core.Change([&](Core::Present& present) { present.Store = store.get(); });
  Profiles profiles(core);
  {
    // Leaving this block joins the threads, so the reading below comes after the last save.
    std::vector<std::jthread> threads;
    for (int i = 0; i < 8; ++i)
      threads.emplace_back([&, i] {
        EXPECT_TRUE(profiles.Change([&](profile::Profile& profile) -> Result<bool> {
          profile.Answers.push_back(
              {.Key = fmt::format("q_{}", i), .Question = fmt::format("Question {}?", i), .Text = "Yes"});
          // Keeps each change open long enough for the others to arrive. If Change did not hold
          // Editing from reading to saving, two threads would start from the same answers and the
          // later save would drop the earlier one's.
          std::this_thread::sleep_for(2ms);
          return true;
        }));
      });
  }
  EXPECT_EQ(profiles.Read()->Profile.Answers.size(), 8u);
}

TEST(ProfileAdviceTest, DismissedGapsStayAway) {
  TestApp app;
  app.call("SaveProfile", worker({{"Acme", true}}));
  // The first gap comes without an id, the second brings its own.
  const Reply found = Reply::json(R"({"gaps":[{"field":"basics.summary","issue":"Too short","suggestion":"Say more"},)"
                                  R"({"id":"g2","field":"skills","issue":"None","suggestion":"Add some"}]})");
  app.service->HTTP().prescribe("/v1/tasks/review_profile", found, 2);
  const json::Value gaps = app.call("ReviewProfile");
  ASSERT_EQ(gaps.items().size(), 2u);
  // A missing id is made from the field and the issue. "Too short" and "too  short" give the same
  // one, so a gap stays dismissed when only case or spacing changes.
  EXPECT_EQ(gaps[0]["id"].string(), profile::GapID("basics.summary", "too  short"));

  // Spaces around an id are dropped; an id of nothing but spaces is refused.
  app.call("DismissGap", fmt::format(" {} ", gaps[0]["id"].string()));
  EXPECT_EQ(app.failure("DismissGap", " "), "gap id is empty");
  const json::Value rest = app.call("ReviewProfile");
  ASSERT_EQ(rest.items().size(), 1u);
  EXPECT_EQ(rest[0]["id"].string(), "g2");

  app.service->HTTP().prescribe("/v1/tasks/review_profile", Reply::json(R"({"error":"busy"})", 503));
  EXPECT_THAT(app.failure("ReviewProfile"), testing::StartsWith("review profile: "));
  EXPECT_GT(app.call("DefaultAnswers").items().size(), 20u);
}

TEST(ProfileAdviceTest, SuggestsRolesAndBoards) {
  TestApp app;
  profile::Profile profile = worker({{"Acme", true}});
  profile.Experience[0].Title = "Backend Engineer";
  EXPECT_THAT(textsOf(app.call("SuggestRoles", profile)), testing::Contains("Backend Engineer"));

  const Reply boards = Reply::json(R"({"boards":[{"source":"lever","slug":"acme","company":"Acme"}]})");
  app.service->HTTP().prescribe("/v1/boards/search", boards);
  // The ampersand and the spaces have to be escaped in the query. Unescaped, q would end at "ac ".
  EXPECT_EQ(app.call("SearchBoards", "ac & me")[0]["slug"].string(), "acme");
  EXPECT_EQ(app.asked("/v1/boards/search").Query.get("q"), "ac & me");
  app.service->HTTP().prescribe("/v1/boards/search", Reply::json("{}", 500));
  // The user gets a plain sentence here, without the status or the cause.
  EXPECT_EQ(app.failure("SearchBoards", "acme"), "couldn't search the companies right now; try again in a moment");
}

TEST(ProfileAdviceTest, AsksNothingWhileSignedOut) {
  TestApp app(false);
  // Clears what the start may have asked, so that the last check counts the three calls below
  // alone.
  app.service->HTTP().forget();
  EXPECT_EQ(app.call("SearchBoards", "acme").items().size(), 0u);
  EXPECT_EQ(app.call("SuggestRoles", worker({{"Acme", true}})).items().size(), 0u);
  // Searching and suggesting answer with empty lists, but a review that can't be done is an error.
  EXPECT_EQ(app.failure("ReviewProfile"), "review profile: " + tasks::ErrNotSignedIn.text());
  EXPECT_THAT(app.service->HTTP().requests(), testing::IsEmpty());
}

}  // namespace
}  // namespace quillon::app
