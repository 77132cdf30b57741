/*
 * Runs a real scheduler thread against a clock that the tests move by hand, so hours pass without
 * waiting. The fixture hands the scheduler callbacks that read `autoRun` and `lastRun` and append
 * to `runs`; `mutex` guards this shared state. A test usually changes a value through `set`, waits
 * for a run or for the thread to fall asleep, and then advances the clock. The sleeper must be
 * there before the clock moves, because otherwise the thread could reckon from the later time.
 * Where a test must show that nothing happens, it gives the thread a few real milliseconds
 * instead.
 */
#include "pipeline/runs/scheduler.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/manual_clock.h"
#include "pipeline/runs/runs_internal.h"

namespace quillon::pipeline {
namespace {

const Time start = Time::fromCivil(2026, 12, 1, 9);

struct SchedulerTest : testing::Test {
  ManualClock clock{start};
  std::mutex mutex;
  Signal changed;
  bool autoRun = true;
  // The default Time stands for "never run". The Run callback doesn't update it, so a test must
  // set it to imitate a recorded run.
  Result<Time> lastRun = Time();
  std::vector<Time> runs;
  std::function<Result<void>(const Context&)> onRun = [](const Context&) { return Result<void>(); };
  std::vector<std::string> errors;
  // Declared last, so it is destroyed first: its callbacks use the mutex, the clock and the lists
  // above.
  std::optional<Scheduler> scheduler;

