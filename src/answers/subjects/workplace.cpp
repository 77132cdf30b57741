#include <algorithm>
#include <bit>

#include "answers/distances_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/moving_internal.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/places.h"

// How he would work: in an office, at home or both, and how far from where he lives.
namespace quillon::answers {
namespace {

// How many days of the week a text names: "Tuesdays and Thursdays" are two, "Monday to Thursday" four.
int weekdaysIn(std::string_view normal) {
  static const Phrases days{{1, {"monday", "mondays", "segunda", "segundas", "lunes"}},
                            {2, {"tuesday", "tuesdays", "terca", "tercas", "martes"}},
                            {4, {"wednesday", "wednesdays", "quarta", "quartas", "miercoles"}},
                            {8, {"thursday", "thursdays", "quinta", "quintas", "jueves"}},
                            {16, {"friday", "fridays", "sexta", "sextas", "viernes"}}};
  static const Phrases through{"to", "through", "thru", "a", "ate", "until"};
  uint32_t named = 0, last = 0;
  bool range = false;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    const uint32_t day = days.of(word);
    if (day && range && last && day > last) named |= (day - 1) & ~(last - 1);
    named |= day;
    if (word != "feira") {
      range = last && through.of(word);
      last = day ? day : range ? last : 0;
    }
  });
  return std::popcount(named);
}

// ---- the office ---------------------------------------------------------------------------------------------------

// "Two days a month", "now and then": less than once a week.
bool seldom(std::string_view normal) {
  static const Phrases words{
      "a month",         "per month",        "each month",       "every month",    "monthly",
      "por mes",         "ao mes",           "al mes",           "todo mes",       "cada mes",
      "mensalmente",     "a quarter",        "per quarter",      "every quarter",  "quarterly",
      "por trimestre",   "al trimestre",     "a year",           "per year",       "por ano",
      "ao ano",          "al ano",           "now and then",     "now and again",  "from time to time",
      "every so often",  "occasionally",     "occasional",       "ocasionalmente", "ocasional",
      "once in a while", "de vez em quando", "de vez en cuando", "eventualmente"};
  return words.in(normal) != 0;
}

// How many days of the week a text speaks of in an office: 5 for "every day", 0 where it doesn't say.
int officeDaysIn(std::string_view text) {
  static const PhraseLists always(
      {"fully, full time, every day, each day, daily, monday to friday, monday through friday, 100, "
       "entirely, totalmente, integralmente, segunda a sexta, todos os dias, lunes a viernes, "
       "completamente, todos los dias, todo dia, todo o dia, all five, all week, whole week, entire week, "
       "semana inteira, semana toda, no home office, sem home office, nenhum dia em casa, sem dias em casa, "
       "no days at home, from home isnt, from home is not, remotely isnt, remotely is not, "
       "fora do escritorio, so nas, somente nas, apenas nas, so no escritorio, cada dia, no remote option, "
       "only be done, todo feito, only done, only in our, only from our, all working days, "
       "every working day, each working day, every weekday, all weekdays, sempre no escritorio, "
       "always in the office"});
  static const Phrases some{"of the time", "percent"};
  static const Pattern days(
      R"(\b()" + anyNumber() +
      R"() (?:or more |office |working )?(?:days?|times|dias?|vezes|vez|veces|idas?|visits?|visitas?|presen[cç]as?)\b|\b(\d)x\b)");
  const auto countOf = [](std::string_view number) {
    const auto range = rangeOf(fmt::format("{} days", number));
    return range ? std::min(int(range->low), 5) : 0;
  };
  static const Phrases once{{1, {"once a week", "uma vez por semana", "una vez a la semana"}}, {2, {"twice a week"}}};
  // "Three days at home and two in our office"
  static const Pattern atHome(R"(\b(?:)" + anyNumber() +
                              R"() (?:days?|dias?) (?:at|from|em|de|en|desde) (?:home|casa)\b)"),
      rest(R"(\b()" + anyNumber() + R"() (in|at|from|no|en|em) (\w+)\b)");
  std::string normal = Normalize(text);
  if (atHome.matches(normal))
    normal = rest.replaceAll(atHome.replaceAll(normal, ""), [](const Match& match) {
      return fmt::format("{} days {} {}", match[1], match[2], match[3]);
    });
  // "Two of five days"
  static const Pattern partOf(
      R"(\b()" + anyNumber() +
      R"() (?:days? |dias? )?(?:of|out of|dos|de los|em|in) (?:the |our |every )?(?:5|five|cinco)\b)");
  if (const auto few = partOf.find(normal)) return countOf((*few)[1]);
  if (const int weekdays = weekdaysIn(normal)) return weekdays;
  if (const uint32_t few = once.in(normal)) return int(few);
  if (seldom(normal)) return 1;
  if (const auto count = days.find(normal)) return countOf((*count)[count->has(1) ? 1 : 2]);
  return always.in(normal).any() ? 5 : some.in(normal) ? 1 : 0;
}

