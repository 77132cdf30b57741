#pragma once
// For tests: a clock whose time stands still until the test moves it, and a way to ask whether something is quick.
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

 private:
  struct Sleeper {
    Time until;
    Context context;
  };
  mutable std::mutex mutex_;
  mutable Signal moved_;
  Time now_;
  mutable std::list<Sleeper> sleepers_;
};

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
