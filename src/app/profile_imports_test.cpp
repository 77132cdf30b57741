/*
 * Drives the résumé imports through the whole program, by the same named calls that the page
 * makes. The window stands in for the file dialog: File is what the user picks, and while it is
 * empty he has cancelled. The window also records the events, from which the tests read the
 * statuses. The service's replies are prescribed where a test needs it to fail or hang.
 */
#include <thread>

#include "app/test_app.h"

namespace quillon::app {
namespace {

constexpr std::string_view path = "/v1/tasks/extract_profile";
// The skills come last so that a test can cut the final newline and add one: "Go, SQL" becomes
// "Go, SQL, Kafka".
constexpr std::string_view resume =
    "Nora Vale\nBackend Engineer\n\nExperience\nEngineer\nAcme\nMar 2021 - Present\n- Cut the response time by "
    "40%\n\nSkills\nGo, SQL\n";

std::vector<std::string> statuses(const TestApp& app) {
  std::vector<std::string> texts;
  for (const json::Value& payload : app.window.events("resume:status")) texts.emplace_back(payload.string());
  return texts;
}

TEST(ProfileImportsTest, ReadsAResume) {
  TestApp app;
  EXPECT_EQ(app.call("ImportResume")["outcome"].string(), "cancelled");
  EXPECT_THAT(statuses(app), testing::IsEmpty());

  app.window.File = (app.folder.path() / "cv.md").string();
  ASSERT_TRUE(files::writeAtomic(app.window.File, resume));
  // Shows that nothing before the import has sent this event, so the one found afterwards is its
  // doing.
  EXPECT_TRUE(app.window.events("jobs:changed").empty());
  const json::Value first = app.call("ImportResume");
  EXPECT_FALSE(app.window.events("jobs:changed").empty()) << "they are judged by what he has told";
  EXPECT_EQ(first["outcome"].string(), "imported");
  EXPECT_TRUE(first["state"]["hasResume"].boolean());
  EXPECT_EQ(first["state"]["profile"]["basics"]["name"].string(), "Nora Vale");
  EXPECT_EQ(first["added"]["roles"].number(), "1");
  EXPECT_EQ(first["added"]["skills"].number(), "2");
  EXPECT_TRUE(first["leftOut"].items().empty());
  EXPECT_THAT(statuses(app), testing::ElementsAre("reading_file", "extracting", "done"));
  EXPECT_EQ(app.store()->Files("resume")->size(), 1u);

  // The same résumé with one more skill. What the profile already has isn't counted again, so only
  // the skill is 1.
  ASSERT_TRUE(files::writeAtomic(app.window.File, fmt::format("{}, Kafka\n", resume.substr(0, resume.size() - 1))));
  EXPECT_EQ(json::write(app.call("ImportResume")["added"]),
            R"({"roles":0,"highlights":0,"skills":1,"education":0,"links":0})");
}

TEST(ProfileImportsTest, AFailureLeavesTheProfileAlone) {
  TestApp app;
  // The type is refused while the file is read, so this run never gets to "extracting". The list
  // of statuses below shows both runs one after the other.
  app.window.File = (app.folder.path() / "cv.odt").string();
  ASSERT_TRUE(files::writeAtomic(app.window.File, resume));
  EXPECT_THAT(app.failure("ImportResume"), testing::HasSubstr("unsupported file type"));
  app.window.File = (app.folder.path() / "cv.txt").string();
  ASSERT_TRUE(files::writeAtomic(app.window.File, resume));
  // This time the file can be read and the service refuses, which gives the error its "extract
  // resume" prefix.
  app.service->HTTP().prescribe(std::string(path), standins::Reply::json(R"({"error":"busy"})", 503));
  EXPECT_THAT(app.failure("ImportResume"), testing::StartsWith("extract resume: "));
  EXPECT_THAT(statuses(app), testing::ElementsAre("reading_file", "error", "reading_file", "extracting", "error"));
  EXPECT_FALSE(app.call("GetState")["hasResume"].boolean());
}

TEST(ProfileImportsTest, ALaterResumeIsReviewedFirst) {
  TestApp app;
  EXPECT_EQ(app.call("PreviewResumeImport")["outcome"].string(), "cancelled");
  app.window.File = (app.folder.path() / "cv.md").string();
  ASSERT_TRUE(files::writeAtomic(app.window.File, resume));
  app.call("ImportResume");
  constexpr std::string_view projects = "Projects\n- Built a tide table for small harbours\n";
  // Two additions with different fates: Kafka becomes the only change to decide on, and the
  // project line has no place in a profile and is left out.
  ASSERT_TRUE(files::writeAtomic(app.window.File,
                                 fmt::format("{}, Kafka\n\n{}", resume.substr(0, resume.size() - 1), projects)));
  const json::Value review = app.call("PreviewResumeImport");
  ASSERT_EQ(review["changes"].items().size(), 1u);
  ASSERT_EQ(review["leftOut"].items().size(), 1u);
  EXPECT_EQ(review["leftOut"][0].string(), "Built a tide table for small harbours");
  // The doubled braces are how fmt writes single ones.
  const std::string decision = fmt::format(R"([{{"id":"{}","action":"accept"}}])", review["changes"][0]["id"].string());
  const json::Value applied = app.call("ApplyResumeImport", review["token"].string(), json::Raw{decision});
  EXPECT_EQ(applied["outcome"].string(), "applied");
  EXPECT_EQ(applied["state"]["profile"]["skills"].items().size(), 3u);
  // An undo answers with the state itself, so the profile isn't under "state" here. The three
  // skills are two again.
  EXPECT_EQ(app.call("UndoResumeImport")["profile"]["skills"].items().size(), 2u);
  app.call("CancelResumeImport", "");
}

TEST(ProfileImportsTest, OneAtATime) {
  TestApp app;
  app.window.File = (app.folder.path() / "cv.txt").string();
  ASSERT_TRUE(files::writeAtomic(app.window.File, resume));
  // The first import gets no reply and so keeps its turn.
  app.service->HTTP().prescribe(std::string(path), {.Hang = true});
  std::jthread slow([&] { app.failure("ImportResume"); });
  while (app.service->HTTP().count(path) == 0) std::this_thread::sleep_for(1ms);
  // The request has arrived by now, and an import takes its turn before it sends one, so the
  // second call is sure to find it taken.
  EXPECT_EQ(app.failure("ImportResume"), "another import is already running");
  // Ends the hanging request. Without it the thread, which is joined before the app goes, would
  // never finish.
  app.program->Closing();
}

}  // namespace
}  // namespace quillon::app