// "Yes, up to 2 days a week" is a yes to two days and a no to three.
Value withinLimit(Value value, int days) {
  const int most = officeDaysIn(value.Text);
  if (polarityOf(value) == Polarity::Yes && most > 0 && days > 0) value.Text = days <= most ? "Yes" : "No";
  return value;
}

// What he said of as many days in an office. Empty when it may be either of two answers.
Value officeDays(const Asked& asked) {
  const Value hybrid = asked.known.saved(IntentHybridOK);
  const Value onsite = asked.known.saved(IntentOnsiteOK);
  const bool everyDay = polarityOf(onsite) == Polarity::Yes;
  const int days = officeDaysIn(asked.all);
  static const Phrases mixed{"hybrid", "hibrido", "hibrida"};
  if (days == 5) return onsite;
  if (days == 4)  // some call this hybrid, some don't
    return everyDay || polarityOf(hybrid) == Polarity::No ? onsite
           : withinLimit(hybrid, days).Text == "No"       ? answer("No", hybrid.Source)
                                                          : Value();
  if (days > 0 || mixed.in(Normalize(asked.all))) {
    // Who won't come every week may still come once a month.
    if (seldom(Normalize(asked.all)) && polarityOf(hybrid) == Polarity::No && !everyDay) return {};
    return hybrid ? withinLimit(hybrid, days) : everyDay ? onsite : Value();
  }
  // "From our office" may mean some days of the week or all.
  static const Phrases always{"on site", "onsite", "in person", "presencial", "presencialmente", "presenciais"};
  const bool differ = hybrid && polarityOf(hybrid) != polarityOf(onsite);
  return differ && !always.in(Normalize(asked.all)) ? Value() : onsite;
}

// "Are you comfortable commuting to this job?", but not how often he would come to an office.
bool asksForWay(std::string_view normal) {
  static const Phrases way{"commute", "commuting"}, office{"office", "offices", "days", "week", "site", "hybrid"};
  return way.in(normal) && !office.in(normal);
}

// Whether who lives at home may go to a place every day, as far as anybody else can tell.
bool withinReach(std::string_view home, std::string_view place) {
  const auto apart = distanceBetween(home, place);
  return apart && *apart < 120;
}

// "Are you open to remote or hybrid work?" Who would work from home needs no office to say yes.
bool offersHome(std::string_view question) {
  static const Pattern either(
      R"(\b(?:remote|remotely|remoto|remota|remotamente|from home|home office|de casa)(?: (?:work|working|trabalho))? (?:or|ou|o)\b|\b(?:or|ou) (?:(?:fully|totalmente|work|working|trabalho|de forma) )*(?:remote|remotely|remoto|remota|remotamente|from home|home office|de casa)\b)");
  return either.matches(Normalize(question));
}

Value inOffice(const Asked& asked) {
  if (offersHome(asked.question)) {
    const Value home = asked.known.saved(IntentRemoteOK);
    return polarityOf(home) == Polarity::Yes ? home : Value();
  }
  Value value = officeDays(asked);
  if (polarityOf(value) == Polarity::No) return value;

  // A yes to the office holds for the places where he would work: where he lives, looks for work, or would move to.
  const std::vector<std::string>& places = asked.candidate().places;
  const std::string& location = asked.known.job.Location;
  // "Our US office" is where the job is, and not wherever he lives in that country.
  const std::string spelled = withoutCodes(asked.all);
  const bool town = judge::NamesTown(spelled) || judge::NamesPartOfCountry(spelled);
  const Where found = whereIs(asked.all, places), named = found == Where::Inside && !town ? Where::Unsaid : found,
              job = whereIsJob(location, places);
  if (named == Where::Inside || (named == Where::Unsaid && (job == Where::Inside || job == Where::Unsaid)))
    return value;
  const std::string_view there = named == Where::Unsaid ? std::string_view(location) : asked.all;
  const Value moving = moves(asked.known, there);
  if (polarityOf(moving) == Polarity::No && (named == Where::Outside || job == Where::Outside)) {
    if (withinReach(asked.profile().Basics.Location, there)) return {};
    // Who won't move there doesn't refuse to work in an office.
    static const Phrases whichever{"an office", "in person", "um escritorio", "una oficina"},
        ours{"our office", "our offices", "our site", "nosso escritorio", "nossa sede", "our headquarters"};
    const auto turned = [&](std::string_view intent) {
      return read(intent, asked.said(), asked.known.job.Company, asked.tongue).reversed;
    };
    if (!ours.in(Normalize(asked.question)) && named != Where::Outside &&
        (turned(IntentOnsiteOK) || turned(IntentHybridOK) ||
         (named == Where::Unsaid && negates(asked.question, asked.tongue))))
      return whichever.in(Normalize(asked.question)) ? value : Value();
    // He may still come there once a month. And a question that names no place may ask for the kind of work alone.
    if (seldom(Normalize(asked.all)) || named == Where::Unsaid) return {};
    return answer("No", moving.Source);
  }
  // Who would move to a job may still not like the way to it.
  const bool asksOfJob = named == Where::Unsaid || whereIs(asked.all, {location}) == Where::Inside;
  return polarityOf(moving) == Polarity::Yes && asksOfJob && !asksForWay(Normalize(asked.question)) ? value : Value();
}

