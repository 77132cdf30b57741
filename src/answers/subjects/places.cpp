#include "judge/places.h"

#include <algorithm>
#include <map>

#include "answers/distances_internal.h"
#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learning_internal.h"
#include "answers/options_internal.h"
#include "answers/parts.h"
#include "answers/phones_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/values.h"

// Where he lives.
namespace quillon::answers {
namespace {

std::string inCapitals(std::string_view normal) {
  std::string out;
  for (const std::string_view word : text::fields(normal)) {
    if (!out.empty()) out += ' ';
    text::append(out, text::upper(text::decode(word).rune));
    out += word.substr(size_t(text::decode(word).size));
  }
  return out;
}

// "Recife, PE, Brazil" is in "PE", Pernambuco.
struct State {
  std::string code, name;
};
State stateOf(const Candidate& candidate) {
  const std::string home = text::replaceAll(candidate.profile.Basics.Location, " - ", ", ");
  const auto parts = text::split(home, ",");
  for (size_t i = 1; i < parts.size(); ++i) {
    const std::string_view part = text::trim(parts[i]);
    const std::string name = candidate.homeCountry == "br"   ? std::string(judge::BrazilStateName(part))
                             : candidate.homeCountry == "us" ? inCapitals(judge::UnitedStatesStateName(part))
                                                             : "";
    if (!name.empty()) return {text::upper(part), name};
    if (i + 1 < parts.size() && part.size() > 2) return {"", std::string(part)};
  }
  return {};
}

// The country whose states a form lists. "PA" is in two of them: where nothing else tells, it's the job's.
std::string countryOfStates(const Asked& asked) {
  std::map<std::string, int, std::less<>> named{{std::string(asked.known.country), 1}};
  for (const Option& option : asked.control.Options) {
    const std::string_view label = text::trim(option.Label);
    if (label.size() > 2) ++named[judge::IsBrazilState(label) ? "br" : judge::TextCountry(label)];
    if (!judge::BrazilStateName(label).empty()) ++named["br"];
    if (!judge::UnitedStatesStateName(label).empty()) ++named["us"];
  }
  named.erase("");
  return named.empty() ? "" : std::ranges::max_element(named, {}, [](const auto& one) { return one.second; })->first;
}

std::string state(const Asked& asked) {
  const State home = stateOf(asked.candidate());
  if (typesText(asked.control)) {
    static const Phrases codes{"uf", "code", "abbreviation", "sigla"};
    return codes.in(Normalize(asked.question)) ? home.code : home.name;
  }
  if (asked.control.Options.empty()) return home.name;
  const std::string name = Normalize(home.name), code = Normalize(home.code);
  std::string found = onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    const bool coded = asked.candidate().homeCountry == "us" && Normalize(judge::UnitedStatesStateName(normal)) == name;
    return !name.empty() && (normal == name || normal == code || coded || normal == fmt::format("{} {}", code, name) ||
                             normal == fmt::format("{} {}", name, code));
  });
  if (!found.empty()) return found;
  // A province of Spain and a district of Portugal are called like their capital.
  const std::string city = Normalize(CityOf(asked.profile().Basics.Location));
  if (asked.candidate().homeCountry == "es" || asked.candidate().homeCountry == "pt")
    found = onlyOption(asked.control, [&](const std::string& normal, const std::string&) { return normal == city; });
  if (!found.empty()) return found;
  const std::string &own = asked.candidate().homeCountry, listed = countryOfStates(asked);
  if (own.empty()) return "";
  // "I live outside the United States", "Moro no exterior"
  static const Phrases outside{
      "outside",  "not live", "dont live",       "not in",        "fuera",       "no resido",  "no vivo",
      "fora",     "nao moro", "nao resido",      "exterior",      "estrangeiro", "extranjero", "abroad",
      "overseas", "non",      "another country", "other country", "outro pais",  "otro pais",  "international"};
  found = onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
    const std::string named = judge::TextCountry(withoutCodes(label)), country = named.empty() ? listed : named;
    return outside.in(normal) && !country.empty() && country != own;
  });
  // "Other state", when his is none of those that are named, in whatever words.
  static const Phrases another{"other", "another", "outro", "outra", "outros", "otro", "otra", "demais", "elsewhere"};
  const auto his = [&](const Option& option) {
    const std::string normal = Normalize(option.Label);
    return HasPhrase(normal, name) || (!code.empty() && HasPhrase(normal, code));
  };
  if (!found.empty() || name.empty() || listed != own || std::ranges::any_of(asked.control.Options, his)) return found;
  return onlyOption(asked.control, [&](const std::string& normal, const std::string&) {
    return another.in(normal) && !outside.in(normal);
  });
}

