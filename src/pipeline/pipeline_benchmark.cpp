// 40,000 stored postings of 5 kB, as after some months of use: judging them anew after a profile change, and a whole
// run over 300 boards while the page keeps asking for a list of jobs.
#include <benchmark/benchmark.h>

#include "base/files.h"
#include "base/short_run.h"
#include "jobs/sample_posting.h"
#include "pipeline/service.h"
#include "pipeline/test_collaborators.h"
#include "store/store.h"

namespace {

using namespace quillon;
using namespace quillon::pipeline;

// Stored postings are numbered from 0 up to jobCount - 1, and Boards numbers its own from jobCount
// on, so the two ranges don't meet.
const int jobCount = shortened(40000, 2000);

// Answers from memory, so a run is timed without network. Each board reports 100 postings, Details
// gives a job back unchanged, and CheckPostings reports nothing.
struct Boards final : Discoverer {
  void Discover(const Context&, const std::vector<jobs::Board>& boards, const DiscoverOptions&,
                const std::function<void(ats::BoardResult)>& report) override {
    for (const jobs::Board& board : boards) {
      ats::BoardResult result{.Board = board};
      // The numbers repeat from board to board, and only the slug tells the postings of two boards
      // apart.
      for (int i = 0; i < 100; ++i) result.Jobs.push_back(jobs::SamplePosting(board.Slug, jobCount + i));
      report(std::move(result));
    }
  }
  Result<jobs::Job> Details(const Context&, const jobs::Job& job) override { return job; }
  void CheckPostings(const Context&, const std::vector<jobs::Job>&, const ats::CheckOptions&,
                     const std::function<void(const ats::PostingCheck&)>&) override {}
};

// The order of the members matters. The folder comes before the store, so the store is destroyed
// first and the folder it lives in afterwards. The program comes before the profile, which refers
// into it.
struct Fixture {
  files::TemporaryFolder folder = *files::TemporaryFolder::create("quillon-benchmark-");
  std::unique_ptr<store::Store> store = *store::Store::Open(folder.path());
  std::shared_ptr<TestProgram> program = std::make_shared<TestProgram>();
  std::shared_ptr<TestTasks> client = std::make_shared<TestTasks>();
  // The assignment yields a reference to program->Candidate, so whatever is written through this
  // name changes the profile that the program holds.
  profile::Profile& profile = program->Candidate = profile::New();
  std::unique_ptr<Service> service;

  Fixture() {
    std::vector<jobs::Job> jobs;
    for (int i = 0; i < jobCount; ++i) {
      // At 40,000 jobs this makes 400 boards, old0 to old399, with 100 postings each; at 2,000
      // jobs, five each.
      jobs.push_back(jobs::SamplePosting(fmt::format("old{}", i % 400), i));
      // Jobs are stored in batches of 1,000. A last, smaller batch would never be stored, so both
      // job counts have to be multiples of 1,000.
      if (jobs.size() < 1000) continue;
      if (!store->UpsertJobs(jobs, Time::now())) std::abort();
      jobs.clear();
    }
    profile.Basics.Name = "Nora Vale";
    profile.Preferences.TargetRoles = {"Backend Engineer", "Platform Engineer"};
    profile.Skills = {"C++", "SQL", "databases", "distributed systems"};
    profile.Languages = {{.Name = "English", .Level = "Fluent"}};
    place("Lisbon, Portugal");
    // Answers at once, so no model's time enters the measurement.
    client->OnScore = [](const Context&, const jobs::Job&) {
      return tasks::ScoreJobResponse{.Score = 50, .Reasons = {"fits"}};
    };
    service = *Service::New({.Store = store.get(),
                             .Discoverer = std::make_shared<Boards>(),
                             .Tasks = client,
                             .Renderer = std::make_shared<TestRenderer>(),
                             .Program = program});
    // Judges all stored jobs once for Lisbon, so that the first benchmark starts from a settled
    // state.
    if (service->Refilter(Context()).Err) std::abort();
  }
  void place(const char* name) { profile.Preferences.Locations = {name}; }
};
// Built at the first call and shared by all benchmarks, so what one of them stores is still there
// for the next.
Fixture& fixture() {
  static Fixture fixture;
  return fixture;
}

// Lists jobs as the page does, over and over, and remembers the longest wait.
class Page {
 public:
  // Without looks, ended_ starts as true: the thread ends at once, waits_ stays empty and no
  // counters appear. The thread starts in the initializer, so thread_ has to stay the last member,
  // after the two it uses.
  explicit Page(bool looks)
      : ended_(!looks), thread_([this] {
          while (!ended_) {
            const auto start = std::chrono::steady_clock::now();
            benchmark::DoNotOptimize(
                fixture().service->ListJobs(Context(), {.View = "matches", .Limit = 50, .Sort = "score"}));
            waits_.push_back(std::chrono::steady_clock::now() - start);
            // The pause lies outside the measured wait.
            std::this_thread::sleep_for(5ms);
          }
        }) {}
  // Has to be called before the page is destroyed, because destroying a joinable std::thread ends
  // the program. Joining first also makes waits_, which has no lock, free to read.
  void report(benchmark::State& state) {
    ended_ = true;
    thread_.join();
    if (waits_.empty()) return;
    std::ranges::sort(waits_);
    const auto milliseconds = [&](size_t place) { return double(waits_[place].count()) / 1e6; };
    state.counters["list_longest_ms"] = milliseconds(waits_.size() - 1);
    state.counters["list_median_ms"] = milliseconds(waits_.size() / 2);
  }

