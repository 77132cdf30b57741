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
  reap();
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

Result<Turn::Hold> Turn::take(const Context& context) {
  std::unique_lock lock(mutex_);
  const uint64_t ticket = ++lastTicket_;
  queue_.push_back(ticket);
  const auto done = context.wait(lock, changed_, [&] { return !taken_ && queue_.front() == ticket; });
  queue_.remove(ticket);
  if (!done) {
    changed_.notify();  // the next one may be first now
    return fail(done.error());
  }
  taken_ = true;
  return Hold(this);
}

Turn::Hold Turn::tryTake() {
  std::lock_guard lock(mutex_);
  if (taken_ || !queue_.empty()) return Hold();
  taken_ = true;
  return Hold(this);
}

bool Turn::taken() const {
  std::lock_guard lock(mutex_);
  return taken_;
}

void Turn::Hold::release() {
  Turn* turn = std::exchange(turn_, nullptr);
  if (!turn) return;
  std::lock_guard lock(turn->mutex_);
  turn->taken_ = false;
  turn->changed_.notify();
}

}  // namespace quillon
