/*
 * Judges whether a page has settled by two clocks: the run's for how long its look stayed the
 * same, the real one for how long nothing was under way. Shows records what the page answers, and
 * Next chooses its wait by that, so callers alternate them. ComesOfIt runs this loop around a
 * test.
 */
#include "forms/stillness.h"

namespace quillon::forms {

bool Stillness::isDone() {
  // The exchange clears the pending question, so its answer is awaited once and later calls reuse
  // done_.
  if (const auto ahead = std::exchange(ahead_, nullptr)) done_ = !ahead();
  return done_;
}

bool Stillness::Shows(std::string seen) {
  using Steady = std::chrono::steady_clock;
  const Time now = run_.Clock->now();
  if (!since_ || seen != seen_) {
    seen_ = std::move(seen);
    since_ = now;
    idle_ = Steady::now();
    done_ = false;
    ahead_ = run_.Activity ? run_.Activity->AskAhead(run_.Life, enough_) : nullptr;
    return false;
  }
  const Duration left = enough_ - (now - *since_);
  if (!run_.Activity) return left <= 0s;
  // The page first does what was due, and only the next look shows the result.
  const bool done = isDone();
  if (done && left <= 0s) return true;
  const bool ahead = run_.Activity->AskAhead(run_.Life, std::max(left, Duration(0)), done)();
  if (ahead) idle_ = Steady::now();
  done_ = !ahead || left <= 0s;
  return done && !ahead && Steady::now() - idle_ >= moment_;
}

Result<void> Stillness::Next() {
  if (!isDone()) return run_.AwaitChange();
  // With a moment_ of 40ms and idle_ 15ms ago, this sleeps 25ms.
  return run_.Life.sleep(std::max<Duration>(idle_ + moment_ - std::chrono::steady_clock::now(), 1ms));
}

bool ComesOfIt(const Run& run, Duration most, const std::function<bool()>& test, Duration moment) {
  // Once last is set, the test still runs one more time, so a change during the final wait counts.
  bool last = most <= 0s;
  for (Stillness still(run, most, moment);;) {
    if (test()) return true;
    if (last) return false;
    // The text is constant, so only the first call restarts the measurement.
    last = still.Shows("");
    if (!last && !still.Next()) return false;
  }
}

Result<void> AwaitReaction(const Run& run, Duration most) {
  (void)ComesOfIt(run, most, [] { return false; });
  return run.Life.check();
}

}  // namespace quillon::forms
