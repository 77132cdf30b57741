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
  if (!role || !typesText(asked.control)) return "";
  static const Phrases monthFirst{"mm yyyy", "mm aaaa"};
  const auto [year, month, both] = text::cut(role->Start, "-");
  const bool turned = both && monthFirst.in(Normalize(fmt::format("{} {}", asked.all, asked.control.Placeholder)));
  return turned ? fmt::format("{}/{}", month, year) : role->Start;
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
    int chosen = ChooseOption(fmt::format("{}.5 years", months / 12), options);
    if (chosen < 0) chosen = ChooseOption(fmt::format("{} years", months / 12), options);  // "1 to 4", "5 or more"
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
                            "employed",   "workforce",   "experienced",  "trabalhou",    "trabajas",    "employment",
                            "job market", "first job",   "earning"};
  if (!work.in(Normalize(question))) return {};
  if (const uint32_t trade = tradesIn(Normalize(question)); trade && !alwaysWorkedAs(known.profile(), trade)) return {};
  static const Phrases trade{"relevant", "related", "role",      "field",  "similar", "area",     "cargo",
                             "vaga",     "funcao",  "relevante", "puesto", "job",     "position", "sector"};
  static const Phrases any{"job market", "first job"};
  if (trade.in(Normalize(question)) && !any.in(Normalize(question)) && !sameTrade(known.profile(), known.job.Title))
    return {};
  return known.general(IntentYearsExperience);
}

// ---- notice -------------------------------------------------------------------------------------------------------

struct Days {
  double low, high;
  uint32_t unit;  // in which they were given
};
// "2 weeks" and "15 days", "30 days" and "1 month" are the same to everybody.
bool alike(double a, double b) { return a == b || std::abs(a - b) <= std::max(a, b) / 10; }

std::optional<Days> daysIn(std::string_view text);
// One time in two units: "4 weeks / 1 month", "up to 1 month (30 days)".
std::optional<Days> sameTwice(std::string_view text) {
  static const Pattern apart(R"((?i)^([^/(=]+?)\s*(?:[/(=]| or | ou | o )\s*([^/(=]+)$)");
  const auto parts = apart.find(text);
  const auto one = parts ? daysIn((*parts)[1]) : std::nullopt, other = parts ? daysIn((*parts)[2]) : std::nullopt;
  if (!one || !other) return std::nullopt;
  const bool low = alike(one->low, other->low), high = alike(one->high, other->high);
  if (low && high) return Days{std::min(one->low, other->low), std::max(one->high, other->high), 0};
  return (low || high) && other->low == other->high ? one : std::nullopt;
}

