#pragma once
// Small judgements that the program and the service must make alike.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "judge/classifier.h"
#include "tasks/linkedin.h"
#include "tasks/scoring.h"

namespace quillon::tasks {

// The candidate in a few words, as triage sees him.
TriageCandidate NewTriageCandidate(const Time& now, const judge::Classifier* classifier,
                                   const profile::Profile& profile);

// Years with one decimal, cut off, not rounded. Months in several roles at once count once.
double YearsOfExperience(const std::vector<profile::Experience>& roles, const Time& now);

// The language of a task request: "pt-BR" for Portuguese, empty for everything else.
std::string NormalizeLanguage(std::string_view text);

// ---- suggestions for single roles ---------------------------------------------------------------------------------

// 64 hexadecimal digits that stand for one role. With an id from its source it keeps them when its texts change.
std::string ExperienceKey(const profile::Experience& role);
// Binds each edit to the role that it names by position and company. An edit that names none stays unbound.
void BindExperienceEdits(std::vector<ExperienceEdit>& edits, const std::vector<profile::Experience>& roles);
// The one role that the edit was bound to; null when it is gone, not the only one, or the edit was changed since.
const profile::Experience* ResolveExperience(const std::vector<profile::Experience>& roles, const ExperienceEdit& edit);

}  // namespace quillon::tasks
