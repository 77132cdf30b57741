/*
 * Tests the brain that NewBankBrain makes, with clients that note their requests instead of
 * calling a service. A test builds a brain from a client and a bank, calls it, then reads from the
 * client which operation was used, which achievements went along or how a form was divided. The
 * two clients differ in the optional operations they implement, which decides between a direct
 * call and a fallback or an error. The bank pairs achievement aN with the technology toolN, so the
 * words of a question or job foretell the IDs to expect.
 */
#include "pipeline/brain.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Keeps what it was asked.
struct PlainClient : TaskClient {
  std::vector<std::string> calls;
  std::vector<std::string> achievements;  // of the last request
  // Replaces the achievements at each call, so a request without any leaves the list empty instead
  // of showing the previous ones.
  void note(std::string call, const std::vector<profile::Achievement>& with) {
    calls.push_back(std::move(call));
    achievements.clear();
    for (const auto& one : with) achievements.push_back(one.ID);
  }
  Result<tasks::AnswerQuestionResponse> AnswerQuestion(const Context&,
                                                       const tasks::AnswerQuestionRequest& request) override {
    note("answer", request.Achievements);
    return {};
  }
  Result<tasks::ScoreJobResponse> ScoreJob(const Context&, const profile::Profile&, const jobs::Job&) override {
    note("score", {});
    return {};
  }
  Result<tasks::TailorResumeResponse> TailorResume(const Context&, const profile::Profile&, const jobs::Job&) override {
    note("tailor", {});
    return {};
  }
  Result<tasks::TailorResumeResponse> TailorResumeWith(const Context&,
                                                       const tasks::TailorResumeRequest& request) override {
    note("tailor with", request.Achievements);
    return {};
  }
};
// Adds both optional interfaces, so a dynamic_cast finds them here but not in a PlainClient.
struct FullClient final : PlainClient, ScoreRequestClient, BatchTaskClient {
  std::vector<tasks::AnswerQuestionsRequest> forms;
  std::map<size_t, int> failures;  // the status that answers the nth form request
  Result<tasks::ScoreJobResponse> ScoreJobWith(const Context&, const tasks::ScoreJobRequest& request) override {
    // A request without these settings is noted as "?", which makes the comparison of the calls
    // fail.
    note(request.SkipReasons && request.Language.empty() ? "quick score" : "?", {});
    return {};
  }
  Result<tasks::AnswerQuestionsResponse> AnswerQuestions(const Context&,
                                                         const tasks::AnswerQuestionsRequest& request) override {
    // Stored before the lookup, so the keys of failures count from 1: {2, 500} fails the second
    // request, which still shows up in forms.
    forms.push_back(request);
    if (const auto failure = failures.find(forms.size()); failure != failures.end())
      return fail(Error::of(tasks::Error{.Status = failure->second}));
    tasks::AnswerQuestionsResponse response;
    for (const auto& field : request.Fields) response.Answers.push_back({.ID = field.ID});
    return response;
  }
};

profile::Achievement achievement(std::string id, std::string tech) {
  return {.ID = std::move(id), .Tech = {std::move(tech)}};
}

std::vector<profile::Achievement> bank() {
  std::vector<profile::Achievement> all;
  for (int i = 0; i < 20; ++i) all.push_back(achievement(fmt::format("a{}", i), fmt::format("tool{}", i)));
  return all;
}

TEST(BankBrain, SendsTheAchievementsThatSuit) {
  const auto client = std::make_shared<FullClient>();
  const auto brain = NewBankBrain(client, [](const Context&) { return bank(); });
  const jobs::Job job{.Title = "tool1 tool2 tool3 tool4 tool5", .DescriptionText = "tool6 tool7 tool8 tool9"};
  EXPECT_TRUE(brain->Tailor(Context(), {}, job));
  // Nine achievements suit the job, a1 to a9, but a tailoring request takes eight at most.
  EXPECT_EQ(client->achievements.size(), 8u);

  // Those that suit the question itself come first.
  EXPECT_TRUE(brain->Answer(Context(), {.Job = job, .Question = "Do you know tool7?"}));
  // A question gets four at most: a7 for its own words, then a1, a2 and a3 from the job.
  EXPECT_THAT(client->achievements, ElementsAre("a7", "a1", "a2", "a3"));
  EXPECT_TRUE(brain->Answer(Context(), {.Question = "Do you know tool7?"}));
  EXPECT_THAT(client->achievements, ElementsAre("a7"));
  // A request that brings achievements keeps them, though a7 from the bank would suit the
  // question.
  EXPECT_TRUE(brain->Answer(Context(), {.Question = "Do you know tool7?", .Achievements = {achievement("mine", "x")}}));
  EXPECT_THAT(client->achievements, ElementsAre("mine"));

  // Nothing in the bank suits a gardener, so the plain TailorResume is called and noted as
  // "tailor".
  EXPECT_TRUE(brain->Tailor(Context(), {}, {.Title = "Gardener"}));
  EXPECT_TRUE(dynamic_cast<QuickScorer&>(*brain).ScoreQuick(Context(), {}, job));
  EXPECT_THAT(client->calls, ElementsAre("tailor with", "answer", "answer", "answer", "tailor", "quick score"));
}

