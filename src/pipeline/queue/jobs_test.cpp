/*
 * Tests the job lists, views, dashboard and user's moves through the whole service, with a store,
 * a clock and an applier that the tests control. Most tests put jobs into the store with a chosen
 * status and score, make a call and compare the views that come back. Changes to the profile take
 * effect at the next call, so one test can go through several settings in turn. The clock moves
 * only when a test moves it, which makes the expected times exact.
 */
#include "pipeline/applying/fillable_forms_internal.h"
#include "pipeline/queue/jobs_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/test_pipeline.h"
#include "store/profile_records.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Inherits the pipeline, so the tests use its store, service, clock and profile by their bare
// names. The constructor opens it, so jobs are put in while the service already exists.
class Desk : public testing::Test, protected TestPipeline {
 protected:
  Desk() { open(); }
  // Keeps the order of the views, so comparing the result also checks how they were sorted.
  std::vector<std::string> ids(const std::vector<store::JobView>& views) {
    std::vector<std::string> ids;
    for (const auto& view : views) ids.push_back(view.ID);
    return ids;
  }
};

TEST_F(Desk, ListsInPortions) {
  std::vector<jobs::Job> many;
  // Ten more than the largest page, so that the cap of 500 shows.
  for (int i = 0; i < 510; ++i) many.push_back(posting("lever", "acme", std::to_string(i), "Engineer"));
  ASSERT_OK(store->UpsertJobs(many, clock.now()));
  EXPECT_EQ(service->ListJobs(Context(), {})->Items.size(), 50u);
  EXPECT_EQ(service->ListJobs(Context(), {.Limit = 10000})->Items.size(), 500u);
  // The total counts all matching jobs, not only the 500 on the page.
  EXPECT_EQ(service->ListJobs(Context(), {.Limit = 10000})->Total, 510);
}

TEST_F(Desk, ViewsTellWhatThePipelineKnows) {
  // The job's title decides what the applier says about it: "Known" gets yes to three questions,
  // "Tried" only to the fourth, and "Unknown" to none.
  applier->Known = applier->Pinned = applier->Ready = [](const jobs::Job& job) { return job.Title == "Known"; };
  applier->Tried = [](const jobs::Job& job) { return job.Title == "Tried"; };
  jobs::Job inhire = posting("inhire", "acme", "1c9b2a0e-6d1f-4d39-9a55-2f6f3f1f6b11", "Known");
  inhire.URL = "https://acme.inhire.app/vagas/1c9b2a0e-6d1f-4d39-9a55-2f6f3f1f6b11";
  std::vector<std::string> all;
  for (const jobs::Job& job :
       {inhire, posting("lever", "acme", "2", "Tried"), posting("lever", "acme", "3", "Unknown")}) {
    // Scores of 90, 89 and 88 put the queue in the same order as the ids in all.
    put(job, store::StatusQueued, 90 - int64_t(all.size()));
    ASSERT_OK(parts().tailoring->ensureTailored(Context(), profile, this->job(job.ID)));
    // All three jobs get the same finished dry run, so the differences below come from what the
    // applier knows about them.
    ASSERT_OK(store->AddApplyRun({.JobID = job.ID,
                                  .Mode = std::string(store::ApplyDryRun),
                                  .StartedAt = clock.now(),
                                  .FinishedAt = clock.now() + 1s}));
    all.push_back(job.ID);
  }
  clock.advance(1min);
  // Marks the second job as waiting to be tailored, which its view has to show as "queued".
  const auto waiting = parts().tailoring->trackTailoring(all[1], false);
  const auto views = *service->ListQueue(Context());
  ASSERT_EQ(ids(views), all);
  EXPECT_TRUE(views[0].AutoApply && views[1].AutoApply && !views[2].AutoApply);
  EXPECT_TRUE(views[0].AutoSend && !views[1].AutoSend && !views[2].AutoSend);
  EXPECT_TRUE(views[0].RequiresDryRun);  // no pinned adapter ran it
  EXPECT_FALSE(views[1].RequiresDryRun);
  EXPECT_FALSE(parts().forms->reviewValid(clock.now(), job(all[0])));
  EXPECT_TRUE(parts().forms->reviewValid(clock.now(), job(all[1])));
  EXPECT_EQ(views[1].TailorActivity, "queued");
  // The view carries the address with an ending added, while the stored posting keeps the plain
  // one.
  EXPECT_EQ(views[0].URL, inhire.URL + "/known");
  const auto detail = service->GetJob(Context(), all[2]);
  ASSERT_OK(detail);
  // A job looks the same whether it is opened alone or listed in the queue.
  EXPECT_EQ(detail->View, views[2]);
  EXPECT_TRUE(detail->Tailored);
  EXPECT_EQ(detail->ApplyRuns.size(), 1u);
}

