#pragma once
// Walks through forms that have several pages. Each one is filled in and left by the button that leads on; then the
// walk waits until the next one is complete. It ends where the application can be sent, and never clicks the button
// that sends.
#include "apply/objections.h"
#include "apply/proof.h"
#include "apply/submit.h"
#include "apply/way_on.h"

namespace quillon::apply {

// The error for a form that doesn't lead on though nothing is missing. It names the last question and the button that
// was clicked.
Error LeadsNowhere(const forms::Filler& filler, std::string_view clicked = "");

// How far a walk has come.
struct Walk {
  bool Final = false;  // the application can be sent from here
  int Step = 1;
  bool Handed = false;          // a submit has handed in a step, because the site shows the next one only then
  bool More = false;            // the page has said that more steps follow that one
  std::optional<Proof> Thanks;  // the proof, when the step that was handed in turned out to be the last one
};
// Walks on from the step at which the last call has ended, or from the next one when that `wasSent`. Everything that
// WalkSteps gets must outlive this function. In `submit` the walk writes the form's root, and in the end the button
// that sends. `first` is the button that leads on from the first step, where it is known.
using Walking = std::function<Result<Walk>(bool wasSent)>;
Walking WalkSteps(forms::Filler& filler, const std::optional<WizardSpec>& wizard, const std::vector<std::string>& roots,
                  SubmitSpec& submit, std::string first = "");

}  // namespace quillon::apply
