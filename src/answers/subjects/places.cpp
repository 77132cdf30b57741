#include "judge/places.h"

#include <algorithm>

#include "answers/facts_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/moving_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/phones_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/residence_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/places_internal.h"
#include "judge/countries.h"

// Where he lives.
namespace quillon::answers {
namespace {

Value place(const Asked& asked, std::string_view intent);

// Whether a question wants a yes or a no: "Do you live here?", "Is that where you live?"
bool asksWhether(std::string_view normal) {
  const std::string_view first = normal.substr(0, normal.find(' '));
  return isOneOf<words::asksWhether>(first)
             ? !mentions<words::tellsHim>(normal)
             : isOneOf<words::asksWhetherAbroad>(first) && !mentions<words::asksWhich>(normal);
}

// Whether a question asks for what a state is elsewhere. In Ireland a county is, in Portugal a district, and whoever
// applies there from Texas may name that; an American form asks for a part of the state, and nobody knows his. In Italy
// a province is, and a region holds several.
bool asksForState(std::string_view normal, std::string_view home, std::string_view job) {
  constexpr uint32_t county = 1, district = 2, plain = 4, region = 8;
  static const Phrases parts{{county, {"county", "counties"}},
                             {district, {"district", "distrito"}},
                             {region, {"region", "regiao"}},
                             {plain, {"state", "province", "estado", "uf", "provincia", "unidade da federacao"}}};
  const auto in = [&](std::string_view country) { return home == country || job == country; };
  const uint32_t asked = parts.in(normal);
  return !asked || (asked & plain) || ((asked & region) && home != "it") ||
         ((asked & county) && (in("ie") || in("gb"))) || ((asked & district) && in("pt"));
}

// Whether a part of a country is called so in a list: "Co. Cork", "València/Valencia", "VI - Vicenza".
bool isCalled(std::string_view option, std::string_view name, std::string_view code) {
  static const Pattern county(R"((?i)^\s*(?:co\.?|county)\s+)");
  const std::string normal = Normalize(option);
  const auto isName = [&](std::string_view one) { return Normalize(one) == name; };
  if (name.empty() || normal.empty()) return false;
  return normal == code || normal == fmt::format("{} {}", code, name) || normal == fmt::format("{} {}", name, code) ||
         std::ranges::any_of(text::split(county.replaceAll(option, ""), "/"), isName);
}

std::string stateTyped(const Asked& asked, const Home& home) {
  if ((home.country == "es" || home.country == "pt") && asked.mentions<words::provinces>() &&
      isOneOf<words::provincesLikeCities>(home.city))
    return CityOf(home.location);
  // "Naas, Co. Kildare": a county lies within a state where there are some.
  static const Pattern county(R"(\b(?:Co\.?|County)\s+(\p{Lu}[\p{L}' ]+)|(\p{Lu}[\p{L}' ]+) County\b)");
  if (HasPhrase(Normalize(asked.question), "county")) {
    if (const auto named = county.find(home.location)) return std::string((*named)[named->has(1) ? 1 : 2]);
    if (judge::PartCountry(home.city) == "ie") return CityOf(home.location);  // each lies in the one of its name
    // "Chester, Cheshire, United Kingdom"
    if (const auto parts = PlaceParts(home.location);
        home.country == "gb" && parts.size() == 3 && !isOneOf<words::britishNations>(Normalize(parts[1])))
      return parts[1];
    // England is none.
    if (home.country == "us" || home.country == "br" || home.country == "gb") return "";
  }
  // Where there are no states, few would call a district one.
  if (home.state.Code.empty() && !asked.mentions<words::otherParts>() && home.state.Name == CityOf(home.location))
    return "";
  const bool brief = asked.control.MaxLength > 0 && asked.control.MaxLength < int64_t(home.state.Name.size());
  return brief || asked.mentions<words::asCode>() ? home.state.Code : home.state.Name;
}

std::string state(const Asked& asked) {
  if (SpeaksOfPlace(asked.question) && asksWhether(Normalize(asked.question)))  // "Is Texas your state of residence?"
    return place(asked, IntentLocation).Text;
  const Home home(asked.profile().Basics.Location, asked.candidate().homeCountry);
  // "Arequipa" is a city, its province, and one of the city's many districts.
  if (!asksForState(Normalize(asked.question), home.country, asked.known.country)) return "";
  if (typesText(asked.control)) return stateTyped(asked, home);
  if (asked.control.Options.empty()) return home.state.Name;
  const std::string name = Normalize(home.state.Name), code = Normalize(home.state.Code);
  std::string found = onlyOption(asked.control, [&](const std::string& normal, const std::string& label) {
    const bool coded = home.country == "us" && Normalize(judge::UnitedStatesStateName(normal)) == name;
    return isCalled(label, name, code) || (coded && !name.empty());
  });
  // A province of Spain is called like its capital, and so is a county of Ireland.
  if (found.empty() && (home.country == "es" || judge::PartCountry(home.city) == "ie"))
    found = onlyOption(asked.control,
                       [&](const std::string&, const std::string& label) { return isCalled(label, home.city, ""); });
  // "Pinetown, KwaZulu-Natal": not every country's parts are known, but his is on the list as he writes it.
  const auto parts = PlaceParts(home.location);
  for (size_t i = 1; i < parts.size() && found.empty(); ++i)
    found = onlyOption(asked.control, [&](const std::string&, const std::string& label) {
      return isCalled(label, Normalize(parts[i]), "");
    });
  if (!found.empty() || home.country.empty()) return found;
  const OptionTexts options = Labels(asked.control.Options);
  return labelAt(options,
                 chooseHome(home, options,
                            {.question = asked.question, .country = asked.known.country, .yes = {}, .states = true}));
}

Value toldState(const Asked& asked) {
  const bool asks = asksForState(Normalize(asked.question), asked.candidate().homeCountry, asked.known.country);
  return asks ? asked.known.told(FactState, asked.held) : Value();
}

Value livesThere(const Asked& asked, std::string_view question) {
  const std::string normal = Normalize(question);
  if (mentions<words::asksWhich>(normal) && !asksWhether(normal)) return {};
  const std::string& home = asked.profile().Basics.Location;
  static const Pattern states(R"(\b[Tt]he States\b)");
  auto there = livesInOneOf(home, withoutCodes(withStateNames(states.replaceAll(question, "the United States"))));
  // "Austin, MN" isn't the one in Texas.
  const std::string_view code = stateCodeIn(question), state = judge::UnitedStatesStateName(code);
  const bool american = asked.candidate().homeCountry == "us" && !state.empty();
  if (there == true && american && code != stateCodeIn(home) && judge::LivesIn(home, state) != true) return {};
  // "Chester, United Kingdom", where only the country is known, is no home of all who live there.
  if (there == true && question == asked.known.job.Location) {
    const std::vector<std::string> own = PlaceParts(home), parts = PlaceParts(question);
    const auto isTown = [&](std::string_view part) { return Normalize(part) == Normalize(parts[0]); };
    if (parts.size() > 1 && !SpeaksOfPlace(parts[0]) && std::ranges::none_of(own, isTown)) there = false;
  }
  // Nobody lives in the area of a town that is a day's drive away.
  if (!there && distanceBetween(home, question).value_or(0) > 300) there = false;
  // Who doesn't live in a town may still live near it; who lives in another country hardly does.
  const std::string& job = asked.known.job.Location;
  // Who lives in the town of an office may still live half an hour from it.
  const std::string said = Normalize(asked.question), town = Normalize(CityOf(job));
  const bool nearby = mentions<words::near>(normal) || mentions<words::near>(said);
  if (there == true && nearby && question == job && !mentions<words::withinReach>(said) && !HasPhrase(said, town))
    return {};
  if (there && !*there && nearby) {
    std::string country = judge::TextCountry(withoutCodes(question));
    if (country.empty() && HasPhrase(normal, town)) country = asked.known.country;
    if (american && text::lower(code) != country) country = "us";  // "Vancouver, WA"
    const bool far = distanceBetween(home, question).value_or(0) > 200;
    // Who would work beyond the border may live beside it.
    const auto looksThere = [&](std::string_view place) { return judge::CountryOf(place) == country; };
    if (!far && (country.empty() || std::ranges::any_of(asked.candidate().places, looksThere))) return {};
  }
  // "No, but I'd move there"
  if (there == false && asked.control.Options.size() > 2) {
    if (const std::string moving = movingOption(asked); !moving.empty()) return answer(moving, fromProfile);
  }
  return there ? answer(*there ? "Yes" : "No", fromProfile) : Value();
}

// "Do you live in one of these states? CA, CO, NY", but not "these days".
bool pointsBeside(std::string_view normal) {
  return mentions<words::pointsBeside>(text::replaceAll(normal, "these days", ""));
}

// The text that names the place where he may live: the question, what stands beside it, or where the job is.
std::string placeAsked(const Asked& asked) {
  // "Do you live in another country, like Norway or Canada?"
  static const Pattern examples(R"((?i),?\s(?:like|such as|como|tais como|e\.g\.)\s[^?]*)");
  const std::string question = withStateNames(examples.replaceAll(asked.question, ""));
  if (SpeaksOfPlace(question)) return question;
  const std::string normal = Normalize(asked.question);
  // Few towns are known as places, but the job's is told.
  if (asksWhether(normal) && HasPhrase(normal, Normalize(CityOf(asked.known.job.Location))))
    return asked.known.job.Location;
  if (pointsBeside(normal)) return SpeaksOfPlace(withStateNames(asked.all)) ? std::string(asked.all) : "";
  if (!asksWhether(normal) && !isOneOf<words::whereHeIs>(std::string_view(normal).substr(0, normal.find(' '))))
    return "";
  // "Local de residência" is a place, and "Local candidate?" isn't.
  if (normal.starts_with("local") && asked.tongue == Tongue::Portuguese) return "";
  if (SpeaksOfPlace(asked.beside)) return std::string(asked.beside);
  // "Local candidate?", "Mora na cidade da vaga?", "Você mora no exterior?"
  constexpr uint32_t here = 1, abroad = 2;
  static const Phrases words{{here, phrasesIn(words::inThisArea)}, {abroad, phrasesIn(words::inAnotherCountry)}};
  const uint32_t marks = words.in(normal);
  if (marks & abroad) return judge::CountryDisplayName(asked.known.country);
  // "Do you live within 20 miles of our office?", but not "Do you have an office at home?"
  static const Phrases workplaces = phrasesOf(pairsOf(
      "our the this nossa nosso do da ao proximo_a proxima_a del al la nuestra nuestro", words::whereTheWorkIs));
  return marks || workplaces.in(normal) ? asked.known.job.Location : "";
}

// Whether a field takes a whole address, and not only the town in it.
bool takesAddress(const Asked& asked, std::string_view normal) {
  return typesText(asked.control) && mentions<words::addresses>(normal) && !mentions<words::partsOfAddress>(normal);
}

// Whether a question wants the part of his town: beside one for the town, and in its own address no large one is called
// by its whole name, nor is it a "Suburb/Town".
bool asksForPart(std::string_view normal, std::string_view town, bool apart) {
  return HasPhrase(normal, "suburb") && !HasPhrase(normal, "city") &&
         (apart || isOneOf<words::largeTowns>(Normalize(town)));
}

Value place(const Asked& asked, std::string_view intent) {
  if (const std::string his = movingSituation(asked); !his.empty()) return answer(his, fromProfile);
  const std::string there = placeAsked(asked);
  const std::string normal = Normalize(asked.question);
  if (there.empty() && (pointsBeside(normal) || asksWhether(normal) || takesAddress(asked, normal))) return {};
  if (intent == IntentCity && asksForPart(normal, CityOf(asked.profile().Basics.Location), asked.control.TownApart))
    return {};
  if (intent == IntentCountry && asksDialCode(asked.question) &&
      !dialsLikeHome(dialCodeOf(asked.profile().Basics.Phone, asked.candidate().homeCountry),
                     asked.candidate().homeCountry))
    return {};
  if (!there.empty() && typesText(asked.control) && !asksWhether(normal)) return {};  // "Address in Ireland"
  const Value value = there.empty() ? asked.known.general(intent) : livesThere(asked, there);
  const OptionTexts options = Labels(asked.control.Options);
  if (options.size() < 2 || asked.control.Multiple || asksDialCode(asked.question)) return value;
  // Where the question is turned round, a yes or a no is turned round with it.
  if (asked.reading.reversed) return value;
  const Polarity polarity = there.empty() ? Polarity::None : polarityOf(value);
  const std::string_view question = there.empty() ? asked.question : std::string_view(there);
  const std::optional<bool> yes = polarity == Polarity::None ? std::nullopt : std::optional(polarity == Polarity::Yes);
  const int his = chooseHome(Home(asked.profile().Basics.Location, asked.candidate().homeCountry), options,
                             {.question = question,
                              .country = asked.known.country,
                              .yes = yes,
                              .states = there.empty() && mentions<words::statesNamed>(normal),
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
    if (const auto parts = PlaceParts(name); parts.size() > 1 && judge::CountryNamed(parts.back()) == country &&
                                             judge::CountryNamed(parts.front()) != country)
      continue;  // "Valencia, Comunidad Valenciana, España"
    if (judge::CountryNamed(name) != country && judge::CountryNamed(code) != country &&
        !(both && text::trim(code).size() < 4 && judge::CountryNamed(spelled) == country))
      continue;
    if (found >= 0 && options[size_t(found)] != options[i]) return -1;
    if (found < 0) found = int(i);
  }
  return found < 0 ? chooseHome(Home(judge::CountryDisplayName(country)), options, {}) : found;
}

// "In which country will you be based?"
std::string baseCountry(const Asked& asked) {
  if (homeAsBase(asked).empty()) return "";
  const std::string home = countryOfHome(asked.known);
  const OptionTexts options = Labels(asked.control.Options);
  return options.empty() ? home : labelAt(options, chooseCountry(home, options, asked.question));
}

// Where a form lists countries, his place is the one in which it lies.
int choosePlace(std::string_view value, const OptionTexts& options, std::string_view question) {
  // "Yes, no move needed"
  const int i = chooseStance(IntentLocation, value, options, fmt::format("{} move relocation", question));
  if (i >= 0) return i;
  if (const Polarity polarity = AnswerPolarity(value); polarity != Polarity::None)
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
       .words = words::country,
       .profile = countryOfHome,
       .value = [](const Asked& asked) { return place(asked, IntentCountry); },
       .choose = chooseCountry,
       .learn = learnPlace},
      {.intent = "fact:base country", .traits = trait::inProfile, .words = words::baseCountry, .tell = baseCountry},
      {.intent = IntentCity,
       .traits = trait::inProfile,
       .words = words::city,
       .profile = [](const Known& known) { return CityOf(known.profile().Basics.Location); },
       .value = [](const Asked& asked) { return place(asked, IntentCity); },
       .learn = learnPlace},
      {.intent = IntentLocation,
       .key = "current_location",
       .traits = trait::inProfile,
       .words = words::location.more({.around = together({words::whereTheWorkIs, words::near})}),
       .profile = [](const Known& known) { return known.profile().Basics.Location; },
       .value = [](const Asked& asked) { return place(asked, IntentLocation); },
       .choose = choosePlace,
       .learn = learnPlace},
      {.intent = FactState,
       .traits = trait::inProfile | trait::reworded,
       .words = words::state,
       .value = toldState,
       .tell = state},
      {.intent = FactTimeZone, .traits = trait::inProfile, .words = words::timeZone, .tell = timeZone},
  };
}

}  // namespace quillon::answers
