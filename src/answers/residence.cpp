/*
 * Finds the option that is true of where somebody lives. Home takes his location apart once into
 * town, country and state. Claims first looks at the question and the options together, to learn
 * which country and what kind of place they speak of, and then judges one option at a time: true,
 * false or unknown, and how wide a place it means. chooseHome takes the narrowest true one.
 * Unknown is kept apart from false throughout, because a doubtful option stops catch-alls such as
 * "Other" from being chosen.
 */
#include <algorithm>
#include <map>
#include <vector>

#include "answers/moving_internal.h"
#include "answers/names_and_places.h"
#include "answers/options_internal.h"
#include "answers/phrases_internal.h"
#include "answers/residence_internal.h"
#include "answers/stances_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/options_internal.h"
#include "answers/words/places_internal.h"
#include "judge/brazil.h"
#include "judge/countries.h"
#include "judge/normalise.h"
#include "judge/places.h"

namespace quillon::answers {
namespace {

judge::State stateOf(std::string_view location, std::string_view country) {
  const std::vector<std::string> parts = PlaceParts(location);
  // Starts behind the town, which may bear the name of a state itself: "New York" is tried as a
  // town at the end.
  for (size_t i = 1; i < parts.size(); ++i)
    if (auto state = judge::StateOf(country, parts[i])) return *std::move(state);
  static const Pattern county(R"(^(?:Co\.?|County)\s+|\s+County$)");  // "Roscrea, Co. Tipperary, Ireland"
  // A region known by name alone gets no code, so whoever compares codes must expect an empty one.
  if (parts.size() > 2 && parts[1].size() > 2) return {"", county.replaceAll(parts[1], "")};
  return judge::StateAround(country, parts.empty() ? "" : parts[0]).value_or(judge::State());
}

// ---- what an option says ------------------------------------------------------------------------------------------

constexpr uint32_t outside = 1, another = 2, town = 4, district = 8, nation = 16, around = 32, abroad = 64;
// The marks are bits, since one option may carry several: "another" and "town" in "another city".
const Phrases& placeWords() {
  static const Phrases words{
      {outside, phrasesIn(words::notThere)},     {outside | abroad, phrasesIn(words::inOtherCountries)},
      {another, phrasesIn(words::anotherPlace)}, {town, phrasesIn(words::townNamed)},
      {district, phrasesIn(words::stateNamed)},  {nation, phrasesIn(words::nationNamed)},
      {around, phrasesIn(words::aroundTown)}};
  return words;
}

// The five parts of Brazil by the codes of their states.
std::string statesOfRegion(std::string_view normal) {
  static const std::vector<std::string> parts = phrasesIn(words::partsOfBrazil);
  // A row reads "name=codes". The codes come back in capitals, as inside() looks for the code of
  // his state among them.
  for (const std::string& row : parts) {
    const auto [name, states, _] = text::cut(row, "=");
    // "Rio Grande do Sul" is a state.
    if (HasPhrase(normal, name) && (name.size() > 5 || !HasPhrase(normal, fmt::format("do {}", name))))
      return text::upper(states);
  }
  return {};
}

// Its first word where that is a yes or a no, and what follows it.
struct Opened {
  Polarity answer = Polarity::None;
  std::string rest;
};
Opened opened(std::string_view option) {
  // The word must be followed by punctuation or the end. "No, but in Texas" leaves "in Texas",
  // while "No Brasil", Portuguese for "in Brazil", stays whole.
  static const Pattern word(R"((?i)^\s*(yes|sim|sí|si|no|não|nao)\s*(?:[,.;:–—-]+\s*(?:but |mas |pero )?|$))");
  const auto found = word.find(option);
  if (!found) return {.rest = std::string(option)};
  return {PolarityOf(Normalize((*found)[1])), std::string(option.substr((*found)[0].size()))};
}

// "Évora", "Mogi das Cruzes": a name and nothing else.
bool isName(std::string_view text) {
  // One to five words, each of which starts with a letter that isn't small or is a joining word
  // such as "das".
  const auto words = text::fields(text);
  return !words.empty() && words.size() < 6 && std::ranges::all_of(words, [](std::string_view word) {
    const char32_t first = text::decode(word).rune;
    return isOneOf<words::joinsNames>(word) || (text::isLetter(first) && !text::isLower(first));
  });
}

// What the options say about where he lives. It keeps references to the home and to what stands
// beside the options, so both must outlive it.
class Claims {
 public:
  Claims(const Home& home, const OptionTexts& options, const Beside& beside)
      : home_(home), beside_(beside), country_(countryOf(options)) {
    const uint32_t asked = placeWords().in(Normalize(beside.question));
    // Set where a name can be taken for a town: the question asks for one, or an option says
    // "another city". A question about states rules it out.
    towns_ = !beside.states && ((asked & town) || std::ranges::any_of(options, [](const std::string& option) {
                                  return (placeWords().in(Normalize(option)) & (another | town)) == (another | town);
                                }));
    int countries = 0;
    for (const std::string& option : options) {
      const std::string normal = Normalize(option);
      const bool country = !judge::CountryNamed(option).empty();
      countries += country;
      abroad_ |= (placeWords().in(normal) & (outside | nation | abroad)) || country;
      parts_ |= isPartOfTown(normal);
    }
    // A single country among the options may just be the way out of a list of towns, so it takes
    // two to make a list of countries.
    countries_ = countries > 1;
  }

