#include <algorithm>
#include <ranges>
#include <set>

#include "answers/companies_internal.h"
#include "answers/courses_internal.h"
#include "answers/degree_names_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/ranks_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/wording.h"
#include "answers/words/education_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/places.h"
#include "profile/qualifications.h"

// His schools and degrees.
namespace quillon::answers {
namespace {

// ---- the level ----------------------------------------------------------------------------------------------------

// Portugal's words for what other countries call otherwise.
std::set<int> ranksNamed(std::string_view text) {
  static constexpr std::pair<std::string_view, std::string_view> names[]{
      {"doutoramento", "doutorado"}, {"secundário", "médio"}, {"licenciada", "licenciado"}, {"graduada", "graduado"}};
  std::string named = text::lower(text);
  for (const auto& [name, other] : names) named = text::replaceAll(named, name, other);
  return profile::EducationRanks(named);
}

// The degrees that an option stands for: "Less than a bachelor's degree" for those below it, "Master's or
// higher" for all from there. The British name of a bachelor's degree says how it was passed.
std::set<int> degreesIn(std::string_view text) {
  if (courseNamed(text) && !isOneDegree(text)) return {};  // "Engenharia de Produção" says in what, and not how far
  std::set<int> ranks = ranksNamed(claimed(text));
  static const Phrases honours{"honours degree", "honors degree", "first degree"};
  static const Pattern further(R"((?i)\b(?:post-?)?graduate (?:certificate|diploma)|\bpg ?(?:cert|dip)\b)");
  const std::string normal = Normalize(text);
  if (further.matches(text)) ranks = {35};
  if (ranks.empty() && (honours.in(normal) || normal == "degree")) ranks = {30};
  static const Phrases trades{"certificate", "diploma", "certificado"};
  if (ranks.empty() && trades.in(normal) && !HasPhrase(normal, "junior") && PolarityOf(normal) != Polarity::No)
    ranks = {15};
  // A "tecnólogo" is one of Brazil's degrees of higher education.
  static const Phrases higher{"superior completo", "ensino superior", "graduacao completa", "nivel superior"};
  if (ranks == std::set{30} && higher.in(normal)) ranks.insert(20);
  if (HasPhrase(normal, "pos") && !HasPhrase(normal, "pos graduacao"))  // "Pós ou acima", "Pós ou MBA"
    ranks = profile::EducationRanks(text::replaceAll(fmt::format(" {} ", normal), " pos ", " pos graduacao "));
  return withBounds(text, ranks, {10, 15, 20, 30, 35, 40, 50});
}

bool namesCourse(std::string_view normal) {
  const std::string padded = fmt::format(" {} ", normal);
  return std::ranges::any_of(courseNames(), [&](const auto& name) { return text::contains(padded, name.first); });
}

bool asksForHighest(std::string_view normal) {
  static const Phrases highest{"highest",      "mais alto", "mais alta", "mais elevado",
                               "mais elevada", "maior",     "mas alto",  "mas alta"};
  return highest.in(normal) != 0;
}

// What ends after this month isn't finished yet, nor what has no end.
bool isFinished(const Asked& asked, const profile::Education& entry) {
  return !entry.End.empty() && entry.End <= asked.candidate().now.utc().rfc3339().substr(0, 7);
}

// The finished education that a question is about: one of the level that it names, else the highest.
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

// "GCSEs or equivalent (Level 2)" for a "BTEC Level 2": Britain counts its qualifications.
std::string numberedLevel(const Asked& asked) {
  static const Pattern level(R"((?i)\blevel (\d)\b)");
  std::string highest;
  for (const profile::Education& entry : asked.profile().Education)
    if (const auto own = level.find(entry.Degree); own && (*own)[1] > highest) highest = (*own)[1];
  if (highest.empty()) return "";
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    const auto offered = level.find(option);
    return offered && (*offered)[1] == highest;
  });
}