// Judging tens of thousands of jobs writes for a second. A look that waited for it would never end here.
TEST_F(Desk, WhoLooksWaitsForNoWrite) {
  const jobs::Job job = posting("lever", "acme", "1", "Engineer");
  put(job, store::StatusQueued, 90);
  // The calls run inside the callback, while the store is in the middle of a change. The callback
  // can't return before they do, so a read that waited for the change would block for good.
  ASSERT_OK(store->ChangeSyncData({}, [&](const store::SyncData&) -> std::optional<store::SyncData> {
    EXPECT_EQ(service->ListJobs(Context(), {})->Total, 1);
    // The search word matches the job, but it is queued and not set aside, so nothing is found.
    EXPECT_EQ(service->ListJobs(Context(), {.View = "set_aside", .Search = "engineer"})->Total, 0);
    EXPECT_EQ(service->ListQueue(Context())->size(), 1u);
    EXPECT_OK(service->GetDashboard(Context()));
    EXPECT_OK(service->QuestionInbox(Context()));
    return std::nullopt;
  }));
}

TEST_F(Desk, OpeningAJobReadsItsDescription) {
  jobs::Job job = posting("lever", "acme", "1", "Engineer");
  job.DescriptionText = "";
  // Marks the posting as one whose description is still to be fetched, which GetJob has to do
  // before it answers.
  job.DetailsPending = true;
  put(job);
  EXPECT_EQ(service->GetJob(Context(), job.ID)->DescriptionText, "Details of Engineer");
  EXPECT_TRUE(service->GetJob(Context(), "nothing").error().is(store::ErrNotFound));
}

TEST_F(Desk, StrongMatchesAreMarkedWhenHeWantsIt) {
  applier->Known = [](const jobs::Job& job) { return job.Source == "lever"; };
  // Only lever jobs can be applied to here, so the greenhouse job stays unmarked despite its 95
  // points.
  const auto ready = [&](const jobs::Job& job, int64_t score) { return put(job, store::StatusQueued, score); };
  // The scores lie around the threshold of 80 set below: 80 itself is enough, 79 is not.
  ready(posting("lever", "acme", "good", "Engineer"), 80);
  ready(posting("lever", "acme", "best", "Engineer"), 95);
  ready(posting("lever", "acme", "low", "Engineer"), 79);
  ready(posting("greenhouse", "acme", "site", "Engineer"), 95);
  const auto plain = ready(posting("lever", "acme", "plain", "Engineer"), 95);
  // Has the points, but goes out with an untailored résumé, which keeps it from being marked.
  ASSERT_OK(store->SaveTailored(plain.Job.ID, {.Untailored = true, .DefaultChosen = true}));
  const auto busy =
      parts().tailoring->trackTailoring(ready(posting("lever", "acme", "busy", "Engineer"), 95).Job.ID, true);

  // Asks the service anew each time, so it sees the profile as it is at that moment.
  const auto marked = [&] {
    auto queue = *service->ListQueue(Context());
    std::erase_if(queue, [](const store::JobView& job) { return !job.Ready; });
    return ids(queue);
  };
  EXPECT_THAT(marked(), IsEmpty());  // the user reviews every batch
  profile.Automation = {.ApprovalMode = "auto_above_threshold", .AutoThreshold = 80};
  EXPECT_THAT(marked(), ElementsAre("lever:acme:best", "lever:acme:good"));
  profile.Automation.Mode = "auto";
  EXPECT_THAT(marked(), IsEmpty());  // the program sends
}

