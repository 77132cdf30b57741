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

Value languageLevel(const Asked& asked) {
  const Known& known = asked.known;
  const std::string& language = asked.held.about;
  if (language.empty()) return {};
  const auto isLevel = [](const Value& value) { return !profile::LanguageRanks(value.Text).empty(); };
  if (Value value = known.told(IntentLanguageLevel, {.about = language}); isLevel(value)) return value;
  const bool yesOrNo = bool(known.told(IntentLanguageLevel, {.about = language}));  // "Yes" to one question is no level
  const profile::Language* const spoken = known.profile().FindLanguage(language);
  if (!spoken && !yesOrNo && listsAllLanguages(known.profile(), known.candidate.homeCountry, language))
    return answer(noLanguageLevel, fromProfile);
  Value value = spoken ? answer(spoken->Level, fromProfile) : Value();
  return isLevel(value) ? value : Value();
}

// The levels of a language that a text names, with the words of forms that know only high, medium and low.
std::set<int> levelsIn(std::string_view text) {
  std::set<int> levels = profile::LanguageRanks(text);
  static const Phrases others{{1 << 1, {"low", "baixo", "bajo", "elementar", "beginner level"}},
                              {1 << 2, {"medium", "medio", "moderate", "moderado"}},
                              {1 << 3, {"high", "alto", "professional", "profissional", "profesional", "business"}}};
  if (levels.empty())
    for (int rank = 1; rank <= 3; ++rank)
      if (others.in(Normalize(text)) & (1u << rank)) levels.insert(rank);
  return levels;
}

// The option with this rank, or the highest one when all are below it. Between two others nobody knows, nor when an
// option isn't understood: it may be the right one.
int chooseRank(int wanted, std::set<int> (*ranksOf)(std::string_view), const OptionTexts& options) {
  int below = -1, highest = 0;
  bool sure = true;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::set<int> ranks = ranksOf(options[i]);
    if (ranks.contains(wanted)) return int(i);
    sure &= ranks.empty() ? PolarityOf(Normalize(options[i])) == Polarity::No : *ranks.begin() < wanted;
    for (const int rank : ranks)
      if (rank > highest) {
        highest = rank;
        below = int(i);
      }
  }
  return sure ? below : -1;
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
  if (needed == 5) return choosePolarity(has == 5 ? Polarity::Yes : Polarity::No, options);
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

int chooseLanguageLevel(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  if (value == noLanguageLevel) return chooseNone(options);
  // "B1" and "B2" have one rank.
  static const Pattern exactLevel(R"((?i)\b[abc][12]\b)");
  if (const auto level = exactLevel.find(value))
    for (size_t i = 0; i < options.size(); ++i)
      for (const Match& other : exactLevel.findAll(options[i]))
        if (text::equalFold(other[0], (*level)[0])) return int(i);

  const std::set<int> ranks = profile::LanguageRanks(value);
  if (ranks.empty()) return ChooseOption(value, options);
  if (text::contains(text::lower(value), "b2"))
    for (size_t i = 0; i < options.size(); ++i)
      if (text::contains(text::lower(options[i]), "upper")) return int(i);
  if (const int i = chooseRank(*ranks.rbegin(), levelsIn, options); i >= 0) return i;
  return chooseFluency(value, options, question);
}

// The British name of a bachelor's degree says how it was passed.
std::set<int> degreesIn(std::string_view text) {
  std::set<int> ranks = profile::EducationRanks(text);
  static const Phrases honours{"honours degree", "honors degree", "first degree"};
  if (ranks.empty() && honours.in(Normalize(text))) ranks = {30};
  return ranks;
}

