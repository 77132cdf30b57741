#pragma once
#include "app/features.h"

namespace quillon::app {

// Gives the page its methods and enumerations: only what works, because the page draws only what it finds. A call that
// names something else is refused.
void BindMethods(window::Bindings& page, Features& features, crash::AppReports& crashes);

}  // namespace quillon::app
