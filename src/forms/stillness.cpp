#include "forms/stillness.h"

namespace quillon::forms {

bool Stillness::Shows(std::string seen) {
  using Steady = std::chrono::steady_clock;
  const Time now = run_.Clock->now();
  if (!since_ || seen != seen_) {
    seen_ = std::move(seen);
    since_ = now;
    idle_ = Steady::now();
    return false;
  }
  const Duration passed = now - *since_;
  if (passed >= enough_) return true;
  if (!run_.Activity) return false;
  if (!run_.Activity->Ahead(run_.Life, enough_ - passed)) return Steady::now() - idle_ >= moment_;
  idle_ = Steady::now();
  return false;
}

Result<void> AwaitReaction(const Run& run, Duration most) {
  for (Stillness still(run, most); !still.Shows("");) TRY(run.Sleep(std::min(most, Look)));
  return {};
}

}  // namespace quillon::forms
