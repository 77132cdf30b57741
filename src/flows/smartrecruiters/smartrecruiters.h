#pragma once
// SmartRecruiters: a form of two panes, the person with the résumé and then the employer's questions. Some employers go
// on with a partner's test, which is the candidate's own.
#include "adapters/recipe.h"
#include "forms/run.h"

namespace quillon::flows {

forms::Outcome FillSmartRecruiters(forms::Run& run, const adapters::Recipe& recipe, bool confined);

}  // namespace quillon::flows
