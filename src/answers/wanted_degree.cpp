#include <set>

#include "answers/companies_internal.h"
#include "answers/courses_internal.h"
#include "answers/degree_levels_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/studies_internal.h"
#include "answers/words/courses_internal.h"
#include "answers/words/education_internal.h"
#include "profile/degrees.h"

// A degree in something: what a question wants, and whether he has it.
namespace quillon::answers {
namespace {

// What degree a question wants, and in what.
struct WantedDegree {
  std::set<int> ranks;
  std::set<const Course*> courses;
  std::set<std::string> fields;  // of his own, where they are no known courses
  uint32_t areas = 0;
  uint32_t near = 0;          // some count computers and the sciences in where engineering is named
  bool related = false;       // the courses about computers are close enough to each other
  bool orExperience = false;  // who has the degree needs none, of the others nobody knows
  bool wholeArea = false;     // "in engineering"
  bool plain = false;         // any degree
  bool studied = false;       // he may have begun it and never finished: of that nobody lists anything
  bool anySubject() const { return courses.empty() && fields.empty() && !wholeArea; }
};

// "In engineering", "em TI": a whole area.
bool namesArea(std::string_view normal) {
  static const Phrases in = phrasesOf(words::inAnArea);
  return in.in(normal) != 0;
}

// Takes the subjects that the degree may be in out of the question.
std::string withoutSubjects(std::string rest, const Asked& asked, WantedDegree& wanted) {
  const auto take = [&](const std::string& name) {
    if (!text::contains(rest, name)) return false;
    rest = text::replaceAll(rest, name, "  ");
    wanted.areas |= areasIn(name);
    return true;
  };
  for (const profile::Education& entry : asked.profile().Education)
    if (const std::string field = Normalize(entry.Field); !field.empty() && !courseNamed(field))
      if (take(fmt::format(" {} ", field))) wanted.fields.insert(field);
  for (const auto& [name, course] : courseNames())
    if (take(name)) wanted.courses.insert(course);
  if (saysOr(rest, asked.tongue) || namesArea(rest))
    for (std::string before; before != rest;) {
      before = rest;
      rest = replaced<words::subjectsTogether>(rest, [&](const Match& match) {
        wanted.areas |= areasIn(match[0]);
        if (areasIn(match[0]) & area::engineering) wanted.near = area::computers | area::sciences;
        return std::string("  ");
      });
    }
  return rest;
}

// "Do you have a bachelor's degree in Accounting, Finance or a related field?" What remains without the subjects must
// ask for nothing else.
std::optional<WantedDegree> wantedDegree(const Asked& asked) {
  WantedDegree wanted{.ranks = ranksNamed(asked.question)};
  std::string rest = fmt::format(" {} ", Normalize(asked.question));
  // These ask for a degree in it too.
  static const Pattern studied(words::hasStudiedIt);
  wanted.studied = matches<words::hasHeStudied>(rest);
  rest = studied.replaceAll(rest, " do you have a degree in ");
  // Who graduated from a course needs no bachelor's degree for that.
  static const Pattern course(R"( graduated? from (?:\w+ )+(?:program|programme|course|training) )");
  if (wanted.ranks.empty() && mentions<words::hasGraduated>(rest) && !course.matches(rest))
    wanted.ranks = {30}, wanted.plain = true;
  if (wanted.ranks.empty()) return std::nullopt;

  // "… or equivalent experience"
  const std::string normal = replaced<words::orExperience>(rest, "  ");
  wanted.orExperience = normal != rest;
  rest = withoutSubjects(normal, asked, wanted);
  wanted.wholeArea = wanted.areas && namesArea(normal);
  if (wanted.anySubject() && !(wanted.orExperience && !wanted.areas)) return std::nullopt;
  for (const std::string_view kind : {"  field ", "  subject ", "  discipline ", " na area de  ", " na area da  "})
    rest = text::replaceAll(rest, kind, "  ");
  // "Or a related field", "at least": neither changes how far he must have got.
  rest = replaced<words::orRelated>(fmt::format(" {} ", text::squash(rest)), " ");
  const Reading reading = read(IntentEducationLevel, saidBy(rest), "", asked.tongue);
  if (!reading.whole || reading.reversed || mentions<words::stillStudies>(rest)) return std::nullopt;

  // "In Computer Science or a related field"
  wanted.related = mentions<words::alike>(normal) && (wanted.areas & area::computers);
  return wanted;
}

// Nothing where what he studied may be close enough.
std::optional<bool> hasSuchDegree(const Asked& asked, const WantedDegree& wanted) {
  const bool technical = wanted.ranks == std::set{20};
  // Whether all that he studied is something else.
  bool other = !wanted.orExperience && !wanted.studied && !technical && !asked.profile().Education.empty();
  for (const profile::Education& entry : asked.profile().Education) {
    const std::set<int> has = profile::EducationRanks(entry);
    const uint32_t own = areasIn(Normalize(fmt::format("{} {}", entry.Field, entry.Degree)));
    // A technical degree is of its own kind, not a lower one.
    const bool enough = !has.empty() && (technical ? has == wanted.ranks : *has.rbegin() >= *wanted.ranks.begin());
    const Course* const course = courseOf(entry);
    const bool fits = wanted.anySubject() || wanted.fields.contains(Normalize(entry.Field)) ||
                      (course && wanted.courses.contains(course)) ||
                      (wanted.related && firstOf(areasIn(Normalize(entry.Field))) == area::computers);
    const bool finished = isFinished(asked.candidate(), entry);
    if (enough && fits && finished) return true;
    // An associate's degree is one, where no other is named. Of a diploma that counts as much he is to judge.
    if (wanted.plain && fits && finished && has == std::set{20})
      return HasPhrase(Normalize(entry.Degree), "associate") ? std::optional(true) : std::nullopt;
    // "Você é formada em Enfermagem?", of who learned it at a technical school: in a way she is.
    if (wanted.plain && !wanted.anySubject() && fits && finished) return std::nullopt;
    // Tourism lies in no area, and so in none that is named.
    const bool elsewhere = own ? !(own & (wanted.areas | wanted.near)) : course && wanted.areas;
    other = other && (has.empty() ? !fits : !enough || elsewhere);
  }
  return other ? std::optional(false) : std::nullopt;
}

}  // namespace

// "Highest nursing degree": of his finished degrees in it the highest. Where the question names no course it is another
// one's to answer.
std::string highestDegreeIn(const Asked& asked) {
  const Course* const course = courseIn(asked.question);
  if (!course || asked.control.Multiple || !asksForHighest(Normalize(asked.question))) return "";
  std::string rest = fmt::format(" {} ", Normalize(asked.question));
  for (const auto& [name, named] : courseNames())
    if (named == course) rest = text::replaceAll(text::replaceAll(rest, " in" + name, " "), name, " ");
  if (!read(IntentEducationLevel, saidBy(text::trim(rest)), "", asked.tongue).whole) return "";
  const profile::Education* his = nullptr;
  int highest = 0;
  for (const profile::Education& entry : asked.profile().Education) {
    const std::set<int> ranks = profile::EducationRanks(entry);
    if (ranks.empty() || *ranks.rbegin() <= highest || courseOf(entry) != course ||
        !isFinished(asked.candidate(), entry))
      continue;
    highest = *ranks.rbegin();
    his = &entry;
  }
  if (!his) return "";
  const bool named = courseIn(his->Degree) == course;
  const std::string whole = named ? his->Degree : fmt::format("{} {}", his->Degree, his->Field);
  if (asked.control.Options.empty()) return whole;
  const OptionTexts options = Labels(asked.control.Options);
  return labelAt(options, Choose(IntentEducationLevel, whole, options, asked.question));
}

std::string degreeIn(const Asked& asked) {
  if (asked.control.Options.empty() || asksOfThisSchool(asked.all, asked.known.job.Company)) return "";
  const std::optional<WantedDegree> wanted = wantedDegree(asked);
  const std::optional<bool> has = wanted ? hasSuchDegree(asked, *wanted) : std::nullopt;
  return has ? yesOrNo(asked, IntentEducationLevel, *has) : "";
}

}  // namespace quillon::answers