// "CA, CO or NY" as names.
std::string withStateNames(std::string_view text) {
  static const Pattern list(R"((?:\b[A-Z]{2}\b(?:,|,? (?:or|and|ou|e)\b)\s*)+\b[A-Z]{2}\b)"), code(R"(\b[A-Z]{2}\b)");
  return list.replaceAll(text, [](const Match& codes) {
    return code.replaceAll(codes[0], [](const Match& one) {
      const auto american = judge::UnitedStatesStateName(one[0]), brazilian = judge::BrazilStateName(one[0]);
      return !american.empty() ? inCapitals(american) : std::string(brazilian.empty() ? one[0] : brazilian);
    });
  });
}

// Whether he lives in one of the places that a text names. Nothing when one of them may be it or not.
std::optional<bool> livesInOneOf(std::string_view home, std::string_view text) {
  if (const auto there = judge::LivesIn(home, text)) return there;
  static const Pattern between(R"([,;:/?]|\s(?:or|and|ou|e|o|y)\s)");
  int named = 0;
  bool sure = true;
  for (const std::string_view part : between.split(text)) {
    if (!namesPlace(part)) continue;
    ++named;
    const auto there = judge::LivesIn(home, part);
    if (there == true) return true;
    sure = sure && there.has_value();
  }
  return named > 1 && sure ? std::optional(false) : std::nullopt;
}

// "Other EU country; Outside the EU": the one option that is true of a country, where none names it.
int chooseRegion(std::string_view country, const OptionTexts& options) {
  static const Phrases outside{"outside", "not in", "fora", "fuera"};
  int found = -1;
  for (size_t i = 0; i < options.size() && !country.empty(); ++i) {
    const std::vector<std::string> covered = judge::CountryCodes(withoutCodes(options[i]));
    const bool without = outside.in(Normalize(options[i])) != 0;
    if (covered.empty() || (covered.size() == 1 && !without)) continue;
    if ((std::ranges::find(covered, country) == covered.end()) != without) continue;
    if (found >= 0) return -1;
    found = int(i);
  }
  return found;
}

Value livesThere(const Asked& asked, std::string_view question) {
  static const Phrases open{"where",      "which",    "what",  "onde", "qual",
                            "que cidade", "que pais", "donde", "cual", "que ciudad"};
  // "Is Columbus where you live?"
  static const Phrases closed{"is", "are", "do", "does"};
  const std::string normal = Normalize(question);
  if (open.in(normal) && !closed.of(std::string_view(normal).substr(0, normal.find(' ')))) return {};
  // "Austin, MN" isn't the one in Texas.
  static const Pattern state(R"(,\s*([A-Z]{2})\b)");
  const auto named = state.find(question), own = state.find(asked.profile().Basics.Location);
  if (named && own && asked.candidate().homeCountry == "us" && (*named)[1] != (*own)[1] &&
      !judge::UnitedStatesStateName((*named)[1]).empty())
    return {};
  const std::string& home = asked.profile().Basics.Location;
  static const Pattern states(R"(\b[Tt]he States\b)");
  const auto there = livesInOneOf(home, withoutCodes(withStateNames(states.replaceAll(question, "the United States"))));
  // Who doesn't live in a town may still live near it; who lives in another country doesn't.
  static const Phrases near{"near",   "nearby",        "area",     "metro",  "metropolitan", "greater",
                            "regiao", "metropolitana", "grande",   "perto",  "proximidades", "proximo",
                            "cerca",  "alrededores",   "distance", "within", "miles",        "minutes",
                            "close",  "local",         "reach",    "km",     "hour",         "minutos"};
  if (there && !*there && near.in(Normalize(question))) {
    const std::string country = judge::TextCountry(withoutCodes(question));
    const bool far = distanceBetween(home, question).value_or(0) > 200;
    if (!far && (country.empty() || country == asked.candidate().homeCountry)) return {};
  }
  // "No, but I'd move there"
  if (there == false && asked.control.Options.size() > 2) {
    if (const std::string moving = movingOption(asked); !moving.empty()) return answer(moving, fromProfile);
    const OptionTexts options = Labels(asked.control.Options);
    const int region = chooseRegion(asked.candidate().homeCountry, options);
    if (region >= 0 && PolarityOf(Normalize(options[size_t(region)])) == Polarity::No)
      return answer(options[size_t(region)], fromProfile);
  }
  return there ? answer(*there ? "Yes" : "No", fromProfile) : Value();
}

