#pragma once
// Whoever goes on by a button may agree to something, or pay for it. Only he does, having read it.
#include "answers/terms.h"
#include "forms/filler.h"

namespace quillon::apply {

// Whether he has accepted what the page would cost him or bind him to, should he go on by this button. What he hasn't
// is asked for in the filler's records. `where`: what stands with the button, or only what the page says of applying.
bool AcceptsTerms(forms::Filler& filler, const std::string& button, answers::Stands where);

// The same at the end of a step, with what the button itself agrees to. `linesBefore` is what the page said before it
// showed his answers once more.
bool HasAgreed(forms::Filler& filler, const std::string& button, const std::vector<std::string>& linesBefore);

}  // namespace quillon::apply
