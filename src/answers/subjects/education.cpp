#include <algorithm>
#include <set>

#include "answers/companies_internal.h"
#include "answers/courses_internal.h"
#include "answers/degree_levels_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/studies_internal.h"
#include "answers/subjects_internal.h"
#include "answers/titles_internal.h"
#include "answers/trades_internal.h"
#include "answers/words/education_internal.h"
#include "answers/words/levels_internal.h"
#include "profile/degrees.h"

// How far he got, and where he is with it.
namespace quillon::answers {
namespace {

// "GCSEs or equivalent (Level 2)" for a "BTEC Level 2", "Mbo niveau 3-4": some countries count their qualifications.
std::string numberedLevel(const Asked& asked) {
  const profile::Education* const entry = educationFor(asked);
  if (!entry) return "";
  const OptionTexts options = Labels(asked.control.Options);
  // "Your highest food hygiene qualification" is none in another field.
  if (profile::EducationRanks(*entry).empty() && !asked.reading.sure) return "";
  const Earned earned{entry->Degree, profile::EducationRanks(*entry), asked.candidate().homeCountry};
  return labelAt(options, chooseNumbered(earned, options, asked.all, asked.known.country));
}

// "Grado o Diplomatura en Enfermería; Grado o Diplomatura en Fisioterapia": how far, and in what.
bool offersCourses(const Control& control) {
  return std::ranges::count_if(control.Options, [](const Option& option) {
           return courseIn(option.Label) && !degreesIn(option.Label).empty();
         }) > 1;
}
std::string degreeInCourse(const Asked& asked) {
  const std::set<int> all = profile::FinishedEducation(asked.candidate().educations, asked.candidate().now);
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    const Course* const course = courseIn(option);
    const std::set<int> levels = degreesIn(option);
    if (!course) return !all.empty() && levels.contains(*all.rbegin());
    return std::ranges::any_of(asked.candidate().educations, [&](const profile::Education& entry) {
      const std::set<int> own = profile::EducationRanks(entry);
      return isFinished(asked.candidate(), entry) && courseOf(entry) == course &&
             std::ranges::any_of(own, [&](int level) { return levels.contains(level); });
    });
  });
}

// "HBO; WO bachelor", "Fachhochschule; Universität": degrees of one level, told apart by where he has earned his.
std::string levelOfSchool(const Asked& asked) {
  constexpr uint32_t applied = 1, university = 2;
  static const Pattern science(R"((?i)\bwo\b|universi)");
  const auto kindOf = [](std::string_view text) {
    return matches<words::appliedSciences>(text) ? applied : science.matches(text) ? university : 0;
  };
  const profile::Education* const entry = educationFor(asked);
  const std::set<int> own = entry ? profile::EducationRanks(*entry) : std::set<int>();
  const uint32_t school = entry ? kindOf(entry->School) : 0;
  uint32_t offered = 0;
  for (const Option& option : asked.control.Options) offered |= kindOf(option.Label);
  if (own.empty() || !school || offered != (applied | university)) return "";
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    const std::set<int> levels = degreesIn(option);  // "WO" alone names none
    return kindOf(option) == school && (levels.empty() || levels.contains(*own.rbegin()));
  });
}

// "BSc Computer Science", "Licenciatura en Contaduría Pública", "Curso Profissional de Instalações Elétricas"
std::string inItsField(const profile::Education& entry, const Asked& asked) {
  const bool course = Normalize(entry.Degree).starts_with("curso ");
  const std::string_view joint = asked.tongue == Tongue::Portuguese      ? course ? " de " : " em "
                                 : asked.tongue == Tongue::Spanish       ? " en "
                                 : asked.said().other == Tongue::Italian ? " in "
                                                                         : "";
  if (joint.empty()) return fmt::format("{} {}", entry.Degree, entry.Field);
  return fmt::format("{}{}{}", text::trim(text::cut(entry.Degree, "(").before), joint, entry.Field);
}

