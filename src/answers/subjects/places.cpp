#include "judge/places.h"

#include <algorithm>

#include "answers/distances_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/moving_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/phones_internal.h"
#include "answers/reading_internal.h"
#include "answers/residence_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/time_zones_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"

// Where he lives.
namespace quillon::answers {
namespace {

Value place(const Asked& asked, std::string_view intent);
bool asksWhether(std::string_view normal);

// Whether a question asks for what a state is elsewhere. In Ireland a county is, in Portugal a district, and whoever
// applies there from Texas may name that; an American form asks for a part of the state, and nobody knows his.
bool asksForState(std::string_view normal, std::string_view home, std::string_view job) {
  constexpr uint32_t county = 1, district = 2, plain = 4;
  static const Phrases parts{
      {county, {"county", "counties"}},
      {district, {"district", "distrito"}},
      {plain, {"state", "province", "region", "estado", "uf", "provincia", "regiao", "unidade da federacao"}}};
  const auto in = [&](std::string_view country) { return home == country || job == country; };
  const uint32_t asked = parts.in(normal);
  return !asked || (asked & plain) || ((asked & county) && (in("ie") || in("gb"))) || ((asked & district) && in("pt"));
}

std::string state(const Asked& asked) {
  if (namesPlace(asked.question) && asksWhether(Normalize(asked.question)))  // "Is Texas your state of residence?"
    return place(asked, IntentLocation).Text;
  const Home home(asked.profile().Basics.Location, asked.candidate().homeCountry);
  if (typesText(asked.control)) {
    if (!asksForState(Normalize(asked.question), home.country, asked.known.country)) return "";
    static const Phrases codes{"uf", "code", "abbreviation", "sigla"};
    // Where there are no states, few would call a district one.
    static const Phrases parts{"county", "district", "region", "distrito", "regiao", "concelho"};
    if (home.country != "us" && home.country != "br" && !parts.in(Normalize(asked.question)) &&
        home.state.name == CityOf(home.location))
      return "";
    return codes.in(Normalize(asked.question)) ? home.state.code : home.state.name;
  }
  if (asked.control.Options.empty()) return home.state.name;
  const std::string name = Normalize(home.state.name), code = Normalize(home.state.code);
  std::string found = onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    const bool coded = home.country == "us" && Normalize(judge::UnitedStatesStateName(normal)) == name;
    return !name.empty() && (normal == name || normal == code || coded || normal == fmt::format("{} {}", code, name) ||
                             normal == fmt::format("{} {}", name, code));
  });
  if (!found.empty()) return found;
  // A province of Spain is called like its capital.
  if (home.country == "es")
    found =
        onlyOption(asked.control, [&](const std::string& normal, const std::string&) { return normal == home.city; });
  if (!found.empty() || home.country.empty()) return found;
  const OptionTexts options = Labels(asked.control.Options);
  const int there = chooseHome(home, options,
                               {.question = asked.question, .country = asked.known.country, .yes = {}, .states = true});
  return there < 0 ? "" : options[size_t(there)];
}

bool asksWhich(std::string_view normal) {
  static const Phrases words{"where",      "which",    "what",       "whereabouts",  "onde",  "qual", "quais",
                             "que cidade", "que pais", "que estado", "que distrito", "donde", "cual", "que ciudad"};
  return words.in(normal) != 0;
}

// Whether a question wants a yes or a no: "Do you live here?", "Is that where you live?"
bool asksWhether(std::string_view normal) {
  static const Phrases told{"tell", "name", "share", "give", "say"},
      verbs{"is", "are", "do", "does", "can", "could", "would", "will"},
      others{"mora", "reside",  "vive",  "voce",  "ja",       "esta",
             "tem",  "resides", "vives", "moras", "encontra", "consegue"};
  const std::string_view first = normal.substr(0, normal.find(' '));
  return verbs.of(first) ? !told.in(normal) : others.of(first) && !asksWhich(normal);
}

