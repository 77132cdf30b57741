#include "app/test_app.h"
#include "base/manual_clock.h"
#include "base/text.h"

namespace quillon::app {
namespace {

using testing::HasSubstr;

const json::Raw ana{R"({"version":1,"basics":{"name":"Ana Souza","headline":"Engineer"},"skills":["Go"]})"};

// As JSON text, so that a test can look for a skill wherever the merge has put it.
std::string skills(const json::Value& state) { return json::write(state["profile"]["skills"]); }

TEST(ProfileSyncTest, EveryChangeOfTheProfileTravelsByItself) {
  TestApp app;
  const auto travels = [&](std::string_view what) {
    return becomes([&] { return text::contains(app.service->ProfileCopy(), what); });
  };
  app.call("SaveProfile", ana);
  app.call("SaveAchievement", json::Raw{R"({"title":"Cut costs"})"});
  std::string settings = json::write(app.call("GetSettings"));
  const size_t place = settings.find("\"runEveryHours\":6");
  // The replacement below relies on the default of 6 hours.
  ASSERT_NE(place, settings.npos);
  // 17 is the length of "runEveryHours":6 with its quotes.
  app.call("SaveSettings", json::Raw{settings.replace(place, 17, "\"runEveryHours\":7")});
  // The settings travel as JSON text inside a JSON string, hence the backslashes before their
  // quotes.
  for (const char* what : {"\"Engineer\"", "\"Cut costs\"", "\\\"runEveryHours\\\":7"})
    EXPECT_TRUE(travels(what)) << what;
  EXPECT_TRUE(app.call("GetSyncStatus")["available"].boolean());

  app.call("SaveProfile", json::Raw{R"({"version":1,"basics":{"name":"Ana Souza","headline":"Team lead"}})"});
  // Nothing waits here: stopping itself has to send the last change.
  app.stop();
  EXPECT_THAT(app.service->ProfileCopy(), HasSubstr("Team lead")) << "also what was changed just before the end";
}

TEST(ProfileSyncTest, ThePageNeverTakesBackWhatAnotherComputerChanged) {
  TestApp app;
  app.call("SaveProfile", ana);
  EXPECT_EQ(app.call("ReconcileProfile")["status"]["conflict"].kind(), json::Kind::null);
  app.service->ChangeProfile(R"({"sources":{"user":{"basics":{"headline":"Team lead"},"skills":["Go","SQL"]}}})");
  // Unless the program's own round was quicker.
  EXPECT_THAT(std::string(app.call("ReconcileProfile")["outcome"].string()),
              testing::AnyOf("restored", "in_sync", "merged"));
  // The page hasn't read it yet, and saves what the user has just typed.
  const json::Value saved = app.call(
      "SaveProfile", json::Raw{R"({"version":1,"basics":{"name":"Ana Souza","headline":"Engineer","phone":"111"},)"
                               R"("skills":["Go","Rust"]})"});
  // The page was last told "Engineer" and sends it again, so the headline is no edit and "Team
  // lead" stays. The phone and Rust are edits and go on top; SQL, which the page never saw, is not
  // taken as removed.
  EXPECT_EQ(saved["profile"]["basics"]["headline"].string(), "Team lead");
  EXPECT_EQ(saved["profile"]["basics"]["phone"].string(), "111");
  EXPECT_THAT(skills(saved), testing::AllOf(HasSubstr("SQL"), HasSubstr("Rust")));
}

TEST(ProfileSyncTest, TellsThePageWhatItMustShow) {
  TestApp app;
  app.call("SaveProfile", ana);
  app.call("ReconcileProfile");
  // While the app is stopped no round can pick up the change early, so the one after the start
  // finds it.
  app.stop();
  app.service->ChangeProfile(R"({"sources":{"user":{"basics":{"headline":"Team lead"}}}})");
  app.start();
  EXPECT_TRUE(becomes([&] { return !app.window.events("profile:sync").empty(); }));
  const json::Value told = app.window.events("profile:sync")[0];
  EXPECT_EQ(told["outcome"].string(), "restored");
  // Just the first word of "Ana Souza".
  EXPECT_EQ(told["name"].string(), "Ana");
  EXPECT_EQ(app.call("GetState")["profile"]["basics"]["headline"].string(), "Team lead");
}

}  // namespace
}  // namespace quillon::app
