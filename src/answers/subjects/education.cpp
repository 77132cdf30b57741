#include <algorithm>
#include <ranges>
#include <set>

#include "answers/companies_internal.h"
#include "answers/courses_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/options_internal.h"
#include "answers/ranks_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/typed_answers_internal.h"
#include "answers/wording.h"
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

// The degrees that an option stands for: "Less than a bachelor's degree" for those below it, "Master's or higher" for
// all from there. The British name of a bachelor's degree says how it was passed.
std::set<int> degreesIn(std::string_view text) {
  if (courseNamed(text)) return {};  // "Engenharia de Produção" says in what, and not how far
  std::set<int> ranks = ranksNamed(claimed(text));
  static const Phrases honours{"honours degree", "honors degree", "first degree"};
  static const Pattern further(R"((?i)\b(?:post-?)?graduate (?:certificate|diploma)|\bpg ?(?:cert|dip)\b)");
  const std::string normal = Normalize(text);
  if (further.matches(text)) ranks = {35};
  if (ranks.empty() && (honours.in(normal) || normal == "degree")) ranks = {30};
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

// The finished education that a question is about: one of the level that it names, else the highest.
const profile::Education* educationFor(const Asked& asked) {
  if (asksOfThisSchool(asked.all, asked.known.job.Company)) return nullptr;
  const profile::Education* found = nullptr;
  int rank = -1;
  const std::string today = asked.candidate().now.utc().rfc3339().substr(0, 7);
  const bool any = asksForHighest(Normalize(asked.all));
  static const Pattern school(R"((?i)\b(?:universit(?:y|ies)|universidad(?:e|es)?|college)\b)");  // no degree
  const std::set<int> named = any ? std::set<int>() : ranksNamed(school.replaceAll(asked.question, " "));
  for (const profile::Education& entry : asked.profile().Education) {
    if (entry.End.empty() || entry.End > today) continue;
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

// Who types an answer to "University you graduated from" doesn't name his level.
Value educationLevel(const Asked& asked) {
  static const Phrases level{"level",          "highest",    "degree",     "education",    "qualification",
                             "qualifications", "diploma",    "academic",   "escolaridade", "nivel",
                             "grau",           "formacao",   "instrucao",  "habilitacoes", "estudios",
                             "estudos",        "titulacion", "formacion",  "escolaridad",  "grado",
                             "schooling",      "studies",    "attainment", "education"};
  const std::string normal = Normalize(asked.question);
  const bool field = normal.ends_with(" in") || normal.ends_with(" em") || normal.ends_with(" en");  // "Bachelor's in"
  const bool number = asked.control.Type == "number" || asked.control.Type == "date";
  if (number || (typesText(asked.control) && (field || !level.in(normal)))) return {};
  if (asksOfThisSchool(asked.all, asked.known.job.Company)) return {};
  if (opensWithVerb(asked.question) && namesCourse(normal)) return {};  // "Do you have a law degree?"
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
  // Of a course after school nobody may know how high it counts.
  const auto& all = asked.profile().Education;
  const bool unranked = std::ranges::any_of(all, [&](const profile::Education& one) {
    return entry && one.End > entry->End && profile::EducationRanks(one).empty();
  });
  if (unranked && profile::EducationRanks(*entry) == std::set{10}) return {};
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
  static const Phrases college{"college",       "university", "faculdade",     "universidade",  "degree",
                               "formado",       "formada",    "graduate",      "graduated",     "graduado",
                               "graduada",      "diplomado",  "diplomada",     "licenciado",    "licenciada",
                               "formou",        "formaste",   "universitaria", "universitario", "diploma universitario",
                               "curso superior"},
      has{"have",  "hold",   "possess",  "tem",       "tens",     "possui", "possuis",  "tienes",
          "posee", "posees", "finished", "completed", "obtained", "earned", "concluiu", "terminou"},
      now{"currently", "atualmente", "actualmente", "present", "now", "still", "ainda"},
      otherwise{"enrolled", "studying",    "pursuing",    "working towards", "student",    "cursando", "estudando",
                "estudar",  "matriculado", "matriculada", "frequenta",       "frequentar", "should",   "want",
                "plan",     "planning",    "would",       "pretende",        "deveria",    "devia",    "gostaria"};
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
  if (const int i = chooseLabel(value, options); i >= 0) return i;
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
  if (ranks.empty()) return ChooseOption(value, options);
  // A master's degree of its own kind, unless the others stand beside it.
  static const Pattern business(R"((?i)\b(?:master(?:'?s)? (?:of|in|em) business administration|mba)\b)");
  OptionTexts offered = options;
  if (!business.matches(value))
    for (std::string& option : offered)
      if (business.matches(option) && degreesIn(business.replaceAll(option, " ")).empty()) option = "No";
  return chooseRank(levelOffered(ranks, offered), degreesIn, offered);
}

std::optional<std::string_view> learnEducation(Given& given) {
  if (profile::EducationRanks(given.value).empty()) return std::nullopt;
  if (!profile::HighestEducation(given.profile.Education).empty()) return given.forThisForm();
  return given.save(given.intent, {}, given.value);
}

// ---- subjects -----------------------------------------------------------------------------------------------------

// The course that a degree is in, or its field where that has no name of its own: "Business Administration" for one in
// supply chains.
const Course* courseOf(const profile::Education& entry) {
  if (const Course* const course = courseNamed(entry.Field)) return course;
  static const Pattern subject(R"((?i)\b(?:of|in|em|en)\s+(.+)$)");
  const auto match = subject.find(entry.Degree);
  return match ? courseNamed((*match)[1]) : nullptr;
}

// "Where did you graduate?", but not "Where are you?"
bool aboutStudies(const Asked& asked) {
  static const Phrases studies{
      "degree",        "degrees",      "course",       "courses",     "study",       "studies",    "studied",
      "studying",      "university",   "college",      "school",      "institution", "education",  "educational",
      "qualification", "academic",     "graduate",     "graduated",   "alma mater",  "specialise", "specialize",
      "specialised",   "main subject", "graduation",   "student",     "diploma",     "bachelor",   "bachelors",
      "master",        "masters",      "major",        "majored",

      "graduacao",     "graduou",      "graduado",     "graduada",    "curso",       "cursou",     "cursando",
      "faculdade",     "universidade", "instituicao",  "formacao",    "formado",     "formada",    "formou",
      "formaste",      "academica",    "academico",    "estudo",      "estudos",     "estudou",    "estudaste",
      "estudando",     "estuda",       "licenciatura", "mestrado",    "superior",

      "estudios",      "estudiaste",   "carrera",      "universidad", "titulo"};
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
      higher.in(Normalize(asked.question)) &&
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

// "Completed; In progress; Left before finishing": where he is with his studies. Whether he studies something beside
// his work isn't asked here, and the profile doesn't tell it.
std::string degreeStatus(const Asked& asked) {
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
  if (!aboutStudies(asked)) return "";
  const profile::Education* const entry = educationFor(asked);
  const bool going = std::ranges::any_of(asked.profile().Education, [&](const profile::Education& one) {
    return one.End.empty() || one.End > asked.candidate().now.utc().rfc3339().substr(0, 7);
  });
  uint32_t offered = 0;
  for (const Option& option : asked.control.Options) {
    const uint32_t marks = words.in(Normalize(option.Label));
    offered |= marks & stopped ? stopped : marks & ongoing ? ongoing : marks;
  }
  if (!entry || going || !(offered & done) || !(offered & ongoing)) return "";
  return onlyOption(asked.control,
                    [&](const std::string& normal, const std::string&) { return words.in(normal) == done; });
}

// What degrees and schools are called, and how one says that he got through: every question about them is made of it.
constexpr std::string_view degrees =
    R"(degree degrees bachelor bachelors master masters doctorate phd diploma diplomas undergraduate postgraduate
                    qualification qualifications graduation studies study course courses programme program programmes
                    programs academic educational education third_level third_level_education higher_education
                    university_degree college_degree university_course university_studies highest latest last
                    most_recent graduacao licenciatura bacharelado mestrado doutorado doutoramento pos_graduacao
                    formacao curso cursos superior ensino_superior curso_superior formacao_superior universitario
                    universitaria academico academica grau estudos ensino ultima ultimo mais_recente mais_alto
                    mais_alta mais_elevado mais_elevada grado estudios titulo carrera formacion universitarios ultimos)";

constexpr std::string_view finishing =
    R"(finish finishes finished finishing complete completes completed completing completion graduate graduated
                    graduating obtain obtained get got gotten gain gained earn earned receive received award awarded
                    take took taken pass passed attain attained achieve achieved awarding hold held confer conferred
                    grant granted do did done was were been end ended concluir concluiu conclui concluido concluida
                    concluiste concluindo conclusao terminar terminou terminaste terminado terminada termino formar
                    formou formaste formei formado formada formatura graduar graduou graduado graduada graduei
                    finalizar finalizou finalizaste finalizado finalizada finalizacao completar completou completaste
                    completado completada completo completa obter obteve obtido obtida obtiveste tirar tirou tiraste
                    fazer fez fizeste feito feita acabar acabou acabaste colacao colacao_de_grau colou colou_grau
                    pegou pegaste diplomado diplomada licenciou licenciado licenciada saiu recebeu recebeste foi
                    obtuviste graduaste graduacion egreso egresaste titulaste)";

constexpr std::string_view schools = R"(
  university universities college colleges uni school schools institution institutions institute institutes academy
  alma_mater polytechnic place_of_study

  universidade universidades faculdade faculdades instituicao instituicoes instituto escola politecnico
  estabelecimento_de_ensino

  universidad institucion centro_de_estudios centro_educativo escuela)";

// What he would like or will have one day is no answer to what he has.
constexpr std::string_view wishes =
    R"(want wants should would offer offers offered preferred desired expected expect next best prefer interest
                    interested looking planned future recommend desejada desejado pretendida pretendido pretende
                    oferecido oferecida deveria deve proxima proximo interesse futura futuro)";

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
  rest = normal;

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
  // "In engineering", "em TI": a whole area.
  static const Phrases in{"in it",       "em ti",         "in engineering", "em engenharia",
                          "in business", "in management", "in science",     "in stem",
                          "em gestao",   "em tecnologia", "em informatica", "en ingenieria"};
  static const Pattern others(
      R"( (?:engineering|mathematics|maths|math|statistics|physics|economics|finance|business|management|supply chain|logistics|marketing|it|stem|science|sciences|computer engineering|data science|informatics|engenharia(?: da computacao)?|estatistica|fisica|gestao|ti|informatica|tecnologia|exatas|analise e desenvolvimento de sistemas|ingenieria) )");
  if (saysOr(rest, asked.tongue) || in.in(rest))
    for (std::string before; before != rest;) {
      before = rest;
      rest = others.replaceAll(rest, [&](const Match& match) {
        wanted.areas |= areasIn(match[0]);
        if (areasIn(match[0]) & area::engineering) wanted.near = area::computers | area::sciences;
        return std::string("  ");
      });
    }
  wanted.wholeArea = wanted.areas && in.in(normal);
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
  const std::string today = asked.candidate().now.utc().rfc3339().substr(0, 7);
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
    const bool finished = !entry.End.empty() && entry.End <= today;
    if (enough && fits && finished) return true;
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

