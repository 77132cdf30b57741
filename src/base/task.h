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

// One holder at a time. Unlike a mutex it may be held across a request and given back by another thread, and waiting
// for it ends with the Context. First come, first served.
class Turn {
 public:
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
  Hold tryTake();  // empty when somebody holds it
  bool taken() const;

 private:
  mutable std::mutex mutex_;
  Signal changed_;
  bool taken_ = false;
  uint64_t lastTicket_ = 0;
  std::list<uint64_t> queue_;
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
