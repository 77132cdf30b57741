#pragma once
// Finds out which questions a page objects to, and marks these in the records, so that the user sees them.
#include "apply/step_errors.h"

namespace quillon::apply {

// Writes the errors into the records of the questions that they are about.
void MarkInvalid(forms::Filler& filler, const StepErrors& errors, int step);

// Marks the blank questions that these lines name, or beside which they stand, as missing. Returns whether there are
// any.
bool AskForSaid(forms::Filler& filler, const std::vector<std::string>& lines);
// For a button that stays disabled or sends nothing: marks the blank questions of this step for which it may wait, or
// those that the lines in `said` are about. When a required question is blank, that is the reason and no other one is
// marked. Returns whether anything is missing. `boxes`: a tick may be what is missing.
bool AskForMissing(forms::Filler& filler, const std::vector<std::string>& said = {}, bool boxes = true);
// For a site that has refused the form with `words` that its page may not show: marks the blank questions that they are
// about, or all blank ones when the words name none. False when the words give another reason.
bool AskForRefused(forms::Filler& filler, const std::string& words, const std::vector<std::string>& said);
// Whether these words say that answers are missing or must be corrected.
bool MissesAnswers(const std::string& said);

}  // namespace quillon::apply
