/*
 * Tests scoring on a test pipeline whose client answers as each test tells it to. They cover what
 * a score does to a job's status, whose answers are kept, when failures set a job aside, and how
 * late reasons arrive. Some go through the Service as the page would; others call scoring()
 * directly to choose the options or see the return value. Fetches in the background have to be
 * waited for before their outcome is checked.
 */
#include "pipeline/background_internal.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/test_pipeline.h"
#include "store/profile_records.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;

class ScoringTest : public testing::Test, protected TestPipeline {
 protected:
  // Members are initialised before this body runs, so the posting is already in the store when the
  // pipeline opens, and put() can't use anything that open() creates.
  ScoringTest() { open(); }
  std::string id = put(posting("lever", "acme", "1", "Engineer")).Job.ID;
  Scoring& scoring() { return *parts().scoring; }
  bool pending() { return *store->ReasonsPending(id); }
};

TEST_F(ScoringTest, TheScoreDecidesOnlyWhereTheUserHasNot) {
  // The scores 130 and -5 lie outside the range on purpose, to show that they are stored as 100
  // and 0. `worse` has no concerns, so its reason has to be the bare word "dealbreaker".
  const tasks::ScoreJobResponse good{.Score = 130, .Reasons = {"fits"}},
      bad{.Score = -5, .Concerns = {"night shifts", "far"}, .Dealbreaker = true}, worse{.Dealbreaker = true};
  struct Case {
    std::string_view before, reason;
    tasks::ScoreJobResponse answer;
    std::string_view after, reasonAfter;
  };
  // An ordinary score moves new and filtered jobs only, and clears the filter's reason. A
  // dealbreaker also moves a queued job, but not one that is applied or applying. Failed jobs keep
  // the reason they had.
  const Case cases[] = {
      {store::StatusNew, "", good, store::StatusScored, ""},
      {store::StatusNew, "", bad, store::StatusSkipped, "dealbreaker: night shifts"},
      {store::StatusFiltered, "Filtered: x", good, store::StatusScored, ""},
      {store::StatusSkipped, "mine", worse, store::StatusSkipped, "dealbreaker"},
      {store::StatusQueued, "", good, store::StatusQueued, ""},
      {store::StatusQueued, "", bad, store::StatusSkipped, "dealbreaker: night shifts"},
      {store::StatusApplied, "", bad, store::StatusApplied, ""},
      {store::StatusApplying, "", bad, store::StatusApplying, ""},
      {store::StatusFailed, "May have been sent", good, store::StatusFailed, "May have been sent"},
      {store::StatusTailorFailed, "no browser", good, store::StatusTailorFailed, "no browser"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(fmt::format("{} scored {}", c.before, c.answer.Score));
    // All cases share one job, so each sets the status and reason anew and doesn't depend on the
    // case before.
    ASSERT_OK(store->SetJobStatus(id, c.before, c.reason));
    client->OnScore = [&](const Context&, const jobs::Job&) { return c.answer; };
    const auto view = service->ScoreJobNow(Context(), id);
    ASSERT_OK(view);
    EXPECT_EQ(view->Status, c.after);
    // The view has a separate field for each kind of reason. Joined together, they can be compared
    // with one column of the table, and a reason left over in a second field would fail the test.
    EXPECT_EQ(view->FailReason + view->SkipReason + view->FilteredReason, c.reasonAfter);
    EXPECT_EQ(view->Score, std::clamp<int64_t>(c.answer.Score, 0, 100));
    EXPECT_THAT(view->Concerns, testing::ElementsAreArray(c.answer.Concerns));
  }
}

// Somebody else's data take the place of hers while the service thinks, and his own search finds the same job.
TEST_F(ScoringTest, WhatWasJudgedForOnePersonIsNotKeptForTheNext) {
  // The same posting is put in again, so a job with the same id exists for the next person.
  // Storing the answer would therefore find a job, and only the check of the person prevents it.
  const auto next = [&] {
    EXPECT_OK(store->RestoreSyncData({.AnotherPerson = true}, {}));
    put(posting("lever", "acme", "1", "Engineer"));
  };
  // The switch happens inside the request, after the person was noted and before the check.
  client->OnScore = [&](const Context&, const jobs::Job&) {
    next();
    return tasks::ScoreJobResponse{.Score = 3, .Reasons = {"hers"}, .Dealbreaker = true};
  };
  EXPECT_FALSE(service->ScoreJobNow(Context(), id));
  EXPECT_EQ(job(id).Status, store::StatusNew);
  EXPECT_FALSE(job(id).Score);

  // Without a score and the pending mark, fetchReasons would return before it asks. OnScore is
  // still the one from above, so the person changes again during this fetch.
  ASSERT_OK(store->SetScore(id, {.Score = 80}, store::StatusScored, ""));
  ASSERT_OK(store->SetReasonsPending(id, true));
  scoring().fetchReasons(Context(), id, profile);
  EXPECT_THAT(job(id).Reasons, testing::IsEmpty());
}

TEST_F(ScoringTest, AJobFromLinkedInIsReadFirst) {
  jobs::Job job = posting("linkedin", "search", "7", "Engineer");
  job.DetailsPending = true;
  put(job);
  EXPECT_TRUE(service->ScoreJobNow(Context(), job.ID)
                  .error()
                  .text()
                  .starts_with("this job was imported from a LinkedIn search"));
  EXPECT_TRUE(
      service->TailorJob(Context(), job.ID).error().text().starts_with("this job was imported from a LinkedIn search"));
  // Both calls fail before a request is made, so an unread posting costs nothing.
  EXPECT_EQ(client->calls("score") + client->calls("tailor"), 0);
}

TEST_F(ScoringTest, AJobThatTheServiceCantScoreIsSetAside) {
  // Wraps the service's error in a text as score() does, so noteScoreFailure has to find the
  // status inside.
  const auto refused = [&](int status) {
    return errorf("score {}: {}", id, Error::of(tasks::Error{.Status = status, .Message = "no"}));
  };
  const auto record = job(id);
  // Neither of the first two failures counts. The 422 is thus the first and the 502 the second,
  // which sets the job aside; a mix of both codes adds up.
  EXPECT_FALSE(scoring().noteScoreFailure(Error("offline"), record));
  EXPECT_FALSE(scoring().noteScoreFailure(refused(500), record));
  EXPECT_FALSE(scoring().noteScoreFailure(refused(422), record));
  EXPECT_TRUE(scoring().noteScoreFailure(refused(502), record));
  EXPECT_EQ(job(id).FilteredReason, "Filtered: couldn't be scored: the AI failed on it twice");
  ASSERT_OK(service->ScoreJobNow(Context(), id));  // and starts anew once it could
  EXPECT_EQ(*store->ScoreFailures(id), 0);
  // The success above has cleared the count, so this is a first failure again. The next one
  // reaches two, but the job is now scored and no longer new, so it stays where it is.
  EXPECT_FALSE(scoring().noteScoreFailure(refused(502), job(id)));
  EXPECT_FALSE(scoring().noteScoreFailure(refused(502), job(id)));
  EXPECT_EQ(job(id).Status, store::StatusScored);
}

TEST_F(ScoringTest, ReasonsComeWhenSomebodyLooks) {
  // A quick score without reasons or concerns leaves the job marked as pending.
  ASSERT_OK(scoring().score(Context(), profile, job(id), {.Quick = true}));
  EXPECT_EQ(client->calls("quick"), 1);
  EXPECT_TRUE(pending());
  client->OnScore = [](const Context& context, const jobs::Job&) -> Result<tasks::ScoreJobResponse> {
    // The pause gives the second GetJob time to come while the first fetch is under way. It must
    // report the reasons as pending without causing another request. The score of 12 must not
    // replace the 80 from the quick request.
    TRY(context.sleep(20ms));
    return tasks::ScoreJobResponse{.Score = 12, .Reasons = {"C++"}, .Concerns = {"far"}};
  };
  EXPECT_TRUE(service->GetJob(Context(), id)->ReasonsPending);
  EXPECT_TRUE(service->GetJob(Context(), id)->ReasonsPending);
  parts().background->wait();
  const auto detail = service->GetJob(Context(), id);
  EXPECT_FALSE(detail->ReasonsPending);
  EXPECT_THAT(detail->View.Reasons, ElementsAre("C++"));
  EXPECT_EQ(detail->View.Score, 80);  // the one that the job was ranked by
  EXPECT_EQ(client->calls("score"), 1);
}

TEST_F(ScoringTest, ReasonsThatFailedAreNotAskedForAgain) {
  ASSERT_OK(scoring().score(Context(), profile, job(id), {.Quick = true}));
  // A fetch that somebody ended doesn't count as failed.
  const Context run;
  // Cancels the fetch's own context during the request, so the error comes from the cancelling and
  // the claim is freed.
  client->OnScore = [&](const Context& context, const jobs::Job&) -> Result<tasks::ScoreJobResponse> {
    run.cancel();
    return fail(context.check().error());
  };
  scoring().fetchReasons(run, id, profile);
  client->OnScore = [](const Context&, const jobs::Job&) -> Result<tasks::ScoreJobResponse> { return fail("busy"); };
  // True means only that the fetch was started; it will fail with "busy". After that the claim
  // stays behind as failed, and the next call returns false without asking. The two requests are
  // the cancelled one and this one.
  EXPECT_TRUE(scoring().fetchReasonsLater(job(id)));
  parts().background->wait();
  EXPECT_FALSE(scoring().fetchReasonsLater(job(id)));
  EXPECT_EQ(client->calls("score"), 2);
  // The mark in the store outlives the failure; only the claim in memory stops further requests.
  EXPECT_TRUE(pending());
}

}  // namespace
}  // namespace quillon::pipeline
