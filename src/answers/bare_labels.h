#pragma once
// Labels that name no thing of their own: "Number" is that of a passport below "Passport", and of a house beside a
// street.
#include <vector>

#include "answers/resolver.h"

namespace quillon::answers {

// Reads each of a form's controls as a person does who sees what stands over and beside it.
void ReadTogether(const Resolver& known, std::vector<Control>& controls);

}  // namespace quillon::answers