// "Yes, I already live there; Yes, but I'd have to move; No"
Value office(const Asked& asked) {
  if (const std::string his = movingSituation(asked); !his.empty()) return answer(his, fromProfile);
  Value value = inOffice(asked);
  if (!value || asked.control.Options.size() < 3) return value;
  if (polarityOf(value) == Polarity::No) {  // "I would not move"
    const bool away = whereIsJob(asked.known.job.Location, {asked.profile().Basics.Location}) == Where::Outside;
    const std::string stays = away && wouldMoveToJob(asked) == false ? movingOption(asked) : "";
    return stays.empty() ? value : answer(stays, value.Source);
  }
  const std::string_view to = namesPlace(asked.question) ? asked.question : std::string_view(asked.known.job.Location);
  const auto lives = judge::LivesIn(asked.profile().Basics.Location, withoutCodes(to));
  if (!lives) return value;
  const std::string one = onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    const uint32_t said = livingWords().in(normal);
    return PolarityOf(normal) != Polarity::No && said == (*lives ? livesAlready : wouldMove);
  });
  return one.empty() ? value : answer(one, value.Source);
}

// "That works for me; That doesn't work for me"
int chooseOffice(std::string_view value, const OptionTexts& options, std::string_view question) {
  return chooseStance(IntentOnsiteOK, value, options, question);
}
int chooseRemote(std::string_view value, const OptionTexts& options, std::string_view question) {
  return chooseStance(IntentRemoteOK, value, options, question);
}

Value remote(const Asked& asked) { return asked.known.saved(IntentRemoteOK); }

// The way to one job is none to another.
std::optional<std::string_view> learnOffice(Given& given) {
  return asksForWay(Normalize(given.label)) ? given.forThisForm() : given.forAll();
}

// ---- how many days ------------------------------------------------------------------------------------------------

// "How many days a week would you come to the office?" What he said to either kind of work has a number, or is all
// days.
std::string officeDayCount(const Asked& asked) {
  const Value hybrid = asked.known.told(IntentHybridOK), onsite = asked.known.told(IntentOnsiteOK);
  const int limit = polarityOf(hybrid) == Polarity::Yes ? officeDaysIn(hybrid.Text) : 0;
  static const Phrases most{"willing", "able",     "maximum",  "max",     "most",     "up to", "could",
                            "maximo",  "disposto", "disposta", "poderia", "consegue", "pode",  "conseguiria"};
  const int days = polarityOf(onsite) == Polarity::No                                          ? limit
                   : polarityOf(onsite) == Polarity::Yes && most.in(Normalize(asked.question)) ? 5
                                                                                               : 0;
  if (days == 0 || inOffice(asked).Text == "No") return "";
  if (asked.control.Options.empty()) return std::to_string(days);
  const OptionTexts options = Labels(asked.control.Options);
  const int chosen = ChooseOption(std::to_string(days), options);
  return chosen < 0 ? "" : options[size_t(chosen)];
}

// ---- what he prefers ----------------------------------------------------------------------------------------------

constexpr uint32_t fromHome = 1, partly = 2, inOfficeOnly = 4, everyMode = 7;