  // How wide the place is that an option truly speaks of, the narrower the better.
  struct Claim {
    // Nothing means that it can't be told, which is not the same as false: chooseHome then trusts
    // no claim marked as rest.
    std::optional<bool> holds;
    // Towns get 10, states 100, regions 200, countries from 302 on. "Elsewhere" comes at 700, a
    // plain "other" at 900 and a bare yes or no at 950, so that what says more wins.
    int width = 0;
    bool rest = false;  // it holds only where no other one does
  };
  Claim of(std::string_view option) const {
    constexpr int wholeCountry = 300, notThere = 700, anyOther = 900, bare = 950;
    const auto [answer, said] = opened(option);
    // "No, in another state" is none for who lives in the one that was asked for.
    if (beside_.yes && answer != Polarity::None && (answer == Polarity::Yes) != *beside_.yes) return {false};
    // The opposite answer is already gone here, so a bare "Yes" or "No" that is left agrees with
    // him, but gives way to an option that names his place.
    if (Normalize(said).empty()) return {beside_.yes ? std::optional(true) : std::nullopt, bare, true};
    const std::string text = spelled(said), normal = Normalize(text);
    const uint32_t marks = placeWords().in(normal);
    if (speaksOfMoving(normal)) return ofMover(said);
    // "Armed Forces Americas", in lists of states, is where soldiers get their mail.
    if (HasPhrase(normal, "armed forces")) return {false};
    // "Which part of São Paulo do you live in?" Who lives there lives in one of its parts.
    if (isPartOfTown(normal) && livesInOneOf(home_.location, beside_.question) != false) return {};
    const bool named = SpeaksOfPlace(text) || !regionOf(normal).empty();
    const bool known = !home_.country.empty() && !country_.empty(), foreign = known && home_.country != country_;
    // Without both countries, his and that of the options, nobody can say whether he lives abroad.
    const auto when = [&](bool holds) { return known ? std::optional(holds) : std::nullopt; };
    if (marks & outside) {
      // "Outside the country" compares the two countries. "Outside Texas" turns the answer of
      // inside() round, and what is unknown there stays unknown.
      if (!named) return {(marks & (nation | abroad)) ? when(foreign) : std::nullopt, notThere};
      const auto there = inside(text, normal);
      return {there ? std::optional(!*there) : std::nullopt, notThere, true};
    }
    if (marks & another) {
      const uint32_t noun = nounAfter(normal);
      // "Another city in Texas" is true of who lives in Texas, yet one wider than the place itself
      // and a rest, so an option with his own town goes first.
      if (named) return {inside(text, normal), widthOf(text, normal) + 1, true};
      // Holds even where a country is unknown. That does no harm to named places, as a rest is
      // dropped when another option is true or in doubt.
      if (noun == nation) return {!known || foreign, notThere, true};
      // "Another city" is any where no option speaks of other countries.
      if (noun == town && !abroad_) {
        // Where he lives in the town that was asked about and some options are its parts, he may
        // belong to one of those, so "another city" is left open.
        const bool there = livesInOneOf(home_.location, beside_.question) == true;
        return {there && parts_ ? std::nullopt : std::optional(true), wholeCountry + 1, true};
      }
      if (noun) return {when(!foreign), wholeCountry + 1, true};
      static const Phrases plain = phrasesOf(words::anyOtherPlace);
      return {marksOfAll(plain, normal) ? std::optional(true) : std::nullopt, anyOther, true};
    }
    return {inside(text, normal), widthOf(text, normal)};
  }

