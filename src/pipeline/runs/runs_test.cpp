/*
 * Runs the whole pipeline against made-up boards, service, renderer and clock, and checks the
 * returned record, the stored jobs and the events that the page gets. RunTest sets up two boards
 * with four jobs; a test changes their answers through hooks, opens the pipeline and then starts
 * runs. InterruptedRunTest repeats a run with a cancellation or an exception at each place listed
 * in `interruptions`. RecheckTest makes one board's search unready, so that a second, short run
 * follows in the background. The last test opens the service on what an earlier process left in
 * the store.
 */
#include "net/http.h"
#include "pipeline/background_internal.h"
#include "pipeline/runs/runs_internal.h"
#include "pipeline/test_pipeline.h"
#include "store/profile_records.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

// How the runs ended, as the page heard it.
std::vector<std::string> endings(const TestPipeline& pipeline) {
  // Each run that was started sends one event with such a stage, so the size of the list also
  // tells how many runs have ended.
  std::vector<std::string> stages;
  for (const auto& event : pipeline.events.all("pipeline:progress"))
    if (const auto stage = event["stage"].string(); stage == "done" || stage == "error" || stage == "cancelled")
      stages.emplace_back(stage);
  return stages;
}

// Two boards with three jobs for the candidate and one that isn't, and one whose description must be read.
struct RunTest : testing::Test {
  TestPipeline pipeline;
  std::function<void()> onStoring;  // while a board is being stored

  RunTest() {
    pipeline.client->OnClassify =
        [this](const Context&, const std::vector<std::string>& titles) -> Result<tasks::ClassifyTitlesResponse> {
      // This title stands on the initech board alone. Its classification therefore shows that this
      // board is being stored at the moment.
      if (onStoring && std::ranges::count(titles, "Backend Engineer (Payments)")) onStoring();
      return classified(titles);
    };
    // Onsite in Tokyo: the rules set this one aside because of its place.
    jobs::Job far = posting("lever", "acme", "2", "Backend Engineer");
    far.Location = "Tokyo, Japan";
    far.WorkMode = "onsite";
    jobs::Job bare = posting("greenhouse", "initech", "1", "Senior Backend Engineer");
    // Without a text and marked as pending, this posting must have its description read before it
    // can be judged.
    bare.DetailsPending = true;
    bare.DescriptionText = "";
    pipeline.boards->Read["lever:acme"] = {.Jobs = {posting("lever", "acme", "1", "Backend Engineer"), far}};
    pipeline.boards->Read["greenhouse:initech"] = {
        .Jobs = {bare, posting("greenhouse", "initech", "2", "Backend Engineer (Payments)")}};
    pipeline.enable({{"lever", "acme"}, {"greenhouse", "initech"}});
  }
};

TEST_F(RunTest, LeadsFromBoardsToTheReviewQueue) {
  pipeline.open();
  const auto run = pipeline->RunPipeline(Context());
  ASSERT_OK(run);
  EXPECT_EQ(run->Boards, 2);
  EXPECT_EQ(run->BoardsDone, 2);
  // Four postings are fetched and all are new. Tokyo is filtered out, which leaves three to be
  // scored, tailored and queued; one of them needed its description.
  EXPECT_EQ(run->Fetched, 4);
  EXPECT_EQ(run->NewJobs, 4);
  EXPECT_EQ(run->Filtered, 1);
  EXPECT_EQ(run->Details, 1);
  EXPECT_EQ(run->Scored, 3);
  EXPECT_EQ(run->Tailored, 3);
  EXPECT_EQ(run->Queued, 3);
  EXPECT_THAT(run->Errors, ElementsAre());
  // The stored record must equal the returned one in everything, so it has to be written after the
  // last count has changed.
  EXPECT_EQ(*pipeline.store->LastPipelineRun(), *run);
  EXPECT_FALSE(pipeline->Running());

  EXPECT_EQ(pipeline.job("lever:acme:1").Status, store::StatusQueued);
  EXPECT_EQ(pipeline.job("greenhouse:initech:1").Status, store::StatusQueued);
  EXPECT_EQ(pipeline.job("greenhouse:initech:1").Job.DescriptionText, "Details of Senior Backend Engineer");
  EXPECT_EQ(pipeline.job("lever:acme:2").Status, store::StatusFiltered);
  EXPECT_THAT(pipeline.job("lever:acme:2").FilteredReason, HasSubstr("Tokyo"));

  const auto lines = pipeline.events.progress();
  EXPECT_THAT(lines, testing::IsSupersetOf({"discover: Checking 2 boards", "prefilter: 1 of 4 new jobs filtered out",
                                            "details: Reading 1 job descriptions", "triage: Screening 3 jobs",
                                            "triage: 0 of 3 jobs set aside by AI triage", "score: 3 scored"}));
  EXPECT_EQ(lines.back(), "done: 4 new, 3 scored, 3 queued");
  EXPECT_EQ(pipeline.events.last("pipeline:progress")["passed"].number(), "3");

  // Nothing is read twice within half an hour, and nothing is asked of the service again.
  const int scored = pipeline.client->calls("quick");
  // Both boards were read a moment ago on a clock that stands still, so this run skips them and
  // the number of boards read stays at two.
  const auto second = pipeline->RunPipeline(Context());
  ASSERT_OK(second);
  EXPECT_EQ(second->BoardsSkipped, 2);
  EXPECT_EQ(pipeline.boards->boardsRead().size(), 2u);
  EXPECT_THAT(pipeline.events.progress(),
              testing::Contains("discover: Checking 0 boards (2 checked recently are skipped)"));
  // Forty minutes are more than the half hour, so the boards are read again. All four postings are
  // known by now: nothing is new, and neither scoring nor triage is asked again.
  pipeline.clock.advance(40min);
  const auto third = pipeline->RunPipeline(Context());
  ASSERT_OK(third);
  EXPECT_EQ(third->Fetched, 4);
  EXPECT_EQ(third->NewJobs, 0);
  EXPECT_EQ(pipeline.client->calls("quick"), scored);
  EXPECT_EQ(pipeline.client->calls("triage"), 1);
  EXPECT_THAT(endings(pipeline), ElementsAre("done", "done", "done"));
}