// The kinds of work that an option stands for; 0 when it isn't understood.
uint32_t modesOf(std::string_view label) {
  constexpr uint32_t or_ = 8, some = 16, any = 32;
  static const Phrases modes{
      {fromHome,
       {"remote", "remotely", "remoto", "remota", "remotamente", "from home", "at home", "home", "teletrabajo",
        "teletrabalho", "a distancia", "em casa", "de casa", "en casa", "desde casa", "work from anywhere"}},
      {partly, {"hybrid", "hibrido", "hibrida", "flexible", "flexivel", "mixto", "misto", "mix", "mixed", "both"}},
      {inOfficeOnly,
       {"on site", "onsite", "in office", "in person", "office", "presencial", "oficina", "escritorio", "site",
        "presencialmente", "at our location", "na empresa"}},
      {or_, {"or", "ou", "o", "and", "e", "y"}},
      {some,
       {"some days", "some of the days", "part of the week", "partly", "a few days", "alguns dias", "parte da semana",
        "algunos dias", "part time in", "split", "dividido"}},
      {any, {"no preference",   "any",        "indifferent", "open to all",     "indiferente", "dont mind",
             "doesnt matter",   "either",     "whatever",    "sem preferencia", "qualquer",    "tanto faz",
             "sin preferencia", "cualquiera", "all",         "all of them",     "all three",   "todos",
             "todas",           "os tres",    "any of these"}}};
  const std::string normal = text::replaceAll(Normalize(label), "home office", "remote");
  const uint32_t found = modes.in(normal), kinds = found & everyMode;
  const int days = officeDaysIn(label);
  if (!kinds) return found & any ? everyMode : 0;
  if (found & some || (days > 0 && days < 5)) return partly;
  if (kinds == (fromHome | inOfficeOnly)) return (found & or_) && !(found & some) ? kinds : partly;
  // "Hybrid (in the office on Mondays)", but "hybrid or on site"
  return (kinds & partly) && !(found & or_) ? partly : kinds;
}

// Which of them he said yes to. Where one option stands for several, he must
// have told `All`.
enum class Told { Some, All };
std::optional<uint32_t> acceptedModes(const Known& known, std::string_view option, Told told) {
  uint32_t accepted = 0;
  for (const auto& [mode, intent] : {std::pair(fromHome, IntentRemoteOK), std::pair(partly, IntentHybridOK),
                                     std::pair(inOfficeOnly, IntentOnsiteOK)}) {
    const Polarity one = polarityOf(withinLimit(known.saved(intent), mode == partly ? officeDaysIn(option) : 0));
    if (told == Told::All && one != Polarity::Yes && one != Polarity::No) return std::nullopt;
    if (one == Polarity::Yes) accepted |= mode;
  }
  return accepted;
}

// Where several may be ticked: each kind that he said yes to, if all of them are understood.
std::string tickedModes(const Asked& asked) {
  std::vector<std::string> ticked;
  for (const Option& option : asked.control.Options) {
    const uint32_t modes = modesOf(option.Label);
    if (modes == everyMode) continue;
    if (!modes) return "";
    if ((modes & *acceptedModes(asked.known, option.Label, Told::Some)) == modes) ticked.push_back(option.Label);
  }
  return text::join(ticked, ", ");
}

std::string workMode(const Asked& asked) {
  if (asked.control.Multiple) return tickedModes(asked);
  const std::string& own = asked.profile().Preferences.WorkMode;
  const uint32_t wanted = own == "remote"   ? fromHome
                          : own == "hybrid" ? partly
                          : own == "onsite" ? inOfficeOnly
                          : own == "any"    ? everyMode
                                            : 0;
  if (!wanted || asked.control.Options.empty()) return "";
  return onlyOption(asked.control,
                    [&](const std::string&, const std::string& label) { return modesOf(label) == wanted; });
}

// "Which of these would you accept?" One option may stand for several kinds: "Remote or hybrid".
std::string acceptedMode(const Asked& asked) {
  static const Phrases accepting{
      "fine",      "join",           "aceitavel",       "aceitaveis", "accept",       "acceptable",   "open",
      "consider",  "would you",      "willing",         "available",  "availability", "say yes",      "suit",
      "suits",     "work for you",   "works for you",   "ok",         "okay",         "comfortable",  "happy",
      "aceita",    "aceitaria",      "aberto",          "aberta",     "servem",       "serve",        "funciona",
      "funcionam", "trabalharia",    "disponibilidade", "topa",       "toparia",      "consideraria", "disposto",
      "disposta",  "aceitas",        "atende",          "atendem",    "concorda",     "aceitos",      "accepted",
      "aceptas",   "disponibilidad", "disponibles",     "disponible"};
  const bool all =
      std::ranges::all_of(asked.control.Options, [](const Option& one) { return modesOf(one.Label) != 0; });
  if (asked.control.Options.size() < 2 || !all || !accepting.in(Normalize(asked.all))) return "";
  if (asked.control.Multiple) return tickedModes(asked);
  return onlyOption(asked.control, [&](const std::string&, const std::string& label) {
    return acceptedModes(asked.known, label, Told::All) == modesOf(label);
  });
}

