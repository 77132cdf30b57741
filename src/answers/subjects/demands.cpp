#include <algorithm>
#include <cmath>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/moving_internal.h"
#include "answers/options_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"

// What a job may ask of him beside his work: to travel, and to work at unusual hours.
namespace quillon::answers {
namespace {

// "Up to 4 days a month" as "Up to 19%". Empty where a text names no such time.
std::string withDaysAsShare(std::string_view text) {
  static const Pattern time(
      R"((?i)\b()" + anyNumber() +
      R"()(?:\s*(?:-|–|to|or|a|ou)\s*(\d{1,2}))?\s+(?:(days?|nights?|dias?|noites?)|weeks?|semanas?)(?:\s+de viagem)?\s+(?:an?|per|each|every|por|ao|cada|al|todo)\s+(?:(week|semana)|(month|m[eê]s)|(quarter|trimestre)|year|ano)\b)");
  const auto found = time.find(text);
  if (!found) return "";
  const Match& match = *found;
  const double whole = (match.has(4) ? 5 : match.has(5) ? 21 : match.has(6) ? 63 : 230) / (match.has(3) ? 1.0 : 5.0);
  const auto share = [&](std::string_view count) {
    const auto number = rangeOf(fmt::format("{} days", count));
    return std::min(std::lround((number ? number->low : 0) * 100 / whole), 100L);
  };
  return time.replaceAll(text, [&](const Match&) {
    return match.has(2) ? fmt::format("{}-{}%", share(match[1]), share(match[2])) : fmt::format("{}%", share(match[1]));
  });
}

// How much of his time a text speaks of, in percent: "Up to a quarter" is 0 to 25.
std::optional<Range> shareIn(std::string_view text) {
  static const std::pair<Pattern, std::string_view> words[]{
      {Pattern(R"((?i)\b(?:a |one |um |uma |un )?(?:quarter|quarto|cuarto|cuarta parte)\b)"), "25%"},
      {Pattern(R"((?i)\b(?:half|metade|mitad)\b)"), "50%"},
      {Pattern(R"((?i)\b(?:a|one|um|un) (?:third|ter[cç]o|tercio)\b)"), "33%"},
      {Pattern(R"((?i)\b(?:a|one|um|un) (?:fifth|quinto)\b)"), "20%"},
      {Pattern(R"((?i)\b(?:a|one|um|un) (?:tenth|d[eé]cimo)\b)"), "10%"}};
  std::string plain = text::replaceAll(text, " dos ", " of ");  // no "two" in Portuguese
  for (const auto& [word, number] : words) plain = word.replaceAll(plain, number);
  static const Pattern percentage(R"((\d{1,3})\s*%)");
  if (!percentage.matches(plain)) {
    plain = withDaysAsShare(text);
    if (plain.empty()) return std::nullopt;
  }
  auto range = rangeOf(plain);
  if (!range) return std::nullopt;
  static const Phrases most{"up to",     "at most", "maximum",     "no more than", "ate",
                            "no maximo", "hasta",   "como maximo", "maximo"},
      more{"more than half", "over half", "mais da metade", "mas de la mitad"};
  const std::string normal = Normalize(text);
  if (more.in(normal)) return Range{50.000001, 100};
  if (range->low == range->high && most.in(normal)) range->low = 0;
  return Range{std::max(range->low, 0.0), std::min(range->high, 100.0)};
}

Value travel(const Asked& asked) {
  // "Would you travel to our Dublin office every day?" asks for the way to work.
  static const Phrases toWork{"every day", "each day",    "daily",     "todos os dias",
                              "todo dia",  "diariamente", "home again"};
  if (namesPlace(asked.question) && toWork.in(Normalize(asked.question))) return {};
  Value value = asked.known.saved(IntentTravel);
  const auto can = shareIn(value.Text), must = shareIn(asked.all);
  if (!can || !must || polarityOf(value) == Polarity::No || asked.control.Options.size() > 2) return value;
  // "25–50%" may come to half of his time. "At least 30%" names no most.
  const bool open = must->high == 100 && !text::contains(asked.all, "100");
  value.Text = can->high >= (open ? must->low : must->high) ? "Yes" : "No";
  return value;
}

int chooseTravel(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const auto can = shareIn(value);
  const bool never = (PolarityOf(Normalize(value)) == Polarity::No && !can) || (can && can->high == 0);
  int most = -1;
  double highest = -1;  // of the options that ask no more than he gives
  for (size_t i = 0; i < options.size(); ++i) {
    const auto share = shareIn(options[i]);
    if (!share || (!never && !can) || share->high > (never ? 0 : can->high) || share->high <= highest) continue;
    highest = share->high;
    most = int(i);
  }
  if (most >= 0) return most;
  if (!can || never) return chooseStance(IntentTravel, never ? "No" : value, options, question);
  // Who would travel now and then says so where he can.
  static const Phrases sometimes{"occasionally", "sometimes",       "eventualmente",   "ocasionalmente",
                                 "as vezes",     "a veces",         "esporadicamente", "ocasional",
                                 "occasional",   "de vez em quando"};
  for (size_t i = 0; i < options.size(); ++i)
    if (sometimes.in(Normalize(options[i]))) return int(i);
  return options.size() == 2 ? chooseStance(IntentTravel, "Yes", options, question) : -1;
}

}  // namespace

std::vector<Subject> demandSubjects() {
  return {
      {.intent = IntentTravel,
       .key = "willing_to_travel",
       .guesses =
           {{kind::anyButFile,
             "deslocacoes, deslocacao, hit the road, na estrada, viajando, trip to, get on a plane, trips, "
             "customer visits, take a trip, travelling, viajar, on the road, deslocamentos, viagem, "
             "traveling+work, traveling+role, traveling+job, viagens, viajes+trabajo, viajes de negocios, travel, "
             "visitar+clientes, visitar+estados",
             "",
             std::string("expenses, reimburse, reimbursement, reimbursed, passport, passaporte, pasaporte") +
                 aboutSkills}},
       .words = {.also = shared::plain | shared::job | shared::willing | shared::places | shared::numbers |
                         shared::problems | shared::employer | shared::some,
                 .around =
                     R"(nacional nacionais internacional internacionais consultores ficar fico espalhados meeting
                    meetings workshop workshops reunioes hotel hotels hoteis clinic clinics clinica clinicas hospitals
                    hospitais escola escolas quintas location locations office offices nordeste sudeste norte sul
                    algarve alentejo douro madeira midwest northeast undergo estrangeiro ao_estrangeiro exterior rola
                    menos_de less_than compativel consigo alinhas distribution centre center centres centers store
                    stores shop shops plant plants site branch branches depot depots warehouse warehouses factory
                    factories farm farms school schools hospital hospitals project projects construction between
                    across offsite offsites retreat retreats team teams meetup meetups summit not_more_than
                    no_more_than max approx circa pede somem feita feito passada passado horario horario_de_trabalho
                    fazenda fazendas obra obras loja lojas unidade unidades filial filiais fabrica fabricas fornecedor
                    equipe time encontros deslocacao deslocacoes entre emprego em_que sente_se confortavel com_um rest
                    region area territory regiao licensed each one_week assim faria o_mesmo state road trade_shows
                    shows fairs feiras eventos treinamentos training trainings)",
                 .own =
                     R"(at_least or_more pelo_menos no_minimo ou_mais al_menos o_mas flexibility flexibilidade
                    flexibilidad how_many how_many_percent viajando know_if away send go fora como_nao como_temos
                    como_trabalhamos como_gostamos como_estamos como_somos como_viajamos hours highest amount fazer
                    viajaria viajarias viaja viajas viajava im hit_the_road hit same consultants consultant
                    spend_on_the_road preve previstos fifth third tenth quinto terco decimo mensais mensal durante
                    undertake working_time working where limit cap ceiling joined join very most plan expect
                    percentage share proportion portion of_your_time timewise dias dia mes meses semana semanas ano
                    anos passar passaria passamos passa gastar empresa pela_empresa com_a_gente a_gente conosco
                    connosco servico metade uteis maximo no_maximo limite noites estrada rodar cidade regularmente
                    implantacao implantar projeto projetos deslocar deslocar_se cliente casa_do_cliente installation
                    rollout rollouts onsite_visits out_of_town town nights weeks months spend spent regions job
                    company travel traveling travelling trips trip business for_work percent overnight client clients
                    customer customers events conferences some less_than no_more_than maximum about approximately
                    several_times twice per_year per_month regionally domestically domestic nationally
                    within_the_country how_often traveling_for_work travel_for_work of_the_time a_year up_to
                    how_much_are_you_willing how_much_travel viajar viagem viagens a_trabalho eventualmente eventuais
                    ocasionais porcentagem percentual algumas_vezes de_vez_em_quando por_ano ao_ano por_mes ao_mes
                    clientes visitar visitas cerca_de pontuais pontualmente profissionais negocios a_servico tempo ate
                    viaje viajes ocasionalmente ocasionales porcentaje tiempo hasta profesionales de_vez_en_cuando
                    algunas_veces al_ano al_mes puntuales puntualmente alrededor_de visit visiting suppliers sites
                    week month quarter much how_much time half outros_estados estados uma_vez fornecedores proveedores
                    trips_for_work days nights_away few would_be spending sporadic esporadicas esporadicos
                    esporadicamente ten needs is_needed_now required_travel every_so_often so_often now_and_again
                    be_away away_from_home from_home sleep_away internationally abroad across_the_country
                    within_europe within_the_us in_the_us through deslocamento deslocamentos algumas na_semana
                    cada_mes other_month every_other_month get_on_a_plane plane get_on fly flying flight times_a_year
                    times twice_a_year three_times_a_year frequentemente other other_countries states cities outras
                    cidades too_much leave_home if three two)",
                 .names =
                     R"(na_estrada deslocacoes_profissionais hit_the_road viajando viajaria viajarias viaja viajas
                    viajava travel travelling traveling viajar viagens viajes trips on_the_road away_from_home viagem
                    viaje trip plane fly)",
                 .turns = R"(too_much too_much_for_you)",
                 .other =
                     R"(trips_a_week trips_per_week trips_every_week times_a_week times_per_week times_every_week
                    vezes_por_semana viagens_por_semana how_much_travel_would_be neste_ano this_year vai_viajar
                    the_world for_free economy the_amount_of in_your_job at_night company_trip plan_trips for_others
                    travel_plans trip_planned to_work to_the_job to_this_job to_the_office to_this_location
                    ao_trabalho para_o_trabalho al_trabajo do_you_spend did_you_spend spend_on next_week this_week
                    next_month this_month tomorrow proxima_semana esta_semana proximo_mes este_mes amanha travel_less
                    less_travel travelling_less viajar_menos menos_viagens you_have_visited youve_visited travel_time
                    travel_distance part_time)"},
       .value = travel,
       .choose = chooseTravel},
      {.intent = FactWeekends,
       .words = {.also = shared::open | shared::willing | shared::problems | shared::job | shared::employer |
                         shared::closed | shared::some | shared::now,
                 .own =
                     R"(some weekend weekends saturdays working shifts shift occasional occasionally when were_busy
                    when_were_busy when_the_quarter_closes fim_de_semana fins_de_semana finais_de_semana
                    final_de_semana sabado sabados domingo domingos trabalhar fin_de_semana fines_de_semana trabajar
                    now_and_then from_time_to_time sometimes)",
                 .needs =
                     R"(weekend weekends saturday saturdays sunday sundays fim_de_semana fins_de_semana
                    finais_de_semana final_de_semana sabado sabados domingo domingos fin_de_semana fines_de_semana)"}},
      {.intent = FactNights,
       .words = {.also = shared::open | shared::willing | shared::problems | shared::job | shared::employer |
                         shared::closed | shared::some | shared::now,
                 .own =
                     R"(night nights overnight shift shifts working at_night noite noites turno turnos trabalhar
                    a_noite trabajar de_noche now_and_then from_time_to_time sometimes)",
                 .needs = R"(night nights overnight noite noites noturno noturnos noche noches nocturno nocturnos)"}},
      {.intent = FactHolidays,
       .words = {.also = shared::open | shared::willing | shared::problems | shared::job | shared::employer |
                         shared::closed | shared::some | shared::now,
                 .own = R"(holiday public bank working feriados trabalhar festivos trabajar now_and_then
                    from_time_to_time sometimes)",
                 .needs = R"(public_holiday holidays feriado feriados festivo festivos)"}},
      {.intent = FactOvertime,
       .words = {.also = shared::open | shared::willing | shared::problems | shared::job | shared::employer |
                         shared::closed | shared::some | shared::now,
                 .own = R"(overtime extra hours working longer occasionally horas_extras trabalhar fazer horas_extra
                    trabajar hacer now_and_then from_time_to_time sometimes)",
                 .needs = R"(overtime extra_hours horas_extras hora_extra horas_extra)"}},
      {.intent = FactShifts,
       .words = {.also = shared::open | shared::willing | shared::problems | shared::job | shared::employer |
                         shared::closed | shared::some | shared::now,
                 .own =
                     R"(shift shifts rota working pattern patterns turnos turno rotativos trabalhar escala 6x1 5x2
                    12x36 5x1 trabajar)",
                 .needs = R"(shifts shift_work rotating turnos rotativo rotativos revezamento escala)",
                 .other = R"(night nights day early late noite noche)"}},
  };
}

}  // namespace quillon::answers
