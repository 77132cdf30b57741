// The whole program with 40,000 stored jobs, while its page keeps asking for lists: a run over all boards of the
// invented market, and judging everything anew after the profile changed. The stand-ins are processes of their own, so
// processor time and memory are the program's alone.
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <unistd.h>

#include "base/process.h"
#include "base/short_run.h"
#include "base/text.h"
#include "browser/test_browser.h"
#include "jobs/sample_posting.h"
#include "program.h"
#include "server/server.h"
#include "store/store.h"

namespace quillon::road {
namespace {

// Must be a multiple of 1000, as both numbers are: the fixture stores jobs in batches of that
// size, and a smaller rest would stay unstored.
const int jobCount = shortened(40'000, 2000);

// ---- the candidate ------------------------------------------------------------------------------------------------

profile::Profile candidate(std::string_view place) {
  profile::Profile profile = profile::New();
  profile.Basics = {
      .Name = "Nora Vale", .Email = "nora@example.com", .Location = std::string(place), .Headline = "Backend Engineer"};
  profile.Preferences.TargetRoles = {"Backend Engineer", "Platform Engineer"};
  profile.Preferences.Locations = {std::string(place)};
  profile.Skills = {"C++", "SQL", "databases", "distributed systems"};
  profile.Languages = {{.Name = "English", .Level = "Fluent"}};
  profile.Experience = {{.Company = "Initech", .Title = "Backend Engineer", .Start = "2018-01", .Current = true}};
  return profile;
}

// ---- the world ----------------------------------------------------------------------------------------------------

class StandIn {
 public:
  // Answers the first lines that it prints.
  std::string start(const std::string& program, std::vector<std::string> arguments) {
    int ends[2];
    if (::pipe2(ends, O_CLOEXEC) != 0) std::abort();
    const Descriptor read(ends[0]), write(ends[1]);
    // The pipe's writing end becomes the child's descriptor 1, its standard output. The parent's
    // own ends are closed on exec and, through Descriptor, on return.
    process_.emplace(
        *Process::start({.Program = program, .Arguments = std::move(arguments), .Descriptors = {{1, write.get()}}}));
    char text[4096];
    // One read, so the lines that matter must arrive together and within 4096 bytes. A failed read
    // gives -1, which becomes an empty text.
    const ssize_t size = ::read(read.get(), text, sizeof text);
    return std::string(text, size_t(std::max<ssize_t>(0, size)));
  }

 private:
  std::optional<Process> process_;
};

// Builds the surroundings in the order in which they depend on each other: the boards with their
// proxy, the environment, the service, the browser, the stored jobs, and the program last. Members
// go in reverse order, so the program ends before the processes it talks to and before its folder
// is removed.
struct Fixture {
  files::TemporaryFolder home = *files::TemporaryFolder::create("quillon-road-");
  standins::Environment environment;
  std::optional<browser::TestBrowser> chromium;
  StandIn boards, service;
  std::unique_ptr<Program> program;

  Fixture() {
    const auto in = [&](std::string_view name) { return (home.path() / name).string(); };
    const std::string proxy =
        boards.start(BOARDS_PROGRAM, {"--certificates", in("authority"), "--list", in("boards.json")});
    // The first line that the boards print is the proxy's address, the second the file with its
    // certificates.
    const auto lines = text::split(proxy, "\n");
    for (const char* name : {"https_proxy", "http_proxy"}) environment.set(name, std::string(lines.at(0)));
    // The service listens on this machine and must be reached directly, not through the proxy of
    // the boards.
    environment.set("no_proxy", "localhost,127.0.0.1");
    environment.set("SSL_CERT_FILE", std::string(lines.at(1)));
    for (const auto& [name, folder] :
         {std::pair{"HOME", ""}, {"XDG_CONFIG_HOME", "config"}, {"XDG_CACHE_HOME", "cache"}, {"XDG_DATA_HOME", "data"}})
      environment.set(name, in(folder));
    // Asked for after the environment has been set, so that it lies in the temporary home.
    const files::fs::path data = *files::DataDir();
    const std::string told = service.start(
        SERVICE_PROGRAM, {"--port", "0", "--boards", in("boards.json"), "--session", (data / "session.json").string()});
    const std::string port(text::cut(text::cut(told, "127.0.0.1:").after, ".").before);
    environment.set("QUILLON_API_URL", "http://localhost:" + port);
    chromium.emplace();

    const auto store = *store::Store::Open(data);
    store::Settings settings{.BoardsVersion = 1,
                             .RunEveryHours = 6,
                             .MaxScorePerRun = 200,
                             .ScoreBudgetMode = "auto",
                             .MaxTailorPerRun = 10,
                             .MinScoreToTailor = 50,
                             .AITriage = true};
    const auto listed = *json::read<std::vector<jobs::Board>>(*files::read(in("boards.json")));
    for (const jobs::Board& board : listed)
      settings.Boards.push_back(
          {.Source = board.Source, .Slug = board.Slug, .Company = board.Company, .Enabled = true});
    std::vector<jobs::Job> jobs;
    for (int i = 0; i < jobCount; ++i) {
      // The jobs are spread over 400 boards, so number 1234 belongs to "old34", and 40,000 jobs
      // make 100 for each board.
      jobs.push_back(jobs::SamplePosting(fmt::format("old{}", i % 400), i));
      // The exchange hands over the full batch and leaves an empty vector for the next one.
      if (jobs.size() == 1000 && !store->UpsertJobs(std::exchange(jobs, {}), Time::now())) std::abort();
    }
    if (!store->SaveSettings(settings) || !store->SaveSource(profile::SourceUser, candidate("Lisbon, Portugal")))
      std::abort();
    // Not watched: no World is there to take the events.
    program = std::make_unique<Program>(false);
    moveTo("Lisbon, Portugal");  // judges them for the first time
  }

  // Saves the profile, and waits until all jobs are judged by it. Answers how long the user waits.
  Duration moveTo(const char* place) {
    const auto start = std::chrono::steady_clock::now();
    if (!program->Call("SaveProfile", candidate(place))) std::abort();
    // Taken before the wait below, because the user waits for the call alone; the judging goes on
    // in the background.
    const Duration saved = std::chrono::steady_clock::now() - start;
    // A second handle on the program's database. The loop asks it every 5 ms until no job is left
    // to judge.
    const auto store = *store::Store::Open(*files::DataDir());
    while (!store->Get("pipeline.unjudged")->empty()) std::this_thread::sleep_for(5ms);
    return saved;
  }
};
Fixture& fixture() {
  // Built at the first call and shared by the benchmarks, so each finds the database as the one
  // before left it.
  static Fixture fixture;
  return fixture;
}

// ---- measuring ----------------------------------------------------------------------------------------------------

// Asks as the page does, over and over, and remembers how long each answer took.
class Page {
 public:
  Page()
      : thread_([this] {
          // The flag is looked at once per round, so a round that has begun still asks all three
          // methods.
          while (!ended_)
            for (auto& [method, waits] : waits_) {
              const auto start = std::chrono::steady_clock::now();
              if (!fixture().program->CallPlain(method, arguments(method))) std::abort();
              waits.push_back(std::chrono::steady_clock::now() - start);
              std::this_thread::sleep_for(5ms);
            }
        }) {}
  void report(benchmark::State& state) {
    ended_ = true;
    // The waits have no lock. They belong to the thread until it has been joined, and may be read
    // after that.
    thread_.join();
    for (auto& [method, waits] : waits_) {
      std::ranges::sort(waits);
      // Durations count nanoseconds, so 1,500,000 becomes 1.5 ms. For an even number of answers
      // the median is the upper of the two in the middle.
      state.counters[method + "_longest_ms"] = double(waits.back().count()) / 1e6;
      state.counters[method + "_median_ms"] = double(waits[waits.size() / 2].count()) / 1e6;
    }
  }

 private:
  static const char* arguments(std::string_view method) {
    return method == "ListJobs" ? R"([{"view":"matches","limit":50,"sort":"score"}])" : "[]";
  }
  std::atomic<bool> ended_ = false;
  std::map<std::string, std::vector<Duration>> waits_{{"ListJobs", {}}, {"GetDashboard", {}}, {"ListQueue", {}}};
  // Declared last, so that the flag and the lists exist before the thread starts to use them.
  std::thread thread_;
};

// The highest memory since the last call.
double peakMB() {
  // Takes the number after "VmHWM:", which Linux gives in kB: 204800 becomes 200. Writing "5" to
  // clear_refs then sets the peak back to the present use, so the reading must come first.
  const std::string status = *files::read("/proc/self/status");
  const auto line = text::fields(text::cut(text::cut(status, "VmHWM:").after, "\n").before);
  if (const Descriptor file{::open("/proc/self/clear_refs", O_WRONLY | O_CLOEXEC)}) (void)!::write(file.get(), "5", 1);
  return double(text::integer(line.at(0)).value_or(0)) / 1024;
}

void BM_WholeRun(benchmark::State& state) {
  // Asking for the fixture here keeps its long set-up out of the timed loop. The first peakMB()
  // throws away the peak that the set-up left.
  Program& program = *fixture().program;
  (void)peakMB();
  Page page;
  for (auto _ : state) {
    const auto run = program.Run();
    if (!run) std::abort();
    for (const auto& [name, value] : {std::pair{"boards", run->BoardsDone},
                                      {"found", run->Fetched},
                                      {"new", run->NewJobs},
                                      {"scored", run->Scored},
                                      {"tailored", run->Tailored},
                                      {"errors", int64_t(run->Errors.size())}})
      state.counters[name] = double(value);
    for (const std::string& error : run->Errors) fmt::print("{}\n", error);
  }
  // Stops the page before the memory is read.
  page.report(state);
  state.counters["peak_MB"] = peakMB();
}
// A fifth of the jobs comes back, another fifth goes.
void BM_ProfileMoves(benchmark::State& state) {
  Fixture& world = fixture();
  (void)peakMB();
  Page page;
  // The fixture starts in Lisbon, so the first move goes to Tokyo and each one after it changes
  // the place again. None saves the profile that is already there.
  bool there = false;
  // The time of an iteration covers the whole judging, while saved_ms keeps the wait for the call
  // in the last iteration.
  for (auto _ : state)
    state.counters["saved_ms"] =
        double(world.moveTo((there = !there) ? "Tokyo, Japan" : "Lisbon, Portugal").count()) / 1e6;
  page.report(state);
  state.counters["peak_MB"] = peakMB();
}
void BM_QuitWhileJudging(benchmark::State& state) {
  for (auto _ : state) {
    // Berlin is neither of the places used before, so the jobs have to be judged anew.
    if (!fixture().program->Call("SaveProfile", candidate("Berlin, Germany"))) std::abort();
    std::this_thread::sleep_for(300ms);
    const auto took = fixture().program->Quit();
    if (!took) std::abort();
    // Manual time, in seconds, counts the quitting alone and leaves out the save and the 300 ms in
    // which the judging gets going.
    state.SetIterationTime(double(took->count()) / 1e9);
  }
}

BENCHMARK(BM_WholeRun)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime()->Iterations(1);
BENCHMARK(BM_ProfileMoves)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime()
    ->Iterations(shortened(4, 1));
// Has to stay last and at one iteration: it quits the shared program, which nobody can call
// afterwards.
BENCHMARK(BM_QuitWhileJudging)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

}  // namespace
}  // namespace quillon::road