// "Técnico cursando", for who is at it.
std::string begunLevel(const Asked& asked) {
  const std::string today = asked.candidate().now.utc().rfc3339().substr(0, 7);
  const std::set<int> finished = profile::FinishedEducation(asked.profile().Education, asked.candidate().now);
  int begun = 0;
  for (const profile::Education& entry : asked.profile().Education)
    if (const std::set<int> ranks = profile::EducationRanks(entry);
        !ranks.empty() && !entry.Start.empty() && entry.Start <= today && !isFinished(asked, entry))
      begun = std::max(begun, *ranks.rbegin());
  if (begun == 0 || (!finished.empty() && begun <= *finished.rbegin())) return "";
  static const Pattern going(R"((?i)\b(?:cursando|em andamento|em curso|en curso|in progress|ongoing)\b)");
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    return going.matches(option) && profile::EducationRanks(going.replaceAll(option, " ")).contains(begun);
  });
}

// The course that a degree is in, or its field where that has no name of its own: "Business Administration" for one in
// supply chains.
const Course* courseOf(const profile::Education& entry) {
  if (const Course* const course = courseNamed(entry.Field)) return course;
  static const Pattern subject(R"((?i)\b(?:of|in|em|en)\s+(.+)$)");
  const auto match = subject.find(entry.Degree);
  return match ? courseNamed((*match)[1]) : nullptr;
}

const Course* courseIn(std::string_view text) {
  const std::string padded = fmt::format(" {} ", Normalize(text));
  const auto& all = courseNames();
  const auto found = std::ranges::find_if(all, [&](const auto& name) { return text::contains(padded, name.first); });
  return found == all.end() ? nullptr : found->second;
}

// "Grado o Diplomatura en Enfermería; Grado o Diplomatura en Fisioterapia": how far, and in what.
bool offersCourses(const Control& control) {
  return std::ranges::count_if(control.Options, [](const Option& option) {
           return courseIn(option.Label) && !degreesIn(option.Label).empty();
         }) > 1;
}
std::string degreeInCourse(const Asked& asked) {
  const std::set<int> all = profile::FinishedEducation(asked.profile().Education, asked.candidate().now);
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    const Course* const course = courseIn(option);
    const std::set<int> levels = degreesIn(option);
    if (!course) return !all.empty() && levels.contains(*all.rbegin());
    return std::ranges::any_of(asked.profile().Education, [&](const profile::Education& entry) {
      const std::set<int> own = profile::EducationRanks(entry);
      return isFinished(asked, entry) && courseOf(entry) == course &&
             std::ranges::any_of(own, [&](int level) { return levels.contains(level); });
    });
  });
}