Value livesThere(const Asked& asked, std::string_view question) {
  const std::string normal = Normalize(question);
  if (asksWhich(normal) && !asksWhether(normal)) return {};
  const std::string& home = asked.profile().Basics.Location;
  static const Pattern states(R"(\b[Tt]he States\b)");
  auto there = livesInOneOf(home, withoutCodes(withStateNames(states.replaceAll(question, "the United States"))));
  // "Austin, MN" isn't the one in Texas.
  const std::string_view code = stateCodeIn(question), state = judge::UnitedStatesStateName(code);
  const bool american = asked.candidate().homeCountry == "us" && !state.empty();
  if (there == true && american && code != stateCodeIn(home) && judge::LivesIn(home, state) != true) return {};
  // Nobody lives in the area of a town that is a day's drive away.
  if (!there && distanceBetween(home, question).value_or(0) > 300) there = false;
  // Who doesn't live in a town may still live near it; who lives in another country doesn't.
  static const Phrases near{"near",    "nearby",        "area",       "metro",  "metropolitan", "greater",
                            "regiao",  "metropolitana", "grande",     "perto",  "proximidades", "proximo",
                            "cerca",   "alrededores",   "distance",   "within", "miles",        "minutes",
                            "close",   "local",         "reach",      "km",     "hour",         "minutos",
                            "commute", "commuting",     "commutable", "daily"};
  if (there && !*there && near.in(Normalize(question))) {
    std::string country = judge::TextCountry(withoutCodes(question));
    if (american && text::lower(code) != country) country = "us";  // "Vancouver, WA"
    const bool far = distanceBetween(home, question).value_or(0) > 200;
    if (!far && (country.empty() || country == asked.candidate().homeCountry)) return {};
  }
  // "No, but I'd move there"
  if (there == false && asked.control.Options.size() > 2) {
    if (const std::string moving = movingOption(asked); !moving.empty()) return answer(moving, fromProfile);
  }
  return there ? answer(*there ? "Yes" : "No", fromProfile) : Value();
}

// "Do you live in one of these states? CA, CO, NY", but not "these days".
bool pointsBeside(std::string_view normal) {
  static const Phrases pointing{"following", "these", "below", "listed", "seguintes", "destes", "destas", "abaixo"};
  return pointing.in(text::replaceAll(normal, "these days", "")) != 0;
}

// The text that names the place where he may live: the question, what stands beside it, or where the job is.
std::string placeAsked(const Asked& asked) {
  // "Do you live in another country, like Norway or Canada?"
  static const Pattern examples(R"((?i),?\s(?:like|such as|como|tais como|e\.g\.)\s[^?]*)");
  const std::string question = withStateNames(examples.replaceAll(asked.question, ""));
  if (namesPlace(question)) return question;
  const std::string normal = Normalize(asked.question);
  // Few towns are known as places, but the job's is told.
  if (asksWhether(normal) && HasPhrase(normal, Normalize(CityOf(asked.known.job.Location))))
    return asked.known.job.Location;
  if (pointsBeside(normal)) return namesPlace(withStateNames(asked.all)) ? std::string(asked.all) : "";
  static const Phrases labels{"local", "living", "sua", "seu", "hoje", "atualmente", "e", "currently", "based"};
  if (!asksWhether(normal) && !labels.of(std::string_view(normal).substr(0, normal.find(' ')))) return "";
  if (namesPlace(asked.beside)) return std::string(asked.beside);
  // "Local candidate?", "Mora na cidade da vaga?", "Você mora no exterior?"
  constexpr uint32_t here = 1, abroad = 2;
  static const Phrases words{
      {here, {"here", "local", "locally", "this area", "the area", "aqui", "ca", "da vaga", "na cidade", "na capital"}},
      {abroad,
       {"abroad", "overseas", "exterior", "estrangeiro", "extranjero", "fora do pais", "outside the country",
        "outside of the country", "fuera del pais", "outro pais", "noutro pais", "another country"}}};
  const uint32_t marks = words.in(normal);
  if (marks & abroad) return judge::CountryDisplayName(asked.known.country);
  // How near is for him to say.
  static const Phrases nearby{"near", "nearby", "close", "close by", "perto", "cerca"};
  return marks && !nearby.in(normal) ? asked.known.job.Location : "";
}