 private:
  std::atomic<bool> ended_ = false;
  std::vector<Duration> waits_;
  std::thread thread_;
};

// Nothing changes, as at the start of every run.
void BM_RefilterUnchanged(benchmark::State& state) {
  // Builds the fixture before the page starts and the loop is timed.
  fixture();
  Page page(state.range(0));
  for (auto _ : state)
    if (fixture().service->Refilter(Context()).Err) std::abort();
  page.report(state);
}
// Another place: a fifth of the jobs comes back, another fifth goes.
void BM_RefilterAfterMoving(benchmark::State& state) {
  fixture();
  Page page(state.range(0));
  int64_t changed = 0;
  // Four iterations go to Tokyo, Lisbon, Tokyo and Lisbon, which leaves the fixture in the place
  // where it began.
  bool there = false;
  for (auto _ : state) {
    fixture().place((there = !there) ? "Tokyo, Japan" : "Lisbon, Portugal");
    const auto result = fixture().service->Refilter(Context());
    if (result.Err) std::abort();
    changed = result.Changed;
  }
  page.report(state);
  state.counters["changed"] = double(changed);
}
void BM_RunOver300Boards(benchmark::State& state) {
  // Gives every call its own board names, such as new1-0 to new1-299, so that a later call doesn't
  // find boards that are already stored.
  static int round = 0;
  ++round;
  store::Settings settings{.BoardsVersion = 1,
                           .RunEveryHours = 6,
                           .MaxScorePerRun = 200,
                           .ScoreBudgetMode = "auto",
                           .MaxTailorPerRun = 0,
                           .MinScoreToTailor = 70};
  for (int i = 0; i < 300; ++i)
    settings.Boards.push_back(
        {.Source = "greenhouse", .Slug = fmt::format("new{}-{}", round, i), .Company = "New", .Enabled = true});
  if (!fixture().store->SaveSettings(settings)) std::abort();
  Page page(true);
  for (auto _ : state) {
    const auto run = fixture().service->RunPipeline(Context());
    // 300 boards with 100 postings each make 30,000; fewer means that part of the run was lost,
    // and its time would say nothing.
    if (!run || run->Fetched < 30000) std::abort();
    state.counters["new"] = double(run->NewJobs);
    state.counters["scored"] = double(run->Scored);
  }
  page.report(state);
}

BENCHMARK(BM_RefilterUnchanged)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime()
    ->Iterations(3)
    ->ArgName("pageLooks")
    ->Arg(0)
    ->Arg(1);
// Keep the number of iterations even, or the benchmark ends in Tokyo.
BENCHMARK(BM_RefilterAfterMoving)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime()
    ->Iterations(4)
    ->ArgName("pageLooks")
    ->Arg(0)
    ->Arg(1);
// One iteration only, since a second run would fetch the same postings again and find them stored.
BENCHMARK(BM_RunOver300Boards)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime()->Iterations(1);

}  // namespace
