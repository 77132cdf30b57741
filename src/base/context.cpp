#include "base/context.h"

#include <algorithm>
#include <atomic>
#include <list>
#include <thread>

#include "base/manual_clock.h"

namespace quillon {

using Steady = std::chrono::steady_clock;

void Signal::notify() {
  std::lock_guard lock(mutex_);
  changed_.notify_all();
}

// A context owns its parent; a parent knows its children only as listeners.
struct Context::State {
  std::mutex mutex;
  std::atomic<bool> cancelled = false;
  std::list<std::function<void()>> wakers;
  std::thread::id calling;  // the thread that runs the wakers at this moment
  std::condition_variable called;
  std::shared_ptr<State> parent;
  std::optional<Steady::time_point> deadline;
  std::unique_ptr<Handle> fromParent;  // last, so that it goes before the parent does
};

Context::Handle::Handle(std::shared_ptr<State> state, std::list<std::function<void()>>::iterator place)
    : state_(std::move(state)), place_(place) {}

Context::Handle::~Handle() {
  if (!state_) return;
  std::unique_lock lock(state_->mutex);
  if (!state_->cancelled)
    state_->wakers.erase(place_);
  else if (state_->calling != std::this_thread::get_id())
    state_->called.wait(lock, [&] { return state_->calling == std::thread::id(); });
}

Context::Context() : state_(std::make_shared<State>()) {}

Context Context::child() const { return withDeadline(Steady::time_point::max()); }

Context Context::withTimeout(Duration limit) const {
  const auto now = Steady::now();
  return withDeadline(limit > Steady::time_point::max() - now ? Steady::time_point::max() : now + limit);
}

Context Context::withDeadline(Steady::time_point deadline) const {
  auto state = std::make_shared<State>();
  state->parent = state_;
  state->deadline = state_->deadline;
  if (deadline != Steady::time_point::max()) state->deadline = std::min(deadline, state_->deadline.value_or(deadline));
  std::weak_ptr<State> weak = state;
  state->fromParent = onCancel([weak] {
    if (auto strong = weak.lock()) Context(strong).cancel();
  });
  return Context(std::move(state));
}

void Context::cancel() const {
  const auto state = state_;  // a waker may drop the last other reference
  std::list<std::function<void()>> wakers;
  {
    std::lock_guard lock(state->mutex);
    if (state->cancelled.exchange(true)) return;
    wakers.swap(state->wakers);
    if (wakers.empty()) return;
    state->calling = std::this_thread::get_id();
  }
  for (const auto& wake : wakers) wake();
  std::lock_guard lock(state->mutex);
  state->calling = std::thread::id();
  state->called.notify_all();
}

bool Context::ended() const {
  if (state_->cancelled) return true;
  return state_->deadline && Steady::now() >= *state_->deadline;
}

Result<void> Context::check() const {
  if (state_->cancelled) return fail(ErrCancelled);
  if (state_->deadline && Steady::now() >= *state_->deadline) return fail(ErrDeadline);
  return {};
}

std::optional<Steady::time_point> Context::deadline() const { return state_->deadline; }

Result<void> Context::sleep(Duration duration) const {
  std::mutex mutex;
  Signal never;
  std::unique_lock lock(mutex);
  const auto now = Steady::now();
  const auto until = duration > Steady::time_point::max() - now ? Steady::time_point::max() : now + duration;
  TRY(waitUntil(
      lock, never, [] { return false; }, until));
  return {};
}

std::unique_ptr<Context::Handle> Context::onCancel(std::function<void()> wake) const {
  std::unique_lock lock(state_->mutex);
  if (state_->cancelled) {
    lock.unlock();
    wake();
    return std::make_unique<Handle>();
  }
  state_->wakers.push_back(std::move(wake));
  return std::make_unique<Handle>(state_, std::prev(state_->wakers.end()));
}

Result<bool> Context::waitUntil(std::unique_lock<std::mutex>& lock, Signal& changed, const std::function<bool()>& ready,
                                std::optional<Steady::time_point> limit) const {
  if (ready()) return true;
  auto until = limit.value_or(Steady::time_point::max());
  if (state_->deadline) until = std::min(until, *state_->deadline);
  const auto handle = onCancel([&changed] { changed.notify(); });
  for (;;) {
    if (ready()) return true;
    // From here to the sleep nobody can notify: whoever changed something before is seen by the tests.
    std::unique_lock asleep(changed.mutex_);
    TRY(check());
    if (limit && Steady::now() >= *limit) return false;
    lock.unlock();
    if (until == Steady::time_point::max())
      changed.changed_.wait(asleep);
    else
      changed.changed_.wait_until(asleep, until);
    asleep.unlock();
    lock.lock();
  }
}

// ---- ManualClock --------------------------------------------------------------------------------------------------

Time ManualClock::now() const {
  std::lock_guard lock(mutex_);
  return now_;
}

Result<void> ManualClock::sleep(const Context& context, Duration duration) const {
  std::unique_lock lock(mutex_);
  const Time until = now_ + duration;
  const auto sleeper = sleepers_.insert(sleepers_.end(), {until, context});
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
  return int(std::ranges::count_if(
      sleepers_, [&](const Sleeper& sleeper) { return now_ < sleeper.until && !sleeper.context.ended(); }));
}

}  // namespace quillon
