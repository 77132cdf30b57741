#include <algorithm>
#include <cmath>
#include <iterator>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/titles_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"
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
           return (tradesIn(Normalize(role.Title)) & trade) == trade;
         });
}

// "In this field": the years of all positions are an answer only for somebody who always did the same.
bool sameTrade(const profile::Profile& profile, std::string_view title) {
  static const WordIndex ranks({"senior",       "junior",  "staff",    "lead",       "head",         "chief",
                                "principal",    "manager", "director", "specialist", "assistant",    "analyst",
                                "engineer",     "gerente", "analista", "assistente", "especialista", "coordenador",
                                "coordenadora", "jefe",    "jefa",     "tecnico",    "tecnica"});
  const Words wanted = questionWords(Normalize(title));
  const auto shares = [&](const profile::Experience& role) {
    const Words words = questionWords(Normalize(role.Title));
    return std::ranges::any_of(words, [&](const std::string& word) {
      return word.size() > 4 && ranks.find(word) < 0 && std::ranges::any_of(wanted, [&](const std::string& other) {
               return std::string_view(other).substr(0, 6) == std::string_view(word).substr(0, 6);  // "enfermeiro"
             });
    });
  };
  return wanted.empty() || std::ranges::all_of(profile.Experience, shares) ||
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

// "In a similar role", "na área": the years of the positions that are called like the job, or lie in its field. What
// else is relevant for a job nobody can tell.
std::string yearsLike(const Asked& asked, std::string_view title) {
  static const Phrases vague{"relevant", "related", "relevante", "relacionada", "relacionado"},
      field{"field", "area", "sector", "setor", "industry"};
  const std::string question = Normalize(asked.question);
  if (vague.in(question)) return "";
  static constexpr std::string_view ranks[]{"senior", "junior", "lead", "head", "intern", "i", "ii", "iii", "iv"};
  std::set<std::string> wanted = titleWords(title);
  for (const std::string_view rank : ranks) wanted.erase(std::string(rank));
  const int own = field.in(question) ? fieldOf(title) : -1;
  return yearsIn(asked, [&](const profile::Experience& role) {
    return holdsTitle(role.Title, wanted) || (own >= 0 && fieldOf(role.Title) == own);
  });
}

Value yearsOfExperience(const Asked& asked) {
  const Known& known = asked.known;
  const std::string_view question = asked.question;
  // "Quantos anos você tem?" asks for the age.
  static const Phrases work{
      "experience",   "experiencia",   "professional",     "profissional",  "profesional",  "work",      "worked",
      "working",      "trabalho",      "trabajo",          "trabalha",      "trabajando",   "laboral",   "career",
      "yoe",          "carreira",      "carrera",          "trayectoria",   "employed",     "workforce", "experienced",
      "trabalhou",    "trabajas",      "employment",       "job market",    "first job",    "earning",   "jobs",
      "employers",    "empregos",      "mercado",          "labour market", "labor market", "cv",        "resume",
      "similar role", "similar roles", "similar position", "atua",          "atuacao",      "atuando",   "experiencias",
      "trabalhados",  "trabalhar",     "trajetoria",       "trabalhando"};
  if (!work.in(Normalize(asked.all)) && !tradesIn(Normalize(question))) return {};
  // "Work experience with Java: how many years?" What the question leaves to the words around it may be one tool.
  static const Phrases points{"that", "this", "it",   "them", "those", "these", "such", "so",   "isso",
                              "isto", "essa", "esse", "esta", "este",  "ele",   "ela",  "dela", "dele"};
  const bool alone = work.in(Normalize(question)) && !points.in(Normalize(question));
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
    if (!asked || asked->low < 0 || (asked->high != asked->low && std::isfinite(asked->high))) return -1;
    return chooseSide(double(*years) >= std::floor(asked->low), options);
  }
  // Full years are counted: who has 10 has more than 10 in most months.
  if (years)
    if (const int i = ChooseOption(fmt::format("{}.5", *years), options); i >= 0) return i;
  return chooseExactly(IntentYearsExperience, value, options, question);
}

