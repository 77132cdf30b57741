#pragma once
// A clock for tests: time stands still until the test moves it.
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
  int sleepers() const;  // how many threads wait in sleep() at this moment

 private:
  mutable std::mutex mutex_;
  mutable Signal moved_;
  Time now_;
  mutable int sleepers_ = 0;
};

}  // namespace quillon
