#pragma once
// What a document was made from. Each fact that the candidate tells of himself has a mark of its own, so a document
// that remembers the marks of what stands in it is outdated as soon as one of them is gone: the fact was changed or
// deleted. What is new has a new mark, and outdates nothing.
#include <string>
#include <string_view>
#include <vector>

#include "profile/achievement.h"
#include "resume/resume.h"

namespace quillon::resume {

using Facts = std::vector<std::string>;  // sorted marks, "position:1f0c…"

// Everything that documents can be made from today.
Facts FactsOf(const profile::Profile& profile, const std::vector<profile::Achievement>& achievements);

// What of it stands in this document. `achievements` are those that it was written with: all of them count, because
// nobody can tell which sentence came from which. The name and contact details count only where the texts mention them:
// a résumé's head is brought up to date without writing anything anew.
Facts FactsIn(const Resume& resume, std::string_view coverLetter, const profile::Profile& profile,
              const std::vector<profile::Achievement>& achievements);

// Whether all that a document was made from is still told.
bool StillTold(const Facts& document, const Facts& now);
// The same while nobody knows the achievements.
bool StillToldWithoutAchievements(const Facts& document, const Facts& now);

}  // namespace quillon::resume
