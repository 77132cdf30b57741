#include "answers/facts_internal.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/history_internal.h"
#include "base/text.h"

// What a form asks about one job or one school, below a heading that says so. The latest one in the profile tells.
namespace quillon::answers {
namespace {

// These words stand in no question: they are put before one to say where it stands.
constexpr std::string_view heading = "quillonheading", underWork = "quillonwork", underStudies = "quillonstudies";

// The subject's words for a question that stands there.
Vocabulary standing(std::string_view where, const Vocabulary& words) {
  return {.around = together({words.around, words.needs, where}),
          .needs = where,
          .alsoNeeds = words.needs,
          .other = words.other};
}

const profile::Experience* job(const Asked& asked) { return latestRole(asked.profile()); }
const profile::Education* studies(const Asked& asked) {
  const auto& all = asked.profile().Education;
  return all.empty() ? nullptr : &all.front();
}

std::string goesOn(const Asked& asked) { return typesText(asked.control) ? "" : job(asked)->Current ? "Yes" : "No"; }

// An end may still lie ahead.
std::string isDone(const Asked& asked) {
  const std::string& end = studies(asked)->End;
  return !end.empty() && end < asked.candidate().now.utc().rfc3339().substr(0, end.size()) ? "Yes" : "";
}

}  // namespace

Value toldByHistory(const Asked& asked) {
  const auto standsBelow = [&](std::string_view kind) {
    const std::string text = fmt::format("{} {}", heading, asked.control.Heading);
    return read(kind, {.asks = text, .all = text}, "", tongueOf(text, "")).whole;
  };
  std::string where;
  if (job(asked) && standsBelow(FactWorkHeading)) where = underWork;
  if (studies(asked) && standsBelow(FactStudyHeading)) where = underStudies;
  if (where.empty()) return {};
  Said said = asked.said();
  for (std::string* const text : {&said.asks, &said.all}) *text = fmt::format("{} {}", where, *text);
  for (const std::string_view fact : factsNamed(where))
    if (const Reading reading = read(fact, said, asked.known.job.Company, asked.tongue);
        reading.whole && !reading.reversed && !reading.details)
      if (Value value = answer(subjectNamed(fact)->tell(asked), fromProfile)) return value;
  return {};
}

std::vector<Subject> historySubjects() {
  const auto row = [](std::string_view fact, std::string_view where, const Vocabulary& words,
                      std::string (*tell)(const Asked&)) {
    return Subject{.intent = fact, .also = shared::now, .words = standing(where, words), .tell = tell};
  };
  return {
      {.intent = FactWorkHeading, .also = shared::numbers, .words = standing(heading, words::workHeading)},
      {.intent = FactStudyHeading, .also = shared::numbers, .words = standing(heading, words::studyHeading)},

      row(FactJobGoesOn, underWork, words::jobGoesOn, goesOn),
      row(FactJobFrom, underWork, words::entryStart, [](const Asked& asked) { return job(asked)->Start; }),
      row(FactJobTo, underWork, words::entryEnd,
          [](const Asked& asked) { return job(asked)->Current ? "" : job(asked)->End; }),
      row(FactJobCompany, underWork, words::jobCompany, [](const Asked& asked) { return job(asked)->Company; }),
      row(FactJobTitle, underWork, words::jobTitle, [](const Asked& asked) { return job(asked)->Title; }),
      row(FactJobDuties, underWork, words::jobDuties,
          [](const Asked& asked) { return text::join(job(asked)->Highlights, "\n"); }),

      row(FactStudyDone, underStudies, words::studyDone, isDone),
      row(FactStudyFrom, underStudies, words::entryStart, [](const Asked& asked) { return studies(asked)->Start; }),
      row(FactStudyTo, underStudies, words::entryEnd, [](const Asked& asked) { return studies(asked)->End; }),
      row(FactStudySchool, underStudies, words::studySchool, [](const Asked& asked) { return studies(asked)->School; }),
      row(FactStudyDegree, underStudies, words::studyDegree, [](const Asked& asked) { return studies(asked)->Degree; }),
      row(FactStudyField, underStudies, words::studyField, [](const Asked& asked) { return studies(asked)->Field; }),
  };
}

}  // namespace quillon::answers
