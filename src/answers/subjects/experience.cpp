#include <algorithm>
#include <cmath>
#include <iterator>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/lexicon_internal.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/titles_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/answer_sheet.h"

// For how many years he has worked, and with what.
namespace quillon::answers {
namespace {

// Whether every position of the candidate is one in this trade.
bool alwaysWorkedAs(const profile::Profile& profile, uint32_t trade) {
  return trade && !profile.Experience.empty() && std::ranges::all_of(profile.Experience, [&](const auto& role) {
           const std::set<std::string> title = titleWords(role.Title);
           return (tradesIn(Normalize(role.Title)) & trade) == trade && !title.contains("assistant") &&
                  !title.contains("intern");
         });
}

// "In this field": the years of all positions are an answer only for somebody who always did the same.
bool sameTrade(const profile::Profile& profile, std::string_view title) {
  const auto shares = [&](const profile::Experience& role) { return shareTrade(role.Title, title); };
  return titleWords(title).empty() || std::ranges::all_of(profile.Experience, shares) ||
         alwaysWorkedAs(profile, tradesIn(Normalize(title)));
}

// The years of the positions that a question is about.
template <class Fits>
std::string yearsIn(const Asked& asked, Fits&& fits) {
  profile::Profile some;
  std::ranges::copy_if(asked.profile().Experience, std::back_inserter(some.Experience), fits);
  for (const profile::Answer& row : profile::DefaultAnswers(some, asked.candidate().now))
    if (row.Key == subjectNamed(IntentYearsExperience)->key) return row.Text;
  return "";
}

// "In a similar role": the years of the positions that are called like the job. What else is relevant for a job nobody
// can tell.
std::string yearsLike(const Asked& asked, std::string_view title) {
  static const Phrases vague{"relevant", "related", "relevante", "relacionada", "relacionado"};
  const std::string question = Normalize(asked.question);
  if (vague.in(question)) return "";
  const std::set<std::string> wanted = withoutRanks(titleWords(title));
  return yearsIn(asked, [&](const profile::Experience& role) { return holdsTitle(role.Title, wanted); });
}

Value yearsOfExperience(const Asked& asked) {
  const Known& known = asked.known;
  const std::string_view question = asked.question;
  // "Experience" alone may want a story.
  static const WordIndex bare({"experience", "work experience", "professional experience", "experiencia",
                               "experiencia profissional", "experiencia de trabalho"});
  if (typesText(asked.control) && asked.control.Type != "number" && bare.find(Normalize(asked.all)) >= 0) return {};
  // The profile's years are whole ones: "Tempo de experiência (em meses)" is nobody's to guess.
  if (unitOf(Normalize(asked.all)) & 4) return {};
  // "Work experience with Java: how many years?" What the question leaves to the words around it may be one tool.
  static const Phrases points{"that", "this", "it",   "them", "those", "these", "such", "so",   "isso",
                              "isto", "essa", "esse", "esta", "este",  "ele",   "ela",  "dela", "dele"};
  const bool alone = namedBy(question).test(size_t(rowOf(IntentYearsExperience))) && !points.in(Normalize(question));
  if (!asked.beside.empty() && !alone &&
      !read(IntentYearsExperience, saidBy(text::replaceAll(text::replaceAll(asked.all, "?", ""), ":", "")),
            known.job.Company, asked.tongue)
           .whole)
    return {};
  if (const uint32_t trade = tradesIn(Normalize(question)); trade && !alwaysWorkedAs(known.profile(), trade)) {
    // Who has worked for ten years in all hasn't sold anything for fifteen.
    const Value all = known.general(IntentYearsExperience);
    const auto years = text::integer(all.Text);
    const auto least = rangeOf(question);
    const bool never = years && least && least->low > double(*years + 1) && isYesOrNo(Labels(asked.control.Options));
    return never ? all : Value();
  }
  static const Phrases trade{"relevant", "related", "role",      "field",  "similar", "area",     "cargo",
                             "vaga",     "funcao",  "relevante", "puesto", "job",     "position", "sector"};
  static const Phrases any{"job market", "first job", "jobs", "every job", "each job"};
  if (trade.in(Normalize(question)) && !any.in(Normalize(question)) && !sameTrade(known.profile(), known.job.Title))
    return answer(yearsLike(asked, known.job.Title), fromProfile);
  return known.general(IntentYearsExperience);
}

int chooseYears(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const auto years = text::integer(value);
  if (years && chooseSide(true, options) >= 0) {
    // "Do you have at least 5 years of experience?"
    static const Pattern notLess(R"((?i)\b(?:no|not) (?:less|fewer) than\b|\bn[ãa]o menos (?:de|que)\b)");
    const auto asked = rangeOf(notLess.replaceAll(question, "at least"));
    if (asked && asked->low < 0 && std::isfinite(asked->high))  // "less than two years"
      return double(*years) == asked->high ? -1 : chooseSide(double(*years) < asked->high, options);
    if (!asked || asked->low < 0 || (asked->high != asked->low && std::isfinite(asked->high))) return -1;
    return chooseSide(double(*years) >= std::floor(asked->low), options);
  }
  // Full years are counted: who has 10 has more than 10 in most months.
  if (years)
    if (const int i = ChooseOption(fmt::format("{}.5", *years), options); i >= 0) return i;
  return chooseExactly(IntentYearsExperience, value, options, question);
}

// "Apache Airflow" is Airflow, and who knows SAP EWM knows SAP. "Google Analytics" isn't "Adobe Analytics".
bool sameTool(std::string_view skill, std::string_view asked) {
  const auto spelled = [](std::string_view name) {
    return name.starts_with("ms ") ? fmt::format("microsoft {}", name.substr(3)) : std::string(name);
  };
  const std::string one = spelled(skill), other = spelled(asked);
  static const WordIndex suites({"sap", "salesforce", "oracle", "totvs", "aws", "azure", "google cloud", "servicenow"});
  return one == other || withoutMaker(one) == other || one == withoutMaker(other) ||
         (suites.find(asked) >= 0 && skill.starts_with(fmt::format("{} ", asked)));
}

// "Java 21" is no number of years.
std::string withoutVersions(std::string_view text) {
  static const Pattern version(
      R"((\b[A-Z][\w+#.]*\s)\d+(?:\.\d+)*(\s*\+|\s+(?:years?|yrs?|anos?|months?|m[eê]s(?:es)?|or|ou|to|a|-)\b)?)");
  return version.replaceAll(
      text, [](const Match& match) { return match.has(2) ? std::string(match[0]) : std::string(match[1]); });
}

// For how long he has worked with a tool, or as what the question names.
std::string yearsWith(const Asked& asked) {
  if (asked.control.Kind == "textarea") return "";  // wants a story
  const std::string& about = asked.held.about;
  const OptionTexts options = Labels(asked.control.Options);
  // "You need five years of Java. Do you have them?"
  const std::string whole = withoutVersions(rangeOf(withoutVersions(asked.question)) ? asked.question : asked.all);
  const std::string_view question = whole;
  std::string years = yearsIn(asked, [&](const profile::Experience& role) {
    return std::ranges::any_of(role.Skills,
                               [&](const std::string& skill) { return sameTool(Normalize(skill), about); });
  });
  if (const bool tool = !years.empty(); tool && isYesOrNo(options) && !rangeOf(question))
    return yesOrNo(asked, FactYearsWith, true);  // "Do you have experience with SAP?"
  bool least = false;                            // other positions may have been about it, too
  if (years.empty()) {
    const std::set<std::string> title = titleAround(asked.question, about, asked.tongue);
    static const Phrases as{"as", "como"};
    const bool inTitle = as.in(Normalize(asked.question)) != 0;
    const auto called = [&](const profile::Experience& role) {
      const std::set<std::string> own = titleWords(role.Title);
      return holdsTitle(role.Title, title) ||
             (inTitle && tellsOf(role.Title, about) && !own.contains("assistant") && !own.contains("intern"));
    };
    const auto tells = [&](const profile::Experience& role) { return called(role) || tellsOf(role.Title, about); };
    const auto& roles = asked.profile().Experience;
    const bool exactly = inTitle && std::ranges::any_of(roles, called);
    years = exactly ? yearsIn(asked, called) : yearsIn(asked, tells);
    least = !exactly && !std::ranges::all_of(roles, tells);
  }
  if (years.empty()) return years;
  if (options.empty()) {
    if (least) return "";
    return asked.control.Type == "number" || (unitOf(Normalize(asked.question)) & 8)
               ? years
               : fmt::format("{} {}", years, inTongue("years", asked.tongue));
  }
  const std::string chosen = labelAt(options, chooseYears(years, options, question));
  const auto range = rangeOf(chosen);
  return !least || PolarityOf(Normalize(chosen)) == Polarity::Yes || (range && std::isinf(range->high)) ? chosen : "";
}

// How forms count years, and what they leave out.
constexpr std::string_view ofYears = R"(
  how many much years year yrs number professional work working experience worked related role similar area accumulated
  job least plus quantos anos ano tempo experiencia profissional ha somando atuacao atua atuando como trabalha cargo
  funcao funcoes pelo_menos no_minimo cuantos profesional sector al_menos since professionally full_years acumula long
  paid spent behind belt trabalhou look_back look_back_on jobs had add together all_employers employers whole
  whole_years counting roles total completos inteiros tick_yes yes_only_if yes_if yes_only sim_so sim_so_se sim_se
  sim_apenas_se marque_sim passed bring gathered only cv resume curriculo active internships conta background amount
  kindly_state queira please_state_the state_how state_the time ate_hoje usage say round nearest to_the_nearest_year
  nearest_year rounded arredonde not_counting not_including excluding leaving_out do_not_count dont_count
  do_not_include dont_include sem_contar sem_incluir nao_conte nao_inclua exceto excluindo desconsidere sem_considerar
  student_jobs volunteering volunteer_work summer_jobs estagios estagio voluntariado
)";

}  // namespace