std::vector<Subject> educationSubjects() {
  return {
      {.intent = IntentEducationLevel,
       .key = "education_level",
       .guesses =
           {{kind::anyButFile,
             "ate onde+estudou, graduated as, nivel de ensino, ultimo nivel, finished university, a graduate, highest "
             "certificate, academic qualifications, highest youve reached, last degree, among your qualifications, at "
             "least a bachelor, =habilitacoes, academic background, academic level, a degree, come in your studies, "
             "far+studies, educational background, se formou, graduacao+concluida, formacao superior, nivel superior, "
             "fez faculdade, degree on, college graduate, university graduate, finish college, level of school, "
             "formacao+concluida, ate que nivel, terminou+faculdade, formado, formada, estudos, have you got a master, "
             "finish university, highest degree, highest qualification, degree level, level of study, escolaridade, "
             "grau de instrucao, nivel de instrucao, formacao academica, nivel educativo, nivel academico, formacion "
             "academica, habilitacoes literarias, habilitacoes academicas, nivel de formacao, nivel de formacion, "
             "titulacion mas alta, maximo grado, ultimo grado de estudios, educational level, highest academic, "
             "highest diploma, degree obtained, graduate from, graduated from, concluiu+faculdade, graduado em, "
             "graduada em, maior formacao, degree+earned, degree+completed, grau academico, grado academico, grau de "
             "formacao, que estudios tienes, sua formacao, tu formacion, estudios+alto, estudios+altos, "
             "formacion+alta, nivel+estudios, bachelor degree, university degree, college degree, undergraduate "
             "degree, high school diploma, phd, ensino superior, ensino medio, curso superior, concluiu+graduacao, "
             "graduacao+completa, titulo universitario, estudios universitarios, titulacion universitaria, "
             "bachillerato, =titulacion, =estudios finalizados, =estudios completados, =degree, =formacao, =formacion, "
             "=estudios, =escolaridad, =degree type, qualification+finished, degree+finished, masters, master s, pos "
             "graduacao, four year+degree, bachelors, bachelor s, highest+schooling, academic degree, education, "
             "ultimo grau"}},
       .words =
           {.also = shared::open | shared::stated | shared::plain | shared::now,
            .own = keptForever(fmt::format(
                "{} {} {}", degrees, finishing,
                R"(type kind from_an_accredited accredited_college accredited_university accredited_institution bba llm md jd
                    more_advanced or_more considere so_o_que_ja apenas_o_que_ja maxima tecnologo sum fim
                    where_did_your_education_end in_what_is level_did_you_study does_your_education
                    do_your_qualifications does_your_degree include includes through gone resume curriculo title view
                    ask first list chegou parou_de_estudar funcao_exige cargo_exige posicao_exige posicao funcao cargo
                    recently possession true holder candidato best client accepts people grade_or_degree achievement
                    achievements calls correct qualificacao habilitacao beyond above over further upper top stage any
                    every_applicant for_their requirement requirements minimum describe describes meets credentials
                    credential grad_school with acima abaixo minimo titular cumprir atende atendes requisito vaga_pede
                    vaga_exige admite aceita mais vaga acabou_a_universidade terminou_a_universidade
                    concluiu_a_universidade a_universidade_com studies_go nao_conta nao_contam nao_considere
                    doesnt_count does_not_count dont_count do_not_count most advanced much had went matches match
                    up_to about studied learning option ate_onde_voce o_que_esta_a_frequentar em_andamento_nao_conta
                    em_andamento_nao_contam level two_year 4_year 2_year university college ged associate associates
                    equivalent higher least a_levels to_date or_related_field or_a_related_field or_similar
                    or_a_similar_field or_a_related_discipline or_related_discipline escolaridade nivel instrucao
                    maior habilitacoes literarias educacao estudo titulacao alto faculdade medio no_minimo
                    ou_areas_afins ou_area_afim ou_areas_correlatas ou_area_relacionada mayor titulacion escolaridad
                    mas_alto bachillerato doctorado al_menos alta mas_alta o_afines o_similar o_afin trade technical
                    msc ma ba bsc equal alguma pos_graduacao_concluida school high or_something_similar
                    something_similar or_a_similar_subject or_a_related_subject or_similar_subject ou_similar
                    ou_area_similar reached level_of_school_you estudou background have_you_come far possess
                    something_equivalent or_something_equivalent wall how among_your_qualifications year four leave
                    did_you_go four_year_degree school_leaving leaving_qualification which_school_or_university onde
                    ate necessario necessaria precisa_ter)")),
            .names =
                R"(did_you_graduate qualificacao_academica faculdade_ja_foi maior_grau faculdade_ate_o_fim
                    tem_a_faculdade faculdade_concluida faculdade_completa parou_de_estudar concluir_a_faculdade
                    estudos estudo finished_college finish_college completed_college complete_college
                    finish_university completed_university titulo_academico degrees educational_qualifications
                    up_to_what_level ate_que_nivel educated titulacao qualificacoes superior_completo
                    completou_a_faculdade finalizou_a_faculdade ensino how_far most_advanced tem_faculdade
                    possui_faculdade acabou_a_universidade terminou_a_universidade concluiu_a_universidade
                    terminou_a_faculdade acabou_a_faculdade concluiu_a_faculdade attainment graduado graduada
                    licenciado licenciada bacharel mestre doutor doutoramento universitario universitaria licenciatura
                    habilitacoes graduated_from finished_at_least grau_academico curso_superior education degree
                    studies schooling qualification high_school escolaridade formacao estudios titulacion bachelor
                    bachelors master masters doctorate phd diploma mestrado doutorado bacharelado graduacao
                    college_graduate university_graduate formado formada estudou academic_background
                    educational_background academic_level se_formou fez_faculdade highest_youve_reached
                    academic_qualifications finished_university a_graduate)",
            .other =
                R"(and_graduation_year and_year and_university and_school and_institution e_ano e_universidade y_ano in_it em_ti ti_ou university_please college_please university_of_your college_of_your
                    school_of_your institution_of_your university_name que_graduacao was_it_in background_in
                    university_in kind_of_degree a_trade_school vocational_school mais_de_uma mais_de_um more_than_one
                    two_degrees that_awarded which_awarded who_awarded awarded_you awarded_your_highest that_gave
                    the_one_that within next proxima proximo planned last_course exige requer pede precisa in_progress
                    studying enrolled status situacao andamento trancada fazendo nome_do_curso em_qual qual_area
                    que_area em_que_curso que_curso_voce qual_curso que_faculdade qual_faculdade que_universidade
                    qual_universidade por_qual faculdade_onde faculdade_em_que universidade_onde universidade_em_que
                    onde_voce onde_fez onde_se nome_da o_que_voce em_que_se curso_em_que graduacao_e_em ongoing
                    pursuing cursando en_curso estas_estudiando field subject year_you when_did_you where_did_you
                    name_of_your gpa you_study your_degree_in what_university which_university what_school
                    which_school which_college what_college qual_sua_graduacao qual_a_sua_graduacao qual_graduacao
                    gave_you sua_area in_what em_que_ano em_que_voce em_que_e year_degree university_you college_you
                    school_you instituicao from_which what_does year_in_which year_of what_year which_year degree_in_x
                    does_your do_your expected anticipated prevista previsto)"},
       .value = educationLevel,
       .choose = chooseEducation,
       .learn = learnEducation},
      {.intent = FactFieldOfStudy,
       .traits = trait::inProfile,
       .words = {.also = shared::stated,
                 .own = keptForever(fmt::format(
                     "{} {} {}", degrees, finishing,
                     R"(background kind type not_the_level title exactly university_subject college_subject specialise
                    specialize specialised specialized fez_faculdade_de faculdade_de_que faculdade_voce_fez_curso que
                    area areas field fields major majors discipline disciplines subject subjects specialisation
                    specialization specialism speciality specialty concentration stream focus main principal primary
                    name studied read at_university at_college at_uni in_college in_university college_major
                    university_major first_degree nome estudo estudou estudaste cursou cursaste especialidade
                    especializacao na_universidade na_faculdade no_ensino_superior disciplina nombre estudio
                    especialidad estudiaste en_la_universidad)")),
                 .needs =
                     R"(was_it_in background_in what_kind_of_degree field area subject subjects nome_da_graduacao
                    is_your_course was_your_course your_course_at your_course_of sua_formacao graduou_em formou_em
                    formaste_em specialise specialize specialised specialized focus_of fez_faculdade_de
                    faculdade_de_que course_name course_title name_of_your_course which_course what_course course_did
                    university_course degree_course college_course course_taken course_you course_completed
                    course_finished study studied major majored discipline specialisation specialization specialism
                    concentration read_at read_for did_you_read degree_in bachelors_in masters_in qualification_in
                    graduate_in graduated_in curso cursou cursaste estudou estudaste estudo de_formacao graduacao_em
                    graduacao_e_em formacao_em formacao_e_em formado_em formada_em formado_a_em graduado_em
                    graduada_em licenciado_em licenciada_em licenciatura_em bacharel_em bacharelado_em
                    em_que_voce_se_formou em_que_se_formou em_que_te_formaste em_que_voce_e_formado
                    em_que_voce_e_formada em_que_e_formado em_que_e_formada qual_sua_graduacao qual_a_sua_graduacao
                    qual_e_a_sua_graduacao qual_foi_a_sua_graduacao a_sua_licenciatura qual_graduacao que_graduacao
                    de_estudio de_estudios carrera estudiaste)",
                 .other = keptForever(fmt::format("{} {}", wishes, R"(background_in_english last_course latest_course
                    ultimo_curso level ja_terminou ja_concluiu ja_fez curso_superior_completo do_you_have tem_curso
                    possui fez_curso concluiu_o_curso_superior)"))},
       .tell = fieldOfStudy},
      {.intent = FactSchool,
       .traits = trait::inProfile,
       .words =
           {.also = shared::stated,
            .own = keptForever(fmt::format(
                "{} {} {} {}", degrees, finishing, schools,
                R"(attending currently or_graduated_from name_of_the lugar that se granting indicada_acima qualificacao qualification_above cursada called establishment
                    emitiu emissora issued leave left name names acronym attend attended attending go went studied
                    come came where yours gave high_school nome sigla onde onde_voce_fez_faculdade estudou estudaste
                    estudas cursou cursaste frequentou frequentaste veio vieste nombre siglas donde estudiaste
                    educativa)")),
            .needs = keptForever(fmt::format(
                "{} {}", schools,
                R"(where onde donde educational_establishment bachelors_at degree_from did_you_get_your_bachelor
                    did_you_get_your_bachelors did_you_do_your_bachelors)")),
            .other = keptForever(fmt::format(
                "{} {}", wishes,
                R"(curso_e course_and degree_and major_and and_major and_degree e_curso are_you_at are_you_in
                    are_you_currently are_you_a_university are_you_a_college what_course which_course
                    what_did_you_study what_you_studied what_field which_field degree_did_you what_degree which_degree
                    what_qualification which_qualification when level subject em_que_area que_curso qual_curso o_que
                    que_grau qual_grau nome_do_curso qual_a_sua_formacao concluiu_a_faculdade terminou_a_faculdade
                    voce_fez_faculdade ja_fez_faculdade ja_terminou ja_concluiu do_your_children)"))},
       .tell = school},
      {.intent = FactDegreeCountry,
       .traits = trait::inProfile,
       .words = {.also = shared::stated,
                 .own =
                     keptForever(fmt::format("{} {} {} {}", degrees, finishing, schools,
                                             R"(country where which what of credential issued was your pais onde qual do
                    da de)")),
                 .needs = R"(country pais)",
                 .other = keptForever(fmt::format("{} {}", wishes, "countries paises your_country seu_pais"))},
       .tell = degreeCountry},
      {.intent = FactGraduationYear,
       .traits = trait::inProfile,
       .words =
           {.also = shared::stated,
            .own = keptForever(fmt::format(
                "{} {} {} {}", degrees, finishing, schools,
                R"(expected actual anticipated please_indicate start started starting begin began enter entered entrou entraste ingressou ingresso comecou
                    comecaste iniciou iniciaste inicio turma verify fechou fechaste leave left only somente apenas
                    year years when date since yyyy month from ano anos quando data desde aaaa cuando fecha)")),
            .needs =
                R"(graduating formacao termino_da termino_do completion graduation graduate graduated degree diploma
                    bachelors bachelor masters university college studies qualification course formatura formou
                    formado formada formaste graduacao graduou conclusao faculdade colacao licenciatura bacharelado
                    universidade curso ensino_superior mestrado graduacion graduaste egreso egresaste titulo carrera)",
            .other = keptForever(fmt::format(
                "{} {}", wishes,
                R"(last_course latest_course ultimo_curso last_training are_you_in termina terminara vai_terminar
                    will_finish esta will_you do_you_expect years_did how_many quantos have_been your_last_job
                    since_graduation how_long first years_since)"))},
       .tell = graduationYear},
      {.intent = FactDegreeStatus,
       .traits = trait::inProfile,
       .words =
           {.also = shared::stated | shared::now | shared::plain,
            .own = keptForever(fmt::format(
                "{} {} {} {}", degrees, finishing, schools,
                R"(going towards point estagio through em_que_pe reached status state situation stage progress ongoing
                    still studying student enrolled yet already whether where how_far along far_along position stopped
                    incomplete unfinished pursuing phase stand with working_on_it working_on how como up_to
                    at_the_moment left dropped not_finished or_not situacao estado andamento etapa fase ainda ja falta
                    faltam cursando frequentar estudar estudando estudante parou parado fazendo trancou trancado
                    trancada interrompido interrompida incompleto incompleta se esta situacion estudiando todavia)")),
            .needs =
                R"(university_degree college_degree em_que_pe ensino_superior curso_superior how_far position point
                    estagio going completion through where_you_are como_esta still studying graduate graduation ainda
                    cursando estudando state_of status situation stage progress completed complete finished graduated
                    ongoing along where_are_you done stand situacao estado andamento concluido concluida terminou
                    acabou terminado terminada completo completa fase etapa concluiu formado formada formou situacion)",
            .other = keptForever(fmt::format("{} {}", wishes, "marital work_while"))},
       .tell = degreeStatus},
      {.intent = FactGrades,
       .words =
           {.also = shared::numbers,
            .own = R"(gpa grade point average college undergraduate university cumulative overall final scale out_of)",
            .needs = R"(gpa grade_point_average)",
            .other = R"(high_school)"}},
  };
}

}  // namespace quillon::answers
