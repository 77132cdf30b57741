// How long 40 text fields take without the pauses of a person, most of it the waits for a form that stands still; and
// what a hundred forms leave behind in our memory.
#include <benchmark/benchmark.h>

#include <fstream>

#include "base/short_run.h"
#include "forms/test_pages.h"

namespace {

using namespace quillon;
using namespace quillon::forms;

double residentMegabytes() {
  std::ifstream status("/proc/self/statm");
  double all = 0, resident = 0;
  status >> all >> resident;
  return resident * 4096 / 1e6;
}

World& world() {
  static World instance;
  return instance;
}

// A run on a page with 40 text fields, each with an answer in the candidate's bank.
void open(forms::Run& run) {
  run.Life = Context().withTimeout(10min);
  run.Tab = world().Browser->NewTab(run.Life).value();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  run.Pace = {0s, 0s, 0s, 0s};
  std::string page = "<!doctype html><form>";
  for (int i = 0; i < 40; ++i) {
    page += fmt::format("<div><label for=f{0}>Question {0}</label><input id=f{0} name=f{0}></div>", i);
    run.Applicant.Profile.Answers.push_back({.Key = fmt::format("q_{}", i),
                                             .Question = fmt::format("Question {}", i),
                                             .Text = fmt::format("Answer {}", i)});
  }
  (void)run.Tab.Navigate(run.Life, "http://employer.test/blank.html");
  (void)run.Tab.WaitLoad(run.Life);
  (void)run.Tab.Call(run.Life, "html => { document.open(); document.write(html); document.close() }", page);
}

void fortyFields(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    forms::Run run;
    open(run);
    state.ResumeTiming();
    const Outcome outcome = FillForm(run, {});
    state.PauseTiming();
    for (const FieldResult& field : outcome.Fields)
      if (field.Value.empty()) state.SkipWithError("a field is blank");
    if (outcome.Fields.size() != 40) state.SkipWithError("not 40 fields");
    (void)run.Tab.Close(run.Life);
    state.ResumeTiming();
  }
}
BENCHMARK(fortyFields)->Unit(benchmark::kMillisecond)->Iterations(shortened(10, 1))->UseRealTime();

void hundredForms(benchmark::State& state) {
  const HastyClock hasty;
  double early = 0;
  for (auto _ : state)
    for (int form = 0; form < shortened(110, 2); ++form) {
      forms::Run run;
      run.Clock = &hasty;
      open(run);
      (void)FillForm(run, {});
      (void)run.Tab.Close(run.Life);
      if (form == 9) early = residentMegabytes();  // by then everything has been used once
    }
  state.counters["MB after 10"] = early;
  state.counters["MB after 110"] = residentMegabytes();
}
BENCHMARK(hundredForms)->Unit(benchmark::kSecond)->Iterations(1)->UseRealTime();

}  // namespace
