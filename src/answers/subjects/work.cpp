#include <algorithm>
#include <set>

#include "answers/companies_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/options_internal.h"
#include "answers/subjects_internal.h"
#include "answers/titles_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

// What he does, since when, and what he did before.
namespace quillon::answers {
namespace {

// "Acme is a client of ours. What is your position there?": not the company that he works for.
bool ofAnotherCompany(const Asked& asked) {
  static const Phrases there{"there",     "in it",        "that company",  "that employer", "that organisation",
                             "that bank", "essa empresa", "nessa empresa", "dessa empresa", "nela",
                             "nele",      "trabalha la",  "cargo la",      "funcao la",     "comecou la",
                             "entrou la"},
      his{"your", "you",   "current", "present", "now",  "today", "seu",
          "sua",  "atual", "hoje",    "agora",   "voce", "tu",    "actual"};
  return there.in(Normalize(asked.question)) && !asked.beside.empty() && !his.in(Normalize(asked.beside));
}

const profile::Experience* onlyCurrentRole(const profile::Profile& profile) {
  const auto& roles = profile.Experience;
  const auto current = std::ranges::find(roles, true, &profile::Experience::Current);
  if (current == roles.end() || std::ranges::count(roles, true, &profile::Experience::Current) > 1) return nullptr;
  return &*current;
}

std::string employmentStatus(const Asked& asked) {
  const auto& roles = asked.profile().Experience;
  if (std::ranges::none_of(roles, &profile::Experience::Current)) return "";
  static const Phrases works{"employed",  "working",     "in work",  "have a job", "in employment", "empregado",
                             "empregada", "trabalhando", "trabalho", "empleado",   "empleada",      "trabajando"},
      himself{"self", "own", "not", "dont", "no", "nao", "autonomo", "propria", "propio", "cuenta", "looking"};
  return onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    return works.in(normal) && !himself.in(normal);
  });
}

std::string employed(const Asked& asked) {
  const auto& roles = asked.profile().Experience;
  if (std::ranges::none_of(roles, &profile::Experience::Current)) return "";
  static const Phrases without{"out of work",  "jobless",       "between jobs", "sem emprego", "sin empleo",
                               "unemployed",   "desempregado",  "desempregada", "desempleado", "desempleada",
                               "without work", "without a job", "sem trabalho"};
  // "Do you work for Acme?" asks for a colleague, "Would you be leaving a job to join Acme?" doesn't.
  static const Phrases leaving{"leaving", "leave", "join"};
  if (!companyIn(asked.question, asked.known.job.Company).empty() && !leaving.in(Normalize(asked.question))) return "";
  const std::string said = yesOrNo(asked, FactEmployed, !without.in(Normalize(asked.question)));
  return said.empty() ? employmentStatus(asked) : said;
}

int chooseTitle(std::string_view value, const OptionTexts& options, std::string_view question) {
  const std::set<std::string> own = titleWords(value);
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i)
    if (!own.empty() && titleWords(options[i]) == own) {
      if (found >= 0) return chooseLabel(value, options);
      found = int(i);
    }
  return found >= 0 ? found : chooseExactly(IntentCurrentTitle, value, options, question);
}

std::string roleOf(const Known& known, std::string profile::Experience::*part) {
  const auto& roles = known.profile().Experience;
  if (roles.empty()) return "";
  const auto current = std::ranges::find(roles, true, &profile::Experience::Current);
  return (current == roles.end() ? roles.front() : *current).*part;
}

// "Current company and title"
std::string currentJob(const Asked& asked) {
  const profile::Experience* const role = onlyCurrentRole(asked.profile());
  return role && typesText(asked.control) ? fmt::format("{}, {}", role->Company, role->Title) : "";
}

// "In which month did you start your current job?"
std::string jobStart(const Asked& asked) {
  if (ofAnotherCompany(asked)) return "";
  const profile::Experience* const role = onlyCurrentRole(asked.profile());
  if (!role || role->Start.size() < 7) return "";
  // "When did you start at Acme?" on Acme's own form
  const std::string& employer = asked.known.job.Company;
  if (!companyIn(asked.question, employer).empty() && !sameCompany(role->Company, employer)) return "";
  if (!asked.control.Options.empty()) {
    const OptionTexts options = Labels(asked.control.Options);
    const int chosen = ChooseOption(role->Start.substr(0, 4), options);
    return chosen < 0 ? "" : options[size_t(chosen)];
  }
  if (!typesText(asked.control)) return "";
  if (asked.control.Type == "date") return role->Start.substr(0, 7) + "-01";  // it takes no month alone
  static const Phrases monthFirst{"mm yyyy", "mm aaaa", "month year", "mes ano", "mes e ano"};
  const auto [year, month, both] = text::cut(role->Start, "-");
  const bool turned = both && monthFirst.in(Normalize(fmt::format("{} {}", asked.all, asked.control.Placeholder)));
  return turned ? fmt::format("{}/{}", month, year) : role->Start;
}

