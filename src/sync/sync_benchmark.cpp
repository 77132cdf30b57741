// What the sync costs while nothing changes: a look every 30 seconds, all day.
#include <benchmark/benchmark.h>

#include "sync/test_computer.h"

namespace quillon::sync {
namespace {

// One signed-in computer with a large profile that is already uploaded: 12 roles with 8 highlights
// each and 300 achievements, spread over the 12 companies by i % 12.
struct Fixture {
  Fixture() {
    profile::Profile profile = profile::New();
    profile.Basics = {.Name = "Ana Souza", .Headline = "Engineer", .Summary = std::string(600, 's')};
    for (int i = 0; i < 12; ++i) {
      profile::Experience& role = profile.Experience.emplace_back(
          profile::Experience{.Company = fmt::format("Company {}", i), .Title = "Engineer", .Start = "2020-01"});
      for (int j = 0; j < 8; ++j) role.Highlights.push_back(fmt::format("{}. {}", j, std::string(140, 'h')));
    }
    desk.Edit([&](profile::Profile& now) { now = profile; });
    std::vector<profile::Achievement> bank;
    for (int i = 0; i < 300; ++i)
      bank.push_back({.Title = fmt::format("Achievement {}", i),
                      .Experience = {.Company = fmt::format("Company {}", i % 12), .Title = "Engineer"},
                      .Situation = std::string(200, 's'),
                      .Task = std::string(120, 't'),
                      .Action = std::string(400, 'a'),
                      .Result = std::string(200, 'r'),
                      .Metrics = {{.Value = "40", .Unit = "%", .Label = "faster"}},
                      .Skills = {"Go", "SQL", "Kafka"},
                      .Source = "user"});
    // The first upload has to be done here, or the measured loop would not find "in_sync". A
    // failed setup ends the program, so that no wrong numbers come out.
    if (!desk.store->MergeAchievements(bank, Time::now()) || desk.Sync() != "uploaded") std::abort();
  }
  // Declared before the computer, which needs a running service when it is constructed.
  TestService service;
  Computer desk{service};
};

void StepWithoutChanges(benchmark::State& state) {
  // The library may call this function several times while it looks for a number of iterations;
  // the static fixture is built just once.
  static Fixture fixture;
  // The count goes on over such calls, so the difference is what belongs to this one.
  const int asked = fixture.service.Asked();
  for (auto _ : state)
    if (fixture.desk.Sync() != "in_sync") std::abort();
  state.counters["requests"] = fixture.service.Asked() - asked;
}
BENCHMARK(StepWithoutChanges)->Unit(benchmark::kMillisecond);

void TwoComputersComeTogether(benchmark::State& state) {
  static Fixture fixture;
  Snapshot here = Snapshot::Of(*fixture.desk.store->SyncData(SyncedKeys())), other = here;
  // Each side changes a different achievement, so both changes have to be found and taken over.
  here.Achievements[7].Result = "Half the bill";
  other.Achievements[9].Result = "Twice the speed";
  // Read again from the store, where neither change was made.
  const Snapshot common = Snapshot::Of(*fixture.desk.store->SyncData(SyncedKeys()));
  for (auto _ : state) benchmark::DoNotOptimize(Combine(common, here, other, Side::here));
}
BENCHMARK(TwoComputersComeTogether)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace quillon::sync
