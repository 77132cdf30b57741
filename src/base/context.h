#pragma once
// Cancellation, time limits and clocks. Every wait (a lock queue, a timer, a transfer, a process) takes a Context
// and ends at once when it ends.
#include <condition_variable>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <optional>

#include "base/time.h"

namespace quillon {

inline const Error ErrCancelled{"context canceled"};
inline const Error ErrDeadline{"context deadline exceeded"};  // a limit set by the program, not a network time-out

// What a thread waits for beside a mutex: a condition variable that a cancellation can wake without taking the
// waiter's own mutex, so that cancelling is allowed under any lock.
class Signal {
 public:
  void notify();  // wakes everybody; call it after the change, with or without the mutex that guards it

 private:
  friend class Context;
  std::mutex mutex_;
  std::condition_variable changed_;
};

// Cheap to copy; all copies are the same context. Ends when cancelled, when its deadline passes, or when its
// parent ends. Cancelling never waits for anybody. Safe from any thread.
class Context {
 public:
  Context();  // never ends by itself, but can be cancelled
  static Context background() { return Context(); }

  Context child() const;                      // ends with this one, or when cancelled itself
  Context withTimeout(Duration limit) const;  // a child with a deadline; the earlier deadline counts
  Context withDeadline(std::chrono::steady_clock::time_point deadline) const;

  // Moves this context's own deadline so that at least `left` remains; waits that run already go by the new one. A
  // later deadline stays, and so do the parents' limits. False when it has ended: it stays ended.
  bool extend(Duration left) const;

  void cancel() const;
  bool ended() const;
  // Nothing while it goes on; ErrCancelled or ErrDeadline afterwards.
  Result<void> check() const;
  std::optional<std::chrono::steady_clock::time_point> deadline() const;  // the earliest of the chain

  // Waits; the context's error when it ends before.
  Result<void> sleep(Duration duration) const;

  // Calls `wake` once when the context is cancelled (at once when it already is), on the cancelling thread: it must
  // be short and take no lock but its own. A deadline does not call it: who waits looks at deadline(). Dropping the
  // handle unregisters, and waits for a call that is just running on another thread.
  class Handle;
  [[nodiscard]] std::unique_ptr<Handle> onCancel(std::function<void()> wake) const;

  // Waits until `ready` holds, which is tested under the lock, like a condition variable. The context's error when it
  // ends first.
  template <class Ready>
  Result<void> wait(std::unique_lock<std::mutex>& lock, Signal& changed, const Ready& ready) const {
    TRY(waitUntil(lock, changed, std::function<bool()>(std::cref(ready)), std::nullopt));
    return {};
  }
  // The same with a limit of its own: false when that passes first.
  Result<bool> waitUntil(std::unique_lock<std::mutex>& lock, Signal& changed, const std::function<bool()>& ready,
                         std::optional<std::chrono::steady_clock::time_point> limit) const;

  struct State;

 private:
  explicit Context(std::shared_ptr<State> state) : state_(std::move(state)) {}
  std::shared_ptr<State> state_;
};

class Context::Handle {
 public:
  Handle() = default;  // of a call that was made already
  Handle(std::shared_ptr<State> state, std::list<std::function<void()>>::iterator place);
  ~Handle();
  Handle(const Handle&) = delete;
  Handle& operator=(const Handle&) = delete;

 private:
  std::shared_ptr<State> state_;
  std::list<std::function<void()>>::iterator place_;
};

// Whatever asks for the time or waits takes a clock, so that a test can turn it (base/manual_clock.h).
class Clock {
 public:
  virtual ~Clock() = default;
  virtual Time now() const;
  // Waits; ends early with the context's error when the context ends.
  virtual Result<void> sleep(const Context& context, Duration duration) const;
  static const Clock& system();
};

}  // namespace quillon
