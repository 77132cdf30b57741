/*
 * Checks which achievements Brain puts into its requests and how it cuts long forms. A test client
 * takes the place of the service and keeps what it was sent. The bank holds twenty achievements
 * with one tool each, so the tools named in a text decide which are selected.
 */
#include "pipeline/judging/brain_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

profile::Achievement achievement(std::string id, std::string tech) {
  return {.ID = std::move(id), .Tech = {std::move(tech)}};
}

// a0 with tool0 up to a19 with tool19
std::vector<profile::Achievement> bank() {
  std::vector<profile::Achievement> all;
  for (int i = 0; i < 20; ++i) all.push_back(achievement(fmt::format("a{}", i), fmt::format("tool{}", i)));
  return all;
}

struct BrainTest : testing::Test {
  // Declared before the brain, which keeps a reference to it.
  TestTasks client;
  const Brain brain{client, bank};
};

TEST_F(BrainTest, SendsTheAchievementsThatSuit) {
  const jobs::Job job{.Title = "tool1 tool2 tool3 tool4 tool5", .DescriptionText = "tool6 tool7 tool8 tool9"};
  EXPECT_TRUE(brain.Tailor(Context(), {}, job));
  // The job names nine tools, but at most eight achievements are sent.
  EXPECT_EQ(client.achievements().size(), 8u);

  // Those that suit the question itself come first.
  EXPECT_TRUE(brain.Answer(Context(), {.Job = job, .Question = "Do you know tool7?"}));
  EXPECT_THAT(client.achievements(), ElementsAre("a7", "a1", "a2", "a3"));
  EXPECT_TRUE(brain.Answer(Context(), {.Question = "Do you know tool7?"}));
  // Without a job there is only the question to compare with, and the places left over stay empty.
  EXPECT_THAT(client.achievements(), ElementsAre("a7"));
  EXPECT_TRUE(brain.Answer(Context(), {.Question = "Do you know tool7?", .Achievements = {achievement("mine", "x")}}));
  EXPECT_THAT(client.achievements(), ElementsAre("mine"));
}

TEST_F(BrainTest, WorksWithoutABank) {
  const Brain alone(client, [] { return fail("no"); });
  EXPECT_TRUE(alone.Tailor(Context(), {}, {.Title = "tool1"}));
  EXPECT_TRUE(alone.Answer(Context(), {.Question = "tool1?"}));
  EXPECT_THAT(client.achievements(), IsEmpty());
}

TEST_F(BrainTest, AFormSharesItsAchievements) {
  tasks::AnswerQuestionsRequest request, sent;
  client.OnAnswers = [&](const Context&, const tasks::AnswerQuestionsRequest& request) {
    sent = request;
    return tasks::AnswerQuestionsResponse();
  };
  // Each question names four tools and shares the last one with the next question: 0 to 3, 3 to 6,
  // up to 12 to 15. Together they name sixteen, more than a form may have.
  for (int i = 0; i < 5; ++i)
    request.Fields.push_back(
        {.ID = std::to_string(i),
         .Question = fmt::format("tool{} tool{} tool{} tool{}", 3 * i, 3 * i + 1, 3 * i + 2, 3 * i + 3)});
  EXPECT_TRUE(brain.AnswerQuestions(Context(), request));
  EXPECT_EQ(sent.Achievements.size(), 12u);
  EXPECT_THAT(sent.Fields[0].Achievements, ElementsAre("a0", "a1", "a2", "a3"));
  EXPECT_THAT(sent.Fields[3].Achievements, ElementsAre("a9", "a10", "a11"));  // there was no more room
  // It would need a12 to a15, and none of them got into the list.
  EXPECT_THAT(sent.Fields[4].Achievements, IsEmpty());
  EXPECT_FALSE(sent.Split);
}

TEST_F(BrainTest, ALongFormGoesInParts) {
  struct Case {
    std::map<int, int> failures;  // the status that answers the nth part
    int calls;
    int answers;  // -1: an error
  };
  // The 60 fields go as 25, 25 and 10. If the second part fails, 25 + 10 = 35 answers remain. If
  // all three fail, the result is an error. A 404 ends the work after the first call.
  for (const Case& c : {Case{{}, 3, 60}, Case{{{2, 500}}, 3, 35}, Case{{{1, 500}, {2, 500}, {3, 502}}, 3, -1},
                        Case{{{1, 404}}, 1, -1}}) {
    int calls = 0;
    client.OnAnswers = [&](const Context&,
                           const tasks::AnswerQuestionsRequest& part) -> Result<tasks::AnswerQuestionsResponse> {
      EXPECT_TRUE(part.Split);
      EXPECT_LE(part.Fields.size(), 25u);
      // Counted up before the lookup, so the first part has number 1.
      if (const auto failure = c.failures.find(++calls); failure != c.failures.end())
        return fail(Error::of(tasks::Error{.Status = failure->second}));
      tasks::AnswerQuestionsResponse response;
      for (const auto& field : part.Fields) response.Answers.push_back({.ID = field.ID});
      return response;
    };
    tasks::AnswerQuestionsRequest request;
    for (int i = 0; i < 60; ++i) request.Fields.push_back({.ID = std::to_string(i)});
    const auto answers = brain.AnswerQuestions(Context(), request);
    EXPECT_EQ(answers ? int(answers->Answers.size()) : -1, c.answers);
    EXPECT_EQ(calls, c.calls);
  }
}

}  // namespace
}  // namespace quillon::pipeline