// Whether a field takes a whole address, and not only the town in it.
bool takesAddress(const Asked& asked, std::string_view normal) {
  static const Phrases addresses{"address", "endereco", "direccion", "morada"};
  static const Phrases parts{"city",   "town",      "state", "country", "region",    "city state",
                             "cidade", "estado",    "pais",  "uf",      "municipio", "localidade",
                             "ciudad", "provincia", "where", "onde",    "donde"};
  return typesText(asked.control) && addresses.in(normal) && !parts.in(normal);
}

Value place(const Asked& asked, std::string_view intent) {
  if (const std::string his = movingSituation(asked); !his.empty()) return answer(his, fromProfile);
  const std::string there = placeAsked(asked);
  const std::string normal = Normalize(asked.question);
  if (there.empty() && (pointsBeside(normal) || asksWhether(normal) || takesAddress(asked, normal))) return {};
  if (intent == IntentCountry && asksDialCode(asked.question) &&
      !dialsLikeHome(asked.profile().Basics.Phone, asked.candidate().homeCountry))
    return {};
  if (!there.empty() && typesText(asked.control) && !asksWhether(normal)) return {};  // "Address in Ireland"
  const Value value = there.empty() ? asked.known.general(intent) : livesThere(asked, there);
  const OptionTexts options = Labels(asked.control.Options);
  if (options.size() < 2 || asked.control.Multiple || asksDialCode(asked.question)) return value;
  // Where the question is turned round, a yes or a no is turned round with it.
  if (read(intent, asked.said(), asked.known.job.Company, asked.tongue).reversed) return value;
  const Polarity polarity = there.empty() ? Polarity::None : polarityOf(value);
  static const Phrases parts{"state", "estado", "uf", "province", "county", "district", "distrito", "provincia"};
  const std::string_view question = there.empty() ? asked.question : std::string_view(there);
  const std::optional<bool> yes = polarity == Polarity::None ? std::nullopt : std::optional(polarity == Polarity::Yes);
  const int his = chooseHome(Home(asked.profile().Basics.Location, asked.candidate().homeCountry), options,
                             {.question = question,
                              .country = asked.known.country,
                              .yes = yes,
                              .states = there.empty() && parts.in(normal),
                              .moves = wouldMoveToJob(asked)});
  return his < 0 ? value : answer(options[size_t(his)], fromProfile);
}

std::string countryOfHome(const Known& known) {
  const std::string name = judge::CountryDisplayName(known.candidate.homeCountry);
  return name.empty() ? CountryPartOf(known.profile().Basics.Location) : name;
}

int choosePlace(std::string_view value, const OptionTexts& options, std::string_view question);

// A country by whatever name: "Brasil" is "Brazil (+55)". What only lies in it is none: Georgia, or an island.
int chooseCountry(std::string_view value, const OptionTexts& options, std::string_view question) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const std::string country = judge::CountryOf(value);
  if (country.empty()) return choosePlace(value, options, question);
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::string_view name = std::string_view(options[i]).substr(0, options[i].find_first_of("(+"));
    const auto [code, spelled, both] = text::cut(name, " - ");  // "ES - Spain"
    if (judge::NamesPartOfCountry(name)) continue;              // "Espírito Santo"
    if (judge::CountryNamed(name) != country && judge::CountryNamed(code) != country &&
        !(both && text::trim(code).size() < 4 && judge::CountryNamed(spelled) == country))
      continue;
    if (found >= 0 && options[size_t(found)] != options[i]) return -1;
    if (found < 0) found = int(i);
  }
  return found < 0 ? chooseHome(Home(judge::CountryDisplayName(country)), options, {}) : found;
}