// Whether one of his finished courses is what a choice names: "Elektroniker/-in Betriebstechnik".
bool hasLearned(const Asked& asked, std::string_view option) {
  const std::string normal = Normalize(withoutEndings(option));
  return std::ranges::any_of(asked.candidate().educations, [&](const profile::Education& entry) {
    const std::string own = fmt::format("{} {}", entry.Degree, entry.Field),
                      told = Normalize(fmt::format("{} {}", own, inEnglish(own))),
                      field = Normalize(fmt::format("{} {}", entry.Field, inEnglish(entry.Field))),
                      degree = Normalize(entry.Degree);
    const auto words = text::fields(told), named = text::fields(field), level = text::fields(degree);
    const auto isIn = [](const auto& all, std::string_view word) {
      return std::ranges::any_of(all, [&](std::string_view one) { return one == word || isKin(one, word); });
    };
    bool whole = true, inField = false;
    for (const std::string_view word : text::fields(normal)) {
      if (isOneOf<words::joiningCourses>(word)) continue;
      whole = whole && isIn(words, word);
      inField = inField || (isIn(named, word) && !isIn(level, word));  // "GCSEs" in "9 GCSEs" only say how far
    }
    return whole && inField && isFinished(asked.candidate(), entry);
  });
}

// Whether a choice says more than how far he got, and nothing that the profile bears out: "B.S. in Nursing" of somebody
// else's bachelor's degree, or "Other training" beside some that nobody can rank, and that may be his.
bool saysMoreThanLevel(const Asked& asked, const std::string& option) {
  const std::string normal = Normalize(option);
  if (isOther(normal))
    return std::ranges::any_of(asked.control.Options, [](const Option& one) {
      const std::string beside = Normalize(one.Label);
      return !beside.empty() && !isOther(beside) && !isNoneOfThem(beside) && PolarityOf(beside) == Polarity::None &&
             degreesIn(one.Label).empty();
    });
  const Course* const course = courseIn(option);
  return course && !hasLearned(asked, option) &&
         std::ranges::none_of(asked.candidate().educations, [&](const profile::Education& entry) {
           return courseOf(entry) == course || chooseDegree(entry.Degree, {option}) == 0;  // "Auxiliar (TCAE)"
         });
}

// "Secundaria; Preparatoria o bachillerato": elsewhere the first one is all of school, but not where the other stands
// beside it.
std::string stageOfSchool(const Asked& asked, const profile::Education* entry) {
  const auto isUpper = [](std::string_view normal) { return mentions<words::upperSchools>(normal); };
  const auto isLower = [&](std::string_view normal) {
    return mentions<words::lowerSchools>(normal) && !isUpper(normal);
  };
  const auto offers = [&](const auto& is) {
    return std::ranges::any_of(asked.control.Options, [&](const Option& one) { return is(Normalize(one.Label)); });
  };
  const std::string own = entry ? Normalize(entry->Degree) : "";
  if (!(isUpper(own) || isLower(own)) || !offers(isUpper) || !offers(isLower)) return "";
  return onlyOption(asked.control,
                    [&](const std::string& normal) { return isUpper(own) ? isUpper(normal) : isLower(normal); });
}

// Of a course after school nobody may know how high it counts, but it may be more than school: a "BTEC Level 3" after
// "GCSEs". One without dates may have come before or after. With `onlyLong`, a short one doesn't count.
bool mayHaveGoneFurther(const Asked& asked, const profile::Education* entry, bool onlyLong) {
  const auto& all = asked.candidate().educations;
  const std::set<int> own =
      entry ? profile::EducationRanks(*entry) : profile::FinishedEducation(all, asked.candidate().now);
  return !own.empty() && *own.rbegin() <= 10 && std::ranges::any_of(all, [&](const profile::Education& one) {
    const bool later = entry ? one.End > entry->End || (one.End.empty() && one.Start.empty()) : one.Start.empty();
    return later && (!onlyLong || one.Start.empty()) && !text::isBlank(one.Degree) &&
           profile::EducationRanks(one).empty();
  });
}