// "Preferred work location": the places where he looks for work. Of a list the one that is among them.
std::string wantedPlaces(const Asked& asked) {
  const std::vector<std::string>& all = asked.candidate().places;  // his home comes first
  const std::vector<std::string> places(all.begin() + 1, all.end());
  if (places.empty()) return "";
  if (asked.control.Options.empty()) return text::join(places, ", ");
  if (!asked.control.Multiple)
    return onlyOption(asked.control, [&](const std::string&, const std::string& label) {
      return whereIs(label, places) == Where::Inside;
    });
  std::vector<std::string> ticked;
  for (const Option& option : asked.control.Options)
    if (whereIs(option.Label, places) == Where::Inside) ticked.push_back(option.Label);
  return text::join(ticked, ", ");
}

}  // namespace

// Where everybody comes to, and what is said around it. Codes of states stand behind towns that aren't known as places.
constexpr std::string_view aroundOffice = R"(
  them join_them requiring require requires regiao na_regiao moving_here if_need_be relocating compativel consigo
  escola atendimento como_trabalhar hospital associate associates staff asks pattern condicao condicoes connosco
  conosco a_gente_se_encontra projeto no_cliente centro_de_distribuicao declaro funcoes of_course once_you_live_here
  once_youve_moved once_you_have_moved live_in_or_move_to live_in_or_relocate_to live_in_or_move move_to_the_area
  need_to_live_in must_live_in need_to_be_based_in must_be_based_in metro_area metropolitan_area the_area
  side_by_side toda_a_semana toda team_works ms rj sp mg pr sc rs ba pe go tx ny fl il ga nc va az nj tn md mi ut wa
  mn nv ok
)";

// What speaks of coming to an office, on some days or on all.
constexpr std::string_view ofOffice = R"(
  flexibility please_state state_whether state_if know_if como_nao como_temos como_trabalhamos como_gostamos
  como_estamos como_somos como_viajamos teletrabalho nao_ha_teletrabalho tempo_integral periodo_integral trabalharia
  im tell_us_if presence only only_be_done same be_there spend youd_be gostaria workday workdays
  working_day_of_the_week successful chosen join attends goes entire buildings isnt_possible is_not_possible
  not_possible isnt_an_option not_an_option isnt_offered not_offered isnt_allowed not_allowed no_remote_option
  no_home_office_days no_days_at_home without_days_at_home working_from_home ida idas vinda vindas instalacoes
  filial matriz polo pede pedem combinamos sem_nenhum_dia_em_casa nenhum_dia_em_casa sem_dias_em_casa
  sem_home_office sem_trabalho_remoto sem_opcao_de_home_office so somente ninguem_trabalha_fora fora_do_escritorio
  tarefas desempenhada politica_da_empresa regra regras todo_mundo diariamente a_semana_inteira whole entire_week
  five each sempre make_it_to
)";

// "Would you work five days a week?" asks for no office.
constexpr std::string_view officeWords = R"(
  office offices site onsite person hybrid remote remotely home facility warehouse plant building hq headquarters
  studio store shop floor premises campus lab workplace commute commuting location escritorio presencial presenciais
  presencialmente sede unidade empresa instalacoes hibrido hibrida casa loja fabrica oficina presencia desk factory
  matriz filial facilities each_other nos_ver
)";

// What makes another question of it: where he works now, and a visit.
constexpr std::string_view notOfOffice = R"(
  are_you_based currently_based currently_live currently_located have_no_office there_is_no_office nao_temos_escritorio preferred ideal which_day which_days choose_your pick_your
  a_warehouse a_lab a_shop a_store a_factory a_plant do_you_go do_you_come voce_vai set_up_the set_up_our take_part
  free_on next_week this_week tomorrow next_month manage_the manage_our manage_an see_our visit_our tem_escritorio
  enough_for_you do_you_work are_you_working voce_trabalha trabajas home_office have_an_office your_only your_sole
  the_only_one sua_unica seu_unico are_you_on_site are_you_in_the_office commute_time commuting_time short_way
  long_way way_to_our is_an_office
  do_you_expect part_time meio_periodo
)";

