// From the dry run to the interview.
#include "store/fixture_internal.h"

namespace quillon::store {
namespace {

// All five texts are filled. Tests that need an attempt without a recorded adapter pass {}
// instead.
const adapters::Identity complete{"greenhouse", "3", "sha", "a", "p"};

struct Applying : StoreTest {
  // An attempt that ended well.
  ApplyRun attempt(std::string jobID, std::string_view mode, const Time& at,
                   const adapters::Identity& adapter = complete) {
    ApplyRun run;
    static_cast<adapters::Identity&>(run) = adapter;
    run.JobID = std::move(jobID);
    run.Mode = mode;
    // `at` is the end of the attempt, and the start lies a minute before it. Tests that compare
    // start times have to allow for that minute.
    run.StartedAt = at - 1min;
    run.FinishedAt = at;
    // Only a submit counts as clicked and sent; a dry run gets false for both.
    run.Clicked = run.Submitted = mode == ApplySubmit;
    return run;
  }
};

TEST_F(Applying, ARunComesBackAsItWas) {
  add("a");
  ApplyRun run = attempt("a", ApplyDryRun, now);
  run.Fields = {{.Label = "Name", .Value = "Ana", .Options = {"x"}}};
  run.ReviewedAdapter = {"reviewed", "1", "", "", ""};
  run.SideEffects = {std::string(EffectUpload)};
  // The picture itself does not come back from the store, so it is cleared again before the
  // comparison, which covers the whole run including its new ID.
  run.Screenshot = "never stored";
  run.ID = must(store->AddApplyRun(run));
  run.Screenshot.clear();
  EXPECT_EQ(must(store->ApplyRun(run.ID)), run);
  EXPECT_TRUE(store->ApplyRun(99).error().is(ErrNotFound));
  // An attempt for a job that does not exist is refused.
  EXPECT_FALSE(store->AddApplyRun(attempt("nowhere", ApplyDryRun, now)));

  // "Nobody knows" and "nothing" are different answers.
  run.SideEffects.reset();
  const int64_t unknown = must(store->AddApplyRun(run));
  run.SideEffects.emplace();
  const int64_t none = must(store->AddApplyRun(run));
  EXPECT_TRUE(must(store->ApplyRun(unknown)).MayHaveSideEffects());
  EXPECT_FALSE(must(store->ApplyRun(none)).MayHaveSideEffects());
  // Adding effects turns the unknown list into a known one. The upload given twice is kept once,
  // and the order of first mention stays.
  must(store->AddApplyRunSideEffects(unknown, {EffectUpload, EffectUpload, EffectClick}));
  EXPECT_EQ(must(store->ApplyRun(unknown)).SideEffects, (std::vector<std::string>{"upload", "click"}));
  EXPECT_TRUE(store->AddApplyRunSideEffects(99, {}).error().is(ErrNotFound));

  // Runs from before there was anything else to say about them.
  sql("DELETE FROM apply_run_meta");
  // This run had a known, empty list a moment ago. Without its meta row the LEFT JOIN answers
  // NULL, and the list is unset again, not empty.
  const ApplyRun old = must(store->ApplyRun(none));
  EXPECT_TRUE(old.IsZero());
  EXPECT_FALSE(old.SideEffects);
  EXPECT_EQ(old.RetryOf, 0);
}

TEST_F(Applying, OnlyACleanDryRunCounts) {
  add("a");
  const int64_t clean = must(store->AddApplyRun(attempt("a", ApplyDryRun, now)));
  // Ends at the same time as the first and differs only in having no adapter. It is the newest
  // clean run because the order goes by id, not by time.
  const int64_t same = must(store->AddApplyRun(attempt("a", ApplyDryRun, now, {})));
  // Three copies of a later, clean attempt, each then spoiled in one way: a field left unfilled,
  // an error, a cancellation. None of them may replace the clean run before them.
  ApplyRun unfilled = attempt("a", ApplyDryRun, now + 1h), failed = unfilled, cancelled = unfilled;
  unfilled.Unfilled = {{.Label = "Visa"}};
  failed.Error = "no such button";
  cancelled.Error = "cancelled";
  must(store->AddApplyRun(unfilled));
  must(store->AddApplyRun(failed));
  const int64_t last = must(store->AddApplyRun(cancelled));

  EXPECT_EQ(must(store->LatestDryRun("a"))->ID, same);
  // Without the demand for a clean run the cancelled one, stored last, is the answer. "b" has no
  // dry run and is just left out.
  EXPECT_EQ(must(store->LatestDryRuns({"a", "b"})).at("a").ID, last);
  EXPECT_EQ(must(store->LatestDryRunFields({"a", "b"})).at("a"), must(store->ApplyRun(last)).Fields);
  JobRecord job = must(store->Job("a"));
  // The time of the clean runs, not the hour later at which the spoiled ones ended.
  EXPECT_EQ(job.DryRunOKAt, now);
  EXPECT_FALSE(job.DryRunPinned) << "the newest clean one recorded no adapter";
  EXPECT_EQ(job.LastApplyMode, "dry_run");
  EXPECT_FALSE(job.LastApplyOK);

  // Valid for a week, and never older than the documents.
  EXPECT_TRUE(job.DryRunValid(now + 168h));
  EXPECT_FALSE(job.DryRunValid(now + 168h + 1ns));
  EXPECT_FALSE(job.ReviewValid(now, true));
  // The documents are now one second newer than the dry run, which ends its validity long before
  // the week is over.
  must(store->SaveTailored("a", {.CreatedAt = now + 1s}));
  EXPECT_FALSE(must(store->Job("a")).DryRunValid(now + 2s));

  // Only the first run has an id this low, so one is marked and `same` stays the latest clean one.
  // The second call finds nothing left to mark and leaves the reason as it was.
  EXPECT_EQ(must(store->InvalidateDryRuns("a", clean, "adapter changed", now)), 1);
  EXPECT_EQ(must(store->InvalidateDryRuns("a", clean, "again", now)), 0);
  EXPECT_EQ(must(store->ApplyRun(clean)).ReviewInvalidatedReason, "adapter changed");
  EXPECT_EQ(must(store->LatestDryRun("a"))->ID, same);
  // The range now covers all five runs, yet only one is changed: the first is marked already, and
  // three were never clean.
  EXPECT_EQ(must(store->InvalidateDryRuns("a", last, "all", now)), 1);
  EXPECT_FALSE(must(store->LatestDryRun("a")));
  EXPECT_TRUE(must(store->Job("a")).DryRunOKAt.isZero());
}

TEST_F(Applying, AViewSaysWhatTheUserMustKnow) {
  add("a");
  // A click without any recorded run is enough for the view to say that the application may have
  // been sent.
  must(store->MarkSubmitClicked("a", now));
  const std::string view = json::write(must(store->Job("a")).View());
  for (const char* part : {R"("score":null)", R"("compensation":null)", R"("reasons":[])", R"("mayHaveBeenSent":true)",
                           R"("lastDryRunAt":null)", R"("requiresDryRun":true)"})
    EXPECT_THAT(view, testing::HasSubstr(part));
  // The first letter is left out of "ailoredAt" so that the name is found with a small and with a
  // capital T.
  EXPECT_THAT(view,
              testing::Not(testing::AnyOf(testing::HasSubstr("tailorActivity"), testing::HasSubstr("ailoredAt"))));
}

TEST_F(Applying, RepairsWhatACrashCutOff) {
  add({posting("clicked"), posting("unpinned"), posting("waiting"), posting("earlier")});
  // "earlier" is left out here: it gets a click below but is never applying, so the recovery must
  // not touch it.
  for (const char* id : {"clicked", "unpinned", "waiting"}) must(store->SetJobStatus(id, StatusApplying, ""));
  // This click is stored with its pin: the dry run it relied on, the adapter that clicked and the
  // one reviewed. The others are marked without one, and SubmitPin answers nothing for them.
  must(store->MarkSubmitClickedAs("clicked", now, {.DryRunID = 4, .Clicking = complete, .Reviewed = {"reviewed"}}));
  must(store->MarkSubmitClicked("unpinned", now - 1h));
  must(store->MarkSubmitClicked("earlier", now));
  EXPECT_EQ(must(store->SubmitPin("clicked"))->DryRunID, 4);
  EXPECT_FALSE(must(store->SubmitPin("unpinned")));
  EXPECT_TRUE(store->MarkSubmitClickedAs("nowhere", now, {}).error().is(ErrNotFound));

  reopen();
  // "waiting" has no click and "earlier" is not applying, which leaves two. "unpinned" comes first
  // because its click is an hour older.
  const auto clicked = must(store->ClickedApplying());
  ASSERT_EQ(clicked.size(), 2u);
  EXPECT_EQ(clicked[0].Job.ID, "unpinned");
  // Without a click nothing can have been sent, so "waiting" goes back to the queue. The two with
  // a click fail instead, since sending them again could apply twice.
  const Recovered recovered = must(store->RecoverApplying("May have been sent", now + 1h));
  EXPECT_EQ(recovered.Requeued, 1);
  EXPECT_EQ(recovered.Failed, 2);
  EXPECT_EQ(status("waiting"), "queued");
  EXPECT_EQ(must(store->Job("waiting")).View().LastApplyKind, "stopped") << "as the queue tells it";
  EXPECT_EQ(status("earlier"), "new");
  EXPECT_EQ(must(store->Job("clicked")).FailReason, "May have been sent");
  // The click mark outlives the recovery, as it is still open whether the application arrived.
  EXPECT_TRUE(must(store->Job("clicked")).SubmitClickedAt);
  // The recovery writes a run for the attempt that was cut off. It starts at the time of the click
  // and takes its adapters from the pin.
  const ApplyRun run = must(store->ApplyRuns("clicked"))[0];
  EXPECT_EQ(run.Error, "May have been sent (the app stopped during the submit)");
  EXPECT_EQ(run.StartedAt, now);
  // Compares only the Identity part of the run, the adapter that clicked.
  EXPECT_TRUE(run == complete);
  EXPECT_EQ(run.ReviewedAdapter.AdapterID, "reviewed");
  EXPECT_EQ(run.SideEffects, std::vector<std::string>{"click"});
  EXPECT_EQ(must(store->LastSubmitClick()), now);
  // No job is applying any more, so a second recovery finds nothing to fail.
  EXPECT_EQ(must(store->RecoverApplying("again", now)).Failed, 0);
  // The pin goes together with the click mark.
  must(store->ClearSubmitClicked("clicked"));
  EXPECT_FALSE(must(store->Job("clicked")).SubmitClickedAt);
  EXPECT_FALSE(must(store->SubmitPin("clicked")));
}

// It is sent again when the user says that the first one never arrived.
TEST_F(Applying, OnlyAConfirmationAfterTheClickIsItsOwn) {
  add({posting("first"), posting("second")});
  for (const char* id : {"first", "second"}) {
    must(store->SetJobStatus(id, StatusApplying, ""));
    must(store->MarkSubmitClicked(id, now));
  }
  // Started 30 seconds before the click and ended 30 seconds after it, so it is the end that makes
  // this run the click's own. The run of "second" ended a day before its click and proves nothing
  // about it.
  must(store->AddApplyRun(attempt("first", ApplySubmit, now + 30s)));
  must(store->AddApplyRun(attempt("second", ApplySubmit, now - 24h)));
  // The recovery has to mark the job as applied without writing over an application that is there
  // already.
  must(store->SaveApplication({.JobID = "first", .AppliedAt = now, .Status = "replied", .Notes = "They called"}));
  EXPECT_EQ(must(store->ClickedApplying()).size(), 1u);
  EXPECT_EQ(must(store->RecoverApplying("May have been sent", now + 1h)).Failed, 1);
  EXPECT_EQ(status("first"), "applied");
  EXPECT_EQ(must(store->Application("first")).Notes, "They called") << "what he knows of it stays";
  EXPECT_EQ(status("second"), "failed");
}

TEST_F(Applying, CountsEachSendingOnce) {
  // Noon leaves room on both sides: a start one minute earlier is still today, while 24 hours
  // earlier is the day before.
  const Time noon = Time::now().startOfDay() + 12h;
  add({posting("both"), posting("run"), posting("auto"), posting("manual"), posting("yesterday"),
       posting("dry", "Engineer", "")});
  must(store->AddApplyRun(attempt("both", ApplySubmit, noon)));
  must(store->SaveApplication({.JobID = "both", .Company = "Acme", .AppliedAt = noon}));
  must(store->AddApplyRun(attempt("run", ApplySubmit, noon)));
  must(store->SaveApplication({.JobID = "auto", .Company = "Globex", .AppliedAt = noon, .Method = "auto"}));
  must(store->SaveApplication({.JobID = "manual", .AppliedAt = noon, .Method = "manual"}));
  must(store->SaveApplication({.JobID = "yesterday", .AppliedAt = noon - 24h}));
  must(store->AddApplyRun(attempt("dry", ApplyDryRun, noon)));
  // "both", "run" and "auto" count once each. The manual application, yesterday's and the dry run
  // do not.
  EXPECT_EQ(must(store->AppliedToday(noon)), 3);
  // Only "auto" was saved with the method "auto".
  EXPECT_EQ(must(store->AutoSentSince(noon)), 1);
  const auto companies = must(store->CompaniesAppliedSince(noon - 1h));
  // Manual applications count here, unlike in AppliedToday, and "manual" has an empty name because
  // it was saved without a company. "run" has no application at all and still gets one. The hour
  // before noon takes in runs that started a minute before it.
  EXPECT_EQ(companies, (std::map<std::string, std::string>{
                           {"both", "Acme"}, {"run", "Acme"}, {"auto", "Globex"}, {"manual", ""}}));
}

TEST_F(Applying, AJobIsAppliedToTogetherWithItsRecordOrNotAtAll) {
  add("a");
  // RecordSentByHand marks the job before it saves the application, so this failure comes between
  // the two. RAISE(FAIL) does not undo earlier statements by itself; that the job is still "new"
  // shows that the whole change was rolled back.
  sql("CREATE TRIGGER full BEFORE INSERT ON applications BEGIN SELECT RAISE(FAIL, 'disk full'); END");
  EXPECT_FALSE(store->RecordSentByHand({.JobID = "a", .AppliedAt = now}, "new"));
  EXPECT_EQ(status("a"), "new");
  sql("DROP TRIGGER full");
  // Here the call succeeds and its answer is false, as the job is "new" and not "queued". The call
  // above, under the trigger, was an error.
  EXPECT_FALSE(must(store->RecordSentByHand({.JobID = "a", .AppliedAt = now}, "queued")));
  EXPECT_TRUE(must(store->RecordSentByHand({.JobID = "a", .AppliedAt = now}, "new")));
  EXPECT_EQ(status("a"), "applied");
  EXPECT_OK(store->Application("a"));
}

TEST_F(Applying, InterviewsBelongToAnApplication) {
  add({posting("a"), posting("b")});
  must(store->SaveApplication(
      {.JobID = "a", .Company = "Acme", .Title = "Engineer", .AppliedAt = now, .Status = "applied"}));
  // No method was given, so this is the default.
  EXPECT_EQ(must(store->Application("a")).Method, "engine");
  EXPECT_TRUE(store->Application("b").error().is(ErrNotFound));
  must(store->SetApplicationStatus("a", AppReplied, "called", now));
  // Changes the status alone; the notes of the call before it must still be there.
  must(store->SetApplicationStatusOnly("a", AppInterview, now));
  EXPECT_EQ(must(store->Application("a")).Notes, "called");
  EXPECT_EQ(store->SetApplicationStatusOnly("b", AppOffer, now).error().text(), "application b: store: not found");
  // One application exists, but all six statuses are in the map, the others with zero.
  EXPECT_EQ(must(store->ApplicationsByStatus()).size(), 6u);

  const Interview open = must(store->SaveInterview({.JobID = "a"}, now));
  EXPECT_EQ(open.Outcome, "pending");
  EXPECT_EQ(open.Company, "Acme");
  EXPECT_FALSE(open.ScheduledAt);
  Interview set = must(store->SaveInterview({.JobID = "a", .ScheduledAt = now + 24h, .Kind = "technical"}, now));
  // `open` has the lower id but no date, so it comes after the dated one. For the same reason it
  // is missing from the upcoming interviews.
  EXPECT_EQ(must(store->Interviews("a")), (std::vector{set, open}));
  EXPECT_EQ(must(store->UpcomingInterviews(now, 10)), std::vector{set});
  set.Outcome = "passed";
  // Saved with its ID, so it is changed and not added. With an outcome it is no longer upcoming,
  // and its creation time stays `now` although the change came an hour later.
  must(store->SaveInterview(set, now + 1h));
  EXPECT_TRUE(must(store->UpcomingInterviews(now, 10)).empty());
  EXPECT_EQ(must(store->AllInterviews())[0].CreatedAt, now);

  EXPECT_EQ(store->SaveInterview({.JobID = "a", .Kind = "tea"}, now).error().text(), "unknown interview type \"tea\"");
  EXPECT_EQ(store->SaveInterview({.JobID = "a", .Outcome = "done"}, now).error().text(),
            "unknown interview outcome \"done\"");
  EXPECT_TRUE(store->SaveInterview({.JobID = "b"}, now).error().is(ErrNotFound));
  // "b" needs an application of its own first. Otherwise the next save would fail for the lack of
  // one, as above, and not because the interview belongs to "a".
  must(store->SaveApplication({.JobID = "b", .AppliedAt = now}));
  set.JobID = "b";
  EXPECT_TRUE(store->SaveInterview(set, now).error().is(ErrNotFound)) << "another application's interview";
  must(store->DeleteInterview(open.ID));
  EXPECT_EQ(must(store->Interviews("a")).size(), 1u);
}

}  // namespace
}  // namespace quillon::store
