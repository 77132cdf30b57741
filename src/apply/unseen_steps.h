#pragma once
// Steps that a dry run can't see, because their site only shows them once it has more of the application.
#include "forms/filler.h"

namespace quillon::apply {

// Their record, after the last one that it saw whole: a submit tells them who the candidate is and where he is reached,
// and shows him anything else first (Filler::AskedLate).
store::FieldResult UnseenSteps(std::string why, int last);
// Why: they wait for this step, for the rest of it, for the résumé, for the site to know that somebody applies, or for
// him to accept what the way there costs.
std::string ShownOnceSent(), ShownOnceComplete(), ShownOnceRead(), ShownOnceBegun(), ShownOnceAccepted();

// Whether a dry run has left out answers of this step that it only gives when the application is sent; all of them, or
// those that the step insists on.
bool KeepsAnswers(std::span<const store::FieldResult> step, bool required);
// Whether it holds a file back.
bool HoldsBackFile(std::span<const store::FieldResult> step);
// Whether the form has asked for nothing but files, of which a dry run has held one back. Nobody is hired without a
// word of himself: the questions come once the site has read it.
bool WaitsForResume(const forms::Filler& filler);

}  // namespace quillon::apply
