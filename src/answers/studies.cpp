/*
 * Finds the entry of a person's education that a question or an answer means, and the option that
 * tells of finished studies. educationFor tries the entry that the form ties to the field, then
 * one named by its time, then one told for the control, and last the best by rank. degreeTold goes
 * the other way, from the words of an answer to an index into the profile's list. An entry's rank
 * is the highest number that profile::EducationRanks gives for it.
 */
#include <algorithm>
#include <set>

#include "answers/adjuncts_internal.h"
#include "answers/certificates_internal.h"
#include "answers/companies_internal.h"
#include "answers/courses_internal.h"
#include "answers/degree_levels_internal.h"
#include "answers/known_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/studies_internal.h"
#include "answers/words/education_internal.h"
#include "profile/degrees.h"

namespace quillon::answers {

bool isFinished(const Candidate& candidate, const profile::Education& entry) {
  if (entry.Start.empty() && entry.End.empty() && isQualification(entry.Degree)) return true;  // he has the paper
  // Dates compare as text. In May 2024 the limit is "2024-05": that month itself counts, and so
  // does a bare "2024", which sorts before it.
  return !entry.End.empty() && entry.End <= candidate.now.utc().rfc3339().substr(0, 7);
}

// Most of a year or more after school: nobody may know how high it counts, but it isn't less.
static bool isTraining(const profile::Profile& profile, const profile::Education& entry) {
  const auto months = [](std::string_view date) {
    // A bare year counts as January, so "2019" gives 2019 * 12 + 1 = 24229. The length is checked
    // because substr(5, 2) throws on a text of fewer than five characters.
    const auto year = text::integer(date.substr(0, 4)),
               month = text::integer(date.size() < 7 ? "1" : date.substr(5, 2));
    return year && month ? *year * 12 + *month : 0;
  };
  // An unreadable start is 0 and would make the span huge, so it is ruled out first. From 2019-09
  // to 2020-06 is 24246 - 24237 = 9, which just passes.
  return months(entry.Start) && months(entry.End) - months(entry.Start) >= 9 &&
         std::ranges::any_of(profile.Education, [&](const profile::Education& school) {
           const std::set<int> ranks = profile::EducationRanks(school);
           return !ranks.empty() && *ranks.rbegin() <= 10 && !school.End.empty() && school.End <= entry.Start;
         });
}

// "Your first degree", "College attended most recently": the one that a question names by its time. A course after it
// is no degree, but he attended a school for it.
static const profile::Education* inTime(const Asked& asked, const std::vector<profile::Education>& all) {
  constexpr uint32_t first = 1, last = 2;
  static const Phrases times{{first, phrasesIn(words::firstDegree)}, {last, phrasesIn(words::lastDegree)}};
  const std::string normal = text::replaceAll(Normalize(asked.question), "last name", "");
  const uint32_t when = times.in(normal);
  const profile::Education* found = nullptr;
  if (when == first || when == last)
    for (const profile::Education& entry : all) {
      const std::set<int> ranks = profile::EducationRanks(entry);
      // A first degree needs a rank of 20 or more. For the last one any rank will do, or none
      // where the question speaks of schools or the entry is training.
      const bool counts =
          when == first ? !ranks.empty() && *ranks.rbegin() >= 20
                        : !ranks.empty() || mentions<words::schools>(normal) || isTraining(asked.profile(), entry);
      if (counts && isFinished(asked.candidate(), entry) &&
          (!found || (when == first ? entry.End < found->End : entry.End > found->End)))
        found = &entry;
    }
  return found;
}

const profile::Education* educationFor(const Asked& asked, bool atSchool) {
  if (asksOfThisSchool(asked.all, asked.known.job.Company)) return nullptr;
  // This wins over all the steps below, even for an entry that isn't finished. A place beyond the
  // list gives null and not some other school.
  if (const auto about = asked.control.About; about && about->Kind == EntryKind::School) {
    const auto& all = asked.profile().Education;
    return about->Place < all.size() ? &all[about->Place] : nullptr;
  }
  const profile::Education* found = nullptr;
  int rank = -1;
  // Where nobody told the one that is pointed to, it is the highest.
  const bool any = asksForHighest(Normalize(asked.all)) || (!asked.control.Degree && pointsToDegree(asked.all));
  static const Pattern school(R"((?i)\b(?:universit(?:y|ies)|universidad(?:e|es)?|college)\b)");  // no degree
  // "Degree/Diploma", whichever he has
  std::set<int> named = any || matches<words::anyQualification>(asked.question)
                            ? std::set<int>()
                            : ranksNamed(school.replaceAll(asked.question, " "));
  if (named == std::set{35}) named.insert({40, 50});  // "Postgraduate discipline"
  if (named == std::set{10}) named.insert(5);         // "Secondary school" ends earlier in some countries
  const auto& all = atSchool ? asked.profile().Education : asked.candidate().educations;
  if (const profile::Education* const one = any || !named.empty() ? nullptr : inTime(asked, all)) return one;
  // The index counts in the profile's own list, as those from degreeTold do, even where `all` is
  // the candidate's.
  if (const auto told = asked.control.Degree; told && named.empty() && !any) return &asked.profile().Education[*told];
  for (const profile::Education& entry : all) {
    if (!isFinished(asked.candidate(), entry)) continue;
    // With ranks 30 and 35, a plain question lowers 35 to 25 and 30 wins; asked for the highest,
    // 35 wins. Training gets 11, above a 10 and below a 20.
    const std::set<int> ranks = profile::EducationRanks(entry);
    // Asked for their degree, people don't name a course that they took after it.
    const int highest = !ranks.empty()                       ? *ranks.rbegin()
                        : isTraining(asked.profile(), entry) ? 11
                                                             : 0,
              own = highest == 35 && named.empty() && !any ? 25 : highest;
    // Starting from -1 lets an entry without a rank, at 0, be found where no level is named. Of
    // equal ranks the first listed stays.
    if (own <= rank || (!named.empty() && !named.contains(own))) continue;
    rank = own;
    found = &entry;
  }
  return found;
}

std::optional<size_t> degreeTold(const Candidate& candidate, std::string_view answer) {
  const auto& all = candidate.profile.Education;
  const auto named = [&](const profile::Education& entry) {
    return !text::isBlank(entry.Degree) && Normalize(entry.Degree) == Normalize(answer);
  };
  // Where two entries bear the same name, it can't tell them apart, and level and course decide.
  if (std::ranges::count_if(all, named) == 1) return size_t(std::ranges::find_if(all, named) - all.begin());
  const std::set<int> levels = degreesIn(answer);
  const Course* const course = courseIn(answer);
  std::optional<size_t> found;
  int highest = -1;
  for (size_t i = 0; i < candidate.profile.Education.size(); ++i) {
    const profile::Education& entry = candidate.profile.Education[i];
    const std::set<int> own = profile::EducationRanks(entry);
    const int rank = own.empty() ? -1 : *own.rbegin();
    if (rank <= highest || !levels.contains(rank) || !isFinished(candidate, entry)) continue;
    // Compares addresses, so courseIn and courseNamed must hand out the same objects. An answer
    // without a course sets no condition here.
    if (course && courseOf(entry) != course) continue;
    highest = rank;
    found = i;
  }
  return found;
}

const Course* courseOf(const profile::Education& entry) {
  // "Ciência da Computação (Sistemas Distribuídos)"
  for (const std::string_view field : {std::string_view(entry.Field), text::cut(entry.Field, "(").before})
    if (const Course* const course = courseNamed(field)) return course;
  // Takes all that follows the first of these words: "Master in Physics" gives "Physics".
  static const Pattern subject(R"((?i)\b(?:of|in|em|en)\s+(.+)$)");
  const auto match = subject.find(entry.Degree);
  return match ? courseNamed((*match)[1]) : nullptr;
}

bool aboutStudies(const Asked& asked) { return mentions<words::studying>(Normalize(asked.all)); }

std::string finishedStudies(const Control& control) {
  constexpr uint32_t done = 1, ongoing = 2, stopped = 4;
  static const Phrases words{{done, phrasesIn(words::studiesDone)},
                             {ongoing, phrasesIn(words::studiesGoingOn)},
                             {stopped, phrasesIn(words::studiesStopped)}};
  uint32_t offered = 0;
  std::set<int> levels;
  for (const Option& option : control.Options) {
    levels.merge(degreesIn(option.Label));
    if (levels.size() > 1) return "";  // how far, and not whether: "Year 12; Graduate Diploma"
    const uint32_t marks = words.in(Normalize(option.Label));
    // Each option counts for one state, the least finished that it names: marks of done and
    // stopped, 1 | 4, add only 4.
    offered |= marks & stopped ? stopped : marks & ongoing ? ongoing : marks;
  }
  if (!(offered & done) || !(offered & ongoing)) return "";
  // The marks must be exactly `done`, so an option that also speaks of going on or stopping isn't
  // taken.
  return onlyOption(control, [&](const std::string& normal, const std::string&) { return words.in(normal) == done; });
}

}  // namespace quillon::answers