// Every place where a run calls somebody: what happens there is up to the test.
struct Interruption {
  // `where` becomes part of the test's name. `at` installs a hook that calls the given function
  // when the run gets to that place.
  const char* where;
  std::function<void(RunTest&, std::function<void()>)> at;
};
const Interruption interruptions[] = {
    {"boards",
     [](RunTest& test, std::function<void()> strike) {
       test.pipeline.boards->OnRead = [=](const Context&, const jobs::Board&) { strike(); };
     }},
    {"storing", [](RunTest& test, std::function<void()> strike) { test.onStoring = std::move(strike); }},
    {"details",
     [](RunTest& test, std::function<void()> strike) {
       test.pipeline.boards->OnDetails = [=](const Context&, const jobs::Job& job) {
         // The job goes back without a text after the strike. What counts here is the
         // interruption, not the description.
         strike();
         return job;
       };
     }},
    {"triage",
     [](RunTest& test, std::function<void()> strike) {
       test.pipeline.client->OnTriage = [=](const Context& context,
                                            const tasks::TriageJobsRequest&) -> Result<tasks::TriageJobsResponse> {
         // Strikes first and checks the context afterwards. So a cancellation makes this very call
         // fail, as it would with the real service, while a strike that does nothing lets the call
         // succeed.
         strike();
         TRY(context.check());
         return tasks::TriageJobsResponse();
       };
     }},
    {"score",
     [](RunTest& test, std::function<void()> strike) {
       test.pipeline.client->OnScore = [=](const Context& context,
                                           const jobs::Job&) -> Result<tasks::ScoreJobResponse> {
         strike();
         TRY(context.check());
         return tasks::ScoreJobResponse{.Score = 80, .Reasons = {"fits"}};
       };
     }},
    {"tailor",
     [](RunTest& test, std::function<void()> strike) {
       test.pipeline.client->OnTailor = [=](const Context& context,
                                            const jobs::Job&) -> Result<tasks::TailorResumeResponse> {
         strike();
         TRY(context.check());
         return tasks::TailorResumeResponse();
       };
     }},
    {"render", [](RunTest& test, std::function<void()> strike) {
       test.pipeline.renderer->OnRender = [=](const Context& context) {
         strike();
         return context.check();
       };
     }}};

struct InterruptedRunTest : RunTest, testing::WithParamInterface<Interruption> {
  // Afterwards a run must reach its end as if nothing had been.
  void expectNextRunWorks() {
    // Puts a harmless hook in the place of the one that strikes; otherwise the next run would be
    // interrupted as well.
    GetParam().at(*this, [] {});
    // An hour is beyond the time in which a board counts as recently read.
    pipeline.clock.advance(1h);
    const auto next = pipeline->RunPipeline(Context());
    ASSERT_OK(next);
    EXPECT_THAT(next->Errors, ElementsAre());
    for (const char* id : {"lever:acme:1", "greenhouse:initech:1", "greenhouse:initech:2"}) {
      const auto job = pipeline.job(id);
      // Tailored is accepted too. If the first run was broken off after a job got its documents
      // but before the queue stage, no later run queues it, since queueStage takes just the IDs
      // that its own run has tailored.
      EXPECT_TRUE(job.Status == store::StatusQueued || job.Status == store::StatusTailored) << id << " " << job.Status;
      EXPECT_TRUE(job.HasTailored) << id;
      // An interruption while documents were being made may have left a draft. The next run must
      // have used it up or removed it.
      EXPECT_EQ(pipeline.parts().common.store.TailorDraft(id)->has_value(), false) << id;
    }
  }
};

TEST_P(InterruptedRunTest, EndsAsCancelled) {
  std::atomic<bool> struck = false;
  // The strike cancels from within the run's own work, at a point where the run holds its place.
  // CancelPipeline must therefore return without waiting for the run to end.
  GetParam().at(*this, [&] {
    struck = true;
    EXPECT_OK(pipeline->CancelPipeline(Context()));
  });
  pipeline.open();
  const auto run = pipeline->RunPipeline(Context());
  // A cancelled run is a success with `Cancelled` set. Errors that come from the cancellation are
  // dropped, so the record stays without lines.
  ASSERT_OK(run);
  EXPECT_TRUE(struck);
  EXPECT_TRUE(run->Cancelled);
  EXPECT_THAT(run->Errors, ElementsAre());
  EXPECT_EQ(pipeline.events.progress().back(), "cancelled: Run cancelled");
  EXPECT_THAT(endings(pipeline), ElementsAre("cancelled"));
  const auto counts = *pipeline.store->CountByStatus();
  // No job may bear the blame for the cancellation: neither a failure nor a skip may be written on
  // it.
  for (const std::string_view status : {store::StatusTailorFailed, store::StatusFailed, store::StatusSkipped})
    EXPECT_EQ(counts.at(std::string(status)), 0) << status;
  expectNextRunWorks();
}

TEST_P(InterruptedRunTest, EndsAsFailedByAnException) {
  // The exception has to get through to the caller, but not before the record is closed, the place
  // for the next run is free and the page has heard "error".
  GetParam().at(*this, [] { throw std::runtime_error("a fault of the program"); });
  pipeline.open();
  EXPECT_THROW((void)pipeline->RunPipeline(Context()), std::runtime_error);
  EXPECT_FALSE(pipeline->Running());
  EXPECT_THAT(endings(pipeline), ElementsAre("error"));
  const auto last = *pipeline.store->LastPipelineRun();
  ASSERT_TRUE(last);
  // The clock hasn't moved, so the end has the same time as the start. What matters is that it was
  // written at all.
  EXPECT_EQ(last->FinishedAt, testStart);
  EXPECT_THAT(last->Errors, testing::Contains("internal error: the run stopped (a crash report was saved)"));
  expectNextRunWorks();
}

