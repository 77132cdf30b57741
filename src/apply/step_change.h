#pragma once
// Clicks a button of a step, and finds out what that has changed.
#include "apply/step_errors.h"

namespace quillon::apply {

struct Change {
  // again: the site shows a step that looks the same. sentBack: it shows a page that only tells what to correct.
  enum class Kind { unchanged, again, moved, invalid, sentBack, blocked } kind = Kind::unchanged;
  StepErrors errors;  // for `invalid` and `sentBack`
  // whether the page asks the same questions now, more, or others
  forms::Filler::Asks asks = forms::Filler::Asks::TheSame;
  // the requests that were held back; empty when the browser itself would have sent the form
  std::vector<std::string> blocked;
};

// `before` is what the page said before the click. `messages` is a selector of its error messages, or empty.
Result<Change> ClickAndSee(forms::Filler& filler, const std::string& control, const StepText& before,
                           const std::string& messages, Duration limit);

// A text that differs between the steps of a form. Empty when the page doesn't answer.
std::string SignatureOf(const forms::Run& run);

}  // namespace quillon::apply
