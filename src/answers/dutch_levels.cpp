/*
 * Answers a yes-or-no question about Dutch schooling by putting the question and each finished
 * education on one scale: mbo by its digit, hbo 5, wo 6. The highest level held is then compared
 * with the level asked for. An empty string means that the question wants something else or that
 * the profile can't settle it.
 */
#include <algorithm>
#include <set>

#include "answers/dutch_levels_internal.h"
#include "answers/fact_names_internal.h"
#include "answers/known_internal.h"
#include "answers/manner_internal.h"
#include "answers/options_internal.h"
#include "answers/studies_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/qualifications.h"

namespace quillon::answers {

std::string dutchLevelHeld(const Asked& asked) {
  constexpr int hbo = 5, wo = 6;
  static const Pattern named(R"((?i)\b(mbo|hbo|wo)\b(?:[^\d?]*?(\d)\b)?)");
  // Only the first school named counts, so "hbo or wo" asks for 5. "Mbo niveau 4" gives 4, a bare
  // "mbo" 1, and 0 means that none is named.
  const auto levelIn = [&](std::string_view text) {
    const auto found = named.find(text);
    if (!found) return 0;
    const std::string school = text::lower((*found)[1]);
    return school == "hbo" ? hbo : school == "wo" ? wo : found->has(2) ? int(*text::integer((*found)[2])) : 1;
  };
  const int wanted = levelIn(asked.question);
  if (!wanted || !isYesOrNo(Labels(asked.control.Options)) || (mannerOf(asked.question, asked.tongue) & mannerOthers))
    return "";
  // "Mbo-diploma elektrotechniek" asks for more than a level.
  static const Phrases idle{"do",     "you",        "have",      "a",   "an",         "the",     "at",
                            "least",  "minimum",    "mbo",       "hbo", "wo",         "diploma", "level",
                            "degree", "completed",  "education", "and", "or",         "higher",  "work",
                            "werk",   "denkniveau", "thinking",  "en",  "possession", "in",      "of",
                            "on",     "valid",      "1",         "2",   "3",          "4"};
  if (!marksOfAll(idle, Normalize(asked.question))) return "";
  int own = 0;
  for (const profile::Education& entry : asked.candidate().educations) {
    if (!isFinished(asked.candidate(), entry)) continue;
    // The set is sorted, so its last element is the highest rank. Through it an entry counts even
    // when its degree names no Dutch school.
    const std::set<int> ranks = profile::EducationRanks(entry);
    const int rank = ranks.empty() ? 0 : *ranks.rbegin();
    own = std::max({own, levelIn(entry.Degree), rank >= 40 ? wo : rank >= 30 ? hbo : 0});
  }
  // Of an "Mbo-diploma" nobody knows how high it counts, nor what a lower one of another country does.
  const bool tells = own >= wanted || (own > 1 && asked.candidate().homeCountry == "nl");
  // Own 3 against wanted 4 is a no only where the home country is "nl"; own 1 against 4 stays
  // empty everywhere.
  return tells ? yesOrNo(asked, FactSkill, own >= wanted) : "";
}

}  // namespace quillon::answers
