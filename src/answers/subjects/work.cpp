#include <algorithm>
#include <cmath>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learning_internal.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "answers/wording_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/answer_sheet.h"

// What he does, since when, and when he could begin something else.
namespace quillon::answers {
namespace {

const profile::Experience* onlyCurrentRole(const profile::Profile& profile) {
  const auto& roles = profile.Experience;
  const auto current = std::ranges::find(roles, true, &profile::Experience::Current);
  if (current == roles.end() || std::ranges::count(roles, true, &profile::Experience::Current) > 1) return nullptr;
  return &*current;
}

std::string employed(const Asked& asked) {
  const auto& roles = asked.profile().Experience;
  const bool works = std::ranges::any_of(roles, &profile::Experience::Current);
  static const Phrases without{"out of work", "jobless",      "between jobs", "sem emprego", "sin empleo",
                               "unemployed",  "desempregado", "desempregada", "desempleado", "desempleada"};
  return works ? yesOrNo(asked, FactEmployed, !without.in(Normalize(asked.question))) : "";
}

std::string employmentStatus(const Asked& asked) {
  const auto& roles = asked.profile().Experience;
  if (std::ranges::none_of(roles, &profile::Experience::Current)) return "";
  static const Phrases works{"employed", "empregado", "empregada", "trabalhando", "empleado", "empleada", "trabajando"},
      himself{"self", "own", "not", "autonomo", "propria", "propio", "cuenta"};
  return onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    return works.in(normal) && !himself.in(normal);
  });
}

std::string roleOf(const Known& known, std::string profile::Experience::*part) {
  const auto& roles = known.profile().Experience;
  if (roles.empty()) return "";
  const auto current = std::ranges::find(roles, true, &profile::Experience::Current);
  return (current == roles.end() ? roles.front() : *current).*part;
}

// "In which month did you start your current job?"
std::string jobStart(const Asked& asked) {
  const profile::Experience* const role = onlyCurrentRole(asked.profile());
  return role && typesText(asked.control) ? role->Start : "";
}

// How long he has been in his company, when he has had one position there.
std::string tenure(const Asked& asked) {
  const profile::Experience* const role = onlyCurrentRole(asked.profile());
  if (!role || role->Start.size() < 7) return "";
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
    const int chosen = ChooseOption(fmt::format("{}.5 years", months / 12), options);
    return chosen < 0 ? "" : options[size_t(chosen)];
  }
  const uint32_t unit = unitOf(Normalize(asked.question));
  if (unit == 4) return std::to_string(months);
  return unit == 8 && months >= 12 ? std::to_string(months / 12) : "";
}

// The last position that he left.
std::string previous(const Asked& asked, std::string profile::Experience::*part) {
  const profile::Experience* last = nullptr;
  for (const profile::Experience& role : asked.profile().Experience)
    if (!role.Current && !role.End.empty() && (!last || role.End > last->End)) last = &role;
  const profile::Experience* const current = onlyCurrentRole(asked.profile());
  return last && current && typesText(asked.control) && !sameCompany(last->Company, current->Company) ? last->*part
                                                                                                      : "";
}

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

Value yearsOfExperience(const Asked& asked) {
  const Known& known = asked.known;
  const std::string_view question = asked.question;
  // "Quantos anos você tem?" asks for the age.
  static const Phrases work{"experience", "experiencia", "professional", "profissional", "profesional", "work",
                            "worked",     "working",     "trabalho",     "trabajo",      "trabalha",    "trabajando",
                            "laboral",    "career",      "yoe",          "carreira",     "carrera",     "trayectoria",
                            "employed",   "workforce",   "experienced",  "trabalhou",    "trabajas",    "employment"};
  if (!work.in(Normalize(question))) return {};
  if (const uint32_t trade = tradesIn(Normalize(question)); trade && !alwaysWorkedAs(known.profile(), trade)) return {};
  static const Phrases trade{"relevant", "related", "role",      "field",  "similar", "area",     "cargo",
                             "vaga",     "funcao",  "relevante", "puesto", "job",     "position", "sector"};
  if (trade.in(Normalize(question)) && !sameTrade(known.profile(), known.job.Title)) return {};
  return known.general(IntentYearsExperience);
}