 private:
  static bool isPartOfTown(std::string_view normal) {
    static const Phrases parts = phrasesOf(words::partsOfTowns);
    return parts.of(normal) != 0;
  }

  // "Outside the UK, happy to move": true of who lives there and would.
  Claim ofMover(std::string_view said) const {
    // Takes the last clause off: "happy to move" of "Outside the UK, happy to move". If it agrees
    // with his own wish, "Outside the UK" is judged by of() again, which ends because the text
    // gets shorter each time.
    static const Pattern clause(R"([,;(–—]\s*([^,;(–—]*)$)");
    const auto found = clause.find(said);
    if (!beside_.moves || !found || !speaksOfMoving(Normalize((*found)[1]))) return {};
    const Polarity stance = stanceOf(Normalize((*found)[1]));
    if (stance != Polarity::Yes && stance != Polarity::No) return {};
    if ((stance == Polarity::Yes) != *beside_.moves) return {false};
    return of(said.substr(0, said.size() - (*found)[0].size()));
  }

  // The country that the options and the question speak of: "another state", "outside the country".
  std::string countryOf(const OptionTexts& options) const {
    // The question decides if it names a country. Otherwise the options vote, and the country
    // given beside them has one vote.
    if (std::string asked = judge::TextCountry(withoutCodes(beside_.question)); !asked.empty()) return asked;
    std::map<std::string, int, std::less<>> named{{std::string(beside_.country), 1}};
    for (const std::string& option : options) {
      const std::string_view label = text::trim(option);
      // Some codes are states of both countries. "SC", "SP" and "RJ" give Brazil three votes and
      // the United States one.
      if (!judge::BrazilStateName(label).empty()) ++named["br"];
      if (!judge::UnitedStatesStateName(label).empty()) ++named["us"];
      if (label.size() > 2) ++named[judge::IsBrazilState(label) ? "br" : judge::TextCountry(withoutCodes(label))];
    }
    // Options without a country are counted under the empty name, which could outvote the real
    // ones. In a tie the first code of the alphabet wins, as the map is sorted.
    named.erase("");
    if (named.empty()) return "";
    return std::ranges::max_element(named, {}, [](const auto& one) { return one.second; })->first;
  }

  // With names for the codes of states, and for peoples.
  std::string spelled(std::string_view said) const {
    const std::string_view code = text::trim(said);
    // A lone "SC" is Santa Catarina or South Carolina, depending on the country of the options. In
    // those of a third country it stays a code.
    if (code.size() == 2) {
      const std::string_view state =
          country_ == "br" ? judge::BrazilStateName(code) : judge::UnitedStatesStateName(code);
      if (!state.empty() && (country_ == "br" || country_ == "us")) return judge::TitleWords(state);
    }
    // "European citizen" becomes "Europe citizen". "European Union" turns into "Europe Union" on
    // the way, so the second pattern puts it back.
    static const Pattern peoples(R"(\b[Ee]urope(?:an|u|ia|o)\b)"), unions(R"(\bEurope Union\b)");
    return withoutCodes(withStateNames(unions.replaceAll(peoples.replaceAll(said, "Europe"), "European Union")));
  }

