#include "app/call_gate.h"

namespace quillon::app {

std::optional<CallGate::Pass> CallGate::Enter() {
  std::lock_guard lock(mutex_);
  if (closed_) return std::nullopt;
  ++inside_;
  return Pass(this);
}

bool CallGate::CloseAndWait(Duration limit) {
  std::unique_lock lock(mutex_);
  closed_ = true;
  return left_.wait_for(lock, limit, [&] { return inside_ == 0; });
}

void CallGate::leave() {
  // Notified under the lock: whoever waits may destroy the gate as soon as it can take it.
  std::lock_guard lock(mutex_);
  --inside_;
  left_.notify_all();
}

}  // namespace quillon::app