// Who types an answer to "University you graduated from" doesn't name his level.
Value educationLevel(const Asked& asked) {
  static const Phrases level = phrasesOf(words::levels);
  const std::string normal = Normalize(asked.question);
  // "Bachelor's in", "Curso"
  const bool field = normal.ends_with(" in") || normal.ends_with(" em") || normal.ends_with(" en") ||
                     normal.substr(0, normal.find(' ')) == "curso";
  const bool number = asked.control.Type == "number" || asked.control.Type == "date";
  if (number || (typesText(asked.control) && (field || !level.in(normal)))) return {};
  if (asksOfThisSchool(asked.all, asked.known.job.Company)) return {};
  // "Do you have a law degree?", "a teaching degree", "Are you a master electrician?"
  if (opensWithVerb(asked.question) &&
      (namesCourse(normal) || !read(IntentEducationLevel, asked.said(), asked.known.job.Company, asked.tongue).sure))
    return {};
  // In Brazil it is a teacher's degree and not a bachelor's.
  if (asked.known.country == "br" && HasPhrase(normal, "licenciatura") && !HasPhrase(normal, "bacharelado") &&
      opensWithVerb(asked.question)) {
    const auto& own = asked.profile().Education;
    const bool has =
        std::ranges::any_of(own, [](const auto& entry) { return HasPhrase(Normalize(entry.Degree), "licenciatura"); });
    return own.empty() ? Value() : answer(has ? "Yes" : "No", fromProfile);
  }
  const profile::Education* const entry = educationFor(asked);
  if (entry && typesText(asked.control)) {
    // "Qualification: exact title", "Titulación": what his degree is called, and not how high it is.
    static const Phrases rank{"level",        "highest",     "nivel",      "grau",
                              "escolaridade", "escolaridad", "attainment", "maxima"};
    if (!rank.in(normal))
      return answer(entry->Field.empty() || text::contains(Normalize(entry->Degree), Normalize(entry->Field))
                        ? entry->Degree
                        : fmt::format("{} {}", entry->Degree, entry->Field),
                    fromProfile);
  }
  // As he calls it himself, where the form is in his language.
  if (entry && typesText(asked.control) && asked.tongue != Tongue::English && !asked.known.told(IntentEducationLevel) &&
      tongueOf(entry->Degree, asked.candidate().homeCountry) == asked.tongue &&
      text::fields(entry->Degree).size() < 4 && !profile::EducationRanks(entry->Degree).empty())
    return answer(entry->Degree, fromProfile);
  for (const auto named : {numberedLevel, begunLevel})
    if (Value level = answer(named(asked), fromProfile)) return level;
  if (offersCourses(asked.control)) return answer(degreeInCourse(asked), fromProfile);
  // Of a course after school nobody may know how high it counts.
  const auto& all = asked.profile().Education;
  const bool unranked = std::ranges::any_of(all, [&](const profile::Education& one) {
    return entry && one.End > entry->End && profile::EducationRanks(one).empty();
  });
  const bool ofSchool = isYesOrNo(Labels(asked.control.Options)) && ranksNamed(asked.question) == std::set{10};
  if (unranked && !ofSchool && profile::EducationRanks(*entry) == std::set{10}) return {};
  // "ESO", as he calls it himself.
  const OptionTexts labels = Labels(asked.control.Options);
  if (const int own = entry && all.size() == 1 ? chooseLabel(entry->Degree, labels) : -1; own >= 0)
    return answer(labels[size_t(own)], fromProfile);
  if (const int own = entry ? chooseDegree(entry->Degree, labels) : -1; own >= 0)
    return answer(labels[size_t(own)], fromProfile);
  if (const Value told = asked.known.told(IntentEducationLevel); told || asked.control.Options.empty())
    return told ? told : asked.known.general(IntentEducationLevel);
  // All levels that he has: a form may not know the highest one.
  std::vector<std::string_view> levels;
  for (const int level : profile::FinishedEducation(all, asked.candidate().now))
    levels.push_back(profile::EducationLabel(level));
  return answer(text::join(levels, ", "), fromProfile);
}

// "Do you have a bachelor's degree?" Nothing when the question may mean what he does or plans.
std::optional<bool> holdsDegree(const std::set<int>& own, std::string_view question) {
  static const Phrases college = phrasesOf(words::hasStudied),
                       has{"have",  "hold",   "possess",  "tem",       "tens",     "possui", "possuis",  "tienes",
                           "posee", "posees", "finished", "completed", "obtained", "earned", "concluiu", "terminou"},
                       now{"currently", "atualmente", "actualmente", "present", "now", "still", "ainda"},
                       otherwise = phrasesOf(words::notFinished);
  const std::string normal = Normalize(question);
  // "A PhD from a university", "um mestrado em engenharia": where and in what, and not how far.
  static const Pattern where(
      R"((?i)\b(?:from|at|by|with|in|em|por|pel[ao]|n[ao]|numa|de) (?:an? |uma? |the )?(?:\p{L}+ )?(?:university|college|ensino superior|engenharia|ingenier[ií]a)\b)");
  std::set<int> asked = ranksNamed(where.replaceAll(question, " "));
  if (asked.empty()) asked = ranksNamed(question);
  if (asked.empty() && college.in(normal)) asked = {30};
  if (own.empty() || asked.empty() || otherwise.in(normal) || (now.in(normal) && !has.in(normal))) return std::nullopt;
  const int reached = *own.rbegin();
  if (boundOf(question) == Bound::Less) return reached < *asked.begin();
  // A trade is learned beside school or after it, and beside a university.
  if (asked.contains(15) || (reached == 15 && asked.contains(10)))
    return std::ranges::find_first_of(own, asked) != own.end() ? std::optional(true) : std::nullopt;
  // Who has a master's degree has a bachelor's too, but it isn't his highest. A specialisation is something between.
  if (asksForHighest(normal) && boundOf(question) != Bound::More) {
    if (reached == 35 && asked.contains(30)) return std::nullopt;
    return asked.contains(reached);
  }
  return reached >= *asked.begin();
}

