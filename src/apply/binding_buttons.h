#pragma once
// Buttons whose click costs the candidate something or commits him to something. The program clicks such a button only
// after he has read its terms and accepted them.
#include "answers/terms.h"
#include "forms/filler.h"

namespace quillon::apply {

// Whether the candidate has accepted everything to which a click on this button would commit him. Terms that he hasn't
// accepted yet are added to the filler's records as questions for him. `where` tells which text counts: the one that
// stands with the button, or only what the page says about applying.
bool AcceptsTerms(forms::Filler& filler, const std::string& button, answers::Stands where);

// The same for the button at the end of a step, including what the button's own words agree to. `linesBefore` is what
// the page said before it showed his answers once more: those lines aren't terms.
bool HasAgreed(forms::Filler& filler, const std::string& button, const std::vector<std::string>& linesBefore);

}  // namespace quillon::apply
