#pragma once
// Buttons that agree to something.
#include "forms/filler.h"

namespace quillon::apply {

// Only he agrees. Whether he has, or a click on this one says nothing of the kind; it is asked for in the filler's
// records. `linesBefore` is what the page said before it showed his answers once more.
bool HasAgreed(forms::Filler& filler, const std::string& button, const std::vector<std::string>& linesBefore);

}  // namespace quillon::apply
