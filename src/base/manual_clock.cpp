/*
 * Implements a clock that moves only by set and advance. A sleeper registers its deadline and
 * waits on the same signal that those two and new sleepers raise, so each waiter checks its own
 * condition again; one mutex guards the time and the list.
 */
#include "base/manual_clock.h"

#include <algorithm>

#include "base/files.h"
#include "base/text.h"

namespace quillon {

Time ManualClock::now() const {
  std::lock_guard lock(mutex_);
  return now_;
}

Result<void> ManualClock::sleep(const Context& context, Duration duration) const {
  std::unique_lock lock(mutex_);
  // Taken under the same lock as the registration, so no advance can slip in between and be
  // missed.
  const Time until = now_ + duration;
  const auto sleeper = sleepers_.insert(sleepers_.end(), {until, context});
  moved_.notify();  // for awaitSleeper
  auto done = context.wait(lock, moved_, [&] { return now_ >= until; });
  sleepers_.erase(sleeper);
  return done;
}

void ManualClock::set(Time now) {
  std::lock_guard lock(mutex_);
  now_ = now;
  moved_.notify();
}

void ManualClock::advance(Duration duration) {
  std::lock_guard lock(mutex_);
  now_ = now_ + duration;
  moved_.notify();
}

int ManualClock::sleepers() const {
  std::lock_guard lock(mutex_);
  return asleep();
}

bool ManualClock::awaitSleeper() const {
  std::unique_lock lock(mutex_);
  return Context().withTimeout(60s).wait(lock, moved_, [&] { return asleep() > 0; }).has_value();
}

int ManualClock::asleep() const {
  return int(std::ranges::count_if(
      sleepers_, [&](const Sleeper& sleeper) { return now_ < sleeper.until && !sleeper.context.ended(); }));
}

bool comesToRest(pid_t thread) {
  int seen = 0;  // in a row: a thread may sleep for a moment where another one holds a lock
  return becomes([&] {
    const auto status = files::read(fmt::format("/proc/self/task/{}/stat", thread));
    // The state letter follows the thread's name, which stands in parentheses and may contain some
    // itself, hence the cut at the last one.
    const bool asleep = status && text::cutLast(*status, ")").after.starts_with(" S");
    seen = asleep ? seen + 1 : 0;
    return seen == 5;
  });
}

}  // namespace quillon