// The highest of his levels that a form offers. It may know no specialisation and no trade: then what came before
// counts. A year at a trade school may be "some college".
int levelOffered(std::set<int> own, const OptionTexts& options) {
  const int highest = *own.rbegin();
  if (own.contains(35)) own.insert(30);
  static const Phrases begun{"some college"};
  const bool unsure = std::ranges::any_of(options, [](const auto& one) { return begun.in(Normalize(one)) != 0; });
  for (auto level = own.rbegin(); level != own.rend(); ++level) {
    if (std::ranges::any_of(options, [&](const auto& one) { return degreesIn(one).contains(*level); })) return *level;
    const bool beside = *level == 35 || (*level == 15 && !unsure) || (*level == 20 && own.contains(15));
    if (!beside) break;
  }
  return highest;
}

int chooseEducation(std::string_view value, const OptionTexts& options, std::string_view said) {
  std::string question = saidBy(said).asks;
  if (ranksNamed(question).empty() && !ranksNamed(said).empty()) question = said;
  for (const int i : {chooseLabel(value, options), chooseDegree(value, options)})
    if (i >= 0) return i;
  const std::set<int> ranks = profile::EducationRanks(value);
  // One yes, and ways to say no: "Yes, completed; In progress; No"
  const int yes = choosePolarity(Polarity::Yes, options);
  const auto denied = std::ranges::count_if(
      options, [](const std::string& option) { return PolarityOf(Normalize(option)) == Polarity::No; });
  if (yes >= 0 && denied > 0) {
    const std::optional<bool> has = holdsDegree(ranks, question);
    if (!has) return -1;
    if (*has) return yes;
    return options.size() == 2 ? choosePolarity(Polarity::No, options) : -1;  // he may be at it
  }
  if (ranks.empty()) {
    // Nobody may know how high "Diploma" counts, but it is no "Graduate Diploma".
    const std::set<int> own = degreesIn(value);
    OptionTexts alike = options;
    for (std::string& option : alike)
      if (const std::set<int> offered = degreesIn(option); !own.empty() && !offered.empty() && offered != own)
        option = "";
    return ChooseOption(value, alike);
  }
  // A master's degree of its own kind, unless the others stand beside it.
  static const Pattern business(R"((?i)\b(?:master(?:'?s)? (?:of|in|em) business administration|mba)\b)");
  OptionTexts offered = options;
  if (!business.matches(value))
    for (std::string& option : offered)
      if (business.matches(option) && degreesIn(business.replaceAll(option, " ")).empty()) option = "No";
  const int level = levelOffered(ranks, offered), chosen = chooseRank(level, degreesIn, offered);
  // Of "B.A.; B.Com; B.Sc" nobody knows which by the level alone.
  const auto alike = std::ranges::count_if(
      offered, [&](const std::string& one) { return isOneDegree(one) && degreesIn(one).contains(level); });
  return chosen >= 0 && isOneDegree(offered[size_t(chosen)]) && alike > 1 ? -1 : chosen;
}

// "3.5 – 4.0" for "3.72 out of 4.0"
std::string grades(const Asked& asked) {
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
      all, [&](const profile::Education& one) { return !one.Start.empty() && !isFinished(asked, one); });
  if (all.empty() || asked.control.Options.empty()) return {};
  return answer(yesOrNo(asked, FactStudent, studies), studies ? fromProfile : fromDefaults);
}

