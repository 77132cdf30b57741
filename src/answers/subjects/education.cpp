#include <algorithm>
#include <set>

#include "answers/companies_internal.h"
#include "answers/courses_internal.h"
#include "answers/degree_levels_internal.h"
#include "answers/degree_names_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/numbered_levels_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/studies_internal.h"
#include "answers/subjects_internal.h"
#include "answers/titles_internal.h"
#include "answers/trades_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/wording.h"
#include "answers/words/education_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/qualifications.h"

// How far he got, and where he is with it.
namespace quillon::answers {
namespace {

// "GCSEs or equivalent (Level 2)" for a "BTEC Level 2", "Mbo niveau 3-4": some countries count their qualifications.
std::string numberedLevel(const Asked& asked) {
  const profile::Education* const entry = educationFor(asked);
  if (!entry) return "";
  const OptionTexts options = Labels(asked.control.Options);
  const Earned earned{entry->Degree, profile::EducationRanks(*entry), asked.candidate().homeCountry};
  return labelAt(options, chooseNumbered(earned, options, asked.all, asked.known.country));
}

// "Técnico cursando", for who is at it.
std::string begunLevel(const Asked& asked) {
  const std::string today = asked.candidate().now.utc().rfc3339().substr(0, 7);
  const std::set<int> finished = profile::FinishedEducation(asked.candidate().educations, asked.candidate().now);
  int begun = 0;
  for (const profile::Education& entry : asked.candidate().educations)
    if (const std::set<int> ranks = profile::EducationRanks(entry);
        !ranks.empty() && !entry.Start.empty() && entry.Start <= today && !isFinished(asked.candidate(), entry))
      begun = std::max(begun, *ranks.rbegin());
  if (begun == 0 || (!finished.empty() && begun <= *finished.rbegin())) return "";
  static const Pattern going(R"((?i)\b(?:cursando|em andamento|em curso|en curso|in progress|ongoing)\b)");
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    return going.matches(option) && profile::EducationRanks(going.replaceAll(option, " ")).contains(begun);
  });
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
  static const Pattern practice(R"((?i)\bhbo\b|hogeschool|fachhochschule|\bfh\b|applied sciences|haute école)"),
      science(R"((?i)\bwo\b|universi)");
  const auto kindOf = [](std::string_view text) {
    return practice.matches(text) ? applied : science.matches(text) ? university : 0;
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

// "Fachwirt, Bilanzbuchhalter or the like", of who last became one: how high that counts only its name tells.
std::string namedTraining(const Asked& asked) {
  const auto& all = asked.candidate().educations;
  const auto last = std::ranges::max_element(all, {}, &profile::Education::End);
  if (last == all.end() || !isFinished(asked.candidate(), *last)) return "";
  const std::set<int> ranks = profile::EducationRanks(*last);
  const std::string own = Normalize(inEnglish(last->Degree));
  const auto words = text::fields(own);
  // "College certificate", "Certificate / Technical diploma" for a "Practical Nursing Certificate"
  if (own.ends_with(" certificate") && (ranks.empty() || ranks == std::set{15}))
    if (std::string paper = onlyOption(asked.control,
                                       [](const std::string& normal, const std::string&) {
                                         static const Phrases school{"high school", "secondary", "leaving", "graduate"};
                                         return HasPhrase(normal, "certificate") && !school.in(normal);
                                       });
        !paper.empty())
      return paper;
  if (!ranks.empty()) return "";
  return onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    return std::ranges::any_of(text::fields(normal), [&](std::string_view named) {
      return named.size() > 6 && namesPerson(named) &&
             std::ranges::any_of(words, [&](std::string_view word) { return isKin(word, named); });
    });
  });
}