// ---- notice -------------------------------------------------------------------------------------------------------

struct Days {
  double low, high;
  uint32_t unit;  // in which they were given
};
// How long a text says that it takes: "2 weeks", "up to 30 days", "immediately".
std::optional<Days> daysIn(std::string_view text) {
  static const Phrases atOnce{"immediately",    "immediate", "imediatamente", "imediata",   "imediato",
                              "inmediatamente", "inmediata", "inmediato",     "right away", "now",
                              "straight away",  "at once",   "de inmediato",  "ya mismo"};
  // "Within a month" is within one.
  static const Pattern single(
      R"((?i)\b(in|within|about|around|than|after|under|em|dentro de|de|en)\s+(?:an?|uma?|una?)\s+(week|month|semana|m[eê]s)\b)");
  if (const std::string counted =
          single.replaceAll(text, [](const Match& match) { return fmt::format("{} 1 {}", match[1], match[2]); });
      counted != text)
    return daysIn(counted);
  static const Pattern couple(R"((?i)\b(?:a )?couple of\b)"), fortnight(R"((?i)\b(?:a )?fortnight\b)");
  if (const std::string counted = fortnight.replaceAll(couple.replaceAll(text, "2"), "2 weeks"); counted != text)
    return daysIn(counted);
  const std::string normal = Normalize(text);
  static const Phrases soon{{1, {"tomorrow", "amanha", "manana"}},
                            {7, {"next week", "next monday", "proxima semana", "proxima segunda", "proximo lunes"}}};
  if (const uint32_t days = soon.in(normal)) return Days{0, double(days), 1};
  const uint32_t unit = unitOf(normal);
  if (atOnce.in(normal) && !unit) return Days{0, 0, 0};
  // "2 weeks to 1 month"
  static const Pattern mixed(R"((?i)^\W*(?:between |entre |de )?(\d+ \p{L}+) (?:to|and|a|e|y|-) (\d+ \p{L}+)\W*$)");
  if (const auto ends = unit & (unit - 1) ? mixed.find(text) : std::nullopt) {
    const auto from = daysIn((*ends)[1]), to = daysIn((*ends)[2]);
    return from && to ? std::optional(Days{from->low, to->high, 0}) : std::nullopt;
  }
  auto range = rangeOf(text);
  if (!range || !unit || (unit & (unit - 1))) return std::nullopt;
  static const Phrases within{"up to", "until", "at most", "within", "ate", "no maximo", "hasta", "maximo", "em ate"};
  if (range->low == range->high && within.in(normal)) range->low = 0;
  const double days = unit == 1 ? 1 : unit == 2 ? 7 : unit == 4 ? 30 : 365;
  return Days{range->low * days, range->high * days, unit};
}

