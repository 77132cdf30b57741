/*
 * Runs work on threads and decides who may go on when. guarded() turns exceptions into errors and
 * reports them to the hook; each thread of a TaskGroup runs its work through it, and inParallel()
 * builds on such a group. Turn and Gate are counters under a mutex with a Signal to wait on, and
 * their Hold objects give back on release() or destruction what they were given.
 */
#include "base/task.h"

#include <pthread.h>

#include "base/log.h"
#include "base/text.h"

namespace quillon {
namespace {

std::mutex hookMutex;
std::shared_ptr<const FaultHook> faultHook;
std::atomic<void (*)()> borderHook{nullptr};

std::string messageOf(const std::exception_ptr& exception) {
  try {
    std::rethrow_exception(exception);
  } catch (const std::exception& error) { return error.what(); } catch (...) {
    return "unknown exception";
  }
}

}  // namespace

void setFaultHook(FaultHook hook) {
  std::lock_guard lock(hookMutex);
  faultHook = hook ? std::make_shared<const FaultHook>(std::move(hook)) : nullptr;
}

void setBorderHook(void (*hook)()) { borderHook = hook; }

Result<void> guarded(std::string_view where, const std::function<void()>& work) {
  if (const auto hook = borderHook.load(std::memory_order_relaxed)) hook();
  std::exception_ptr exception;
  try {
    work();
    return {};
  } catch (...) { exception = std::current_exception(); }
  Fault fault{std::string(where), messageOf(exception)};
  // The copy keeps the hook alive if another thread replaces it meanwhile, and lets it run without
  // the lock.
  std::shared_ptr<const FaultHook> hook;
  {
    std::lock_guard lock(hookMutex);
    hook = faultHook;
  }
  try {
    if (hook)
      (*hook)(fault, exception);
    else
      log::error("{} failed: {}", fault.where, fault.message);
  } catch (...) {
    // A report that can't be made must not cost more than the report.
  }
  return std::unexpected(Error::of(FaultError{std::move(fault)}));
}

void TaskGroup::run(std::string name, std::function<void()> work) {
  std::lock_guard lock(mutex_);
  // Each start clears away finished threads, so a long-lived group doesn't collect them.
  reap();
  // The thread keeps a reference to its entry. A list leaves it valid while others come and go.
  Entry& entry = entries_.emplace_back();
  ++running_;
  try {
    entry.thread = std::thread([this, &entry, name = std::move(name), work = std::move(work)]() mutable {
      pthread_setname_np(pthread_self(), std::string(text::firstBytes(name, 15)).c_str());
      (void)guarded(name, work);
      work = nullptr;  // what the task held goes before its end is told
      std::lock_guard done(mutex_);
      entry.finished = true;
      --running_;
      ended_.notify();
    });
  } catch (...) {
    entries_.pop_back();
    --running_;
    throw;
  }
}

void TaskGroup::reap() {
  std::erase_if(entries_, [](Entry& entry) {
    if (!entry.finished) return false;
    // Joining under the lock can't block for long: `finished` is set under the same mutex, so the
    // thread has already let go of it and has nothing left but to return.
    entry.thread.join();
    return true;
  });
}

void TaskGroup::wait() {
  std::unique_lock lock(mutex_);
  (void)Context().wait(lock, ended_, [this] { return running_ == 0; });
  reap();
}

bool TaskGroup::waitFor(Duration limit) {
  std::unique_lock lock(mutex_);
  const auto done = Context().waitUntil(
      lock, ended_, [this] { return running_ == 0; }, std::chrono::steady_clock::now() + limit);
  return *done;
}

int TaskGroup::running() const {
  std::lock_guard lock(mutex_);
  return running_;
}

void inParallel(const Context& context, std::string_view name, size_t count, size_t threads,
                const std::function<void(size_t)>& work) {
  std::atomic<size_t> next = 0;
  std::mutex mutex;
  std::exception_ptr first;
  const auto loop = [&] {
    try {
      for (size_t i; !context.ended() && (i = next++) < count;) work(i);
    } catch (...) {
      // Makes the other loops find nothing more to begin; work already begun runs to its end.
      next = count;
      std::lock_guard lock(mutex);
      if (!first) first = std::current_exception();
    }
  };
  {
    // The calling thread works too, so 4 threads mean 3 others. The end of this block waits for
    // them, and only then may `first` be read without the lock.
    TaskGroup others;
    for (size_t i = 1; i < std::min(threads, count); ++i) others.run(std::string(name), loop);
    loop();
  }
  if (first) std::rethrow_exception(first);
}

Result<Turn::Hold> Turn::take(const Context& context) {
  std::unique_lock lock(mutex_);
  const uint64_t ticket = ++lastTicket_;
  queue_.push_back(ticket);
  const auto done = context.wait(lock, changed_, [&] { return free_ > 0 && queue_.front() == ticket; });
  // Also when the context ended, or the ticket of one who left would block all behind it.
  queue_.remove(ticket);
  if (done) --free_;
  if (free_ > 0 && !queue_.empty()) changed_.notify();  // the next one is first now
  if (!done) return fail(done.error());
  return Hold(this);
}

Turn::Hold Turn::tryTake() {
  std::lock_guard lock(mutex_);
  // Even with a place free, nobody overtakes those who queue in take().
  if (free_ <= 0 || !queue_.empty()) return Hold();
  --free_;
  return Hold(this);
}

bool Turn::taken() const {
  std::lock_guard lock(mutex_);
  return free_ <= 0;
}

void Turn::Hold::release() {
  // The exchange makes a second release() do nothing.
  Turn* turn = std::exchange(turn_, nullptr);
  if (!turn) return;
  std::lock_guard lock(turn->mutex_);
  ++turn->free_;
  turn->changed_.notify();
}

Result<Gate::Hold> Gate::enter(const Context& context) {
  std::unique_lock lock(mutex_);
  TRY(context.wait(lock, opened_, [this] { return !closed_; }));
  ++inside_;
  return Hold(this, false);
}

Gate::Hold Gate::tryClose() {
  std::lock_guard lock(mutex_);
  // Closing needs an empty gate, so closed_ and a positive inside_ never occur together.
  if (closed_ || inside_ > 0) return Hold();
  closed_ = true;
  return Hold(this, true);
}

int Gate::inside() const {
  std::lock_guard lock(mutex_);
  return inside_;
}

void Gate::Hold::release() {
  Gate* gate = std::exchange(gate_, nullptr);
  if (!gate) return;
  std::lock_guard lock(gate->mutex_);
  if (!alone_) {
    // No signal is needed, since tryClose() never waits for those inside.
    --gate->inside_;
    return;
  }
  gate->closed_ = false;
  gate->opened_.notify();
}

}  // namespace quillon
