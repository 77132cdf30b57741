#include "flows/site_flow.h"

#include "flows/test_road.h"

namespace quillon::flows {
namespace {

using SiteFlow = RoadTest;

TEST_F(SiteFlow, APageMayNotSendTheTabAnywhere) {
  forms::Run own;
  own.Life = Context().withTimeout(60s);
  own.Tab = world->Browser->NewTab(own.Life).value();
  ASSERT_TRUE(own.Tab.Navigate(own.Life, "https://acme.gupy.io/jobs/123"));
  const auto recipe = world->Recipes->Find("firstparty.gupy");
  const auto follow = [&](bool confined, const std::string& named) -> Result<std::string> {
    TRY(FollowLink(own, *recipe, confined, named, "Gupy form destination"));
    return PathOf(own);
  };
  EXPECT_EQ(*follow(true, "/jobs/7?x=1"), "/jobs/7");
  constexpr std::string_view refused = "apply: recipe not authorized: Gupy form destination";
  EXPECT_EQ(follow(true, "https://careers.acme.example/jobs/1").error().text(), refused);
  EXPECT_EQ(follow(true, "http://acme.gupy.io/jobs/1").error().text(), refused);
  EXPECT_EQ(follow(false, "javascript:alert(1)").error().text(), refused);
  EXPECT_EQ(*follow(false, "https://careers.acme.example/jobs/1"), "/jobs/1");
  (void)own.Tab.Close(own.Life);
}

TEST(SignedOut, OnlyASignInPageThatStaysIsAWall) {
  const Time start = Time::now();
  Time until = start + 5s;
  SignedOut out;
  EXPECT_FALSE(out.Stays(true, start + 4s, until));
  EXPECT_EQ(until, start + 14s) << "it gets its time, whatever the limit was";
  EXPECT_FALSE(out.Stays(false, start + 13s, until));
  EXPECT_FALSE(out.Stays(true, start + 14s, until)) << "and anew after the page went on";
  EXPECT_TRUE(out.Stays(true, start + 24s, until));
}

}  // namespace
}  // namespace quillon::flows