int chooseNotice(std::string_view value, const OptionTexts& options, std::string_view question) {
  const auto wanted = daysIn(value);
  if (!wanted || wanted->low != wanted->high) return chooseExactly(IntentNoticePeriod, value, options, question);
  if (isYesOrNo(options)) {
    // "Could you start within 30 days?"
    static const Phrases starts{"start",           "begin",          "join",         "available",    "availability",
                                "comecar",         "iniciar",        "inicio",       "empezar",      "comenzar",
                                "disponibilidade", "disponibilidad", "incorporarte", "incorporacion"},
        longer{"more than", "at least", "mais de", "mas de", "over", "minimum", "pelo menos", "al menos"};
    const std::string normal = Normalize(question);
    static const Phrases gives{"have a notice",   "a notice period", "tem aviso previo",
                               "tienes preaviso", "give notice",     "notice to give",
                               "serve notice",    "cumprir aviso",   "aviso previo a cumprir",
                               "dar preaviso",    "dar aviso"};
    if (gives.in(normal) && !starts.in(normal) && !unitOf(normal) && wanted->low > 0)
      return choosePolarity(Polarity::Yes, options);
    const auto within = daysIn(question);
    if (!within || !starts.in(normal) || longer.in(normal)) return -1;
    return choosePolarity(wanted->low <= within->high ? Polarity::Yes : Polarity::No, options);
  }
  int found = -1;
  double off = 0, width = 0;
  for (size_t i = 0; i < options.size(); ++i) {
    const auto days = daysIn(options[i]);
    if (!days) continue;
    // "2 weeks" and "15 days", "30 days" and "1 month" are the same to everybody.
    const double distance = std::abs(days->low - wanted->low);
    if (days->low == days->high ? distance > (days->unit == wanted->unit ? 0.1 : std::max(0.1, wanted->low / 10))
                                : wanted->low < days->low || wanted->low > days->high)
      continue;
    const double span = days->high - days->low, miss = days->low == days->high ? distance : 0;
    if (found >= 0 && (span > width || (span == width && miss >= off))) continue;
    found = int(i);
    width = span;
    off = miss;
  }
  return found;
}

int chooseYears(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const auto years = text::integer(value);
  if (years && isYesOrNo(options)) {
    // "Do you have at least 5 years of experience?"
    const auto asked = rangeOf(question);
    if (!asked || asked->low < 0 || (asked->high != asked->low && std::isfinite(asked->high))) return -1;
    return choosePolarity(double(*years) >= std::floor(asked->low) ? Polarity::Yes : Polarity::No, options);
  }
  // Full years are counted: who has 10 has more than 10 in most months.
  if (years)
    if (const int i = ChooseOption(fmt::format("{}.5", *years), options); i >= 0) return i;
  return chooseExactly(IntentYearsExperience, value, options, question);
}

// The years of the positions that list the tool.
std::string yearsWith(const Asked& asked) {
  profile::Profile used;
  for (const profile::Experience& role : asked.profile().Experience)
    if (std::ranges::any_of(role.Skills,
                            [&](const std::string& skill) { return Normalize(skill) == asked.held.about; }))
      used.Experience.push_back(role);
  std::string years;
  for (const profile::Answer& row : profile::DefaultAnswers(used, asked.candidate().now))
    if (row.Key == subjectNamed(IntentYearsExperience)->key) years = row.Text;
  if (years.empty() || asked.control.Options.empty()) return years;
  const OptionTexts options = Labels(asked.control.Options);
  const int chosen = chooseYears(years, options, asked.question);
  return chosen < 0 ? "" : options[size_t(chosen)];
}

// ---- learning -----------------------------------------------------------------------------------------------------

std::optional<std::string_view> learnRole(Given& given) {
  return given.profile.Experience.empty() ? std::nullopt : std::optional(given.forThisForm());
}

// "4" in weeks is "4 weeks". A range, a day or a yes is no notice period.
std::optional<std::string_view> learnNotice(Given& given) {
  std::string notice = given.value;
  static const std::pair<uint32_t, std::string_view> units[]{{1, "days"}, {2, "weeks"}, {4, "months"}};
  if (text::integer(notice))
    for (const auto& [unit, name] : units)
      if (unitOf(Normalize(given.label)) == unit) notice = fmt::format("{} {}", notice, name);
  if (!noticeDays(notice)) return std::nullopt;
  given.profile.Preferences.NoticePeriod = notice;
  return LearnedProfile;
}

}  // namespace

std::optional<int> noticeDays(std::string_view answer) {
  const auto days = daysIn(answer);
  return days && days->low == days->high ? std::optional(int(days->low)) : std::nullopt;
}

