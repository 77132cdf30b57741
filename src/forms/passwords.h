#pragma once
#include "forms/run.h"

namespace quillon::forms {

// Whether nobody can send the form with this selector without a password: many offer an account beside the application.
bool NeedsPassword(const Run& run, std::string_view root);

}  // namespace quillon::forms