// How long a text says that it takes: "2 weeks", "up to 30 days", "immediately".
std::optional<Days> daysIn(std::string_view text) {
  static const Phrases atOnce{"immediately",    "immediate", "imediatamente", "imediata",   "imediato",
                              "inmediatamente", "inmediata", "inmediato",     "right away", "now",
                              "straight away",  "at once",   "de inmediato",  "ya mismo"};
  // "Within a month" is within one.
  static const Pattern single(
      R"((?i)(^|\b(?:in|within|about|around|than|after|under|em|dentro de|de|en)\s+)(?:an?|uma?|una?)\s+(week|month|semana|m[eê]s)\b)");
  if (const std::string counted =
          single.replaceAll(text, [](const Match& match) { return fmt::format("{}1 {}", match[1], match[2]); });
      counted != text)
    return daysIn(counted);
  static const Pattern couple(R"((?i)\b(?:a )?couple of\b)"), fortnight(R"((?i)\b(?:a )?fortnight\b)"),
      whole(R"((?i)\b(?:calendar|full) (days?|weeks?|months?)\b)");
  if (const std::string counted = whole.replaceAll(fortnight.replaceAll(couple.replaceAll(text, "2"), "2 weeks"),
                                                   [](const Match& match) { return std::string(match[1]); });
      counted != text)
    return daysIn(counted);
  const std::string normal = Normalize(text);
  static const Phrases soon{{1, {"tomorrow", "amanha", "manana", "today", "hoje", "hoy"}},
                            {6, {"this week", "esta semana", "essa semana"}},
                            {7,
                             {"on monday", "na segunda feira", "next week", "next monday", "proxima semana",
                              "proxima segunda", "proximo lunes", "semana que vem", "semana que viene"}}};
  if (const uint32_t days = soon.in(normal)) return Days{0, double(days), 1};
  const uint32_t unit = unitOf(normal);
  if (atOnce.in(normal) && !unit) return Days{0, 0, 0};
  // "2 weeks to 1 month"
  static const Pattern mixed(R"((?i)^\W*(?:between |entre |de )?(\d+ \p{L}+) (?:to|and|a|e|y|-) (\d+ \p{L}+)\W*$)");
  if (const auto ends = unit & (unit - 1) ? mixed.find(text) : std::nullopt) {
    const auto from = daysIn((*ends)[1]), to = daysIn((*ends)[2]);
    return from && to ? std::optional(Days{from->low, to->high, 0}) : std::nullopt;
  }
  if (unit & (unit - 1)) return sameTwice(text);
  auto range = rangeOf(text);
  if (!range || !unit) return std::nullopt;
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
    static const Phrases starts{"start",           "begin",          "join",         "available",     "availability",
                                "comecar",         "iniciar",        "inicio",       "empezar",       "comenzar",
                                "disponibilidade", "disponibilidad", "incorporarte", "incorporacion", "be with us",
                                "need you",        "need somebody",  "ready",        "free",          "be here",
                                "on board",        "make it",        "take up"},
        longer{"more than", "at least", "mais de", "mas de", "over", "minimum", "pelo menos", "al menos"};
    const std::string normal = Normalize(question);
    static const Phrases gives{"have a notice",   "a notice period", "tem aviso previo",
                               "tienes preaviso", "give notice",     "notice to give",
                               "serve notice",    "cumprir aviso",   "aviso previo a cumprir",
                               "dar preaviso",    "dar aviso"};
    if (gives.in(normal) && !starts.in(normal) && !unitOf(normal) && wanted->low > 0)
      return choosePolarity(Polarity::Yes, options);
    static const Phrases none{"without notice", "without any notice", "no notice", "sem aviso previo", "sin preaviso"},
        before{"are over", "is over"};  // "Before two months are over"
    const auto within = none.in(normal) ? Days{0, 0, 0} : daysIn(question);
    if (!within || !starts.in(normal) || (longer.in(normal) && !before.in(normal))) return -1;
    return choosePolarity(wanted->low <= within->high ? Polarity::Yes : Polarity::No, options);
  }
  int found = -1;
  double off = 0, width = 0;
  for (size_t i = 0; i < options.size(); ++i) {
    const auto days = daysIn(options[i]);
    if (!days) continue;
    const double distance = std::abs(days->low - wanted->low);
    if (days->low == days->high ? (days->unit == wanted->unit ? distance > 0.1 : !alike(days->low, wanted->low))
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

// "Apache Airflow" is Airflow.
bool sameTool(std::string_view skill, std::string_view asked) {
  static const WordIndex makers({"apache", "amazon", "microsoft", "google", "oracle", "adobe", "ms"});
  const auto plain = [](std::string_view name) {
    const std::string_view first = name.substr(0, name.find(' '));
    return first.size() < name.size() && makers.find(first) >= 0 ? name.substr(first.size() + 1) : name;
  };
  return plain(skill) == plain(asked);
}

// The years of the positions that list the tool.
std::string yearsWith(const Asked& asked) {
  if (asked.control.Kind == "textarea") return "";  // wants a story
  profile::Profile used;
  for (const profile::Experience& role : asked.profile().Experience)
    if (std::ranges::any_of(role.Skills,
                            [&](const std::string& skill) { return sameTool(Normalize(skill), asked.held.about); }))
      used.Experience.push_back(role);
  std::string years;
  for (const profile::Answer& row : profile::DefaultAnswers(used, asked.candidate().now))
    if (row.Key == subjectNamed(IntentYearsExperience)->key) years = row.Text;
  if (years.empty()) return years;
  if (asked.control.Options.empty())
    return asked.control.Type == "number" || (unitOf(Normalize(asked.question)) & 8)
               ? years
               : fmt::format("{} {}", years, inTongue("years", asked.tongue));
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
             "onde+empregado, "
             "para quem voce trabalha, para quem trabalha, "
             "whos your employer, who is your employer, empregador atual, nome do seu empregador, employed at, empresa "
             "voce esta, "
             "for whom, pays your salary, which firm, company youre with, employers name, whom do you work, workplace, "
             "quem paga, "
             "employed+where, where+employed, who are you working for, where are you working, where+work now, working "
             "for right now, trabalha hoje+onde, "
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
       .words = {.also = shared::stated | shared::now | shared::self,
                 .own = R"(company employer organization organisation most_recent current_or_last current_last
                    or_last_company or_last_employer current_last_company current_last_employer
                    current_or_most_recent present_or_last last_or_current name employers companys where who work
                    working_for working_at where_are_you_working which_company latest atual_ou_ultima
                    ultima_ou_atual empresa empregador nome onde trabalha mais_recente entidade_patronal empregadora
                    trabalhando actual_o_ultima actual_o_mas_reciente empleador compania nombre donde trabajas
                    trabaja mas_reciente en_que_empresa en_la_que_trabajas who_do_you_work_for employs business firm
                    workplace place_of_work quem_te_emprega negocio company_name_current currently_employed_by whom
                    youre_working_for recent or_most_recent or_last present_or_most_recent latest_employer
                    empregadora_atual local_de_trabalho trabalha_hoje quien_es lugar_de_trabajo current_place
                    que_te_emprega ultima ultimo called como_se_chama se_chama are_you_currently_employed
                    working_for_right_now people_you_work_for organisation_do_you_work_for
                    company_you_work_for_today pays who_pays_your_salary your_salary salary company_youre_with
                    with_now with_at_the_moment whos right_now esta_hoje where_are_you_employed_today employed quem
                    empregado ultima_empresa)",
                 .names =
                     R"(employer company firm employs employed_by work_for place_of_work workplace empresa
                    empregador empleador where_are_you_currently_employed where_are_you_employed
                    who_are_you_working_for where_are_you_working where_do_you_work onde_trabalha onde_voce_trabalha
                    for_whom who_pays_your_salary para_quem_voce_trabalha para_quem_trabalha
                    onde_voce_esta_empregado)",
                 .other = "work_from working_from trabalha_de trabajas_desde what_does industry sector what_do_you_do "
                          "o_que_voce_faz que_haces"},
       .profile = [](const Known& known) { return roleOf(known, &profile::Experience::Company); },
       .learn = learnRole},
      {.intent = IntentCurrentTitle,
       .traits = trait::inProfile,
       .guesses =
           {{kind::anyButFile,
             "which job do you do, job do you do, "
             "your job right now, "
             "=current function, current function, "
             "do you work as, job you hold, "
             "working as, "
             "what is your job at, your job at the moment, voce faz hoje+cargo, job title+now, your role today, what "
             "is your job, seu cargo, "
             "business card, job called, in what capacity, capacity+employed, position held, current position, title "
             "today, "
             "posicao atual, role at the moment, whats your role, your role, job called, cargo, funcao hoje, "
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
       .words =
           {.also = shared::stated | shared::now | shared::self,
            .own =
                R"(current_or_last or_last_job or_last_role current_last_job current_last_role current_or_most_recent at_your_current_company current_title title
                    current_position current_role most_recent job present_position present_role position role
                    occupation profession latest most_recent_position most_recent_role what_do_you_do
                    atual_ou_ultimo cargo ocupa funcao profissao ocupacao mais_recente na_empresa_atual
                    em_sua_empresa_atual actual_o_ultimo puesto ocupas posicion profesion ocupacion mas_reciente
                    de_que_trabajas what_is_your_role designation what_are_you function exerce exercida desempenha
                    desempenas do_you_work_as do_you_do_for_a_living or_most_recent recent or_last trabalha_como
                    trabajas_como position_do_you_currently_hold hold exerce_hoje ultimo in_your_current_company
                    in_your_present_company at_your_present_company na_empresa for_a_living earn_your_living called
                    como_se_chama se_chama posicao post official what_is_your_job business_card
                    what_does_your_business_card_say say card your_business_card capacity in_what_capacity employed
                    held at_the_moment o_que_voce_faz faz_hoje o_que_voce_faz_hoje working_as
                    what_are_you_working_as carry job_you_hold_now name work at_your_company company)",
            .names =
                R"(title role position occupation cargo funcao puesto profissao ocupacao profesion
                    your_function for_a_living posicao post business_card in_what_capacity what_is_your_job
                    whats_your_job working_as do_you_work_as job_you_hold)",
            .other = "desired applying for_this_position for_this_role"},
       .profile = [](const Known& known) { return roleOf(known, &profile::Experience::Title); },
       .learn = learnRole},
      {.intent = IntentNoticePeriod,
       .key = "notice_period",
       .guesses =
           {{kind::anyButFile,
             "need you to stay, se juntar a nos, "
             "take over the role, possible working day, "
             "assumir a vaga, quantas semanas de aviso, "
             "wait for you, start date+possible, "
             "first possible day, bound to your present, "
             "date from which, earliest you could join, shortest time, contar com voce, primeiro dia, tomorrow "
             "morning, "
             "when would you be free, switch to us, data possivel, take up work+months, start on monday, start "
             "without, data+inicio, "
             "here next week, manage to start, before leaving, weeks before+employer, said yes today+start, take up "
             "the post, suit you to start, te contratarmos, antecedencia+avisar, prazo+assumir, join us before, "
             "chance+start, starting date, quando+assume, tell your employer, time you need before, "
             "employer keep you, boss need, expect you, first day, start today, need you on, notice+contract, warning, "
             "soonest, se desligar, comeca, ready to start, immediate start, livre para comecar, how long+free, "
             "when+expect, "
             "start tomorrow, start this week, start+weeks, start now, prazo+inicio, desligamento, availability, be "
             "with us within, notice+contract, start+days, available immediately, begin+weeks, disponibilidade "
             "imediata, comecar+semana, earliest start, free to join, could you start, can you start, make it+start "
             "date, start date is in, available+from, "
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
       .words = {.also =
                     shared::stated | shared::plain | shared::now | shared::job | shared::employer | shared::numbers,
                 .own =
                     R"(notice start starting earliest when how long from_what_date available_from much employer
                    joining begin need length earliest_start_date needed days weeks months what_date which_date
                    desired_start_date preferred_start_date starting_date soonest begin_work start_work
                    start_working start_a_new_job new_job with_us from_when earliest_date date_you date_available
                    available_date date_of_availability your_current_company your_present_company the_team our_team
                    must many required_to currently_required need_to immediately immediate right_away straight_away
                    of_an_offer of_offer of_receiving_an_offer earliest_available_start_date
                    earliest_possible_start_date available_start_date possible_start_date aviso previo pre_aviso
                    preaviso periodo data_de_inicio_disponivel data_disponivel data_em_que data_a_partir_da_qual
                    funcoes atividades inicio iniciar comecar quando disponibilidade disponivel possivel tempo
                    quanto duracao imediato prazo dias a_partir_de_quando a_partir partir_de imediata imediatamente
                    ate precisa conosco quantos semanas em_que_data data_de_disponibilidade a_partir_de_que_data
                    previsao fecha_de_incorporacion fecha_disponible incorporacion incorporarte empezar comenzar
                    cuando disponibilidad disponible estarias puedes podrias duracion plazo cuanto tiempo desde
                    a_partir_de_cuando incorporar incorporarse inmediata inmediato inmediatamente trabajar
                    con_cuanta antelacion avisar debes cuantos en_que_fecha desde_que_fecha a_partir_de_que_fecha
                    con_nosotros employer_require employer_requires company_require company_requires
                    aviso_previo_na_sua_empresa_atual aviso_previo_na_empresa_atual cumprir_na_sua_empresa_atual
                    cumprir_na_empresa_atual avisar_a_tu_empresa_actual avisar_en_tu_empresa_actual
                    dar_a_tu_empresa_actual dar_en_tu_empresa_actual must_you_give do_you_have_to_give
                    if_we_made_you_an_offer_today could_you_begin could_you_start first_day first work_for_us
                    could_work you_could_work for_us by_when next_week next_monday somebody within_weeks
                    need_somebody we_need_somebody about approximately no_emprego_atual no_trabalho_atual
                    proxima_segunda_feira na_proxima primeiro_dia en_tu_trabajo_actual primer_dia quickly fast
                    required_by are_you_required_to_give contractual statutory current_notice serve work_out join_us
                    become_available free_to_start with_our_company onboard on_board in_what_time earliest_possible
                    earliest_you_could rapidamente contratual assumir_a_vaga comecaria iniciaria con_que_rapidez
                    before take_up_the_job you_owe be_available a_month in_two_weeks two_weeks within_a_month
                    daqui_a dentro_de after_an_offer an_offer after you_need you_would_need aprovado once_selected
                    accepting signing or_longer data_de_inicio sua_data_de_inicio cuentas leave leaving could_leave
                    get_out get_out_of out_of get_started started sair desligar desligamento da_empresa_atual
                    do_emprego_atual do_trabalho_atual accepted offer_accepted let_go released hand_in resign quit
                    give_up wrap_up finish_up tie_up be_with_us free_up precisas precisaria demoraria demora it_take
                    would_it_take will_it_take does_it_take move_over like wrap_things_up time wind_down a_empresa
                    a_sua_empresa a_tua_empresa ao_empregador ao_seu_empregador a_entidade_patronal to_your_employer
                    fortnight a_couple_of_weeks hand_over handover tomorrow this_week this_month ask your_contract
                    new_position new_role new_one starting_a_new_position a_new_position a_new_role to_start_working
                    availability_to_start as_soon_as before_you_could be_able_to_start be_free become_free
                    how_many_weeks how_many_days soon_after start_date_is in_ten_days make_it hit_the_ground
                    desligamento_da_empresa_atual necessario_para esta_semana este_mes semana_que_vem
                    na_semana_que_vem proximo_mes mes_que_vem amanha esta_livre livre_para join_the_company
                    on_board_by could_it_be contract_ask legal_notice todays_date so_soon agora_mesmo keep_you
                    would_your_employer boss your_boss warning does_your_boss expect_you could_we_expect_you
                    all_goes_well if_all_goes_well goes_well your_first_day be_your_first_day start_today monday
                    we_need_you need_you need_you_on possible_start day_one hold_you hold_you_back let_you_go
                    let_you_leave release_you current_contract comeca estaria_livre livre_para_comecar emprego atual
                    desvincular largar pedir_demissao consegue_se_desligar dar_o_aviso aviso_previo_atual
                    three_months project project_starts the_project_starts end_of_next_month next_month by_the_end
                    free_by_then be_free_by_then tell_your_employer must_you_tell said_yes said_yes_today
                    if_we_said_yes if_we_said_yes_today if said is_there_a_chance post take_up under_six_weeks
                    before_two_months_are_over are_over does_it_suit contratarmos hoje antecedencia seu_empregador
                    assumir assume assumiria be_here_next_week aviso_voce_precisa_dar notify inform_your_employer
                    inform switch switch_to_us data_possivel data latest drop drop_everything
                    drop_everything_and_start without_any_notice without_notice any_notice fast_could_you january
                    february march april june july august september october november december looking_to_start
                    start_date_availability from_which_you_can_work date_from_which date_from_which_you_can_work
                    whens shortest contar podemos seria_seu_primeiro_dia seu_primeiro_dia first_possible_day
                    bound_to tomorrow_morning wait_for_you must_we_wait_for_you which_start_date start_date_would
                    quantas estara trabalhar does_your_notice_run wed wed_see_you see_you first_possible_working_day
                    mais_proxima would_you_like_to_start require does_your_present_job_require feasible requires
                    need_you_to_stay juntar realistic realistic_starting_date resigned if_you_resigned_today
                    notice_period_end your_notice_end)",
                 .names =
                     R"(notice start begin join joining available availability take_up aviso comecar iniciar
                    disponivel disponibilidade preaviso incorporarte empezar first_day leave started get_out_of sair
                    se_desligar desligamento wrap_things_up be_with_us on_board prazo inicio soon expect_you
                    keep_you warning need_you_on voce_comeca tell_your_employer antecedencia here_next_week
                    said_yes_today switch_to_us when_would_you_be_free data_possivel from_which_you_can_work
                    shortest_time primeiro_dia podemos_contar first_possible_day take_over_the_role need_you_to_stay)",
                 .other = R"(inicio_no_emprego inicio_no_trabalho_atual inicio_na_empresa_atual
                    inicio_no_cargo_atual inicio_do_emprego_atual inicio_do_trabalho_atual inicio_na_funcao_atual
                    inicio_no_atual inicio_na_atual inicio_do_atual parental_leave maternity_leave sick_leave
                    annual_leave on_leave make_you would_make how_do_you do_you_start your_day in_the_morning
                    what_time usually how_would_you what_do what_did what_are our_contract our_notice nosso_contrato)"},
       .choose = chooseNotice,
       .learn = learnNotice},
      {.intent = IntentYearsExperience,
       .key = "years_of_experience",
       .guesses =
           {{kind::anyButFile,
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
       .words = {.also = shared::stated | shared::plain | shared::now | shared::trade | shared::numbers,
                 .own = R"(how many much years year yrs number overall professional work working experience yoe
                    whole_number numbers_only career full_time worked in_total relevant related role similar area
                    altogether accumulated do_you_bring have_you_been_working job position least minimum_of more
                    than plus quantos anos ano tempo geral experiencia profissional trabalho carreira
                    somente_numeros apenas_numeros no_total ha quanto relevante acumulada somando atuacao atua
                    atuando como trabalha voce_trabalha cargo funcao funcoes similares semelhante semelhantes
                    pelo_menos no_minimo mais cuantos tiempo profesional laboral solo_numeros trabajo en_total
                    cuanto sector totales llevas_trabajando funciones puesto puestos al_menos como_minimo mas
                    have_you_worked worked_in_all in_all all_told altogether_worked length years_worked since
                    professionally throughout tempo_total ao_todo trayectoria carrera of_full_time workforce
                    employed have_you_been full_years years_of_experience_in_total experienced ao_longo_da acumula
                    mercado_de_trabalho no_mercado en_el_mercado_laboral acumulas your_studies since_university
                    up_to_now until_now after_university how_long_have_you_been_working long for_how_many
                    for_how_many_years employment years_in_employment in_your_life so_far up_to_today de_mercado
                    tempo_de_mercado de_vida_profissional vida_profissional combined paid spent working_life
                    length_of_your_working_life behind market since_when when have_you_been_in_employment
                    give_the_number_of_years under_your_belt belt adult_life trabalhando ja_trabalhou trabalhou
                    de_trabalho sum look_back look_back_on can_you_look_back_on first earning your_own_money
                    earning_your_own_money money part_of_the_workforce jobs years_of_jobs had have_you_done gained
                    have_you_gained)",
                 .names = R"(years_of experience worked working_life been_working employment career years_in experiencia
                    trabalha carreira trabajando mercado_de_trabalho job_market in_work behind_you anos_de_trabalho
                    part_of_the_workforce)",
                 .needs =
                     R"(years year yrs long anos ano tempo tiempo experience experienced experiencia career carreira
                    carrera yoe since length trayectoria)",
                 .other =
                     R"(current present atual actual experience_are experience_is are_you_currently are_you_in
                    are_you_now)"},
       .value = yearsOfExperience,
       .choose = chooseYears},
      {.intent = FactEmployed,
       .words = {.also = shared::stated | shared::plain | shared::now | shared::closed,
                 .own =
                     R"(employed unemployed status best_describes working have_a_job job employment in_work
                    empregado empregada trabalhando trabalha trabalho emprego trabalhas desempregado desempregada
                    empleado empleada trabajando trabajas trabajo empleo desempleado desempleada paid gainfully
                    are_you_in do_you_currently_have currently_have_a_job currently_working paid_work out_of_work
                    jobless between_jobs sem_emprego sin_empleo encontra_se se_encontra trabalhar neste_momento
                    neste_momento_tem out_of_a_job at_present do_you_work hoje have_work any_job ativa
                    carteira_assinada com_carteira_assinada vinculo empregaticio em_atividade time working_full_time
                    full_time part_time hold)",
                 .needs = R"(tienes_trabajo tienes_empleo have_a_job tem_trabalho unemployed desempregado
                    desempregada paid_employment out_of_work jobless between_jobs sin_empleo desempleado desempleada
                    employed working in_employment in_work empregado empregada trabalhando trabalha empleado
                    empleada trabajando trabajas esta_a_trabalhar estas_a_trabalhar hold_a_job got_a_job
                    job_at_present have_work emprego na_ativa carteira_assinada vinculo_empregaticio have_employment)",
                 .other = R"(have_you_been been_unemployed ficou has_estado)"},
       .tell = employed},
      {.intent = FactTenure,
       .words = {.also = shared::stated | shared::now,
                 .own = R"(how long many years months have_you_been have_you_worked worked working company employer job
                    time position ha quanto quantos tempo meses anos trabalha empresa emprego trabalho antiguedad
                    cuanto cuantos cuanta tiempo llevas empleo trabajo trabajas current_position current_role role
                    full complete completed whole completos inteiros completed_years present_company
                    present_employer present_job trabalhas number present_role your_present_role spent current_post
                    post under casa no_seu atual cargo held at_your_present where_you_work_now where_you_work)",
                 .needs = R"(current_company current_employer current_job present_employer empresa_atual emprego_atual
                    trabalho_atual empresa_actual empleo_actual trabajo_actual actual_empresa current_position
                    current_role cargo_atual puesto_actual present_company present_job present_position
                    emprego_actual present_role tempo_de_casa current_post your_role have_you_held in_your_job
                    where_you_work_now)",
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
       .words = {.own = R"(previous job title position role held before_your_current_one cargo funcao anterior
                    antes_do_atual puesto antes_del_actual)",
                 .needs = "previous before_your_current_one anterior antes_do_atual antes_del_actual"},
       .tell = [](const Asked& asked) { return previous(asked, &profile::Experience::Title); }},
      {.intent = FactYearsWith,
       .holds = Holds::Tool,
       .words = {.also = shared::stated | shared::numbers,
                 .own =
                     R"(how many much years year yrs experience professional professionally work working hands_on
                    used using use worked worked_with experience_with number total commercial quantos anos ano
                    experiencia tempo usa trabalha trabalhou profissional cuantos llevas usando trabajando
                    profesional long how_long longer least more_than or_more minimum plus ha pelo_menos ou_mais
                    mais_de al_menos o_mas mas_de for_more_than over production commercially development programming
                    programmed coding coded jobs job years_of_use experience_in experience_using practical practice
                    active real_world industry for_how_many software tool utiliza utilizou voce_trabalha_com
                    programa programou meses pratica pratico profissionalmente no_trabalho quanto_tempo
                    de_experiencia tempo_de_experiencia acumula atua atuacao conta spent three_or_more two_or_more
                    five_or_more under under_your_belt belt written writing for_a_living living languages language
                    has_go_been have_under your_experience do_you_bring uso escreveu had daily dia_a_dia ate_hoje
                    day_to_day day held did)",
                 .needs = R"(years year yrs anos ano how_long quanto_tempo tempo_de_experiencia cuanto_tiempo
                    how_much_experience experience_with experience_in experience_using experiencia_com
                    experiencia_em)",
                 .other =
                     R"(old degree school lived managed graduated finish obtained formou per salary pay happy abroad
                    english imagine accept aceita fine agree satisfied right gained)"},
       .tell = yearsWith},
      {.intent = FactJobStart,
       .words =
           {.also = shared::stated | shared::now,
            .own =
                R"(start started starting date month year when begin began job position role employer company joined
                    join quando data inicio comecou mes ano emprego trabalho cargo empresa cuando fecha empezaste
                    empleo trabajo puesto since desde data_de work_at work_for trabalha em_que_data present_job
                    atual trabalhas did mm yyyy aaaa with_us_not your_current what_year start_of_your_current_job
                    present employment did_your_present_employment_begin your_present_employment
                    quando_comecou_no_emprego_atual worked have_you_worked_for which_year since_which_year
                    your_present_employer)",
            .needs = R"(did_you_start did_you_begin did_you_join comecou empezaste since_when desde_quando
                    start_date_of_your_current start_date_of_your_present start_date_in_your_current
                    inicio_no_emprego inicio_no_trabalho_atual inicio_no_cargo_atual inicio_do_emprego_atual
                    inicio_do_trabalho_atual inicio_na_funcao_atual did_your_current_job did_your_present_job
                    start_of_your_current start_of_your_present did_your_present_employment
                    did_your_current_employment since_which_year)"},
       .tell = jobStart},
  };
}

}  // namespace quillon::answers
