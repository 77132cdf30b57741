/*
 * Carries cancellation and time limits down a chain of contexts and lets threads wait under both.
 * Cancelling runs the wakers of a state, among them one for each living child that cancels it in
 * turn, so cancellation is pushed down. Deadlines are looked up through the parents at each test
 * instead. waitUntil() joins the two: it registers a waker for its Signal, tests, and sleeps until
 * the earliest limit.
 */
#include "base/context.h"

#include <algorithm>
#include <atomic>
#include <list>
#include <thread>

namespace quillon {

using Steady = std::chrono::steady_clock;

// Taking the mutex lets a waiter that has tested but not yet slept fall asleep first; otherwise
// this wake-up would be lost.
void Signal::notify() {
  std::lock_guard lock(mutex_);
  changed_.notify_all();
}

namespace {

constexpr auto never = Steady::time_point::max();

// Compares with the room left first, as the plain sum could overflow; what doesn't fit becomes
// never.
Steady::time_point after(Duration duration) {
  const auto now = Steady::now();
  return duration > never - now ? never : now + duration;
}

}  // namespace

// A context owns its parent; a parent knows its children only as listeners.
struct Context::State {
  std::mutex mutex;
  std::atomic<bool> cancelled = false;
  std::list<std::function<void()>> wakers;
  std::thread::id calling;  // the thread that runs the wakers at this moment
  std::condition_variable called;
  std::shared_ptr<State> parent;
  std::atomic<Steady::time_point> limit = never;  // its own; only ever moved to later
  std::unique_ptr<Handle> fromParent;             // last, so that it goes before the parent does

  // The earliest limit of the chain. Who sleeps until then asks again: it may have moved.
  Steady::time_point until() const {
    auto earliest = never;
    for (const State* state = this; state; state = state->parent.get())
      earliest = std::min(earliest, state->limit.load());
    return earliest;
  }
  bool late() const {
    const auto earliest = until();
    return earliest != never && Steady::now() >= earliest;
  }
};

Context::Handle::Handle(std::shared_ptr<State> state, std::list<std::function<void()>>::iterator place)
    : state_(std::move(state)), place_(place) {}

// Before the cancellation the place is still in the list and can be erased. Afterwards cancel()
// has taken the list, so this only waits until the wakers are through, except on the thread that
// runs them, which would wait for itself.
Context::Handle::~Handle() {
  if (!state_) return;
  std::unique_lock lock(state_->mutex);
  if (!state_->cancelled)
    state_->wakers.erase(place_);
  else if (state_->calling != std::this_thread::get_id())
    state_->called.wait(lock, [&] { return state_->calling == std::thread::id(); });
}

Context::Context() : state_(std::make_shared<State>()) {}

Context Context::child() const { return withDeadline(never); }

Context Context::withTimeout(Duration limit) const { return withDeadline(after(limit)); }

Context Context::withDeadline(Steady::time_point deadline) const {
  auto state = std::make_shared<State>();
  state->parent = state_;
  state->limit = deadline;
  // Weak, so that the parent's list doesn't keep the child alive. If the parent is cancelled
  // already, the waker runs at once and the child starts out cancelled.
  std::weak_ptr<State> weak = state;
  state->fromParent = onCancel([weak] {
    if (auto strong = weak.lock()) Context(strong).cancel();
  });
  return Context(std::move(state));
}

bool Context::extend(Duration left) const {
  if (ended()) return false;
  const auto later = after(left);
  auto limit = state_->limit.load();
  // A failed exchange reloads limit, so a later deadline set meanwhile by another thread stays.
  while (limit < later && !state_->limit.compare_exchange_weak(limit, later)) {}
  return true;
}

void Context::cancel() const {
  const auto state = state_;  // a waker may drop the last other reference
  std::list<std::function<void()>> wakers;
  {
    std::lock_guard lock(state->mutex);
    // Only the first call goes on. The flag changes under the mutex, so a waker from onCancel() is
    // either in the swapped list or is called there.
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

bool Context::ended() const { return state_->cancelled || state_->late(); }

Result<void> Context::check() const {
  if (state_->cancelled) return fail(ErrCancelled);
  if (state_->late()) return fail(ErrDeadline);
  return {};
}

std::optional<Steady::time_point> Context::deadline() const {
  const auto until = state_->until();
  return until == never ? std::nullopt : std::optional(until);
}

Result<void> Context::sleep(Duration duration) const {
  std::mutex mutex;
  Signal nothing;
  std::unique_lock lock(mutex);
  // The test never holds, so this gives false when the time is up, which is dropped, or the
  // context's error.
  TRY(waitUntil(
      lock, nothing, [] { return false; }, after(duration)));
  return {};
}

std::unique_ptr<Context::Handle> Context::onCancel(std::function<void()> wake) const {
  std::unique_lock lock(state_->mutex);
  if (state_->cancelled) {
    // The waker may use this context again, and the mutex can't be locked twice.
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
  const auto handle = onCancel([&changed] { changed.notify(); });
  for (;;) {
    if (ready()) return true;
    // From here to the sleep nobody can notify: whoever changed something before is seen by the tests.
    std::unique_lock asleep(changed.mutex_);
    TRY(check());
    if (limit && Steady::now() >= *limit) return false;
    const auto until = std::min(limit.value_or(never), state_->until());
    lock.unlock();
    if (until == never)
      changed.changed_.wait(asleep);
    else
      changed.changed_.wait_until(asleep, until);
    // Released before the caller's mutex is taken again: a notifier may hold that one while it
    // waits for this one.
    asleep.unlock();
    lock.lock();
  }
}

Time Clock::now() const { return Time::now(); }
Result<void> Clock::sleep(const Context& context, Duration duration) const { return context.sleep(duration); }
const Clock& Clock::system() {
  static const Clock clock;
  return clock;
}

}  // namespace quillon