// How long he has been in his company, when he has had one position there.
std::string tenure(const Asked& asked) {
  static const Phrases time{"long",     "year",   "years",       "month",      "months",    "time",   "tenure",
                            "duration", "length", "since",       "ano",        "anos",      "mes",    "meses",
                            "tempo",    "tiempo", "antiguidade", "antiguedad", "seniority", "service"};
  if (!time.in(Normalize(asked.question)) || ofAnotherCompany(asked)) return "";
  const profile::Experience* const role = onlyCurrentRole(asked.profile());
  if (!role || role->Start.size() < 7) return "";
  static const Phrases position{"role", "position", "cargo", "funcao", "posicao", "puesto"};
  if (!position.in(Normalize(asked.question)))
    for (const profile::Experience& other : asked.profile().Experience)
      if (&other != role && sameCompany(other.Company, role->Company)) return "";
  const auto year = text::integer(std::string_view(role->Start).substr(0, 4)),
             month = text::integer(std::string_view(role->Start).substr(5, 2));
  const std::string today = asked.candidate().now.utc().rfc3339();
  if (!year || !month) return "";
  const int64_t months =
      (*text::integer(today.substr(0, 4)) - *year) * 12 + *text::integer(today.substr(5, 2)) - *month;
  if (months < 0) return "";
  if (!asked.control.Options.empty()) {
    const OptionTexts options = Labels(asked.control.Options);
    int chosen = ChooseOption(fmt::format("{}.5 years", months / 12), options);
    if (chosen < 0) chosen = ChooseOption(fmt::format("{} years", months / 12), options);  // "1 to 4", "5 or more"
    return chosen < 0 ? "" : options[size_t(chosen)];
  }
  const uint32_t unit = unitOf(Normalize(asked.question));
  if (unit == 4) return std::to_string(months);
  if (unit == 0 && months >= 24 && asked.control.Type != "number" && asked.control.Type != "date")
    return fmt::format("{} {}", months / 12, inTongue("years", asked.tongue));
  return unit == 8 && months >= 12 ? std::to_string(months / 12) : "";
}

// The last position that he left, when he changed his company then.
const profile::Experience* previousRole(const profile::Profile& profile) {
  const profile::Experience* last = nullptr;
  for (const profile::Experience& role : profile.Experience)
    if (!role.Current && !role.End.empty() && (!last || role.End > last->End)) last = &role;
  const profile::Experience* const current = onlyCurrentRole(profile);
  return last && current && !sameCompany(last->Company, current->Company) ? last : nullptr;
}

// Who has had one position only may say so where that is offered.
std::string neverAnother(const Asked& asked) {
  static const Phrases none{"only one employer", "only one job",      "first job",        "no previous",
                            "only had one",      "never had",         "nunca tive",       "primeiro emprego",
                            "so tive um",        "apenas um",         "nenhuma anterior", "not had another",
                            "no former",         "no other employer", "nao tive outro",   "my first"};
  if (asked.profile().Experience.size() != 1) return "";
  return onlyOption(asked.control, [&](const std::string& normal, const std::string&) { return none.in(normal) != 0; });
}

std::string previousCompany(const Asked& asked) {
  const profile::Experience* const role = previousRole(asked.profile());
  if (!role) return neverAnother(asked);
  if (asked.control.Options.empty()) return role->Company;
  return onlyOption(asked.control,
                    [&](const std::string&, const std::string& label) { return sameCompany(label, role->Company); });
}

std::string previousTitle(const Asked& asked) {
  const profile::Experience* const role = previousRole(asked.profile());
  if (!role) return neverAnother(asked);
  if (asked.control.Options.empty()) return role->Title;
  const OptionTexts options = Labels(asked.control.Options);
  const int chosen = chooseTitle(role->Title, options, asked.question);
  return chosen < 0 ? "" : options[size_t(chosen)];
}