std::vector<Subject> workSubjects() {
  return {
      {.intent = IntentCurrentCompany,
       .traits = trait::inProfile,
       .guesses =
           {{kind::anyButFile,
             "current company, current employer, current or last company, current or last employer, current or most "
             "recent "
             "company, current or most recent employer, most recent employer, most recent company, =company, "
             "=employer, "
             "=organization, =organisation, =current organization, empresa atual, =empresa, empresa actual, "
             "currently work for, where do you work, where do you currently work, company do you work for, currently "
             "work "
             "at, present employer, "
             "present employers, employers name, current employers, "
             "present company, company you work, employer name, onde voce trabalha, onde trabalha, empresa em que, "
             "en que empresa, empresa en la que trabajas, atual empregador, donde trabajas, entidade patronal, nome da "
             "empresa+trabalha, empresa+trabalha atualmente, empresa+trabajas actualmente, empleador actual, "
             "empregador "
             "atual, "
             "who+work for, who employs, company+work, employer+current, current+employer, employed by, "
             "present+employer, employer+recent, who+your employer, empresa+trabalha, quem+empregador, employer "
             "current, "
             "ultima empresa, ultimo empleador",
             "", aboutWork}},
       .words = {.also = shared::now | shared::self,
                 .own = R"(company employer organization organisation most_recent current_or_last
                    current_or_most_recent present_or_last last_or_current name employers companys work_for
                    where who work work_at working_for working_at where_are_you_working which_company latest
                    atual_ou_ultima ultima_ou_atual empresa empregador nome onde em_que trabalha mais_recente
                    entidade_patronal empregadora trabalhando actual_o_ultima actual_o_mas_reciente empleador
                    compania nombre donde trabajas trabaja mas_reciente en_que_empresa en_la_que_trabajas
                    who_do_you_work_for who_employs_you employs business firm workplace place_of_work
                    onde_e_que quem_te_emprega negocio company_name_current currently_employed_by employed_by
                    whom who_is are_you_employed_at youre_working_for you_work_for you_work you_work_at recent
                    or_most_recent or_last present_or_most_recent latest_employer quem_e qual_e_a
                    empregadora_atual local_de_trabalho trabalha_hoje quien_es lugar_de_trabajo current_place
                    employs_you que_te_emprega ultima ultimo
                    called is_called como_se_chama se_chama)",
                 .names =
                     R"(employer company firm employs employed_by work_for place_of_work workplace empresa
                    empregador empleador)",
                 .other = "work_from working_from trabalha_de trabajas_desde what_does industry sector what_do_you_do "
                          "o_que_voce_faz que_haces"},
       .profile = [](const Known& known) { return roleOf(known, &profile::Experience::Company); },
       .learn = learnRole},
      {.intent = IntentCurrentTitle,
       .traits = trait::inProfile,
       .guesses =
           {{kind::anyButFile,
             "current title, current job title, current role, current position, most recent title, =title, =job title, "
             "=position, cargo atual, =cargo, cargo actual, puesto actual, posicion actual, =puesto, funcao atual, "
             "=current job, most recent job title, current job, present position, present role, present job, ocupacao "
             "atual, "
             "your profession, sua profissao, tu profesion, =profissao, =profesion, cargo hoje, job title at your, "
             "cargo+ocupa, puesto+ocupas, =occupation, "
             "current occupation, "
             "ocupacion actual, profissao atual, profesion actual, cargo+empresa atual, de que trabajas, trabajo "
             "actual, "
             "job title+today, current+title, current+role, present+title, present+role, title+hold, position+hold, "
             "role+hold, work as+currently, job+title+now, cargo+hoje, cargo+atualmente, puesto+actualmente, "
             "ultimo cargo, ultimo puesto",
             "", aboutWork}},
       .words = {.also = shared::now | shared::self,
                 .own = R"(current_or_last current_or_most_recent job_title at_your_current_company
                    current_title title_of title current_position current_role most_recent job present_position
                    present_role position role occupation profession latest most_recent_position
                    most_recent_role what_do_you_do atual_ou_ultimo cargo ocupa funcao profissao ocupacao
                    mais_recente na_empresa_atual em_sua_empresa_atual actual_o_ultimo puesto ocupas posicion
                    profesion ocupacion mas_reciente de_que_trabajas what_is_your_role designation what_are_you
                    function voce_ocupa exerce exercida desempenha em_que_funcao desempenas your_role
                    your_title your_job_title work_as do_you_work_as do_you_do_for_a_living what_job
                    do_you_have you_hold you_have or_most_recent recent or_last seu_cargo trabalha_como
                    qual_cargo tu_cargo trabajas_como que_cargo position_do_you_currently_hold hold
                    what_position which_position exerce_hoje ultimo your_function in_your_current_company
                    in_your_present_company at_your_present_company na_empresa
                    for_a_living earn_your_living
                    called is_called como_se_chama se_chama)",
                 .names = R"(title role position job_title occupation cargo funcao puesto profissao ocupacao
                    profesion your_function
                    for_a_living)",
                 .other = "desired applying for_this_position for_this_role"},
       .profile = [](const Known& known) { return roleOf(known, &profile::Experience::Title); },
       .learn = learnRole},
      {.intent = IntentNoticePeriod,
       .key = "notice_period",
       .guesses =
           {{kind::anyButFile,
             "notice period, start date, earliest+start, when+can+start, available+start, availability+start, "
             "date+available, when+can+join, how soon+start, when+able+start, when would+start, much notice, "
             "notice+employer, weeks notice, date+could start, date+can you start, starting date, =available from, "
             "previsao "
             "de inicio, "
             "=incorporacion, date+can start, date+available "
             "to start, weeks of notice, days of notice, days notice, when+start, when+begin, when+join, "
             "start+immediately, start+within, begin+within, join+within, how soon+join, how soon+begin, "
             "comecar, a partir de quando, quando+iniciar, quando+comecar, inicio imediato, iniciar+imediatamente, "
             "consegue iniciar, cuando+empezar, cuando+incorporar, cuando+comenzar, puedes empezar, puedes "
             "incorporarte, "
             "disponibilidad inmediata, incorporacion inmediata, antelacion+avisar, podrias empezar, podrias "
             "incorporarte, "
             "aviso previo, periodo de aviso, data de inicio, data de disponibilidade, "
             "quando+pode+comecar, quando+poderia+comecar, disponibilidade para comecar, disponibilidade para inicio, "
             "disponibilidade de inicio, disponibilidade+iniciar, disponivel+iniciar, disponivel+comecar, "
             "data+iniciar, data+disponivel, quanto tempo+comecar, quanto tempo+iniciar, quando+pode+iniciar, "
             "quando+poderia+iniciar, pode iniciar, pre aviso, "
             "fecha de inicio, incorporarte, incorporarse, cuando+incorporarte, disponibilidad+incorporarte, "
             "fecha disponible, cuando+puedes+empezar, cuando+podrias+empezar, "
             "cuando+podria+empezar, disponibilidad para empezar, fecha de incorporacion, disponibilidad de "
             "incorporacion, "
             "preaviso, "
             "your notice, first day+work, notice+give, aviso+cumprir, how soon, when+begin, by then+start, "
             "comecar+segunda, quando+comecar, notice, "
             "how quickly+start, how fast+start, how quickly+join, required+notice, free+start, start+soonest, "
             "available to start, could+begin, can+begin, quanto tempo+assumir, comecaria, iniciaria",
             "", "interview, interviews, entrevista, entrevistas, last job, last role, last company, last employer"}},
       .words = {.also = shared::now | shared::job | shared::employer | shared::numbers,
                 .own =
                     R"(notice period start starting earliest when soon how long from_what_date available_from
                    much able ability employer available availability join joining begin possible need length
                    duration earliest_start_date needed days weeks months what_date which_date
                    desired_start_date preferred_start_date starting_date desired preferred soonest begin_work
                    start_work start_working start_a_new_job new_job with_us us from_when as_of earliest_date
                    date_you date_available available_date date_of_availability your_current_company
                    your_present_company the_team our_team must many required_to currently_required need_to
                    give_notice immediately immediate right_away straight_away within of_an_offer of_offer
                    of_receiving_an_offer earliest_available_start_date earliest_possible_start_date
                    available_start_date possible_start_date aviso previo pre_aviso preaviso periodo
                    data_de_inicio_disponivel data_disponivel data_em_que data_a_partir_da_qual funcoes
                    atividades inicio iniciar comecar quando disponibilidade disponivel possivel tempo quanto
                    duracao imediato prazo dias em_dias a_partir_de_quando a_partir partir_de consegue
                    conseguiria imediata imediatamente ate cumprir precisa conosco quantos semanas em_que_data
                    data_de_disponibilidade a_partir_de_que_data previsao previsao_de_inicio
                    fecha_de_incorporacion fecha_disponible incorporacion incorporarte empezar comenzar cuando
                    disponibilidad disponible estarias puedes podrias duracion plazo cuanto tiempo en_dias
                    desde_cuando desde a_partir_de_cuando incorporar incorporarse inmediata inmediato
                    inmediatamente a_trabajar trabajar con_cuanta antelacion avisar debes tienes_que dar
                    cuantos en_que_fecha desde_que_fecha a_partir_de_que_fecha con_nosotros employer_require
                    employer_requires company_require company_requires aviso_previo_na_sua_empresa_atual
                    aviso_previo_na_empresa_atual cumprir_na_sua_empresa_atual cumprir_na_empresa_atual
                    avisar_a_tu_empresa_actual avisar_en_tu_empresa_actual dar_a_tu_empresa_actual
                    dar_en_tu_empresa_actual must_you_give do_you_have_to_give if_we_made_you_an_offer_today
                    could_you_begin could_you_start first_day day first work_for_us could_work you_could_work
                    for_us by_then by_when next_week next_monday somebody within_weeks need_somebody
                    we_need_somebody is_your about roughly approximately no_emprego_atual no_trabalho_atual
                    proxima_segunda_feira na_proxima primeiro_dia en_tu_trabajo_actual primer_dia quickly fast
                    how_quickly how_fast required_by are_you_required_to_give contractual statutory
                    current_notice serve work_out to_serve join_us become_available free_to_start free to_begin
                    with_our_company onboard on_board in_what_time earliest_possible earliest_you_could
                    rapidamente qual_o_seu prazo_para contratual assumir_a_vaga comecaria iniciaria rapido
                    con_que_rapidez before take_up_the_job owe you_owe be_available a_month in_two_weeks
                    two_weeks within_a_month do_you_have daqui_a quanto_tempo_pode dentro_de time_needed
                    before_you_can_start after_an_offer an_offer after you_need you_would_need pode_comecar
                    se_aprovado aprovado quando_pode_comecar once_selected after_signing accepting accept
                    signing contract or_longer longer data_de_inicio sua_data_de_inicio trabalhar_conosco
                    a_trabalhar cuentas con_cuanto
                    until leave leaving could_leave get_out get_out_of out_of get_started started sair desligar
                    desligar_se se_desligar desligamento deixar da_empresa_atual do_emprego_atual do_trabalho_atual
                    accepted offer_accepted off let_go released be_released hand_in resign quit give_up wrap_up
                    finish_up tie_up be_with_us be_here free_up precisas tens_de tem_de em_semanas precisaria
                    demoraria demora take it_take would_it_take will_it_take does_it_take move_over
                    ready like wrap_things_up things time wind_down a_empresa a_sua_empresa a_tua_empresa
                    ao_empregador ao_seu_empregador a_entidade_patronal to_your_employer fortnight
                    a_couple_of_weeks hand_over handover)",
                 .names =
                     R"(notice start begin join joining available availability take_up aviso comecar iniciar
                    disponivel disponibilidade preaviso incorporarte empezar
                    first_day leave get_started started get_out_of sair se_desligar desligamento
                    wrap_things_up ready_to_start)",
                 .other = R"(inicio_no_emprego inicio_no_trabalho_atual inicio_na_empresa_atual inicio_no_cargo_atual
