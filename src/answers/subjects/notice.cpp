#include <algorithm>
#include <cmath>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/options_internal.h"
#include "answers/reading_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

// When he could begin.
namespace quillon::answers {
namespace {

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
  static const Phrases atOnce{
      "immediately",  "immediate",    "imediatamente", "imediata", "imediato",      "inmediatamente",
      "inmediata",    "inmediato",    "right away",    "now",      "straight away", "at once",
      "de inmediato", "ya mismo",     "de imediato",   "agora",    "na hora",       "ja",
      "hoje mesmo",   "without delay"};
  // "Within a month" is within one.
  static const Pattern single(
      R"((?i)(^|\b(?:in|within|about|around|than|after|under|to|em|dentro de|de|en|a|até)\s+)(?:an?|uma?|una?)\s+(week|month|semana|m[eê]s)\b)");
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
                            {6,
                             {"this week", "esta semana", "essa semana", "nesta semana", "nessa semana",
                              "proximos dias", "next few days", "coming days"}},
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
  range->low = std::max(range->low, 0.0);  // "2 weeks or less"
  const double days = unit == 1 ? 1 : unit == 2 ? 7 : unit == 4 ? 30 : 365;
  return Days{range->low * days, range->high * days, unit};
}

// The time that a question names: "Start in 14 days? We mean two weeks after the offer."
std::optional<Days> limitIn(std::string_view said) {
  // "If we made you an offer today, could you start in two weeks?"
  static const Pattern today(R"((?i)\b(?:today|hoje|hoy|first day|primeiro dia|primer d[ií]a)\b)");
  const std::string later = today.replaceAll(said, " "),
                    question = unitOf(Normalize(later)) ? later : std::string(said);
  if (const auto whole = daysIn(question)) return whole;
  for (const std::string_view sentence : text::splitWhere(question, [](char32_t c) { return c == U'?' || c == U'.'; }))
    if (const auto days = daysIn(sentence)) return days;
  return std::nullopt;
}

int chooseNotice(std::string_view value, const OptionTexts& options, std::string_view question) {
  const auto wanted = daysIn(value);
  if (!wanted || wanted->low != wanted->high) return chooseExactly(IntentNoticePeriod, value, options, question);
  if (chooseSide(true, options) >= 0) {
    // "Could you start within 30 days?"
    static const Phrases starts{
        "start",      "begin",    "join",          "available",       "availability",   "comecar",      "iniciar",
        "inicio",     "empezar",  "comenzar",      "disponibilidade", "disponibilidad", "incorporarte", "incorporacion",
        "be with us", "need you", "need somebody", "ready",           "free",           "be here",      "on board",
        "make it",    "take up",  "need someone",  "be there",        "ingressar",      "admissao",     "integrar"},
        atLeast{"at least", "minimum", "pelo menos", "al menos", "no minimo"},
        longer{"more than", "longer than", "at least", "mais de",   "mas de",    "over",
               "minimum",   "pelo menos",  "al menos", "maior que", "no minimo", "superior a"};
    const std::string normal = Normalize(question);
    static const Phrases gives{"have a notice",   "a notice period", "tem aviso previo",
                               "tienes preaviso", "give notice",     "notice to give",
                               "serve notice",    "cumprir aviso",   "aviso previo a cumprir",
                               "dar preaviso",    "dar aviso"};
    if (gives.in(normal) && !starts.in(normal) && !unitOf(normal) && wanted->low > 0) return chooseSide(true, options);
    static const Phrases none{"without giving",    "without notice",   "without any notice",       "no notice",
                              "without having to", "sem aviso previo", "sem cumprir aviso previo", "sem cumprir",
                              "sin preaviso"},
        before{"are over", "is over"};  // "Before two months are over"
    const auto within = none.in(normal) ? Days{0, 0, 0} : limitIn(question);
    if (!within || within->unit == 8) return -1;  // "We pay €70,000 a year. Would you join us?"
    // "Is your notice period longer than 2 weeks?"
    if (longer.in(normal) && !before.in(normal)) {
      static const Phrases needs{"notice",
                                 "aviso",
                                 "preaviso",
                                 "need",
                                 "take",
                                 "require",
                                 "precisa",
                                 "precisaria",
                                 "before starting",
                                 "before you start",
                                 "before you could start"};
      const double least = std::isfinite(within->low) && within->low > 0 ? within->low : within->high;
      const bool exactly = least == within->high;  // "at least 30 days"
      if (!needs.in(normal) || !std::isfinite(least)) return -1;
      return chooseSide(wanted->low > least || (exactly && atLeast.in(normal) && alike(wanted->low, least)), options);
    }
    static const Phrases most{"or less",  "or shorter", "enough", "at most", "maximum",    "no more than", "up to",
                              "ou menos", "no maximo",  "ate",    "leave",   "suficiente", "suficientes"};
    static const Phrases notice{"notice", "aviso", "preaviso"};  // "Is your notice period two weeks?"
    if (notice.in(normal) && !starts.in(normal) && !most.in(normal)) return -1;
    static const Phrases early{"too early", "too soon", "cedo demais", "muito cedo"};
    return chooseSide((wanted->low <= within->high) != bool(early.in(normal)), options);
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

// A start that lies behind him is that of his present job. Alone, "Start date" may be that of any job.
Value noticePeriod(const Asked& asked) {
  static const WordIndex bare({"start date", "data de inicio", "fecha de inicio"});
  static const Phrases startDate{"start date", "data de inicio", "fecha de inicio", "inicio", "started", "from"};
  // Nobody writes a month alone for a day to come. And "(cargo atual)" says of which job it is.
  static const Pattern past(
      R"((?i)(?:^|[^/.-])\bmm\s*[/.-]\s*(?:yy|aa)|\([^()]*\b(?:current|present|previous|last|atual|actual|anterior)\b)");
  if (bare.find(Normalize(asked.all)) >= 0 || (startDate.in(Normalize(asked.all)) && past.matches(asked.all)) ||
      past.matches(asked.control.Placeholder) ||
      read(FactJobStart, asked.said(), asked.known.job.Company, asked.tongue).whole)
    return {};
  return asked.known.general(IntentNoticePeriod);
}

}  // namespace

std::optional<int> noticeDays(std::string_view answer) {
  const auto days = daysIn(answer);
  return days && days->low == days->high ? std::optional(int(days->low)) : std::nullopt;
}

std::vector<Subject> noticeSubjects() {
  return {
      {.intent = IntentNoticePeriod,
       .key = "notice_period",
       .guesses =
           {{kind::anyButFile,
             "juntar+equipa, juntar+equipe, at your desk, be here+weeks, would+want to begin, would+want to start, can "
             "we have you, vir trabalhar+amanha, thinking of starting, take the job+weeks, joining us+weeks, "
             "assumir+quando, change jobs, se desliga, welcome you, funcao+imediatamente, assumir+imediatamente, "
             "should start, hired you+see you, count on you+weeks, starting in, might+join, approximate start, "
             "starting+weeks, joining date, entry date, first working day, youve resigned, youve signed, "
             "data+disponibilidade, entrar ao servico, ficar disponivel, antes de sair, needs you in, se liberar, data "
             "de entrada, tied to your, leave+within, need someone, be there+weeks, resignation, juntar+nos, "
             "integrar+equipa, integrar+equipe, prazo para admissao, disponibilidade+admissao, apresentar a demissao, "
             "fill+be here, commence, imediata+admissao, take up+duties, days out, weeks out, start+months, too "
             "early+start, too soon+start, before starting, need you to stay, take over the role, possible working "
             "day, assumir a vaga, quantas semanas de aviso, wait for you, first possible day, bound to your present, "
             "date from which, earliest you could join, shortest time, contar com voce, primeiro dia, tomorrow "
             "morning, when would you be free, switch to us, data possivel, take up work+months, start on monday, "
             "start without, data+inicio, here next week, manage to start, before leaving, weeks before+employer, said "
             "yes today+start, take up the post, suit you to start, te contratarmos, antecedencia+avisar, "
             "prazo+assumir, join us before, chance+start, starting date, quando+assume, tell your employer, time you "
             "need before, employer keep you, boss need, expect you, first day, start today, need you on, warning, "
             "soonest, se desligar, comeca, ready to start, immediate start, how long+free, when+expect, start "
             "tomorrow, start this week, start+weeks, start now, prazo+inicio, desligamento, availability, be with us "
             "within, start+days, available immediately, begin+weeks, disponibilidade imediata, free to join, could "
             "you start, can you start, available+from, start date, earliest+start, available+start, date+available, "
             "date+could start, =available from, previsao de inicio, =incorporacion, date+can start, when+start, "
             "when+begin, when+join, start+immediately, start+within, begin+within, join+within, comecar, a partir de "
             "quando, quando+iniciar, inicio imediato, iniciar+imediatamente, consegue iniciar, cuando+empezar, "
             "cuando+incorporar, cuando+comenzar, puedes empezar, disponibilidad inmediata, incorporacion inmediata, "
             "antelacion+avisar, podrias empezar, aviso previo, periodo de aviso, disponibilidade para inicio, "
             "disponibilidade de inicio, disponibilidade+iniciar, disponivel+iniciar, data+iniciar, data+disponivel, "
             "quanto tempo+iniciar, pode iniciar, pre aviso, fecha de inicio, incorporarte, incorporarse, fecha "
             "disponible, disponibilidad para empezar, fecha de incorporacion, disponibilidad de incorporacion, "
             "preaviso, aviso+cumprir, how soon, by then+start, notice, how quickly+start, how fast+start, how "
             "quickly+join, free+start, could+begin, can+begin, quanto tempo+assumir, comecaria, iniciaria",
             "", "interview, interviews, entrevista, entrevistas, last job, last role, last company, last employer"}},
       .words =
           {.also = shared::stated | shared::plain | shared::now | shared::job | shared::employer | shared::numbers,
            .own =
                R"(to_anyone without_giving first_shift onde_esta rang notice start starting earliest when how long
                    from_what_date available_from much employer joining begin need length earliest_start_date needed
                    days weeks months what_date which_date desired_start_date preferred_start_date starting_date soonest
                    begin_work start_work start_working start_a_new_job new_job with_us from_when earliest_date date_you
                    date_available available_date date_of_availability your_current_company your_present_company
                    the_team our_team must many required_to currently_required immediately immediate right_away
                    straight_away earliest_available_start_date earliest_possible_start_date available_start_date
                    possible_start_date aviso previo pre_aviso preaviso periodo data_de_inicio_disponivel
                    data_disponivel data_a_partir_da_qual funcoes atividades inicio iniciar comecar quando
                    disponibilidade disponivel possivel tempo quanto duracao imediato prazo dias a_partir_de_quando
                    a_partir partir_de imediata imediatamente ate precisa conosco quantos semanas
                    data_de_disponibilidade a_partir_de_que_data previsao fecha_de_incorporacion fecha_disponible
                    incorporacion incorporarte empezar comenzar cuando disponibilidad disponible estarias puedes podrias
                    duracion plazo cuanto tiempo desde a_partir_de_cuando incorporar incorporarse inmediata inmediato
                    inmediatamente trabajar con_cuanta antelacion avisar debes cuantos en_que_fecha desde_que_fecha
                    a_partir_de_que_fecha con_nosotros company_require company_requires
                    aviso_previo_na_sua_empresa_atual aviso_previo_na_empresa_atual cumprir_na_sua_empresa_atual
                    cumprir_na_empresa_atual avisar_a_tu_empresa_actual avisar_en_tu_empresa_actual
                    dar_a_tu_empresa_actual dar_en_tu_empresa_actual must_you_give do_you_have_to_give could_you_begin
                    could_you_start first_day first work_for_us could_work you_could_work next_week next_monday somebody
                    need_somebody we_need_somebody about approximately no_emprego_atual no_trabalho_atual
                    proxima_segunda_feira na_proxima primeiro_dia en_tu_trabajo_actual primer_dia quickly fast
                    required_by are_you_required_to_give contractual statutory current_notice serve join_us
                    become_available free_to_start with_our_company onboard on_board in_what_time rapidamente contratual
                    assumir_a_vaga comecaria iniciaria con_que_rapidez before take_up_the_job you_owe be_available
                    a_month in_two_weeks two_weeks within_a_month daqui_a dentro_de after aprovado once_selected
                    accepting signing data_de_inicio sua_data_de_inicio cuentas leave leaving could_leave get_out
                    get_out_of get_started started sair desligar desligamento da_empresa_atual accepted let_go released
                    hand_in resign quit give_up wrap_up finish_up tie_up be_with_us free_up precisas precisaria
                    demoraria demora move_over like wrap_things_up time wind_down a_empresa a_sua_empresa a_tua_empresa
                    ao_empregador ao_seu_empregador a_entidade_patronal to_your_employer fortnight a_couple_of_weeks
                    hand_over handover tomorrow this_week this_month ask your_contract new_position new_role new_one
                    starting_a_new_position a_new_position a_new_role to_start_working availability_to_start as_soon_as
                    be_able_to_start be_free become_free soon_after start_date_is in_ten_days make_it hit_the_ground
                    desligamento_da_empresa_atual necessario_para esta_semana semana_que_vem na_semana_que_vem
                    proximo_mes amanha esta_livre livre_para join_the_company on_board_by contract_ask legal_notice
                    todays_date so_soon keep_you would_your_employer boss your_boss warning does_your_boss expect_you
                    could_we_expect_you all_goes_well if_all_goes_well goes_well your_first_day be_your_first_day
                    start_today monday we_need_you need_you need_you_on possible_start day_one hold_you hold_you_back
                    let_you_go let_you_leave release_you current_contract comeca estaria_livre livre_para_comecar
                    desvincular largar pedir_demissao consegue_se_desligar dar_o_aviso aviso_previo_atual three_months
                    project project_starts the_project_starts end_of_next_month next_month by_the_end free_by_then
                    be_free_by_then tell_your_employer must_you_tell said_yes said_yes_today if_we_said_yes
                    if_we_said_yes_today if said is_there_a_chance take_up under_six_weeks before_two_months_are_over
                    are_over contratarmos antecedencia seu_empregador assumir assume assumiria be_here_next_week
                    aviso_voce_precisa_dar notify inform_your_employer inform switch switch_to_us data_possivel data
                    latest drop drop_everything drop_everything_and_start without_any_notice without_notice any_notice
                    january february march april june july august september october november december looking_to_start
                    start_date_availability from_which_you_can_work date_from_which date_from_which_you_can_work whens
                    shortest contar podemos seria_seu_primeiro_dia seu_primeiro_dia first_possible_day bound_to
                    tomorrow_morning wait_for_you must_we_wait_for_you which_start_date start_date_would quantas estara
                    trabalhar does_your_notice_run wed wed_see_you see_you first_possible_working_day mais_proxima
                    would_you_like_to_start require does_your_present_job_require feasible requires need_you_to_stay
                    juntar realistic realistic_starting_date resigned if_you_resigned_today notice_period_end
                    your_notice_end obliged obligated bound contractually submit resigning resignation
                    hand_in_your_notice where_you_work_now where_you_work where_you_are_now where_you_are_working
                    at_your_present_employer taking_into_account taking_account_of taking into_account given considering
                    allowing_for bearing_in_mind including counting begin_working working_for_us working_with_us
                    working_here start_date a_start_date two_weeks_out out seat urgently urgent come_on_board
                    come_aboard aboard transition time_required lead_time effective acceptance signature arrive arrival
                    commence commencing commencement take_up_your_duties duties date_the within ideal_start_date
                    possible_date time_to_start employers line_up earliest_convenience vacate depart departure exit
                    leaving_your_job leaving_your_current_job leaving_date longer_than longer too_early too_soon early
                    patronal entidade_patronal depois demitir demissao apos fim fica_livre ficar_livre novo nova
                    admissao sem_cumprir_aviso sem_cumprir_aviso_previo sem_aviso sem_aviso_previo sem_precisar_cumprir
                    aprovarmos aprovar aprovacao puder proximos na_hora ontem meses mes urgencia urgente urgentemente
                    ingressar ingresso ingressaria integrar entrada entrar apresentar rescisao rescindir selecao
                    conseguirias comecarias inicias comecas de_imediato quanto_antes mais_cedo cedo cedo_demais
                    muito_cedo desvinculo desvinculacao transicao se_lhe_fizermos fizermos_uma_proposta proposta aceite
                    aceitacao sair_do_emprego sair_da_empresa deixar_a_empresa deixar cumprimento exigido exige
                    contratualmente legal avisa aviso_a_dar tick_yes yes_only_if yes_if yes_only sim_so sim_so_se sim_se
                    sim_apenas_se marque_sim a_date give_us_a_date handing until chose equipa equipe leva levaria levas
                    gente getting two_weeks_or_less or_less weeks_or_less days_or_less month_or_less enough starts
                    someone como teria_como get_away get_free step_in ready_to_go at_most no_more_than maximum up_to
                    possible doable have_to_stay must_you_stay need_to_stay stay_at_your stay_with_your stay_on still
                    stipulate stipulates specified says say observe observed tied you_have_resigned giving signed entry
                    entry_date joining_date working_day first_working_day arrival_date service needs team_needs_you
                    possibility best better target plan planning planned intend estimated estimate expected exact rough
                    soonest_date ok okay fine works suit suits convenient appointment appointed onboarding reach_us
                    set_to_start allowed wait waiting consta constam prevista previsto previstas estimada estimado
                    antes_de_sair servico fica ficar ficaria ficarias mesmo segunda terca quarta quinta sexta
                    segunda_feira alguem planejar planear organizar precisamos precisava disponiveis liberado liberada
                    liberar liberacao liberaria fase ideal gostaria pretende pretendes colocacao arrancar dar_inicio
                    atender comparecer mudar_de_emprego trocar_de_emprego quanto_tempo_antes obrigacao obrigatorio
                    state_the period minimum might between approximate connosco quitting you_quit comes find_out ahead
                    see frame timeframe daria is_that_all count_on_you count asked vem topa toparia topas bora
                    kindly_state queira please_state_the state_how written made able_to welcome_you welcome know mind
                    change change_jobs changing_jobs switch_jobs apto apta desliga desligas ou_nao change_employer
                    applies apply_to_you far_in_advance how_far_in_advance hired do_you_want_to_start
                    when_do_you_want_to_start do_you_think_you_could take_the_job take us pronto pronta owed amount
                    thinking first_date for_your_first_day chamarmos te_chamar contratado contratada quer voce_quer vir
                    chegar_a_nossa_equipe escolhermos selecionarmos fecharmos combinarmos hiring hire_you picked accepts
                    accept signing_the_contract sign_the_contract contract_signing agreed agree present_contract
                    existing contract_with_your relocate_free calendar working_days business_days corridos uteis
                    would_you_want_to when_would_you_want how_soon altura company_between at_your_company desk served
                    respeitar dia_seguinte assim_que receiving receipt assuming supposing keep_in_mind
                    keep_your_notice_period_in_mind bear_in_mind if_you_were_offered were_offered you_were_offered floor
                    lugar minimo minima prazo_minimo despedir despedires onde_trabalha onde_voce_trabalha onde_trabalhas
                    a_casa antes_de_assumir antes_de_comecar receber recebimento proposta_aceita com_que_antecedencia
                    class we_make_you_an_offer make_you_an_offer if_none write_0 enter_0 put_0 type_0 if_you_have_none
                    caso_nao_tenha se_nao_tiver_aviso counted the_day_you_sign day_you_sign you_sign considere
                    considerar considere_o_aviso_previo leve_em_conta levando_em_conta caso_esteja_empregado
                    caso_esteja_empregada caso_esteja_trabalhando se_estiver_empregado se_estiver_empregada
                    se_estiver_trabalhando no_processo_seletivo aprovacao_no_processo aprovacao_no_processo_seletivo
                    processo_seletivo processo if_you_are_currently_employed if_currently_employed if_employed
                    if_youre_employed if_youre_currently_employed less_than more_than)",
            .names = R"(notice start begin join joining available availability take_up aviso comecar iniciar disponivel
                    disponibilidade preaviso incorporarte empezar first_day leave started get_out_of sair se_desligar
                    desligamento wrap_things_up be_with_us on_board prazo inicio soon expect_you keep_you warning
                    need_you_on voce_comeca tell_your_employer antecedencia here_next_week said_yes_today switch_to_us
                    when_would_you_be_free data_possivel from_which_you_can_work shortest_time primeiro_dia
                    podemos_contar first_possible_day take_over_the_role need_you_to_stay admissao apresentar_a_demissao
                    commence date_of_commencement ingressar juntar_se a_nos your_resignation if_you_resign entry_date
                    first_working_day tied_to once_youve_signed ao_servico data_prevista liberado disponiveis liberar
                    starting_in change_jobs switch_jobs change_employer)",
            .needs = R"(notice notify warning start starts starting started begin begins beginning commence commencement
                    commencing join joining available availability free ready leave leaving leaves resign resigned
                    resignation resigning quit quitting board onboard aboard with_us here be_there first_day
                    first_working_day first_possible_day day_one entry_date take_up take_over take_on switch wait
                    keep_you hold_you release let_go let_you tied bound expect_you need_you get_out move_over get_away
                    possible_date soonest soon wrap_things_up wrap_up wind_down give_up tie_up tell_your_employer
                    need_somebody need_someone work_for_us working_for_us could_work can_work date_from_which from_when
                    transition aviso preaviso comecar comeca comecaria comecas comecarias iniciar inicio inicia
                    iniciaria assumir assumiria assume disponivel disponibilidade disponiveis livre desligar
                    desligamento desvincular desvinculo sair saida admissao ingressar ingresso integrar juntar entrar
                    entrada antecedencia avisar demissao demitir se_apresentar contar_com_voce podemos_contar
                    primeiro_dia prazo rescisao liberar liberado liberada liberacao imediato imediata trabalhar_conosco
                    trabalhar_connosco a_partir_de_quando largar empezar comenzar incorporar incorporarte incorporarse
                    incorporacion disponible disponibilidad antelacion data_possivel trabalhar_com_a_gente
                    pode_trabalhar a_partir_de_que_data see_you count_on_you is_that_all welcome_you change_jobs
                    change_employer desliga take_the_job pronto pronta we_have_you vir_trabalhar)",
            .other =
                R"(inicio_do_contrato start_date_of_contract contract_start date_of_contract aviso_previo_a_receber
                    free_next_week free_this_week available_this_week available_next_week available_next_monday
                    livre_esta_semana disponivel_esta_semana disponivel_na_proxima_semana must_we_give should_we_give
                    do_we_give we_must_give we_have_to_give inicio_no_emprego inicio_no_trabalho_atual
                    inicio_na_empresa_atual inicio_no_cargo_atual inicio_do_emprego_atual inicio_do_trabalho_atual
                    inicio_na_funcao_atual inicio_no_atual inicio_na_atual inicio_do_atual parental_leave
                    maternity_leave sick_leave annual_leave on_leave make_you would_make how_do_you do_you_start
                    your_day in_the_morning what_time usually how_would_you what_do what_did what_are our_contract
                    our_notice nosso_contrato start_date_of_your start_date_of_current start_date_of_present
                    start_date_in_your start_date_at_your start_date_with_your start_date_in_current
                    start_date_at_current start_date_with_current current_job_start_date current_role_start_date
                    current_position_start_date present_job_start_date employment_start_date job_start_date
                    start_date_of_employment start_date_of_your_current data_de_entrada_na_empresa_atual
                    data_de_admissao data_admissao data_da_admissao data_de_entrada you_started you_joined you_began
                    started_your joined_your began_your date_joined date_you_started employer_start_date
                    company_start_date role_start_date position_start_date stay_with_us stay_here employer_youd
                    employer_you_would company_youd company_you_would job_youd start_of_your start_of_current
                    beginning_of_your job_since position_since role_since employed_since first_job
                    first_day_at_your_current first_day_at_your_present first_day_in_your_current
                    first_day_with_your_current first_day_in_your_present how_long_have_you_been thinking_about
                    what_do_you_need what_would_you_need what_would_you o_que_voce o_que_precisa starting_date_of_your
                    starting_date_at_your starting_date_in_your date_of_your_present date_of_your_current
                    project_start_date course_start_date trabalha_desde)"},
       .value = noticePeriod,
       .choose = chooseNotice,
       .learn = learnNotice},
  };
}

}  // namespace quillon::answers
