#pragma once
// Lets a site have steps of a form before the whole form is sent. Only a submit does that; a dry run notes who would
// get them.
#include "apply/proof.h"
#include "apply/step_change.h"

namespace quillon::apply {

// Whether the user has seen all answers so far, and none is missing. Only then may a step be handed in.
bool IsReviewed(const forms::Filler& filler);

// Calls `click` while the page may send the step of this control. `sends` are the requests that were held back when it
// was clicked before; if there are none, the page may send to its own site whatever it wants.
Result<Change> HandIn(forms::Filler& filler, const std::string& control, const std::vector<std::string>& sends,
                      const std::function<Result<Change>()>& click);

// Saves the parts of a form that have a button of their own. Some pages don't allow the application to be sent before.
// `final` is the button that sends it. Returns whether there were any such parts.
Result<bool> SaveParts(forms::Filler& filler, const SubmitSpec& submit, const std::string& final);

// Notes in the records to whom a submit will send the step of this control.
Result<void> NoteReceiver(forms::Filler& filler, const std::string& control);

// The site's thanks, if the step that it got was the last one: then the employer has the application.
std::optional<Proof> ThanksForSteps(const forms::Run& run, const SubmitSpec& submit);

}  // namespace quillon::apply