TEST_F(Desk, TheDashboardKnowsTheNextRun) {
  const auto dashboard = [&] { return *service->GetDashboard(Context()); };
  store::Settings settings = defaults();
  ASSERT_OK(store->SaveSettings(settings));
  // With nothing set, the dashboard shows the defaults: 10 a day, review of each batch and a
  // threshold of 75.
  profile.Automation = {};
  EXPECT_EQ(dashboard().DailyCap, 10);
  EXPECT_EQ(dashboard().ApprovalMode, "review_batch");
  EXPECT_EQ(dashboard().AutoThreshold, 75);
  EXPECT_FALSE(dashboard().NextRunAt);
  profile.Automation = {.ApprovalMode = "auto_above_threshold", .AutoThreshold = 60};
  // Only the mode and the threshold were set, so the daily cap keeps its default.
  EXPECT_EQ(dashboard().DailyCap, 10);
  EXPECT_EQ(dashboard().AutoThreshold, 60);

  settings.AutoRun = true;
  ASSERT_OK(store->SaveSettings(settings));
  // No run has been noted yet, so the first one is due at once.
  EXPECT_EQ(dashboard().NextRunAt, clock.now());
  ASSERT_OK(store->FinishPipelineRun(
      {.ID = *store->StartPipelineRun(clock.now()), .StartedAt = clock.now(), .FinishedAt = clock.now() + 1min}));
  clock.advance(2h);
  // The run started 2 hours ago and the interval is 6 hours, which leaves 4. It counts from the
  // start of the run, not from its end a minute later.
  EXPECT_EQ(dashboard().NextRunAt, clock.now() + 4h);
  clock.advance(8h);
  // Now 10 hours after the start, the run is overdue, and the answer is the present rather than 4
  // hours ago.
  EXPECT_EQ(dashboard().NextRunAt, clock.now());
  clock.advance(-24h * 365);  // that run was noted under a wrong clock
  EXPECT_EQ(dashboard().NextRunAt, clock.now());
}

TEST_F(Desk, TheMorningAfter) {
  // Ten minutes before midnight, so that the 8 hours below lead into the next day, to 07:50 on the
  // 3rd.
  clock.set(*Time::parse("2026-11-02T23:50:00Z"));
  const auto sent = put(posting("lever", "acme", "1", "Engineer"), store::StatusQueued, 90).Job.ID;
  const auto failed = put(posting("lever", "globex", "2", "Engineer"), store::StatusQueued, 90).Job.ID;
  ASSERT_OK(service->MarkApplied(Context(), sent, ""));
  ASSERT_OK(store->SetJobStatus(failed, store::StatusFailed, "a captcha shows instead of the form"));
  clock.advance(8h);
  auto dashboard = *service->GetDashboard(Context());
  // The count of the day has begun again, but yesterday's application is still listed.
  EXPECT_EQ(dashboard.AppliedToday, 0);
  EXPECT_THAT(ids(dashboard.SentLately), ElementsAre(sent));
  EXPECT_THAT(ids(dashboard.Failed), ElementsAre(failed));
  EXPECT_EQ(dashboard.Failed.at(0).FailReason, "a captcha shows instead of the form");
  // Now it is the 5th, and the list reaches back only to the start of the 4th, so the application
  // from the 2nd drops out. Failed jobs have no such limit.
  clock.advance(48h);
  dashboard = *service->GetDashboard(Context());
  EXPECT_THAT(dashboard.SentLately, IsEmpty());
  EXPECT_THAT(ids(dashboard.Failed), ElementsAre(failed)) << "until he does something about it";
}

TEST_F(Desk, TheQueueSaysWhatStandsInTheWay) {
  // The same opening on two boards: company and title agree, only the source and the number
  // differ.
  const jobs::Job job = posting("greenhouse", "acme", "1", "Engineer"),
                  twin = posting("lever", "acme", "7", "Engineer");
  put(job, store::StatusQueued, 90);
  put(twin);
  const auto view = [&] { return service->ListQueue(Context())->at(0); };
  EXPECT_EQ(view().AppliedThrough, "");
  ASSERT_OK(service->MarkApplied(Context(), twin.ID, ""));
  // The queued job wasn't applied to itself; its view names the board where the twin was.
  EXPECT_EQ(view().AppliedThrough, "lever");

  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder&) {
    // The dry run succeeds, but one required field holds a value from the model that the user has
    // to confirm.
    Attempted attempted = applier->filled();
    attempted.Run.Fields.push_back({.Label = "Shoe size?",
                                    .FieldType = "text",
                                    .Value = "40",
                                    .Source = "llm",
                                    .Required = true,
                                    .NeedsReview = true});
    return attempted;
  };
  ASSERT_OK(service->ApplyJobs(Context(), {job.ID}, "dry_run"));
  EXPECT_THAT(view().ToConfirm, ElementsAre("Shoe size?"));
  EXPECT_FALSE(view().RequiresDryRun);
  // The dry run isn't repeated. An answer to the same question in the profile is enough to clear
  // the entry.
  profile.Answers.push_back({.Key = "q_1", .Question = "Shoe size?", .Text = "41"});
  EXPECT_THAT(view().ToConfirm, IsEmpty()) << "he has answered it";
}

