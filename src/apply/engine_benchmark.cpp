// A hundred applications one after the other, on one browser: their time, and what they leave behind in our memory.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "apply/engine.h"
#include "apply/run_form.h"
#include "base/short_run.h"
#include "forms/test_pages.h"

namespace {

using namespace quillon;

// Takes whatever address comes and either fills the form through RunForm or gives an empty outcome
// at once. The second case measures the engine's own cost: opening, guarding and closing tabs.
struct AnyForm final : apply::Adapter {
  bool Fills;
  explicit AnyForm(bool fills) : Fills(fills) {}
  std::string Source() const override { return ""; }
  bool Match(const Url&) const override { return true; }
  forms::Outcome Fill(forms::Run& run) const override { return Fills ? apply::RunForm(run, {}) : forms::Outcome(); }
};

void hundredRuns(benchmark::State& state) {
  static forms::World world;
  apply::Engine engine(*world.Browser, {.Pace = {0s, 0s, 0s, 0s}, .KeepDryRunOpen = true});
  const apply::Adapters adapters{std::make_shared<AnyForm>(state.range(0))};
  apply::Application application;
  application.Applicant.Job.URL = "http://one.test/application.html";
  application.Applicant.Profile.Basics = {.Name = "Ana Souza", .Email = "ana@example.com"};
  const auto run = [&] {
    const auto outcome = engine.Apply(Context(), application, adapters);
    if (outcome.Err) state.SkipWithError(outcome.Err->text().c_str());
  };
  // Bytes that malloc has handed out and not got back, in millions. The wait and the forgetting
  // come first, because closing tabs and stored requests would count as growth.
  const auto used = [] {
    (void)Context().sleep(2s);  // the last tabs are being closed
    world.Server->forget();     // it keeps every request
    return double(mallinfo2().uordblks) / 1e6;
  };
  // One run before the first reading, so that what is set up once and the kept tab are in both
  // readings.
  run();
  const double before = used();
  for (auto _ : state)
    for (int i = 0, runs = shortened(100, 2); i < runs; ++i) run();
  state.counters["more_memory_MB"] = used() - before;
}
// Real time counts, because the work happens mostly in the browser, another process.
BENCHMARK(hundredRuns)
    ->ArgName("fills")
    ->Arg(0)
    ->Arg(0)
    ->Arg(1)
    ->Iterations(1)
    ->Unit(benchmark::kSecond)
    ->UseRealTime();

}  // namespace