  std::string regionOf(std::string_view normal) const { return country_ == "br" ? statesOfRegion(normal) : ""; }

  // Whether he lives in the place that a text names. The tests run from the surest to the vaguest,
  // and each may end it; those further down rely on the earlier ones having found nothing.
  std::optional<bool> inside(std::string_view text, std::string_view normal) const {
    if (const std::string states = regionOf(normal); !states.empty()) {
      if (home_.country.empty()) return std::nullopt;
      if (home_.country != "br") return false;
      if (home_.state.Code.empty()) return std::nullopt;
      return text::contains(states, home_.state.Code);
    }
    // Just a code that surely differs ends it here. An unknown one counts as the same and goes on.
    if (const auto same = inSameState(text); !same.value_or(true)) return false;
    // "Dosquebradas (Risaralda)" is "Dosquebradas, Risaralda, Colombia".
    static const Pattern within(R"(^\s*([^()]+?)\s*\(([^()]+)\)\s*$)");
    if (const auto town = within.find(text); town && Normalize((*town)[1]) == home_.city)
      for (const std::string& part : PlaceParts(home_.location))
        if (Normalize(part) != home_.city && Normalize(part) == Normalize((*town)[2])) return true;
    const uint32_t marks = placeWords().in(normal);
    const std::string state = Normalize(home_.state.Name);
    // "São Paulo" is a town and a state. The name of his state is enough where states are spoken
    // of, not where towns are.
    const bool speaksOfStates = beside_.states || ((marks & district) && !(marks & town));
    if (speaksOfStates && !state.empty() && HasPhrase(normal, state)) return true;
    // The country behind a town doesn't make it his.
    if (const auto parts = PlaceParts(text); parts.size() > 1 && !home_.city.empty() && !home_.country.empty() &&
                                             judge::CountryNamed(parts.back()) == home_.country) {
      if (isHisTown(parts)) return true;
      if (!judge::NamesTown(text)) return std::nullopt;
    }
    // Commas don't part the places here: "Portugal" split off from "Porto, Portugal" would be true
    // of somebody in Lisbon.
    if (const auto there = livesInOneOf(home_.location, text, Listed::ByOr)) return there;
    // What lies in another country isn't his. A list of counties may hold those of two.
    std::string where = judge::TextCountry(text);
    if (where.empty() && !SpeaksOfPlace(text) && isName(text)) where = judge::PartCountry(text);
    // In a list of countries an unknown name may be a country itself, so it isn't placed in the
    // one that the options speak of.
    if (where.empty() && !countries_ && !SpeaksOfPlace(text) && isName(text)) where = country_;
    if (!where.empty() && !home_.country.empty() && where != home_.country) return false;
    // Living near a place is enough for "around" it, but not for the place itself.
    if (judge::PlacesWithin(text, {home_.location}).Near) return (marks & around) != 0;
    if (where.empty() || home_.city.empty()) return std::nullopt;
    if (normal == home_.city || (!state.empty() && normal == state && speaksOfStates)) return true;
    // A name that the program doesn't know, or knows by its country alone.
    // A county lies within Northern Ireland.
    const bool alike =
        home_.country != "gb" || judge::NamesPartOfCountry(home_.state.Name) == judge::NamesPartOfCountry(text);
    // Another name than his proves something only among names of one kind, towns or states. Else
    // it stays unknown.
    const bool sure = towns_ || (speaksOfStates && !state.empty() && alike);
    return sure && (isName(text) || judge::NamesPartOfCountry(text)) ? std::optional(false) : std::nullopt;
  }

  // "Zaragoza, Aragón, España" for "Zaragoza, España": where both name a region, it must be the same.
  bool isHisTown(const std::vector<std::string>& parts) const {
    const auto own = PlaceParts(home_.location);
    // The caller has made sure that the country is the same and that his town is known.
    return Normalize(parts[0]) == home_.city &&
           (parts.size() < 3 || own.size() < 3 || Normalize(parts[1]) == Normalize(own[1]));
  }

