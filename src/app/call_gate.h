#pragma once
// Counts the calls that are under way, so that the end of the program can wait for them, and lets no new ones in then.
#include <condition_variable>
#include <mutex>
#include <optional>
#include <utility>

#include "base/time.h"

namespace quillon::app {

class CallGate {
 public:
  class Pass {  // held for as long as the call lasts; it may end on another thread than it began on
   public:
    Pass(Pass&& other) noexcept : gate_(std::exchange(other.gate_, nullptr)) {}
    Pass& operator=(Pass&&) = delete;
    ~Pass() {
      if (gate_) gate_->leave();
    }

   private:
    friend class CallGate;
    explicit Pass(CallGate* gate) : gate_(gate) {}
    CallGate* gate_;
  };
  std::optional<Pass> Enter();  // none once the gate is closed
  // Lets nobody in any more and waits for those inside: false when some are still there after the limit. It may be
  // called again.
  bool CloseAndWait(Duration limit);

 private:
  void leave();
  std::mutex mutex_;
  std::condition_variable left_;
  int inside_ = 0;
  bool closed_ = false;
};

}  // namespace quillon::app