INSTANTIATE_TEST_SUITE_P(Everywhere, InterruptedRunTest, testing::ValuesIn(interruptions),
                         [](const auto& info) { return std::string(info.param.where); });

TEST_F(RunTest, IsRefusedWhileAnotherOneRuns) {
  std::optional<Error> refused;
  pipeline.boards->OnRead = [&](const Context&, const jobs::Board&) {
    // Starts a second run from inside the first, while `running_` is set. It is refused before it
    // stores a record or sends an event, and so the page hears of one ending.
    if (auto second = pipeline->RunPipeline(Context()); !second) refused = second.error();
    EXPECT_TRUE(pipeline->Running());
  };
  pipeline.open();
  ASSERT_OK(pipeline->RunPipeline(Context()));
  ASSERT_TRUE(refused);
  EXPECT_EQ(refused->text(), "pipeline: a run is already in progress");
  EXPECT_THAT(endings(pipeline), ElementsAre("done"));
}

TEST_F(RunTest, HasEndedForWhoeverHearsOfItsEnd) {
  std::vector<bool> running;
  // Looks at the state in the very moment when "done" is sent. The entry is false if the run has
  // given up its place and its record can be found.
  pipeline.program->OnEmit = [&](std::string_view, const std::string& payload) {
    if (text::contains(payload, "\"stage\":\"done\""))
      running.push_back(pipeline->Running() || !*pipeline.store->LastPipelineRun());
  };
  pipeline.open();
  ASSERT_OK(pipeline->RunPipeline(Context()));
  EXPECT_THAT(running, ElementsAre(false));
}

TEST_F(RunTest, TellsProblemsAndGoesOn) {
  const std::vector<std::string>& reported = pipeline.program->RunErrors;
  pipeline.boards->Read["lever:gone"].Err = Error("lever:gone: HTTP 500");
  // Having no network is kept apart from the HTTP error: both become lines of the record, but only
  // the HTTP error is passed on to the program's error reports.
  pipeline.boards->Read["lever:offline"].Err = errorf("lever:offline: dial: {}", net::ErrNoSuchHost);
  pipeline.enable({{"lever", "acme"}, {"lever", "gone"}, {"lever", "offline"}});
  pipeline.client->OnTriage = [](const Context&, const tasks::TriageJobsRequest&) { return fail("busy"); };
  pipeline.open();
  const auto run = pipeline->RunPipeline(Context());
  ASSERT_OK(run);
  EXPECT_THAT(run->Errors, ElementsAre("lever:gone: HTTP 500", "lever:offline: dial: no such host",
                                       "AI triage: busy (the jobs are scored without it)"));
  EXPECT_THAT(reported, ElementsAre("lever:gone: HTTP 500", "AI triage: busy (the jobs are scored without it)"));
  // Counts both boards, the offline one too. The failed triage isn't among the troubles.
  EXPECT_THAT(run->Troubles, ElementsAre(Pair("board_unread", 2)));
  // With initech not enabled, acme's first job is the one that passes the rules. It is scored
  // although triage failed.
  EXPECT_EQ(run->Scored, 1);
  // What failed is read again by the next run.
  ASSERT_OK(pipeline->RunPipeline(Context()));
  // acme was read well a moment ago and is skipped. A board that failed doesn't count as read, so
  // the other two are asked again.
  EXPECT_THAT(pipeline.boards->boardsRead(),
              ElementsAre("lever:acme", "lever:gone", "lever:offline", "lever:gone", "lever:offline"));
}

TEST_F(RunTest, TellsOnceOfASiteThatIsBusy) {
  // Three boards of one site and one description of another give no answer. That makes two lines,
  // one for each source, and not four.
  for (const auto board : {"workable:a", "workable:b", "workable:c"})
    pipeline.boards->Read[board].Err = errorf("{}: {}", board, ats::ErrNoAnswer);
  pipeline.enable({{"workable", "a"}, {"workable", "b"}, {"workable", "c"}, {"greenhouse", "initech"}});
  pipeline.boards->OnDetails = [](const Context&, const jobs::Job&) { return fail(ats::ErrNoAnswer); };
  pipeline.open();
  const auto run = pipeline->RunPipeline(Context());
  ASSERT_OK(run);
  const std::string busy = ats::ErrNoAnswer.text();
  // The lines come in the order of the source names, because tellResting goes through a map.
  EXPECT_THAT(run->Errors,
              ElementsAre("greenhouse: " + busy + ": 1 job descriptions", "workable: " + busy + ": 3 boards"));
  // Counted by lines, like the errors above: one for greenhouse and one for workable.
  EXPECT_THAT(run->Troubles, ElementsAre(Pair("site_busy", 2)));
  EXPECT_THAT(pipeline.program->RunErrors, ElementsAre()) << "nobody can mend that";
  // The initech job that came with its text doesn't depend on the busy site and is still scored.
  EXPECT_EQ(run->Scored, 1);
}

TEST_F(RunTest, EndsAsFailedWhenTheDatabaseDoes) {
  // Closes the store while boards are being read. What was found can't be stored then, which is
  // the kind of failure that ends a run instead of becoming a line.
  pipeline.boards->OnRead = [&](const Context&, const jobs::Board&) { EXPECT_OK(pipeline.store->Close()); };
  pipeline.open();
  const auto run = pipeline->RunPipeline(Context());
  ASSERT_FALSE(run);
  EXPECT_THAT(endings(pipeline), ElementsAre("error"));
  // The place is given up whatever comes of writing the last record.
  EXPECT_FALSE(pipeline->Running());
}