// What he types: how high his education is, or what it is called.
Value levelTyped(const Asked& asked, const profile::Education* entry) {
  const std::string normal = Normalize(asked.question);
  const bool field = normal.ends_with(" in") || normal.ends_with(" em") || normal.ends_with(" en") ||
                     normal.substr(0, normal.find(' ')) == "curso";  // "Bachelor's in"
  if (asked.control.Type == "number" || asked.control.Type == "date" || field || !mentions<words::levels>(normal) ||
      mentions<words::timeOfStudies>(normal))
    return {};
  // "School of your highest degree" wants its name, "Highest level of school" doesn't.
  if (mentions<words::schools>(replaced<words::levelOfSchool>(normal, " "))) return {};
  // "Master's degree", of who has none
  if (!entry && !asksForHighest(normal) && !ranksNamed(asked.question).empty()) return {};
  if (asksForHighest(normal) && mayHaveGoneFurther(asked, entry, true)) return {};
  if (!entry) return asked.known.general(IntentEducationLevel);
  // "Degree title", of who left school: that is none.
  const std::set<int> own = profile::EducationRanks(*entry);
  if (HasPhrase(normal, "degree") && !mentions<words::papersOfSchool>(normal) && !own.empty() && *own.rbegin() <= 10)
    return {};
  // "Ausbildung zur Steuerfachangestellten" names its field already.
  static const Pattern named(R"((?i)\s(?:in|em|en|di|zur|zum|als|für)\s+\p{L}{4})");
  const bool whole = entry->Field.empty() || tradesIn(Normalize(inEnglish(entry->Degree))) ||
                     text::contains(entry->Field + entry->Degree, ",") || named.matches(entry->Degree) ||
                     text::contains(Normalize(entry->Degree), Normalize(entry->Field));
  if (!mentions<words::howFar>(normal)) return answer(whole ? entry->Degree : inItsField(*entry, asked), fromProfile);
  // As he calls it himself, where the form is in his language or nobody knows how high it counts.
  if (Value told = asked.known.told(IntentEducationLevel)) return told;
  // Only Americans know an "Associate degree": a Briton has his HNC.
  const bool calledOtherwise = own == std::set{20} && asked.candidate().homeCountry != "us";
  const bool ownWords = (asked.tongue != Tongue::English || calledOtherwise) &&
                        tongueOf(entry->Degree, asked.candidate().homeCountry) == asked.tongue &&
                        text::fields(text::cut(entry->Degree, "(").before).size() < 4;
  return ownWords || own.empty() ? answer(entry->Degree, fromProfile) : asked.known.general(IntentEducationLevel);
}

// What a list offers for it.
Value levelChosen(const Asked& asked, const profile::Education* entry) {
  const OptionTexts labels = Labels(asked.control.Options);
  const bool whether = opensWithVerb(asked.question) || isYesOrNo(labels);
  // "Do you have a law degree?", "Are you a master electrician?"
  if (whether && (courseIn(Normalize(asked.question)) || !asked.reading.sure)) return {};
  // Who passed a test in place of school hasn't left it with its diploma: "High school diploma or equivalent" says so.
  if (isYesOrNo(labels) && ranksNamed(asked.question) == std::set{10} && !asked.mentions<words::insteadOfSchool>() &&
      std::ranges::any_of(asked.candidate().educations,
                          [](const auto& one) { return mentions<words::insteadOfSchool>(Normalize(one.Degree)); }))
    return {};
  // Where a form takes his schools one by one it wants the level of this one.
  if (entry && asked.control.About && !asksForHighest(Normalize(asked.question)))
    return answer(labelAt(labels, Choose(IntentEducationLevel, entry->Degree, labels)), fromProfile);
  for (const auto named : {numberedLevel, levelOfSchool})
    if (Value level = answer(named(asked), fromProfile)) return level;
  if (Value stage = answer(whether ? "" : stageOfSchool(asked, entry), fromProfile)) return stage;
  if (offersCourses(asked.control)) return answer(degreeInCourse(asked), fromProfile);
  const std::set<int> own = entry ? profile::EducationRanks(*entry) : std::set<int>();
  if (!whether && mayHaveGoneFurther(asked, entry, false)) return {};
  for (const std::string& name : entry ? std::vector{entry->Degree, fmt::format("{} {}", entry->Degree, entry->Field)}
                                       : std::vector<std::string>())
    for (const int same : {chooseLabel(name, labels), chooseDegree(name, labels)})
      if (same >= 0) return answer(labels[size_t(same)], fromProfile);
  if (Value told = asked.known.told(IntentEducationLevel)) return told;
  if (!whether && entry && own.empty()) return {};  // only its name tells how high it counts
  // All levels that he has: a form may not know the highest one.
  std::vector<std::string_view> levels;
  for (const int level : profile::FinishedEducation(asked.candidate().educations, asked.candidate().now))
    levels.push_back(profile::EducationLabel(level));
  return answer(text::join(levels, ", "), fromProfile);
}

