#pragma once
// Waits until a page has finished drawing itself: what it shows may be replaced a moment later.
#include "forms/run.h"

namespace quillon::forms {

// Measures for how long something has looked the same. It stands still when it has done so for long enough. It also
// does after a short moment if the page has nothing under way that could still change it.
//
//   Stillness still(run);
//   while (!still.Shows(lookAt(page))) TRY(still.Next());
class Stillness {
 public:
  // That moment. It is needed for changes that can't be foreseen: a page may start new work by itself, and draws an
  // answer a little after it has arrived. It is measured in real time, whatever the run's clock says.
  static constexpr Duration Moment = 40ms;
  explicit Stillness(const Run& run, Duration enough = 600ms, Duration moment = Moment)
      : run_(run), enough_(enough), moment_(moment) {}
  // To be called with what is visible at each look. Returns whether it stands still.
  bool Shows(std::string seen);
  // Waits until it makes sense to look again.
  Result<void> Next();

 private:
  bool isDone();

  const Run& run_;
  const Duration enough_, moment_;
  std::string seen_;
  std::optional<Time> since_;
  std::chrono::steady_clock::time_point idle_;  // since when the page has nothing under way
  std::function<bool()> ahead_;                 // an answer of the page that wasn't waited for yet
  bool done_ = false;                           // at the last look, the page had finished everything that was due
};

// Repeats a test after something was done to the page. It gives up when the time is over, or when the page has had
// nothing under way for `moment` that could still make the test true.
bool ComesOfIt(const Run& run, Duration most, const std::function<bool()>& test, Duration moment = Stillness::Moment);

// Gives the page time to begin its reaction to a click; less if it has nothing under way.
Result<void> AwaitReaction(const Run& run, Duration most);

}  // namespace quillon::forms
