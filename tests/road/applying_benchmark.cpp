// A batch of applications on the imitated sites: what each one costs, and whether anything is left behind.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <csignal>
#include <set>

#include "base/short_run.h"
#include "base/text.h"
#include "jobs/jobs.h"
#include "program.h"
#include "world.h"

namespace quillon::road {
namespace {

// Without what the imitations remember: they live in this process.
double memoryMB(World& world) {
  // Both forget first, and malloc_trim then hands the freed pages back to the system. Otherwise
  // the resident size would still contain them and look like growth of the program. The kernel
  // gives the figure in kB: 204800 becomes 200.
  world.Employers().Forget();
  world.Proxy().forget();
  ::malloc_trim(0);
  const std::string status = *files::read("/proc/self/status");
  return double(text::integer(text::fields(text::cut(status, "VmRSS:").after).at(0)).value_or(0)) / 1024;
}

// All processes below this one.
std::set<int64_t> children(int64_t parent = ::getpid()) {
  // Linux keeps a list of children for each thread, so all tasks of a process are read and their
  // children followed in turn. A process that ends meanwhile just yields nothing, as its errors
  // are swallowed.
  std::set<int64_t> found;
  std::error_code none;
  for (const auto& task : files::fs::directory_iterator(fmt::format("/proc/{}/task", parent), none))
    for (const auto id : text::fields(files::read(task.path() / "children").value_or("")))
      if (const auto child = text::integer(id)) {
        found.insert(*child);
        found.merge(children(*child));
      }
  return found;
}

void BM_Batch(benchmark::State& state) {
  std::signal(SIGPIPE, SIG_IGN);  // as in the program
  World world;
  Program program(false);
  const auto store = *store::Store::Open(world.Data());
  std::vector<jobs::Job> jobs;
  std::vector<std::string> ids;
  for (int i = 0; i < state.range(0); ++i) {
    jobs::Job job{.Source = "manual", .Company = fmt::format("Acme {}", i), .BoardSlug = "pasted"};
    job.ExternalID = std::to_string(i);
    job.ID = "manual:pasted:" + job.ExternalID;
    job.Title = "Backend Engineer";
    job.Location = "Lisbon, Portugal";
    job.DescriptionText = "We look for an engineer who writes services in C++, keeps them running and likes it.";
    job.URL = job.ApplyURL = fmt::format("https://careers.acme.example/jobs/{}", i + 1);
    ids.push_back(job.ID);
    jobs.push_back(std::move(job));
  }
  if (!store->UpsertJobs(jobs, Time::now())) std::abort();
  // The documents are made before the clock starts, so that the batch measures the applications
  // alone.
  for (const auto& id : ids)
    if (!program.Call("PrepareResume", id, "default")) std::abort();

  const auto folders = [&] {
    std::error_code none;
    return double(
        std::distance(files::fs::directory_iterator(world.Data().parent_path().parent_path() / "tmp", none), {}));
  };
  (void)program.Call("ApplyJobs", std::vector{ids[0]}, store::ApplyDryRun);
  // Taken after one application has been run, so that what the first use sets up once, such as a
  // browser, does not count as growth.
  const double memory = memoryMB(world), tmp = folders();
  for (auto _ : state) {
    const auto runs = program.Call<std::vector<store::ApplyRun>>("ApplyJobs", ids, store::ApplyDryRun);
    if (!runs) return state.SkipWithError(runs.error().text().c_str());
    int failed = 0;
    for (const auto& run : *runs) failed += !run.Error.empty();
    state.counters["failed"] = failed;
  }
  const double grown = memoryMB(world) - memory;
  state.counters["memory_MB"] = memory + grown;
  state.counters["grown_MB"] = grown;
  state.counters["folders"] = folders() - tmp;
  // Counted while the program still runs, and once more after Quit, where anything above zero was
  // left behind.
  state.counters["processes"] = double(children().size());
  (void)program.Quit();
  state.counters["processes_left"] = double(children().size());
}
// Real time, because the work is done largely by other processes and by waiting, which the
// processor time of this one would not show. One iteration is enough, as the batch itself repeats
// the work.
BENCHMARK(BM_Batch)
    ->Unit(benchmark::kSecond)
    ->UseRealTime()
    ->Iterations(1)
    ->Arg(shortened(5, 1))
    ->Arg(shortened(50, 2));

}  // namespace
}  // namespace quillon::road
