#pragma once
// Threads that somebody owns and waits for, the border where exceptions end, and a lock that may cross threads.
#include <exception>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

#include "base/context.h"

namespace quillon {

// Exceptions are faults of the program itself. They end at the border of a task: the hook (which `crash` fills) makes
// a report, and the task's owner gets an error.
struct Fault {
  std::string where;    // the task's name
  std::string message;  // the exception's text
};
using FaultHook = std::function<void(const Fault&, std::exception_ptr)>;
void setFaultHook(FaultHook hook);  // replaces the one before; without one the fault is logged
// Called on each thread that enters guarded(), before the work. `crash` prepares the thread there for fatal signals.
void setBorderHook(void (*hook)());

// What guarded() answers after an exception: as<Fault>() finds the record.
struct FaultError {
  Fault fault;
  std::string text() const { return fault.where + " failed: " + fault.message; }
};

// Runs the work. An exception goes to the hook and comes back as an Error that holds a FaultError.
Result<void> guarded(std::string_view where, const std::function<void()>& work);
template <class T>
Result<T> guardedResult(std::string_view where, const std::function<Result<T>()>& work) {
  std::optional<Result<T>> result;
  if (auto done = guarded(where, [&] { result.emplace(work()); }); !done) return std::unexpected(done.error());
  return std::move(*result);
}

// Runs each task on a thread of its own at once. The destructor waits for all of them, so the group must be declared
// behind everything its tasks use, and whoever owns it cancels their context first.
class TaskGroup {
 public:
  TaskGroup() = default;
  ~TaskGroup() { wait(); }
  TaskGroup(const TaskGroup&) = delete;
  TaskGroup& operator=(const TaskGroup&) = delete;

  void run(std::string name, std::function<void()> work);
  void wait();                   // until no task runs; further ones may be started afterwards
  bool waitFor(Duration limit);  // false when some still run
  int running() const;

 private:
  struct Entry {
    std::thread thread;
    bool finished = false;
  };
  void reap();
  mutable std::mutex mutex_;
  Signal ended_;
  std::list<Entry> entries_;
  int running_ = 0;
};

// Runs work(i) for every i below `count`, in this order, up to `threads` of them at once, and waits for the last one.
// Like a loop: none begins once the context has ended, nor after an exception, which is thrown again here.
void inParallel(const Context& context, std::string_view name, size_t count, size_t threads,
                const std::function<void(size_t)>& work);

// One holder at a time, or so many. Unlike a mutex it may be held across a request and given back by another thread,
// and waiting for it ends with the Context. First come, first served.
class Turn {
 public:
  explicit Turn(int64_t holders = 1) : free_(holders) {}
  class Hold {  // gives the turn back when it goes
   public:
    Hold() = default;
    Hold(Hold&& other) noexcept : turn_(std::exchange(other.turn_, nullptr)) {}
    Hold& operator=(Hold&& other) noexcept {
      release();
      turn_ = std::exchange(other.turn_, nullptr);
      return *this;
    }
    ~Hold() { release(); }
    void release();
    explicit operator bool() const { return turn_ != nullptr; }

   private:
    friend class Turn;
    explicit Hold(Turn* turn) : turn_(turn) {}
    Turn* turn_ = nullptr;
  };
  Result<Hold> take(const Context& context);
  Hold tryTake();  // empty when it would have to wait
  bool taken() const;

 private:
  mutable std::mutex mutex_;
  Signal changed_;
  int64_t free_;
  uint64_t lastTicket_ = 0;
  std::list<uint64_t> queue_;
};

// Many may be inside together, or one alone: whoever applies to jobs is inside, and an installation closes the gate for
// as long as it changes what they use. Holds may be given back by another thread.
class Gate {
 public:
  class Hold {  // leaves, or opens the gate again, when it goes
   public:
    Hold() = default;
    Hold(Hold&& other) noexcept : gate_(std::exchange(other.gate_, nullptr)), alone_(other.alone_) {}
    Hold& operator=(Hold&& other) noexcept {
      release();
      gate_ = std::exchange(other.gate_, nullptr);
      alone_ = other.alone_;
      return *this;
    }
    ~Hold() { release(); }
    void release();
    explicit operator bool() const { return gate_ != nullptr; }

   private:
    friend class Gate;
    Hold(Gate* gate, bool alone) : gate_(gate), alone_(alone) {}
    Gate* gate_ = nullptr;
    bool alone_ = false;
  };
  Result<Hold> enter(const Context& context);  // waits while it is closed
  Hold tryClose();                             // never waits: empty while anybody is inside or has closed it
  int inside() const;

 private:
  mutable std::mutex mutex_;
  Signal opened_;
  int inside_ = 0;
  bool closed_ = false;
};

// Runs at the end of the scope, whatever leaves it.
template <class Function>
class Finally {
 public:
  explicit Finally(Function function) : function_(std::move(function)) {}
  ~Finally() {
    if (armed_) function_();
  }
  Finally(const Finally&) = delete;
  Finally& operator=(const Finally&) = delete;
  void dismiss() { armed_ = false; }

 private:
  Function function_;
  bool armed_ = true;
};

}  // namespace quillon
