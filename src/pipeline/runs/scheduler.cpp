#include "pipeline/runs/scheduler.h"

#include "base/task.h"

namespace quillon::pipeline {

Scheduler::Scheduler(Options options)
    : options_(std::move(options)), clock_(options_.Clock ? *options_.Clock : Clock::system()) {}

void Scheduler::Start() {
  std::lock_guard lock(mutex_);
  if (started_ || stopped_) return;
  started_ = true;
  thread_ = std::thread([this] { loop(); });
}

void Scheduler::Kick() {
  std::lock_guard lock(mutex_);
  kicked_ = true;
  if (waiting_) waiting_->cancel();
  changed_.notify();
}

void Scheduler::Stop() {
  std::thread thread;
  {
    std::lock_guard lock(mutex_);
    stopped_ = true;
    thread = std::move(thread_);
  }
  life_.cancel();
  if (thread.joinable()) thread.join();
}

std::optional<Duration> Scheduler::next() {
  constexpr Duration again = 1h;  // the next attempt after settings or runs couldn't be read
  const auto settings = options_.Settings(life_);
  if (!settings) return again;
  if (!settings->AutoRun) return std::nullopt;
  const auto lastRun = options_.LastRun();
  if (!lastRun) return again;
  const Time now = clock_.now();
  Time last;
  for (const Time& began : {lastScheduled_, *lastRun})
    if (began <= now) last = std::max(last, began);  // a time in the future was noted while the clock was wrong
  if (last.isZero()) return Duration(0);
  return std::max(Duration(0), last + std::chrono::hours(settings->RunEveryHours) - now);
}

// It sleeps for short times, because a sleep is interrupted while the computer is suspended, but the time goes on.
bool Scheduler::sleepUntil(const Context& context, const Time& due) const {
  for (Time now; (now = clock_.now()) < due;)
    if (!clock_.sleep(context, std::min<Duration>(due - now, 1min))) return false;
  return true;
}

void Scheduler::loop() {
  // An exception here is a fault of the program, and must not end the scheduler for ever.
  const auto reckon = [this]() -> std::optional<Duration> {
    std::optional<Duration> wait = 1h;
    (void)guarded("scheduler", [&] { wait = next(); });
    return wait;
  };
  while (!life_.ended()) {
    Context timer;
    {
      std::lock_guard lock(mutex_);
      kicked_ = false;
      timer = life_.child();
      waiting_ = timer;
    }
    const std::optional<Duration> wait = reckon();
    if (wait) {
      if (!sleepUntil(timer, clock_.now() + *wait)) continue;  // Kick or Stop has woken it
    } else {
      std::unique_lock lock(mutex_);
      (void)life_.wait(lock, changed_, [this] { return kicked_; });
      continue;
    }
    // The settings may have changed without a Kick, and somebody may have started a run meanwhile.
    if (const auto now = reckon(); now && *now == Duration(0) && !life_.ended()) run();
  }
}

void Scheduler::run() {
  lastScheduled_ = clock_.now();
  std::optional<Error> error;
  const auto done = guarded("scheduler", [&] {
    if (auto ran = options_.Run(life_); !ran) error = ran.error();
  });
  if (!done) error = errorf("scheduled run panicked: {}", done.error().as<FaultError>()->fault.message);
  if (error && !error->is(ErrRunning) && OnError) OnError(*error);
}

}  // namespace quillon::pipeline
