#pragma once
// Forms that spread over several pages: each is filled, left by the control that leads on, and watched until the next
// one stands still. The walk ends where the application can be sent; the final click is never its own.
#include "apply/objections.h"
#include "apply/proof.h"
#include "apply/submit.h"
#include "apply/way_on.h"

namespace quillon::apply {

// How a run ends where a form doesn't lead on, though nothing is missing: after which question, and what was clicked.
Error LeadsNowhere(const forms::Filler& filler, std::string_view clicked = "");

// The walk. `submit` is kept up to date with the form's root, and in the end names the control that sends. `first` is
// the control that leads on from the first step, where that is known.
struct Walk {
  bool Final = false;  // the application can be sent from here
  int Step = 1;
  bool Handed = false;          // a submit has handed in a step, because the site shows no other before
  bool More = false;            // and that one named others behind it
  std::optional<Proof> Thanks;  // when such a step turned out to be the last one
};
// Called again, it goes on with the step at which it ended, or with the next one when that `wasSent`. All that it is
// given must outlive it.
using Walking = std::function<Result<Walk>(bool wasSent)>;
Walking WalkSteps(forms::Filler& filler, const std::optional<WizardSpec>& wizard, const std::vector<std::string>& roots,
                  SubmitSpec& submit, std::string first = "");

}  // namespace quillon::apply
