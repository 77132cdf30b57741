// What automatic mode applies to next, and what it leaves to the user.
#include "answers/learn.h"
#include "pipeline/applying/dry_runs_internal.h"
#include "pipeline/automatic/auto_jobs_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/queue/twins_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;
using testing::Pair;

struct AutoJobsTest : testing::Test, TestPipeline {
  AutoJobsTest() {
    profile.Automation.Mode = "auto";
    open();
  }
  AutoJobs& jobs() { return *parts().autoJobs; }
  jobs::Job queued(std::string_view company, int64_t score, jobs::Job job = posting("lever", "", "1", "Engineer")) {
    if (job.BoardSlug.empty()) job = posting("lever", company, "1", job.Title);
    job.Company = company;
    EXPECT_OK(parts().tailoring->ensureTailored(Context(), profile, put(job, store::StatusQueued, score)));
    return job;
  }
  std::string next() {
    const auto job = jobs().next(profile, {});
    return job ? job->Job.Company : "";
  }
  // A dry run of this job, just now.
  void dryRun(const std::string& id, store::ApplyRun run) {
    clock.advance(1s);
    run.JobID = id;
    run.Mode = store::ApplyDryRun;
    run.StartedAt = run.FinishedAt = clock.now();
    ASSERT_OK(store->AddApplyRun(run));
  }
  void applied(const jobs::Job& job) {
    ASSERT_OK(store->SaveApplication({.JobID = job.ID, .Company = job.Company, .AppliedAt = clock.now()}));
    ASSERT_OK(store->SetJobStatus(job.ID, store::StatusApplied, ""));
  }
  std::vector<std::pair<std::string, std::string>> left() {
    std::vector<std::pair<std::string, std::string>> left;
    const auto listed = service->ApplyYourselfJobs(Context());
    EXPECT_OK(listed);
    for (const YourselfJob& one : *listed) left.emplace_back(one.Job.Company, one.Reason);
    return left;
  }
};

TEST_F(AutoJobsTest, ChoosesTheBestThatMayBeSent) {
  struct Case {
    const char* company;
    std::function<void(const jobs::Job&)> change;
  };
  const Case cases[] = {
      {"clicked", [&](const jobs::Job& job) { ASSERT_OK(store->MarkSubmitClicked(job.ID, clock.now())); }},
      {"marked", [&](const jobs::Job& job) { jobs().leaveToUser(job.ID, YourselfForm); }},
      {"plain", [&](const jobs::Job& job) { ASSERT_OK(service->PrepareResume(Context(), job.ID, "default")); }},
      {"unknown",
       [&](const jobs::Job&) { applier->Known = [](const jobs::Job& job) { return job.Company != "unknown"; }; }},
      {"dealbreaker",
       [&](const jobs::Job& job) {
         ASSERT_OK(store->SetScore(job.ID, {.Score = 90, .Dealbreaker = true}, store::StatusQueued, ""));
       }},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.company);
    const jobs::Job job = queued(c.company, 90);
    EXPECT_EQ(next(), c.company);
    c.change(job);
    EXPECT_EQ(next(), "");
  }
  queued("", 90);
  queued("poor", 74);
  EXPECT_EQ(next(), "");
  queued("good", 75);
  queued("better", 80);
  EXPECT_EQ(next(), "better");
  EXPECT_EQ(jobs().next(profile, {"lever:better:1"})->Job.Company, "good");
}

TEST_F(AutoJobsTest, SparesACompanyAfterAnApplication) {
  applied(queued("ACME, Inc.", 70, posting("lever", "acme", "1", "Designer")));
  queued("Acme Ltd", 90, posting("gupy", "acme", "2", "Engineer"));
  EXPECT_EQ(next(), "");
  profile.Automation.CompanyLimit = 2;
  EXPECT_EQ(next(), "Acme Ltd");

  // The same opening on another board isn't another one.
  jobs::Job twin = posting("gupy", "acme", "2", "Engineer");
  twin.Source = "lever";
  twin.ID = "lever:acme:3";
  twin.Company = "Acme Ltd";
  applied(queued("Acme Ltd", 70, twin));
  profile.Automation.CompanyLimit = 1;
  clock.advance(31 * 24h);
  EXPECT_EQ(next(), "") << "not even when the company has had its rest";
  ASSERT_OK(store->SetJobStatus(twin.ID, store::StatusSkipped, "not for me"));
  EXPECT_EQ(next(), "");
  ASSERT_OK(store->SetJobStatus(twin.ID, store::StatusFiltered, ClosedReason));
  EXPECT_EQ(next(), "Acme Ltd");
  ASSERT_OK(store->SetJobStatus(twin.ID, store::StatusApplying, ""));
  ASSERT_OK(store->MarkSubmitClickedAs(twin.ID, clock.now(), {}));
  ASSERT_OK(store->SetJobStatus(twin.ID, store::StatusFailed, "no confirmation"));
  EXPECT_EQ(next(), "") << "it may have been sent there";
}

