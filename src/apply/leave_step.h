#pragma once
// Leaves the steps of a form by the buttons that lead on. A submit hands a step in to its site where the next one shows
// only then, and what the page wants to be written otherwise is entered again.
#include "apply/step_change.h"
#include "apply/trail.h"
#include "apply/way_on.h"

namespace quillon::apply {

// Where the button has led.
enum class Left {
  Nowhere,  // something waits for the user, which the records tell
  NextStep,
  FinalButton,  // the application can be sent; how is written into the SubmitSpec
};

class StepExit {
 public:
  // `limit` is how long a change of step may take.
  StepExit(forms::Filler& filler, WayOn& wayOn, SubmitSpec& submit, Duration limit)
      : filler_(filler), run_(filler.Run), wayOn_(wayOn), submit_(submit), limit_(limit) {}

  Result<Left> By(StepControls button);
  // To be called before a step is left. If it is the one that was left last, the site has objected to it: then the
  // answers are corrected. False when only the user can do that.
  Result<bool> CorrectIfBack();
  // The application was sent, but the site took it for this step.
  void WasSent();

  // How things stood when a step was left last.
  struct State {
    StepText Said;          // what the page said
    size_t HeldBack = 0;    // see HeldBackSoFar
    bool HandedIn = false;  // the site has got this or an earlier step
    bool More = false;      // the page had said that more steps follow the one that was handed in
  };
  const State& Last() const { return last_; }

 private:
  struct Press;
  Press pressOf(StepControls button) const;
  Result<std::optional<Change>> leave(Press& press);
  Result<Change> click(Press& press);
  Result<Change> clickInstead(Press& press, Change change);
  Result<Change> advance(const std::string& control);
  Result<Change> send(const std::string& control, const std::vector<std::string>& sends = {});
  void handedIn(bool more);
  Result<Left> follow(const Press& press, const Change& change, const StepErrors& corrected);
  bool asksForMissing(const Press& press, const StepErrors& corrected);
  Result<bool> answerMore();
  Result<bool> correct(const StepErrors& said);
  bool complains() const;
  bool hasWhatWasMissing(const StepErrors& said) const;

  forms::Filler& filler_;
  forms::Run& run_;
  WayOn& wayOn_;
  SubmitSpec& submit_;
  const Duration limit_;
  Trail trail_;
  State last_;
  int clicks_ = 0;
};

// The error for a form that doesn't lead on though nothing is missing. It names the last question and the button that
// was clicked.
Error LeadsNowhere(const forms::Filler& filler, std::string_view clicked = "");

}  // namespace quillon::apply
