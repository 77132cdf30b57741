// An application on each of the imitated sites, from the click on "Dry run" to the filled form, in a running browser
// and without a person's pace: how long it takes, what of it was spent in which stage, and how much was only waiting.
#include <benchmark/benchmark.h>

#include "base/short_run.h"
#include "flows/test_road.h"
#include "profile/answer_keys.h"

namespace quillon::flows {
namespace {

// Registers one benchmark for each chosen entry of the site table during static initialization;
// when it runs, it builds a DryRun fixture and calls measure directly, outside the test runner.
// While an application is filled, progress reports close one stage and open the next, and a clock
// that passes its sleeps on to the base class adds up their number and length. After the loop the
// sums are divided by the iterations and handed over as counters.
class CountingClock final : public Clock {
 public:
  Result<void> sleep(const Context& context, Duration duration) const override {
    const auto start = std::chrono::steady_clock::now();
    const auto slept = Clock::sleep(context, duration);
    // Adds the time that really passed, not the duration asked for, so a sleep that ends early
    // counts at its true length, as does one that returns an error.
    Slept += std::chrono::steady_clock::now() - start;
    ++Times;
    return slept;
  }
  mutable Duration Slept{};
  mutable int64_t Times = 0;
};

struct Site {
  const char* name;
  std::string_view posting, signIn;
};
constexpr Site sites[]{
    {"Greenhouse", "https://job-boards.greenhouse.io/acme/jobs/1", ""},
    {"Lever", "https://jobs.lever.co/acme/0a1b2c3d-0000-4000-8000-00000000000f", ""},
    {"Ashby", "https://jobs.ashbyhq.com/acme/0a1b2c3d-0000-4000-8000-00000000000f", ""},
    {"SmartRecruiters", "https://jobs.smartrecruiters.com/Acme/743999912345678-backend-engineer", ""},
    {"Workday", "https://acmeopen.wd5.myworkdayjobs.com/en-US/Careers/job/Lisbon/Engineer_R-1", ""},
    {"Gupy", "https://acme.gupy.io/jobs/1", "https://login.gupy.io/candidates/signin?email=ana@example.com"},
    {"Solides", "https://acme.vagas.solides.com.br/vaga/12341",
     "https://auth.vagas.solides.com.br/sign-in?email=ana@example.com"},
};

class DryRun final : public RoadTest {
 public:
  // The test framework leaves this method abstract. The empty body makes the class one that can be
  // created by hand, without a TEST macro.
  void TestBody() override {}
  void measure(benchmark::State& state, const Site& site) {
    SetUp();
    profile.Experience = {{.Company = "Globex", .Title = "Backend Engineer", .Start = "2021-03", .Current = true}};
    profile.Education = {
        {.School = "USP", .Degree = "Bachelor's degree", .Field = "Computer Science", .Start = "2013", .End = "2017"}};
    profile.Languages = {{.Name = "English", .Level = "Advanced"}};
    profile.Skills = {"PostgreSQL", "SQL"};
    for (const auto& [key, text] : {std::pair{"cpf", "11122233344"},
                                    {"date_of_birth", "1990-02-01"},
                                    {"desired_salary:brl", "8000"},
                                    {"eeo_gender", "Female"}})
      profile.Answers.push_back({.Key = key, .Text = text});
    profile.Answers.push_back({.Key = profile::QuestionKey("CEP"), .Question = "CEP", .Text = "01310-100"});

    std::map<std::string, double> stages;
    CountingClock counting;
    clock = &counting;
    size_t fields = 0, open = 0;
    for (auto _ : state) {
      state.PauseTiming();
      // Clearing the imitated employers and signing in stand between pause and resume, so the
      // benchmark's own time leaves them out.
      world->Employers.Forget();
      if (!site.signIn.empty()) signIn(site.signIn);
      state.ResumeTiming();
      std::string stage = "opening";
      auto since = std::chrono::steady_clock::now();
      // Books the time since the last change on the stage that ends, then starts the named one. A
      // report 40 ms in and the end at 100 ms give "opening" 40 and the reported stage 60; a stage
      // that returns adds to its earlier sum.
      const auto next = [&](std::string_view name) {
        const auto now = std::chrono::steady_clock::now();
        stages[stage] += std::chrono::duration<double, std::milli>(now - since).count();
        stage = name;
        since = now;
      };
      onProgress = next;
      const forms::Outcome outcome = apply(site.posting);
      // Closes the last stage, whose time would otherwise be missing from the counters.
      next("");
      if (outcome.Err) return state.SkipWithError(told(outcome).c_str());
      // These two are overwritten in each iteration, so the counters show the last run and no
      // average.
      fields = outcome.Fields.size();
      open = outcome.Unfilled.size();
    }
    const double runs = double(state.iterations());
    for (const auto& [name, milliseconds] : stages) state.counters[name + "_ms"] = milliseconds / runs;
    state.counters["waits"] = double(counting.Times) / runs;
    state.counters["waited_ms"] = std::chrono::duration<double, std::milli>(counting.Slept).count() / runs;
    state.counters["fields"] = double(fields);
    state.counters["open"] = double(open);
  }
};

const bool registered = [] {
  for (const Site& site : std::span(sites).first(size_t(shortened(int(std::size(sites)), 1))))
    benchmark::RegisterBenchmark(fmt::format("DryRun/{}", site.name).c_str(),
                                 [&site](benchmark::State& state) {
                                   DryRun::SetUpTestSuite();  // once for all sites
                                   DryRun().measure(state, site);
                                 })
        ->Iterations(shortened(3, 1))
        ->Unit(benchmark::kMillisecond)
        ->UseRealTime();
  return true;
}();

}  // namespace
}  // namespace quillon::flows
