/*
 * Follows one user through the first run by the page's calls, each check building on the state
 * that the earlier ones left.
 */
#include "app/test_app.h"

namespace quillon::app {
namespace {

TEST(OnboardingTest, KnowsHowFarTheUserIs) {
  TestApp app;
  // Step, furthest step and completion in one text, so that one comparison covers all three.
  const auto place = [&] {
    const json::Value state = app.call("GetState");
    return fmt::format("{}|{}|{}", state["step"].string(), state["furthestStep"].string(),
                       state["completed"].boolean());
  };
  const json::Value fresh = app.call("GetState");
  // Empty lists have to reach the page as arrays and not as null.
  EXPECT_EQ(fresh["dismissedGaps"].kind(), json::Kind::array);
  EXPECT_EQ(fresh["profile"]["skills"].kind(), json::Kind::array);
  EXPECT_TRUE(fresh["catchUp"].isNull());
  EXPECT_EQ(place(), "linkedin|linkedin|false");

  app.call("SetStep", "review");
  app.call("SetStep", "about");
  EXPECT_EQ(place(), "about|review|false");
  EXPECT_EQ(app.failure("SetStep", "account"), "unknown onboarding step \"account\"");
  // Goes past SetStep, which refuses this name. It is read as "automation", which is further than
  // the stored "review" and so becomes the furthest step too.
  ASSERT_TRUE(app.store()->Set("onboarding.step", "account"));  // as an older version left it
  EXPECT_EQ(place(), "automation|automation|false");

  app.call("CompleteOnboarding");
  EXPECT_EQ(place(), "done|done|true");
  app.call("ReopenOnboarding");
  EXPECT_EQ(place(), "automation|done|false");

  app.call("SkipSource", "resume");
  EXPECT_TRUE(app.call("GetState")["skippedResume"].boolean());
  // Once a resume is there, it no longer counts as skipped, though the user had said so.
  ASSERT_TRUE(app.store()->SaveSource(profile::SourceResume, profile::New()));
  EXPECT_FALSE(app.call("GetState")["skippedResume"].boolean());
  EXPECT_TRUE(app.call("GetState")["hasResume"].boolean());
  EXPECT_EQ(app.failure("SkipSource", "fax"), "unknown source \"fax\"");
}

}  // namespace
}  // namespace quillon::app