TEST_F(Desk, TheUsersMoves) {
  const auto id = put(posting("lever", "acme", "1", "Engineer")).Job.ID;
  // The reason is only white space, which trimming leaves empty, so the default takes its place.
  ASSERT_OK(service->SkipJob(Context(), id, " \n"));
  EXPECT_EQ(job(id).SkipReason, "skipped by user");
  // The status is set in the store alone, with no attempt behind it. There is nothing to stop, and
  // so the skip is refused.
  ASSERT_OK(store->SetJobStatus(id, store::StatusApplying, ""));
  EXPECT_EQ(service->SkipJob(Context(), id, "no").error().text(), "pipeline: job lever:acme:1 is already applying");
  EXPECT_EQ(service->SetApplicationStatus(Context(), id, "hired", "").error().text(),
            "pipeline: unknown application status \"hired\"");
  // This status is a valid one, so the error comes from the store, which has no application for
  // the job.
  EXPECT_TRUE(service->SetApplicationStatus(Context(), id, "interview", "").error().is(store::ErrNotFound));
}

TEST_F(Desk, TwoPostingsOfOneFormAreOneOpening) {
  const auto listed = [](std::string_view id, std::string_view title, std::string_view place) {
    jobs::Job job = posting("google_jobs", "search", id, title);
    job.Company = "Acme";
    job.Location = place;
    // All listed postings share one form address, while titles and places differ.
    job.ApplyURL = "https://acme.example/careers/apply";
    return job;
  };
  const jobs::Job sent = listed("1", "Head nurse", "Campinas");
  put(sent);
  put(listed("2", "Head nurse", "Remote"), store::StatusQueued, 90);
  put(listed("3", "Surgeon", "Campinas"), store::StatusQueued, 80);
  // Differs from the sent posting in the case of the title, the company's suffix and the wording
  // of the place.
  jobs::Job elsewhere = posting("lever", "acme", "4", "Head Nurse");  // its own board names the place differently
  elsewhere.Company = "Acme Ltda.";
  elsewhere.Location = "Campinas, SP, Brazil";
  put(elsewhere, store::StatusQueued, 70);
  ASSERT_OK(service->MarkApplied(Context(), sent.ID, ""));
  std::vector<std::string> through;
  const auto queue = service->ListQueue(Context());
  for (const store::JobView& view : *queue) through.push_back(view.AppliedThrough);
  // Compared without order: two of the three waiting jobs count as already applied to through
  // google_jobs, and one doesn't.
  EXPECT_THAT(through, testing::UnorderedElementsAre("google_jobs", "", "google_jobs"));
}

TEST_F(Desk, ASkippedJobGoesBackToWhereItWas) {
  const std::string id = put(posting("lever", "acme", "1", "Engineer"), store::StatusQueued, 80).Job.ID;
  const std::string closed = put(posting("lever", "acme", "2", "Engineer"), store::StatusFiltered).Job.ID;
  ASSERT_OK(store->SetJobStatus(closed, store::StatusFiltered, "Filtered: too far"));
  // Nothing has been skipped yet, so there is no earlier place to go back to.
  EXPECT_FALSE(service->UndoSkip(Context(), id));
  for (const std::string& one : {id, closed}) {
    const store::JobRecord before = job(one);
    ASSERT_OK(service->SkipJob(Context(), one, "no"));
    // The second skip must leave the first note alone, or undoing would bring the job back as
    // skipped.
    ASSERT_OK(service->SkipJob(Context(), one, "no, really"));
    ASSERT_OK(service->UndoSkip(Context(), one));
    // The reason for filtering returns together with the status, and the reason for skipping is
    // gone.
    EXPECT_EQ(std::tuple(job(one).Status, job(one).FilteredReason, job(one).SkipReason),
              std::tuple(before.Status, before.FilteredReason, ""));
  }
  // What became of it since is the newer word.
  ASSERT_OK(store->SetJobStatus(id, store::StatusApplied, ""));
  // The note from the loop above still exists, so it is the job's present status that stops the
  // undoing.
  EXPECT_FALSE(service->UndoSkip(Context(), id));
  EXPECT_EQ(job(id).Status, store::StatusApplied);
}

}  // namespace
}  // namespace quillon::pipeline
