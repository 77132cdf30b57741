#pragma once
// Waiting for a page that draws itself: what it shows now may be replaced a moment later.
#include "forms/run.h"

namespace quillon::forms {

// How long something has shown the same. It stands still when it did for long enough, or for a moment in which the page
// had nothing under way that could still change it in the rest of that time.
//
//   Stillness still(run);
//   while (!still.Shows(lookAt(page))) TRY(still.Next());
class Stillness {
 public:
  // The moment is for what nobody sees coming: pages also hand work to themselves, and answers take a little to be
  // drawn. It is the page's own time, whatever the run's clock says.
  static constexpr Duration Moment = 40ms;
  explicit Stillness(const Run& run, Duration enough = 600ms, Duration moment = Moment)
      : run_(run), enough_(enough), moment_(moment) {}
  // Told at each look what shows.
  bool Shows(std::string seen);
  // Until another look may tell more.
  Result<void> Next();

 private:
  bool isDone();

  const Run& run_;
  const Duration enough_, moment_;
  std::string seen_;
  std::optional<Time> since_;
  std::chrono::steady_clock::time_point idle_;  // since when the page has nothing under way
  std::function<bool()> ahead_;                 // its answer, when nobody has waited for that yet
  bool done_ = false;                           // at the last look it had done all that was due
};

// Whether it comes true as the page answers what was done to it: given up as soon as it has nothing under way, for a
// moment, that could still bring it.
bool ComesOfIt(const Run& run, Duration most, const std::function<bool()>& test, Duration moment = Stillness::Moment);

// Leaves the page this time to begin with what was asked of it: less when it has nothing under way.
Result<void> AwaitReaction(const Run& run, Duration most);

}  // namespace quillon::forms