TEST(BankBrain, WorksWithoutABank) {
  const auto client = std::make_shared<PlainClient>();
  for (const BankFunc& entries :
       {BankFunc(), BankFunc([](const Context&) -> Result<std::vector<profile::Achievement>> { return fail("no"); })}) {
    const auto brain = NewBankBrain(client, entries);
    EXPECT_TRUE(brain->Tailor(Context(), {}, {.Title = "tool1"}));
    EXPECT_TRUE(brain->Answer(Context(), {.Question = "tool1?"}));
    EXPECT_THAT(client->achievements, IsEmpty());
    // Without a ScoreRequestClient, a quick score falls back to ScoreJob.
    EXPECT_TRUE(dynamic_cast<QuickScorer&>(*brain).ScoreQuick(Context(), {}, {}));
    EXPECT_TRUE(dynamic_cast<FormBrain&>(*brain).AnswerQuestions(Context(), {}).error().is(ErrNoBatchAnswers));
  }
  EXPECT_THAT(client->calls, ElementsAre("tailor", "answer", "score", "tailor", "answer", "score"));
}

TEST(BankBrain, AFormSharesItsAchievements) {
  const auto client = std::make_shared<FullClient>();
  const auto brain = NewBankBrain(client, [](const Context&) { return bank(); });
  tasks::AnswerQuestionsRequest request;
  // Question i names tools 3i to 3i+3, so neighbours share one. The first takes a0 to a3, the next
  // two add three each, which makes ten, and question 3 adds a10 and a11 to the shared a9. That
  // reaches the limit of twelve.
  for (int i = 0; i < 5; ++i)
    request.Fields.push_back(
        {.ID = std::to_string(i),
         .Question = fmt::format("tool{} tool{} tool{} tool{}", 3 * i, 3 * i + 1, 3 * i + 2, 3 * i + 3)});
  EXPECT_TRUE(dynamic_cast<FormBrain&>(*brain).AnswerQuestions(Context(), request));
  const auto& sent = client->forms.at(0);
  EXPECT_EQ(sent.Achievements.size(), 12u);
  EXPECT_THAT(sent.Fields[0].Achievements, ElementsAre("a0", "a1", "a2", "a3"));
  EXPECT_THAT(sent.Fields[3].Achievements, ElementsAre("a9", "a10", "a11"));  // there was no more room
  EXPECT_THAT(sent.Fields[4].Achievements, IsEmpty());
  EXPECT_FALSE(sent.Split);
}

TEST(BankBrain, ALongFormGoesInParts) {
  struct Case {
    std::map<size_t, int> failures;
    size_t calls;
    int answers;  // -1: an error
  };
  // Sixty fields go as 25, 25 and 10. If the second part fails, the other 35 answers are kept; if
  // all three fail, the result is an error. A 404 on the first part ends the form after one
  // request.
  for (const Case& c : {Case{{}, 3, 60}, Case{{{2, 500}}, 3, 35}, Case{{{1, 500}, {2, 500}, {3, 502}}, 3, -1},
                        Case{{{1, 404}}, 1, -1}}) {
    const auto client = std::make_shared<FullClient>();
    client->failures = c.failures;
    const auto brain = NewBankBrain(client, nullptr);
    tasks::AnswerQuestionsRequest request;
    for (int i = 0; i < 60; ++i) request.Fields.push_back({.ID = std::to_string(i)});
    const auto answers = dynamic_cast<FormBrain&>(*brain).AnswerQuestions(Context(), request);
    EXPECT_EQ(answers ? int(answers->Answers.size()) : -1, c.answers);
    EXPECT_EQ(client->forms.size(), c.calls);
    EXPECT_TRUE(client->forms[0].Split);
    EXPECT_EQ(client->forms[0].Fields.size(), 25u);
  }
}

}  // namespace
}  // namespace quillon::pipeline
