/*
 * Turns a location text or title into a set of numbered places, and answers questions about towns,
 * states and regions from the same data. The PlaceIndex constructor builds the names, facts, code
 * lists and spellings once, and places() hands out that one index. A location goes through
 * direct(), which first matches spellings in named(), then adds codes such as "TX" in addCodes(),
 * and then settles Brazilian cases with the help of brazilianTown(). The free functions at the end
 * put a text through direct() and test the resulting set. StateOf, StateAround and BrazilStateOf
 * work mainly from the tables, with lookups that are built on first use.
 */
#include "judge/places.h"

#include <algorithm>
#include <map>
#include <set>

#include "base/text.h"
#include "judge/brazil.h"
#include "judge/normalise.h"
#include "judge/place_tables_internal.h"
#include "judge/places_internal.h"
#include "judge/work_mode.h"

namespace quillon::judge {
namespace {

// Codes of states that are also common words or abbreviations of other places.
bool isAmbiguousState(std::string_view code) {
  static const Phrases codes{"al", "ma", "ms", "mt", "pa", "sc", "wa"};
  return codes.of(code);
}

// "Utrecht, NL" and "Recife, PE" aren't in Canada.
bool isAmbiguousProvince(std::string_view code) { return code == "nl" || code == "pe"; }

// Removes words that look like places but aren't. Some tools for programmers have names of places; they count as tools
// if the text also names another tool.
void blankOtherThings(std::string_view text, std::string& normal) {
  // Each place stands beside the words that show the tool is meant. One of them as a whole word is
  // enough: "java jakarta" loses "jakarta", while "jakarta" alone stays a city.
  static constexpr std::pair<std::string_view, std::string_view> things[] = {
      {"phoenix", "elixir erlang framework liveview"},
      {"jakarta", "java ee jee j2ee servlet spring"},
      {"cairo", "starknet solidity"}};
  const auto blank = [&](std::string_view word) {
    // Only whole words are blanked, and by as many spaces as they had bytes, so the length of the
    // text and the position in this loop stay right.
    for (size_t at = 0; (at = normal.find(word, at)) != normal.npos; at += word.size())
      if ((at == 0 || normal[at - 1] == ' ') && (at + word.size() == normal.size() || normal[at + word.size()] == ' '))
        normal.replace(at, word.size(), word.size(), ' ');
  };
  blank("beth israel");  // the name of a hospital
  for (const auto& [place, others] : things) {
    if (!text::contains(normal, place)) continue;
    for (const std::string_view other : text::fields(others)) {
      // The spaces around both texts make the search match whole words, also at the very start and
      // end.
      const std::string padded = " " + normal + " ";
      if (!text::contains(padded, " " + std::string(other) + " ")) continue;
      blank(place);
      break;
    }
  }
  // Without its cedilla, the country's name is that of a Brazilian town.
  if (text::contains(normal, "franca") && !text::contains(text::lower(text), "frança")) blank("franca");
}

// Codes of Brazilian states that also belong to other states or countries.
bool isForeignCode(std::string_view code) {
  static const Phrases codes{"al", "am", "es", "ma", "ms", "mt", "pa", "pe", "ro", "sc", "se"};
  return codes.of(code) != 0;
}

bool isAsciiUpper(char c) { return c >= 'A' && c <= 'Z'; }
bool isUpperCode(std::string_view word) { return word.size() == 2 && isAsciiUpper(word[0]) && isAsciiUpper(word[1]); }

}  // namespace

// Takes the first pair of capitals that is a code of a Brazilian state and has a usable town
// before it. For "Campinas - SP" the town is "Campinas", the state "SP" and the separator " - ",
// so the result is sure. "Recife, PE" is found too but isn't sure, since the comma is common
// elsewhere and "pe" is also a foreign code.
std::optional<BrazilianTown> brazilianTown(std::string_view text) {
  const auto twoCapitals = [](char a, char b) { return isAsciiUpper(a) && isAsciiUpper(b); };
  // A code needs two capitals side by side, so a text without them is done before it is split into
  // runs.
  if (std::ranges::adjacent_find(text, twoCapitals) == text.end()) return std::nullopt;
  for (const std::string_view run : letterRuns(text)) {
    if (!isUpperCode(run) || BrazilStateName(run).empty()) continue;
    // The run is a view into the text, so the difference of the pointers is its offset.
    const std::string_view before = text.substr(0, size_t(run.data() - text.data()));
    std::string_view town = text::trimRightOf(before, " ,/-(");
    // These dashes take several bytes in UTF-8, so they are removed as whole suffixes and not as
    // single characters.
    for (const std::string_view dash : {"–", "—"}) town = text::trimRight(text::withoutSuffix(town, dash));
    // This must come before the front of the town is cut off, because it relies on the town still
    // being the beginning of `before`.
    const std::string_view between = before.substr(town.size());
    // Only the last piece before the code is the town: "Brazil, Campinas/SP" and "Remoto -
    // Campinas/SP" both leave "Campinas".
    if (const size_t end = town.find_last_of(",/;|("); end != town.npos) town.remove_prefix(end + 1);
    if (const size_t dash = town.rfind(" - "); dash != town.npos) town.remove_prefix(dash + 3);
    town = text::trim(town);
    // "Grande SP" and "Centro - SP" mean the city, which has the same name as its state.
    static const Phrases parts{"zona", "centro", "grande", "capital", "regiao"};
    // Without a town, without a separator, or with a work mode or a part of a city in the town's
    // position, this run is passed over and the next one gets its chance.
    if (town.empty() || between.empty() || NormalizeWorkMode(town) != UnknownMode || parts.in(NormText(town))) continue;
    const std::string code = text::lower(run);
    // A comma or a plain space also stands before codes of other countries. A slash, a dash or a
    // parenthesis counts as the Brazilian way of writing.
    const bool brazilian = text::trim(between) != "," && !text::isBlank(between);
    return BrazilianTown{town, run,
                         !isForeignCode(code) && (brazilian || code == "sp" || code == "rj" || code == "mg")};
  }
  return std::nullopt;
}

// The runs are views into the text, and callers compute offsets from them, so the text must
// outlive them.
std::vector<std::string_view> letterRuns(std::string_view text) {
  std::vector<std::string_view> runs;
  size_t from = 0;
  // The loop takes one step past the last byte, so that a run reaching the end of the text is also
  // added.
  for (size_t at = 0; at <= text.size();) {
    size_t size = 1;
    if (at < text.size()) {
      // Setting this bit turns an ASCII capital into its small letter, so one range check covers
      // both cases.
      if (const char small = char(text[at] | 0x20); small >= 'a' && small <= 'z') {
        ++at;
        continue;
      }
      // A letter beyond ASCII continues the run with all its bytes, as in "São". Any other such
      // character ends the run and is skipped as a whole.
      if (static_cast<unsigned char>(text[at]) >= 0x80) {
        const text::Decoded decoded = text::decode(text.substr(at));
        size = size_t(decoded.size);
        if (text::isLetter(decoded.rune)) {
          at += size;
          continue;
        }
      }
    }
    if (at > from) runs.push_back(text.substr(from, at - from));
    at += size;
    from = at;
  }
  return runs;
}

// Nothing that the constructor calls may come back here, since entering the initialisation of a
// static variable again is undefined. BrazilStateOf does call this function, so it can't be used
// while the index is being built.
const PlaceIndex& places() {
  static const PlaceIndex index;
  return index;
}

// The order matters: names_ must exist before any find(), and facts_ must have its full size
// before factsOf() is used.
PlaceIndex::PlaceIndex() {
  const Atlas atlas;
  // Several spellings share one canonical name. The set keeps each name once and in alphabetical
  // order, which gives the places their numbers.
  std::set<std::string> names;
  for (const auto& [spelling, name] : atlas.canonical) names.insert(name);
  // A PlaceSet has a fixed size, so each place needs a number below it. Exactly as many names as
  // it has bits still fit.
  if (names.size() > PlaceSet().size()) throw std::logic_error("more places than a PlaceSet holds");
  names_ = WordIndex({names.begin(), names.end()});
  facts_.resize(names.size());
  // Works only for canonical names, because find() returns -1 for others and that is no index.
  const auto factsOf = [&](std::string_view name) -> Facts& { return facts_[size_t(find(name))]; };
  for (const auto& [name, level] : atlas.levels) factsOf(name).level = level;
  for (const auto& [name, area] : atlas.metros) factsOf(name).metro = find(area);
  for (const auto& [region, countries] : atlas.members)
    for (const std::string& country : countries) factsOf(region).members.set(size_t(find(country)));
  for (const std::string& name : names)
    for (const std::string& place : atlas.around(name)) factsOf(name).around.set(size_t(find(place)));
  states_ = readCodes(usStates);
  provinces_ = readCodes(caProvinces);
  // Removing entries keeps the rest sorted for placeOf(). From here on province() returns -1 for
  // these codes.
  std::erase_if(provinces_, [](const auto& province) { return isAmbiguousProvince(province.first); });
  countries2_ = readCodes(countryCodes2);
  countries3_ = readCodes(countryCodes3);
  for (const auto& [code, place] : countries2_) facts_[size_t(place)].code = code;
  unitedStates_ = find("united states");
  canada_ = find("canada");
  brazil_ = find("brazil");
  for (const auto& [city, state] : atlas.brazilian) factsOf(city).brazilState = state;
  // This compares the Brazilian states of all places, so it has to follow the loop that sets them.
  findCitiesLikeStates(atlas);

  std::vector<std::string> spellings;
  for (const auto& [spelling, name] : atlas.canonical) spellings.push_back(spelling);
  // named() relies on this order: a smaller spelling number never belongs to a shorter spelling.
  std::ranges::stable_sort(spellings, [](const auto& a, const auto& b) { return a.size() > b.size(); });
  // Runs parallel to the spellings, and must be filled before they are moved into the index below.
  for (const std::string& spelling : spellings) spelled_.push_back(find(atlas.canonical.find(spelling)->second));
  spellings_ = PhraseIndex(std::move(spellings));
}

// Collects cities such as "sao paulo" in the state of São Paulo, each with the other known cities
// of that state. direct() uses this to tell whether the name means the city or only the state
// behind another city.
void PlaceIndex::findCitiesLikeStates(const Atlas& atlas) {
  for (const auto& [city, state] : atlas.brazilian) {
    if (NormText(BrazilStateName(state)) != city) continue;
    // Both names refer to the new element itself, so the loop below fills the stored set.
    auto& [place, others] = namedLikeState_.emplace_back(find(city), PlaceSet());
    for (size_t other = 0; other < facts_.size(); ++other)
      if (int(other) != place && facts_[other].brazilState == state) others.set(other);
  }
}

std::string_view BrazilStateOf(std::string_view town) {
  // Where a name occurs twice, the first entry stays, so brazilCities takes precedence over
  // brazilTowns.
  static const std::map<std::string, std::string_view, std::less<>> towns = [] {
    std::map<std::string, std::string_view, std::less<>> states;
    for (const std::string_view table : {brazilCities, brazilTowns})
      eachEntry(table, [&](std::string_view code, const auto& names) {
        // `code` points into a string that eachEntry drops when it returns, so the map keeps the
        // view from BrazilStateCode instead.
        const std::string_view state = BrazilStateCode(BrazilStateName(code));
        // Ambiguous names have their state behind them.
        for (const std::string_view name : names)
          states.emplace(text::withoutSuffix(name, fmt::format(" {}", code)), state);
      });
    return states;
  }();
  const std::string name = NormText(town);
  if (const auto found = towns.find(name); found != towns.end()) return found->second;
  const int place = places().find(name);  // a town near a large city
  return place < 0 ? std::string_view() : places().brazilState(place);
}

std::string_view UnitedStatesStateName(std::string_view code) { return nameIn(usStates, code); }

std::optional<State> StateOf(std::string_view country, std::string_view text) {
  if (country == "br") {
    // A name such as "Pernambuco" is turned into its code first. Anything else is tried as a code
    // itself, and a text that is neither ends up without a name and gives no result.
    const std::string_view named = BrazilStateCode(text), code = named.empty() ? text::trim(text) : named;
    const std::string_view name = BrazilStateName(code);
    return name.empty() ? std::nullopt : std::optional(State{text::upper(code), std::string(name)});
  }
  const std::string_view states = country == "us"   ? usStates
                                  : country == "ca" ? caProvinces
                                  : country == "au" ? auStates
                                  : country == "it" ? itProvinces
                                                    : std::string_view();
  // The codes in the tables are compared as they stand, while the names are normalised first, so
  // case in the text makes no difference.
  const std::string wanted = NormText(text);
  std::optional<State> found;
  eachCode(states, [&](std::string_view code, std::string_view name) {
    if (code == "dc") name = "district of columbia";  // elsewhere the city counts
    if (code != wanted && NormText(name) != wanted) return;
    // TitleWords also capitalises the small words, which are put back here: "district of columbia"
    // becomes "District of Columbia". Italian names keep the spelling of their table.
    const std::string titled = text::replaceAll(text::replaceAll(TitleWords(name), " And ", " and "), " Of ", " of ");
    found = State{text::upper(code), country == "it" ? std::string(name) : titled};
  });
  return found;
}

// The Italian province whose name begins with this town: "Monza" is in "Monza e Brianza". "Reggio" is ambiguous.
static std::optional<State> provinceCalledLike(std::string_view town) {
  // The space at the end limits the match to whole words: "monza " begins "monza e brianza ", but
  // "mon " doesn't. The province's name gets one too, so that an identical name also matches.
  const std::string start = NormText(town) + " ";
  std::vector<std::string_view> found;
  eachCode(itProvinces, [&](std::string_view, std::string_view name) {
    if ((NormText(name) + " ").starts_with(start)) found.push_back(name);
  });
  return found.size() == 1 ? StateOf("it", found[0]) : std::nullopt;
}

// Brazil goes by its tables of towns and the index, Italy by the names of its provinces, and other
// countries by townRegions.
std::optional<State> StateAround(std::string_view country, std::string_view town) {
  if (country == "br") return StateOf(country, BrazilStateOf(town));
  if (country == "it") return provinceCalledLike(town);
  // The keys are the country's code and the town, as in "de" plus a space plus the name. Keys and
  // values are strings of their own, because eachEntry's views end with its call.
  static const std::map<std::string, std::string, std::less<>> regions = [] {
    std::map<std::string, std::string, std::less<>> all;
    eachEntry(townRegions, [&](std::string_view region, const auto& towns) {
      const auto [code, name, found] = text::cut(region, " ");
      for (const std::string_view one : towns) all.emplace(fmt::format("{} {}", code, one), name);
    });
    return all;
  }();
  // Whatever follows a parenthesis is dropped before the lookup, so an addition such as "(Center)"
  // doesn't hide the town.
  const auto found = regions.find(fmt::format("{} {}", country, NormText(text::cut(town, "(").before)));
  if (found == regions.end()) return std::nullopt;
  const auto coded = StateOf(country, found->second);
  // A region that StateOf doesn't know is still returned by its name, with an empty Code.
  return coded ? coded : std::optional(State{"", found->second});
}

// Depends on names_, and stores -1 for a name that isn't a place. The sorting is what placeOf()
// needs for its binary search.
PlaceIndex::Codes PlaceIndex::readCodes(std::string_view table) const {
  Codes codes;
  eachCode(table, [&](std::string_view code, std::string_view name) { codes.emplace_back(code, find(name)); });
  std::sort(codes.begin(), codes.end());
  return codes;
}

int PlaceIndex::placeOf(const Codes& codes, std::string_view code) {
  // Finds the first code that isn't smaller than the wanted one, which may be a different code.
  // Among "ca", "co" and "ct", a search for "cn" stops at "co", so the comparison below turns it
  // into -1.
  const auto found = std::lower_bound(codes.begin(), codes.end(), code,
                                      [](const auto& entry, std::string_view wanted) { return entry.first < wanted; });
  return found != codes.end() && found->first == code ? found->second : -1;
}

PlaceSet PlaceIndex::closure(const PlaceSet& set) const {
  PlaceSet all;
  // `around` already holds the containing places of every level, so one pass is enough.
  eachPlace(set, [&](int place) { all |= facts_[size_t(place)].around; });
  return all;
}

PlaceSet PlaceIndex::countries(const PlaceSet& set) const {
  PlaceSet wide;
  eachPlace(set, [&](int place) {
    // Countries and larger regions stay as they are. A smaller place is replaced by the countries
    // around it, and the regions around it are left out.
    if (level(place) >= countryLevel) {
      wide.set(size_t(place));
      return;
    }
    eachPlace(facts_[size_t(place)].around, [&](int around) {
      if (level(around) == countryLevel) wide.set(size_t(around));
    });
  });
  return wide;
}

// Collects every spelling that ends at some word, then lets the longest ones claim their bytes.
// `shortest` counts bytes of the normalised spelling.
PlaceSet PlaceIndex::named(std::string_view text, size_t shortest) const {
  std::string normal = NormText(text);
  blankOtherThings(text, normal);

  struct Found {
    uint32_t spelling;
    size_t from;
  };
  std::vector<Found> found;
  eachWord(normal, [&](size_t from, size_t to) {
    spellings_.endingAt(normal, from, to, [&](uint32_t i) {
      const size_t size = spellings()[i].size();
      if (size >= shortest) found.push_back({i, to - size});
    });
  });
  PlaceSet set;
  // A single match can't overlap with another, so sorting and blanking are unnecessary.
  if (found.size() == 1) return set.set(size_t(spelled_[found[0].spelling]));
  // The longest names come first and use up their words, so that "New York City" contains no second place.
  std::sort(found.begin(), found.end(), [](const Found& a, const Found& b) {
    return std::pair(a.spelling, a.from) < std::pair(b.spelling, b.from);
  });
  for (const auto& [i, from] : found) {
    const std::string& spelling = spellings()[i];
    // If a longer name has already taken some of these bytes, they are spaces now and the spelling
    // no longer matches.
    if (normal.compare(from, spelling.size(), spelling) != 0) continue;
    set.set(size_t(spelled_[i]));
    // As many spaces as bytes, so the positions of the remaining matches stay valid.
    normal.replace(from, spelling.size(), spelling.size(), ' ');
  }
  return set;
}

void PlaceIndex::addCodes(std::string_view text, PlaceSet& set) const {
  // Most locations contain neither two capital letters in a row nor a comma.
  bool capitals = false;
  for (size_t i = 1; i < text.size() && !capitals; ++i) capitals = isAsciiUpper(text[i - 1]) && isAsciiUpper(text[i]);
  if (!capitals && !text::contains(text, ",")) return;
  if (capitals)
    for (const std::string_view run : letterRuns(text))
      if (run.size() == 3 && std::ranges::all_of(run, isAsciiUpper))
        if (const int country = byCode3(text::lower(run)); country >= 0) set.set(size_t(country));
  // Decided after the three-letter codes, so that in "Mobile, AL, USA" the last one allows the
  // ambiguous "AL". It isn't computed again, so a state added by one of the next two steps doesn't
  // loosen the rules for the other.
  const bool american = closure(set).test(size_t(unitedStates_));
  addCodesBehindCommas(text, american, set);
  if (capitals) addCodesAtEnds(text, american, set);
}

// "Austin, TX": a code that begins a piece behind a comma.
void PlaceIndex::addCodesBehindCommas(std::string_view text, bool american, PlaceSet& set) const {
  const auto pieces = text::split(text, ",");
  // The piece before the first comma is the place itself and never a code.
  for (size_t i = 1; i < pieces.size(); ++i) {
    const std::string normal = NormText(pieces[i]);
    const auto [code, others, more] = text::cut(normal, " ");
    if (code.size() != 2) continue;
    // The normalised piece has lost its capitals, so the case is checked in the original.
    const auto runs = letterRuns(pieces[i]);
    const bool upper = !runs.empty() && isUpperCode(runs[0]);
    if (const int state = this->state(code); state >= 0 && (american || !isAmbiguousState(code))) {
      // "Bogotá, CO" and "Bengaluru, IN" only repeat the country, and "Remote, in Brazil" contains no code.
      const int country = byCode(code);
      if (country >= 0 && country != unitedStates_ && closure(set).test(size_t(country))) continue;
      // Small letters suffice if nothing or only digits follow, as in "austin, tx 78701". In
      // "remote, in brazil" a word follows "in", so it isn't taken for a state.
      const bool onlyDigits = others.find_first_not_of(" 0123456789") == others.npos;
      if (upper || onlyDigits) set.set(size_t(state)).set(size_t(unitedStates_));
    } else if (const int province = this->province(code); province >= 0 && upper) {
      set.set(size_t(province)).set(size_t(canada_));
    }
  }
}

// "Portland OR": a code at the end, behind a place of the same country.
void PlaceIndex::addCodesAtEnds(std::string_view text, bool american, PlaceSet& set) const {
  // A hyphen doesn't separate, so "Portland - OR" remains one segment with its code.
  const auto separates = [](char32_t c) {
    return c == U',' || c == U';' || c == U'|' || c == U'/' || c == U'(' || c == U')' || c == U'–' || c == U'—';
  };
  for (const std::string_view segment : text::splitWhere(text, separates)) {
    const auto runs = letterRuns(segment);
    // The code must be the last run of letters and have another before it. Digits behind it don't
    // matter, as in "Portland OR 97201".
    if (runs.size() < 2 || !isUpperCode(runs.back())) continue;
    const std::string code = text::lower(runs.back());
    const int state = this->state(code), province = this->province(code);
    if (state < 0 && province < 0) continue;
    const std::string_view earlier = segment.substr(0, size_t(runs.back().data() - segment.data()));
    // The closure adds the country of a named city, so "Portland" is enough to show that "OR"
    // belongs to the United States.
    const PlaceSet before = closure(named(text::join(letterRuns(earlier), " ")));
    if (state >= 0) {
      if (before.test(size_t(unitedStates_)) && (american || !isAmbiguousState(code)))
        set.set(size_t(state)).set(size_t(unitedStates_));
    } else if (before.test(size_t(canada_)) || runs[runs.size() - 2] == "CA") {
      // Reached also by "CA-ON", where the country's code before the province replaces a named
      // place.
      set.set(size_t(province)).set(size_t(canada_));
    }
  }
}

// Returns only what the text itself names, with the country where a code implies it. Callers that
// need the containing places apply closure() or countries() to the result.
PlaceSet PlaceIndex::direct(std::string_view text) const {
  const auto town = brazilianTown(text);
  PlaceSet set;
  if (town && (town->state == "SP" || town->state == "RJ")) {
    // Alone these letters mean the city.
    std::string rest(text);
    // The letters are taken out of a copy, so that "Campinas - SP" doesn't also name the city of
    // São Paulo. The offset holds because the copy has the same bytes.
    rest.replace(size_t(town->state.data() - text.data()), town->state.size(), 1, ' ');
    set = named(rest);
    // The state behind it distinguishes "Maricá - RJ" from an ordinary word.
    const std::string code = " " + text::lower(town->state);
    // Only if nothing else was found is the whole text searched, and then only places whose
    // canonical names end with the code count.
    if (set.none())
      eachPlace(named(text), [&](int place) {
        if (name(place).ends_with(code)) set.set(size_t(place));
      });
  } else {
    set = named(text);
  }
  addCodes(text, set);
  // An unknown town with an unmistakable state still shows the country. This comes after the
  // codes, so that it applies only when they found nothing either.
  if (town && town->sure && set.none()) set.set(size_t(brazil_));
  // In "Campinas, São Paulo, Brazil" the second name is the state, so the city of São Paulo is
  // removed. It stays if the first piece names it, as in "São Paulo, Campinas, Brazil", or if no
  // other known city of the state is present.
  if (set.test(size_t(brazil_)))
    for (const auto& [city, others] : namedLikeState_)
      if (set.test(size_t(city)) && (set & others).any() &&
          !named(text.substr(0, text.find_first_of(",/"))).test(size_t(city)))
        set.reset(size_t(city));
  return set;
}

PlaceSet PlaceIndex::inTitle(std::string_view text) const {
  static constexpr std::pair<std::string_view, std::string_view> codes[] = {
      {"US", "united states"},         {"USA", "united states"}, {"UK", "united kingdom"}, {"EU", "eu"},
      {"UAE", "united arab emirates"}, {"PRC", "china"},         {"NYC", "new york"}};
  // Spellings under four bytes are left to the codes below, so "contact us" names no country but
  // "Engineer, US" does.
  PlaceSet set = named(text, 4);
  if (text::upper(text) == text) return set;  // if everything is in capitals, every word looks like a code
  for (const std::string_view run : letterRuns(text)) {
    // No code in the list is longer than three letters.
    if (run.size() > 3) continue;
    for (const auto& [code, place] : codes)
      if (run == code) set.set(size_t(find(place)));
  }
  return set;
}

bool NamesPlace(std::string_view location) { return places().direct(location).any(); }

bool NamesPlace(std::string_view location, std::string_view place) {
  // An unknown place gives -1 and therefore false, without reading the location.
  const int wanted = places().find(place);
  return wanted >= 0 && places().direct(location).test(size_t(wanted));
}

// The views point into the index, which lasts as long as the program, and come in alphabetical
// order.
std::vector<std::string_view> NamedPlaces(std::string_view location) {
  std::vector<std::string_view> names;
  eachPlace(places().direct(location), [&](int place) { names.push_back(places().name(place)); });
  return names;
}

// Unlike named(), this keeps overlapping matches: a longer name doesn't remove a shorter one
// within it. The pairs are ordered by the word at which they end.
std::vector<std::pair<size_t, size_t>> PlaceNames(std::string_view normal) {
  std::vector<std::pair<size_t, size_t>> names;
  eachWord(normal, [&](size_t from, size_t to) {
    places().spellingsEndingAt(normal, from, to, [&](size_t spelling) {
      const size_t size = places().spellings()[spelling].size();
      if (size >= 4) names.emplace_back(to - size, to);
    });
  });
  return names;
}

bool NamesTown(std::string_view location) {
  bool town = false;
  // One smaller place is enough, even if the text also names its country. States count as well as
  // cities.
  eachPlace(places().direct(location), [&](int place) { town |= places().level(place) < countryLevel; });
  return town;
}

bool RegionHas(std::string_view region, std::string_view country) {
  const int wider = places().find(region), wanted = places().find(country);
  // Both numbers are checked before the region's facts are read, since -1 is no index. A place
  // without members gives false.
  return wider >= 0 && wanted >= 0 && places().members(wider).test(size_t(wanted));
}

}  // namespace quillon::judge