std::optional<std::string_view> learnEducation(Given& given) {
  if (profile::EducationRanks(given.value).empty()) return std::nullopt;
  if (!profile::HighestEducation(given.profile.Education).empty()) return given.forThisForm();
  return given.save(given.intent, {}, given.value);
}

// ---- subjects -----------------------------------------------------------------------------------------------------

// "Where did you graduate?", but not "Where are you?"
bool aboutStudies(const Asked& asked) {
  static const Phrases studies = phrasesOf(words::studying);
  return studies.in(Normalize(asked.all)) != 0;
}

// What he studied, as the form calls it. An area stands for its courses, one course never for another.
std::string fieldOfStudy(const Asked& asked) {
  const profile::Education* const entry = educationFor(asked);
  static const Phrases sole{"discipline", "specialisation", "specialization", "field of study", "area of study"};
  if (!entry || opensWithVerb(asked.question) || !(aboutStudies(asked) || sole.in(Normalize(asked.question))))
    return "";
  if (typesText(asked.control)) return entry->Field;
  const Course* const course = courseOf(*entry);
  if (asked.control.Options.empty()) {
    const bool told = !courseNamed(entry->Field) && tongueOf(entry->Degree, "") == asked.tongue;
    if (!course || told) return entry->Field;
    return std::string(asked.tongue == Tongue::English      ? course->english
                       : asked.tongue == Tongue::Portuguese ? course->portuguese
                                                            : course->spanish);
  }
  const std::string own = Normalize(entry->Field);
  const auto pick = [&](auto&& fits) { return onlyOption(asked.control, fits); };
  if (std::string label = pick([&](const std::string& normal, const std::string&) { return normal == own; });
      !label.empty())
    return label;
  if (course)
    if (std::string label = pick([&](const std::string&, const std::string& option) {
          const Course* const offered = courseNamed(option);
          return offered == course;
        });
        !label.empty())
      return label;
  uint32_t area = firstOf(areasIn(own));
  if (!area) area = firstOf(areasIn(Normalize(entry->Degree)));
  if (!area) return "";
  if (std::string label = pick([&](const std::string& normal, const std::string& option) {
        return (areasIn(normal) & area) && !courseNamed(option);
      });
      !label.empty())
    return label;
  const bool near = std::ranges::any_of(asked.control.Options, [&](const Option& option) {
    const std::string normal = Normalize(option.Label);
    return !isOther(normal) && (!areasIn(normal) || (areasIn(normal) & area));
  });
  return near ? "" : pick([&](const std::string& normal, const std::string&) { return isOther(normal); });
}

// ---- schools ------------------------------------------------------------------------------------------------------

// Where his school is: its name tells it, else that he has never been anywhere else.
std::string countryOfSchool(const Asked& asked, const profile::Education& entry) {
  for (std::string name : {entry.School, text::replaceAll(entry.School, "-", " ")}) {
    if (std::string country = judge::TextCountry(name); !country.empty()) return country;
    for (const std::string_view word : text::fields(name))
      if (word.size() > 4 && judge::NamesPlace(word))
        if (std::string country = judge::CountryOf(word); !country.empty()) return country;
  }
  std::string only = asked.candidate().homeCountry;
  for (const profile::Experience& role : asked.profile().Experience)
    if (const std::string country = judge::CountryOf(role.Location); !country.empty() && country != only) return "";
  return only;
}

