/*
 * Tests the two last stages without a whole run. The fixture stores jobs that are already scored,
 * calls tailorStage and queueStage directly with its own run record, and compares that record, the
 * job statuses and the progress lines. Failures, slowness and cancellation are brought in through
 * the hooks of the made-up service client and renderer.
 */
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/runs/last_stages_internal.h"
#include "pipeline/runs/runs_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class LastStages : public testing::Test, protected TestPipeline {
 protected:
  LastStages() { open(); }
  // Stores a scored job and returns its full ID: "a" becomes "lever:acme:a".
  std::string add(std::string_view id, int64_t score) {
    return put(posting("lever", "acme", id, fmt::format("Engineer {}", id)), store::StatusScored, score).Job.ID;
  }
  std::vector<std::string> tailor(Duration limit = 10min) {
    return *tailorStage(parts().runs->uses(), context, run, profile, settings, limit);
  }

  const Context context;
  store::PipelineRun run;
  store::Settings settings = defaults();
};

TEST_F(LastStages, BestJobsGetTheirDocumentsAndEnterTheQueue) {
  const auto good = add("a", 80), best = add("b", 95), enough = add("c", 70);
  add("d", 69);
  ASSERT_OK(store->SetReasonsPending(best, true));
  // Three places for four jobs: 95, 80 and 70 take them in this order, and 69 gets none.
  settings.MaxTailorPerRun = 3;
  const auto done = tailor();
  EXPECT_THAT(done, ElementsAre(best, good, enough));
  EXPECT_EQ(job(best).Status, store::StatusTailored);
  EXPECT_THAT(job(best).Concerns, ElementsAre("far"));  // its reasons came along
  // Three calls for documents and one for the reasons of `best`, the one job whose reasons were
  // pending.
  EXPECT_EQ(run.AICalls, 4);
  // The job is no longer tailored when queueStage comes to it, so its conditional move does
  // nothing and two of three are counted.
  ASSERT_OK(service->SkipJob(context, good, ""));  // not by this run's hand
  queueStage(parts().runs->uses(), context, run, done);
  EXPECT_EQ(job(best).Status, store::StatusQueued);
  EXPECT_EQ(job(good).Status, store::StatusSkipped);
  EXPECT_THAT(events.progress(),
              ElementsAre("tailor: Engineer b at acme", "tailor: Engineer a at acme", "tailor: Engineer c at acme",
                          "tailor: 3 tailored", "queue: 2 queued for review"));
  EXPECT_TRUE(run.Errors.empty());
}

TEST_F(LastStages, TellsHowManyStrongMatchesWait) {
  // Both scores are above 75, but the applier knows just the form of "a". So one of the two queued
  // jobs is ready.
  applier->Known = [](const jobs::Job& job) { return job.URL.ends_with("/a"); };
  profile.Automation = {.ApprovalMode = "auto_above_threshold", .AutoThreshold = 75};
  add("a", 80), add("b", 95);
  queueStage(parts().runs->uses(), context, run, tailor());
  EXPECT_EQ(events.progress().back(), "queue: 2 queued for review; 1 ready to send");
}

TEST_F(LastStages, OneJobsFailureIsOneLine) {
  const auto unrendered = add("b", 90), refused = add("c", 85), gone = add("d", 80), fine = add("e", 75);
  client->OnTailor = [&](const Context& context, const jobs::Job& job) -> Result<tasks::TailorResumeResponse> {
    if (job.ID == refused) return fail("busy");
    // Skips the third job while the first is in work. It is still on the list made at the start,
    // and is passed over without a line when it is read again.
    if (job.ID == unrendered) { EXPECT_OK(service->SkipJob(context, gone, "not for me")); }
    return tasks::TailorResumeResponse{.Resume = {.Name = job.ID}};
  };
  renderer->OnRender = [&](const Context&) -> Result<void> {
    // The first rendering is that of the job with 90 points. The refused one doesn't get as far as
    // the renderer.
    if (renderer->Rendered == 1) return fail("no browser");
    return {};
  };
  EXPECT_THAT(tailor(), ElementsAre(fine));
  EXPECT_THAT(run.Errors, ElementsAre(HasSubstr("no browser"), "tailor lever:acme:c: busy"));
  // Of the two failures only the rendering leaves a mark on its job; the refused one stays scored.
  EXPECT_EQ(job(unrendered).Status, store::StatusTailorFailed);
  EXPECT_EQ(job(refused).Status, store::StatusScored);
  EXPECT_EQ(job(gone).Status, store::StatusSkipped);
  EXPECT_EQ(job(fine).Status, store::StatusTailored);
}

TEST_F(LastStages, AJobThatTakesTooLongWaitsForTheNextRun) {
  const auto id = add("a", 95);
  // Would sleep a minute, but its context ends after the 20ms that the job is given.
  renderer->OnRender = [](const Context& context) { return context.sleep(1min); };
  EXPECT_THAT(tailor(20ms), ElementsAre());
  EXPECT_THAT(run.Errors, ElementsAre(HasSubstr("no result after 20ms, skipped this run: ")));
  EXPECT_EQ(job(id).Status, store::StatusScored);
}

TEST_F(LastStages, ACancelledRunLeavesNoMark) {
  const auto first = add("a", 95), second = add("b", 90), third = add("c", 85);
  client->OnTailor = [&](const Context&, const jobs::Job& job) -> Result<tasks::TailorResumeResponse> {
    EXPECT_EQ(parts().tailoring->tailorActivity(third), "queued");
    // The answer still comes back whole after this. Even so the second job must stay scored and
    // the third must not be started.
    if (job.ID == second) context.cancel();
    return tasks::TailorResumeResponse{.Resume = {.Name = "Nora"}};
  };
  EXPECT_THAT(tailor(), ElementsAre(first));
  EXPECT_TRUE(run.Errors.empty());
  EXPECT_EQ(job(second).Status, store::StatusScored);
  // The mark of the third job, which was still waiting, must be gone too, or it would be shown as
  // queued for good.
  for (const auto& id : {first, second, third}) EXPECT_EQ(parts().tailoring->tailorActivity(id), "");
}

}  // namespace
}  // namespace quillon::pipeline
