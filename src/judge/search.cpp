#include "judge/search.h"

#include <map>

#include "base/text.h"
#include "judge/countries.h"
#include "judge/normalise.h"
#include "judge/places_internal.h"
#include "judge/roles_internal.h"
#include "judge/work_mode.h"

namespace quillon::judge {
namespace {

// Names of languages and frameworks whose signs NormText would remove. They are tried in this order.
struct Symbol {
  std::string_view text, word;
};
constexpr Symbol symbols[] = {{"asp.net", "aspnet"},   {"vb.net", "vbnet"},
                              {".net", "dotnet"},      {"c++", "cpp"},
                              {"c#", "csharp"},        {"f#", "fsharp"},
                              {"node.js", "nodejs"},   {"vue.js", "vuejs"},
                              {"next.js", "nextjs"},   {"nuxt.js", "nuxtjs"},
                              {"nest.js", "nestjs"},   {"express.js", "expressjs"},
                              {"ember.js", "emberjs"}, {"angular.js", "angularjs"},
                              {"three.js", "threejs"}, {"d3.js", "d3js"},
                              {"react.js", "react"}};

bool isWordRune(char32_t rune) { return text::isLetter(rune) || text::isDigit(rune); }

// The symbol with which the text begins, if it is a whole word; or null.
const Symbol* symbolAt(std::string_view text) {
  for (const Symbol& symbol : symbols) {
    if (!text.starts_with(symbol.text)) continue;
    const std::string_view rest = text.substr(symbol.text.size());
    if (rest.empty() || !(isWordRune(text::decode(rest).rune) || rest[0] == '+' || rest[0] == '#')) return &symbol;
  }
  return nullptr;
}

// The text in lower case with each symbol replaced by its word.
std::string withoutSymbols(std::string_view text) {
  const std::string small = text::lower(text);
  std::string out;
  bool inWord = false;
  for (std::string_view rest = small; !rest.empty();) {
    if (const Symbol* const symbol = inWord ? nullptr : symbolAt(rest)) {
      out.append(" ").append(symbol->word).append(" ");
      rest.remove_prefix(symbol->text.size());
      continue;
    }
    const text::Decoded decoded = text::decode(rest);
    out += rest.substr(0, size_t(decoded.size));
    inWord = isWordRune(decoded.rune);
    rest.remove_prefix(size_t(decoded.size));
  }
  return out;
}

std::string_view displayForm(std::string_view word) {
  if (word == "go") return "golang";
  if (word == "ml") return "machine learning";
  if (word == "technical") return "tech";
  for (const Symbol& symbol : symbols)
    if (symbol.word == word) return symbol.word == "react" ? "react" : symbol.text;
  return word;
}

bool meansRemote(std::string_view word) {
  static const Phrases words{"remote", "remoto", "remota", "wfh", "anywhere"};
  return words.of(word);
}

// City names that exist in several countries or states.
bool isAmbiguousCity(std::string_view city) {
  // clang-format off
  static constexpr std::string_view cities[] = {
      "portland", "london", "dublin", "paris", "columbus", "kansas city", "vancouver", "manchester", "perth",
      "athens", "rome", "milan", "lima", "sydney", "melbourne", "madison", "jacksonville", "charlotte", "cleveland",
      "memphis", "plano", "princeton", "newark", "bristol", "wellington", "hyderabad", "santiago", "cambridge",
      "richmond", "birmingham", "springfield", "arlington", "aurora", "hamilton"};
  // clang-format on
  return std::find(std::begin(cities), std::end(cities), city) != std::end(cities);
}

bool isNoise(std::string_view word) {
  // clang-format off
  static const Phrases words{
      "remote", "remoto", "remota", "remotely", "hybrid", "hibrido", "onsite", "on", "site", "office", "in", "wfh",
      "anywhere", "greater", "area", "metro", "metropolitan", "region", "and", "or", "the", "of", "near", "world",
      "worldwide", "global", "globally", "international", "any", "location", "locations", "flexible", "multiple",
      "various", "country", "countries", "city", "home", "from", "work", "within", "based", "time", "zone",
      "timezone", "est", "pst", "cet", "utc", "gmt", "only", "usa", "us", "timezones", "zones", "hours", "days",
      "day", "week", "a", "per", "friendly", "first", "preferred", "optional"};
  // clang-format on
  return words.of(word);
}

std::string padded(std::string_view text) { return fmt::format(" {} ", NormText(text)); }

size_t occurrences(std::string_view text, std::string_view part) {
  size_t count = 0;
  for (size_t at = 0; (at = text.find(part, at)) != text.npos; at += part.size()) ++count;
  return count;
}

// The words of a location that are neither part of these places nor meaningless.
std::string remainder(std::string_view location, const PlaceSet& named) {
  std::string text = padded(location);
  for (size_t i = 0; i < places().spellings().size(); ++i)
    if (named.test(size_t(places().spelled(i))))
      text = text::replaceAll(text, fmt::format(" {} ", places().spellings()[i]), "  ");
  const auto isNamed = [&](int place) { return place >= 0 && named.test(size_t(place)); };
  std::vector<std::string_view> kept;
  for (const std::string_view word : text::fields(text))
    if (!isNoise(word) && !isNamed(places().state(word)) && !isNamed(places().province(word)) &&
        !isNamed(places().byCode3(word)) && !isNamed(places().byCode(word)))
      kept.push_back(word);
  return text::join(kept, " ");
}

// Decides which of several cities with the same name is meant.
void disambiguate(CanonicalSearch& search, std::string_view location, const PlaceSet& named, const std::string& rest) {
  const std::string normal = padded(location);
  int choice = -1;
  eachPlace(named, [&](int place) {
    if (choice >= 0 || places().level(place) != stateLevel) return;
    for (const std::string_view run : letterRuns(location)) {
      const std::string code = text::lower(run);
      if (places().state(code) == place || places().province(code) == place) choice = place;
    }
    // "Kansas City, Kansas" names the state, but "Kansas City" alone doesn't.
    const std::string name = fmt::format(" {} ", places().name(place));
    if (occurrences(normal, name) > occurrences(fmt::format(" {} ", search.City), name)) choice = place;
  });
  if (choice < 0) {
    const int state = places().state(rest);
    choice = state >= 0 && places().level(state) == stateLevel ? state : places().province(rest);
  }
  if (choice >= 0) {
    search.State = places().name(choice);
    if (std::string country = CountryOf(search.State); !country.empty()) search.Country = std::move(country);
    return;
  }
  bool found = false;
  eachPlace(named, [&](int place) {
    if (found || places().level(place) != countryLevel || places().code(place).empty()) return;
    search.Country = places().code(place);
    found = true;
  });
  if (!found) search.State = rest;
}

std::string canonicalLanguage(std::string_view language) {
  const std::string small = text::lower(text::trim(language));
  if (small.empty()) return "en";
  if (small == "zh-tw" || small == "zh-hk") return "zh-tw";
  if (small.starts_with("zh")) return "zh-cn";
  return std::string(text::cut(small, "-").before);
}

void readRole(CanonicalSearch& search, std::string_view query) {
  const std::string plain = withoutSymbols(query);
  const RoleWords words = canonicalRole(plain);
  RoleSet significant = roleTokens(plain);
  for (const std::string& word : words)
    if (meansRemote(word)) {
      search.Remote = true;
      significant.erase(word);
    }
  if (significant.empty())
    for (const std::string& word : words)
      if (!meansRemote(word) && !(roleVocabulary().of(word) & familyStopWord)) significant.insert(word);
  search.Tokens.assign(significant.begin(), significant.end());
  std::vector<std::string_view> shown;
  for (const std::string& word : words)
    if (significant.erase(word)) shown.push_back(displayForm(word));
  search.RoleWords = text::join(shown, " ");
}

void readPlace(CanonicalSearch& search, std::string_view location) {
  const PlaceSet named = places().direct(location);
  int best = -1;  // the narrowest place, the first by name
  eachPlace(named, [&](int place) {
    if (best < 0 || places().level(place) < places().level(best)) best = place;
  });
  const int level = best < 0 ? regionLevel + 1 : places().level(best);
  search.Country = CountryOf(location);
  if (search.Country.empty() && level < regionLevel) search.Country = CountryOf(places().name(best));
  if (level == regionLevel && search.Country.empty())
    search.Region = places().name(best);
  else if (level < countryLevel)
    search.City = places().name(best);
  const std::string rest = remainder(location, named);
  if (level == 0 && isAmbiguousCity(search.City)) {
    disambiguate(search, location, named, rest);
  } else if (!rest.empty() && level > 0) {
    if (level == stateLevel) search.State = places().name(best);
    search.City = rest;
  }
}

}  // namespace

CanonicalSearch CanonicalizeSearch(std::string_view query, std::string_view location, std::string_view country,
                                   std::string_view language) {
  CanonicalSearch search;
  search.Lang = canonicalLanguage(language);
  readRole(search, query);
  if (InferWorkMode("", {location}) == Remote || NormalizeWorkMode(location) == Remote) search.Remote = true;
  readPlace(search, location);
  if (search.Country.empty() && search.Region.empty() && !CountryName(country).empty())
    search.Country = text::lower(text::trim(country));
  return search;
}

}  // namespace quillon::judge