std::string school(const Asked& asked) {
  const profile::Education* const entry = educationFor(asked);
  if (!entry || opensWithVerb(asked.question) || !aboutStudies(asked)) return "";
  // Nobody has a degree of his high school.
  static const Phrases higher{"university", "college",  "universidade", "faculdade", "universidad",  "graduou",
                              "graduado",   "graduada", "formou",       "licenciou", "licenciatura", "graduacao"};
  static const Phrases trade{"school", "escola", "escuela"};
  if (const std::set<int> ranks = profile::EducationRanks(*entry);
      higher.in(Normalize(asked.question)) && !higher.in(Normalize(entry->School)) &&
      (ranks == std::set{10} || (ranks == std::set{15} && !trade.in(Normalize(asked.question)))))
    return "";
  if (asked.control.Options.empty()) return entry->School;
  const std::string own = Normalize(entry->School), initials = initialsOf(entry->School);
  const auto pick = [&](auto&& fits) { return onlyOption(asked.control, fits); };
  if (std::string label = pick([&](const std::string& normal, const std::string&) {
        return normal == own || HasPhrase(normal, own) || (initials.size() > 2 && HasPhrase(normal, initials));
      });
      !label.empty())
    return label;
  static const Phrases outside{"outside", "abroad", "fora", "exterior", "fuera", "foreign"};
  const auto stands = [&](const Option& option) {
    const std::string normal = Normalize(option.Label);
    return !isOther(normal) && !outside.in(normal) &&
           (sharesName(entry->School, option.Label) ||
            (!text::contains(normal, " ") && mayShorten(normal, entry->School)));
  };
  // Where areas are offered, the question means the course.
  const auto area = [](const Option& option) { return areasIn(Normalize(option.Label)) != 0; };
  if (std::ranges::any_of(asked.control.Options, stands) ||
      std::ranges::all_of(asked.control.Options | std::views::take(2), area))
    return "";
  // "Any other Irish university; A university outside Ireland"
  std::string named;
  for (const Option& option : asked.control.Options)
    if (outside.in(Normalize(option.Label))) named = judge::TextCountry(option.Label);
  if (named.empty()) return pick([&](const std::string& normal, const std::string&) { return isOther(normal); });
  const std::string country = countryOfSchool(asked, *entry);
  if (country.empty()) return "";
  return pick([&](const std::string& normal, const std::string&) {
    return country == named ? isOther(normal) && !outside.in(normal) : outside.in(normal) != 0;
  });
}

// "Country of your highest qualification"
std::string degreeCountry(const Asked& asked) {
  const profile::Education* const entry = educationFor(asked);
  const std::string country = entry ? countryOfSchool(asked, *entry) : "";
  if (country.empty() || opensWithVerb(asked.question)) return "";
  if (asked.control.Options.empty()) return countryIn(country, asked.tongue);
  return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
    return judge::CountryNamed(option) == country;
  });
}

// ---- the end ------------------------------------------------------------------------------------------------------

std::string graduationYear(const Asked& asked) {
  static const Phrases year{"year", "ano", "when", "quando", "cuando", "yyyy", "aaaa"};
  const profile::Education* const entry = educationFor(asked);
  static const Pattern years(R"(\b(?:19|20)\d\d\b)");
  const bool offered =
      std::ranges::any_of(asked.control.Options, [](const auto& one) { return years.matches(one.Label); });
  if (!entry || asked.control.Type == "date" ||
      !(year.in(Normalize(asked.all)) || asked.control.Type == "number" || offered))
    return "";
  // "What year did you start college?"
  static const Phrases begins{"start",     "started", "starting",  "begin",     "began",    "you enter",
                              "entered",   "entrou",  "entraste",  "ingressou", "ingresso", "comecou",
                              "comecaste", "iniciou", "iniciaste", "inicio",    "inicio do"};
  const std::string found = (begins.in(Normalize(asked.question)) ? entry->Start : entry->End).substr(0, 4);
  if (asked.control.Options.empty()) return found;
  OptionTexts options = Labels(asked.control.Options);
  static const Pattern earlier(R"((?i)\b(?:or earlier|or before|ou antes|o antes)\b)");
  for (std::string& option : options) option = earlier.replaceAll(option, "or less");
  return labelAt(Labels(asked.control.Options), ChooseOption(found, options));
}

// "Completed; In progress; Left before finishing": where he is with his studies. Whether he studies something
// beside his work isn't asked here, and the profile doesn't tell it.
std::string degreeStatus(const Asked& asked) {
  const bool done = std::ranges::all_of(asked.profile().Education,
                                        [&](const profile::Education& one) { return isFinished(asked, one); });
  return aboutStudies(asked) && educationFor(asked) && done ? finishedStudies(asked.control) : "";
}

