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
  EXPECT_THAT(phases, ElementsAre("launching", "waiting_for_login", "reading_profile", "extracting", "done"));
  EXPECT_THAT(app.asked("/v1/tasks/extract_profile").Body, HasSubstr("I build services that stay up."));
  EXPECT_FALSE(app.call("GetLinkedInBackground")["signInHere"].boolean());

  EXPECT_FALSE(app.call("GetLinkedInBaseline").isNull());
  EXPECT_NE(app.call("OptimizeLinkedIn")["headline"].string(), "");
  app.call("FillLinkedInSuggestion", "headline");
  const auto phase = [&] { return std::string(app.call("GetLinkedInAssist")["step"]["phase"].string()); };
  EXPECT_TRUE(becomes([&] { return phase() == "waiting"; })) << phase();
  EXPECT_THAT(member.Site.Deeds(), testing::IsEmpty());
  member.Click({"Save"});
  EXPECT_TRUE(becomes([&] { return phase() == "applied"; })) << phase();
  EXPECT_EQ(member.Site.Deeds().size(), 1u);

  const json::Value draft = app.call("DraftOutreach", tasks::Recruiter{"Rita Campos", "Recruiter", "Acme", ""});
  EXPECT_NE(draft["note"].string(), "");
  EXPECT_EQ(app.call("ListOutreachDrafts").items().size(), 1u);
}

// The profile came from another computer, and nobody has signed in to LinkedIn on this one.
TEST(LinkedIn, IsOfferedWhereNobodyHasSignedIn) {
  TestApp app;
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