// "Position", and beside it "You are applying for": one that he would like, and not the one that he has.
Value present(const Asked& asked, std::string_view intent) {
  static const Phrases wished{"applying for",  "apply for",  "applied for",   "you want", "you would like", "youd like",
                              "in five years", "candidata",  "candidatar",    "deseja",   "desejado",       "desejada",
                              "pretende",      "pretendido", "se candidatou", "gostaria"},
      his{"current", "present", "atual", "actual"};
  const bool other = wished.in(Normalize(asked.all)) && !his.in(Normalize(asked.all));
  return other || ofAnotherCompany(asked) ? Value() : asked.known.general(intent);
}

// ---- words --------------------------------------------------------------------------------------------------------

// How forms ask for the job that he has, or had last.
constexpr std::string_view ofPresentJob = R"(
  company employer most_recent current_or_last current_or_most_recent name work latest empresa nome mais_recente
  trabalhando mas_reciente recent or_most_recent or_last ultimo called como_se_chama se_chama employed empregado
  employment trabalhas a_trabalhar kindly_state queira please_state_the state_how state_the if_unemployed
  if_currently_unemployed if_between_jobs if_youre_between_jobs if_you_are_between_jobs se_estiver_desempregado
  se_estiver_desempregada caso_esteja_desempregado caso_esteja_desempregada se_desempregado or_your_last_one
  your_last_one last_one or_the_last_one current_or_previous previous_or_current current_previous previous_current
  atual_ou_anterior atual_anterior current_or_former if_not if_youre_not if_you_are_not if_you_arent se_nao_estiver
  caso_nao_esteja se_nao_esta se_nao_estiveres working empregada
)";

// How they ask for the one before it.
constexpr std::string_view ofPreviousJob = R"(
  previous company employer before_your_current_one empresa empregador anterior entidade_patronal ultima previously
  prior former last earlier before before_joining joined job organisation organization firm business name where who
  work worked were was current present now today not_the_present_one not_the_current_one not_your_current_one
  apart_from_your_present apart_from_your_current apart_from other_than_your_current besides_your_current most_recent
  employed leave left did immediately directly second_last second_to_last anteriormente antes empregadora nome ultimo
  trabalhou trabalhava trabalhaste onde atual emprego trabalho penultima penultimo exceto_a_atual sem_contar_a_atual
  que_nao_a_atual passada passado imediatamente esteve estava foi era tinha join called past had kindly_state queira
  please_state_the state_how state_the
)";

// "Company", and below it "Current or most recent position": the company where he has it.
std::string_view companyOf(std::string_view english, std::string_view portuguese) {
  constexpr std::string_view jobs = "position job role employment post";
  constexpr std::string_view cargos = "cargo emprego trabalho do_cargo do_emprego do_trabalho da_posicao da_funcao";
  return together(
      {pairsOf("company employer organization organisation company_name employer_name", pairsOf(english, jobs)),
       pairsOf("empresa empregador entidade_patronal nome_da_empresa", pairsOf(cargos, portuguese))});
}
std::string_view companyOfPresent() {
  static const std::string_view phrases = companyOf(
      R"(current present most_recent latest last current_or_most_recent current_or_last current_or_latest
                    last_or_current your_current your_present your_most_recent your_current_or_most_recent
                    your_current_or_last of_your_current of_your_present of_your_most_recent
                    of_your_current_or_most_recent)",
      "atual mais_recente ultimo atual_ou_mais_recente atual_ou_ultimo atual_ou_ultima");
  return phrases;
}
std::string_view companyOfPrevious() {
  static const std::string_view phrases =
      companyOf("previous prior former your_previous of_your_previous of_your_former", "anterior");
  return phrases;
}

// ---- learning -----------------------------------------------------------------------------------------------------

std::optional<std::string_view> learnRole(Given& given) {
  return given.profile.Experience.empty() ? std::nullopt : std::optional(given.forThisForm());
}

}  // namespace

