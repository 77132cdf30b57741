// The settings are read by every run and every dashboard, with all boards that the program ever learned.
#include <benchmark/benchmark.h>

#include "base/files.h"
#include "pipeline/boards/learned_internal.h"
#include "pipeline/parts_internal.h"
#include "pipeline/service.h"
#include "pipeline/test_collaborators.h"
#include "store/store.h"

namespace {

using namespace quillon;
using namespace quillon::pipeline;

// Gives the benchmarks a service with a store in a temporary folder and test collaborators. The
// order of the members matters: the folder is made first, then the store in it, then the service
// that gets a pointer to the store, and they are destroyed the other way round. The constructor's
// body runs last, when the service is there to learn.
struct Fixture {
  Fixture() {
    std::vector<jobs::Job> seen;
    // The remainder turns 20000 jobs into 1000 distinct boards with 20 jobs each: job 1003 belongs
    // to company3 again.
    for (int i = 0; i < 20000; ++i)
      seen.push_back({.Source = "greenhouse",
                      .Company = fmt::format("Company {}", i % 1000),
                      .BoardSlug = fmt::format("company{}", i % 1000),
                      .Title = fmt::format("Backend Engineer {}", i),
                      .Location = "Lisbon, Portugal"});
    (void)service->parts().learned->learnFrom(seen);
  }
  files::TemporaryFolder folder = *files::TemporaryFolder::create("quillon-benchmark-");
  std::unique_ptr<store::Store> store = *store::Store::Open(folder.path());
  Options options() {
    tasks::PicksResponse picks;
    for (int i = 0; i < 300; ++i) picks.Boards.push_back({"lever", fmt::format("board{}", i), "A company", "industry"});
    const auto client = std::make_shared<TestTasks>();
    // Captures a copy, since the local picks are gone once options() has returned.
    client->OnPicks = [picks](const Context&, const tasks::PicksRequest&) { return picks; };
    return {.Store = store.get(),
            .Discoverer = std::make_shared<TestBoards>(),
            .Tasks = client,
            .Renderer = std::make_shared<TestRenderer>(),
            .Program = std::make_shared<TestProgram>()};
  }
  std::unique_ptr<Service> service = *Service::New(options());
};

void readSettings(benchmark::State& state) {
  Fixture fixture;
  // The fixture is built before the loop, so learning the 20000 jobs isn't measured.
  for (auto _ : state) benchmark::DoNotOptimize(fixture.service->GetSettings(Context()));
}
BENCHMARK(readSettings)->Unit(benchmark::kMillisecond);

// Between two portions of new jobs: the list of learned boards is read anew, and the service is asked.
void readSettingsWhileLearning(benchmark::State& state) {
  Fixture fixture;
  for (auto _ : state) {
    // Learning is kept out of the measured time, so that only the read after it counts. The board
    // company1 is one that the fixture has already taught.
    state.PauseTiming();
    (void)fixture.service->parts().learned->learnFrom(
        {{.Source = "greenhouse", .Company = "Company 1", .BoardSlug = "company1", .Title = "Tester"}});
    state.ResumeTiming();
    benchmark::DoNotOptimize(fixture.service->GetSettings(Context()));
  }
}
BENCHMARK(readSettingsWhileLearning)->Unit(benchmark::kMillisecond);

}  // namespace