// "Apache Airflow" is Airflow, and who knows SAP EWM knows SAP.
bool sameTool(std::string_view skill, std::string_view asked) {
  static const WordIndex makers({"apache", "amazon", "microsoft", "google", "oracle", "adobe", "ms"});
  const auto plain = [](std::string_view name) {
    const std::string_view first = name.substr(0, name.find(' '));
    return first.size() < name.size() && makers.find(first) >= 0 ? name.substr(first.size() + 1) : name;
  };
  static const WordIndex suites({"sap", "salesforce", "oracle", "totvs", "aws", "azure", "google cloud", "servicenow"});
  return plain(skill) == plain(asked) || (suites.find(asked) >= 0 && skill.starts_with(fmt::format("{} ", asked)));
}

// For how long he has worked with a tool, or as what the question names.
std::string yearsWith(const Asked& asked) {
  if (asked.control.Kind == "textarea") return "";  // wants a story
  const std::string& about = asked.held.about;
  const OptionTexts options = Labels(asked.control.Options);
  // "You need five years of Java. Do you have them?"
  const std::string_view question = rangeOf(asked.question) ? asked.question : asked.all;
  std::string years = yearsIn(asked, [&](const profile::Experience& role) {
    return std::ranges::any_of(role.Skills,
                               [&](const std::string& skill) { return sameTool(Normalize(skill), about); });
  });
  if (const bool tool = !years.empty(); tool && isYesOrNo(options) && !rangeOf(question))
    return yesOrNo(asked, FactYearsWith, true);  // "Do you have experience with SAP?"
  if (years.empty()) {
    const std::set<std::string> title = titleAround(asked.question, about, asked.tongue);
    years = yearsIn(asked, [&](const profile::Experience& role) { return holdsTitle(role.Title, title); });
    if (const int field = fieldNamed(about); years.empty() && field >= 0)
      years = yearsIn(asked, [&](const profile::Experience& role) { return fieldOf(role.Title) == field; });
  }
  if (years.empty()) return years;
  if (options.empty())
    return asked.control.Type == "number" || (unitOf(Normalize(asked.question)) & 8)
               ? years
               : fmt::format("{} {}", years, inTongue("years", asked.tongue));
  const int chosen = chooseYears(years, options, question);
  return chosen < 0 ? "" : options[size_t(chosen)];
}

}  // namespace

