#pragma once
// Walks through forms that have several pages. Each one is filled in and left by the button that leads on; then the
// walk waits until the next one is complete. It ends where the application can be sent, and never clicks the button
// that sends.
#include "apply/proof.h"
#include "apply/way_on.h"

namespace quillon::apply {

// How far a walk has come.
struct Walk {
  enum class Ends {
    ReadyToSend,   // the application can be sent from here
    WaitsForUser,  // he must answer something, or know of steps that only a submit can see
    Thanked,       // the step that was handed in was the last one, and the site has thanked for the application
    Gone,          // the same, but the form has gone without a word
    Stuck,         // nothing is missing, and yet nothing leads on
  };
  Ends End = Ends::Stuck;
  bool HandedIn = false;        // a submit has handed in a step, because the site shows the next one only then
  bool More = false;            // the page has said that more steps follow that one
  std::optional<Proof> Thanks;  // only for `Thanked`
  bool IsReady() const { return End == Ends::ReadyToSend; }
};
// Walks on from the step at which the last call has ended, or from the next one when that `wasSent`. Everything that
// WalkSteps gets must outlive this function. In `submit` the walk writes the form's root, and in the end the button
// that sends. `first` is the button that leads on from the first step, where it is known.
using Walking = std::function<Result<Walk>(bool wasSent)>;
Walking WalkSteps(forms::Filler& filler, const std::optional<WizardSpec>& wizard, const std::vector<std::string>& roots,
                  SubmitSpec& submit, std::string first = "");

}  // namespace quillon::apply