TEST_F(RunTest, NeverOverwritesWhatTheUserDid) {
  // Each time the service looks at a job, the user has just skipped it.
  const auto skip = [&](std::string_view id) { EXPECT_OK(pipeline->SkipJob(Context(), id, "not for me")); };
  pipeline.client->OnTriage = [&](const Context&, const tasks::TriageJobsRequest& request) {
    tasks::TriageJobsResponse response;
    // Triage rejects the first job just as the user skips it. The verdict must not replace his
    // decision with a filter reason.
    for (const auto& job : request.Jobs)
      response.Results.push_back(
          {.ID = job.ID, .Verdict = job.ID == "lever:acme:1" ? "fail" : "pass", .DecidedBy = "ai"});
    skip("lever:acme:1");
    return response;
  };
  pipeline.client->OnScore = [&](const Context&, const jobs::Job& job) {
    // The second job is skipped while it is being scored, and the third, below, while its
    // documents are made. So each of the three stages meets a job that has changed under its
    // hands.
    if (job.ID == "greenhouse:initech:1") skip(job.ID);
    return tasks::ScoreJobResponse{.Score = 90, .Reasons = {"fits"}};
  };
  pipeline.client->OnTailor = [&](const Context&, const jobs::Job& job) {
    skip(job.ID);
    return tasks::TailorResumeResponse();
  };
  pipeline.open();
  ASSERT_OK(pipeline->RunPipeline(Context()));
  for (const char* id : {"lever:acme:1", "greenhouse:initech:1", "greenhouse:initech:2"}) {
    EXPECT_EQ(pipeline.job(id).Status, store::StatusSkipped) << id;
    // The reason is checked as well: a stage that wrote the same status again could still have
    // wiped out the user's words.
    EXPECT_EQ(pipeline.job(id).SkipReason, "not for me") << id;
  }
}

TEST_F(RunTest, FollowsAProfileThatChangesMeanwhile) {
  pipeline.client->OnScore = [&](const Context&, const jobs::Job&) {
    // Makes the Tokyo job acceptable in the middle of scoring. The run compares the profiles
    // before tailoring and judges the jobs again, but its own screening is over by then, so the
    // job just becomes new.
    pipeline.profile.Preferences.Locations = {"Tokyo, Japan"};
    return tasks::ScoreJobResponse{.Score = 90, .Reasons = {"fits"}};
  };
  pipeline.renderer->OnRender = [&](const Context&) {  // of the first job's documents
    // Changes the name while the first documents are made. tailorStage reads the profile for each
    // job, so a later job must already carry the new name.
    pipeline.profile.Basics.Name = "Nora Vale-Stone";
    return Result<void>();
  };
  pipeline.open();
  ASSERT_OK(pipeline->RunPipeline(Context()));
  EXPECT_EQ((*pipeline.store->Tailored("lever:acme:1"))->Resume.Name, "Nora Vale-Stone");
  EXPECT_EQ(pipeline.job("lever:acme:2").Status, store::StatusNew);  // in Tokyo: for the next run
}