std::vector<Subject> workplaceSubjects() {
  return {
      {.intent = IntentHybridOK,
       .key = "ok_hybrid",
       .guesses =
           {{kind::anyButFile,
             "days in+from home, twice a week, days a week in, days a week at, times a week in, see each other, "
             "vezes por semana, dias por semana, days on site, days per week in, hybrid, split+office, "
             "office+rest, days+rest from home, hibrido, hibrida, office+mondays, office+tuesdays, "
             "office+wednesdays, office+thursdays, office+fridays, office+monday, office+thursday, office+friday, "
             "escritorio+tercas, escritorio+quintas, escritorio+segundas, escritorio+quartas, escritorio+sextas, "
             "oficina+martes, oficina+jueves, office+twice, days+office",
             "", std::string("which office, preferred office, where") + aboutSkills}},
       .words = {.also = shared::open | shared::plain | shared::job | shared::willing | shared::places |
                         shared::numbers | shared::problems | shared::office | shared::employer | shared::closed |
                         shared::some,
                 .around = aroundOffice,
                 .own = keptForever(fmt::format(
                     "{} {}", ofOffice,
                     R"(de_home_office em_home_office dias_de_home_office dias_em_casa days_at_home at_home days_in
                    rest_at_home remotely remote remoto two_days home mix the_rest_from_home rest_from_home each_other
                    see_each_other like_to_see we_like_to office_days in_person_days day_a_week one_day_a_week
                    a_day_or_two couple_of_days gostamos_de_nos_ver presencialmente_duas our_hybrid_rule each_week
                    how_about no trips manage_two_trips share our_team and_three_from_home of_five_days)")),
                 .names =
                     R"(days_a_week dias_por_semana days_in dias_em days_each_week days_per_week days_every_week
                    times_per_week dias_na_empresa days_at_home idas_semanais idas_por_semana dias_presenciais
                    dias_no_escritorio hybrid hibrido twice_a_week office_days times_a_week see_each_other)",
                 .turns = R"(too_much too_many demais)",
                 .needs = officeWords,
                 .other = notOfOffice},
       .value = office,
       .choose = chooseOffice,
       .learn = learnOffice},
      {.intent = IntentOnsiteOK,
       .key = "ok_onsite",
       .guesses =
           {{kind::anyButFile,
             "our+site, working at our, site all week, at the+site all, at our place in, work at our location, our "
             "location in, cant be done remotely, cannot be done remotely, site full time, no remote option, "
             "presence+site, presence+office, come in every, coming in every, in every day, cant be done from "
             "home, out of our, presenca+escritorio, ir ao escritorio, vir ao escritorio, physically present, at "
             "our premises, onsite, commuting, report+facility, site+every day, warehouse+every, office+every day, "
             "in the office, come to+office, office+once, office+mondays, presencial, escritorio+todos, turn "
             "up+office, our facility, office every, escritorio+consegue, on site, in office, from the office, in "
             "person, commute, presencialmente, office+days, office+week, office+tuesday, office+wednesday, work "
             "from+office, office+times, escritorio+dias, escritorio+vezes, escritorio+semana, "
             "escritorio+deslocar, oficina+dias, oficina+veces, oficina+semana, work+an office, work+the office, "
             "our office, warehouse+week, warehouse+days, escritorio+segunda, escritorio+tercas",
             "",
             std::string("which office, preferred office, where, interview, interviews, entrevista, entrevistas") +
                 aboutSkills}},
       .words = {.also = shared::open | shared::plain | shared::job | shared::willing | shared::places |
                         shared::numbers | shared::problems | shared::office | shared::employer | shared::closed |
                         shared::some,
                 .around = aroundOffice,
                 .own = keptForever(fmt::format(
                     "{} {}", ofOffice,
                     R"(take remote_work from_an_office an_office an_on_site_role on_site_role this_jobs_location
                    jobs_location this_jobs to_work_at be_able_to_be fully_on_site able_to_report without_home_office
                    not_remote not_a_remote_job this_is_not_a_remote_job this_is_not_a_remote_position no_remote
                    no_remote_work floor shop_floor get_to_our_office cant_be_done_from_home cannot_be_done_from_home
                    cant_be_done_remotely from_home out_of out_of_our youll_be_needed you_will_be_needed
                    physically_present present at_all_times there_every_day no_home_office estar_no fisicamente
                    nao_remoto dont_offer_home_office we_dont_offer_home_office whole_job the_whole_job done_at_our
                    there_is_no_remote_option remote_option hours during_office_hours office_hours on_site_only
                    our_place all_week_long week_long)")),
                 .names =
                     R"(instalacoes nenhum_dia_em_casa our_building dias_presenciais ir_a_empresa workday_in office
                    on_site onsite in_person escritorio presencial oficina come_in report_to_our commuting commute
                    facility warehouse our_site on_location shop_floor presence physically_present coming_in
                    out_of_our premises presenca cant_be_done_remotely cannot_be_done_remotely cant_be_done_from_home
                    our_location site_all_week)",
                 .turns = R"(too_much too_many demais)",
                 .needs = officeWords,
                 .other = keptForever(
                     fmt::format("{} {}", notOfOffice,
                                 R"(no_office_to like_to_see from_your_home from_where_you_live from_your_current_home
                    from_your_current_address from_your_present_address clt pj cnpj)"))},
       .value = office,
       .choose = chooseOffice,
       .learn = learnOffice},
      {.intent = IntentRemoteOK,
       .key = "ok_remote",
       .guesses =
           {{kind::anyButFile,
             "your own place, no office, without an office, home all week, from your home, remotely, remote, nao "
             "temos escritorio, sem escritorio, from home, distancia, distributed team, home based, de casa, "
             "trabalho+remoto, todo remoto, dont have an office, 100 remoto, totalmente remoto, trabajar+remoto, "
             "trabalhar+remoto, trabajar desde casa, trabalhar em casa, teletrabajo, teletrabajar, trabalhar "
             "remotamente, trabalhar de forma remota, trabajo remoto, en remoto, trabajar remotamente, trabajar de "
             "forma remota, home office, trabalhando+casa",
             "",
             std::string("set up, setup, where, which country, from which, location, city, onde, donde") +
                 aboutSkills}},
       .words = {.also = shared::open | shared::plain | shared::job | shared::willing | shared::problems |
                         shared::employer | shared::closed,
                 .own =
                     R"(flexibility days please_state state_whether state_if know_if como_nao como_temos
                    como_trabalhamos como_gostamos como_estamos como_somos como_viajamos workplace local_de_trabalho
                    be_a_remote_employee trabalharia tempo_integral periodo_integral im tell_us_if something_youd_like
                    something_you_would_like were were_a gostaria semana_inteira a_semana_inteira ninguem nenhum
                    escritorio_nenhum sem_dias_presenciais sem_ir_ao_escritorio sem_sede sem_presencial goes
                    goes_to_an_office to_an_office nobody_at ever teletrabalho take_a_job every_working_day
                    working_day five cinco compativel consigo sempre fully assim declaro dentro_de_casa
                    sem_escritorio_fisico exclusivamente without_offices virtual never_in_an_office working remote
                    remotely home_office home full_time 100 environment setting team model company trabalhar remoto
                    remotamente em_casa de_casa forma regime modelo formato modalidade trabalhando equipe empresa
                    trabajar distancia desde_casa modalidad trabajando equipo only so apenas solo
                    trabalhando_so_de_casa so_de_casa a_home based remote_setup all_the_time the_job_is
                    a_partir_de_casa partir_de_casa this_job role 100_home_office distributed remote_first anywhere
                    everybody nobody we_dont_have_an_office we_have_no_office no_office want_to_work o_time
                    trabalha_de_casa time_trabalha a_empresa_toda todo_o_time what_you_are_looking_for your_own_home
                    desk theres_no_office no_office_to_go_to go_to to_go_to without_an_office at_least_fine_with
                    at_least good_for_you week nao_temos_escritorio sem_escritorio a_semana_toda semana_toda
                    toda_a_semana somente integral prefer going_to_an_office never_going_to_an_office office
                    what_you_want like_the_idea_of)",
                 .names =
                     R"(from_your_own_home never_going remote remotely from_home remoto de_casa desde_casa at_home
                    distributed home_based home_office teletrabalho remota remotamente no_office without_an_office
                    nao_temos_escritorio sem_escritorio your_own_place)",
                 .turns = R"(have_anything_against anything_against)",
                 .other =
                     R"(do_you_prefer would_you_prefer prefere_trabalhar prefere_o prefere_trabalho give_up giving_up
                    abriria abre_mao so_aceita somente_aceita apenas_aceita only_accept do_you_require do_you_need
                    voce_precisa voce_exige tem_escritorio tem_home_office possui_home_office tienes_home_office
                    do_you_work are_you_working voce_trabalha trabajas have_a have_an only_want want_only only_wish
                    do_you_expect part_time meio_periodo cant_hire_remotely cant_work_remotely currently_working
                    your_only your_sole sua_unica seu_unico clt pj cnpj)"},
       .value = remote,
       .choose = chooseRemote},
      {.intent = FactAcceptedModes,
       .words =
           {.also = shared::open | shared::plain | shared::job | shared::willing | shared::employer,
            .own =
                R"(modalidades modalidad how where next_job proximo_emprego next ones assim como pouco_de_cada forma empresa temos
                    vagas teams based join setting regime_de_trabalho local accepted everybody atuar atendem every
                    type willing_to_work way kind sort working workplace works arrangement model models mode setup
                    types style styles location locations remote remotely hybrid onsite office home mix mixed both bit
                    everything youd_say_yes_to environment modelo modalidades regime formato trabalho trabalhar
                    trabalharia remoto hibrido presencial casa escritorio onde aberta servem quanto trabajo hibrida
                    donde)",
            .needs =
                R"(set_up set_ups setups setting how_would como_voce como_aceitaria how_could which_ones casa
                    escritorio local_de_trabalho quais_destes work_location which_of_these following workplace
                    willing_to_work ways_of_working setup way_of_working formas_de_trabalho arrangement arrangements
                    model models mode modes types locations remote hybrid home work_where where_would where_could
                    modelo modelos modalidade modalidades regime regimes formato formatos remoto hibrido trabalharia
                    modalidad)",
            .other =
                R"(would_you_like would_like gostaria do_you_work are_you_working currently current_employer
                    preferred prefer recommend prefere prefieres voce_trabalha atual)"},
       .tell = acceptedMode},
      {.intent = FactWantedPlaces,
       .words = {.also = shared::plain | shared::job | shared::employer,
                 .own =
                     R"(preferred prefer preference preferences desired ideal working works location locations city
                    cities town towns place places office offices site sites country countries where like like_to_work
                    based choice choices list would_you_like_to_work cidade cidades local locais localidade unidade
                    unidades onde gostaria prefere preferencia preferida preferido desejada desejado pretendida
                    pretendido interesse trabalhar de_trabalho pais paises)",
                 .needs =
                     R"(preferred_location preferred_locations preferred_work_location preferred_work_locations
                    preferred_office preferred_offices preferred_city preferred_cities preferred_site desired_location
                    desired_work_location desired_city location_preference location_preferences office_preference
                    where_would_you_like_to_work which_city_would_you which_cities_would_you which_location_would_you
                    which_locations_would_you which_office_would_you_like which_office_would_you_prefer
                    which_countries_would_you which_country_would_you cidade_voce_tem_interesse
                    cidades_voce_tem_interesse cidade_gostaria cidades_gostaria cidade_de_preferencia
                    cidade_de_interesse cidade_desejada cidade_pretendida local_de_preferencia local_de_interesse
                    local_de_trabalho_desejado local_de_trabalho_pretendido unidade_de_preferencia
                    unidade_de_interesse onde_gostaria_de_trabalhar cidade_voce_gostaria cidade_prefere
                    cidade_voce_prefere onde_voce_gostaria_de_trabalhar localidade_pretendida localidade_de_interesse)",
                 .other = R"(are_you_in do_you_live do_you_work would_you_move relocate day days daily hours time
                    times schedule month start starting team contract job_title role_title position_title remote
                    hybrid model arrangement type kind)"},
       .tell = wantedPlaces},
      {.intent = FactWorkMode,
       .words = {.own =
                     R"(preferred prefer preference ideal work working model arrangement on_site onsite in_office
                    hybrid remote remotely setting mode setup style type workplace environment location modelo formato
                    presencial hibrido remoto regime modalidade trabalho preferido preferida prefere preferencia
                    modalidad trabajo prefieres would_you_like_to_work where how kind_of_working trabalhar
                    como_prefere_trabalhar gostaria regime_de_trabalho desired wanted)",
                 .needs = R"(preferred prefer preference ideal preferido preferida prefere preferencia prefieres
                    desired_working how_would_you_like_to_work)"},
       .tell = workMode},
      {.intent = FactOfficeDays,
       .words =
           {.also = shared::willing | shared::places | shared::numbers | shared::office | shared::employer,
            .own = R"(how many often quantos quantas cuantos from_the_office to_the_office preferred maximum most max)",
            .needs = R"(how_many_days how_often quantos_dias quantas_vezes cuantos_dias how_many_times)",
            .other = R"(do_you_work are_you_working currently voce_trabalha from_home at_home de_casa em_casa
                    partir_de_casa)"},
       .tell = officeDayCount},

  };
}

}  // namespace quillon::answers
