#pragma once
// For tests: a clock whose time stands still until the test moves it, and ways to wait and to ask whether something is
// quick that hold on a busy machine too.
#include <sys/types.h>

#include <ctime>
#include <list>
#include <mutex>

#include "base/context.h"
#include "base/time.h"

namespace quillon {

class ManualClock final : public Clock {
 public:
  explicit ManualClock(Time start) : now_(start) {}
  Time now() const override;
  Result<void> sleep(const Context& context, Duration duration) const override;
  void set(Time now);
  void advance(Duration duration);
  // How many threads sleep until the clock is moved on. One whose time has come or whose context has ended doesn't
  // count, even when it hasn't woken yet.
  int sleepers() const;
  // Waits until one does. False only after a minute, which no test needs that passes.
  bool awaitSleeper() const;

 private:
  struct Sleeper {
    Time until;
    Context context;
  };
  int asleep() const;  // under the lock

  mutable std::mutex mutex_;
  mutable Signal moved_;
  Time now_;
  mutable std::list<Sleeper> sleepers_;
};

// Waits for what another thread or program does. The limit only ends a test that fails.
template <class Condition>
bool becomes(const Condition& condition, Duration limit = 60s) {
  const Context context = Context().withTimeout(limit);
  while (!condition())
    if (!context.sleep(2ms)) return condition();
  return true;
}

// Waits until a thread of this process (see gettid) has nothing to do until somebody wakes it: when its work ends in a
// wait, it is there.
bool comesToRest(pid_t thread);

// The processor time that this process spends on the work, whatever other programs do meanwhile.
template <class Work>
Duration processorTime(const Work& work) {
  const auto spent = [] {
    timespec time{};
    ::clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
  };
  const auto before = spent();
  work();
  return spent() - before;
}

// Whether the work ends within the limit at least once. Other programs may hold up any single try.
template <class Work>
bool isQuick(Duration limit, const Work& work) {
  for (int tries = 10; tries > 0; --tries) {
    const auto start = std::chrono::steady_clock::now();
    work();
    if (std::chrono::steady_clock::now() - start < limit) return true;
  }
  return false;
}

}  // namespace quillon
