#include <algorithm>
#include <set>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learning_internal.h"
#include "answers/levels_internal.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/qualifications.h"

// What he has learned and can do.
namespace quillon::answers {
namespace {

// ---- languages ----------------------------------------------------------------------------------------------------

// Who names his mother tongue has listed the others too. That of his country he may take for granted.
bool listsAllLanguages(const profile::Profile& profile, std::string_view home, std::string_view language) {
  static const std::pair<std::string_view, std::string_view> spoken[]{
      {"english", "us gb ie ca au nz in za sg"},
      {"portuguese", "br pt ao mz"},
      {"french", "fr be ch ca lu"},
      {"german", "de at ch lu"},
      {"italian", "it ch"},
      {"dutch", "nl be"},
      {"spanish", "es mx ar cl co pe uy py bo ec ve cr pa gt hn sv ni do us"}};
  for (const auto& [name, countries] : spoken)
    if (name == language && (home.empty() || text::contains(countries, home))) return false;
  return std::ranges::any_of(
      profile.Languages, [](const profile::Language& one) { return profile::LanguageRanks(one.Level).contains(5); });
}

// "Are you fluent in English and Spanish?" He is what he is in the weaker one.
Value ofSeveral(const Asked& asked) {
  static const Phrases both{"and", "e", "y", "both"}, either{"or", "ou", "o"};
  const std::string normal = Normalize(asked.question);
  const profile::Profile& profile = asked.profile();
  const profile::Language* weakest = nullptr;
  if (!isYesOrNo(Labels(asked.control.Options)) || !both.in(normal) || either.in(normal)) return {};
  for (const std::string_view name : profile::LanguageNames()) {
    if (!HasPhrase(normal, name)) continue;
    const std::string_view language = profile::LanguageOf(name);
    const profile::Language* const spoken = profile.FindLanguage(language);
    if (!spoken)
      return listsAllLanguages(profile, asked.candidate().homeCountry, language) ? answer(noLanguageLevel, fromProfile)
                                                                                 : Value();
    const auto rank = [](const profile::Language& one) {
      const std::set<int> ranks = profile::LanguageRanks(one.Level);
      return ranks.empty() ? 0 : *ranks.rbegin();
    };
    if (rank(*spoken) == 0) return {};
    if (!weakest || rank(*spoken) < rank(*weakest)) weakest = spoken;
  }
  return weakest ? answer(weakest->Level, fromProfile) : Value();
}

Value languageLevel(const Asked& asked) {
  const Known& known = asked.known;
  const std::string& language = asked.held.about;
  if (language.empty()) return ofSeveral(asked);
  const auto isLevel = [](const Value& value) { return !profile::LanguageRanks(value.Text).empty(); };
  if (Value value = known.told(IntentLanguageLevel, {.about = language}); isLevel(value)) return value;
  const bool yesOrNo = bool(known.told(IntentLanguageLevel, {.about = language}));  // "Yes" to one question is no level
  const profile::Language* const spoken = known.profile().FindLanguage(language);
  if (!spoken && !yesOrNo && listsAllLanguages(known.profile(), known.candidate.homeCountry, language))
    return answer(noLanguageLevel, fromProfile);
  Value value = spoken ? answer(spoken->Level, fromProfile) : Value();
  return isLevel(value) ? value : Value();
}

// What a text says before it denies the rest: "High school, no degree", "Fluent, non-native".
std::string claimed(std::string_view text) {
  static const Pattern denied(
      R"((?i)(?:(?:^|[,;:(–-])\s*no|(?:^|[^\p{L}])(?:not|non|without|não|nao|sem|sin))[ -].*$)");
  return denied.replaceAll(text, "");
}

// Whether a text names a level that isn't reached, or the least one: "Below B2", "Master's or higher".
enum class Bound { None, Less, More };
Bound boundOf(std::string_view text) {
  static const Phrases less{"less than", "lower than", "below", "under", "menos que", "menos de", "abaixo", "inferior"},
      more{"or higher",   "or above", "or more",  "or beyond",  "or greater", "and above", "at least",
           "ou superior", "ou mais",  "ou acima", "o superior", "o mas",      "pelo menos"};
  const std::string normal = Normalize(text);
  return less.in(normal) ? Bound::Less : more.in(normal) || text::contains(text, "+") ? Bound::More : Bound::None;
}
// All ranks of a scale that such a text stands for.
std::set<int> withBounds(std::string_view text, const std::set<int>& ranks, std::initializer_list<int> scale) {
  const Bound bound = boundOf(text);
  if (ranks.empty() || bound == Bound::None) return ranks;
  std::set<int> covered;
  for (const int rank : scale)
    if (bound == Bound::Less ? rank < *ranks.begin() : rank >= *ranks.begin()) covered.insert(rank);
  return covered;
}

// The common European scale has names beside its codes: "Independent user", "Vantage".
std::string withLevelCodes(std::string_view text) {
  static const std::pair<Pattern, std::string_view> names[]{
      {Pattern(R"((?i)\b(?:basic user|(?:utilizador|usuário|usuario) básico|usuario basico)\b)"), "A1 A2"},
      {Pattern(R"((?i)\b(?:independent user|independent|(?:utilizador|usuário|usuario) independi?ente)\b)"), "B1 B2"},
      {Pattern(R"((?i)\b(?:proficient user|(?:utilizador|usuário|usuario) (?:proficiente|competente|avançado))\b)"),
       "C1 C2"},
      {Pattern(R"((?i)\bbreakthrough\b)"), "A1"},
      {Pattern(R"((?i)\b(?:waystage|pre-?intermediate|pré-?intermediário|preintermedio)\b)"), "A2"},
      {Pattern(R"((?i)\b(?:threshold|limiar|umbral)\b)"), "B1"},
      {Pattern(R"((?i)\b(?:vantage|upper[ -]intermediate)\b)"), "B2"},
      {Pattern(R"((?i)\b(?:effective )?operational proficiency\b)"), "C1"},
      {Pattern(R"((?i)\b(?:mastery|mestria|maestría)\b)"), "C2"}};
  std::string coded(text);
  for (const auto& [name, code] : names) coded = name.replaceAll(coded, code);
  return coded;
}

// The levels of a language that a text names, with the words of forms that know only high, medium and low. Who only
// reads it is below all of them.
std::set<int> levelsIn(std::string_view text) {
  std::set<int> levels = profile::LanguageRanks(claimed(text));
  static const Phrases others{{1 << 1, {"low", "baixo", "bajo", "elementar", "beginner level"}},
                              {1 << 2, {"medium", "medio", "moderate", "moderado"}},
                              {1 << 3, {"high", "alto", "professional", "profissional", "profesional", "business"}},
                              {1, {"reading", "leitura", "lectura"}}};
  if (levels.empty())
    for (int rank = 0; rank <= 3; ++rank)
      if (others.in(Normalize(text)) & (1u << rank)) levels.insert(rank);
  return withBounds(text, levels, {1, 2, 3, 4, 5});
}

// The option that says this rank and the fewest others, or the highest one when all are below it. Between two others
// nobody knows, nor when an option isn't understood: it may be the right one.
int chooseRank(int wanted, std::set<int> (*ranksOf)(std::string_view), const OptionTexts& options) {
  int found = -1, below = -1, highest = 0;
  size_t others = 0;
  bool sure = true;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::set<int> ranks = ranksOf(options[i]);
    if (ranks.contains(wanted) && (found < 0 || ranks.size() < others)) {
      found = int(i);
      others = ranks.size();
    }
    sure &= ranks.empty() ? PolarityOf(Normalize(options[i])) == Polarity::No : *ranks.begin() < wanted;
    for (const int rank : ranks)
      if (rank > highest) {
        highest = rank;
        below = int(i);
      }
  }
  if (found >= 0 || !sure || below < 0) return found;
  // What an option denies may be what he has.
  const std::string& nearest = options[size_t(below)];
  return boundOf(nearest) != Bound::Less && claimed(nearest) == nearest ? below : -1;
}

// "Do you speak English fluently?" Advanced is enough, basic is not, between them nobody knows.
int chooseFluency(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (choosePolarity(Polarity::Yes, options) < 0 || choosePolarity(Polarity::No, options) < 0) return -1;
  const int has = *profile::LanguageRanks(value).rbegin();
  const std::set<int> asked = profile::LanguageRanks(question);
  static const Pattern code(R"((?i)\b[abc][12]\b)");
  const auto wants = code.find(question), holds = code.find(value);
  if (wants && holds)
    return choosePolarity(text::lower((*holds)[0]) >= text::lower((*wants)[0]) ? Polarity::Yes : Polarity::No, options);
  const int needed = asked.empty() ? 4 : *asked.begin();
  // "Is your English basic?" asks for no more and no less.
  static const Phrases exactly{"is your", "seu ingles e", "tu ingles es", "seu nivel", "tu nivel"},
      least{"at least", "or higher", "or above", "or better", "pelo menos", "ou superior", "al menos", "o superior"};
  if (const std::string normal = Normalize(question);
      needed < 4 && !asked.empty() && exactly.in(normal) && !least.in(normal))
    return has == needed ? choosePolarity(Polarity::Yes, options) : -1;
  // "Bilingual in English and Spanish" wants no second mother tongue.
  static const Phrases fluently{"bilingual in", "bilingue em", "bilingue en"};
  if (needed == 5 && !fluently.in(Normalize(question)))
    return choosePolarity(has == 5 ? Polarity::Yes : Polarity::No, options);
  if (has >= needed || has > 2) return choosePolarity(Polarity::Yes, options);
  return has == 1 || !asked.empty() ? choosePolarity(Polarity::No, options) : -1;
}

// "No knowledge", "Não falo"
int chooseNone(const OptionTexts& options) {
  static const Phrases none{"none", "no",    "not",    "nao",     "nenhum", "nenhuma", "sin",
                            "nulo", "nunca", "ningun", "ninguno", "nada",   "zero",    "sem"};
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    if (!profile::LanguageRanks(options[i]).empty() || !none.in(Normalize(options[i]))) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

int chooseLanguageLevel(std::string_view value, const OptionTexts& offered, std::string_view question) {
  if (const int i = chooseLabel(value, offered); i >= 0) return i;
  if (value == noLanguageLevel) return chooseNone(offered);
  OptionTexts options = offered;
  for (std::string& option : options) option = withLevelCodes(option);
  // "B1" and "B2" have one rank.
  static const Pattern exactLevel(R"((?i)\b[abc][12]\b)");
  if (const auto level = exactLevel.find(value)) {
    const std::string own = text::lower((*level)[0]);
    int reached = -1;
    for (size_t i = 0; i < options.size(); ++i) {
      const Bound bound = boundOf(options[i]);
      const auto codes = exactLevel.findAll(options[i]);
      for (const Match& other : codes)
        if (bound != Bound::Less && text::equalFold(other[0], own)) return int(i);
      if (codes.empty() || bound == Bound::None) continue;
      if ((own < text::lower(codes[0][0])) == (bound == Bound::Less))
        reached = int(i);
      else
        options[i].clear();
    }
    if (reached >= 0) return reached;
  }

  const std::set<int> ranks = profile::LanguageRanks(value);
  if (ranks.empty()) return ChooseOption(value, options);
  if (const int i = chooseRank(*ranks.rbegin(), levelsIn, options); i >= 0) return i;
  return chooseFluency(value, options, question);
}

// The degrees that an option stands for: "Less than a bachelor's degree" for those below it, "Master's or higher" for
// all from there. The British name of a bachelor's degree says how it was passed.
std::set<int> degreesIn(std::string_view text) {
  std::set<int> ranks = profile::EducationRanks(claimed(text));
  static const Phrases honours{"honours degree", "honors degree", "first degree"};
  const std::string normal = Normalize(text);
  if (ranks.empty() && (honours.in(normal) || normal == "degree")) ranks = {30};
  if (ranks.empty() && HasPhrase(normal, "pos") && !HasPhrase(normal, "pos graduacao"))  // "Pós ou acima"
    ranks = profile::EducationRanks(text::replaceAll(fmt::format(" {} ", normal), " pos ", " pos graduacao "));
  return withBounds(text, ranks, {10, 20, 30, 35, 40, 50});
}

// Who types an answer to "University you graduated from" doesn't name his level.
Value educationLevel(const Asked& asked) {
  static const Phrases level{"level",          "highest",    "degree",    "education",    "qualification",
                             "qualifications", "diploma",    "academic",  "escolaridade", "nivel",
                             "grau",           "formacao",   "instrucao", "habilitacoes", "estudios",
                             "estudos",        "titulacion", "formacion", "escolaridad",  "grado",
                             "schooling",      "studies"};
  const std::string normal = Normalize(asked.question);
  const bool field = normal.ends_with(" in") || normal.ends_with(" em") || normal.ends_with(" en");  // "Bachelor's in"
  if (typesText(asked.control) && (field || !level.in(normal))) return {};
  return asked.known.general(IntentEducationLevel);
}

int chooseEducation(std::string_view value, const OptionTexts& options, std::string_view said) {
  std::string question = saidBy(said).asks;
  if (profile::EducationRanks(question).empty() && !profile::EducationRanks(said).empty()) question = said;
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const std::set<int> ranks = profile::EducationRanks(value);
  // "Yes, completed; In progress; No"
  const bool third =
      options.size() == 3 && choosePolarity(Polarity::Yes, options) >= 0 && choosePolarity(Polarity::No, options) >= 0;
  if (isYesOrNo(options) || third) {
    // "Do you have a bachelor's degree?"
    static const Phrases holds{"have",
                               "hold",
                               "completed",
                               "obtained",
                               "earned",
                               "possui",
                               "tem",
                               "concluiu",
                               "graduate",
                               "graduated",
                               "formado",
                               "formada",
                               "completo",
                               "completa",
                               "tienes",
                               "cuentas",
                               "posees",
                               "terminou",
                               "finish",
                               "finished",
                               "did you",
                               "are you a",
                               "voce e",
                               "possess",
                               "awarded",
                               "is there",
                               "se formou",
                               "concluida",
                               "bachelors degree completed",
                               "e formado",
                               "e formada",
                               "got",
                               "among your",
                               "fez"},
        highest{"is your highest"}, more{"or higher", "or above", "at least"},
        still{"currently", "atualmente", "actualmente", "present", "now"};
    const std::string normal = Normalize(question);
    std::set<int> asked = profile::EducationRanks(question);
    static const Phrases college{"college", "university", "faculdade", "universidade",         "degree",
                                 "formado", "formada",    "graduate",  "diploma universitario"};
    if (asked.empty() && college.in(normal)) asked = {30};
    // Who has a master's degree has a bachelor's too, but it isn't his highest.
    const bool least = highest.in(normal) && (more.in(normal) || ranks == asked);
    if (ranks.empty() || asked.empty() || !(holds.in(normal) || least) || still.in(normal)) return -1;
    const bool has = *ranks.rbegin() >= *asked.begin();
    if (third && !has) return -1;  // he may be at it
    return choosePolarity(has ? Polarity::Yes : Polarity::No, options);
  }
  if (ranks.empty()) return ChooseOption(value, options);
  // A master's degree of its own kind, unless the others stand beside it.
  static const Pattern business(R"((?i)\b(?:master(?:'?s)? (?:of|in|em) business administration|mba)\b)");
  OptionTexts offered = options;
  if (!business.matches(value))
    for (std::string& option : offered)
      if (business.matches(option) && profile::EducationRanks(business.replaceAll(option, " ")).empty()) option = "No";
  // Where a form knows no specialisation, the degree before it counts.
  const bool offersIt = std::ranges::any_of(offered, [](const auto& one) { return degreesIn(one).contains(35); });
  const int wanted = *ranks.rbegin() == 35 && !offersIt ? 30 : *ranks.rbegin();
  return chooseRank(wanted, degreesIn, offered);
}

// "Yes, category B" is "Only B", and a yes to any licence for a car.
int chooseLicence(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseExactly(IntentDriversLicense, value, options, question); i >= 0) return i;
  static const Pattern letters(R"(\b([A-E])\b)");
  const auto categories = [](std::string_view text) {
    std::set<std::string> found;
    for (const Match& match : letters.findAll(text)) found.emplace(match[1]);
    return found;
  };
  const std::set<std::string> own = categories(value);
  int found = -1;
  for (size_t i = 0; i < options.size() && !own.empty(); ++i) {
    if (categories(options[i]) != own) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

// ---- degrees and tools --------------------------------------------------------------------------------------------

// The finished education that a question is about: one of the level that it names, else the highest.
const profile::Education* educationFor(const Asked& asked) {
  const profile::Education* found = nullptr;
  int rank = -1;
  const std::string today = asked.candidate().now.utc().rfc3339().substr(0, 7);
  const std::set<int> named = profile::EducationRanks(asked.question);
  for (const profile::Education& entry : asked.profile().Education) {
    if (entry.End.empty() || entry.End > today) continue;
    const std::set<int> ranks = profile::EducationRanks(entry);
    // Who is asked for his degree doesn't name the course that he took after it.
    const int highest = ranks.empty() ? 0 : *ranks.rbegin(), own = highest == 35 && named.empty() ? 25 : highest;
    if (own <= rank || (!named.empty() && !named.contains(own))) continue;
    rank = own;
    found = &entry;
  }
  return found;
}

std::string education(const Asked& asked, std::string profile::Education::*part) {
  const profile::Education* const entry = educationFor(asked);
  return entry && typesText(asked.control) ? entry->*part : "";
}

std::string graduationYear(const Asked& asked) {
  static const Phrases year{"year", "ano", "when", "quando", "cuando"};
  if (!year.in(Normalize(asked.question))) return "";
  if (asked.control.Type == "date") return "";
  const OptionTexts options = Labels(asked.control.Options);
  if (options.empty()) return education(asked, &profile::Education::End).substr(0, 4);
  const profile::Education* const entry = educationFor(asked);
  const int chosen = entry ? ChooseOption(entry->End.substr(0, 4), options) : -1;
  return chosen < 0 ? "" : options[size_t(chosen)];
}

// A language's name on a form; as the profile writes it where another isn't known.
std::string languageIn(std::string_view language, Tongue tongue) {
  struct Name {
    std::string_view english, portuguese, spanish;
  };
  static constexpr Name names[]{{"english", "Inglês", "Inglés"},    {"portuguese", "Português", "Portugués"},
                                {"spanish", "Espanhol", "Español"}, {"french", "Francês", "Francés"},
                                {"german", "Alemão", "Alemán"},     {"italian", "Italiano", "Italiano"}};
  const std::string_view own = profile::LanguageOf(language);
  const auto name = std::ranges::find(names, own, &Name::english);
  if (own.empty() || (name == std::end(names) && tongue != Tongue::English)) return std::string(language);
  return tongue == Tongue::English      ? languageTitle(own)
         : tongue == Tongue::Portuguese ? std::string(name->portuguese)
                                        : std::string(name->spanish);
}

// Every language that he speaks well enough, of those that are offered.
std::string languages(const Asked& asked) {
  static const Phrases fluency{"fluent",  "fluently", "fluency",     "fluente", "fluencia",
                               "fluidez", "well",     "confidently", "bem",     "business"};
  const int least = fluency.in(Normalize(asked.question)) ? 3 : 2;
  std::vector<std::string> spoken;
  if (typesText(asked.control)) {
    for (const profile::Language& one : asked.profile().Languages) {
      const std::set<int> ranks = profile::LanguageRanks(one.Level);
      if (ranks.empty() || (fluency.in(Normalize(asked.question)) && *ranks.rbegin() == least - 1)) return "";
      if (*ranks.rbegin() >= least) spoken.push_back(languageIn(one.Name, asked.tongue));
    }
    return text::join(spoken, ", ");
  }
  if (!asked.control.Multiple) return "";
  for (const Option& option : asked.control.Options) {
    const std::string_view name = profile::LanguageOf(option.Label);
    const profile::Language* const known = asked.profile().FindLanguage(name);
    if (!known) continue;
    const std::set<int> ranks = profile::LanguageRanks(known->Level);
    if (ranks.empty() || *ranks.rbegin() == least - 1) return "";  // nobody knows whether he would say so
    if (*ranks.rbegin() >= least) spoken.push_back(option.Label);
  }
  return text::join(spoken, ", ");
}

// The one language that he grew up with. Who names two knows himself which is meant.
std::string nativeLanguage(const Asked& asked) {
  std::string_view own;
  for (const profile::Language& language : asked.profile().Languages) {
    if (!profile::LanguageRanks(language.Level).contains(5)) continue;
    if (!own.empty()) return "";
    own = profile::LanguageOf(language.Name);
  }
  if (own.empty()) return "";
  if (!asked.control.Options.empty())
    return onlyOption(asked.control,
                      [&](const std::string&, const std::string& label) { return profile::LanguageOf(label) == own; });
  return languageIn(own, asked.tongue);
}

// "Do you have experience with Kafka?" The question without what the profile lists must ask for nothing else.
std::string listed(const Asked& asked, std::string_view subject, const std::vector<std::string>& names) {
  std::string rest;
  bool found = false;
  // "We use Kafka. Do you know it?"
  for (const std::string_view said : {asked.question, asked.all}) {
    if (found) break;
    rest = fmt::format(" {} ", Normalize(said));
    for (const std::string& known : names) {
      if (known.size() < 4 || !text::contains(rest, known)) continue;
      rest = text::replaceAll(rest, known, "  ");
      found = true;
    }
  }
  if (!found) return "";
  const Reading reading = read(subject, saidBy(rest), "", asked.tongue);
  return reading.whole && !reading.reversed && !reading.details ? yesOrNo(asked, subject, true) : "";
}

// Of the tools that are offered, those that the profile lists.
std::string tools(const Asked& asked) {
  std::vector<std::string> known;
  if (!asked.control.Multiple) return "";
  for (const Option& option : asked.control.Options)
    if (std::ranges::any_of(asked.profile().Skills,
                            [&](const std::string& skill) { return Normalize(skill) == Normalize(option.Label); }))
      known.push_back(option.Label);
  return text::join(known, ", ");
}

// ---- learning -----------------------------------------------------------------------------------------------------

std::optional<std::string_view> learnLanguage(Given& given) {
  const std::string& language = given.held.about;
  const std::set<int> ranks = profile::LanguageRanks(given.value);
  if (language.empty() || ranks.empty()) return std::nullopt;  // "Yes" is no level
  // "Fluent or native" claims no more than fluent. "B2" says more than any word.
  static const Pattern code(R"((?i)\b[abc][12]\b)");
  std::string level =
      code.findAll(given.value).size() == 1 ? given.value : std::string(languageLevels.at(size_t(*ranks.begin() - 1)));
  if (profile::Language* const known = given.profile.FindLanguage(language))
    known->Level = std::move(level);
  else
    given.profile.Languages.push_back({languageTitle(language), std::move(level)});
  given.forget(answerKey(IntentLanguageLevel, "", {.about = language}));
  return LearnedProfile;
}

std::optional<std::string_view> learnEducation(Given& given) {
  if (profile::EducationRanks(given.value).empty()) return std::nullopt;
  return given.save(given.intent, {}, given.value);
}

// What a subject is called in the three languages, as texts are normalised. Empty when only its own name is known.
std::vector<std::string> namesOfField(const std::string& field) {
  static const std::vector<std::vector<std::string>> fields{
      {"computer science", "ciencia da computacao", "ciencias da computacao", "ciencias de la computacion"},
      {"information systems", "sistemas de informacao", "sistemas de informacion"},
      {"accounting", "contabilidade", "ciencias contabeis", "contabilidad"},
      {"business administration", "administracao de empresas", "administracion de empresas"},
      {"economics", "economia", "ciencias economicas"},
      {"law", "direito", "derecho"},
      {"nursing", "enfermagem", "enfermeria"},
      {"psychology", "psicologia"},
      {"civil engineering", "engenharia civil", "ingenieria civil"},
      {"mechanical engineering", "engenharia mecanica", "ingenieria mecanica"},
      {"electrical engineering", "engenharia eletrica", "engenharia eletrotecnica", "ingenieria electrica"},
      {"software engineering", "engenharia de software", "ingenieria de software"},
      {"mathematics", "matematica", "matematicas"},
      {"marketing", "mercadotecnia"}};
  for (const auto& names : fields)
    if (std::ranges::find(names, field) != names.end()) return names;
  return {field};
}

// "Do you have a bachelor's degree in Accounting?" The same for the field of an education that is finished.
std::string degreeIn(const Asked& asked) {
  const profile::Education* const entry = educationFor(asked);
  std::string normal = Normalize(asked.question), field = entry ? Normalize(entry->Field) : "";
  if (field.empty()) return "";
  for (const std::string& name : namesOfField(field))
    if (HasPhrase(normal, name)) field = name;
  if (!HasPhrase(normal, field)) return "";
  // These ask for a degree in it too.
  for (const std::string_view other : {"is your degree in", "was your degree in", "did you study", "have you studied"})
    if (normal.starts_with(other)) normal.replace(0, other.size(), "do you have a degree in");
  std::set<int> wanted = profile::EducationRanks(asked.question);
  static const Phrases graduate{"formado", "formada",  "graduado",   "graduada",  "graduated",
                                "degree",  "graduate", "licenciado", "licenciada"};
  if (wanted.empty() && graduate.in(normal)) wanted = {30};
  if (wanted.empty()) return "";
  const std::set<int> has = profile::EducationRanks(*entry);
  std::string rest = text::replaceAll(fmt::format(" {} ", normal), fmt::format(" {} ", field), "  ");
  for (const std::string_view kind : {"  field ", "  subject ", "  discipline "})
    rest = text::replaceAll(rest, kind, "  ");
  // "In Computer Science, Engineering or a related field": one of them is enough.
  static const Phrases either{"or", "ou", "o"};
  static const Pattern others(
      R"( (?:engineering|mathematics|maths|math|statistics|physics|economics|finance|business|stem|science|sciences|information (?:systems|technology)|software engineering|computer engineering|data science|engenharia(?: de software| da computacao)?|matematica|estatistica|fisica|economia|administracao|sistemas de informacao|analise e desenvolvimento de sistemas|ingenieria|informatica|something close to it|something close|a similar subject|a close subject|areas? afins?|areas? correlatas?) )");
  if (either.in(normal))
    for (std::string before; before != rest;) {
      before = rest;
      rest = others.replaceAll(rest, "  ");
    }
  const Reading reading = read(IntentEducationLevel, saidBy(rest), "", asked.tongue);
  static const Phrases still{"currently", "atualmente", "actualmente", "are you", "will you"};
  if (has.empty() || *has.rbegin() < *wanted.begin() || !reading.whole || reading.reversed || still.in(normal))
    return "";
  return asked.control.Options.empty() ? "" : yesOrNo(asked, IntentEducationLevel, true);
}

}  // namespace

std::string listedKnowledge(const Asked& asked) {
  if (std::string known = degreeIn(asked); !known.empty()) return known;
  for (const auto& [subject, names] :
       {std::pair(FactSkill, &asked.candidate().skills), std::pair(FactCertificate, &asked.candidate().certificates)})
    if (std::string known = listed(asked, subject, *names); !known.empty()) return known;
  return "";
}

std::vector<Subject> educationSubjects() {
  return {
      {.intent = IntentLanguageLevel,
       .key = "language_level",
       .holds = Holds::Language,
       .guesses =
           {{kind::anyButFile, text::join(profile::LanguageNames(), ", "),
             "level, nivel, proficiency, proficient, fluency, fluent, fluente, fluido, fluidez, confianca, confidence, "
             "how well, rate, dominio, grau, conhecimento, conocimiento, a1, a2, b1, b2, c1, c2, fluently, "
             "fluentemente, "
             "speak, spoken, speaking, fala, falado, hablas, hablado, communicate, conversation, converse, comunica, "
             "comunicar, comunicarte, conversar, basic, intermediate, advanced, native, bilingual, basico, "
             "intermediario, "
             "avancado, nativo, intermedio, avanzado, avalia, avaliaria, domina, dominas, falar, conversational, "
             "written, "
             "escrito, first language, "
             "knowledge, idioma, how good, considera, sabes, read, "
             "write, como esta, classificaria, calificarias, valorarias, classifica, consideras, calificas, evaluas, "
             "conhecimentos, conocimientos, skills, leitura, escrita, reading, writing, understand, "
             "=ingles, =english, =espanhol, =espanol, =spanish, =frances, =french, =alemao, =aleman, =german",
             "programming, programacao, programacion"}},
       .words = {.also = shared::stated | shared::plain | shared::now,
                 .own = R"(a1 a2 b1 b2 c1 c2 level levels proficiency proficient fluency fluent fluently how speak
                    first knowledge spoken written writing reading oral verbal language languages skills skill
                    command rate basic beginner elementary conversational intermediate upper advanced native
                    bilingual business any read setting environment context workplace communicate communicating
                    converse conversation conversations professionally professional comfortably better assess
                    self_assess rating understand describe cefr common_european_framework european framework
                    reference according or_higher above higher least domina nivel avalia avaliaria classifica
                    classificaria como fluencia fluente fluentemente proficiencia dominio grau conhecimento idioma
                    sabe lingua fala escrita falado basico basica intermediario intermediaria avancado avancada
                    nativo superior ou_melhor ou_mais comunicar comunica conversar conversa conhecimentos leitura
                    falar ler pelo_menos no_minimo minimo se_considera profissional escrito conversacao
                    quadro_europeu_comum_de_referencia quadro_europeu segundo confianca fluidez fluido conocimiento
                    conocimientos lengua hablado hablas habla buen intermedio avanzado alto medio o_mejor o_mas
                    al_menos comunicarte comunicarse mantener_una_conversacion lectura escritura hablar leer
                    escribir puedes consideras evaluas calificas evaluarias calificarias valorarias dominas sabes
                    marco_comun_europeo marco_comun_europeo_de_referencia segun profesional work teams meetings
                    phone calls sprechen sie deutsch nein wie gut ist ihr como_anda would_you_say how_would_you_rate
                    how_would_you_describe ingles_e espanhol_e good_enough could_you_work_in comfortable_working_in
                    working at_ease confident happy_to_work_in consegue_trabalhar_em trabalhar trabajar speaker
                    native_speaker a_native falante nativa hablante materna lead meeting take_part talk customers
                    clients colleagues interview presentation presentations phone_call emails well_enough speak_well
                    good_enough_to_work_in to_work_in both confidently mother your_english tongue reuniao reunioes
                    entrevista manter clientes apresentacoes capaz sente_confortavel confortavel sentir se_sente
                    no_trabalho dia_a_dia fluentes official_language spend_a_working_day a_working_day get_by
                    do_you_get_by get_by_well ok is_that_ok hold_your_own team english_speaking
                    in_an_english_speaking place_your would_you_place at_ease_are_you strong_is how_strong present
                    present_your_work feel_in vira conta usa usa_ingles sem_dificuldade dificuldade
                    permite_conversar de_fora fora estrangeiros trabalha_em seu_ingles_permite defende arranha
                    without_difficulty help where_do_you_stand time equipe escreve to_work_in_it know do_you_know
                    support office reports english_speaking_office documentation documents mails texts communication
                    like job quanto voce_sabe would_you_judge much how_much_english chat ability their drivers hold
                    master express_yourself_well your_own)",
                 .names =
                     R"(english spanish portuguese french german italian dutch ingles espanhol espanol portugues
                    frances alemao aleman italiano bilingual bilingue)",
                 .other = R"(would_you_like like_to interview_take gostaria how_much_of done_in does_your do_your)"},
       .value = languageLevel,
       .choose = chooseLanguageLevel,
       .learn = learnLanguage},
      {.intent = IntentEducationLevel,
       .key = "education_level",
       .guesses =
           {{kind::anyButFile,
             "ate onde+estudou, graduated as, "
             "nivel de ensino, ultimo nivel, "
             "finished university, are you a graduate, a graduate, "
             "highest certificate, "
             "academic qualifications, four year degree, "
             "highest youve reached, is your highest degree, "
             "last degree, among your qualifications, four year degree, high is your education, at least a bachelor, "
             "=habilitacoes, "
             "academic background, academic level, university education, a degree, bachelors programme, come in your "
             "studies, far+studies, educational background, se formou, graduacao+concluida, formacao superior, nivel "
             "superior, fez faculdade, degree on, "
             "college graduate, university graduate, a degree, finish college, level of school, formacao+concluida, "
             "ate que nivel, terminou+faculdade, formado, formada, estudos, have you got a master, have you got a phd, "
             "finish university, "
             "highest level of education, level of education, education level, highest education, highest degree, "
             "highest qualification, degree level, level of study, escolaridade, grau de instrucao, nivel de "
             "instrucao, "
             "formacao academica, nivel educativo, nivel de estudios, nivel academico, maximo nivel de estudios, "
             "formacion academica, habilitacoes literarias, habilitacoes academicas, nivel de formacao, nivel de "
             "formacion, "
             "titulacion mas alta, maximo grado, ultimo grado de estudios, nivel maximo de estudios, educational "
             "level, "
             "highest academic, highest qualification, level+education, highest+education, highest diploma, degree "
             "obtained, "
             "graduate from, graduated from, concluiu+faculdade, graduado em, graduada em, maior formacao, "
             "degree+earned, "
             "degree+completed, education+completed, maior+escolaridade, grau academico, grado academico, grau de "
             "formacao, "
             "que estudios tienes, sua formacao, tu formacion, estudios+alto, estudios+altos, formacion+alta, "
             "nivel+estudios, nivel+estudos, "
             "bachelors degree, bachelor degree, masters degree, university degree, college degree, undergraduate "
             "degree, "
             "high school diploma, phd, ensino superior, ensino medio, curso superior, nivel superior, "
             "concluiu+graduacao, graduacao+completa, graduacao+concluida, titulo universitario, estudios "
             "universitarios, "
             "titulacion universitaria, bachillerato, "
             "=titulacion, =estudios finalizados, =estudios completados, =education, =degree, =formacao, =formacion, "
             "=estudios, =escolaridad, =degree type, =education "
             "completed, "
             "qualification+finished, education+finished, degree+finished, masters, master s, pos graduacao, four "
             "year+degree, college degree, bachelors, bachelor s, "
             "degree+completed, education+have, highest+schooling, academic degree, education, ultimo grau, "
             "escolaridade"}},
       .words = {.also = shared::stated | shared::plain | shared::now,
                 .own =
                     R"(highest level education degree qualification completed attained did graduate achieved obtained
                    earned finished academic educational attainment study studies schooling received held two_year
                    4_year 2_year bachelor bachelors master masters doctorate phd university college undergraduate
                    postgraduate high_school diploma ged associate associates or_higher equivalent higher least
                    minimum a_levels graduated to_date or_related_field or_a_related_field or_similar
                    or_a_similar_field or_a_related_discipline or_related_discipline escolaridade nivel grau
                    formacao academica instrucao maior concluido concluida ensino habilitacoes academicas literarias
                    educacao estudo titulacao mais_alto alto maximo superior graduacao faculdade medio bacharelado
                    licenciatura mestrado doutorado pos_graduacao universitario universitaria concluiu terminou
                    equivalente pelo_menos no_minimo curso_superior mais_elevado obtido obtida ou_areas_afins
                    ou_area_afim ou_areas_correlatas ou_area_relacionada formado graduado graduada formada fez
                    estudios educativo formacion academico mayor alcanzado finalizado terminado completado
                    titulacion educacion escolaridad ultimo mas_alto grado universitarios bachillerato doctorado
                    al_menos obtenido alta mas_alta finalizados terminados completados concluidos o_afines o_similar
                    o_afin secondary trade technical msc ma ba bsc equal college_degree alguma
                    pos_graduacao_concluida obtained_degree academic_degree ensino_completo formacao_mais_alta
                    finish did_you_finish school high top or_something_similar something_similar
                    or_a_similar_subject or_a_related_subject or_related or_similar_subject ou_similar
                    ou_area_similar reached level_of_school_you level_of_school a_degree have_a_degree have_you_been
                    ultima estudou finish_university thus_far highest_level_of_school curso_superior_completo
                    background have_you_come far did_you_finish_with finish_with programme were were_you awarded
                    was_awarded possess something_equivalent or_something_equivalent wall se_formou ja_se_formou
                    superior_completo percurso_academico how last last_degree_you qualifications
                    among_your_qualifications did_you_complete year four successfully is_your_highest_degree
                    education_history earn leave with_a_degree did_you_go in_school highest_certificate
                    four_year_degree school_leaving leaving_qualification school_or_university
                    which_school_or_university onde ate graduated_as hold)",
                 .names =
                     R"(education degree studies schooling qualification high_school escolaridade formacao
                    ensino_superior estudios titulacion bachelor bachelors master masters doctorate phd diploma
                    mestrado doutorado bacharelado graduacao college_graduate university_graduate formado formada
                    estudou academic_background educational_background academic_level se_formou fez_faculdade
                    highest_youve_reached academic_qualifications finished_university a_graduate)",
                 .other = R"(in_progress ongoing pursuing em_andamento cursando en_curso estas_estudiando field subject
                    year_you when_did_you where_did_you name_of_your university_name gpa you_study your_degree_in
                    what_university which_university what_school which_school which_college what_college
                    qual_sua_graduacao qual_a_sua_graduacao qual_graduacao gave_you sua_area in_what em_que_ano
                    em_que_area em_que_voce em_que_e year_degree university_you college_you school_you instituicao
                    from_which what_does year_in_which year_of what_year which_year degree_in_x bachelors_degree_in_
                    does_your do_your)"},
       .value = educationLevel,
       .choose = chooseEducation,
       .learn = learnEducation},
      {.intent = IntentDriversLicense,
       .key = "drivers_license",
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "=pode dirigir, dirigir, "
             "driving test, "
             "company car+drive, drive a company car, do you drive, drive to customers, valid licence, got a driver, "
             "legally drive, can you drive, licence is essential, habilitacao+voce, dirige, categoria b, driving "
             "licence, driving license, "
             "drivers license, driver license, driving licence, driving license, drivers licence, carteira de "
             "motorista, "
             "cnh, habilitacao, licencia de conducir, carnet de conducir, licencia de manejo, carne de conducir, "
             "permiso de conducir, carta de conducao, licenca de conducao, habilitado para dirigir, habilitada para "
             "dirigir, "
             "habilitado a para dirigir, carteira de habilitacao, "
             "licensed to drive, allowed to drive, habilitado+carro",
             "", "category, class, cdl, commercial, categoria, clase"}},
       .words = {.also = shared::stated | shared::plain | shared::now | shared::closed | shared::some,
                 .own =
                     R"(drivers driver driving license licence valid possess active in_good_standing up_to_date
                    em_dia vigor dentro_da_validade documento carteira motorista habilitacao cnh valida ativa
                    nacional carta conducao vigente habilitado habilitada dirigir licencia conducir carnet carne
                    permiso manejo valido licensed drive car vehicle get_behind_the_wheel carro coche clean
                    full_clean current_driving legal_to_drive permit dirige category categoria ligeiros category_b
                    categoria_b class_b clase_b b_licence cnh_b legally category_b_driving company_car a_company_car
                    thats_valid_in ireland uk licence_needed could_you_drive to_customers europe for_cars
                    passed_your_driving_test your_driving_test hold)",
                 .names = R"(licence license drive driving_permit cnh carteira_de_motorista carne_de_conducir
                    habilitado habilitada carta_de_conducao dirige habilitacao)",
                 .other = R"(take_to_drive points_on points_do have_a_car car_and does_your do_your with_you)"},
       .choose = chooseLicence},
      {.intent = FactSchool,
       .words = {.also = shared::stated,
                 .own =
                     R"(school university college institution name school_name last_attended attended most_recent
                    where_did_you_study educational academic education instituicao universidade faculdade
                    voce_se_formou se_formou escola nome ensino formacao institucion universidad centro_de_estudios
                    centro_educativo nombre educativa estudiaste bachelors masters degree high_school graduacao onde
                    onde_voce_se_formou go awarded gave_you get your_degree from_which did_you_attend study studied
                    did_you_study fez estudou estudaste estudas curso tirou tiraste fizeste graduate obtain
                    did_you_obtain earn did licenciatura where uni alma mater you_went_to went_to name_of_the
                    instituicao_onde graduated_from gave gave_you_your gave_you_your_degree which_school
                    where_did_you_do_your bachelor university_you_graduated_from you_graduated_from do_your)",
                 .needs =
                     R"(school university college institution where_did_you_study instituicao universidade faculdade
                    onde_estudou institucion universidad centro_de_estudios onde_voce_se_formou
                    where_did_you_get_your_degree where_did_you_earn_your_degree where_did_you_obtain_your_degree
                    uni alma_mater onde_voce_estudou onde_voce_fez onde_fez where_did_you_do_your bachelors_at
                    did_you_get_your_bachelor did_you_get_your_bachelors did_you_do_your_bachelors)",
                 .other = "have_you_attended  what_subject which_subject what_course which_course what_did_you_study "
                          "what_field which_field when em_que_area que_curso qual_curso em_que_curso"},
       .tell = [](const Asked& asked) { return education(asked, &profile::Education::School); }},
      {.intent = FactFieldOfStudy,
       .words = {.also = shared::stated,
                 .own = R"(area study major discipline subject course college university was your_degree did_you_study
                    degree_in your_degree_in did_you_major education em_que_voce_se_formou em_que_se_formou estudo
                    curso formacao academica graduacao fez de_estudio de_estudios carrera especialidad universitaria
                    estudiaste bachelors masters of_your_degree subject_of_your_degree degree uni licenciatura
                    em_que_area mestrado bacharelado estudou estudaste what_field degree_subject qualification
                    which_subject formado formada em_que_voce_e em_que_e_formado qual_sua_graduacao superior
                    qual_curso voce_se_formou se_formou studied studies main main_subject your_subject read
                    did_you_read what_did_you_read field_of_your bachelors_degree in_which_subject did_you_graduate
                    graduate in_what_subject get did_you_get)",
                 .needs =
                     R"(degree_in em_que_voce_se_formou em_que_se_formou formado_a_em formado_em formada_em of_study
                    major discipline subject_of did_you_study curso de_estudo de_formacao de_estudio de_estudios
                    carrera estudiaste em_que_area_e_a_sua degree_subject em_que_voce_e_formado
                    em_que_voce_e_formada em_que_e_formado qual_sua_graduacao qual_a_sua_graduacao your_subject
                    did_you_read subject_at_university field_of_your main_subject in_which_subject which_subject_did
                    in_what_subject)"},
       .tell = [](const Asked& asked) { return education(asked, &profile::Education::Field); }},
      {.intent = FactGraduationYear,
       .words = {.also = shared::stated,
                 .own = R"(year graduation graduated did_you_graduate when ano conclusao formatura concluiu graduacao
                    curso se_formou quando graduacion egreso te_graduaste bachelors masters degree
                    your_bachelors_degree finished finish college university terminou did finish_your_degree
                    complete_your_degree completed you_graduated obtained your_degree_was degree_obtained awarded
                    what_year which_year em_que_ano voce_se_formou from_school bachelor year_in_which
                    did_you_get_your get_your year_you_completed did_you_finish finish_college
                    year_of_your_bachelors)",
                 .needs =
                     R"(graduation did_you_graduate conclusao formatura graduacion egreso te_graduaste you_got
                    your_degree got_your graduated degree_obtained from_college formou finished_your_bachelor
                    finished_your_bachelors get_your_bachelor get_your_bachelors completed_your_bachelor
                    completed_your_bachelors finish_college finish_university year_you_completed
                    year_of_your_bachelors)",
                 .other = "expected will_you do_you_expect"},
       .tell = graduationYear},
      {.intent = FactLanguages,
       .words = {.also = shared::stated | shared::plain,
                 .own = R"(languages language speak spoken fluent fluently idiomas linguas fala falados fluente
                    com_fluencia lenguas hablas dominas con_fluidez could_you business you_could work how_well
                    confidently comfortable_in command falas could_work_in confident level nivel)",
                 .needs = "languages language idiomas linguas lenguas",
                 .other = R"(programming native other_than does_your do_your)"},
       .tell = languages},
      {.intent = FactNativeLanguage,
       .words = {.own =
                     R"(native language languages mother tongue tongues first idioma lingua materna nativo nativa
                    lengua primeira primera)",
                 .needs = R"(native_language mother_tongue mother_tongues first_language lingua_materna
                    idioma_nativo lingua_nativa lengua_materna idioma_materno)"},
       .tell = nativeLanguage},
      {.intent = FactSkill,
       .words = {.also = shared::stated | shared::plain | shared::some | shared::closed,
                 .own =
                     R"(experience professional professionally proficient proficiency skilled competent working
                    hands_on knowledge familiar familiarity used worked know using experiencia conhecimento
                    conhecimentos conhece trabalhou ja_trabalhou usou sabe usar conocimiento conocimientos conoces
                    trabajado systems sistemas software tools before practical production job paid work experienced
                    know_how toolbox part_of_your_toolbox both setting projects project commercially commercial
                    worked_using exposure background expertise skills skill something_youve_used
                    something_you_have_used vivencia domina dominas programar codar pratica profissionalmente
                    projetos dia_a_dia ja_usou utilizou ja_utilizou ja_atuou familiaridade familiarizado
                    familiarizada no_trabalho no_seu_trabalho ferramenta have_any got_any systems_that_use that_use
                    jobs call_yourself call would_you_call_yourself touched ever_touched touch able_to_work_with
                    we_use we_use_a_lot use_a_lot lot do_you_know_it home something_you_know
                    something_you_know_from_practice from_practice did_you_use did have_you_done anything_with dealt
                    come_into_contact come_across mexeu mexe mexer ja_mexeu faz_parte se_vira_bem vira conhece_bem
                    usamos usamos_muito linguagem tecnologia desenvolveu ja_desenvolveu desenvolve programa
                    programou lida lidou contato teve_contato ja_teve_contato manja entende usa_bem costuma_usar
                    did_your_jobs_involve your_jobs_involve built build built_something ever_built created create
                    among_the_tools do_you_bring trabalha ou_ja alguma_experiencia alguma implemented implement
                    deployed maintained written wrote administered criou construiu implementou implantou configurou
                    met master operated operate administrate maintain demonstrated proven extensive extensively deep
                    in_depth advanced basic significant relevant recent substantial hands_on_experience
                    proven_experience comprovada avancado avancados previa anterior consistente tool ever_run
                    emprego algum profissional experiencia_profissional)",
                 .needs = R"(experience proficient skilled used knowledge familiar familiarity worked know
                    experiencia conhecimento conhecimentos conhece trabalhou conocimiento conocimientos conoces
                    trabajado comfortable experienced toolbox expertise exposure background skills vivencia domina
                    programar usou utilizou familiaridade familiarizado proficiency familiarizada competent touched
                    use done dealt work_with at_home mexeu faz_parte se_vira desenvolveu programa programou lidou
                    contato entende involve built bring among trabalha_com implemented deployed created criou
                    construiu implementou met master operated sabe run tem_pratica)",
                 .other =
                     R"(how_many how_long years learn learned taught teach managing_people describe certified
                    without home_office a_home company_does want like_to would_like interested quer gostaria
                    should_we does_your do_your)"}},
      {.intent = FactCertificate,
       .words = {.also = shared::closed,
                 .own = R"(certified certification certificate license licence licensed hold held course training
                    certificacao certificado certificada registro curso certificacion titulo)"}},
      {.intent = FactTools,
       .words = {.also = shared::stated | shared::plain | shared::trade,
                 .own = R"(tools tool technologies technology professionally software platforms platform systems
                    system programs used use using worked work know experience familiar ferramentas tecnologias
                    plataformas sistemas softwares programas trabalhou usou utilizou conhece domina experiencia
                    herramientas trabajado usado utilizado conoces manejas dominas do_you_know linguagens usa
                    ou_ja_usou no_trabalho programming languages lenguajes youve_worked_with toolbox all_the_tools
                    select_all have_experience_with job jobs did list skills pratica)",
                 .needs =
                     R"(used use worked know experience familiar trabalhou usou utilizou conhece domina trabajado
                    usado utilizado conoces manejas dominas toolbox tools_you_have)",
                 .other = R"(want like_to would_like interested quer gostaria should_we does_your do_your)"},
       .tell = tools},
      {.intent = FactClearance,
       .words = {.also = shared::now | shared::some,
                 .own = R"(security clearance active hold level us government)",
                 .needs = R"(clearance)",
                 .other = R"(willing obtain investigation agree able)"}},
      {.intent = FactOwnCar,
       .words = {.also = shared::now | shared::closed | shared::some,
                 .own =
                     R"(car vehicle own access transport carro veiculo proprio propria automovel viatura coche
                    vehiculo propio)",
                 .needs = R"(own_a_car own_car own_vehicle have_a_car have_a_vehicle car_of_your_own carro_proprio
                    veiculo_proprio viatura_propria tem_carro possui_carro possui_veiculo coche_propio
                    vehiculo_propio)",
                 .other = R"(rent company_car)"}},
      {.intent = FactGrades,
       .words =
           {.also = shared::numbers,
            .own = R"(gpa grade point average college undergraduate university cumulative overall final scale out_of)",
            .needs = R"(gpa grade_point_average)",
            .other = R"(high_school)"}},
  };
}

}  // namespace quillon::answers