TEST_F(AutoJobsTest, KnowsAnOpeningWhoseBoardsNameItsPlaceDifferently) {
  profile.Automation.CompanyLimit = 2;
  jobs::Job found = posting("linkedin", "", "4012345678", "Backend Engineer");
  found.Company = "Acme";
  found.Location = "Greater Lisbon";
  ASSERT_OK(store->UpsertJobs({found}, clock.now()));
  queued("Acme, Inc.", 90, posting("lever", "acme", "1", "Backend Engineer"));
  EXPECT_EQ(next(), "Acme, Inc.");
  ASSERT_OK(service->SkipJob(Context(), found.ID, "not for me"));
  EXPECT_EQ(next(), "");
  ASSERT_OK(store->SetJobStatus(found.ID, store::StatusNew, ""));
  ASSERT_OK(service->MarkApplied(Context(), found.ID, ""));
  EXPECT_EQ(next(), "");

  // In another town it is another one.
  jobs::Job porto = posting("lever", "acme", "2", "Backend Engineer");
  porto.Location = "Porto, Portugal";
  queued("Acme", 80, porto);
  EXPECT_EQ(next(), "Acme");
}

TEST_F(AutoJobsTest, KnowsAnOpeningThatIsPostedUnderTwoNames) {
  jobs::Job group = posting("lever", "tp", "1", "Backend Engineer, Metals");
  group.DescriptionText = "We make steel. Site: Three Bridges Metal.";
  queued("TP Group", 90, group);
  jobs::Job factory = posting("gupy", "bridges", "2", "Backend Engineer");
  factory.Company = "Three Rivers Metal Ltd.";
  put(factory);
  applied(factory);
  EXPECT_EQ(next(), "TP Group");
  factory.Company = "Three Bridges Metal Ltd.";
  put(factory, store::StatusApplied);
  EXPECT_EQ(next(), "");
}

TEST_F(AutoJobsTest, NothingLeavesTheQueueForANewerWish) {
  const auto notes = [&] { return service->ListQueue(Context())->at(0).Against; };
  jobs::Job office = posting("lever", "acme", "1", "Engineer");
  office.WorkMode = "onsite";
  const jobs::Job acme = queued("acme", 90, office);
  EXPECT_EQ(next(), "acme");
  EXPECT_THAT(notes(), ElementsAre());

  // Trying a wish out costs nothing.
  profile.Preferences.WorkMode = "remote";
  EXPECT_EQ(next(), "");
  EXPECT_THAT(notes(), ElementsAre("On-site (you want remote)"));
  profile.Preferences.WorkMode.clear();
  EXPECT_EQ(next(), "acme");

  profile.Preferences.ExcludedCompanies = {"acme"};
  EXPECT_EQ(next(), "");
  EXPECT_EQ(job(acme.ID).Status, store::StatusQueued);
  EXPECT_THAT(notes(), ElementsAre("On your excluded companies · acme"));
  ASSERT_OK(service->QueueForReview(Context(), acme.ID));
  ASSERT_TRUE(becomes([&] { return parts().tailoring->tailorActivity(acme.ID).empty(); }));
  EXPECT_EQ(next(), "acme") << "he wants this one all the same";
  EXPECT_THAT(notes(), ElementsAre());

  // That he wants it against one wish says nothing of the next one, nor of one that he has had anew since.
  profile.Preferences.SalaryMin = 165000;
  profile.Preferences.SalaryCurrency = "USD";
  clock.advance(1s);
  office.Pay = jobs::Compensation{75000, 95000, "USD", "year"};
  office.Company = "acme";
  ASSERT_OK(store->UpsertJobs({office}, clock.now()));
  EXPECT_THAT(notes(), ElementsAre("Pays less than you want"));
  // His own "Send" asks once.
  ASSERT_OK(service->ApplyJobs(Context(), {acme.ID}, "submit"));
  EXPECT_THAT(notes(), ElementsAre());
}

TEST_F(AutoJobsTest, NotesWhatWasAddedByHandToo) {
  jobs::Job own = posting("manual", "acme", "1", "Engineer");
  queued("acme", 90, own);
  profile.Preferences.ExcludedCompanies = {"acme"};
  EXPECT_THAT(service->ListQueue(Context())->at(0).Against, ElementsAre("On your excluded companies · acme"));
  EXPECT_EQ(next(), "");
}

