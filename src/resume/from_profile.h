#pragma once
#include "profile/profile.h"
#include "resume/resume.h"

namespace quillon::resume {

// The candidate's plain résumé, tailored to no job: the profile's own texts and lists as they stand, one role for each
// position. It has no keywords and no language.
Resume FromProfile(const profile::Profile& profile);

// The language that a résumé is written in: "en", "pt" or "es"; empty when its words don't tell.
std::string LanguageOf(const Resume& resume);

}  // namespace quillon::resume