// A first search takes long, and shows him what he forgot to say.
TEST_F(RunTest, TriageGoesByWhatTheUserWantsNow) {
  // Sets the wish after the run has taken its profile. The first triage request must have it all
  // the same.
  onStoring = [&] { pipeline.profile.Preferences.SalaryMin = 50'000; };
  std::vector<int64_t> asked;
  pipeline.client->OnTriage = [&](const Context&, const tasks::TriageJobsRequest& request) {
    asked.push_back(request.Preferences.SalaryMin);
    // The wish changes again before the answer is back. That answer says "fail" for each job, as
    // 50,000 is more than 40,000, but it was given for wishes that no longer hold.
    pipeline.profile.Preferences.SalaryMin = 40'000;
    tasks::TriageJobsResponse response;
    const char* verdict = request.Preferences.SalaryMin > 40'000 ? "fail" : "pass";
    for (const auto& job : request.Jobs) response.Results.push_back({.ID = job.ID, .Verdict = verdict});
    return response;
  };
  pipeline.open();
  const auto run = pipeline->RunPipeline(Context());
  ASSERT_OK(run);
  // The outdated verdicts are thrown away and triage is asked a second time. With 40,000 each job
  // passes, so none is filtered and three are scored.
  EXPECT_THAT(asked, ElementsAre(50'000, 40'000));
  EXPECT_EQ(run->AIFiltered, 0);
  EXPECT_EQ(run->Scored, 3);
}

TEST_F(RunTest, JudgesByTheProfilesTitlesWhenItNamesNoRoles) {
  // A role of blanks alone counts as no role. The titles in the profile decide instead: the
  // engineer's job passes and the Account Executive is filtered.
  pipeline.profile.Preferences.TargetRoles = {" "};
  pipeline.boards->Read["lever:acme"].Jobs.push_back(posting("lever", "acme", "3", "Account Executive"));
  pipeline.open();
  ASSERT_OK(pipeline->RunPipeline(Context()));
  EXPECT_EQ(pipeline.job("lever:acme:1").Status, store::StatusQueued);
  EXPECT_THAT(pipeline.job("lever:acme:3").FilteredReason, HasSubstr("Account Executive"));
}

TEST_F(RunTest, KeepsToItsBudget) {
  store::Settings settings = TestPipeline::defaults();
  // In the "auto" mode a fixed number would replace the user's limit, and the 2 below would have
  // no effect.
  settings.ScoreBudgetMode = "manual";
  settings.MaxScorePerRun = 2;
  settings.AITriage = false;
  pipeline.enable({{"lever", "acme"}, {"greenhouse", "initech"}}, settings);
  pipeline.open();
  const auto run = pipeline->RunPipeline(Context());
  ASSERT_OK(run);
  EXPECT_EQ(run->Scored, 2);
  EXPECT_EQ(pipeline.client->calls("triage"), 0);
  // What a run that this one continues has used up is gone.
  const auto next = pipeline.parts().runs->runPipeline(Context(), FollowUp{.Scored = 2});
  ASSERT_OK(next);
  EXPECT_EQ(next->Scored, 0);
}

TEST_F(RunTest, StopsAskingAServiceThatFailsForEveryJob) {
  store::Settings settings = TestPipeline::defaults();
  settings.AITriage = false;
  pipeline.enable({{"lever", "acme"}}, settings);
  // Twelve more postings, numbered 10 to 21. With acme's first job that makes 13 to score; the one
  // in Tokyo is filtered.
  for (int i = 10; i < 22; ++i)
    pipeline.boards->Read["lever:acme"].Jobs.push_back(
        posting("lever", "acme", std::to_string(i), fmt::format("Backend Engineer {}", i)));
  pipeline.open();
  // `asked` is how many jobs are tried before the run gives up. A service that answers with errors
  // gets ten tries, one that can't be reached three, and a missing or refused sign-in ends it at
  // the first, since no other job could fare better.
  const struct {
    Error failure;
    int asked;
    std::vector<std::string> troubles;
  } cases[] = {{Error::of(tasks::Error{.Status = 500, .Message = "no"}), 10, {}},
               {Error::of(tasks::Error{.Status = 403, .Message = "no"}), 10, {"suspended"}},
               {Error("backend unreachable: no such host", {tasks::ErrUnreachable}), 3, {"unreachable"}},
               {Error("backend unreachable: another user", {net::ErrAnotherUser, tasks::ErrUnreachable}),
                3,
                {"another_user", "unreachable"}},
               {Error::of(tasks::Error{.Status = 401, .Message = "no"}), 1, {"invalid_key"}},
               {tasks::ErrNotSignedIn, 1, {"signed_out"}}};
  for (const auto& [failure, asked, troubles] : cases) {
    // The counter goes on through all the cases, so each one looks at the difference.
    const int before = pipeline.client->calls("quick");
    pipeline.program->RunErrors.clear();
    pipeline.client->OnScore = [&](const Context&, const jobs::Job&) -> Result<tasks::ScoreJobResponse> {
      return fail(failure);
    };
    const auto run = pipeline->RunPipeline(Context());
    ASSERT_OK(run);
    EXPECT_EQ(pipeline.client->calls("quick") - before, asked) << failure.text();
    EXPECT_THAT(run->Errors.back(), testing::StartsWith("scoring stopped: "));
    std::vector<std::string> counted;
    for (const auto& [trouble, times] : run->Troubles) counted.push_back(trouble);
    EXPECT_EQ(counted, troubles);
    // In the two cases that carry ErrUnreachable nothing may be reported to the program; in the
    // other four something must be.
    EXPECT_EQ(pipeline.program->RunErrors.empty(), failure.is(tasks::ErrUnreachable)) << "being offline is no fault";
  }
  pipeline.client->OnScore = nullptr;
  // Six failed runs have set none of the 13 jobs aside. As soon as the service answers, every one
  // of them is scored.
  EXPECT_EQ(pipeline->RunPipeline(Context())->Scored, 13);
}

TEST_F(RunTest, AnOutageOfTheServiceIsNoFaultOfTheJobs) {
  pipeline.open();
  const auto run = [&](const std::set<std::string>& failing) {
    // Jobs in `failing` get a server error, the others a low score. The set thus decides whether a
    // run looks like an outage or like trouble with one job.
    pipeline.client->OnScore = [&](const Context&, const jobs::Job& job) -> Result<tasks::ScoreJobResponse> {
      if (failing.contains(job.ID)) return fail(Error::of(tasks::Error{.Status = 502, .Message = "bad gateway"}));
      return tasks::ScoreJobResponse{.Score = 20};
    };
    ASSERT_OK(pipeline->RunPipeline(Context()));
  };
  const std::set<std::string> all{"lever:acme:1", "greenhouse:initech:1", "greenhouse:initech:2"};
  // When every job fails, the service is to blame. Even three such runs leave no count against the
  // jobs, and they stay new.
  for (int i = 0; i < 3; ++i) run(all);
  for (const std::string& id : all) EXPECT_EQ(pipeline.job(id).Status, store::StatusNew) << id;
  // One that fails while others don't is set aside when it fails again.
  run({"lever:acme:1"});
  EXPECT_EQ(pipeline.job("lever:acme:1").Status, store::StatusNew);
  // The other two jobs have their scores by now. Without a new one that succeeds, acme's would be
  // the only job tried, and its failure would look like an outage again. With it, this is its
  // second failure of its own.
  pipeline.put(posting("lever", "acme", "5", "Backend Engineer"));
  run({"lever:acme:1"});
  EXPECT_EQ(pipeline.job("lever:acme:1").FilteredReason, "Filtered: couldn't be scored: the AI failed on it twice");
}

TEST_F(RunTest, SetsAsideClosedAndUnreadablePostings) {
  // Now both initech postings need their descriptions read: the first turns out to be closed, the
  // second can't be read.
  pipeline.boards->Read["greenhouse:initech"].Jobs[1].DetailsPending = true;
  pipeline.boards->OnDetails = [](const Context&, const jobs::Job& job) -> Result<jobs::Job> {
    if (job.ExternalID == "1") return fail("{}: {}", job.ID, ats::ErrPostingClosed);
    return fail("HTTP 500");
  };
  pipeline.open();
  const auto run = pipeline->RunPipeline(Context());
  ASSERT_OK(run);
  EXPECT_EQ(pipeline.job("greenhouse:initech:1").FilteredReason, "Filtered: the posting is closed");
  // A closed posting is set aside for good, but one that couldn't be read stays new for the next
  // run. It gets no line of its own, just a place in the count.
  EXPECT_EQ(pipeline.job("greenhouse:initech:2").Status, store::StatusNew);
  EXPECT_THAT(run->Errors,
              ElementsAre("details: 1 postings could not be read (they are tried again next run): HTTP 500"));
  EXPECT_EQ(run->Scored, 1);
  // The unreadable job is still new in the store, so the run has to remember not to list it again;
  // otherwise it would be asked for a second time.
  EXPECT_EQ(pipeline.boards->detailsRead().size(), 2u);  // each once in this run
}

TEST_F(RunTest, TriageSetsAsideWhatFails) {
  pipeline.client->OnTriage = [](const Context&, const tasks::TriageJobsRequest& request) {
    tasks::TriageJobsResponse response;
    // The answer differs from the request: it has no verdict for greenhouse:initech:1, and one of
    // its reasons has blanks around it while the other is missing.
    response.Results.push_back(
        {.ID = "lever:acme:1", .Verdict = "fail", .Reason = " an agency ", .DecidedBy = "rules"});
    response.Results.push_back({.ID = "greenhouse:initech:2", .Verdict = "fail", .DecidedBy = "ai"});
    EXPECT_LE(text::characters(request.Jobs[0].Excerpt), 900u);
    return response;
  };
  std::string& description = pipeline.boards->Read["lever:acme"].Jobs[0].DescriptionText;
  description.clear();
  // Each "é" takes two bytes in UTF-8, so the text has 1000 characters in 2000 bytes. The excerpt
  // is measured in characters, and cutting by bytes could split a letter.
  for (int i = 0; i < 1000; ++i) description += "é";
  pipeline.open();
  const auto run = pipeline->RunPipeline(Context());
  ASSERT_OK(run);
  EXPECT_EQ(run->AIFiltered, 2);
  // A verdict by "rules" shows its trimmed reason after "Filtered:". One by "ai" is named as such
  // and gets a general reason if it brings none.
  EXPECT_EQ(pipeline.job("lever:acme:1").FilteredReason, "Filtered: an agency");
  EXPECT_EQ(pipeline.job("greenhouse:initech:2").FilteredReason, "Filtered by AI: doesn't match your preferences");
  EXPECT_EQ(pipeline.job("greenhouse:initech:1").Status, store::StatusQueued);  // no verdict: scored all the same
}

// The service gets the beginning of a posting, and agencies say what they are at its end.
TEST_F(RunTest, KnowsAgenciesByTheirWholePosting) {
  // The blanks push the telling sentence far behind the beginning of the text, so just a look at
  // the whole posting can find it.
  pipeline.boards->Read["lever:acme"].Jobs[0].DescriptionText =
      "You build our client's payments in Go." + std::string(1000, ' ') + "Acme acts as an employment agency.";
  store::Settings settings = TestPipeline::defaults();
  settings.TriageExcludeAgencies = true;
  pipeline.enable({{"lever", "acme"}}, settings);
  pipeline.open();
  ASSERT_OK(pipeline->RunPipeline(Context()));
  EXPECT_EQ(pipeline.job("lever:acme:1").FilteredReason, "Filtered: posted by a staffing agency");
}

// After he has corrected a condition, the next search judges anew what was scored by the old one.
TEST_F(RunTest, AChangedConditionReachesTheOldScores) {
  pipeline.open();
  int64_t score = 40;
  pipeline.client->OnScore = [&](const Context&, const jobs::Job&) { return tasks::ScoreJobResponse{.Score = score}; };
  ASSERT_OK(pipeline->RunPipeline(Context()));
  const std::string scored = "lever:acme:1", queued = "greenhouse:initech:1", skipped = "greenhouse:initech:2";
  // Puts the three jobs into different lists by hand: one stays scored, one waits in the queue and
  // one was skipped by the user.
  ASSERT_OK(pipeline.store->SetJobStatus(queued, store::StatusQueued, ""));
  ASSERT_OK(pipeline.store->SetJobStatus(skipped, store::StatusSkipped, "too far"));
  // The service would now give 60, but the old scores were made under the same conditions. So
  // nothing is asked, and 40 stays.
  score = 60;
  EXPECT_EQ(pipeline->RunPipeline(Context())->Scored, 0) << "nothing has changed";

  pipeline.profile.Preferences.Dealbreakers = "No night shifts";
  // The scored and the queued job are judged anew; the skipped one is left alone, because the user
  // has decided about it.
  EXPECT_EQ(pipeline->RunPipeline(Context())->Scored, 2);
  // The new scores belong to the changed condition, so they aren't outdated and a further run has
  // nothing to do.
  EXPECT_EQ(pipeline->RunPipeline(Context())->Scored, 0);
  const auto now = [&](const std::string& id) { return std::pair(*pipeline.job(id).Score, pipeline.job(id).Status); };
  EXPECT_EQ(now(scored), std::pair(int64_t(60), std::string(store::StatusScored)));
  // The queued job takes the new score but keeps its place in the queue, whatever that score is.
  EXPECT_EQ(now(queued), std::pair(int64_t(60), std::string(store::StatusQueued)));
  EXPECT_EQ(now(skipped), std::pair(int64_t(40), std::string(store::StatusSkipped)));
}

TEST_F(RunTest, ATriageForOnePersonSetsNothingAsideForTheNext) {
  pipeline.open();
  pipeline.client->OnTriage = [&](const Context&, const tasks::TriageJobsRequest&) {
    // While the service is still at work, the store passes to another person and the same posting
    // is stored for him under the same ID. The verdict that comes back was meant for the first
    // person, so the job must stay new.
    EXPECT_OK(pipeline.store->RestoreSyncData({.AnotherPerson = true}, {}));
    pipeline.put(posting("lever", "acme", "1", "Backend Engineer"));
    EXPECT_OK(pipeline->CancelPipeline(Context()));
    return tasks::TriageJobsResponse{.Results = {{.ID = "lever:acme:1", .Verdict = "fail", .DecidedBy = "ai"}}};
  };
  ASSERT_OK(pipeline->RunPipeline(Context()));
  EXPECT_EQ(pipeline.job("lever:acme:1").Status, store::StatusNew);
}

TEST_F(RunTest, AnOldCopyHidesNoOpenPosting) {
  jobs::Job old = posting("google_jobs", "search", "1", "Backend Engineer"),
            fresh = posting("greenhouse", "twin", "2", "Backend Engineer");
  // The stored copy is 200 days old and has the same title and company as the fresh posting.
  // Stored jobs are judged before the boards are read, so it is filtered by then and no longer
  // hides the fresh one.
  old.PostedAt = testStart - 200 * 24h;
  fresh.Company = old.Company;
  pipeline.put(old);
  pipeline.boards->Read["greenhouse:twin"] = {.Jobs = {fresh}};
  pipeline.enable({{"greenhouse", "twin"}});
  pipeline.open();
  ASSERT_OK(pipeline->RunPipeline(Context()));
  EXPECT_EQ(pipeline.job(old.ID).Status, store::StatusFiltered);
  ASSERT_OK(pipeline.store->Job(fresh.ID));
  EXPECT_EQ(pipeline.job(fresh.ID).Status, store::StatusQueued);
}

TEST_F(RunTest, TakesAnOpeningOnce) {
  // The same opening stands on two boards; a board lists its own opening anew; LinkedIn showed it before.
  jobs::Job twin = posting("greenhouse", "twin", "9", "Backend Engineer"),
            again = posting("lever", "acme", "7", "Backend Engineer");
  // Title and company make two postings the same opening here, so both get the company of the job
  // that is already stored.
  twin.Company = again.Company = "acme";
  jobs::Job seen = posting("linkedin", "x", "5", "Data Engineer"),
            listed = posting("lever", "acme", "8", "Data Engineer");
  // A posting from LinkedIn has no board. It must not keep out the company's own posting of the
  // same job.
  seen.ID = "linkedin:5";
  seen.BoardSlug = "";
  seen.Company = listed.Company;
  pipeline.put(seen);
  pipeline.put(posting("lever", "acme", "1", "Backend Engineer"));
  pipeline.boards->Read["greenhouse:twin"] = {.Jobs = {twin}};
  pipeline.boards->Read["lever:acme"] = {.Jobs = {again, listed}};
  pipeline.enable({{"greenhouse", "twin"}, {"lever", "acme"}});
  pipeline.open();
  ASSERT_OK(pipeline->RunPipeline(Context()));
  // The twin from another board is dropped, because lever:acme:1 stands for this opening already.
  // lever:acme:7 has the same title but comes from the same board, which may list an opening
  // again, so it is stored.
  EXPECT_FALSE(pipeline.store->Job("greenhouse:twin:9"));
  EXPECT_TRUE(pipeline.store->Job("lever:acme:7"));
  EXPECT_TRUE(pipeline.store->Job("lever:acme:8"));

  // Where it has closed, it is an opening no more.
  ASSERT_OK(pipeline.store->SetJobStatus("lever:acme:1", store::StatusFiltered, ClosedReason));
  // Both copies have to be out of the way, one as closed and the other as expired. Either of them
  // alone would still keep the twin out.
  ASSERT_OK(pipeline.store->SetJobStatus("lever:acme:7", store::StatusFiltered, ExpiredReason));
  // Lets the boards be read again; the twin is still listed there.
  pipeline.clock.advance(1h);
  ASSERT_OK(pipeline->RunPipeline(Context()));
  EXPECT_TRUE(pipeline.store->Job("greenhouse:twin:9"));
}

// ---- boards whose results come later ------------------------------------------------------------------------------

struct RecheckTest : RunTest {
  // Runs after RunTest's constructor and replaces what that has set for acme, so acme's search is
  // pending while initech can be read.
  RecheckTest() { pipeline.boards->Read["lever:acme"] = {.Err = errorf("lever:acme: {}", ErrSearchPending)}; }
  void waitForSleeper() {
    // The clock may be advanced only when the background thread sleeps on it. The length of the
    // wait is fixed before that thread starts, so a sleep that begins after the advance would last
    // another six minutes.
    ASSERT_TRUE(pipeline.clock.awaitSleeper());
    ASSERT_EQ(pipeline.clock.sleepers(), 1);
  }
};

TEST_F(RecheckTest, ReadsThemSixMinutesLater) {
  pipeline.open();
  const auto run = pipeline->RunPipeline(Context());
  ASSERT_OK(run);
  // A search that isn't ready yet is no problem: it is noted for later and leaves no line.
  EXPECT_THAT(run->Errors, ElementsAre());
  waitForSleeper();
  pipeline.boards->Read["lever:acme"] = {.Jobs = {posting("lever", "acme", "1", "Backend Engineer")}};
  pipeline.clock.advance(6min);
  pipeline.parts().background->wait();
  // The short run reads just the pending board, although initech is enabled too.
  EXPECT_THAT(pipeline.boards->boardsRead(), ElementsAre("lever:acme", "greenhouse:initech", "lever:acme"));
  EXPECT_EQ(pipeline.job("lever:acme:1").Status, store::StatusQueued);
  EXPECT_EQ(pipeline.store->LastPipelineRun()->value(), *run);  // the scheduler doesn't count the second one
}

// A changed condition makes every old score outdated. That mustn't use up what new jobs need a few minutes later.
TEST_F(RecheckTest, NewJobsAreScoredBeforeOldOnesAnew) {
  store::Settings settings = TestPipeline::defaults();
  settings.ScoreBudgetMode = "manual";
  settings.MaxScorePerRun = 2;
  pipeline.enable({{"lever", "acme"}, {"greenhouse", "initech"}}, settings);
  pipeline.open();
  // Scores initech's two jobs and so uses up the budget of 2, while acme's search is pending.
  EXPECT_EQ(pipeline->RunPipeline(Context())->Scored, 2);
  pipeline.profile.Preferences.Dealbreakers = "No night shifts";
  std::vector<std::string> scored;
  pipeline.client->OnScore = [&](const Context&, const jobs::Job& job) {
    scored.push_back(job.BoardSlug);
    return tasks::ScoreJobResponse{.Score = 40};
  };
  ASSERT_OK(pipeline->RunPipeline(Context()));
  // Both old scores are outdated now, but acme is still pending, so they aren't judged anew yet.
  // This run therefore passes on a follow-up with nothing used.
  EXPECT_THAT(scored, ElementsAre());
  // The second run has replaced the first one's plan. The old sleeper needs a moment to go, and
  // advancing the clock before that could disturb the count.
  ASSERT_TRUE(becomes([&] { return pipeline.clock.sleepers() == 1; }));
  pipeline.boards->Read["lever:acme"] = {.Jobs = {posting("lever", "acme", "1", "Backend Engineer")}};
  pipeline.clock.advance(6min);
  pipeline.parts().background->wait();
  // The short run has the full budget of 2: the new acme job comes first, and one of the two
  // outdated initech jobs gets what is left.
  EXPECT_THAT(scored, ElementsAre("acme", "initech"));
}

TEST_F(RecheckTest, IsDroppedByAFullRunAndByTheUser) {
  pipeline.open();
  ASSERT_OK(pipeline->RunPipeline(Context()));
  waitForSleeper();
  pipeline.clock.advance(1min);
  ASSERT_OK(pipeline->RunPipeline(Context()));  // plans its own
  // Two sleepers may be there for a moment, until the dropped one has noticed its cancellation.
  ASSERT_TRUE(becomes([&] { return pipeline.clock.sleepers() == 1; }));
  // The clock now stands at 6:30. The first plan would have been due at 6:00; the second was noted
  // at 1:00 and is due at 7:00, so it must still be asleep.
  pipeline.clock.advance(5min + 30s);  // six minutes after the first, not after the second
  EXPECT_EQ(pipeline.clock.sleepers(), 1);
  ASSERT_OK(pipeline->CancelPipeline(Context()));
  pipeline.parts().background->wait();
  // The two full runs have ended and the planned one was not started, since cancelling drops the
  // plan even when no run is going.
  EXPECT_EQ(endings(pipeline).size(), 2u);
}

TEST_F(RecheckTest, EndsWithTheProgram) {
  pipeline.open();
  ASSERT_OK(pipeline->RunPipeline(Context()));
  waitForSleeper();
  // Makes the short run hang in reading a board for as long as its context lasts, so that quitting
  // meets it at work.
  pipeline.boards->OnRead = [&](const Context& context, const jobs::Board&) { (void)context.sleep(1h); };
  pipeline.clock.advance(6min);
  // Waits until the short run has really begun. Its single board is what tells its message from
  // that of the full run.
  ASSERT_TRUE(pipeline.events.waitFor(
      "pipeline:progress", [](const auto& event) { return event["message"].string() == "Checking 1 boards"; }));
  const auto start = std::chrono::steady_clock::now();
  pipeline->StopBackground();
  EXPECT_LT(std::chrono::steady_clock::now() - start, 5s);  // what quitting may take
  EXPECT_FALSE(pipeline->Running());
  // The full run was done long before. The short one is cancelled by the end of the background
  // work, though nobody called CancelPipeline.
  EXPECT_THAT(endings(pipeline), ElementsAre("done", "cancelled"));
  // After the end new work is refused: run() returns false and must not call the function.
  EXPECT_FALSE(pipeline.parts().background->run([](const Context&) { ADD_FAILURE() << "runs after the end"; }));
}

// ---- starting up --------------------------------------------------------------------------------------------------

TEST(ServiceTest, RepairsWhatAnEarlierProcessLeft) {
  TestPipeline pipeline;
  // A run that was started and not finished, as a process leaves it when it dies in the middle.
  ASSERT_TRUE(pipeline.store->StartPipelineRun(testStart - 1h));
  pipeline.put(posting("lever", "acme", "1", "Clicked"), store::StatusApplying);
  pipeline.put(posting("lever", "acme", "2", "Not clicked"), store::StatusApplying);
  // The two jobs differ in this alone: for the first the form may have been sent, for the second
  // it can't have been.
  ASSERT_OK(pipeline.store->MarkSubmitClicked("lever:acme:1", testStart - 1h));
  pipeline.profile.Automation.Mode = "auto";

  // While another copy of the program applies, its jobs are its own.
  ASSERT_OK(pipeline.store->AcquireLease("apply", "other", 1, 1h, Time::now()));
  pipeline.open();
  EXPECT_TRUE((*pipeline.store->LastPipelineRun())->Interrupted);
  EXPECT_EQ(pipeline.job("lever:acme:1").Status, store::StatusApplying);
  EXPECT_FALSE(pipeline->GetAutoStatus(Context())->Paused);

  ASSERT_OK(pipeline.store->ReleaseLease("apply", "other"));
  // With the lease free, a second start clears up. The job that wasn't clicked goes back to the
  // queue, while the clicked one becomes failed: queueing it again might send the application
  // twice.
  pipeline.open();
  EXPECT_EQ(pipeline.job("lever:acme:1").Status, store::StatusFailed);
  EXPECT_EQ(pipeline.job("lever:acme:2").Status, store::StatusQueued);
  const auto status = pipeline->GetAutoStatus(Context());
  ASSERT_OK(status);
  // Automatic applying pauses and names the job, so that the user can find out whether it was
  // sent.
  EXPECT_EQ(status->PauseReason, "may_have_been_sent");
  EXPECT_THAT(status->PauseText, HasSubstr("Clicked at acme"));
  EXPECT_FALSE(Service::New({}));
}

}  // namespace
}  // namespace quillon::pipeline
