#include <thread>

#include "app/test_app.h"

namespace quillon::app {
namespace {

using standins::Reply;
using testing::HasSubstr;

TEST(ExperienceBankTest, TitlesAreFirstSentences) {
  // These are 91 characters, and the first 80 end right after "every". The cut still goes back to
  // the last blank, at 74, so that whole word is dropped too.
  const std::string words =
      "Brought the time to restore a customer from a backup down to a few minutes every single day";
  const struct {
    std::string_view text, title;
  } cases[] = {
      {"Cut costs by 30%. Then left.", "Cut costs by 30%"},
      {"Cut costs by 1.5 million. Then left.", "Cut costs by 1.5 million"},  // not "by 1"
      {"Grew sales 2x\nin a year", "Grew sales 2x"},
      {"Moved to v2. 5 teams followed", "Moved to v2"},
      {".NET services moved! Fast.", ".NET services moved! Fast."},
      {words, "Brought the time to restore a customer from a backup down to a few minutes"},
  };
  // The blank text in front must be passed over, and "never" must not be reached, since the text
  // before it has content.
  for (const auto& [text, title] : cases) EXPECT_EQ(TitleFrom({" ", text, "never"}), title);
  // The limit counts characters, while the blank's place counts bytes, and "ç" takes two in UTF-8.
  // The last blank is at byte 50, beyond 40, so only the first word stays.
  const std::string accents = TitleFrom({std::string(50, 'a') + " " + "çççççççççççççççççççççççççççççççççççççççç"});
  EXPECT_EQ(accents, std::string(50, 'a'));
}

TEST(ExperienceBankTest, ANewStoryNeverReplacesARenamedOne) {
  TestApp app;
  const profile::Achievement story{.Title = "Cut costs", .Result = "By 30%"};
  // The answer is read back because it carries the id. With it, the next save changes this story
  // instead of adding one.
  auto renamed = *json::read<profile::Achievement>(json::write(app.call("SaveAchievement", story)));
  renamed.Title = "Cut cloud costs";
  app.call("SaveAchievement", renamed);
  // This title leads to the id that the renamed story still holds, so the new one must get another
  // id for both to stay.
  app.call("SaveAchievement", profile::Achievement{.Title = "Cut costs", .Result = "By half"});
  EXPECT_EQ(app.call("ListAchievements").items().size(), 2u);
}

TEST(ExperienceBankTest, ANewStoryNeverReplacesOneOfTheSameName) {
  TestApp app;
  const profile::Achievement juniors{.Title = "Mentoring", .Action = "Taught six juniors"};
  app.call("SaveAchievement", juniors);
  // Case and a blank at the end don't make another name, so this clashes with "Mentoring".
  EXPECT_THAT(app.failure("SaveAchievement", profile::Achievement{.Title = "mentoring ", .Action = "Ran a school"}),
              HasSubstr("you already have a story called \"Mentoring\""));
  app.call("SaveAchievement", juniors);  // saved once more, because the first answer got lost
  const json::Value stories = app.call("ListAchievements");
  ASSERT_EQ(stories.items().size(), 1u);
  EXPECT_EQ(stories.items()[0]["action"].string(), "Taught six juniors");
  // The same title at another company is a story of its own, and nothing is refused.
  app.call("SaveAchievement", profile::Achievement{.Title = "Mentoring", .Experience = {.Company = "Acme"}});
  EXPECT_EQ(app.call("ListAchievements").items().size(), 2u);
}

TEST(ExperienceBankTest, KeepsWhatTheUserWants) {
  TestApp app;
  // A situation alone gives nothing to make a title from: only the result and the action are used
  // for that.
  EXPECT_EQ(app.failure("SaveAchievement", profile::Achievement{.Situation = "Late"}),
            "write at least a title, what you did or what came of it");
  // The result's first sentence becomes the title, and the id begins with that title's words.
  const profile::Achievement story{.Result = "Invoices go out in an hour. Nobody waits."};
  const json::Value saved = app.call("SaveAchievement", story);
  EXPECT_EQ(saved["title"].string(), "Invoices go out in an hour");
  EXPECT_THAT(std::string(saved["id"].string()), testing::StartsWith("invoices-go-out-in-an-hour-"));
  EXPECT_EQ(app.call("ListAchievements").items().size(), 1u);

  app.call("DeleteAchievement", saved["id"].string());
  EXPECT_EQ(app.failure("DeleteAchievement", "gone"),
            "delete experience bank entry \"gone\": no such experience bank entry");
  // The store remembers the deletion, so an interview can't bring the story back. The user can, by
  // saving it himself, as two lines further down.
  EXPECT_THAT(app.failure("ConfirmAchievement", story), HasSubstr("you deleted this story"));
  EXPECT_EQ(app.call("GetBankStatus")["lastInterviewAt"].string(), "");  // a refused entry is no interview
  EXPECT_EQ(app.call("SaveAchievement", story)["source"].string(), "user");

  // Unlike the refused draft above, this one is kept and counts as an interview held today.
  EXPECT_EQ(app.call("ConfirmAchievement", profile::Achievement{.Title = "Led a team"})["source"].string(),
            "interview");
  EXPECT_EQ(app.call("GetBankStatus")["daysSince"].number(), "0");
}

TEST(ExperienceBankTest, InterviewsFallDue) {
  TestApp app;
  const auto status = [&] {
    const json::Value status = app.call("GetBankStatus");
    return fmt::format("{} {}", status["daysSince"].number(), status["due"].boolean());
  };
  EXPECT_EQ(status(), "-1 true");
  const struct {
    Duration ago;
    std::string_view status;
  } cases[] = {{90 * 24h - 1h, "89 false"}, {90 * 24h, "90 true"}, {-50h, "0 false"}};
  for (const auto& [ago, expected] : cases) {
    // Time that passes before the status is read only adds to the age, so the case of exactly 90
    // days doesn't fall short. The first case has an hour to spare.
    ASSERT_TRUE(app.store()->SetLastInterview(Time::now() - ago));
    EXPECT_EQ(status(), expected);
  }
}

TEST(ExperienceInterviewTest, GoesStepByStep) {
  TestApp app;
  constexpr std::string_view path = "/v1/tasks/interview_experience";
  const std::vector<tasks::InterviewTurn> none, skipped{{.Question = "What?", .Skipped = true}},
      told{{.Question = "What?", .Answer = "Rebuilt billing"}};
  // Without a profile the step fails before the service is asked.
  EXPECT_EQ(app.failure("InterviewStep", none, false), "no profile yet: complete onboarding first");
  profile::Profile profile = profile::New();
  profile.Experience.push_back({.Company = "Acme", .Title = "Engineer", .Start = "2020-01", .Current = true});
  app.call("SaveProfile", profile);

  // Finishing with skipped questions alone leaves nothing to draft from, so the answer is made
  // here; the count of 0 below shows that no request went out.
  EXPECT_EQ(app.call("InterviewStep", skipped, true)["kind"].string(), "done");
  EXPECT_EQ(app.service->HTTP().count(path), 0);
  EXPECT_EQ(app.call("InterviewStep", none, false)["kind"].string(), "question");
  EXPECT_EQ(app.call("GetBankStatus")["daysSince"].number(), "-1");  // nobody has said anything yet

  // The reply says "draft" but holds none, and has to reach the page as "done". As a question was
  // answered this time, the interview is recorded too.
  app.service->HTTP().prescribe(std::string(path), Reply::json(R"({"kind":"draft"})"));
  EXPECT_EQ(app.call("InterviewStep", told, false)["kind"].string(), "done");
  EXPECT_EQ(app.call("GetBankStatus")["daysSince"].number(), "0");

  app.service->HTTP().prescribe(std::string(path), Reply::json(R"({"error":"busy"})", 503));
  EXPECT_THAT(app.failure("InterviewStep", told, false), testing::StartsWith("interview: "));

  // The wait below ends when the count leaves 0, so the earlier requests must be forgotten first.
  app.service->HTTP().forget();
  app.service->HTTP().prescribe(std::string(path), {.Hang = true});
  // This step hangs in the service and keeps its turn. Once its request has arrived, the turn is
  // surely taken, and the second step must be refused without waiting.
  std::jthread slow([&] { app.failure("InterviewStep", told, false); });
  while (app.service->HTTP().count(path) == 0) std::this_thread::sleep_for(1ms);
  EXPECT_EQ(app.failure("InterviewStep", told, false), "the interview is already thinking about your last answer");
  // The thread is joined when the test ends, so the hanging request has to be broken off before
  // that.
  app.program->Closing();
}

}  // namespace
}  // namespace quillon::app