std::vector<Subject> experienceSubjects() {
  return {
      {.intent = IntentYearsExperience,
       .key = "years_of_experience",
       .guesses =
           {{kind::anyButFile,
             "years+been employed, years+every job, years+workplace, years+began working, time in employment, "
             "ago+start working, anos de mercado, trajetoria+anos, total de anos, background+years, "
             "labour market, labor market, years+career, been a professional, work history+years, anos+comecou a "
             "trabalhar, anos+experiencias, "
             "anos+trabalhados, "
             "in the workforce, anos trabalhados, earning a living, "
             "years spent, years+jobs, years+positions, years+employers, anos+empregos, "
             "how experienced are you, "
             "part of the workforce, workforce+years, "
             "years since+first job, sum+experience, years+look back, "
             "working life, years+work so far, years+job market, years on the job, behind you, years+behind, "
             "experience+total, years+in work, anos+trabalho, how many years+spent, "
             "how many years+work, years+employment, anos+mercado de trabalho, working+years, how long have you been "
             "working, "
             "years of experience, years experience, years in a similar, years in similar, how long have you worked "
             "as, how "
             "long have you worked in, how long have you been working, tempo de atuacao, ha quanto tempo voce "
             "trabalha, ha "
             "quanto tempo trabalha, ha quanto tempo atua, ha quanto tempo voce atua, cuanto tiempo llevas trabajando, "
             "cuanta experiencia, quanta experiencia, years of professional experience, years of relevant experience, "
             "years of work experience, how many years, yoe, anos de experiencia, quantos anos, cuantos anos, "
             "tempo de experiencia, tempo+experiencia, tiempo+experiencia, years+experience, total experience, "
             "anos+experiencia, tiempo de experiencia, "
             "years+worked, overall+experience, length+career, total+carreira, tempo total, total years, "
             "carreira+tempo"},
            {kind::radio | kind::select | kind::combobox | kind::buttons,
             "=role related experience, =related experience, =relevant experience, =total experience, "
             "=experiencia relevante, =experiencia total, much+experience, =overall work experience, =work experience, "
             "=professional experience, =experiencia profissional, =experiencia profesional, =experiencia laboral"}},
       .words =
           {.also = shared::stated | shared::plain | shared::now | shared::trade | shared::numbers,
            .own = R"(how many much years year yrs number overall professional work working experience yoe whole_number
                    numbers_only career full_time worked in_total relevant related role similar area altogether
                    accumulated do_you_bring have_you_been_working job position least minimum_of more than plus quantos
                    anos ano tempo geral experiencia profissional trabalho carreira somente_numeros apenas_numeros
                    no_total ha quanto relevante acumulada somando atuacao atua atuando como trabalha voce_trabalha
                    cargo funcao funcoes similares semelhante semelhantes pelo_menos no_minimo mais cuantos tiempo
                    profesional laboral solo_numeros trabajo en_total cuanto sector totales llevas_trabajando funciones
                    puesto puestos al_menos como_minimo mas have_you_worked worked_in_all in_all all_told
                    altogether_worked length years_worked since professionally throughout tempo_total ao_todo
                    trayectoria carrera of_full_time workforce employed have_you_been full_years
                    years_of_experience_in_total experienced ao_longo_da acumula mercado_de_trabalho no_mercado
                    en_el_mercado_laboral acumulas your_studies since_university up_to_now until_now after_university
                    how_long_have_you_been_working long for_how_many for_how_many_years employment years_in_employment
                    in_your_life so_far up_to_today de_mercado tempo_de_mercado de_vida_profissional vida_profissional
                    combined paid spent working_life length_of_your_working_life behind market since_when when
                    have_you_been_in_employment give_the_number_of_years under_your_belt belt adult_life trabalhando
                    ja_trabalhou trabalhou de_trabalho sum look_back look_back_on can_you_look_back_on first earning
                    your_own_money earning_your_own_money money part_of_the_workforce jobs years_of_jobs had
                    have_you_done gained have_you_gained add add_up taken together all_employers employers positions
                    whole whole_years counting counting_all count counting_everything across make makes roles every_job
                    all_your_jobs full_time_work working_years completed complete entire total of_work some soma
                    todos_os_empregos empregos empregadores juntos juntas junto completos inteiros contando
                    todas_as_experiencias experiencias no_conjunto de_carreira acumulou backend_engineering
                    back_end_engineering frontend_engineering front_end_engineering front_end frontend tick_yes
                    yes_only_if yes_if yes_only sim_so sim_so_se sim_se sim_apenas_se marque_sim if_you_count
                    if_you_add trabalhados a_living earning_a_living since_your_first_job taking taking_all
                    experienced_are_you_in how_experienced_are_you_in since_you_started_working have_passed passed
                    gone_by bring along possess accumulate gathered collected got_under ativos ativa vividos
                    de_atividade atividade completou completa computed count_up reunir reune reunidos labour labor
                    lasted last_so_far only cv resume history comecou comecou_a_trabalhar somam curriculo
                    no_seu_curriculo duration full_length spans span covers cover stretch stretches running going
                    active entire_working_life internships including_internships incluindo_estagios sem_estagios dura
                    durou durado conta contam somariam somados inteira vida_inteira trabalhando_no_total
                    years_ago_did_you_start_working did_you_start_working included all_jobs counted lot background
                    trajetoria total_de_anos amount in_which kindly_state queira please_state_the state_how state_the
                    state_your aside bring_to_our_team to_our_team our_team in_the_workplace workplace
                    since_you_began_working began_working is_it_since time ate_hoje ate_agora time_in_employment usage
                    say estimate roughly_how approximately experience_are_on_your began you_began you_began_your
                    to_date professions experiencia_total_em_anos numero numero_de since_you_left_school left_school
                    you_left_school since_leaving_school since_graduating since_graduation since_you_graduated round
                    nearest to_the_nearest_year nearest_year round_up round_down rounded arredonde part_time
                    include_part_time_work desde_a_formatura not_counting not_including excluding leaving_out
                    do_not_count dont_count do_not_include dont_include sem_contar sem_incluir nao_conte nao_inclua
                    exceto excluindo desconsidere sem_considerar student_jobs part_time_jobs volunteering
                    volunteer_work summer_jobs estagios estagio trabalho_voluntario voluntariado)",
            .names =
                R"(years_of experience worked working_life been_working employment career years_in experiencia trabalha
                    carreira trabajando mercado_de_trabalho job_market in_work behind_you anos_de_trabalho
                    part_of_the_workforce workforce anos_trabalhados earning_a_living trabalhados labour_market
                    labor_market a_professional work_history comecou_a_trabalhar did_you_start_working anos_de_mercado
                    trajetoria youve_been_employed time_in_employment counting_every_job in_the_workplace began_working)",
            .needs =
                R"(years year yrs long anos ano tempo tiempo experience experienced experiencia career carreira
                    carrera yoe since length trayectoria)",
            .other =
                R"(current present atual actual experience_are experience_is are_you_currently are_you_in are_you_now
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
            .own =
                R"(how many much years year yrs experience professional professionally work working hands_on used using
                    use worked worked_with experience_with number total commercial quantos anos ano experiencia tempo
                    usa trabalha trabalhou profissional cuantos llevas usando trabajando profesional long how_long
                    longer least more_than or_more minimum plus ha pelo_menos ou_mais mais_de al_menos o_mas mas_de
                    for_more_than over production commercially development programming programmed coding coded jobs job
                    years_of_use experience_in experience_using practical practice active real_world industry
                    for_how_many software tool utiliza utilizou voce_trabalha_com programa programou meses pratica
                    pratico profissionalmente no_trabalho quanto_tempo de_experiencia tempo_de_experiencia acumula atua
                    atuacao conta spent three_or_more two_or_more five_or_more under under_your_belt belt written
                    writing for_a_living living languages language has_go_been have_under your_experience do_you_bring
                    uso escreveu had daily dia_a_dia ate_hoje day_to_day day held did spend most most_of offer show
                    demonstrate prove bring behind them someone somebody together all_employers employers so_far
                    your_day your_time meet_this requirement candidates applicants anyone only_if involve involving
                    in_your_jobs in_your_work counting actively hands regularly solid demonstrable proven candidato
                    alguem procuramos comprovar comprovada demonstrar ofereca trazer somando regularmente efetivamente
                    tick_yes yes_only_if yes_if yes_only sim_so sim_so_se sim_se sim_apenas_se marque_sim done part add
                    up say vivencia como usou passed dedicated dedicou dedica dedicados domain domina mexe mexeu
                    practise practised practiced exposure actual accumulated gathered gotten possess requisito atende
                    atendes exigimos exige comprova comprovados solidos know_how user daily_basis wed_be since only
                    paid_only paid_work_only our_developers developers_need developers_use developers_who
                    developers_with need needs our_engineers engineers_need engineers_use engineers_who engineers_with
                    team needed every_day all_day knowledge skill skills proficiency background level constantly
                    heavily heavy in_practice de_uso utilizacao utilizando lidando lida lidou conhecimento dominio
                    built reports our_data your_data with_data managing_data amount curriculo ja usamos dias
                    todos_os_dias fit do_you_fit dashboards queries systems applications services products based stack
                    runs run rely heavily_on relatorios sistemas feitos construidos kindly_state queira
                    please_state_the state_how state_the state_your runs_on asks equipe time ele handling managing_data
                    operating operated usage full full_years describes querying query databases developed developing
                    develop cv resume look_back look_back_on consider people with_five apps of_your_career involved
                    do_you_know include includes area areas sector segment field fields occupation occupations related
                    closely related_field similar_role similar role roles profession setting environment no_less_than
                    nao_menos_de setor segmento ramo areas_afins afins correlatas correlata funcao funcoes cargo cargos
                    any_module qualquer_modulo module modules modulo modulos whether daily_use building build been_a
                    been_an voce_atua_como atuas atuando doing ou_armazenagem ou_estoque ou_inventario ou_logistica
                    ou_suprimentos or_warehousing or_warehouse or_inventory or_logistics or_supply_chain
                    or_distribution no_minimo ao_menos minimum_of minimo minima experiencia_minima our_backend whole
                    whole_years complete_years completos anos_completos inteiros sao programando round nearest
                    nearest_year to_the_nearest_year rounded arredonde not_counting not_including excluding leaving_out
                    do_not_count dont_count do_not_include dont_include sem_contar sem_incluir nao_conte nao_inclua
                    exceto excluindo desconsidere sem_considerar internships student_jobs part_time_jobs volunteering
                    volunteer_work summer_jobs estagios estagio trabalho_voluntario voluntariado)",
            .needs =
                R"(years year yrs anos ano how_long quanto_tempo tempo_de_experiencia cuanto_tiempo how_much_experience
                    experience_with experience_in experience_using experiencia_com experiencia_em usage experience
                    experiencia)",
            .other =
                R"(old degree school lived managed graduated finish obtained formou per salary pay happy abroad
                    english imagine accept aceita fine agree satisfied right gained)"},
       .tell = yearsWith},
  };
}

}  // namespace quillon::answers
