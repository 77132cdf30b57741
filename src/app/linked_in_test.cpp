/*
 * Runs the LinkedIn features end to end through the methods that the page calls: TestApp makes the
 * calls, and TestMember acts for the person at the browser. A click is asked for before the call
 * that needs it, since ConnectLinkedIn comes back only with its outcome. That outcome is
 * "imported" when the profile was filled, or "other" when the account bears another name; then
 * nothing changes until ResolveLinkedInMember is told "use" or "leave". An import can be undone
 * once, and only until the profile is saved again.
 */
#include "app/test_app.h"
#include "assist/test_member.h"
#include "base/manual_clock.h"

namespace quillon::app {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// From the page's call to the real browser, the service and back.
TEST(LinkedIn, FillsTheProfileAndIsWorkedWithFromThePage) {
  assist::TestMember member;
  TestApp app;
  member.Click({"Sign in"});
  const json::Value read = app.call("ConnectLinkedIn");
  EXPECT_EQ(read["outcome"].string(), "imported");
  EXPECT_TRUE(read["state"]["hasLinkedIn"].boolean());
  std::vector<std::string> phases;
  for (const json::Value& phase : app.window.events("linkedin:status")) phases.emplace_back(phase.string());
  std::erase(phases, "waiting_for_login");  // unless the member was quicker
  // Compares order and number as well, so a phase that is missing, repeated or out of turn fails
  // here.
  EXPECT_THAT(phases, ElementsAre("launching", "reading_profile", "extracting", "done"));
  EXPECT_THAT(app.asked("/v1/tasks/extract_profile").Body, HasSubstr("I build services that stay up."));
  EXPECT_FALSE(app.call("GetLinkedInBackground")["signInHere"].boolean());

  EXPECT_FALSE(app.call("GetLinkedInBaseline").isNull());
  EXPECT_NE(app.call("OptimizeLinkedIn")["headline"].string(), "");
  app.call("FillLinkedInSuggestion", "headline");
  // Asks anew at each use, because filling in goes on after FillLinkedInSuggestion has returned;
  // hence the waiting with becomes.
  const auto phase = [&] { return std::string(app.call("GetLinkedInAssist")["step"]["phase"].string()); };
  EXPECT_TRUE(becomes([&] { return phase() == "waiting"; })) << phase();
  // Nothing may have been changed on the site while the program waits: only the member's own click
  // on Save makes the one deed counted below.
  EXPECT_THAT(member.Site.Deeds(), testing::IsEmpty());
  member.Click({"Save"});
  EXPECT_TRUE(becomes([&] { return phase() == "applied"; })) << phase();
  EXPECT_EQ(member.Site.Deeds().size(), 1u);

  const json::Value draft = app.call("DraftOutreach", tasks::Recruiter{"Rita Campos", "Recruiter", "Acme", ""});
  EXPECT_NE(draft["note"].string(), "");
  EXPECT_EQ(app.call("ListOutreachDrafts").items().size(), 1u);
}

// The account that he signs in to is Nora Vale's.
TEST(LinkedIn, AsksBeforeItTakesOverAnotherPersonsProfile) {
  assist::TestMember member;
  TestApp app;
  profile::Profile anna = profile::New();
  anna.Basics.Name = "Anna Kessler";
  anna.Skills = {"Go"};
  app.call("SaveProfile", anna);
  // The whole state as text, so that one comparison notices a change in any part of it.
  const std::string before = json::write(app.call("GetState"));

  member.Click({"Sign in"});
  json::Value read = app.call("ConnectLinkedIn");
  EXPECT_EQ(read["outcome"].string(), "other");
  EXPECT_EQ(json::write(read["other"]), R"({"name":"Nora Vale","profile":"Anna Kessler"})");
  EXPECT_EQ(json::write(app.call("GetState")), before);
  EXPECT_EQ(app.call("ResolveLinkedInMember", "leave")["outcome"].string(), "cancelled");
  EXPECT_EQ(json::write(app.call("GetState")), before);
  EXPECT_TRUE(app.call("GetLinkedInBaseline").isNull());
  EXPECT_FALSE(files::exists(app.data() / "browser-profile"));  // nor is her account read later
  EXPECT_EQ(app.store()->Get("linkedin.signedInHere"), "");
  // Leaving dropped what had been read, so there is nothing left to use.
  EXPECT_THAT(app.failure("ResolveLinkedInMember", "use"), HasSubstr("read it again"));

  // It is hers after all: taken over, told item by item, and not asked again.
  member.Click({"Sign in"});
  EXPECT_EQ(app.call("ConnectLinkedIn")["outcome"].string(), "other");
  read = app.call("ResolveLinkedInMember", "use");
  EXPECT_EQ(read["outcome"].string(), "imported");
  // A set, because several changes can name the same field, such as one for each skill.
  std::set<std::string> fields;
  for (const json::Value& change : read["changes"].items()) fields.emplace(change["field"].string());
  EXPECT_THAT(fields, testing::IsSupersetOf({"headline", "language", "role", "education", "link", "skill"}));
  // Taking over fills the profile but leaves the name that the user had given.
  EXPECT_EQ(read["state"]["profile"]["basics"]["name"].string(), "Anna Kessler");
  EXPECT_EQ(app.call("ConnectLinkedIn")["outcome"].string(), "imported");
  // Saving ends the chance to undo, even with the profile just as it was read; otherwise undoing
  // could throw away later edits.
  app.call("SaveProfile", app.call("GetState")["profile"]);
  EXPECT_THAT(app.failure("UndoLinkedInImport"), HasSubstr("can no longer be undone"));
}

TEST(LinkedIn, IsTakenBackInOneStep) {
  assist::TestMember member;
  TestApp app;
  const std::string before = json::write(app.call("GetState")["profile"]);
  member.Click({"Sign in"});
  EXPECT_EQ(app.call("ConnectLinkedIn")["outcome"].string(), "imported");  // nobody has a name yet
  EXPECT_EQ(json::write(app.call("UndoLinkedInImport")["profile"]), before);
  // The first undo used up the import, so a second finds none.
  EXPECT_THAT(app.failure("UndoLinkedInImport"), HasSubstr("no LinkedIn import"));
}

// The profile came from another computer, and nobody has signed in to LinkedIn on this one.
TEST(LinkedIn, IsOfferedWhereNobodyHasSignedIn) {
  TestApp app;
  // Put straight into the store, so that there is a LinkedIn source without any sign-in here.
  ASSERT_TRUE(app.store()->SaveSource(profile::SourceLinkedIn, profile::New()));
  EXPECT_TRUE(app.call("GetState")["catchUp"].isNull());  // the first run asks by itself
  app.call("CompleteOnboarding");
  EXPECT_TRUE(app.call("GetState")["catchUp"]["linkedIn"].boolean());
  EXPECT_TRUE(app.call("GetLinkedInBackground")["signInHere"].boolean());
  app.call("DismissCatchUp");
  EXPECT_TRUE(app.call("GetState")["catchUp"].isNull());
}

}  // namespace
}  // namespace quillon::app