  // "Austin, MN" isn't the one in Texas, nor "London, KY" the one in England. Nothing without such a code.
  std::optional<bool> inSameState(std::string_view text) const {
    const std::string_view code = stateCodeIn(text);
    const bool american = !judge::UnitedStatesStateName(code).empty(),
               brazilian = !judge::BrazilStateName(code).empty();
    if ((home_.country == "us" && american) || (home_.country == "br" && brazilian))
      return home_.state.Code.empty() ? std::nullopt : std::optional(code == home_.state.Code);
    // "DE" is Delaware, but also Germany: for who lives there, "Berlin, DE" says nothing about
    // America, while "London, KY" is false for him.
    if (!american || home_.country.empty() || text::lower(code) == home_.country) return std::nullopt;
    return false;
  }

  // What is "another": "another city in Texas", "a city in another state".
  static uint32_t nounAfter(std::string_view normal) {
    uint32_t noun = 0;
    bool after = false;
    eachWord(normal, [&](size_t from, size_t to) {
      const uint32_t marks = placeWords().of(normal.substr(from, to - from));
      // Looked at before `after` is set, so the noun must come later than "another". In "a city in
      // another state" the city is passed over and the state counts.
      if (after && !noun) noun = marks & (town | district | nation);
      after |= (marks & another) != 0;
    });
    return noun;
  }

  int widthOf(std::string_view text, std::string_view normal) const {
    if (!regionOf(normal).empty()) return 200;
    const std::string_view name = text::trim(text);
    if ((placeWords().in(normal) & (district | another)) == district || judge::IsBrazilState(name)) return 100;
    if (judge::NamesTown(text)) return 10;
    const size_t countries = judge::CountryCodes(text).size();
    // One country gives 302 and a list of four 308, so "Spain" beats a group of countries that
    // holds Spain. A name without any country counts as a town.
    return countries == 0 ? 10 : 300 + int(countries) * 2;
  }

