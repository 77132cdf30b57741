/*
 * Tests the question inbox and the drafting of answers through a whole pipeline with its store.
 * The tests put jobs and recorded runs into the store, open the pipeline and compare what it
 * returns, while a callback gives the service's answer to a draft. Profile and store are changed
 * between calls on the same pipeline, which shows that later calls take up the new state.
 */
#include "pipeline/test_pipeline.h"
#include "profile/answer_keys.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Open means required and without a Value; a test that needs an answered field sets Value
// afterwards.
store::FieldResult open(std::string label) {
  return {.Label = std::move(label), .FieldType = "textarea", .Source = "skipped", .Required = true};
}

class QuestionInboxTest : public testing::Test {
 protected:
  TestPipeline pipeline;

  // A job with a dry run that left these fields as they are.
  void ran(std::string_view id, std::string_view status, std::vector<store::FieldResult> fields,
           std::string_view mode = store::ApplyDryRun, int64_t score = 80) {
    // The ID comes out as "lever:acme:" followed by the given id, and the tests name jobs by it.
    const jobs::Job job = posting("lever", "acme", id, "Engineer");
    pipeline.put(job, status, score);
    store::ApplyRun run;
    run.JobID = job.ID;
    run.Mode = mode;
    run.StartedAt = run.FinishedAt = pipeline.clock.now();
    run.Fields = std::move(fields);
    // Records the submission as failed because required fields stayed unfilled; a dry run gets no
    // failure.
    if (mode == store::ApplySubmit) run.Fail(adapters::ErrRequiredFieldsUnfilled);
    ASSERT_OK(pipeline.store->AddApplyRun(run));
  }
};

TEST_F(QuestionInboxTest, CollectsWhatTheLatestDryRunsLeftOpen) {
  store::FieldResult answered = open("What are you proud of?");
  answered.Value = "A bridge";
  ran("1", store::StatusQueued, {open("Why us?"), open("Email")}, store::ApplyDryRun, 70);
  ran("2", store::StatusTailored, {open("Why us?")}, store::ApplyDryRun, 90);
  ran("3", store::StatusQueued, {open("What are you proud of?")});
  ran("3", store::StatusQueued, {answered});  // the newest one counts
  ran("4", store::StatusScored, {open("Why us?")});
  ran("5", store::StatusFailed, {open("Why us?")});
  pipeline.put(posting("lever", "acme", "6", "Engineer"), store::StatusQueued);
  pipeline.open();

  // Jobs 1 and 2 are the ones that count: the latest run of 3 has an answer, 4 is merely scored, 5
  // failed after a dry run and 6 has no run. Email was left open too, but isn't among the
  // questions.
  const auto inbox = pipeline->QuestionInbox(Context());
  ASSERT_OK(inbox);
  ASSERT_EQ(inbox->Questions.size(), 1u);
  EXPECT_EQ(inbox->Questions[0].Label, "Why us?");
  // Job 2 comes first with its score of 90, before job 1 with 70.
  EXPECT_THAT(inbox->Questions[0].JobIDs, ElementsAre("lever:acme:2", "lever:acme:1"));
  std::vector<std::string> jobs;
  for (const store::JobView& job : inbox->Jobs) jobs.push_back(job.ID);
  EXPECT_THAT(jobs, ElementsAre("lever:acme:2", "lever:acme:1"));

  // Some forms ask more while they are being sent.
  ran("5", store::StatusFailed, {open("Which bridge?")}, store::ApplySubmit);
  const auto more = pipeline->QuestionInbox(Context());
  ASSERT_OK(more);
  // Job 5 now counts for its stopped submission, whose fields replace those of its dry run.
  ASSERT_EQ(more->Questions.size(), 2u);
  EXPECT_EQ(more->Questions[1].Label, "Which bridge?");
  EXPECT_THAT(more->Questions[1].JobIDs, ElementsAre("lever:acme:5"));

  // Answered once, it is gone at this employer.
  pipeline.profile.Answers = {
      {profile::ScopedKey(profile::QuestionKey("Why us?"), "acme"), "Why us?", "Because of the bridges."}};
  const auto answers = pipeline->AnswersNow(Context(), "lever:acme:1", {open("Why us?"), open("Why not?")});
  ASSERT_OK(answers);
  EXPECT_THAT(*answers, ElementsAre(answers::FieldAnswer{true, "Because of the bridges."}, answers::FieldAnswer{}));
  pipeline.profile.Answers.push_back({"q_which", "Which bridge?", "The old one."});
  // With both questions answered in the profile, their jobs leave the inbox as well.
  EXPECT_EQ(json::writeForPage(*pipeline->QuestionInbox(Context())), R"({"questions":[],"jobs":[]})");
  EXPECT_FALSE(pipeline->AnswersNow(Context(), "lever:acme:none", {}));
}

TEST_F(QuestionInboxTest, DraftsAnAnswer) {
  const jobs::Job job = posting("lever", "acme", "1", "Engineer");
  pipeline.put(job, store::StatusQueued);
  tasks::AnswerQuestionRequest asked;
  pipeline.client->OnAnswer = [&](const Context&, const tasks::AnswerQuestionRequest& request) {
    asked = request;
    return tasks::AnswerQuestionResponse{.Answer = " Bridges. \n", .NeedsReview = true};
  };
  pipeline.open();
  // Whitespace alone is refused before the client is asked.
  EXPECT_EQ(pipeline->DraftAnswer(Context(), {.Question = " \n"}).error().text(), "no question to draft");
  EXPECT_FALSE(pipeline->DraftAnswer(Context(), {.JobID = "gone", .Question = "Why?"}));

  EXPECT_EQ(pipeline->DraftAnswer(Context(), {.JobID = job.ID, .Question = " Why us? "}).value(),
            (Draft{"Bridges.", true}));
  EXPECT_EQ(asked.Question, "Why us?");
  EXPECT_EQ(asked.FieldType, "textarea");
  EXPECT_EQ(asked.Job->ID, job.ID);
  // No resume goes along until a tailored one is saved for the job.
  EXPECT_FALSE(asked.Resume);

  ASSERT_OK(pipeline.store->SaveTailored(job.ID, {.Resume = {.Headline = "For Acme"}}));
  EXPECT_TRUE(pipeline->DraftAnswer(Context(), {.JobID = job.ID, .Question = "Why?"}));
  EXPECT_EQ(asked.Resume->Headline, "For Acme");
}

}  // namespace
}  // namespace quillon::pipeline