// "Lehre/EFZ; HF; FH", of a "Pflegefachfrau HF": who was recognised in Switzerland has the level that is named there.
std::string recognisedLevel(const Asked& asked) {
  static const Pattern level(R"(\b(?:HF|FH)\b)");
  std::vector<std::string> papers = asked.profile().Certs;
  for (const profile::Experience& role : asked.profile().Experience) papers.push_back(role.Title);
  const auto told = std::ranges::find_if(papers, [](const std::string& paper) { return level.matches(paper); });
  if (told == papers.end()) return "";
  const auto own = level.find(*told);
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    return HasPhrase(Normalize(option), text::lower((*own)[0]));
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
  static const Phrases joints{"a", "an", "and", "as", "da", "de", "do", "e", "em", "en", "for", "in", "of", "the", "y"};
  const std::string normal = Normalize(withoutEndings(option));
  return std::ranges::any_of(asked.candidate().educations, [&](const profile::Education& entry) {
    const std::string own = fmt::format("{} {}", entry.Degree, entry.Field),
                      told = Normalize(fmt::format("{} {}", own, inEnglish(own))),
                      field = Normalize(fmt::format("{} {}", entry.Field, inEnglish(entry.Field)));
    const auto words = text::fields(told), named = text::fields(field);
    const auto isIn = [](const auto& all, std::string_view word) {
      return std::ranges::any_of(all, [&](std::string_view one) { return one == word || isKin(one, word); });
    };
    bool whole = true, inField = false;
    for (const std::string_view word : text::fields(normal)) {
      if (joints.of(word)) continue;
      whole = whole && isIn(words, word);
      inField = inField || isIn(named, word);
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

// Who types an answer to "University you graduated from" doesn't name his level.
Value levelReached(const Asked& asked) {
  static const Phrases level = phrasesOf(words::levels);
  const std::string normal = Normalize(asked.question);
  // "Bachelor's in", "Curso"
  const bool field = normal.ends_with(" in") || normal.ends_with(" em") || normal.ends_with(" en") ||
                     normal.substr(0, normal.find(' ')) == "curso";
  static const Phrases times{"year", "years", "month", "date"};  // "Apprenticeship (year)"
  const bool number =
      asked.control.Type == "number" || asked.control.Type == "date" || (typesText(asked.control) && times.in(normal));
  if (number || (typesText(asked.control) && (field || !level.in(normal)))) return {};
  if (asksOfThisSchool(asked.all, asked.known.job.Company)) return {};
  // "School of your highest degree" wants its name, "Highest level of school" doesn't.
  static const Phrases schools = phrasesOf(words::schools);
  static const Pattern kind(
      R"(\b(?:university|college|school|high school|institution|universidade|universidad|escola|escuela) (?:degree|diploma|education|studies|graduate|leaving|level|qualification|certificate|course)s?\b|\b(?:level|years?) (?:of|in) (?:school|college|university)\b)");
  if (typesText(asked.control) && schools.in(kind.replaceAll(normal, " "))) return {};
  // "Do you have a law degree?", "a teaching degree", "Are you a master electrician?", "your highest food hygiene
  // qualification"
  static const Pattern inSomething(R"(\bhighest (?:\w+ ){1,3}(?:qualification|certificate|certification|award)s?\b)");
  if ((opensWithVerb(asked.question) || isYesOrNo(Labels(asked.control.Options)) || inSomething.matches(normal)) &&
      (courseIn(normal) || !read(IntentEducationLevel, asked.said(), asked.known.job.Company, asked.tongue).sure))
    return {};
  // Who passed a test in place of school hasn't left it with its diploma: "High school diploma or equivalent" says so.
  static const Phrases test{"ged", "hiset", "equivalency", "equivalent", "equivalente"};
  if (isYesOrNo(Labels(asked.control.Options)) && ranksNamed(asked.question) == std::set{10} && !test.in(normal) &&
      std::ranges::any_of(asked.candidate().educations,
                          [](const auto& entry) { return test.in(Normalize(entry.Degree)) != 0; }))
    return {};
  // In Brazil it is a teacher's degree and not a bachelor's.
  if (asked.known.country == "br" && HasPhrase(normal, "licenciatura") && !HasPhrase(normal, "bacharelado") &&
      opensWithVerb(asked.question)) {
    const auto& own = asked.candidate().educations;
    const bool has =
        std::ranges::any_of(own, [](const auto& entry) { return HasPhrase(Normalize(entry.Degree), "licenciatura"); });
    return own.empty() ? Value() : answer(has ? "Yes" : "No", fromProfile);
  }
  // "Höchster Schulabschluss": what he learned after school is none.
  if (HasPhrase(normal, "school leaving certificate") && !opensWithVerb(asked.question))
    for (const profile::Education& school : asked.candidate().educations)
      if (const std::set<int> ranks = profile::EducationRanks(school);
          !ranks.empty() && *ranks.rbegin() <= 10 && isFinished(asked.candidate(), school))
        return answer(school.Degree, fromProfile);
  const profile::Education* const entry = educationFor(asked);
  // "Master's degree", of who has none
  if (!entry && typesText(asked.control) && !asked.candidate().educations.empty() && !asksForHighest(normal) &&
      !ranksNamed(asked.question).empty() && !opensWithVerb(asked.question))
    return {};
  // "Degree title", of who left school: that is none.
  static const Phrases school{"diploma", "certificate", "qualification", "highest", "level"};
  if (const std::set<int> ranks = entry ? profile::EducationRanks(*entry) : std::set<int>();
      typesText(asked.control) && HasPhrase(normal, "degree") && !school.in(normal) && !ranks.empty() &&
      *ranks.rbegin() <= 10)
    return {};
  if (entry && typesText(asked.control)) {
    // "Qualification: exact title", "Titulación": what his degree is called, and not how high it is.
    static const Phrases rank{"level",       "highest",    "nivel",  "grau",        "escolaridade",
                              "escolaridad", "attainment", "maxima", "habilitacoes"};
    // "Ausbildung zur Steuerfachangestellten" names it already.
    static const Pattern named(R"((?i)\s(?:in|em|en|di|zur|zum|als|für)\s+\p{L}{4})");
    // "Abgeschlossene Berufsausbildung" tells no trade, "Faglært landmand" does.
    static const Phrases trained{"vocational qualification", "completed vocational qualification"};
    if (!entry->Field.empty() && trained.of(normal) && trained.of(Normalize(inEnglish(entry->Degree))))
      return answer(entry->Field, fromProfile);
    if (!rank.in(normal))
      return answer(entry->Field.empty() || tradesIn(Normalize(inEnglish(entry->Degree))) ||
                            text::contains(entry->Field + entry->Degree, ",") || named.matches(entry->Degree) ||
                            text::contains(Normalize(entry->Degree), Normalize(entry->Field))
                        ? entry->Degree
                        : inItsField(*entry, asked),
                    fromProfile);
  }
  // As he calls it himself, where the form is in his language.
  if (entry && typesText(asked.control) && asked.tongue != Tongue::English && !asked.known.told(IntentEducationLevel) &&
      tongueOf(entry->Degree, asked.candidate().homeCountry) == asked.tongue &&
      text::fields(text::cut(entry->Degree, "(").before).size() < 4 && !profile::EducationRanks(entry->Degree).empty())
    return answer(entry->Degree, fromProfile);
  const OptionTexts labels = Labels(asked.control.Options);
  // Where a form takes his schools one by one it wants the level of this one.
  if (entry && asked.control.About && !labels.empty() && !asksForHighest(normal))
    return answer(labelAt(labels, Choose(IntentEducationLevel, entry->Degree, labels)), fromProfile);
  if (const int own = entry ? calledByHead(entry->Degree, labels) : -1; own >= 0)
    return answer(labels[size_t(own)], fromProfile);
  for (const auto named : {recognisedLevel, numberedLevel, begunLevel, levelOfSchool, namedTraining})
    if (Value level = answer(named(asked), fromProfile)) return level;
  if (offersCourses(asked.control)) return answer(degreeInCourse(asked), fromProfile);
  // Of a course after school nobody may know how high it counts.
  const auto& all = asked.candidate().educations;
  const bool unranked = std::ranges::any_of(all, [&](const profile::Education& one) {
    return entry && one.End > entry->End && profile::EducationRanks(one).empty();
  });
  const bool ofSchool = isYesOrNo(Labels(asked.control.Options)) && ranksNamed(asked.question) == std::set{10};
  const std::set<int> ranks = entry ? profile::EducationRanks(*entry) : std::set<int>();
  if (unranked && !ofSchool && !ranks.empty() && *ranks.rbegin() <= 10) return {};
  // "ESO", as he calls it himself.
  if (const int own = entry && all.size() == 1 ? chooseLabel(entry->Degree, labels) : -1; own >= 0)
    return answer(labels[size_t(own)], fromProfile);
  // Whose highest level is the baccalauréat, as he says, isn't asked for the CAP that he took later.
  const Value told = asked.known.told(IntentEducationLevel);
  const std::set<int> said = profile::EducationRanks(told.Text),
                      has = entry ? profile::EducationRanks(*entry) : std::set<int>();
  const bool agrees = said.empty() || has.empty() || std::ranges::find_first_of(has, said) != has.end();
  if (entry && agrees) {
    int own = chooseDegree(entry->Degree, labels);
    if (own < 0 && isOneDegree(entry->Degree))  // "BSN", of a "B.S." in "Nursing"
      own = chooseDegree(fmt::format("{} {}", entry->Degree, entry->Field), labels);
    if (own >= 0) return answer(labels[size_t(own)], fromProfile);
  }
  if (!told && entry && !ofSchool && profile::EducationRanks(*entry).empty())
    return typesText(asked.control) ? answer(entry->Degree, fromProfile) : Value();
  if (told || asked.control.Options.empty()) return told ? told : asked.known.general(IntentEducationLevel);
  // All levels that he has: a form may not know the highest one.
  std::vector<std::string_view> levels;
  for (const int level : profile::FinishedEducation(all, asked.candidate().now))
    levels.push_back(profile::EducationLabel(level));
  return answer(text::join(levels, ", "), fromProfile);
}

Value educationLevel(const Asked& asked) {
  // "The highest degree that you hold in Computer Science" is none in another course.
  const std::string_view asks = text::cut(asked.question, "(").before;
  if (courseIn(asks) && asksForHighest(Normalize(asks))) return answer(highestDegreeIn(asked), fromProfile);
  const OptionTexts labels = Labels(asked.control.Options);
  if (labels.size() > 2)
    if (std::string own =
            onlyOption(asked.control, [&](const auto&, const auto& label) { return hasLearned(asked, label); });
        !own.empty())
      return answer(std::move(own), fromProfile);
  Value level = levelReached(asked);
  const int chosen = labels.empty() || !level ? -1 : Choose(IntentEducationLevel, level.Text, labels, asked.question);
  return chosen >= 0 && saysMoreThanLevel(asked, labels[size_t(chosen)]) ? Value() : level;
}

// How a British or Irish degree was passed: "2:1" of "BSc (Hons) Accounting, 2:1", also among "First; Upper second".
std::string degreeClass(const Asked& asked) {
  static const Phrases classes{{1, {"first", "1st", "first class"}},
                               {2, {"2 1", "upper second", "2i", "second class upper"}},
                               {4, {"2 2", "lower second", "2ii", "second class lower"}},
                               {8, {"third", "3rd", "third class"}}};
  static const Phrases asks{"class", "classification", "result", "grade"};
  const profile::Education* const entry = educationFor(asked);
  if (!entry || !asks.in(Normalize(asked.question)) || !profile::EducationRanks(*entry).contains(30)) return "";
  static const Pattern written(
      R"((?i)\b(?:2[:.][12]|first(?: class)?|1st|third|3rd|(?:upper|lower) second(?: class)?)\b)");
  const auto own = written.find(entry->Degree);
  if (!own) return "";
  if (typesText(asked.control)) return std::string((*own)[0]);
  const uint32_t his = classes.in(Normalize((*own)[0]));
  return onlyOption(asked.control,
                    [&](const std::string& normal, const std::string&) { return (classes.in(normal)&his) != 0; });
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
       .guesses = {{kind::anyButFile, words::educationLevel}},
       .also = shared::open | shared::stated | shared::plain | shared::now,
       .words = words::educationLevel.more({.own = together({words::degrees, words::finishing})}),
       .value = educationLevel,
       .choose = chooseEducation,
       .learn = learnEducation},
      {.intent = FactStudent,
       .also = shared::stated | shared::now | shared::closed | shared::some,
       .words = words::student,
       .value = student},
      {.intent = FactDegreeStatus,
       .traits = trait::inProfile,
       .also = shared::stated | shared::now | shared::plain,
       .words = words::degreeStatus.more(
           {.own = together({words::degrees, words::finishing, words::schools}), .other = words::wishes}),
       .tell = degreeStatus},
      {.intent = FactGrades,
       .traits = trait::inProfile,
       .also = shared::numbers,
       .words = words::grades,
       .tell = grades},
  };
}

}  // namespace quillon::answers