TEST_F(AutoJobsTest, TellsWhatItLeavesToTheUser) {
  EXPECT_THAT(left(), ElementsAre());
  const jobs::Job review = queued("review", 95), form = queued("form", 90);
  queued("fine", 85);
  jobs::Job reserved = posting("lever", "reserved", "1", "Engineer");
  reserved.Title = "Engineer (vaga exclusiva para PCD)";
  queued("reserved", 80, reserved);
  dryRun(review.ID, {.RetryOf = 1});
  jobs().leaveToUser(review.ID, YourselfReview);
  jobs().leaveToUser(form.ID, YourselfLogin);
  jobs().leaveToUser(form.ID, YourselfForm);
  const auto expected = ElementsAre(Pair("review", "review"), Pair("form", "form"), Pair("reserved", "eligibility"));
  EXPECT_THAT(left(), expected);
  open();
  EXPECT_THAT(left(), expected);
  EXPECT_EQ(service->GetAutoStatus(Context())->ApplyYourself, 3);

  // What has changed is judged anew.
  profile.Preferences.PCD = "yes";
  EXPECT_THAT(left(), testing::SizeIs(2));
  profile.Preferences.PCD.clear();
  clock.advance(1s);
  reserved.Title = "Engineer";
  ASSERT_OK(store->UpsertJobs({reserved}, clock.now()));
  EXPECT_THAT(left(), testing::SizeIs(2));

  // The adapter that made the dry run is installed now.
  EXPECT_EQ(next(), "review");
  applier->Known = [](const jobs::Job& job) { return job.Company != "form"; };
  EXPECT_THAT(left(), ElementsAre(Pair("form", "unsupported")));
  applier->Ready = [](const jobs::Job& job) { return job.Company != "fine" && !job.FromLink; };
  jobs::Job linked = posting("lever", "linked", "1", "Engineer");
  linked.FromLink = true;
  queued("linked", 82, linked);
  EXPECT_THAT(left(),
              ElementsAre(Pair("form", "unsupported"), Pair("fine", "unsupported"), Pair("linked", "unlisted")));
}

TEST_F(AutoJobsTest, GoesOnOnceWhatMustBeAnsweredIs) {
  const jobs::Job job = queued("acme", 90);
  dryRun(job.ID, {.Fields = {{.Label = "Shoe size", .FieldType = "text", .Required = true, .NeedsReview = true},
                             {.Label = "School", .FieldType = "select", .NeedsReview = true}}});
  EXPECT_EQ(next(), "");
  profile = answers::Learn(profile, {{.Label = "Shoe size", .FieldType = "text", .Value = "38"}}).Profile;
  EXPECT_EQ(next(), "acme") << "the other one may stay blank";
}

TEST_F(AutoJobsTest, TriesAFormAgainOnceTheProfileTellsWhatWasMissing) {
  const jobs::Job job = queued("acme", 90);
  dryRun(job.ID, {.Fields = {{.Label = "Phone", .FieldType = "tel", .Required = true, .NeedsReview = true}}});
  jobs().leaveToUser(job.ID, YourselfForm);
  profile.Basics.Phone = "";
  EXPECT_THAT(left(), ElementsAre(Pair("acme", "form")));
  EXPECT_EQ(next(), "");
  profile.Basics.Phone = "+351 912 345 678";
  EXPECT_THAT(left(), ElementsAre());
  EXPECT_EQ(next(), "acme");
}

TEST_F(AutoJobsTest, LeavesAnotherLevelAndLowPayToTheUser) {
  queued("senior", 95, posting("lever", "senior", "1", "Senior Engineer"));
  queued("junior", 90, posting("lever", "junior", "1", "Junior Engineer"));
  jobs::Job poor = posting("lever", "poor", "1", "Engineer");
  poor.Pay = jobs::Compensation{75000, 95000, "USD", "year"};
  queued("poor", 85, poor);
  EXPECT_THAT(left(), ElementsAre());
  profile.Preferences.Seniority = {"senior"};
  profile.Preferences.SalaryMin = 165000;
  profile.Preferences.SalaryCurrency = "USD";
  EXPECT_THAT(left(), ElementsAre(Pair("junior", "level"), Pair("poor", "pay")));
  EXPECT_EQ(next(), "senior");
  EXPECT_EQ(jobs().next(profile, {"lever:senior:1"}), std::nullopt);

  ASSERT_OK(service->QueueForReview(Context(), "lever:junior:1"));
  ASSERT_TRUE(becomes([&] { return parts().tailoring->tailorActivity("lever:junior:1").empty(); }));
  EXPECT_THAT(left(), ElementsAre(Pair("poor", "pay"))) << "he wants the other one all the same";
}

TEST_F(AutoJobsTest, TriesAgainWhereTheUserGotPastAWall) {
  const jobs::Job form = queued("form", 90), portal = queued("portal", 80, posting("gupy", "portal", "1", "Engineer"));
  dryRun(form.ID, {});
  clock.advance(1s);
  // Sending met the wall, after a dry run that hadn't.
  ASSERT_OK(store->AddApplyRun({.JobID = form.ID,
                                .Mode = std::string(store::ApplySubmit),
                                .StartedAt = clock.now(),
                                .FinishedAt = clock.now(),
                                .Error = "a captcha"}));
  jobs().leaveToUser(form.ID, YourselfCaptcha);
  jobs().leaveToUser(portal.ID, YourselfLogin);
  EXPECT_THAT(left(), ElementsAre(Pair("form", "captcha"), Pair("portal", "login")));
  EXPECT_EQ(next(), "");
  dryRun(form.ID, {});
  EXPECT_THAT(left(), ElementsAre(Pair("portal", "login")));
  EXPECT_EQ(next(), "form");

  service->SignedIn("lever");
  EXPECT_THAT(left(), testing::SizeIs(1));
  service->SignedIn("gupy");
  EXPECT_THAT(left(), ElementsAre());
}

}  // namespace
}  // namespace quillon::pipeline