inicio_do_emprego_atual inicio_do_trabalho_atual inicio_na_funcao_atual inicio_no_atual
inicio_na_atual inicio_do_atual parental_leave maternity_leave sick_leave annual_leave
on_leave)"},
       .choose = chooseNotice,
       .learn = learnNotice},
      {.intent = IntentYearsExperience,
       .key = "years_of_experience",
       .guesses =
           {{kind::anyButFile,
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
       .words = {.also = shared::now | shared::trade | shared::numbers,
                 .own = R"(how many much years year yrs number total overall of_work professional work working
                    experience yoe whole_number numbers_only career full_time worked in_total relevant related
                    role similar area all altogether accumulated do_you_bring have_you_been_working job
                    position at_least least minimum_of more than or_more over plus as_an as_a quantos anos ano
                    tempo geral experiencia profissional trabalho carreira somente_numeros apenas_numeros
                    no_total ha quanto relevante acumulada somando de_atuacao atuacao atua atuando como
                    trabalha voce_trabalha cargo funcao funcoes similares semelhante semelhantes pelo_menos
                    no_minimo mais mais_de ou_mais cuantos tiempo profesional laboral solo_numeros trabajo
                    en_total cuanto sector totales llevas_trabajando funciones puesto puestos al_menos
                    como_minimo mas mas_de o_mas have_you_worked worked_in_all in_all all_told
                    altogether_worked career_length length length_of_your_career years_worked since
                    professionally throughout carreira_profissional tempo_total tempo_de_carreira ao_todo
                    trayectoria carrera of_full_time in_the_workforce workforce employed in_employment
                    have_you_been working_for in_your_career your_career full_years
                    years_of_experience_in_total how_experienced experienced ao_longo_da acumula
                    mercado_de_trabalho no_mercado en_el_mercado_laboral acumulas your_studies since_university
                    up_to_now until_now after_university how_long_have_you_been_working long)",
                 .names =
                     R"(years_of experience have_you_worked worked working_life been_working employment career
                    years_in experiencia trabalha carreira trabajando)",
                 .other = R"(current present atual actual experience_are experience_is
                    are_you_currently are_you_in are_you_now)"},
       .value = yearsOfExperience,
       .choose = chooseYears},
      {.intent = FactEmployed,
       .words = {.also = shared::now | shared::closed,
                 .own =
                     R"(employed unemployed status situation best_describes working have_a_job a_job job
                    in_employment employment in_work empregado empregada trabalhando trabalha trabalho
                    tem_emprego tem_trabalho emprego empregado_a trabalhas desempregado desempregada
                    desempregado_a empleado empleada trabajando trabajas trabajo tienes_trabajo tienes_empleo
                    empleo empleado_a desempleado desempleada paid paid_employment gainfully are_you_in
                    esta_empregado do_you_currently_have in_a_job currently_have_a_job currently_working
                    paid_work tem_um_emprego out_of_work jobless between_jobs sem_emprego sin_empleo
                    encontra_se se_encontra a_trabalhar esta_a_trabalhar estas_a_trabalhar trabalhar neste_momento
                    hold hold_a_job neste_momento_tem
                    got_a_job out_of_a_job got)",
                 .needs =
                     "tienes_trabajo tienes_empleo have_a_job tem_emprego tem_trabalho unemployed desempregado "
                     "desempregada  paid_employment have_a_job currently_have_a_job out_of_work jobless between_jobs "
                     "sem_emprego sin_empleo "
                     "desempleado desempleada employed working in_employment "
                     "in_work empregado empregada trabalhando trabalha empleado empleada trabajando trabajas  "
                     "esta_a_trabalhar estas_a_trabalhar  hold_a_job  got_a_job",
                 .other = R"(have_you_been been_unemployed ficou has_estado)"},
       .tell = employed},
      {.intent = FactTenure,
       .words = {.also = shared::now,
                 .own =
                     R"(how long many years months have_you_been have_you_worked worked working company
                    employer job time position ha quanto quantos tempo meses anos trabalha empresa emprego
                    trabalho antiguedad cuanto cuantos cuanta tiempo llevas empleo trabajo trabajas in_your
                    current_position current_role role
                    full complete completed whole completos inteiros completed_years with at_your present_company
                    present_employer present_job estas trabalhas tem voce_tem tens number)",
                 .needs =
                     R"(current_company current_employer current_job present_employer empresa_atual
                    emprego_atual trabalho_atual empresa_actual empleo_actual trabajo_actual actual_empresa
                    current_position current_role cargo_atual puesto_actual
                    present_company present_job present_position emprego_actual)",
                 .other = "experience experiencia"},
       .tell = tenure},
      {.intent = FactEmploymentStatus,
       .words =
           {.also = shared::now,
            .own = R"(employment status situation professional work job best_describes describes your_current
                    situacao profissional emprego situacion laboral profesional)",
            .needs =
                "employment_status current_situation work_status job_status situacao_profissional situacion_laboral "
                "situacion_profesional"},
       .tell = employmentStatus},
      {.intent = FactPreviousCompany,
       .words = {.own = R"(previous company employer company_name employer_name name_of before_your_current_one
                    before_your_current_employer empresa empregador anterior nome_da antes_da_atual
                    entidade_patronal ultima nombre_de_la antes_de_la_actual)",
                 .needs = "previous before_your_current_one before_your_current_employer anterior antes_da_atual "
                          "antes_de_la_actual"},
       .tell = [](const Asked& asked) { return previous(asked, &profile::Experience::Company); }},
      {.intent = FactPreviousTitle,
       .words = {.own = R"(previous job title position role you_held held before_your_current_one cargo funcao
                    anterior antes_do_atual puesto antes_del_actual)",
                 .needs = "previous before_your_current_one anterior antes_do_atual antes_del_actual"},
       .tell = [](const Asked& asked) { return previous(asked, &profile::Experience::Title); }},
      {.intent = FactYearsWith,
       .holds = Holds::Tool,
       .words = {.also = shared::numbers,
                 .own =
                     R"(how many much years year yrs experience professional professionally work working
                    hands_on used using use in_using you_have have_you youve worked worked_with at_work
                    experience_with number total commercial quantos anos ano experiencia tempo usa trabalha
                    trabalhou ha_quantos profissional cuantos llevas usando trabajando profesional long
                    how_long or_longer longer at_least least more_than or_more for_at_least minimum plus ha
                    pelo_menos ou_mais mais_de al_menos o_mas mas_de for_more_than over)",
                 .needs = R"(years year yrs anos ano)",
                 .other = R"(old degree school lived managed)"},
       .tell = yearsWith},
      {.intent = FactJobStart,
       .words = {.also = shared::now,
                 .own =
                     R"(start started starting date month year when did_you_start begin began in_which job
                    position role employer company joined join quando data inicio comecou mes ano emprego
                    trabalho cargo empresa cuando fecha empezaste empleo trabajo puesto
                    since been desde data_de work_at work_for trabalha esta em_que_data present_job atual trabalhas
                    estas with_your of_your been_in been_at been_with de_inicio
                    did)",
                 .needs = R"(did_you_start did_you_begin did_you_join comecou empezaste
                    since_when desde_quando start_date_of_your_current start_date_of_your_present
                    start_date_in_your_current
                    inicio_no_emprego inicio_no_trabalho_atual inicio_no_cargo_atual
                    inicio_do_emprego_atual inicio_do_trabalho_atual inicio_na_funcao_atual
                    did_your_current_job did_your_present_job)"},
       .tell = jobStart},
  };
}

}  // namespace quillon::answers