int chooseEducation(std::string_view value, const OptionTexts& options, std::string_view said) {
  const std::string question = saidBy(said).asks;
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const std::set<int> ranks = profile::EducationRanks(value);
  if (isYesOrNo(options)) {
    // "Do you have a bachelor's degree?"
    static const Phrases holds{"have",     "hold",     "completed", "obtained", "earned",  "possui",   "tem",
                               "concluiu", "graduate", "graduated", "formado",  "formada", "completo", "completa",
                               "tienes",   "cuentas",  "posees",    "terminou", "finish",  "finished", "did you"},
        still{"currently", "atualmente", "actualmente", "present", "now"};
    const std::string normal = Normalize(question);
    std::set<int> asked = profile::EducationRanks(question);
    static const Phrases college{"college", "university", "faculdade", "universidade"};
    if (asked.empty() && college.in(normal)) asked = {30};
    if (ranks.empty() || asked.empty() || !holds.in(normal) || still.in(normal)) return -1;
    return choosePolarity(*ranks.rbegin() >= *asked.begin() ? Polarity::Yes : Polarity::No, options);
  }
  if (ranks.empty()) return ChooseOption(value, options);
  // A master's degree of its own kind, unless the others stand beside it.
  static const Phrases business{"mba", "business administration"}, others{"master s mba", "masters mba", "master mba"};
  OptionTexts offered = options;
  if (!business.in(Normalize(value)))
    for (std::string& option : offered)
      if (business.in(Normalize(option)) && !others.in(Normalize(option))) option = "No";
  return chooseRank(*ranks.rbegin(), degreesIn, offered);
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
    const int own = ranks.empty() ? 0 : *ranks.rbegin();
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
  const std::string end = education(asked, &profile::Education::End);
  return asked.control.Type == "date" ? "" : end.substr(0, 4);
}

// Every language that he speaks well enough, of those that are offered.
std::string languages(const Asked& asked) {
  static const Phrases fluency{"fluent", "fluently", "fluency", "fluente", "fluencia", "fluidez", "con fluidez"};
  const int least = fluency.in(Normalize(asked.question)) ? 3 : 2;
  std::vector<std::string> spoken;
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
  struct Name {
    std::string_view english, portuguese, spanish;
  };
  static constexpr Name names[]{{"english", "Inglês", "Inglés"},    {"portuguese", "Português", "Portugués"},
                                {"spanish", "Espanhol", "Español"}, {"french", "Francês", "Francés"},
                                {"german", "Alemão", "Alemán"},     {"italian", "Italiano", "Italiano"}};
  const auto name = std::ranges::find(names, own, &Name::english);
  if (asked.tongue == Tongue::English) return languageTitle(own);
  if (name == std::end(names)) return "";
  return std::string(asked.tongue == Tongue::Portuguese ? name->portuguese : name->spanish);
}