Value place(const Asked& asked, std::string_view intent) {
  if (namesPlace(asked.question)) return livesThere(asked, asked.question);
  // "Do you live in one of these states? CA, CO, NY"
  static const Phrases pointing{"following", "these", "below", "listed", "seguintes", "destes", "destas", "abaixo"};
  if (pointing.in(Normalize(asked.question)))
    return namesPlace(withStateNames(asked.all)) ? livesThere(asked, asked.all) : Value();
  if (intent == IntentCountry && asksDialCode(asked.question) &&
      !dialsLikeHome(asked.profile().Basics.Phone, asked.candidate().homeCountry))
    return {};
  return asked.known.general(intent);
}

std::string countryOfHome(const Known& known) {
  const std::string name = countryTitle(known.candidate.homeCountry);
  return name.empty() ? CountryPartOf(known.profile().Basics.Location) : name;
}

// A country by whatever name: "Brasil" is "Brazil (+55)". What only lies in it is none: Georgia, or an island.
int chooseCountry(std::string_view value, const OptionTexts& options, std::string_view) {
  if (const int i = chooseLabel(value, options); i >= 0) return i;
  const std::string country = judge::CountryOf(value);
  if (country.empty()) return ChooseOption(value, options);
  int found = -1;
  for (size_t i = 0; i < options.size(); ++i) {
    const std::string_view name = std::string_view(options[i]).substr(0, options[i].find_first_of("(+"));
    const auto [code, spelled, both] = text::cut(name, " - ");  // "ES - Spain"
    if (judge::CountryNamed(name) != country && judge::CountryNamed(code) != country &&
        !(both && text::trim(code).size() < 4 && judge::CountryNamed(spelled) == country))
      continue;
    if (found >= 0 && options[size_t(found)] != options[i]) return -1;
    if (found < 0) found = int(i);
  }
  return found < 0 ? chooseRegion(country, options) : found;
}

