// What the pipeline adds to the bare filling of a form: everything of a dry run and of a submit but the browser. The
// applier returns at once.
#include <benchmark/benchmark.h>

#include "base/files.h"
#include "pipeline/service.h"
#include "pipeline/test_collaborators.h"
#include "store/store.h"

namespace {

using namespace quillon;
using namespace quillon::pipeline;

// Members are made in this order and destroyed in the reverse one: the store needs the folder, and
// the service keeps a plain pointer to the store, so the service has to go first.
struct Fixture {
  files::TemporaryFolder folder = *files::TemporaryFolder::create("quillon-benchmark-");
  std::unique_ptr<store::Store> store = *store::Store::Open(folder.path());
  std::shared_ptr<TestProgram> program = std::make_shared<TestProgram>();
  std::unique_ptr<Service> service = *Service::New({.Store = store.get(),
                                                    .Discoverer = std::make_shared<TestBoards>(),
                                                    .Tasks = std::make_shared<TestTasks>(),
                                                    .Renderer = std::make_shared<TestRenderer>(),
                                                    .Program = program,
                                                    .Applier = std::make_shared<TestApplier>()});
  int jobs = 0;
  // The counter gives each call a new job, since a job that was sent once is refused the next
  // time.
  std::vector<std::string> queued() {
    const jobs::Job job = posting("lever", "acme", std::to_string(++jobs), "Engineer");
    if (!store->UpsertJobs({job}, Time::now()) || !store->SetJobStatus(job.ID, store::StatusQueued, "")) std::abort();
    return {job.ID};
  }
  // Aborts on a refused attempt, which would return early and make the measured time look too
  // good. Looking at the first run is enough for the lists of one job that queued() makes.
  void apply(const std::vector<std::string>& ids, std::string_view mode) {
    const auto runs = service->ApplyJobs(Context(), ids, mode);
    if (!runs || !runs->at(0).Error.empty()) std::abort();
  }
};

void dryRun(benchmark::State& state) {
  Fixture fixture;
  const auto ids = fixture.queued();
  fixture.apply(ids, "dry_run");  // makes the documents
  for (auto _ : state) fixture.apply(ids, "dry_run");
}
BENCHMARK(dryRun)->Unit(benchmark::kMillisecond)->UseRealTime();

// A job can be sent once, so each iteration needs a fresh one with its own dry run. Both are made
// while the timer is paused.
void submit(benchmark::State& state) {
  Fixture fixture;
  // All iterations count as applications of the same day. A low limit would soon refuse one, and
  // apply() would abort.
  fixture.program->Candidate.Automation.DailyApplyCap = 1'000'000;
  for (auto _ : state) {
    state.PauseTiming();
    const auto ids = fixture.queued();
    fixture.apply(ids, "dry_run");
    state.ResumeTiming();
    fixture.apply(ids, "submit");
  }
}
BENCHMARK(submit)->Unit(benchmark::kMillisecond)->UseRealTime();

// The page reads the queue at every change, also when the forms of 1,000 jobs couldn't be filled in.
void listQueue(benchmark::State& state) {
  Fixture fixture;
  for (int i = 0; i < 1000; ++i) {
    store::ApplyRun run;
    // Makes 1,000 jobs with one failed run of 30 fields each, so the store holds 30,000 field
    // results when the timing begins.
    run.JobID = fixture.queued()[0];
    run.Mode = store::ApplyDryRun;
    run.StartedAt = run.FinishedAt = Time::now();
    run.Error = "apply: application form not found";
    run.Fields.assign(30, {.Label = "Why do you want to join our team?", .FieldType = "textarea", .Value = "Because"});
    if (!fixture.store->AddApplyRun(run)) std::abort();
  }
  for (auto _ : state) benchmark::DoNotOptimize(fixture.service->ListQueue(Context()));
}
BENCHMARK(listQueue)->Unit(benchmark::kMillisecond);

}  // namespace