// "Do you have experience with Kafka?" The question without what the profile lists must ask for nothing else.
std::string listed(const Asked& asked, std::string_view subject, const std::vector<std::string>& names) {
  const std::string normal = Normalize(asked.question);
  std::string rest = fmt::format(" {} ", normal);
  bool found = false;
  for (const std::string& known : names) {
    if (known.size() < 4 || !text::contains(rest, known)) continue;
    rest = text::replaceAll(rest, known, "  ");
    found = true;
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
       .words = {.also = shared::now,
                 .own = R"(a1 a2 b1 b2 c1 c2 level levels proficiency proficient fluency fluent fluently how
                    well speak first_language mother_tongue first working_knowledge knowledge spoken speaking
                    written writing reading oral verbal language languages skills skill command rate good basic
                    beginner elementary conversational intermediate upper advanced native bilingual business
                    professional_working working_proficiency able any read setting environment context
                    workplace communicate communicating converse conversation conversations hold professionally
                    professional comfortably better or_better or_more at_a assess self_assess rating understand
                    describe cefr common_european_framework european_framework common european framework
                    reference according or_above or_higher above higher least at_least domina nivel avalia
                    avaliaria classifica classificaria como fluencia fluente fluentemente proficiencia dominio
                    grau conhecimento idioma sabe lingua fala escrita falado bom boa basico basica
                    intermediario intermediaria avancado avancada nativo superior ou_melhor ou_mais comunicar
                    se_comunica comunica comunicar_se conversar conversa consegue conhecimentos leitura falar
                    ler pelo_menos no_minimo minimo se_considera profissional escrito conversacao
                    quadro_europeu_comum_de_referencia quadro_europeu segundo ou_superior confianca fluidez
                    fluido conocimiento conocimientos lengua hablado hablas habla buen buena bueno intermedio
                    avanzado alto medio o_mejor o_mas al_menos comunicarte comunicarse
                    mantener_una_conversacion lectura escritura hablar leer escribir puedes consideras evaluas
                    calificas evaluarias calificarias valorarias dominas sabes algo marco_comun_europeo
                    marco_comun_europeo_de_referencia segun o_superior profesional hold_a_work_conversation
                    work do_you do_you_speak teams the_teams_language meetings phone calls sprechen sie deutsch
                    nein wie gut ist ihr como_anda como_vai fala_se assess_your would_you_say is_your
                    do_you_speak_it how_would_you_rate how_would_you_describe fluency_in ingles_e espanhol_e
                    command_of work_in good_enough enough for_meetings could_you_work_in speak_in
                    comfortable_working_in working_in working comfortable at_ease confident happy_to_work_in
                    consegue_trabalhar_em trabalhar_em trabalhar trabajar_en trabajar
                    speaker native_speaker a_native falante falante_nativo falante_nativa nativa hablante
                    hablante_nativo materna lingua_materna)",
                 .names =
                     R"(english spanish portuguese french german italian dutch ingles espanhol espanol
                    portugues frances alemao aleman italiano)"},
       .value = languageLevel,
       .choose = chooseLanguageLevel,
       .learn = learnLanguage},
      {.intent = IntentEducationLevel,
       .key = "education_level",
       .guesses =
           {{kind::anyButFile,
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
       .words = {.also = shared::now,
                 .own = R"(highest level education degree qualification completed complete attained did
                    graduate achieved obtained earned finished academic educational attainment study studies
                    schooling received hold held four_year two_year 4_year 2_year bachelor bachelors master
                    masters doctorate phd university college undergraduate postgraduate high_school diploma ged
                    associate associates or_higher or_above or_equivalent equivalent higher at_least least
                    minimum a_levels graduated to_date or_related_field or_a_related_field or_similar
                    or_a_similar_field or_a_related_discipline or_related_discipline escolaridade nivel grau
                    formacao academica instrucao maior completo completa concluido concluida ensino
                    habilitacoes academicas literarias educacao estudo titulacao mais_alto alto maximo superior
                    graduacao faculdade medio bacharelado licenciatura mestrado doutorado pos_graduacao
                    universitario universitaria concluiu terminou ou_superior ou_equivalente equivalente
                    pelo_menos no_minimo curso_superior mais_elevado obtido obtida ou_areas_afins ou_area_afim
                    ou_areas_correlatas ou_area_relacionada formado graduado graduada formada formado_a fez
                    estudios educativo formacion academico mayor alcanzado finalizado terminado completado
                    titulacion educacion escolaridad ultimo mas_alto grado universitarios titulo bachillerato
                    doctorado o_superior o_equivalente al_menos obtenido alta mas_alta finalizados terminados
                    completados concluidos o_afines o_similar o_afin qualification_youve_finished
                    youve_finished youve youve_completed secondary trade technical msc ma ba bsc equal or_equal
                    college_degree four_year_college alguma pos_graduacao_concluida obtained_degree
                    youve_earned you_hold you_completed of_schooling do_you_have do_you_hold academic_degree
                    ensino_completo formacao_mais_alta how_far get in_your_education best finish did_you_finish
                    school high top do_you_hold_a
                    or_something_similar something_similar or_a_similar_subject or_a_related_subject or_related
                    or_similar_subject ou_similar ou_area_similar hold_the)",
                 .names =
                     R"(education degree studies schooling qualification high_school escolaridade formacao
                    ensino_superior estudios titulacion bachelor bachelors master masters doctorate phd diploma
                    mestrado doutorado bacharelado graduacao)",
                 .other =
                     "in_progress ongoing pursuing em_andamento cursando en_curso estas_cursando estas_estudiando "
                     "field_of_study field subject year_you when_did_you where_did_you name_of_your university_name "
                     "gpa did_you_study you_study is_your_degree_in your_degree_in"},
       .choose = chooseEducation,
       .learn = learnEducation},
      {.intent = IntentDriversLicense,
       .key = "drivers_license",
       .traits = trait::onlyHis,
       .guesses =
           {{kind::anyButFile,
             "drivers license, driver license, driving licence, driving license, drivers licence, carteira de "
             "motorista, "
             "cnh, habilitacao, licencia de conducir, carnet de conducir, licencia de manejo, carne de conducir, "
             "permiso de conducir, carta de conducao, licenca de conducao, habilitado para dirigir, habilitada para "
             "dirigir, "
             "habilitado a para dirigir, carteira de habilitacao, "
             "licensed to drive, allowed to drive, habilitado+carro",
             "", "category, class, cdl, commercial, categoria, clase"}},
       .words = {.also = shared::now | shared::closed | shared::some,
                 .own =
                     R"(drivers driver driving license licence valid hold own possess full active
                    in_good_standing up_to_date em_dia vigor em_vigor dentro_da_validade regular documento
                    carteira motorista habilitacao cnh valida ativa nacional carta conducao vigente de_conducao
                    habilitado habilitada dirigir licencia conducir carnet carne permiso manejo en_vigor valido
                    licensed_to_drive licensed to_drive drive car a_car vehicle get_behind_the_wheel carro
                    coche clean full_clean current_driving legal_to_drive carteira_de_habilitacao can_you
                    permit driving_permit needed dirige category categoria a_dirigir habilitado_a
                    ligeiros de_ligeiros category_b categoria_b class_b clase_b b_licence got carta_de_conducao
                    cnh_b)",
                 .names = R"(licence license drive driving_permit cnh carteira_de_motorista carne_de_conducir
                    habilitado habilitada
                    carta_de_conducao carteira_de_habilitacao)"},
       .choose = chooseLicence},
      {.intent = FactSchool,
       .words = {.own =
                     R"(school university college institution name school_name last_attended attended
                    did_you_graduate you_attended most_recent where_did_you_study educational academic
                    education instituicao universidade faculdade voce_se_formou se_formou escola nome de_ensino
                    ensino onde_estudou formacao em_que_estudou institucion universidad centro_de_estudios
                    centro_educativo nombre educativa estudiaste en_la_que_estudiaste bachelors masters degree
                    got where_you_got high_school graduacao onde onde_voce_se_formou
                    go_to did_you_go go awarded that_awarded gave_you get did_you_get your_degree from_which
                    did_you_attend study studied did_you_study fez voce_fez estudou estudaste estudas curso tirou
                    tiraste fizeste graduate obtain did_you_obtain earn did_you_earn did licenciatura em_que where
                    uni which_uni
                    do did_you_do)",
                 .needs =
                     R"(school university college institution where_did_you_study instituicao universidade
                    faculdade onde_estudou institucion universidad centro_de_estudios onde_voce_se_formou
                    where_did_you_get_your_degree where_did_you_earn_your_degree where_did_you_obtain_your_degree
                    uni
                    where_did_you_do_your_degree)",
                 .other = "have_you_attended  what_subject which_subject what_course which_course what_did_you_study "
                          "what_field which_field when em_que_area que_curso qual_curso em_que_curso"},
       .tell = [](const Asked& asked) { return education(asked, &profile::Education::School); }},
      {.intent = FactFieldOfStudy,
       .words = {.own =
                     R"(area of_study study major discipline subject course college university was your_degree
                    did_you_study degree_in your_degree_in did_you_major education em_que_voce_se_formou
                    em_que_se_formou formado_a_em formado_em formada_em de_estudo estudo curso de_formacao
                    formacao academica graduacao de_graduacao voce_fez fez de_estudio de_estudios carrera
                    especialidad universitaria estudiaste bachelors masters of_your curso_de_graduacao
                    of_your_degree subject_of_your_degree degree
                    at_university at_college at at_uni uni area_e_a a_sua_licenciatura licenciatura em_que_area
                    mestrado bacharelado estudou voce_estudou estudaste field what_field)",
                 .needs =
                     "degree_in em_que_voce_se_formou em_que_se_formou formado_a_em formado_em formada_em of_study "
                     "major discipline  subject_of what_did_you_study is_your_degree_in "
                     "did_you_study curso de_estudo de_formacao de_estudio de_estudios carrera estudiaste  "
                     "em_que_area_e_a_sua what_did_you_study"},
       .tell = [](const Asked& asked) { return education(asked, &profile::Education::Field); }},
      {.intent = FactGraduationYear,
       .words = {.own = R"(year graduation graduated did_you_graduate when of_graduation ano de_conclusao
                    conclusao formatura de_formatura concluiu graduacao curso se_formou quando em_que
                    graduacion de_graduacion egreso te_graduaste got you_got bachelors masters degree
                    your_bachelors_degree finished finish college university terminou)",
                 .needs = "graduation did_you_graduate conclusao formatura se_formou graduacion egreso te_graduaste "
                          "you_got your_degree got_your",
                 .other = "expected"},
       .tell = graduationYear},
      {.intent = FactLanguages,
       .words = {.own = R"(languages language all every speak spoken fluent fluently in_which idiomas linguas
                    fala falados fluente com_fluencia lenguas hablas dominas con_fluidez could_you do_business
                    business you_could work languages_in_which)",
                 .needs = "languages language idiomas linguas lenguas",
                 .other = "programming native other_than"},
       .tell = languages},
      {.intent = FactNativeLanguage,
       .words = {.own = R"(native language languages mother tongue tongues first idioma lingua materna nativo nativa
                    lengua primeira primera)",
                 .needs = R"(native_language mother_tongue mother_tongues first_language lingua_materna idioma_nativo
                    lingua_nativa lengua_materna idioma_materno)"},
       .tell = nativeLanguage},
      {.intent = FactSkill,
       .words = {.also = shared::closed,
                 .own =
                     R"(experience professional professionally proficient proficiency skilled competent
                    comfortable working hands_on working_with knowledge familiar familiarity used worked know
                    using experiencia conhecimento conhecimentos conhece trabalhou ja_trabalhou usou sabe usar
                    conocimiento conocimientos conoces trabajado systems sistemas software tools produtos
                    products)",
                 .needs =
                     R"(experience proficient skilled used knowledge familiar familiarity worked know
                    experiencia conhecimento conhecimentos conhece trabalhou conocimiento conocimientos conoces
                    trabajado)"}},
      {.intent = FactCertificate,
       .words = {.also = shared::closed,
                 .own = R"(certified certification certificate license licence licensed hold held course
                    training certificacao certificado certificada registro curso certificacion titulo)"}},
      {.intent = FactTools,
       .words = {.also = shared::trade,
                 .own =
                     R"(tools tool technologies technology professionally software platforms platform systems
                    system programs used use using worked work know experience familiar at_work mark
                    ferramentas tecnologias plataformas sistemas softwares programas ja trabalhou usou utilizou
                    conhece domina experiencia quais_destas herramientas trabajado usado utilizado conoces
                    manejas dominas from_your_work do_you_know linguagens usa ou_ja_usou no_trabalho
                    programming languages lenguajes)",
                 .needs =
                     "used use worked know experience familiar trabalhou usou utilizou conhece domina trabajado usado "
                     "utilizado "
                     "conoces manejas dominas"},
       .tell = tools},
      {.intent = FactClearance,
       .words = {.also = shared::now | shared::some,
                 .own = R"(security clearance active hold level us government)",
                 .needs = R"(clearance)",
                 .other = R"(willing obtain investigation agree able)"}},
      {.intent = FactOwnCar,
       .words = {.also = shared::now | shared::closed | shared::some,
                 .own = R"(car vehicle own access your_own a_car of_your_own got transport carro veiculo
                    proprio propria automovel viatura coche vehiculo propio)",
                 .needs =
                     R"(own_a_car own_car own_vehicle have_a_car have_a_vehicle car_of_your_own carro_proprio
                    veiculo_proprio viatura_propria tem_carro possui_carro possui_veiculo coche_propio
                    vehiculo_propio)",
                 .other = R"(rent company_car)"}},
      {.intent = FactGrades,
       .words = {.also = shared::numbers,
                 .own =
                     R"(gpa grade point average college undergraduate university cumulative overall final scale
                    out_of on_a)",
                 .needs = R"(gpa grade_point_average)",
                 .other = R"(high_school)"}},
  };
}

}  // namespace quillon::answers
