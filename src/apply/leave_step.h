#pragma once
// A click on the control that leads on from a step, and what comes of it.
#include "apply/objections.h"

namespace quillon::apply {

struct Change {
  // Again: the site has sent a step that looks the same. SentBack: a page that only has him correct it.
  enum class Kind { unchanged, again, moved, invalid, sentBack, blocked } kind = Kind::unchanged;
  StepErrors errors;                                        // of an invalid one, and of one that was sent back
  forms::Filler::Asks asks = forms::Filler::Asks::TheSame;  // the same
  std::vector<std::string> blocked;                         // none: the browser would have sent the form itself
};

// `before` is what the page said until now; `messages` selects its complaints, or is empty.
Result<Change> LeaveStep(forms::Filler& filler, const std::string& control, const StepErrors& before,
                         const std::string& messages, Duration limit);

// What tells one step of a form from another; empty when the page doesn't answer.
std::string SignatureOf(const forms::Run& run);

}  // namespace quillon::apply