// ---- a degree in something ----------------------------------------------------------------------------------------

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
  bool anySubject() const { return courses.empty() && fields.empty() && !wholeArea; }
};

// "In engineering", "em TI": a whole area.
bool namesArea(std::string_view normal) {
  static const Phrases in{"in it",       "em ti",         "in engineering", "em engenharia",
                          "in business", "in management", "in science",     "in stem",
                          "em gestao",   "em tecnologia", "em informatica", "en ingenieria"};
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
  static const Pattern others(
      R"( (?:engineering|mathematics|maths|math|statistics|physics|economics|finance|business|management|supply chain|logistics|marketing|it|stem|science|sciences|computer engineering|data science|informatics|engenharia(?: da computacao)?|estatistica|fisica|gestao|ti|informatica|tecnologia|exatas|analise e desenvolvimento de sistemas|ingenieria) )");
  if (saysOr(rest, asked.tongue) || namesArea(rest))
    for (std::string before; before != rest;) {
      before = rest;
      rest = others.replaceAll(rest, [&](const Match& match) {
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
  for (const std::string_view other :
       {" is your degree in", " was your degree in", " did you study", " have you studied"})
    if (rest.starts_with(other)) rest.replace(0, other.size(), " do you have a degree in");
  static const Phrases graduate{"formado", "formada",  "graduado",   "graduada",  "graduated",
                                "degree",  "graduate", "licenciado", "licenciada"};
  if (wanted.ranks.empty() && graduate.in(rest)) wanted.ranks = {30};
  if (wanted.ranks.empty()) return std::nullopt;

  // "… or equivalent experience"
  static const Pattern experience(
      R"( (?:(?:or|and or) (?:an |the )?(?:equivalent|comparable|relevant|related)(?: (?:combination of )?(?:education and|practical|work|working|professional|industry|relevant))* experience|ou experiencia(?: profissional| pratica)? equivalente) )");
  const std::string normal = experience.replaceAll(rest, "  ");
  wanted.orExperience = normal != rest;
  rest = withoutSubjects(normal, asked, wanted);
  wanted.wholeArea = wanted.areas && namesArea(normal);
  if (wanted.anySubject() && !(wanted.orExperience && !wanted.areas)) return std::nullopt;
  for (const std::string_view kind : {"  field ", "  subject ", "  discipline ", " na area de  ", " na area da  "})
    rest = text::replaceAll(rest, kind, "  ");
  static const Pattern close(
      R"( (?:something close to it|something close|something similar|the like|a similar subject|a close subject|areas? afins?|areas? correlatas?) )");
  rest = close.replaceAll(rest, "  ");
  const Reading reading = read(IntentEducationLevel, saidBy(rest), "", asked.tongue);
  static const Phrases still{"currently", "atualmente", "actualmente", "are you", "will you"};
  if (!reading.whole || reading.reversed || still.in(rest)) return std::nullopt;

  // "In Computer Science or a related field"
  static const Phrases alike{
      "related",        "similar",          "close",       "the like",     "afins",           "afim",
      "area correlata", "areas correlatas", "relacionada", "relacionadas", "equivalent",      "in it",
      "em ti",          "equivalente",      "na area de",  "na area da",   "in the field of", "in the area of"};
  wanted.related = alike.in(normal) && (wanted.areas & area::computers);
  return wanted;
}

// Nothing where what he studied may be close enough.
std::optional<bool> hasSuchDegree(const Asked& asked, const WantedDegree& wanted) {
  const bool technical = wanted.ranks == std::set{20};
  // Whether all that he studied is something else.
  bool other = !wanted.orExperience && !technical && !asked.profile().Education.empty();
  for (const profile::Education& entry : asked.profile().Education) {
    const std::set<int> has = profile::EducationRanks(entry);
    const uint32_t own = areasIn(Normalize(fmt::format("{} {}", entry.Field, entry.Degree)));
    // A technical degree is of its own kind, not a lower one.
    const bool enough = !has.empty() && (technical ? has == wanted.ranks : *has.rbegin() >= *wanted.ranks.begin());
    const Course* const course = courseOf(entry);
    const bool fits = wanted.anySubject() || wanted.fields.contains(Normalize(entry.Field)) ||
                      (course && wanted.courses.contains(course)) ||
                      (wanted.related && firstOf(areasIn(Normalize(entry.Field))) == area::computers);
    if (enough && fits && isFinished(asked, entry)) return true;
    other = other && (has.empty() ? !fits : !enough || (own && !(own & (wanted.areas | wanted.near))));
  }
  return other ? std::optional(false) : std::nullopt;
}

}  // namespace

std::string degreeIn(const Asked& asked) {
  if (asked.control.Options.empty() || asksOfThisSchool(asked.all, asked.known.job.Company)) return "";
  const std::optional<WantedDegree> wanted = wantedDegree(asked);
  const std::optional<bool> has = wanted ? hasSuchDegree(asked, *wanted) : std::nullopt;
  return has ? yesOrNo(asked, IntentEducationLevel, *has) : "";
}

// Of "Completed; In progress; Left before finishing" the one that says so.
std::string finishedStudies(const Control& control) {
  constexpr uint32_t done = 1, ongoing = 2, stopped = 4;
  static const Phrases words{
      {done, {"completed",  "complete",  "finished",  "graduated", "graduate",  "awarded",  "obtained",
              "done",       "concluido", "concluida", "conclui",   "completo",  "completa", "formado",
              "formada",    "formei",    "terminei",  "terminado", "terminada", "acabei",   "finalizado",
              "finalizada", "terminado", "graduado",  "graduada",  "yes"}},
      {ongoing,
       {"progress", "ongoing", "still", "studying", "enrolled", "student", "year", "current", "currently", "pursuing",
        "cursando", "andamento", "estudando", "estudar", "curso", "frequentar", "frequento", "estudiando", "ainda"}},
      {stopped, {"left",       "not",         "never",        "dropped",      "stopped",  "withdrew",  "withdrawn",
                 "paused",     "interrupted", "incomplete",   "hold",         "deferred", "trancado",  "trancada",
                 "trancou",    "tranquei",    "interrompido", "interrompida", "parei",    "abandonei", "abandonado",
                 "incompleto", "incompleta",  "desisti",      "nao",          "nunca",    "suspenso",  "no"}}};
  uint32_t offered = 0;
  std::set<int> levels;
  for (const Option& option : control.Options) {
    levels.merge(degreesIn(option.Label));
    if (levels.size() > 1) return "";  // how far, and not whether: "Year 12; Graduate Diploma"
    const uint32_t marks = words.in(Normalize(option.Label));
    offered |= marks & stopped ? stopped : marks & ongoing ? ongoing : marks;
  }
  if (!(offered & done) || !(offered & ongoing)) return "";
  return onlyOption(control, [&](const std::string& normal, const std::string&) { return words.in(normal) == done; });
}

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
      {.intent = FactFieldOfStudy,
       .traits = trait::inProfile,
       .also = shared::stated,
       .words = words::fieldOfStudy.more({.own = together({words::degrees, words::finishing}), .other = words::wishes}),
       .tell = fieldOfStudy},
      {.intent = FactSchool,
       .traits = trait::inProfile,
       .also = shared::stated,
       .words = words::school.more({.own = together({words::degrees, words::finishing, words::schools}),
                                    .needs = words::schools,
                                    .other = words::wishes}),
       .tell = school},
      {.intent = FactDegreeCountry,
       .traits = trait::inProfile,
       .also = shared::stated,
       .words = words::degreeCountry.more(
           {.own = together({words::degrees, words::finishing, words::schools}), .other = words::wishes}),
       .tell = degreeCountry},
      {.intent = FactGraduationYear,
       .traits = trait::inProfile,
       .also = shared::stated,
       .words = words::graduationYear.more(
           {.own = together({words::degrees, words::finishing, words::schools}), .other = words::wishes}),
       .tell = graduationYear},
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
