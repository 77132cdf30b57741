#include <set>

#include "answers/companies_internal.h"
#include "answers/courses_internal.h"
#include "answers/degree_levels_internal.h"
#include "answers/facts_internal.h"
#include "answers/phrases_internal.h"
#include "answers/studies_internal.h"
#include "answers/wording.h"
#include "answers/words/education_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "profile/qualifications.h"

namespace quillon::answers {

bool isFinished(const Asked& asked, const profile::Education& entry) {
  return !entry.End.empty() && entry.End <= asked.candidate().now.utc().rfc3339().substr(0, 7);
}

const profile::Education* educationFor(const Asked& asked) {
  if (asksOfThisSchool(asked.all, asked.known.job.Company)) return nullptr;
  const profile::Education* found = nullptr;
  int rank = -1;
  const bool any = asksForHighest(Normalize(asked.all));
  static const Pattern school(R"((?i)\b(?:universit(?:y|ies)|universidad(?:e|es)?|college)\b)");  // no degree
  const std::set<int> named = any ? std::set<int>() : ranksNamed(school.replaceAll(asked.question, " "));
  for (const profile::Education& entry : asked.profile().Education) {
    if (!isFinished(asked, entry)) continue;
    const std::set<int> ranks = profile::EducationRanks(entry);
    // Who is asked for his degree doesn't name the course that he took after it.
    const int highest = ranks.empty() ? 0 : *ranks.rbegin(),
              own = highest == 35 && named.empty() && !any ? 25 : highest;
    if (own <= rank || (!named.empty() && !named.contains(own))) continue;
    rank = own;
    found = &entry;
  }
  return found;
}

const Course* courseOf(const profile::Education& entry) {
  if (const Course* const course = courseNamed(entry.Field)) return course;
  static const Pattern subject(R"((?i)\b(?:of|in|em|en)\s+(.+)$)");
  const auto match = subject.find(entry.Degree);
  return match ? courseNamed((*match)[1]) : nullptr;
}

bool aboutStudies(const Asked& asked) {
  static const Phrases studies = phrasesOf(words::studying);
  return studies.in(Normalize(asked.all)) != 0;
}

}  // namespace quillon::answers