  const Home& home_;
  // Must be declared before country_, because members are set in this order and countryOf() reads
  // it.
  const Beside& beside_;
  const std::string country_;
  bool towns_ = false;      // the options are towns
  bool abroad_ = false;     // one speaks of other countries
  bool countries_ = false;  // they are countries: a name that nobody knows may be his
  bool parts_ = false;      // some are parts of one town
};

}  // namespace

// "Chicago, IL" of "Chicago, IL 60616"
static std::string withoutZip(std::string_view location) {
  // The state is compared as a whole part of the location, and "IL 60616" would be none.
  static const Pattern code(R"((,\s*[A-Z]{2})\s+\d{5}(?:-\d{4})?\b)");
  return code.replaceAll(location, [](const Match& match) { return std::string(match[1]); });
}

// A given country goes before the one read from the location. The state is looked up with the
// member `country`, so that has to be declared before `state` in the class.
Home::Home(std::string_view location, std::string_view country)
    : location(location),
      city(Normalize(CityOf(location))),
      country(country.empty() ? judge::CountryOf(withoutZip(location)) : std::string(country)),
      state(stateOf(withoutZip(location), this->country)) {
  // "Portugal" must not pass for a town of that name. With no town, inside() leaves more options
  // unknown.
  if (!judge::CountryNamed(CityOf(location)).empty()) city.clear();  // a country alone
}

std::string_view stateCodeIn(std::string_view text) {
  static const Pattern behind(R"([,/(–-]\s*([A-Z]{2})\b)");
  const auto found = behind.find(text);
  if (!found) return {};
  const std::string_view code = (*found)[1];
  // Two capitals behind a comma, slash, bracket or dash may be anything, so they must be a state
  // of one of the two countries. Just the first such pair is tried.
  const bool known = !judge::UnitedStatesStateName(code).empty() || !judge::BrazilStateName(code).empty();
  return known ? code : std::string_view();
}

std::string withStateNames(std::string_view text) {
  // Two codes or more in a row are surely a list: "TX, CA or NY" becomes "Texas, California or New
  // York".
  static const Pattern list(R"((?:\b[A-Z]{2}\b(?:,|,? (?:or|and|ou|e)\b)\s*)+\b[A-Z]{2}\b)"), code(R"(\b[A-Z]{2}\b)");
  // "Do you live in TX?", but not "in SE Portland"
  static const Pattern alone(R"((\b(?:in|em)\s+)([A-Z]{2})\b(\s+\p{Lu})?)");
  const auto name = [](std::string_view state) {
    // A code that both countries use is read as American here. One that neither has stays as it
    // is.
    const auto american = judge::UnitedStatesStateName(state), brazilian = judge::BrazilStateName(state);
    return !american.empty() ? judge::TitleWords(american) : std::string(brazilian.empty() ? state : brazilian);
  };
  const std::string spelled = list.replaceAll(text, [&](const Match& codes) {
    return code.replaceAll(codes[0], [&](const Match& one) { return name(one[0]); });
  });
  return alone.replaceAll(spelled, [&](const Match& one) {
    // A capitalised word behind the code makes it part of a name, and the text is left alone.
    return one.has(3) ? std::string(one[0]) : fmt::format("{}{}", one[1], name(one[2]));
  });
}

// Tries the text as a whole first, then its parts. One part that is his makes it true; false takes
// at least two named places and a sure no from each. For somebody in Faro, "Lisbon or Porto" is
// false, but if either were in doubt, it would be unknown.
std::optional<bool> livesInOneOf(std::string_view home, std::string_view text, Listed listed) {
  if (const auto there = judge::LivesIn(home, text)) return there;
  static const Pattern anyhow(R"([,;:/?]|\s(?:or|and|ou|e|o|y)\s)"), byOr(R"(\s(?:or|ou|o)\s)");
  const Pattern& between = listed == Listed::ByOr ? byOr : anyhow;
  int named = 0;
  bool sure = true;
  for (const std::string_view part : between.split(text)) {
    // Words between the places neither count nor raise doubt.
    if (!SpeaksOfPlace(part)) continue;
    ++named;
    const auto there = judge::LivesIn(home, part);
    if (there == true) return true;
    sure = sure && there.has_value();
  }
  return named > 1 && sure ? std::optional(false) : std::nullopt;
}

int chooseHome(const Home& home, const OptionTexts& options, const Beside& beside) {
  const Claims claims(home, options, beside);
  std::vector<Claims::Claim> said;
  for (const std::string& option : options) said.push_back(claims.of(option));
  const bool plain = std::ranges::any_of(said, [](const auto& claim) { return claim.holds == true && !claim.rest; });
  const bool unsure = std::ranges::any_of(said, [](const auto& claim) { return !claim.holds; });
  int found = -1;
  bool tied = false;
  for (size_t i = 0; i < said.size(); ++i) {
    // "Other" is true only by exclusion: it needs every other option to be surely false.
    if (said[i].holds != true || (said[i].rest && (plain || unsure))) continue;
    const int width = found < 0 ? 0 : said[size_t(found)].width;
    if (found >= 0 && said[i].width > width) continue;
    // A narrower claim clears an earlier tie: of the widths 100, 100 and 10 the third is chosen,
    // of 100 and 100 none.
    tied = found >= 0 && said[i].width == width;
    found = int(i);
  }
  return tied ? -1 : found;
}

int chooseInOrOut(bool yes, const OptionTexts& options, std::string_view question) {
  const auto isOutside = [](std::string_view text) { return (placeWords().in(Normalize(text)) & outside) != 0; };
  // Yes to "outside the UK?" and no to "in the UK?" both want the option that says outside; the
  // other two cases want the one that doesn't.
  const bool wanted = isOutside(question) == yes;
  return options.size() == 2
             ? onlyIndex(options, [&](const auto&, const std::string& one) { return isOutside(one) == wanted; })
             : -1;
}

}  // namespace quillon::answers