std::vector<Subject> experienceSubjects() {
  return {
      {.intent = IntentYearsExperience,
       .key = "years_of_experience",
       .guesses =
           {{kind::anyButFile,
             "years+been employed, years+every job, years+workplace, time in employment, ago+start working, anos de "
             "mercado, trajetoria+anos, total de anos, background+years, labour market, labor market, years+career, "
             "been a professional, work history+years, anos+comecou a trabalhar, anos+experiencias, anos+trabalhados, "
             "in the workforce, earning a living, years spent, years+jobs, years+positions, years+employers, "
             "anos+empregos, how experienced are you, part of the workforce, workforce+years, years since+first job, "
             "sum+experience, years+look back, working life, years+work so far, years+job market, years on the job, "
             "behind you, years+behind, experience+total, years+in work, anos+trabalho, years+employment, "
             "working+years, how long have you been working, years in a similar, years in similar, how long have you "
             "worked as, how long have you worked in, tempo de atuacao, ha quanto tempo voce trabalha, ha quanto tempo "
             "trabalha, ha quanto tempo atua, ha quanto tempo voce atua, cuanto tiempo llevas trabajando, cuanta "
             "experiencia, quanta experiencia, how many years, yoe, quantos anos, cuantos anos, tempo+experiencia, "
             "tiempo+experiencia, years+experience, anos+experiencia, years+worked, overall+experience, length+career, "
             "total+carreira, tempo total, total years, carreira+tempo"},
            {kind::radio | kind::select | kind::combobox | kind::buttons,
             "=role related experience, =related experience, =relevant experience, =total experience, =experiencia "
             "relevante, =experiencia total, much+experience, =overall work experience, =work experience, "
             "=professional experience, =experiencia profissional, =experiencia profesional, =experiencia laboral"}},
       .words =
           {.also = shared::stated | shared::plain | shared::now | shared::trade | shared::numbers,
            .own =
                together({ofYears, R"(less_than fewer_than overall yoe numbers_only career full_time relevant altogether
                    have_you_been_working position minimum_of more than geral trabalho carreira somente_numeros
                    apenas_numeros no_total quanto relevante acumulada voce_trabalha similares semelhante semelhantes
                    mais tiempo laboral solo_numeros trabajo cuanto totales llevas_trabajando funciones puesto puestos
                    como_minimo mas have_you_worked worked_in_all in_all all_told altogether_worked length years_worked
                    throughout tempo_total ao_todo trayectoria carrera of_full_time workforce employed
                    years_of_experience_in_total experienced ao_longo_da mercado_de_trabalho no_mercado
                    en_el_mercado_laboral acumulas your_studies since_university up_to_now until_now after_university
                    how_long_have_you_been_working for_how_many_years employment years_in_employment in_your_life
                    up_to_today de_mercado tempo_de_mercado de_vida_profissional vida_profissional combined working_life
                    length_of_your_working_life market since_when when have_you_been_in_employment
                    give_the_number_of_years under_your_belt adult_life trabalhando sum can_you_look_back_on first
                    earning your_own_money earning_your_own_money money part_of_the_workforce years_of_jobs
                    have_you_done gained add_up taken positions counting_all count counting_everything across make makes
                    every_job all_your_jobs full_time_work working_years completed complete entire some soma
                    todos_os_empregos empregos empregadores juntos juntas junto contando todas_as_experiencias
                    experiencias no_conjunto de_carreira acumulou backend_engineering back_end_engineering
                    frontend_engineering front_end_engineering front_end frontend if_you_count if_you_add trabalhados
                    a_living earning_a_living since_your_first_job taking taking_all experienced_are_you_in
                    how_experienced_are_you_in since_you_started_working gone_by along accumulate collected got_under
                    ativos ativa vividos atividade completou completa computed count_up reunir reune reunidos labour
                    labor lasted last_so_far history comecou comecou_a_trabalhar somam no_seu_curriculo duration
                    full_length spans span covers cover stretch stretches running going entire_working_life
                    including_internships incluindo_estagios sem_estagios dura durou durado contam somariam somados
                    inteira vida_inteira trabalhando_no_total years_ago_did_you_start_working did_you_start_working
                    included all_jobs counted lot trajetoria total_de_anos aside bring_to_our_team to_our_team our_team
                    in_the_workplace workplace since_you_began_working began_working is_it_since ate_agora
                    time_in_employment estimate approximately experience_are_on_your began to_date professions
                    experiencia_total_em_anos numero since_you_left_school left_school you_left_school
                    since_leaving_school since_graduating since_graduation since_you_graduated round_up part_time
                    include_part_time_work desde_a_formatura part_time_jobs)"}),
            .names =
                R"(years_of experience worked working_life been_working employment career years_in experiencia trabalha
                    carreira trabajando mercado_de_trabalho job_market in_work behind_you anos_de_trabalho workforce
                    earning_a_living trabalhados labour_market labor_market a_professional work_history
                    comecou_a_trabalhar did_you_start_working anos_de_mercado trajetoria youve_been_employed
                    counting_every_job in_the_workplace began_working)",
            // "Quantos anos você tem?" asks for the age.
            .needs =
                R"(experience experiencia professional profissional profesional work worked working trabalho trabajo
                    trabalha trabajando laboral career yoe carreira carrera trayectoria employed workforce experienced
                    trabalhou trabajas employment job_market first_job earning jobs employers empregos mercado
                    labour_market labor_market cv resume similar_role similar_roles similar_position atua atuacao
                    atuando experiencias trabalhados trabalhar trajetoria trabalhando)",
            .alsoNeeds =
                R"(years year yrs long anos ano tempo tiempo experience experienced experiencia career carreira carrera
                    yoe since length trayectoria)",
            .other =
                R"(com_quantos_anos com_que_idade at_what_age how_old longest mais_longa mais_longo there trabalha_la
                    trabalhou_la trabalhando_la atua_la that_company
                    that_employer that_organisation that_organization that_bank essa_empresa nessa_empresa dessa_empresa
                    current present atual actual experience_are experience_is are_you_currently are_you_in are_you_now
                    with_it with_this with_that with_them with_these using_it use_it used_it using_this used_this
                    doing_this doing_that doing_it do_this do_it do_that done_this done_that done_it in_it
                    in_this_field_of in_that com_isso com_ele com_ela com_essa com_esse com_eles com_elas com_isto
                    com_esta com_este nisso nisto that_experience this_experience such_experience essa_experiencia
                    esta_experiencia employed_there_since employed_since when_you_began when_you_started
                    employer_you_have working_there_since)"},
       .value = yearsOfExperience,
       .choose = chooseYears},
      {.intent = FactYearsWith,
       .holds = Holds::Tool,
       .words =
           {.also = shared::employer | shared::stated | shared::numbers,
            .own = together(
                {ofYears,
                 R"(has_trabajado trabajado como used using use experience_with commercial usa llevas usando trabajando how_long
                    longer more_than or_more minimum ou_mais mais_de o_mas mas_de for_more_than over production
                    commercially development programming programmed coding coded years_of_use experience_in
                    experience_using practical practice real_world industry software tool utiliza utilizou programa
                    programou meses pratica pratico profissionalmente no_trabalho quanto_tempo de_experiencia
                    tempo_de_experiencia three_or_more two_or_more five_or_more under written writing living languages
                    language has_go_been your_experience uso escreveu daily dia_a_dia day held did spend most offer show
                    demonstrate prove them someone somebody so_far meet_this requirement anyone only_if involve
                    involving actively hands regularly solid demonstrable proven alguem procuramos comprovar comprovada
                    demonstrar ofereca trazer regularmente efetivamente done part up vivencia usou dedicated dedicou
                    dedica dedicados domain domina mexe mexeu practise practised practiced exposure actual gotten
                    requisito atende atendes exigimos exige comprova comprovados solidos know_how user daily_basis
                    wed_be our_developers developers_need developers_use developers_who developers_with need needs
                    our_engineers engineers_need engineers_use engineers_who engineers_with team needed every_day
                    all_day knowledge skill skills proficiency level constantly heavily heavy utilizacao utilizando
                    lidando lida lidou conhecimento dominio built reports our_data your_data with_data ja usamos dias
                    todos_os_dias fit dashboards queries systems applications services products based stack runs run
                    rely relatorios sistemas feitos construidos asks equipe ele handling managing_data operating
                    operated full describes querying query databases developed developing develop consider people
                    with_five apps of_your_career involved do_you_know include includes areas segment fields occupation
                    occupations closely profession setting environment no_less_than nao_menos_de setor segmento ramo
                    afins correlatas correlata cargos any_module qualquer_modulo module modules modulo modulos whether
                    building build atuas doing ou_armazenagem ou_estoque ou_inventario ou_logistica ou_suprimentos
                    or_warehousing or_warehouse or_inventory or_logistics or_supply_chain or_distribution ao_menos
                    minimo minima experiencia_minima our_backend complete_years anos_completos sao programando
                    trabalho_voluntario)"}),
            .needs = R"(years year yrs anos ano how_long quanto_tempo cuanto_tiempo usage experience experiencia)",
            .other =
                R"(old degree school lived managed graduated finish obtained formou per salary pay happy abroad english
                    imagine accept aceita fine agree satisfied right gained)"},
       .tell = yearsWith},
  };
}

}  // namespace quillon::answers