std::vector<Subject> workSubjects() {
  return {
      {.intent = IntentCurrentCompany,
       .traits = trait::inProfile,
       .guesses =
           {{kind::anyButFile,
             "=currently working for, =working for, =i work for, company+be leaving, employer+be leaving, "
             "company+belong, company+working, trabalhando para quem, who pays you, company+employed, trabalha onde, "
             "employer+join us, place of employment, employer+at the time, employs you, onde+empregado, para quem voce "
             "trabalha, para quem trabalha, whos your employer, empregador atual, nome do seu empregador, employed at, "
             "empresa voce esta, for whom, pays your salary, which firm, company youre with, employers name, whom do "
             "you work, workplace, quem paga, employed+where, who are you working for, where are you working, "
             "where+work now, working for right now, trabalha hoje+onde, current company, current or last company, "
             "most recent company, =company, =employer, =organization, =organisation, =current organization, empresa "
             "atual, =empresa, empresa actual, currently work for, where do you work, where do you currently work, "
             "currently work at, present employers, current employers, present company, employer name, onde voce "
             "trabalha, onde trabalha, empresa em que, en que empresa, empresa en la que trabajas, atual empregador, "
             "donde trabajas, entidade patronal, empresa+trabajas actualmente, empleador actual, who+work for, who "
             "employs, company+work, employer+current, employed by, present+employer, employer+recent, who+your "
             "employer, empresa+trabalha, quem+empregador, ultima empresa, ultimo empleador, entidade empregadora",
             "", aboutWork}},
       .words = {.also = shared::stated | shared::now | shared::self,
                 .own = together(
                     {ofPresentJob, companyOfPresent(), R"(organization organisation current_last or_last_company
                    or_last_employer current_last_company current_last_employer present_or_last last_or_current
                    employers companys where who where_are_you_working which_company empregador onde trabalha
                    entidade_patronal entidade_empregadora empregadora actual_o_mas_reciente empleador compania nombre
                    donde trabajas trabaja en_que_empresa who_do_you_work_for employs business firm workplace
                    place_of_work negocio company_name_current currently_employed_by whom present_or_most_recent
                    latest_employer local_de_trabalho quien_es lugar_de_trabajo current_place ultima
                    working_for_right_now people_you_work_for organisation_do_you_work_for company_you_work_for_today
                    pays who_pays_your_salary salary company_youre_with with_at_the_moment whos
                    where_are_you_employed_today quem ultima_empresa application time place_of_employment
                    name_of_company company_name engaged employing esta_a_trabalhar estas_a_trabalhar da_entidade
                    empregas emprega colabora colaboras leaving join you_would_leave youd_leave belong stand_for
                    currently_working_for em_que_trabalhou onde_trabalhou business_you_work last_current
                    last_current_company ou_trabalhou ou_trabalhou_por_ultimo company_name_of_your
                    current_or_previous_employer current_or_previous_company previous_or_current_employer
                    previous_or_current_company current_previous_employer current_previous_company
                    previous_current_employer previous_current_company current_or_former_employer
                    current_or_former_company if_self_employed if_self_employed_write_self_employed
                    if_youre_self_employed write_self_employed self_employed)"}),
                 .names =
                     R"(employer company firm employs employed_by work_for place_of_work workplace empresa empregador
                    empleador where_are_you_currently_employed where_are_you_employed who_are_you_working_for
                    where_are_you_working where_do_you_work onde_trabalha onde_voce_trabalha for_whom
                    who_pays_your_salary para_quem_voce_trabalha para_quem_trabalha onde_voce_esta_empregado
                    place_of_employment organization organisation who_pays_you trabalha_onde currently_working_for
                    business_you_work)",
                 .other =
                     R"(from_most from_current from_last from_present there first_position first_role primeiro_cargo
                    our_companies nossas_empresas work_from working_from trabalha_de trabajas_desde what_does industry
                    sector what_do_you_do o_que_voce_faz que_haces company_and_title employer_and_title
                    company_and_job title_and_company title_and_employer company_and_position employer_and_position
                    company_and_role position_and_company role_and_company role_and_employer position_and_employer
                    employer_and_role employer_and_job empresa_e_cargo cargo_e_empresa empresa_e_funcao
                    funcao_e_empresa employer_from company_from employer_since company_since)"},
       .profile = [](const Known& known) { return roleOf(known, &profile::Experience::Company); },
       .value = [](const Asked& asked) { return present(asked, IntentCurrentCompany); },
       .learn = learnRole},
      {.intent = IntentCurrentTitle,
       .traits = trait::inProfile,
       .guesses =
           {{kind::anyButFile,
             "=current designation, designation, doing at the moment, position called, role+play, which "
             "position+employed, which role+employed, what job+currently, job+currently have, call your job, as what "
             "do you work, trabalha como o que, as what are you employed, employed as, role called, title+working for, "
             "title+employer, job do you do, your job right now, =current function, current function, do you work as, "
             "job you hold, working as, your job at the moment, what is your job, business card, job called, in what "
             "capacity, capacity+employed, position held, current position, title today, posicao atual, role at the "
             "moment, your role, cargo, funcao hoje, most recent title, =title, =job title, =position, =cargo, puesto "
             "actual, posicion actual, =puesto, funcao atual, =current job, most recent job title, current job, "
             "present position, present job, ocupacao atual, your profession, sua profissao, tu profesion, =profissao, "
             "=profesion, job title at your, puesto+ocupas, =occupation, current occupation, ocupacion actual, "
             "profissao atual, profesion actual, de que trabajas, trabajo actual, job title+today, current+title, "
             "current+role, present+title, present+role, title+hold, position+hold, role+hold, work as+currently, "
             "job+title+now, puesto+actualmente, ultimo puesto",
             "", aboutWork}},
       .words = {.also = shared::stated | shared::now | shared::self,
                 .own = together(
                     {ofPresentJob, R"(or_last_job or_last_role current_last_job current_last_role current_title title
                    current_position current_role job present_position present_role position role occupation
                    profession most_recent_position most_recent_role cargo ocupa funcao profissao ocupacao
                    em_sua_empresa_atual puesto ocupas posicion profesion ocupacion de_que_trabajas what_is_your_role
                    designation function exerce exercida desempenha desempenas do_you_work_as do_you_do_for_a_living
                    trabalha_como trabajas_como position_do_you_currently_hold hold for_a_living earn_your_living
                    posicao post official what_is_your_job business_card what_does_your_business_card_say say card
                    your_business_card capacity in_what_capacity held o_que_voce_faz faz_hoje o_que_voce_faz_hoje
                    working_as what_are_you_working_as carry job_you_hold_now at_your_company under where_you_work_now
                    where_you_work where_you_are_now employed_as_what stands contract job_description position_title
                    role_title cargo_que_ocupa desempenhas designacao titulo categoria_profissional empregado_como
                    what_does_it_say trabalha_como_o_que como_o_que in_which_position in_which_role call they_call
                    do_they_call ocupado ocupada exercido desempenhado play position_called role_called how_is doing
                    doing_at_the_moment occupy occupied appears appear written describe_your_job_title
                    current_employer exact precise full ocupou ocupava exerceu exercia desempenhou chamado chamada
                    como_e_chamado como_e_chamada ou_a_ultima como_consta como_consta_no consta contrato no_linkedin
                    on_linkedin on_your_linkedin titulo_do current_or_previous_job current_or_previous_title
                    current_or_previous_position current_or_previous_role current_or_previous_job_title
                    previous_or_current_job previous_or_current_title previous_or_current_position
                    previous_or_current_role previous_or_current_job_title current_previous_job current_previous_title
                    current_previous_position current_previous_role current_previous_job_title previous_current_job
                    previous_current_title previous_current_position previous_current_role previous_current_job_title
                    current_or_former_job current_or_former_title current_or_former_position current_or_former_role
                    current_or_former_job_title no_details no_description without_details just_the_title
                    only_the_title sem_detalhes so_o_cargo)"}),
                 .names =
                     R"(title role position occupation cargo funcao puesto profissao ocupacao profesion your_function
                    for_a_living posicao post business_card in_what_capacity what_is_your_job whats_your_job
                    working_as do_you_work_as job_you_hold employed_as what_job do_they_call your_job_at designation
                    currently_work_as)",
                 .other = together({companyOfPresent(), R"(in_it would_your desired applying for_this_position
                    for_this_role company_and_title employer_and_title company_and_job title_and_company
                    title_and_employer company_and_position employer_and_position company_and_role
                    position_and_company role_and_company role_and_employer position_and_employer employer_and_role
                    employer_and_job empresa_e_cargo cargo_e_empresa empresa_e_funcao funcao_e_empresa
                    name_of_the_company company_name name_of_company name_of_your_company which_company what_company
                    nome_da_empresa nome_da_sua_empresa)"})},
       .profile = [](const Known& known) { return roleOf(known, &profile::Experience::Title); },
       .value = [](const Asked& asked) { return present(asked, IntentCurrentTitle); },
       .choose = chooseTitle,
       .learn = learnRole},
      {.intent = FactEmployed,
       .traits = trait::inProfile,
       .words = {.also =
                     shared::open | shared::employer | shared::stated | shared::plain | shared::now | shared::closed,
                 .own = R"(employed unemployed status best_describes working have_a_job job employment in_work
                    empregado empregada trabalhando trabalha trabalho emprego trabalhas empleado empleada trabajando
                    trabajas trabajo empleo paid are_you_in do_you_currently_have currently_have_a_job
                    currently_working paid_work is_there out_of_work between_jobs sem_emprego sin_empleo encontra_se
                    se_encontra trabalhar neste_momento_tem out_of_a_job at_present do_you_work have_work any_job
                    ativa com_carteira_assinada vinculo empregaticio em_atividade time working_full_time full_time
                    part_time hold leaving join anywhere in_a_job active ativo empregos atividade remunerada somewhere
                    earning checking work_at_the_moment working_at_the_moment employer contract employed_at_present
                    employed_at_the_moment employed_at_this_moment employed_at_this_time working_at_present
                    working_at_this_time work_at_this_time holding still algum algum_emprego alguma any employed_right
                    work_at_present work_at_this_moment your_own_job continua em_um_emprego num_emprego earning_money
                    anybody employing or_not right_now_or_not no_momento_trabalha retired stand trabalha_no_momento
                    trabalha_neste_momento about talk do_you_currently_work currently_work salary something_else else
                    atividade_profissional alguma_atividade_profissional employed_by_any_company employed_by_any
                    any_company by_a_company employed_by_a_company payroll on_a_payroll work_for_anyone for_anyone
                    anyone time_of_applying at_the_time_of_applying while_applying when_applying whether
                    applying_for_this_role applying_for_this_job do_you_work_for_anyone do_you_work_for_anybody clt pj
                    clt_pj_ou_autonomo self_employment this_includes includes freelance)",
                 .needs = R"(tienes_trabajo tienes_empleo have_a_job tem_trabalho unemployed desempregado desempregada
                    paid_employment out_of_work jobless between_jobs sin_empleo desempleado desempleada employed
                    working in_employment in_work empregado empregada trabalhando trabalha empleado empleada
                    trabajando trabajas esta_a_trabalhar estas_a_trabalhar hold_a_job got_a_job job_at_present
                    have_work emprego na_ativa carteira_assinada vinculo_empregaticio have_employment is_there_a_job
                    job_youd_be_leaving in_a_job atividade_remunerada do_you_work paid_work is_there_an_employer
                    under_contract have_an_employer holding_a_job employing_you leaving_a_job do_you_currently_work
                    have_current_employment active_employment earning_a_salary atividade_profissional
                    have_a_current_employer got_employment on_a_payroll)",
                 .other =
                     R"(there trabalha_la trabalhas_la trabalhando_la empregado_la empregada_la ali nele nela nisso
                    that_company that_employer that_organisation that_organization that_bank essa_empresa
                    nessa_empresa dessa_empresa employed_part_time working_part_time employed_full_time have_you_been
                    been_unemployed ficou has_estado do_you_work_for are_you_employed_by currently_employed_by work_at
                    employed_at employed_with working_for working_at trabalha_na trabalha_no trabalha_para work_here
                    work_full_time work_part_time for_us with_us aqui conosco connosco in_which at_which for_which
                    by_which as_what em_qual em_que_cargo what_as company_are from since until to_date_from date desde
                    start end started)"},
       .tell = employed},
      {.intent = FactCurrentJob,
       .traits = trait::inProfile,
       .words = {.also = shared::now,
                 .own = R"(company employer organisation organization job title position role empresa empregador cargo
                    funcao name nome most_recent latest)",
                 .needs = R"(company_and_title employer_and_title company_and_job title_and_company title_and_employer
                    company_and_position employer_and_position company_and_role position_and_company role_and_company
                    role_and_employer position_and_employer employer_and_role employer_and_job empresa_e_cargo
                    cargo_e_empresa empresa_e_funcao funcao_e_empresa)"},
       .tell = currentJob},
      {.intent = FactTenure,
       .traits = trait::inProfile,
       .words = {.also = shared::stated | shared::now,
                 .own = R"(how long many years months have_you_been have_you_worked worked working company employer job
                    time position ha quanto quantos tempo meses anos trabalha empresa emprego trabalho antiguedad
                    cuanto cuantos cuanta tiempo llevas empleo trabajo trabajas current_position current_role role
                    full complete completed whole completos inteiros completed_years present_company present_employer
                    present_job trabalhas number present_role your_present_role spent current_post post under casa
                    no_seu cargo held at_your_present where_you_work_now where_you_work employment in_your_present
                    ficou_na length service tenure seniority antiguidade employed doing served had where_you_are_now
                    where_you_are since_how_long duration kindly_state queira please_state_the state_how state_the)",
                 .needs = R"(current_company current_employer current_job present_employer empresa_atual emprego_atual
                    trabalho_atual empresa_actual empleo_actual trabajo_actual actual_empresa current_position
                    current_role cargo_atual puesto_actual present_company present_job present_position emprego_actual
                    present_role tempo_de_casa current_post your_role have_you_held in_your_job where_you_work_now
                    where_you_are_now duration_of_your_current duration_of_your_present current_employment
                    present_employment)",
                 .other = R"(experience experiencia empresa_atual_tem existe company_exist)"},
       .tell = tenure},
      {.intent = FactEmploymentStatus,
       .traits = trait::inProfile,
       .words =
           {.also = shared::now,
            .own = R"(employment status situation professional work job describes situacao profissional emprego
                    situacion laboral profesional employed working occupation empregado empregada trabalhando
                    ocupacional best better fits match closest applies apply stand where_do_you_stand unemployed
                    retired student market else something_else or_not employed_or_not time application)",
            .needs =
                R"(employment_status current_situation work_status job_status situacao_profissional situacion_laboral
                    situacion_profesional employment_situation situacao_de_emprego situacao_laboral work_situation
                    working_situation job_situation professional_situation professional_status occupational_status
                    status_of_employment status_on_the_job_market where_do_you_stand your_status
                    situation_on_the_job_market your_situation_on situacao_atual)"},
       .tell = employmentStatus},
      {.intent = FactPreviousCompany,
       .traits = trait::inProfile,
       .words =
           {.own = together({ofPreviousJob, companyOfPrevious(), R"(take_the_job before_your_current_employer
                    antes_da_atual nombre_de_la antes_de_la_actual your_current_role your_present_role
                    your_current_position your_present_position current_position current_role whom veio quem vinha
                    came estavas workplace use used_to paying deixou entrar come when_you_joined working
                    in_your_previous_job empregava empregou before_your_job your_job_now place you_left_for)"}),
            .needs = R"(previous anterior antes_da_atual antes_de_la_actual prior former apart_from other_than besides
                    not_the_present_one not_the_current_one second_last second_to_last anteriormente penultima
                    penultimo sem_contar_a_atual exceto_a_atual before_your before_the_current before_the_present
                    before_the_one before_this before_joining before_you_joined before_that_one antes_do_atual
                    antes_da_empresa antes_do_emprego antes_deste antes_desta antes_de_entrar did_you_leave previously
                    past you_left_to_join deixou_para_entrar did_you_come_from you_left_for)",
            .other =
                R"(former_name former_names former_last former_surname previous_name previous_names previous_surname
                    nome_anterior nomes_anteriores have_you_worked have_you_ever have_you_previously did_you_enjoy
                    worked_for_us worked_here title job_title what_position which_position which_role what_role
                    voce_ja ja_trabalhou cargo funcao work_before_that did_you_do o_que_fazia o_que_voce_fazia
                    what_were_you did_you_work_as work_as worked_as work_as_at what_did_you_work como_o_que role
                    position post occupation hold did_you_hold previous_job prior_job former_job
                    emprego_anterior_cargo your_job was_your_job current_or_previous previous_or_current
                    current_previous previous_current atual_ou_anterior atual_anterior current_or_former)"},
       .tell = previousCompany},
      {.intent = FactPreviousTitle,
       .traits = trait::inProfile,
       .words = {.own = together({ofPreviousJob, R"(title position role held cargo funcao antes_do_atual puesto
                    antes_del_actual company_name employer_name nome_da de_entrar_na titles hold start occupation
                    profession designation posicao profissao ocupava exercia exerceu ocupou desempenhava como titulo
                    tinhas what_job_did_you_do job_did_you_do role_did_you_do what_were_you_employed_as
                    did_you_do_at_your what_did_you_do_at did_you_do_before_your_current_role
                    did_you_do_before_your_current_position took take exercida exercido post)"}),
                 .needs =
                     R"(previous anterior antes_do_atual antes_del_actual prior former apart_from other_than besides
                    not_the_present_one not_the_current_one second_last second_to_last anteriormente penultima
                    penultimo sem_contar_a_atual exceto_a_atual before_your before_the_current before_the_present
                    before_the_one before_this before_joining before_you_joined before_that_one antes_da_atual
                    antes_da_empresa antes_do_emprego antes_deste antes_desta antes_de_entrar did_you_leave past
                    previously title_did_you_have_before)",
                 .other = together({companyOfPrevious(), R"(former_name former_names former_last former_surname
                    previous_name previous_names previous_surname nome_anterior nomes_anteriores have_you_worked
                    have_you_ever have_you_previously did_you_enjoy which_company what_company which_employer
                    company_name employer_name name_of who where voce_ja ja_trabalhou em_que_empresa qual_empresa
                    nome_da did_you_do o_que_fazia o_que_voce_fazia what_were_you company_called former_company_called
                    was_your_former_company was_your_previous_company was_your_last_company was_your_former_employer
                    was_your_previous_employer current_or_previous previous_or_current current_previous
                    previous_current atual_ou_anterior atual_anterior current_or_former)"})},
       .tell = previousTitle},
      {.intent = FactJobStart,
       .traits = trait::inProfile,
       .words = {.also = shared::employer | shared::stated | shared::now,
                 .own = R"(start started starting date month year when begin began job position role employer company
                    joined join quando data inicio comecou mes ano emprego trabalho cargo empresa cuando fecha
                    empezaste empleo trabajo puesto since desde work_at work_for trabalha trabalhas did with_us_not
                    start_of_your_current_job employment did_your_present_employment_begin
                    quando_comecou_no_emprego_atual worked since_which_year your_present_employer working was day
                    place place_of_work you_work_now leave come best_guess your_best_guess_is_fine guess fine
                    approximate approximately approx employed took_up take_up entered hired commence commenced
                    commencement beginning admissao entrou entrada ingressou contratado contratada primeiro_dia
                    iniciou iniciaste comecaste entraste exerce ocupa funcao held hold length how_long_ago ago joining
                    admitido admitida o_dia were foi job_began first move moved assumiu assumiste
                    qual_foi_o_seu_primeiro_dia where_you_work_now where_you_work kindly_state queira please_state_the
                    state_how state_the get become became employee comeco hire hiring take taken most_recent recent
                    latest last mais_recente ultimo ultima you_started_in your_current_or_most_recent post appointed)",
                 .needs =
                     R"(appointed_to inicio_no_seu_emprego inicio_no_seu_trabalho inicio_no_seu_cargo did_you_start
                    did_you_begin did_you_join comecou empezaste start_date_of_your_current start_date_of_your_present
                    inicio_no_emprego inicio_no_trabalho_atual inicio_no_cargo_atual inicio_do_emprego_atual
                    inicio_do_trabalho_atual inicio_na_funcao_atual did_your_current_job did_your_present_job
                    did_your_present_employment did_your_current_employment start_date_of_current
                    start_date_of_the_current start_date_current start_date_present start_date_in_current
                    current_job_start current_position_start current_role_start present_position_start
                    present_job_start was_your_first_day did_you_take_up did_you_enter were_you_hired did_you_commence
                    data_de_admissao data_admissao data_de_entrada entrou_na ingressou_na foi_contratado
                    foi_contratada voce_iniciou iniciou_no iniciou_na iniciou_sua entraste comecaste iniciaste
                    start_at_your_current start_with_your_current start_at_your_present start_with_your_present
                    begin_at_your_current begin_with_your_current you_started_your employer_start_date
                    company_start_date have_you_held start_date_at_your start_date_with_your start_date_in_your
                    began_your joined_your have_you_been_working_for date_joined inicio_na_empresa inicio_na_atual
                    inicio_na_sua since desde date_of_joining did_your_employment foi_admitido foi_admitida entrou_no
                    entrou_em start_of_current beginning_of_your start_of_your employment_began job_began
                    position_began role_began were_you_taken_on first_day_at_your_current first_day_at_your_present
                    first_day_in_your_current first_day_with_your_current first_day_in_your_present
                    did_you_first_start did_you_move_to_your_current did_you_move_to_your_present assumiu_o_cargo
                    assumiu_a_funcao assumiu_o_seu primeiro_dia_na_empresa primeiro_dia_no_emprego primeiro_dia_na_sua
                    did_it_begin did_it_start joined_current joined_present did_you_get_your_current
                    did_you_get_your_present did_you_become_an_employee current_employment_start
                    present_employment_start you_started_at_your_current you_started_at_your_present
                    you_started_with_your data_de_comeco iniciou_seu iniciou_o_seu iniciou_o_trabalho did_you_take_on
                    date_of_hire hire_date start_date_with_current start_date_at_current date_started
                    did_you_take_your starting_date_of_your starting_date_at_your starting_date_in_your you_started_in
                    employed_from employer_from company_from worked_there_from working_there_from you_took_up
                    took_up_your you_started_working ano_de_admissao mes_de_admissao)",
                 .other =
                     R"(could_you_start can_you_start would_you_start last_day first_day_with_us how_long how_many
                    which_company what_company which_employer what_employer who did_you_come come_from)"},
       .tell = jobStart},
  };
}

}  // namespace quillon::answers
