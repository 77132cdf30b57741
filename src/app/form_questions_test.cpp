/*
 * Drives the methods for form questions through a TestApp, as the page would call them. ran()
 * stores a job and a dry run with open fields, and inbox() reads back which questions and jobs are
 * still waiting. On this the tests check skipping, learning, saving from several threads, and what
 * the page gets for stored fields.
 */
#include "app/test_app.h"

namespace quillon::app {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// Has neither a value nor an intent, and is marked for review; the tests expect such fields in the
// inbox.
store::FieldResult open(std::string label, bool required) {
  return {.Label = std::move(label), .FieldType = "text", .Required = required, .NeedsReview = true};
}

class FormQuestionsTest : public testing::Test {
 protected:
  TestApp app;

  // ASSERT_TRUE leaves only this function, so the test that called it goes on after a failure
  // here. The job is in Berlin, which fits the country "de" that the last test expects.
  void ran(std::string id, std::vector<store::FieldResult> fields) {
    const jobs::Job job{
        .ID = std::move(id), .Source = "lever", .Company = "Acme", .Title = "Engineer", .Location = "Berlin"};
    ASSERT_TRUE(app.store()->UpsertJobs({job}, Time::now()));
    ASSERT_TRUE(app.store()->SetJobStatus(job.ID, store::StatusQueued, ""));
    store::ApplyRun run;
    run.JobID = job.ID;
    run.Mode = store::ApplyDryRun;
    run.StartedAt = run.FinishedAt = Time::now();
    run.Fields = std::move(fields);
    ASSERT_TRUE(app.store()->AddApplyRun(run));
  }
  // The labels of the open questions, then the jobs that ask them.
  std::vector<std::string> inbox() {
    const json::Value found = app.call("GetQuestionInbox");
    std::vector<std::string> texts;
    for (const json::Value& question : found["questions"].items()) texts.emplace_back(question["label"].string());
    for (const json::Value& job : found["jobs"].items()) texts.emplace_back(job["id"].string());
    return texts;
  }
};

TEST_F(FormQuestionsTest, ASkippedQuestionStaysAway) {
  ran("1", {open("Sua AÇÃO favorita", false), open("Shoe size", true)});
  ran("2", {open("Hobby", false)});
  EXPECT_THAT(inbox(), UnorderedElementsAre("Shoe size", "Sua AÇÃO favorita", "Hobby", "1", "2"));

  EXPECT_EQ(app.failure("SkipInboxQuestion", "  "), "question id is empty");
  // Names the question by its wording in small letters, while the form has "AÇÃO" in capitals, so
  // the match must also fold letters outside ASCII.
  app.call("SkipInboxQuestion", "q:sua ação favorita");
  app.call("SkipInboxQuestion", "q:shoe size");  // a form insists on it
  // Two questions are left by now, "Shoe size" and "Hobby". The second is skipped by its id, so
  // the test relies on the required one standing first.
  app.call("SkipInboxQuestion", app.call("GetQuestionInbox")["questions"][1]["id"].string());
  app.call("SkipInboxQuestion", "q:shoe size");
  // "Shoe size" stays although it was skipped, because it is required. Job 2 goes together with
  // "Hobby", its only question.
  EXPECT_THAT(inbox(), ElementsAre("Shoe size", "1"));
  // Four skips make three entries, since "q:shoe size" was given twice and is kept once.
  EXPECT_EQ(app.call("SkippedQuestions").items().size(), 3u);
}

TEST_F(FormQuestionsTest, AnAnswerIsLearnedForAllForms) {
  ran("1", {open("Shoe size", true)});
  EXPECT_EQ(app.failure("SaveFieldAnswers", json::Raw{"[]"}), "no answers to save");
  // The refused save must not tell the page of a change.
  EXPECT_THAT(app.window.events("answers:changed"), IsEmpty());
  const json::Value state =
      app.call("SaveFieldAnswers", json::Raw{R"([{"label":"Shoe size","fieldType":"text","intent":"","value":"41"}])"});
  EXPECT_EQ(state["profile"]["answers"][0]["answer"].string(), "41");
  EXPECT_EQ(app.window.events("answers:changed").size(), 1u);
  // The same question is still stored with the run, so the inbox must take the learned answer into
  // account.
  EXPECT_THAT(inbox(), IsEmpty());
  // The label differs in its capitals from the one learned, and the answer must be found all the
  // same.
  const json::Value now = app.call("FieldAnswersNow", "1", json::Raw{R"([{"label":"SHOE size","fieldType":"text"}])"});
  EXPECT_TRUE(now[0]["answered"].boolean());
  EXPECT_EQ(now[0]["value"].string(), "41");
  EXPECT_EQ(app.call("CommonQuestions")["questions"][0]["key"].string(), "current_location");
}

// Of several answers saved at the same moment none is lost.
TEST_F(FormQuestionsTest, AnswersSavedAtTheSameTimeAllStay) {
  std::vector<std::thread> savers;
  for (int i = 0; i < 8; ++i)
    savers.emplace_back([&, i] {
      // Each thread saves a question of its own, so a save that overwrote another's profile would
      // leave fewer than eight answers.
      app.call("SaveFieldAnswers",
               json::Raw{fmt::format(R"([{{"label":"Question number {}","fieldType":"text","value":"{}"}}])", i, i)});
    });
  for (std::thread& saver : savers) saver.join();
  EXPECT_EQ(app.call("GetState")["profile"]["answers"].items().size(), 8u);
}

// What an older version stored without intent and scope is completed for the page.
TEST_F(FormQuestionsTest, TheFieldsOfARunSayWhatTheyAskFor) {
  store::FieldResult known = open("Salary expectation", true);
  known.Intent = "salary";
  known.Currency = "USD";
  ran("1", {open("Do you require sponsorship?", true), known});
  const json::Value fields = app.call("GetJob", "1")["applyRuns"][0]["fields"];
  // open() sets no intent, so this one must come from the label.
  EXPECT_EQ(fields[0]["intent"].string(), "sponsorship");
  EXPECT_EQ(fields[0]["key"].string(), "needs_sponsorship");
  EXPECT_EQ(fields[0]["country"].string(), "de");
  // The stored currency must stay as it is, although the job is in Berlin.
  EXPECT_EQ(fields[1]["currency"].string(), "USD");
}

}  // namespace
}  // namespace quillon::app