  SchedulerTest() {
    scheduler.emplace(Scheduler::Options{.Run =
                                             [this](const Context& context) {
                                               {
                                                 std::lock_guard lock(mutex);
                                                 runs.push_back(clock.now());
                                                 changed.notify();
                                               }
                                               // Called after the lock is released. A long `onRun`
                                               // would otherwise block `waitForRuns`, which needs
                                               // the same mutex.
                                               return onRun(context);
                                             },
                                         .Settings = [this](const Context&) -> Result<store::Settings> {
                                           std::lock_guard lock(mutex);
                                           return store::Settings{.AutoRun = autoRun, .RunEveryHours = 6};
                                         },
                                         .LastRun =
                                             [this] {
                                               std::lock_guard lock(mutex);
                                               return lastRun;
                                             },
                                         .Clock = &clock});
    scheduler->OnError = [this](const Error& error) {
      std::lock_guard lock(mutex);
      errors.push_back(error.text());
    };
  }
  // Kick comes after the change, so that the scheduler reckons with the new value, and outside the
  // lock, which its callbacks take too.
  void set(const std::function<void()>& change) {
    {
      std::lock_guard lock(mutex);
      change();
    }
    scheduler->Kick();
  }
  // Returns false if the count isn't reached within 60 seconds. More runs than `count` also
  // satisfy it, so tests check the exact number separately.
  bool waitForRuns(size_t count) {
    std::unique_lock lock(mutex);
    return bool(Context().withTimeout(60s).wait(lock, changed, [&] { return runs.size() >= count; }));
  }
  void waitForSleeper() {
    ASSERT_TRUE(clock.awaitSleeper());
    // Exactly one sleeper also shows that a second Start has added no second loop.
    ASSERT_EQ(clock.sleepers(), 1);
  }
};

TEST_F(SchedulerTest, RunsEverySixHours) {
  scheduler->Start();
  scheduler->Start();
  ASSERT_TRUE(waitForRuns(1));  // never run before: at once
  waitForSleeper();
  clock.advance(5h);
  // A run that somebody else started counts as well.
  set([&] { lastRun = start + 4h; });
  waitForSleeper();
  clock.advance(1h);
  std::this_thread::sleep_for(20ms);
  EXPECT_EQ(runs.size(), 1u);
  waitForSleeper();
  clock.advance(4h);
  ASSERT_TRUE(waitForRuns(2));
  EXPECT_THAT(runs, testing::ElementsAre(start, start + 10h));
}

TEST_F(SchedulerTest, WaitsForNoRunThatLiesAhead) {
  lastRun = start + 24h * 365;  // noted while the computer's clock was wrong
  scheduler->Start();
  ASSERT_TRUE(waitForRuns(1));
  waitForSleeper();  // and not again at once
  EXPECT_EQ(runs.size(), 1u);
}

// The computer is suspended over night: the time goes on without it.
TEST_F(SchedulerTest, IsNotLateAfterASuspension) {
  struct Suspended : Clock {
    std::atomic<int> hours = 0;
    Time now() const override { return start + hours.load() * 1h; }
    // Six hours last 21.6 real seconds here, and sleeping doesn't change `hours`. The clock can
    // thus jump past the due time while a sleep still goes on.
    Result<void> sleep(const Context& context, Duration duration) const override {
      return context.sleep(duration / 1000);
    }
  } nights;
  std::atomic<bool> ran = false;
  Scheduler nightly({.Run =
                         [&](const Context&) {
                           ran = true;
                           return Result<void>();
                         },
                     .Settings = [](const Context&) -> Result<store::Settings> {
                       return store::Settings{.AutoRun = true, .RunEveryHours = 6};
                     },
                     .LastRun = [] { return Result<Time>(start); },
                     .Clock = &nights});
  nightly.Start();
  std::this_thread::sleep_for(20ms);
  EXPECT_FALSE(ran);
  // The last run was at `start`, so the next is due at start + 6h; at start + 8h it is overdue.
  nights.hours = 8;
  EXPECT_TRUE(becomes([&] { return ran.load(); }));
}

TEST_F(SchedulerTest, FollowsTheSettings) {
  autoRun = false;
  scheduler->Start();
  std::this_thread::sleep_for(20ms);
  EXPECT_TRUE(runs.empty());
  set([&] { autoRun = true; });
  ASSERT_TRUE(waitForRuns(1));
  waitForSleeper();
  set([&] { autoRun = false; });
  // The thread needs time to take in the switch. If the clock moved first, it could still wake for
  // the run due after six hours.
  std::this_thread::sleep_for(20ms);
  clock.advance(24h);
  std::this_thread::sleep_for(20ms);
  EXPECT_EQ(runs.size(), 1u);
}

TEST_F(SchedulerTest, TriesAgainWhenItCannotReckon) {
  lastRun = fail("database is locked");
  scheduler->Start();
  waitForSleeper();
  set([&] { lastRun = start - 12h; });
  ASSERT_TRUE(waitForRuns(1));
}

TEST_F(SchedulerTest, OutlivesFailuresAndExceptions) {
  onRun = [&](const Context&) -> Result<void> {
    // The run is already in `runs` when this is called, so the first run sees 1.
    switch (runs.size()) {
      case 1: return fail("offline");
      case 2: throw std::runtime_error("a fault");
      // Expected to be missing from `errors`: a run that is already going on is no failure to
      // report.
      case 3: return fail("scheduled: {}", ErrRunning);
      default: return {};
    }
  };
  scheduler->Start();
  for (size_t i = 1; i < 4; ++i) {
    ASSERT_TRUE(waitForRuns(i));
    waitForSleeper();
    clock.advance(6h);
  }
  ASSERT_TRUE(waitForRuns(4));
  EXPECT_THAT(errors, testing::ElementsAre("offline", "scheduled run panicked: a fault"));
}

TEST_F(SchedulerTest, StopsWithTheRunItStarted) {
  // An hour outlasts the test, so Stop has to end this sleep through the context.
  onRun = [&](const Context& context) { return context.sleep(1h); };
  scheduler->Start();
  ASSERT_TRUE(waitForRuns(1));
  scheduler->Stop();
  scheduler->Stop();
  scheduler->Kick();
  scheduler->Start();
  EXPECT_EQ(runs.size(), 1u);
}

TEST_F(SchedulerTest, NeverStartsAfterItsStop) {
  scheduler->Stop();
  scheduler->Start();
  std::this_thread::sleep_for(10ms);
  EXPECT_TRUE(runs.empty());
}

}  // namespace
}  // namespace quillon::pipeline