// Where a form lists countries, his place is the one in which it lies.
int choosePlace(std::string_view value, const OptionTexts& options, std::string_view question) {
  const int i = chooseExactly(IntentLocation, value, options, question);
  const std::string country = CountryPartOf(value);
  return i < 0 && !country.empty() ? chooseCountry(country, options, question) : i;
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
             "country youre living, country you are living, "
             "country+home, domicile, writing from, country+domicile, present country, home country, country+now, pais "
             "atual, "
             "=country, country phone code, phone country code, =country code, home country, =phone code, =codigo do "
             "pais, "
             "=codigo de "
             "pais, "
             "applying from+country, country of residence, current country, which country, =country region, "
             "country+live, "
             "country+reside, country+based, country+located, pais+reside, pais+mora, pais+vive, pais+resides, "
             "pais+vives, "
             "=pais, pais de residencia, pais onde mora",
             "",
             "citizen, citizenship, nationality, passport, born, birth, nacionalidade, cidadao, cidada, cidadania, "
             "passaporte, nascimento, nasceu, nacionalidad, ciudadano, pasaporte, nacimiento"}},
       .words = {.also = shared::stated | shared::plain | shared::now | shared::person | shared::self,
                 .own =
                     R"(country region nation applying_from are_you_applying_from country_phone_code
                    phone_country_code country_code phone_code country_calling_code pais codigo_do_pais
                    codigo_telefonico_do_pais codigo_de_pais codigo_del_pais name call_home tax_residence taxes pay
                    where_you_live live_in_now right_now staying home domicile domiciled writing work live_and_work
                    live_in present issued_from settled_in pais_atual)",
                 .names = R"(country pais)",
                 .other = R"(for_a_living your_living live_with passport citizen worked born would could)"},
       .profile = countryOfHome,
       .value = [](const Asked& asked) { return place(asked, IntentCountry); },
       .choose = chooseCountry,
       .learn = learnPlace},
      {.intent = IntentCity,
       .traits = trait::inProfile,
       .guesses = {{kind::anyButFile,
                    "what city is your home, city is your home, "
                    "=city, =town city, home city, =city town, town+live, town+reside, municipio+residencia, "
                    "municipio+reside, "
                    "municipio+mora, "
                    "cidade+reside, cidade+residencia, localidad+resides, localidad+vives, localidade+residencia, "
                    "localidade+reside, =ciudad localidad, =cidade localidade, =municipio, current city, city of "
                    "residence, =town, "
                    "city+live, cidade+mora, cidade+vive, ciudad+vives, ciudad+vive, "
                    "ciudad+resides, ciudad de residencia, =localidade, =poblacion, =localidad, =cidade, cidade onde "
                    "mora, cidade "
                    "de residencia, "
                    "cidade atual, =ciudad"}},
       .words = {.also = shared::stated | shared::plain | shared::now | shared::person | shared::self,
                 .own = R"(city town province uf village call_home municipality cidade municipio estado ciudad
                    localidad localidade poblacion provincia metro live_in based_in name_of_the_city mora_em
                    of_your_home_address is_home is_your_home home_town you_live_in closest only present
                    place_you_live currently_stay name nome)",
                 .names = R"(city town cidade municipio ciudad localidad)",
                 .other = R"(for_a_living your_living live_with would could part_of)"},
       .profile = [](const Known& known) { return CityOf(known.profile().Basics.Location); },
       .value = [](const Asked& asked) { return place(asked, IntentCity); },
       .learn = learnPlace},
      {.intent = IntentLocation,
       .key = "current_location",
       .traits = trait::inProfile,
       .guesses =
           {{kind::anyButFile,
             "voce esta em, esta em sao, "
             "currently in the, are you in the, "
             "permanent address in, is your permanent address, "
             "united states for good, endereco atual e em, "
             "your home+from, sua residencia, residencia fica, live around, home less than, home inside, in the "
             "states, "
             "whereabouts, on the map, home address, soil, based, us based, place of domicile, live+people, part of "
             "the world, morada, "
             "living in+you, home within, local to, home in, primary residence, residence in, morando, located within, "
             "where in the world, call home, how close+live, "
             "location, located, place of residence, current residence, living in, residing in, residencia atual, "
             "residencia actual, resides actualmente, vives actualmente, vive actualmente, mora atualmente, reside "
             "atualmente, currently live, currently living, currently reside, where do you live, where are you based, "
             "based "
             "in, working from, where+reside, "
             "city+reside, cidade+reside, ciudad+reside, city+state, city+country, cidade+estado, cidade+pais, "
             "ciudad+pais, "
             "cidade+uf, ciudad+estado, ciudad+provincia, do you live in, do you live near, do you reside in, resident "
             "of, "
             "residente em, "
             "residente en, reside no, mora no, vive no, reside na, mora na, vive na, live in, reside in, reside em, "
             "resides en, vives en, mora em, vive em, vive en, reside en, onde voce mora, onde mora, donde vives, "
             "donde resides, localizacao atual, ubicacion actual, lugar de residencia, local de residencia, "
             "do you live, you live, you reside, you based, you located, mora+regiao, voce mora, mora na, vives cerca",
             "",
             "preferred, prefer, desired, desejada, desejado, deseada, which office, willing, applying, apply, birth, "
             "born, "
             "nascimento, nasceu, nacimiento, naciste, why, what interests, por que, interview, entrevista, employer, "
             "school, university"}},
       .words =
           {.also = shared::stated | shared::plain | shared::numbers | shared::now | shared::person | shared::places,
            .own = R"(city town province country region uf applying_from near nearby zone area metro metropolitan
                    greater cidade municipio estado pais local regiao metropolitana grande perto proximidades
                    cidades proximas proximos arredores ciudad localidad provincia cerca alrededores zona comunidad
                    within_reach_of 50_states or_dc commutable your_location do_you_currently_live which_part
                    surrounding currently_residing commute_to is_your_home resident_in states countries cities
                    closest close office permanently living_there from_within within_the working_from_within working
                    estados paises dos_seguintes capital paulista interior call where_do_you_call in_the_world
                    tell_us_where primary_residence main_residence soil map whereabouts only employ people address
                    home_address hire_people current_home is_your_current_home one_of_the residential domicile
                    somewhere_in writing u_s_based territorio_nacional em_territorio elsewhere somewhere_else
                    anywhere_else outro_lugar em_outro_lugar outro_pais noutro residencia fica less_than_an_hour
                    less_than an_hour_from hour_from how_near near_enough for_good at_the_moment endereco
                    seu_endereco_atual continental mainland willing_to_be anywhere be_applying_from_outside state)",
            .names =
                R"(live lives living reside resident residing residence home mora morar vive vives resides residente
                    based located in_the_world morando residindo local_to situated town_and_country whereabouts
                    on_the_map soil domicile writing_from sua_residencia seu_endereco_atual permanent_address)",
            .turns = R"(outside outside_of abroad fora_do fora_da fora_de fora fuera_de)",
            .other = R"(part_of_the_city part_of_town for_a_living your_living live_with will_you_be_based
                    will_you_be_living state_of which_state what_state estado_de_residencia que_estado qual_estado
                    gostaria would could does_your do_your agree accept consider willing prepared ready happy)"},
       .profile = [](const Known& known) { return known.profile().Basics.Location; },
       .value = [](const Asked& asked) { return place(asked, IntentLocation); },
       .choose = choosePlace,
       .learn = learnPlace},
      {.intent = FactState,
       .words = {.also = shared::stated | shared::now | shared::person,
                 .own = R"(province county united_states_state us_state uf region code abbreviation two_letter letter
                    estado sigla provincia outside brazil live_in state)",
                 .needs = "state province uf estado provincia"},
       .tell = state},
  };
}

}  // namespace quillon::answers