// Where a form lists countries, his place is the one in which it lies.
int choosePlace(std::string_view value, const OptionTexts& options, std::string_view question) {
  // "Yes, no move needed"
  const int i = chooseStance(IntentLocation, value, options, fmt::format("{} move relocation", question));
  if (i >= 0) return i;
  if (const Polarity polarity = PolarityOf(Normalize(value)); polarity != Polarity::None)
    return chooseInOrOut(polarity == Polarity::Yes, options, question);
  const std::string country = CountryPartOf(value);
  return country.empty() ? -1 : chooseCountry(country, options, question);
}

std::optional<std::string_view> learnPlace(Given& given) {
  if (given.intent != IntentCountry) return given.intoBlank(given.profile.Basics.Location);
  return HomeCountry(given.profile).empty() ? std::nullopt : std::optional(given.forThisForm());
}

}  // namespace

std::vector<Subject> placeSubjects() {
  return {
      {.intent = IntentCountry,
       .traits = trait::inProfile,
       .guesses =
           {{kind::anyButFile,
             "country youre living, country you are living, country+home, domicile, writing from, present country, "
             "country+now, pais atual, =country, country phone code, phone country code, =country code, =phone "
             "code, =codigo do pais, =codigo de pais, applying from+country, country of residence, current "
             "country, which country, =country region, country+live, country+reside, country+based, "
             "country+located, pais+reside, pais+mora, pais+vive, pais+resides, pais+vives, =pais, pais de "
             "residencia",
             "",
             "citizen, citizenship, nationality, passport, born, birth, nacionalidade, cidadao, cidada, cidadania, "
             "passaporte, nascimento, nasceu, nacionalidad, ciudadano, pasaporte, nacimiento"}},
       .words = {.also = shared::stated | shared::plain | shared::now | shared::person | shared::self,
                 .own =
                     R"(for_this_role for_this_job for_this_position this_application gente candidatar applying apply
                    morada endereco casa fica republic republica country region nation applying_from
                    are_you_applying_from country_phone_code phone_country_code country_code phone_code
                    country_calling_code pais codigo_do_pais codigo_telefonico_do_pais codigo_de_pais codigo_del_pais
                    name call_home tax_residence pay where_you_live live_in_now domicile domiciled writing work
                    live_and_work live_in issued_from settled_in pais_atual)",
                 .names = R"(country pais)",
                 .other =
                     R"(for_a_living your_living live_with passport citizen worked born would could applying_to
                    applying_for para_o_qual country_of_work work_country country_of_employment)"},
       .profile = countryOfHome,
       .value = [](const Asked& asked) { return place(asked, IntentCountry); },
       .choose = chooseCountry,
       .learn = learnPlace},
      {.intent = IntentCity,
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile,
                    "city is your home, =concelho, concelho+residencia, concelho+reside, =city, =town city, home city, "
                    "=city town, town+live, town+reside, municipio+residencia, municipio+reside, municipio+mora, "
                    "cidade+reside, cidade+residencia, localidad+resides, localidad+vives, localidade+residencia, "
                    "localidade+reside, =ciudad localidad, =cidade localidade, =municipio, current city, city of "
                    "residence, =town, city+live, cidade+mora, cidade+vive, ciudad+vives, ciudad+vive, ciudad+resides, "
                    "ciudad de residencia, =localidade, =poblacion, =localidad, =cidade, cidade atual, =ciudad"}},
       .words = {.also = shared::stated | shared::plain | shared::now | shared::person | shared::self,
                 .own =
                     R"(concelho moradia for_this_role for_this_job for_this_position this_application gente casa fica
                    endereco residencial hoje_em_dia apply applying address city town province uf village call_home
                    municipality cidade municipio estado ciudad localidad localidade poblacion provincia metro live_in
                    based_in name_of_the_city of_your_home_address is_your_home you_live_in closest only
                    place_you_live currently_stay name nome)",
                 .names = R"(city town cidade municipio ciudad localidad)",
                 .other = R"(de_interesse of_interest for_a_living your_living live_with would could part_of applying_to
                    applying_for para_a_qual)"},
       .profile = [](const Known& known) { return CityOf(known.profile().Basics.Location); },
       .value = [](const Asked& asked) { return place(asked, IntentCity); },
       .learn = learnPlace},
      {.intent = IntentLocation,
       .key = "current_location",
       .traits = trait::inProfile,
       .guesses =
           {{kind::anyButFile,
             "where are you now, where are you currently, where are you today, where are you at the moment, voce "
             "esta em, currently in the, are you in the, permanent address in, is your permanent address, united "
             "states for good, endereco atual e em, your home+from, sua residencia, residencia fica, live around, "
             "home less than, home inside, in the states, whereabouts, on the map, home address, soil, based, "
             "place of domicile, live+people, part of the world, morada, home within, local to, home in, primary "
             "residence, residence in, morando, where in the world, call home, how close+live, location, located, "
             "place of residence, current residence, living in, residing in, residencia atual, residencia actual, "
             "resides actualmente, vives actualmente, vive actualmente, mora atualmente, reside atualmente, "
             "currently live, currently living, currently reside, working from, where+reside, city+reside, "
             "cidade+reside, ciudad+reside, city+state, city+country, cidade+estado, cidade+pais, ciudad+pais, "
             "cidade+uf, ciudad+estado, ciudad+provincia, resident of, residente em, residente en, reside no, mora "
             "no, vive no, reside na, mora na, vive na, live in, reside in, reside em, resides en, vives en, mora "
             "em, vive em, vive en, reside en, onde mora, donde vives, donde resides, localizacao atual, ubicacion "
             "actual, lugar de residencia, local de residencia, you live, you reside, mora+regiao, voce mora, "
             "vives cerca",
             "",
             "preferred, prefer, desired, desejada, desejado, deseada, which office, willing, applying, apply, "
             "birth, born, nascimento, nasceu, nacimiento, naciste, why, what interests, por que, interview, "
             "entrevista, employer, school, university"}},
       .words =
           {.also = shared::stated | shared::plain | shared::numbers | shared::now | shared::person | shared::places,
            .own =
                R"(nearest metropolitan become de_acordo_com acordo hire warehouse this_position position_is_located when suburbs suburb
                    etc time_of_this_application application factory commuter somewhere current_home lie_in algum so
                    reach please_state state_whether know_if someone who reachable back live_and_work moradia im
                    describe describes lugar more more_no and_state_of_residence this_job this_role job need
                    so_that_you_can_come_to_the_office lie lies address_in travelling traveling reasonable encontra
                    interviewing hiring considering accepting include gente centre center would_you_be_able_to able_to
                    could_you_get_to could_you_reach could_you_commute could_you_travel consegue_ir consegue_chegar
                    commute commuting travel daily get_to from_your_current_home from_your_home enough
                    so_that_no_relocation_is_needed no_relocation_is_needed no_relocation_needed no_need_to_relocate
                    no_need_to_move without_relocating without_moving remote remota remoto role confirm_if state_if
                    indicate_if tell_us_if say_if find_you find will_we_find_you cidade_da_vaga da_vaga local_da_vaga
                    residencial already from_where_you_live of_residence in_the_state_of of_the_state_of casa sua_casa
                    baseado baseada dia republic republica morada_e_em morada_atual_e_em morador moradora moradores
                    inside borders yes_no sim_nao union como like such_as territory tx ca ny fl wa il ga nc az nj mn
                    tn md mi ut sp rj mg wheres resident_of_the_state_of city town province country region uf
                    applying_from near nearby zone area metro metropolitan greater cidade municipio estado pais local
                    regiao metropolitana grande perto proximidades cidades proximas proximos arredores ciudad
                    localidad provincia cerca alrededores zona comunidad within_reach_of or_dc commutable
                    your_location do_you_currently_live which_part surrounding commute_to is_your_home resident_in
                    states countries cities closest close office permanently living_there working estados paises
                    dos_seguintes capital paulista interior call where_do_you_call in_the_world soil map whereabouts
                    only employ people address home_address is_your_current_home one_of_the residential domicile
                    somewhere_in writing territorio_nacional em_territorio elsewhere somewhere_else anywhere_else
                    outro_lugar em_outro_lugar outro_pais noutro fica less_than_an_hour less_than how_near endereco
                    seu_endereco_atual continental mainland anywhere be_applying_from_outside state)",
            .names =
                R"(where_are_you_now where_are_you_currently where_are_you_today cidade_de_residencia currently_in
                    physically_in sua_moradia address_in endereco_e_em more_no more_em more_na esta_no esta_na
                    encontra_se_em encontra_se_no pais_de_residencia close_enough_to seu_endereco_e localizacao
                    your_location a_residir esta_em esta_fora are_you_now_in are_you_already_in are_you_presently_in
                    are_you_here travelling_distance commute_from are_you_in commuting_distance commutable_distance
                    from_your_present_address address_close_enough find_you_in residencial_atual_e_em
                    endereco_atual_e_em residencial_e_em baseado baseada sua_casa tem_residencia a_viver_em
                    esta_a_viver local_candidate resident residents morador moradora live lives living reside residing
                    residence home mora morar vive vives resides residente based located in_the_world morando
                    residindo local_to situated town_and_country whereabouts on_the_map soil domicile writing_from
                    sua_residencia seu_endereco_atual permanent_address)",
            .turns =
                R"(exterior estrangeiro overseas beyond non noutro_pais outro_pais outro_pais_que_nao_o
                    outro_pais_que_nao another_country country_other_than outside outside_of abroad fora_do fora_da
                    fora_de fora fuera_de)",
            .other =
                R"(home_town hometown de_interesse of_interest para_sempre place_to_live home_like home_office
                    for_a_home a_home do_you_have_to_live must_you_live do_you_need_to_live will_you_live
                    part_of_the_city part_of_town for_a_living your_living live_with will_you_be_based
                    will_you_be_living state_of which_state what_state estado_de_residencia que_estado qual_estado
                    aceitaria aceita toparia topa viria gostaria would could does_your do_your agree accept consider
                    willing prepared ready happy month months year years mes meses ano anos or_abroad or_outside
                    or_another_country or_in_another_country ou_outro_pais ou_noutro_pais ou_em_outro_pais
                    ou_no_exterior ou_no_estrangeiro ou_fora job_location office_location position_location
                    location_of_the_job location_of_the_position location_of_the_role localizacao_da_vaga)"},
       .profile = [](const Known& known) { return known.profile().Basics.Location; },
       .value = [](const Asked& asked) { return place(asked, IntentLocation); },
       .choose = choosePlace,
       .learn = learnPlace},
      {.intent = FactState,
       .traits = trait::inProfile,
       .words = {.also = shared::stated | shared::now | shared::person | shared::places,
                 .own =
                     R"(moradia for_this_role for_this_job for_this_position gente casa fica endereco residencial morada
                    address unidade federacao find_you will_we_find_you application time_of_this_application
                    at_the_time district region regiao distrito county name province united_states_state us_state uf
                    code abbreviation two_letter letter estado sigla provincia brazil live_in state)",
                 .needs = "state province uf estado provincia county distrito district unidade_da_federacao"},
       .tell = state},
      {.intent = FactTimeZone,
       .traits = trait::inProfile,
       .words = {.also = shared::stated | shared::now | shared::person | shared::numbers,
                 .own =
                     R"(european western eastern central pacific mountain brasilia hours horas between at_most est cet
                    cst pst brt eastern_time central_time applies applies_to_you local se_aplica time zone timezone
                    zones place town clock on_the_clock fuso horario fusos zona huso seu sua lugar cidade gmt utc
                    region)",
                 .needs =
                     R"(european_time eastern_time central_time pacific_time horario_de_brasilia hours_of_cet
                    hours_of_est hours_of_utc hours_of_gmt time_zone timezone time_zones timezones fuso fusos
                    zona_horaria huso_horario)"},
       .tell = timeZone},
  };
}

}  // namespace quillon::answers