Value educationLevel(const Asked& asked) {
  // "The highest degree that you hold in Computer Science" is none in another course.
  const std::string_view asks = text::cut(asked.question, "(").before;
  if (courseIn(asks) && asksForHighest(Normalize(asks))) return answer(highestDegreeIn(asked), fromProfile);
  if (asksOfThisSchool(asked.all, asked.known.job.Company)) return {};
  // "Highest degree (completed or not completed)" may be the one that he is at.
  const auto isDone = [&](const profile::Education& one) { return isFinished(asked.candidate(), one); };
  if (HasPhrase(Normalize(asked.question), "or not completed") &&
      !std::ranges::all_of(asked.profile().Education, isDone))
    return {};
  const OptionTexts labels = Labels(asked.control.Options);
  if (typesText(asked.control)) return levelTyped(asked, educationFor(asked));
  if (labels.size() > 2)
    if (std::string own =
            onlyOption(asked.control, [&](const auto&, const auto& label) { return hasLearned(asked, label); });
        !own.empty())
      return answer(std::move(own), fromProfile);
  Value level = levelChosen(asked, educationFor(asked));
  const int chosen = labels.empty() || !level ? -1 : Choose(IntentEducationLevel, level.Text, labels, asked.question);
  return chosen >= 0 && saysMoreThanLevel(asked, labels[size_t(chosen)]) ? Value() : level;
}

// How a British or Irish degree was passed: "2:1" of "BSc (Hons) Accounting, 2:1", also among "First; Upper second".
std::string degreeClass(const Asked& asked) {
  static const Phrases classes{{1, {"first", "1st", "first class"}},
                               {2, {"2 1", "upper second", "2i", "second class upper"}},
                               {4, {"2 2", "lower second", "2ii", "second class lower"}},
                               {8, {"third", "3rd", "third class"}}};
  const profile::Education* const entry = educationFor(asked);
  if (!entry || !asked.mentions<words::passedHow>() || !profile::EducationRanks(*entry).contains(30)) return "";
  static const Pattern written(words::classesOfADegree);
  const auto own = written.find(entry->Degree);
  if (!own) return "";
  if (typesText(asked.control)) return std::string((*own)[0]);
  const uint32_t his = classes.in(Normalize((*own)[0]));
  return onlyOption(asked.control, [&](const std::string& normal) { return (classes.in(normal)&his) != 0; });
}

// "3.5 – 4.0" for "3.72 out of 4.0"
std::string grades(const Asked& asked) {
  if (std::string passed = degreeClass(asked); !passed.empty()) return passed;
  static const Pattern number(R"(\d+(?:[.,]\d+)?)");
  const std::string told = asked.known.told(FactGrades).Text;
  const auto own = number.find(told);
  const auto grade = own ? text::number(text::replaceAll((*own)[0], ",", ".")) : std::nullopt;
  if (!grade || asked.control.Options.empty()) return "";
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    const auto range = rangeOf(option);
    return range && range->low <= *grade && *grade <= range->high;
  });
}

// "Are you currently a student?" Whose courses have all ended is none, as far as one can assume.
Value student(const Asked& asked) {
  const auto& all = asked.profile().Education;
  const bool studies = std::ranges::any_of(
      all, [&](const profile::Education& one) { return !one.Start.empty() && !isFinished(asked.candidate(), one); });
  if (all.empty() || asked.control.Options.empty()) return {};
  return answer(yesOrNo(asked, FactStudent, studies), studies ? fromProfile : fromDefaults);
}

std::optional<std::string_view> learnEducation(Given& given) {
  if (profile::EducationRanks(given.value).empty()) return std::nullopt;
  if (!profile::HighestEducation(given.profile.Education).empty()) return given.forThisForm();
  return given.save(given.intent, {}, given.value);
}

// "Completed; In progress; Left before finishing": where he is with his studies. Whether he studies something
// beside his work isn't asked here, and the profile doesn't tell it.
std::string degreeStatus(const Asked& asked) {
  const bool done = std::ranges::all_of(
      asked.profile().Education, [&](const profile::Education& one) { return isFinished(asked.candidate(), one); });
  return aboutStudies(asked) && educationFor(asked) && done ? finishedStudies(asked.control) : "";
}

}  // namespace

std::vector<Subject> educationSubjects() {
  return {
      {.intent = IntentEducationLevel,
       .key = "education_level",
       .words = words::educationLevel.more({.own = together({words::degrees, words::finishing})}),
       .value = educationLevel,
       .choose = chooseEducation,
       .learn = learnEducation},
      {.intent = FactStudent, .words = words::student, .value = student},
      {.intent = FactDegreeStatus,
       .traits = trait::inProfile,
       .words = words::degreeStatus.more(
           {.own = together({words::degrees, words::finishing, words::schools}), .other = words::wishes}),
       .tell = degreeStatus},
      {.intent = FactGrades, .traits = trait::inProfile, .words = words::grades, .tell = grades},
  };
}

}  // namespace quillon::answers
